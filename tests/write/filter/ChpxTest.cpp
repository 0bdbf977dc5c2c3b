/*
 * Decodes lists of character property records with Chpx and checks the result: a run format plus
 * marks beside it, such as a picture location or a symbol. A test fills list_ record by record,
 * and Decode turns its bytes into CharacterProperties. The storage maps style and font numbers of
 * the file to those of the document, and takes in the formats meant for regions of a table style.
 * Fonts, underlines, borders and the like come back as indexes, so the tests look them up in the
 * document's FormatManager.
 */
#include "write/filter/doc/read/Chpx.h"

#include <gtest/gtest.h>

#include "common/RunLanguage.h"
#include "text/formats/Border.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/records/CFitText.h"
#include "write/filter/doc/records/COLORREF.h"
#include "write/filter/doc/records/Shd.h"
#include "write/model/Document.h"
#include "write/model/formats/FitText.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {
namespace {

using qro_common::Color;
using qro_common::ColorValue;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::Underline;

class ChpxTest : public testing::Test {
protected:
    CharacterProperties Decode(int styleIndex = -1) {
        const CharacterProperties properties =
            Chpx(document_, storage_, styleIndex).Decode(list_.GetBytes());
        // Empties the list, so that the next Decode sees only the records added after this one.
        list_ = PrlWriter();
        return properties;
    }

