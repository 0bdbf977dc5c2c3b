/*
 * Checks how Papx turns the property lists of binary .doc paragraphs into a ParagraphFormat and
 * the facts beside it, such as list, table depth and row ends. A test adds properties to list_,
 * and Decode hands their bytes to Papx and leaves the list empty for the next round. Frames,
 * borders, shades and tabs are reached through indexes into the document's FormatManager.
 * PropertyStorage carries what lies outside a single list: the map from file styles to document
 * styles, and the table style overrides that Papx fills.
 */
#include "write/filter/doc/read/Papx.h"

#include <gtest/gtest.h>

#include "base/io/MemoryInputStream.h"
#include "common/JCValue.h"
#include "text/formats/Border.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80.h"
#include "write/filter/doc/records/GrpPrlAndIstd.h"
#include "write/filter/doc/records/PChgTabsOperand.h"
#include "write/filter/doc/records/Shd80.h"
#include "write/model/Document.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/RowHeight.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/Tabs.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {
namespace {

using qro_common::JCValue;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_write::AnchorValue;
using qro_write::Frame;

class PapxTest : public testing::Test {
protected:
    // Decodes bare properties with no style number in front. Without a data stream, properties
    // that point into one have nothing to read.
    ParagraphProperties Decode(qro_base::SeekableInputStream* dataStream = nullptr) {
        const ParagraphProperties properties =
            Papx(document_, dataStream, storage_).Decode(list_.GetBytes(), Papx::PROPERTIES_ONLY);
        // Without this the next Decode would see the old properties again.
        list_ = PrlWriter();
        return properties;
    }
    // With the style in front.
    ParagraphProperties Decode(uint16_t istd, Papx::KIND kind) {
        qro_base::ByteWriter list;
        // TakeBytes empties list_, so this overload needs no reset.
        GrpPrlAndIstd{istd, list_.TakeBytes()}.Write(list);
        return Papx(document_, nullptr, storage_).Decode(list.GetBytes(), kind);
    }
    // The frame lives in the document's manager, so the reference stays usable after the
    // properties passed in are gone.
    const Frame& GetFrame(const ParagraphProperties& properties) {
        return *formats_.GetFrames().Get(properties.format.GetFrameIndex());
    }

