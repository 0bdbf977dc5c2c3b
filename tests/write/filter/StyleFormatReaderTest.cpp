/*
 * Builds style definitions of the doc format in memory and checks which formats the reader
 * registers for them. A definition has a kind, a base and lists of encoded properties; the reader
 * turns the lists into formats in the document and puts their indices into a Style. The
 * PropertyStorage goes between reader and caller: it tells which document style an istd stands
 * for, and it takes the numbering that a style asks for.
 */
#include "write/filter/doc/read/StyleFormatReader.h"

#include <gtest/gtest.h>

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/GrpPrlAndIstd.h"
#include "write/filter/doc/records/LVL.h"
#include "write/filter/doc/records/STD.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {
namespace {

using qro_write::Style;

class StyleFormatReaderTest : public testing::Test {
protected:
    // A style of a kind, based on the style at istd 9.
    Style Read(uint32_t stk, std::vector<STD::PropertyList> lists) {
        STD definition;
        StdfBase::STK.Set(definition.stdf.base.stkAndBase, stk);
        StdfBase::ISTD_BASE.Set(definition.stdf.base.stkAndBase, 9);
        definition.properties = std::move(lists);
        Style style;
        reader_.ReadStyle(definition, style);
        return style;
    }
    static STD::PropertyList List(Sprm sprm, int value) {
        PrlWriter list;
        list.Add(sprm, value);
        return list.TakeBytes();
    }
    // With the style's own number in front.
    static STD::PropertyList ParagraphList(STD::PropertyList properties = {}) {
        qro_base::ByteWriter list;
        GrpPrlAndIstd{3, std::move(properties)}.Write(list);
        return list.TakeBytes();
    }

    qro_write::Document document_;
    const qro_write::FormatManager& formats_ = document_.GetFormatManager();
    PropertyStorage storage_;
    // Declared last because it is given the document and the storage. Both live as long as the
    // test, so what one Read leaves in them is there for the next.
    StyleFormatReader reader_{document_, nullptr, storage_};
};

TEST_F(StyleFormatReaderTest, GivesStylesTheFormatsOfTheirKind) {
    const STD::PropertyList bold = List(sprmCFBold, 1);
    const STD::PropertyList kept = ParagraphList(List(sprmPFKeep, 1));

    // The lists go by position: paragraph, then run. A character style has the run list alone, and
    // a table style puts a table list in front of both.
    Style style = Read(StdfBase::STK_PARAGRAPH, {kept, bold});
    ASSERT_TRUE(style.HasParagraphFormatIndex());
    EXPECT_TRUE(
        formats_.GetParagraphFormats().Get(style.GetParagraphFormatIndex())->GetKeepLines());
    const int run = style.GetRunFormatIndex();
    ASSERT_GE(run, 0);
    EXPECT_EQ(formats_.GetRunFormats().Get(run)->GetBold(), qro_text::RunFormat::TOGGLE_ON);
    EXPECT_FALSE(style.HasTableFormatIndex());

    style = Read(StdfBase::STK_PARAGRAPH, {{}, {}});
    EXPECT_FALSE(style.HasParagraphFormatIndex() || style.HasRunFormatIndex());

    style = Read(StdfBase::STK_CHARACTER, {bold});
    // Equal formats share an entry, so the same bold list gives the index found before.
    EXPECT_EQ(style.GetRunFormatIndex(), run);
    EXPECT_FALSE(style.HasParagraphFormatIndex());

    PrlWriter table;
    table.AddList(sprmTTableBorders, std::vector<Brc>(6, Brc{{0xFF, 0, 0, 0}, 8, 1, 0}));
    style = Read(StdfBase::STK_TABLE, {table.TakeBytes(), kept, bold});
    EXPECT_TRUE(style.HasRowFormatIndex() && style.HasCellFormatIndex() &&
                style.HasParagraphFormatIndex() && style.HasRunFormatIndex());
    ASSERT_TRUE(style.HasTableFormatIndex());
    EXPECT_TRUE(formats_.GetTableFormats().Get(style.GetTableFormatIndex())->HasBorderIndex());

    // A list style gets a paragraph format even without any list, unlike a paragraph style with
    // empty ones. A kind that isn't known leaves the style as it was.
    EXPECT_TRUE(Read(StdfBase::STK_LIST, {}).HasParagraphFormatIndex());
    EXPECT_EQ(Read(9, {kept, bold}), Style());
}

TEST_F(StyleFormatReaderTest, ResolvesFlagsAgainstTheBaseInTheDocument) {
    qro_text::RunFormat struck;
    struck.SetDoubleStrike(true);
    Style base;
    base.SetRunFormatIndex(formats_.GetRunFormats().Register(struck));
    const int baseIndex = document_.GetStyleManager().GetStyles().Register(base);

    const auto isStruck = [&] {
        // 0x80 means the same as in the base. Read names istd 9 as the base, so the answer depends
        // on the storage: false without an entry for 9, true once it leads to the struck style.
        const Style style = Read(StdfBase::STK_CHARACTER, {List(sprmCFDStrike, 0x80)});
        return formats_.GetRunFormats().Get(style.GetRunFormatIndex())->GetDoubleStrike();
    };
    EXPECT_FALSE(isStruck());
    storage_.styles[9] = baseIndex;
    EXPECT_TRUE(isStruck());
}

TEST_F(StyleFormatReaderTest, LeavesTheNumberingOfAParagraphStyle) {
    Read(StdfBase::STK_PARAGRAPH, {ParagraphList(List(sprmPFKeep, 1))});
    EXPECT_TRUE(storage_.pendingNumbering.IsEmpty());
    // The list is left in the storage. A 0 is noted as a removal, which isn't the same as saying
    // nothing.
    Read(StdfBase::STK_PARAGRAPH, {ParagraphList(List(sprmPIlfo, 3))});
    EXPECT_EQ(storage_.pendingNumbering.list, 3);
    Read(StdfBase::STK_PARAGRAPH, {ParagraphList(List(sprmPIlfo, 0))});
    EXPECT_TRUE(storage_.pendingNumbering.isRemoved);
}

TEST_F(StyleFormatReaderTest, ReadsListLevels) {
    LVL level;
    level.grpprlPapx = List(sprmPDxaLeft1, -360);
    level.grpprlChpx = List(sprmCPbiIBullet, 2);
    LevelFormats formats = reader_.ReadLevel(level);
    // A negative indent of the first line is a hanging one, so -360 becomes 360.
    EXPECT_EQ(formats_.GetParagraphFormats().Get(formats.paragraphFormat)->GetHanging(), 360);
    EXPECT_GE(formats.runFormat, 0);
    EXPECT_EQ(formats.bulletPicture, 2u);

    formats = reader_.ReadLevel(LVL());
    // A level without properties still gets a paragraph format, equal to the default one, but no
    // picture.
    EXPECT_EQ(*formats_.GetParagraphFormats().Get(formats.paragraphFormat),
              qro_text::ParagraphFormat());
    EXPECT_FALSE(formats.bulletPicture);
}

}  // namespace
}  // namespace qro_write_filter