    qro_write::Document document_;
    // Has to stand behind document_, which it is initialised from.
    const qro_write::FormatManager& formats_ = document_.GetFormatManager();
    PropertyStorage storage_;
    PrlWriter list_;
};

TEST_F(ChpxTest, ReadsTheLooksOfText) {
    storage_.styles[10] = 4;
    list_.Add(sprmCIstd, 10);
    // Stays a toggle in the format instead of being resolved against a style, as double strike is
    // below.
    list_.Add(sprmCFBold, 0x81);
    list_.Add(sprmCHps, 21);
    list_.Add(sprmCHpsBi, 25);
    // Three half points down are 30 twentieths of a point.
    list_.Add(sprmCHpsPos, -3);
    list_.Add(sprmCHpsKern, 28);
    list_.Add(sprmCDxaSpace, -20);
    // A scale of 601 is left out, not cut down to a limit.
    list_.Add(sprmCCharScale, 601);
    list_.Add(sprmCIco, 6);
    list_.Add(sprmCSfxText, 1);
    const RunFormat format = Decode().format;
    EXPECT_EQ(format.GetStyleIndex(), 4);
    EXPECT_EQ(format.GetBold(), RunFormat::TOGGLE_INVERTED);
    EXPECT_EQ(format.GetSize(), 10.5f);
    EXPECT_EQ(format.GetSizeCs(), 12.5f);
    EXPECT_EQ(format.GetPosition(), -30);
    EXPECT_EQ(format.GetKern(), 56);
    EXPECT_EQ(format.GetSpacing(), -20);
    EXPECT_FALSE(format.HasWidth());
    EXPECT_EQ(format.GetColor(), Color(ColorValue::Rgb(0xFF, 0, 0)));
    EXPECT_EQ(format.GetEffect(), 2);
    EXPECT_FALSE(format.HasRunFontsIndex());

    list_.AddRecord(sprmCCv, COLORREF{1, 2, 3, COLORREF::AUTOMATIC});
    EXPECT_TRUE(Decode().format.GetColor().IsAutomatic());
    // The Decode before has used up the list, so this one reads no records and gives a plain
    // format.
    EXPECT_EQ(Decode().format, RunFormat());
}

TEST_F(ChpxTest, ResolvesFlagsAgainstTheStyle) {
    RunFormat styleFormat;
    styleFormat.SetDoubleStrike(true);
    qro_write::Style style;
    style.SetRunFormatIndex(formats_.GetRunFormats().Register(styleFormat));
    const int styleIndex = document_.GetStyleManager().GetStyles().Register(style);

    struct Case {
        int operand;
        bool plain;
        bool styled;
    };
    // 0 is off and 1 is on whatever the style says; 0x80 takes the style's value and 0x81 its
    // opposite. Without a style that base is off, so 0x80 gives false and 0x81 true. The remaining
    // value, 5, counts as on.
    for (const Case& c : {Case{0, false, false}, Case{1, true, true}, Case{0x80, false, true},
                          Case{0x81, true, false}, Case{5, true, true}}) {
        list_.Add(sprmCFDStrike, c.operand);
        EXPECT_EQ(Decode().format.GetDoubleStrike(), c.plain) << c.operand;
        list_.Add(sprmCFDStrike, c.operand);
        EXPECT_EQ(Decode(styleIndex).format.GetDoubleStrike(), c.styled) << c.operand;
    }

    // The later record wins, and its off is stored as a value of its own.
    list_.Add(sprmCFBiDi, 1);
    list_.Add(sprmCFBiDi, 0);
    EXPECT_TRUE(Decode().format.HasRtl()) << "it may take back what a style says";
    EXPECT_FALSE(Decode().format.GetRtl());
}

TEST_F(ChpxTest, PutsRecordsTogether) {
    storage_.fonts = {{3, 30}, {5, 50}};
    list_.Add(sprmCRgFtc0, 3);
    list_.Add(sprmCFtcBi, 5);
    // Font 9 isn't in the storage's map, so it comes out as -1.
    list_.Add(sprmCRgFtc2, 9);
    list_.AddRecord(sprmCCvUl, COLORREF{0xFF, 0, 0, 0});
    list_.Add(sprmCKul, 43);
    list_.Add(sprmCRgLid0_80, 0x0407);
    list_.Add(sprmCRgLid1_80, 0xFFF0);  // no language
    list_.AddRecord(sprmCFitText, CFitText{1440, 7});
    // One byte short of a full Shd, so no shade is set.
    list_.AddRecord(sprmCShd, std::array<uint8_t, Shd::SIZE - 1>{});
    list_.Add(sprmCBrc80, 0x00060104);
    const RunFormat format = Decode().format;
    EXPECT_EQ(*formats_.GetRunFonts().Get(format.GetRunFontsIndex()),
              RunFonts(30, -1, -1, 50, -1, 0));
    EXPECT_EQ(*formats_.GetUnderlines().Get(format.GetUnderlineIndex()),
              Underline(Underline::WAVY_DOUBLE, false, {0xFF, 0, 0}));
    EXPECT_EQ(*formats_.GetRunLanguages().Get(format.GetRunLanguageIndex()),
              qro_common::RunLanguage(0x0407, 0, 0));
    EXPECT_EQ(*formats_.GetFitTexts().Get(format.GetFitTextIndex()), qro_write::FitText(7, 1440));
    EXPECT_FALSE(format.HasShadeIndex());
    const qro_text::Border& border = *formats_.GetBorders().Get(format.GetBorderIndex());
    // Rules out -1 first, as two missing edges would be equal too. The single border record serves
    // both the top and the right edge.
    EXPECT_GE(border.GetBorderIndex(qro_text::BORDER_TYPE::TOP), 0);
    EXPECT_EQ(border.GetBorderIndex(qro_text::BORDER_TYPE::TOP),
              border.GetBorderIndex(qro_text::BORDER_TYPE::RIGHT));
}

TEST_F(ChpxTest, TellsMarksFromText) {
    storage_.fonts = {{3, 30}};
    list_.Add(sprmCFSpec, 1);
    list_.Add(sprmCPicLocation, 0x12345);
    list_.Add(sprmCFOle2, 1);
    // The character is in the upper 16 bits and the font number in the lower ones; font 3 becomes
    // 30 in the document.
    list_.Add(sprmCSymbol, 0xF0B7 << 16 | 3);
    list_.Add(sprmCLbcCRJ, 3);
    const CharacterProperties properties = Decode();
    EXPECT_TRUE(properties.special);
    EXPECT_EQ(properties.pictureLocation, 0x12345u);
    EXPECT_TRUE(properties.ole2);
    EXPECT_FALSE(properties.object);
    ASSERT_TRUE(properties.symbol);
    EXPECT_EQ(properties.symbol->character, 0xF0B7);
    EXPECT_EQ(formats_.GetRunFonts().Get(properties.symbol->runFontsIndex)->GetHAnsi(), 30);
    EXPECT_EQ(properties.breakClear, 3);
}

TEST_F(ChpxTest, LosesNoTextThatIsNotDeleted) {
    // Only 1 and 0x81 mean deleted, and then the italics behind the mark are not taken in. The
    // other two leave the text alone, and reading goes on.
    for (const int operand : {0, 1, 0x80, 0x81}) {
        list_.Add(sprmCFRMarkDel, operand);
        list_.Add(sprmCFItalic, 1);
        const CharacterProperties properties = Decode();
        EXPECT_EQ(properties.deleted, operand % 2 == 1) << operand;
        EXPECT_EQ(properties.format.HasItalic(), operand % 2 == 0) << operand;
    }
    list_.Add(sprmCFBold, 1);
    // This record ends the reading: bold, which stands before it, is kept, and italic behind it is
    // not.
    list_.AddRecord(sprmCMajority, uint8_t{0});
    list_.Add(sprmCFItalic, 1);
    const RunFormat format = Decode().format;
    EXPECT_TRUE(format.HasBold());
    EXPECT_FALSE(format.HasItalic());
}

TEST_F(ChpxTest, KeepsFormatsForRegionsOfTableStyles) {
    PrlWriter region;
    region.Add(sprmCFBold, 1);
    // 0x0004 stands for the first column; the bold inside goes to that region's override and not
    // to the run's own format.
    list_.AddConditional(sprmCCnf, 0x0004, region);
    // This record is passed over, and the italic behind it is still read.
    list_.AddRecord(sprmCCnf, uint8_t{1});  // cut off
    list_.Add(sprmCFItalic, 1);
    const RunFormat format = Decode().format;
    EXPECT_FALSE(format.HasBold());
    EXPECT_TRUE(format.HasItalic());

    ASSERT_EQ(storage_.tableStyleOverrides.size(), 1u);
    const qro_write::TableStyleOverride& formats =
        storage_.tableStyleOverrides[qro_write::TableStyleOverride::FIRST_COLUMN];
    EXPECT_TRUE(formats_.GetRunFormats().Get(formats.GetRunFormatIndex())->HasBold());
}

}  // namespace
}  // namespace qro_write_filter