    qro_write::Document document_;
    // Taken from document_, which must be declared before it.
    const qro_write::FormatManager& formats_ = document_.GetFormatManager();
    PropertyStorage storage_;
    PrlWriter list_;
};

TEST_F(PapxTest, ReadsTheLooksOfParagraphs) {
    // Style 7 of the file is style 3 of the document.
    storage_.styles[7] = 3;
    list_.Add(sprmPFKeepFollow, 1);
    list_.Add(sprmPFWidowControl, 0);
    // More than a signed 16-bit number holds, so it must not turn negative.
    list_.Add(sprmPDyaBefore, 40000);
    // Not a valid outline level, so the paragraph counts as body text.
    list_.Add(sprmPOutLvl, 77);
    list_.Add(sprmPDxaLeft, 720);
    // Adds to the indent read so far: 720 + 360 = 1080. The order of the two matters.
    list_.Add(sprmPNest, 360);
    // Even a record without tabs gives the format a tabs index.
    list_.AddRecord(sprmPChgTabsPapx, PChgTabsPapxOperand());
    list_.Add(sprmPShd80, Shd80::NIL);
    const ParagraphProperties properties = Decode(7, Papx::PARAGRAPH);
    const ParagraphFormat& format = properties.format;
    EXPECT_TRUE(properties.complete);
    EXPECT_EQ(properties.istd, 7);
    EXPECT_EQ(format.GetStyleIndex(), 3);
    EXPECT_TRUE(format.GetKeepNext());
    EXPECT_TRUE(format.HasWidowControl());
    EXPECT_FALSE(format.GetWidowControl());
    EXPECT_EQ(format.GetSpacingBefore(), 40000);
    EXPECT_EQ(format.GetOutlineLevel(), ParagraphFormat::BODY_TEXT_LEVEL);
    EXPECT_EQ(format.GetLeft(), 1080);
    EXPECT_TRUE(format.HasTabsIndex());
    EXPECT_EQ(*formats_.GetShades().Get(format.GetShadeIndex()), qro_write::Shade());
    EXPECT_FALSE(properties.row);

    // The storage has no style 8, so the format stays entirely empty.
    EXPECT_EQ(Decode(8, Papx::PARAGRAPH).format, ParagraphFormat());
    // An empty list lacks even the style number, so it counts as incomplete.
    EXPECT_FALSE(Papx(document_, nullptr, storage_).Decode({}, Papx::PARAGRAPH).complete);
}

TEST_F(PapxTest, JustifiesTextOfOldFiles) {
    struct Case {
        int code;
        int physical;
        int logical;
    };
    for (const Case& c :
         {Case{0, JCValue::LEFT, JCValue::LEFT}, Case{2, JCValue::RIGHT, JCValue::RIGHT},
          Case{3, JCValue::BOTH, JCValue::BOTH}, Case{4, JCValue::DISTRIBUTE, JCValue::DISTRIBUTE},
          Case{8, JCValue::LEFT, JCValue::BOTH}}) {
        // Both properties stand in one list, and sprmPJc sets the logical alignment. Code 8 is the
        // case where the two results differ: left physically, justified logically.
        list_.Add(sprmPJc80, c.code);
        list_.Add(sprmPJc, c.code);
        const ParagraphFormat format = Decode().format;
        EXPECT_EQ(format.GetPhysicalAlign(), c.physical) << c.code;
        EXPECT_EQ(format.GetLogicalAlign(), c.logical) << c.code;
    }
}

TEST_F(PapxTest, FirstLinesAreIndentedOrHang) {
    list_.Add(sprmPDxaLeft180, 200);
    list_.Add(sprmPDxaLeft1, -360);
    // A negative first line becomes a positive hanging indent. The opposite of -32768 does not fit
    // 16 bits, so 32767 is expected.
    list_.Add(sprmPDxcLeft1, -32768);
    ParagraphFormat format = Decode().format;
    EXPECT_EQ(format.GetHanging(), 360);
    EXPECT_FALSE(format.HasFirstLine());
    EXPECT_EQ(format.GetHangingChars(), 32767);

    // Zero is an explicit first line, not a hanging one and not a missing value.
    list_.Add(sprmPDxaLeft1, 0);
    format = Decode().format;
    EXPECT_TRUE(format.HasFirstLine());
    EXPECT_FALSE(format.HasHanging());
}

TEST_F(PapxTest, ReadsTheSpacingOfLines) {
    struct Case {
        int16_t spacing;
        uint16_t multiple;
        int expected;
        int rule;
    };
    for (const Case& c : {Case{-240, 0, 240, ParagraphFormat::RULE_EXACT},
                          Case{360, 1, 360, ParagraphFormat::RULE_AUTO},
                          Case{240, 0, 240, ParagraphFormat::RULE_AT_LEAST}}) {
        // The spacing fills the low 16 bits and the multiple the high ones. The cast keeps the
        // sign of -240 from spilling into the upper half. A negative spacing means an exact
        // height, a multiple of 1 an automatic one, and otherwise it is a minimum.
        list_.Add(sprmPDyaLine, static_cast<uint16_t>(c.spacing) | c.multiple << 16);
        const ParagraphFormat format = Decode().format;
        EXPECT_EQ(format.GetSpacingLine(), c.expected);
        EXPECT_EQ(format.GetSpacingRule(), c.rule);
    }
    // Out of range, and dropped rather than clamped.
    list_.Add(sprmPDyaLine, 32000);
    EXPECT_FALSE(Decode().format.HasSpacingLine());
}

TEST_F(PapxTest, FindsTheList) {
    list_.Add(sprmPIlvl, 2);
    list_.Add(sprmPIlfo, 5);
    DocNumbering numbering = Decode().numbering;
    EXPECT_EQ(numbering.list, 5);
    EXPECT_EQ(numbering.level, 2);
    EXPECT_FALSE(numbering.isRemoved);

    // These values take the paragraph out of its list, even after a valid 5. The level that
    // follows must not bring any numbering back.
    for (const int none : {0, 2047, -5}) {
        list_.Add(sprmPIlfo, 5);
        list_.Add(sprmPIlfo, none);
        list_.Add(sprmPIlvl, 2);
        numbering = Decode().numbering;
        EXPECT_TRUE(numbering.isRemoved) << none;
        EXPECT_FALSE(numbering.list || numbering.level) << none;
    }
    // Levels run from 0 to 8.
    list_.Add(sprmPIlvl, 9);
    EXPECT_FALSE(Decode().numbering.level);
}

TEST_F(PapxTest, ReadsFrames) {
    // Positions are stored one higher than they are meant, so 1441 reads as 1440. Certain negative
    // values name an alignment instead: -8 centers the frame vertically.
    list_.Add(sprmPDxaAbs, 1441);
    list_.Add(sprmPDyaAbs, -8);
    list_.Add(sprmPPc, 0x90);
    list_.Add(sprmPDxaWidth, 0);
    // The top bit makes the height a minimum; the other bits hold 300.
    list_.Add(sprmPWHeightAbs, 0x8000 | 300);
    // The low three bits hold the kind of drop cap, and the bits above them the number of lines.
    list_.Add(sprmPDcs, 3 << 3 | 1);
    const Frame frame = GetFrame(Decode());
    EXPECT_EQ(frame.GetX(), 1440);
    EXPECT_EQ(frame.GetXAlignment(), AnchorValue::X_NONE);
    EXPECT_EQ(frame.GetYAlignment(), AnchorValue::Y_CENTER);
    EXPECT_EQ(frame.GetVerticalAnchor(), AnchorValue::PAGE);
    EXPECT_EQ(frame.GetHorizontalAnchor(), AnchorValue::PAGE);
    EXPECT_TRUE(frame.GetAutomaticWidth());
    EXPECT_EQ(frame.GetHeight(), 300);
    EXPECT_EQ(frame.GetHeightRule(), qro_write::RowHeight::AT_LEAST);
    EXPECT_EQ(frame.GetDropCap(), Frame::DROP_CAP_DROP);
    EXPECT_EQ(frame.GetLines(), 3);

    // A lock alone gives a paragraph a frame but a paragraph style none. It is added twice because
    // each Decode uses up the list.
    list_.Add(sprmPFLocked, 1);
    EXPECT_TRUE(GetFrame(Decode(0, Papx::PARAGRAPH)).GetAnchorLock());
    list_.Add(sprmPFLocked, 1);
    EXPECT_FALSE(Decode(0, Papx::PARAGRAPH_STYLE).format.HasFrameIndex());
}

TEST_F(PapxTest, FramesWithoutAVerticalPlaceStandInLine) {
    const auto decode = [&](std::optional<int16_t> place, uint16_t istd) {
        list_.Add(sprmPDxaWidth, 700);
        list_.Add(sprmPPc, 0x90);  // the page
        if (place)
            list_.Add(sprmPDyaAbs, *place);
        return GetFrame(Decode(istd, Papx::PARAGRAPH));
    };
    // A missing place and a place of 0 both mean in line. A real one is again stored one higher,
    // so 301 gives 300.
    EXPECT_EQ(decode({}, 0).GetYAlignment(), AnchorValue::Y_INLINE);
    EXPECT_EQ(decode(0, 0).GetYAlignment(), AnchorValue::Y_INLINE);
    EXPECT_EQ(decode(301, 0).GetYAlignment(), AnchorValue::Y_NONE);
    EXPECT_EQ(decode(301, 0).GetY(), 300);

    // The style says where the frame stands.
    qro_write::Style style;
    style.SetName(u"framed");
    // The format of the style is itself decoded from a list, which leaves list_ empty for the call
    // below.
    style.SetParagraphFormatIndex(formats_.GetParagraphFormats().Register([&] {
        list_.Add(sprmPDyaAbs, -12);
        return Decode().format;
    }()));
    storage_.styles[5] = document_.GetStyleManager().AddStyle(style);
    // The paragraph must leave the alignment unset; an in-line default here would override the
    // style's.
    EXPECT_FALSE(decode({}, 5).HasYAlignment());
}

TEST_F(PapxTest, BordersCountOnlyWhenTheListIsIntact) {
    // The second record for the top border replaces the first: its width of 16 eighths of a point
    // is 40 twentieths, where the older record's 8 would give 20. The nil border on the left
    // leaves no line, hence the index -1.
    const auto addLines = [&] {
        list_.AddRecord(sprmPBrcTop80, Brc80{8, 1, 6, 0});
        list_.AddRecord(sprmPBrcTop, Brc{{1, 2, 3, 0}, 16, 1, 0});
        list_.AddRecord(sprmPBrcLeft, Brc{Brc::NIL_COLOR, 0, Brc::NIL_TYPE, 0});
    };
    addLines();
    const ParagraphFormat format = Decode().format;
    ASSERT_TRUE(format.HasBorderIndex());
    const qro_text::Border border = *formats_.GetBorders().Get(format.GetBorderIndex());
    EXPECT_EQ(formats_.GetBorderLines().Get(border.GetBorderIndex(BORDER_TYPE::TOP))->GetWidth(),
              40);
    EXPECT_EQ(border.GetBorderIndex(BORDER_TYPE::LEFT), -1);

    addLines();
    list_.Add(sprmPFKeep, 1);
    // A character property does not belong in this list, so reading stops here. What came before
    // stays, except for the borders, which are discarded although they were read in full; what
    // follows is not applied.
    list_.Add(sprmCFBold, 1);
    list_.Add(sprmPFKeepFollow, 1);
    const ParagraphProperties cut = Decode();
    EXPECT_FALSE(cut.complete);
    EXPECT_TRUE(cut.format.GetKeepLines());
    EXPECT_FALSE(cut.format.HasKeepNext());
    EXPECT_FALSE(cut.format.HasBorderIndex());
}

TEST_F(PapxTest, ReadsListsFromTheDataStreamOnce) {
    qro_base::ByteWriter data;
    // Four bytes in front put the stored list at offset 4, the offset used below and inside the
    // list itself.
    data.WriteUInt32(0);
    PrlWriter stored;
    stored.Add(sprmPDxaLeft, 500);
    // It names itself.
    stored.Add(sprmPHugePapx, 4);
    stored.Add(sprmPNest, 10);
    GrpPrlAndIstd list{0, stored.TakeBytes()};
    list.MoveToDataStream(data);
    qro_base::MemoryInputStream stream(reinterpret_cast<const char*>(data.GetBytes().data()),
                                       data.GetBytes().size());

    list_.Add(sprmPHugePapx, 4);
    // The inner reference to the same list is skipped and reading goes on after it, so the result
    // is 500 + 10. Following it again would never end.
    EXPECT_EQ(Decode(&stream).format.GetLeft(), 510);
    list_.Add(sprmPHugePapx, 4);
    EXPECT_FALSE(Decode().format.HasLeft());
    // Inside the stored list, far beyond the data, and negative. None of them may stop the
    // property that comes next.
    for (const int offset : {5, 1000, -1}) {
        list_.Add(sprmPHugePapx, offset);
        list_.Add(sprmPFKeep, 1);
        EXPECT_TRUE(Decode(&stream).format.GetKeepLines()) << offset;
    }
}

TEST_F(PapxTest, FindsThePlaceInTables) {
    list_.Add(sprmPFInTable, 1);
    list_.Add(sprmPItap, 2);
    // Changes the depth set before it: 2 + 1 = 3.
    list_.Add(sprmPDtap, 1);
    list_.Add(sprmPFInnerTtp, 1);
    ParagraphProperties properties = Decode();
    EXPECT_TRUE(properties.inTable);
    EXPECT_EQ(properties.tableDepth, 3);
    EXPECT_TRUE(properties.endsInnerRow);
    EXPECT_FALSE(properties.endsRow);

    // The sum exceeds 32 bits and must not wrap to a negative depth.
    list_.Add(sprmPItap, INT32_MAX);
    list_.Add(sprmPDtap, INT32_MAX);
    EXPECT_GT(Decode().tableDepth, 1000);
    // The depth does not fall below 0.
    list_.Add(sprmPDtap, INT32_MIN);
    EXPECT_EQ(Decode().tableDepth, 0);
}

TEST_F(PapxTest, KeepsWhatATableStyleSaysOfItsRegions) {
    PrlWriter region;
    region.Add(sprmPJc, 1);
    list_.AddConditional(sprmPCnf, 0x0001, region);
    const ParagraphProperties properties = Decode();
    // The centering applies only to the first row, so it must not reach the paragraph's own
    // format. It goes into the storage under that region instead.
    EXPECT_FALSE(properties.format.HasLogicalAlign());
    const int index = storage_.tableStyleOverrides[qro_write::TableStyleOverride::FIRST_ROW]
                          .GetParagraphFormatIndex();
    // Stops the test here, since a negative index must not be looked up.
    ASSERT_GE(index, 0);
    EXPECT_EQ(formats_.GetParagraphFormats().Get(index)->GetLogicalAlign(), JCValue::CENTER);
}

}  // namespace
}  // namespace qro_write_filter
