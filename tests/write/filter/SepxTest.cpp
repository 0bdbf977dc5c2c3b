/*
 * Decodes lists of Word's binary section properties with Sepx and checks the SectionProperties
 * that result. Plain values such as margins are stored directly, while page borders and note
 * formats are added to the document and referred to by index. Several settings depend on more than
 * one record, so the tests also cover records that are incomplete, in another order, or given in
 * an older and a newer form.
 */
#include "write/filter/doc/read/Sepx.h"

#include <gtest/gtest.h>

#include "text/formats/Border.h"
#include "text/formats/TextDirectionValue.h"
#include "write/filter/CharacterPitch.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/Brc.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/NoteFormat.h"

namespace qro_write_filter {
namespace {

using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_write::NoteFormat;
using qro_write::SectionProperties;

class SepxTest : public testing::Test {
protected:
    // Empties the list for the next step; borders and note formats from earlier calls remain in
    // document_.
    SectionProperties Decode() {
        const SectionProperties section = Sepx(document_).Decode(list_.GetBytes());
        list_ = PrlWriter();
        return section;
    }
    void AddColumn(uint8_t index, int16_t width) {
        list_.AddRecord(sprmSDxaColWidth, index, width);
    }

    qro_write::Document document_;
    PrlWriter list_;
};

TEST_F(SepxTest, ReadsThePage) {
    list_.Add(sprmSXaPage, 15840);
    // Zero is not accepted as a height, and the section must end up with a positive one.
    list_.Add(sprmSYaPage, 0);
    list_.Add(sprmSBOrientation, 2);
    list_.Add(sprmSDyaTop, -1440);
    // Has to be read as unsigned, since 40000 as a signed 16-bit number would be -25536. The top
    // margin above is signed and keeps its minus.
    list_.Add(sprmSDxaLeft, 40000);
    list_.Add(sprmSBkc, 0);
    list_.Add(sprmSVjc, 2);
    list_.Add(sprmSTextFlow, 3);
    // 0x29 is 1 + 8 + 32: the low three bits hold 1 for the first page, the next two hold 1 for
    // behind the text, and the top three hold 1 for the page edge.
    list_.Add(sprmSPgbProp, 0x29);
    const SectionProperties section = Decode();
    EXPECT_EQ(section.GetPageWidth(), 15840);
    EXPECT_GT(section.GetPageHeight(), 0);
    EXPECT_FALSE(section.GetPortrait());
    EXPECT_EQ(section.GetTopMargin(), -1440);
    EXPECT_EQ(section.GetLeftMargin(), 40000);
    EXPECT_EQ(section.GetSectionType(), SectionProperties::CONTINUOUS);
    EXPECT_EQ(section.GetVerticalAlignment(), SectionProperties::ALIGN_BOTH);
    EXPECT_EQ(section.GetTextDirection(), qro_text::TextDirectionValue::TB_RL_V);
    EXPECT_EQ(section.GetPageBorderDisplay(), SectionProperties::FIRST_PAGE);
    EXPECT_EQ(section.GetPageBorderDepth(), SectionProperties::BEHIND_TEXT);
    EXPECT_EQ(section.GetPageBorderOffsetFrom(), SectionProperties::FROM_PAGE_EDGE);
    EXPECT_EQ(Decode().GetPageWidth(), SectionProperties().GetPageWidth());
}

TEST_F(SepxTest, UnequalColumnsNeedTheirWidths) {
    // The record stores the number of columns less one, so 1 means two columns.
    list_.Add(sprmSCcolumns, 1);
    list_.Add(sprmSFEvenlySpaced, 0);
    AddColumn(0, 3000);
    AddColumn(1, 5000);
    // Lies beyond the two columns and is ignored.
    AddColumn(9, 1000);
    list_.AddRecord(sprmSDxaColSpacing, uint8_t{0}, int16_t{400});
    const qro_write::Cols columns = Decode().GetCols();
    EXPECT_FALSE(columns.GetEqualWidth());
    ASSERT_EQ(columns.GetColCount(), 2);
    EXPECT_EQ(*columns.GetCol(0), qro_write::Col(3000, 400));
    // No spacing was given for the last column, which -1 expresses.
    EXPECT_EQ(*columns.GetCol(1), qro_write::Col(5000, -1));

    list_.Add(sprmSCcolumns, 1);
    list_.Add(sprmSFEvenlySpaced, 0);
    AddColumn(0, 3000);
    // Two columns with a single width are incomplete, and the section falls back to the default
    // columns.
    EXPECT_EQ(Decode().GetCols(), qro_write::Cols());
}

// Files keep the start also where the numbers go on from the section before.
TEST_F(SepxTest, PageNumbersRestartOnlyWhenToldSo) {
    list_.Add(sprmSPgnStart97, 5);
    EXPECT_EQ(Decode().GetPageNumberStart(), -1);

    // The flag may come before or after the number, so whether the start counts can be decided
    // only when the whole list is read.
    for (const bool flagFirst : {true, false}) {
        if (flagFirst)
            list_.Add(sprmSFPgnRestart, 1);
        list_.Add(sprmSPgnStart97, 5);
        if (!flagFirst)
            list_.Add(sprmSFPgnRestart, 1);
        EXPECT_EQ(Decode().GetPageNumberStart(), 5);
    }
}

TEST_F(SepxTest, PageBordersOfBothFormsJoin) {
    // The lowest byte is the width in eighths of a point: 4 is half a point or 10 twips.
    list_.Add(sprmSBrcTop80, 0x00060104);
    list_.Add(sprmSBrcLeft80, 0x00060104);
    // Without any space to the text, and an empty one.
    list_.AddRecord(sprmSBrcTop, Brc{{1, 2, 3, 0}, 8, 1, 0});
    // An empty line does not erase the older record: left keeps its 10 twips, while top takes the
    // 20 of the newer form.
    list_.AddRecord(sprmSBrcLeft, Brc());
    const int index = Decode().GetPageBorder();
    const qro_write::FormatManager& formats = document_.GetFormatManager();
    ASSERT_GE(index, 0);
    const Border& border = *formats.GetBorders().Get(index);
    // The side must have a line, because the result of Get() is dereferenced.
    const auto getWidth = [&](BORDER_TYPE::Enum side) {
        return formats.GetBorderLines().Get(border.GetBorderIndex(side))->GetWidth();
    };
    EXPECT_EQ(getWidth(BORDER_TYPE::TOP), 20);
    EXPECT_EQ(getWidth(BORDER_TYPE::LEFT), 10);
    EXPECT_EQ(border.GetBorderIndex(BORDER_TYPE::RIGHT), -1);

    list_.AddRecord(sprmSBrcLeft, Brc());
    // With no older record to fall back on, an empty line creates no border at all.
    EXPECT_EQ(Decode().GetPageBorder(), -1);
}

TEST_F(SepxTest, NotesKeepWhatIsUsualForThem) {
    list_.Add(sprmSFpc, 0);
    list_.Add(sprmSRncEdn, 1);
    const SectionProperties section = Decode();
    const auto& formats = document_.GetNoteManager();
    // One setting is given for each kind of note, and the rest keeps its own defaults: footnotes
    // stay continuous with a last value of 0, endnotes stay at the end of the document with 2.
    EXPECT_EQ(*formats.GetNoteFormat(section.GetFootnoteFormat()),
              NoteFormat(1, NoteFormat::SECTION_END, NoteFormat::CONTINUOUS, 0));
    EXPECT_EQ(*formats.GetNoteFormat(section.GetEndnoteFormat()),
              NoteFormat(1, NoteFormat::DOCUMENT_END, NoteFormat::EACH_SECTION, 2));
}

TEST_F(SepxTest, CharacterPitchSurvivesSaving) {
    EXPECT_EQ(WriteCharacterPitch(200), 0);
    // Ten units above the base of 200 make 2048, or 204.8 per unit, which is no whole number. The
    // loop therefore checks that rounding loses none of the pitches from 0 to 999, including those
    // below the base.
    EXPECT_EQ(WriteCharacterPitch(210), 2048);
    for (int pitch = 0; pitch < 1000; pitch++) {
        list_.Add(sprmSDxtCharSpace, WriteCharacterPitch(pitch));
        ASSERT_EQ(Decode().GetGridCharacterPitch(), pitch);
    }
}

}  // namespace
}  // namespace qro_write_filter
