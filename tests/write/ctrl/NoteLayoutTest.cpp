/*
 * Lays out small documents and checks where footnotes and endnotes land, how they are split over
 * pages and columns, and how they are numbered. NotedText writes the text; its layout holds the
 * session that owns the document and the builder that fills it. A test writes its content first,
 * then runs Layout, and reads pages, note areas and numbers after that. Lines have one exact
 * height, so the expected values can be worked out by hand from the constants. In a note area
 * child 0 is the separator, and the blocks of the notes start at child 1.
 */
#include "write/ctrl/layout/pages/NoteLayout.h"

#include <memory>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "text/nodes/CaretParagraph.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/Cols.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/Style.h"

using namespace qro_write_ctrl;
using qro_write::Note;
using qro_write::NoteFormat;
using qro_write::SectionProperties;
using test_support::MakeSmallPage;
using test_support::TestLayout;

namespace {

// These repeat the sizes that the tests build with, so they have to change together with
// MakeSmallPage and MakeExactLines. A page has 6000 - 2 * 1000 = 4000 for its text, which is 10
// lines, or 9 lines of notes below a separator: (4000 - 240) / 400 = 9.4.
constexpr float PAGE_HEIGHT = 6000;
constexpr float MARGIN = 1000;
constexpr float LINE_HEIGHT = 400;
constexpr float SEPARATOR_HEIGHT = 240;

// Text that is written line by line, with its notes.
class NotedText {
public:
    // Paragraphs refer to the line format by the index that Add returns, so it is registered
    // before any text. A test that needs columns or a footer calls SetSectionProperties again.
    NotedText() {
        lineFormat_ = layout.builder.Add(test_support::MakeExactLines());
        layout.builder.SetSectionProperties(MakeSmallPage());
    }

    // Each paragraph takes 5 characters, the word and its break, hence the factor 5 in the
    // expected offsets. While the builder is in a note or a cell, the lines go there.
    void AddLines(int count) {
        for (int line = 0; line < count; ++line)
            layout.builder.AddParagraph(u"line", lineFormat_);
    }

    // A line with a note of as many lines.
    Note& AddNote(int type, int lineCount, bool endsParagraph = true) {
        qro_write::Document& document = *layout.session.GetDocument();
        // After a call with endsParagraph false the paragraph is still open, and this note gets
        // its reference in the same line. Otherwise the reference has a paragraph of its own, 2
        // characters long: the reference and the break.
        if (!isOpen_)
            openParagraph_ = &layout.builder.BeginParagraph(lineFormat_);
        const bool isFootnote = type == Note::FOOTNOTE;
        auto* story = new qro_write::Story(
            document.IncreaseLastStoryId(),
            isFootnote ? qro_text::NODE_FOOTNOTE_STORY : qro_text::NODE_ENDNOTE_STORY);
        // Starts at 1 because the paragraph with the mark, inserted at index 0 below, is the first
        // line. For a lineCount of 3 this appends two paragraphs, for 1 none.
        for (int line = 1; line < lineCount; ++line) {
            story->GetRootNode()->AppendChildNode(
                qro_text::NodeUtils::CreateParagraphNode(u"note", true, 0, lineFormat_));
        }
        document.AddStory(story);
        auto* note = new Note(story->GetId(), type);
        // Its text starts with its number.
        auto* mark = new qro_text::ParagraphNode(1, 1, lineFormat_);
        qro_write::NodeUtils::AppendFootnoteRefNode(*mark, nullptr, 0, note, false);
        qro_text::NodeUtils::AppendParagraphBreakNode(*mark, nullptr, 0);
        story->GetRootNode()->InsertChildNode(mark, 0);
        qro_write::NoteManager& notes = document.GetNoteManager();
        if (isFootnote) {
            // A note has two references, one in its own text and one in the body. The one in the
            // body is registered, because it decides on which page the note stands.
            note->SetNoteRefNode(qro_write::NodeUtils::AppendFootnoteRefNode(
                *openParagraph_, nullptr, 0, note, false));
            notes.AddFootNote(*note);
        } else {
            note->SetNoteRefNode(qro_write::NodeUtils::AppendEndnoteRefNode(
                *openParagraph_, nullptr, 0, note, false));
            notes.AddEndNote(*note);
        }
        notes.UpdateNotes();
        // openParagraph_ is read only while a paragraph is open or has just been begun, so it need
        // not be cleared when the paragraph ends.
        isOpen_ = !endsParagraph;
        if (endsParagraph)
            layout.builder.EndParagraph();
        return *note;
    }

    // The format is added to the note manager, and what that returns goes into the document
    // properties. Call this before Layout.
    void SetEndnotePosition(int position) {
        NoteFormat format(1, 0, 0, 0);
        format.Reset(false);
        format.SetPosition(static_cast<uint8_t>(position));
        qro_write::Document& document = *layout.session.GetDocument();
        document.GetDocProperties().SetEndnoteFormat(
            document.GetNoteManager().AddNoteFormat(format));
    }

    // Reads the last section of the page. If a continuous section follows another one there, the
    // last is expected to have the areas of both, see KeepsTheOrderOfNotesAboveColumns.
    const auto& GetFootNotes(int page) const {
        return layout.GetPage(page).GetLastSectionLayout()->GetFootNoteLayouts();
    }
    const auto& GetEndNotes(int page) const {
        return layout.GetPage(page).GetLastSectionLayout()->GetEndNoteLayouts();
    }

    TestLayout layout;

private:
    int lineFormat_ = -1;
    qro_text::ParagraphNode* openParagraph_ = nullptr;
    bool isOpen_ = false;
};

}  // namespace

TEST(NoteLayoutTest, PlacesFootnotesAtTheFootOfThePage) {
    NotedText text;
    text.AddLines(1);
    text.AddNote(Note::FOOTNOTE, 2);
    text.AddNote(Note::FOOTNOTE, 1);
    // The notes take 240 + 3 * 400 = 1440, which leaves 2560, or 6.4 lines. Page 0 holds the first
    // line, the two references and 3 of these 10 lines.
    text.AddLines(10);
    text.layout.Layout();
    ASSERT_EQ(text.layout.GetPageCount(), 2);
    ASSERT_EQ(text.GetFootNotes(0).size(), 1u);
    const FootNoteLayout& area = *text.GetFootNotes(0).front();
    const SectionLayout& section = *text.layout.GetPage(0).GetLastSectionLayout();
    EXPECT_EQ(area.GetNoteCount(), 2);
    EXPECT_EQ(area.GetChildCount(), 1 + 3);
    EXPECT_EQ(area.GetHeight(), SEPARATOR_HEIGHT + 3 * LINE_HEIGHT);
    // The area counts its position from the section and the section from the page, so both are
    // added to reach the lower margin at 5000.
    EXPECT_EQ(section.GetY() + area.GetY() + area.GetHeight(), PAGE_HEIGHT - MARGIN);
    // 4000 twips less the notes leave room for 6 lines.
    EXPECT_EQ(text.layout.GetPage(1).GetPos(), 5 + 2 + 2 + 3 * 5);
    EXPECT_EQ(area.GetChild(0)->GetWidth(), 3000);
    EXPECT_EQ(area.GetChild(0)->GetType(), qro_ctrl::LayoutType::NOTE_SEPARATOR);
    EXPECT_EQ(area.GetChild(1)->GetY(), SEPARATOR_HEIGHT);
    // Child 2 is the second line of the same note, yet it is reached only with the flag set.
    EXPECT_EQ(area.GetNextChild(1, false), nullptr);
    EXPECT_EQ(area.GetNextChild(1, true), area.GetChild(2));
    EXPECT_TRUE(text.GetFootNotes(1).empty());
}

TEST(NoteLayoutTest, ContinuesFootnotesOnTheNextPage) {
    NotedText text;
    // The 20 lines split into 8, 9 and 3. Page 0 has 4000 - 400 - 240 = 3360 for them, or 8.4
    // lines, and a page without text 3760, or 9.4.
    text.AddNote(Note::FOOTNOTE, 20);
    text.AddNote(Note::FOOTNOTE, 1);
    text.AddLines(2);
    text.layout.Layout();
    // A line of text and the separator leave room for 8 lines, later pages for 9.
    ASSERT_EQ(text.layout.GetPageCount(), 3);
    std::vector<int> positions;
    std::vector<int> counts;
    std::vector<float> separators;
    for (int page = 0; page < 3; ++page) {
        ASSERT_EQ(text.GetFootNotes(page).size(), 1u);
        const FootNoteLayout& area = *text.GetFootNotes(page).front();
        positions.push_back(area.GetChild(1)->GetPos());
        counts.push_back(area.GetNoteCount());
        separators.push_back(area.GetChild(0)->GetWidth());
    }
    // The first paragraph of the note has 2 characters, the others have 5. Page 1 starts behind 8
    // lines, the mark and 7 others, and page 2 behind 17.
    EXPECT_EQ(positions, (std::vector<int>{0, 2 + 7 * 5, 2 + 16 * 5}));
    // The short separator stands where the area starts with a new note, the long one where it
    // starts with the rest of an earlier note.
    EXPECT_EQ(separators, (std::vector<float>{3000, 6000, 6000}));
    // The second reference follows the last line of the first note.
    EXPECT_EQ(counts, (std::vector<int>{1, 0, 1}));
    EXPECT_EQ(text.GetFootNotes(2).front()->GetChildCount(), 1 + 3 + 1);
    EXPECT_EQ(text.layout.GetPage(2).GetPos(), 2);
}

// Nobody would tell another page that the text of the note has changed.
TEST(NoteLayoutTest, ShowsNotesAtTheirPlaceOnly) {
    // Declared before the text, so that it is destroyed after it: the document keeps a reference
    // node that was made with this note.
    std::unique_ptr<Note> lost;
    NotedText text;
    Note& note = text.AddNote(Note::FOOTNOTE, 1);
    // A second reference to the same note. The registered one is still that of AddNote, so this
    // one must not bring the note again.
    qro_write::NodeUtils::AppendFootnoteRefNode(text.layout.builder.BeginParagraph(), nullptr, 0,
                                                &note, false);
    text.layout.builder.EndParagraph();
    lost.reset(&text.AddNote(Note::FOOTNOTE, 1));
    // The test owns the note from here on, so the manager has to let go of it. Its reference stays
    // in the text and must not bring a note either.
    text.layout.session.GetDocument()->GetNoteManager().RemoveFootNote(*lost);
    lost->SetNoteRefNode(nullptr);
    text.layout.Layout();
    ASSERT_EQ(text.GetFootNotes(0).size(), 1u);
    EXPECT_EQ(text.GetFootNotes(0).front()->GetNoteCount(), 1);
}

TEST(NoteLayoutTest, SplitsTablesBetweenTheirRows) {
    NotedText text;
    const Note& note = text.AddNote(Note::FOOTNOTE, 1);
    text.AddLines(1);
    // Until EndStory the builder writes into the note, so the calls of AddLines below fill the
    // cells and the paragraph behind the table, not the body.
    text.layout.builder.BeginStory(*text.layout.session.GetDocument()->GetStory(note.GetId()));
    text.layout.builder.BeginTable(-1, {3000});
    // Each row is one line high. Page 0 has room for 8 lines of notes beside one line of text: the
    // paragraph of the mark and 7 rows. Page 1 takes 9 rows, and page 2 the last 4 and the
    // paragraph behind them.
    for (int row = 0; row < 20; ++row) {
        text.layout.builder.BeginRow();
        text.layout.builder.BeginCell();
        text.AddLines(1);
        text.layout.builder.EndCell();
        text.layout.builder.EndRow();
    }
    text.layout.builder.EndTable();
    text.AddLines(1);
    text.layout.builder.EndStory();
    text.layout.Layout();

    std::vector<int> rows;
    for (int page = 0; page < text.layout.GetPageCount(); ++page) {
        for (const auto& area : text.GetFootNotes(page)) {
            for (int index = 1; index < area->GetChildCount(); ++index) {
                const qro_ctrl::AbstractLayout* block = area->GetChild(index);
                // The area holds a table through references, each of which covers some of its
                // rows. Other blocks are listed as 0, so their place in the order is checked too.
                const bool isTable = block->GetType() == qro_ctrl::LayoutType::CROSS_TABLE_REF;
                rows.push_back(
                    isTable
                        ? static_cast<const CrossTableLayoutRef*>(block)->GetReferencedRowCount()
                        : 0);
            }
            EXPECT_LE(area->GetHeight(), PAGE_HEIGHT - 2 * MARGIN);
        }
    }
    // A paragraph stands in front of the table, and one behind it.
    EXPECT_EQ(rows, (std::vector<int>{0, 7, 9, 4, 0}));
    EXPECT_EQ(text.layout.GetPageCount(), 3);
}

// No page has room for the second row, and the paper none for the second column.
TEST(NoteLayoutTest, ShowsAllOfATableInANote) {
    NotedText text;
    const Note& note = text.AddNote(Note::FOOTNOTE, 1);
    text.AddLines(1);
    WriteDocumentSession& session = text.layout.session;
    const qro_write::Story& story = *session.GetDocument()->GetStory(note.GetId());
    text.layout.builder.BeginStory(story);
    text.layout.builder.BeginTable(-1, {9000, 9000});
    // The second cell of a row has 2, 25 or 1 lines, the first has one. 25 lines need 10000 where
    // a page has 4000, so the second row has to go on inside its cell.
    for (const int lineCount : {2, 25, 1}) {
        text.layout.builder.BeginRow();
        for (const int count : {1, lineCount}) {
            text.layout.builder.BeginCell();
            text.AddLines(count);
            text.layout.builder.EndCell();
        }
        text.layout.builder.EndRow();
    }
    text.layout.builder.EndTable();
    text.AddLines(1);
    text.layout.builder.EndStory();
    ASSERT_EQ(text.layout.Layout(), RESULT_END);
    // The note is 1 + 2 + 25 + 1 + 1 = 30 lines high, which at 9 lines to a page makes four pages.
    // The bound allows one more.
    EXPECT_LE(text.layout.GetPageCount(), 5);

    std::u16string characters;
    uint64_t remaining = story.GetRootNode()->GetSize();
    story.GetRootNode()->FillContents(characters, 0, remaining);
    int lineCount = 0;
    for (size_t offset = 0; offset < characters.size(); ++offset) {
        // "line" has a single l, so each line is looked up once, at its first character.
        if (characters[offset] != u'l')
            continue;
        M2VParam query(session, note.GetId(), static_cast<int>(offset), true);
        session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query);
        ASSERT_TRUE(query.IsSuccess()) << offset;
        EXPECT_GT(query.dotRect.height, 0) << offset;
        // The caret's y runs on over the pages, so the y of its page is taken off before the
        // comparison with the lower margin.
        const float bottom = query.caretRect.y + query.caretRect.height -
                             text.layout.GetPage(query.context.pageIndex).GetY();
        EXPECT_LE(bottom, PAGE_HEIGHT - MARGIN + 1) << offset;
        EXPECT_LT(query.caretRect.x, text.layout.GetPage(query.context.pageIndex).GetWidth());
        ++lineCount;
    }
    // Three first cells, the 2 + 25 + 1 lines of the second ones, and the paragraph behind the
    // table.
    EXPECT_EQ(lineCount, 3 + 28 + 1);
}

// The note needs more than the page has left, but not more than a page.
TEST(NoteLayoutTest, MovesALineWithoutRoomForItsNote) {
    NotedText text;
    // These lines leave 400. The next one would fit alone, but with its note it needs 400 + 240 +
    // 800 = 1440, so both go to page 1.
    text.AddLines(9);
    text.AddNote(Note::FOOTNOTE, 2);
    text.layout.Layout();
    ASSERT_EQ(text.layout.GetPageCount(), 2);
    EXPECT_TRUE(text.GetFootNotes(0).empty());
    EXPECT_EQ(text.layout.GetPage(1).GetPos(), 9 * 5);
    EXPECT_EQ(text.GetFootNotes(1).size(), 1u);
}

// Page numbers often stand in a frame. Notes have their room above it.
TEST(NoteLayoutTest, FramesInFootersTakeNoRoomFromNotes) {
    NotedText text;
    qro_write::FormatManager& formats = text.layout.session.GetDocument()->GetFormatManager();
    qro_write::Frame frame;
    frame.SetVerticalAnchor(qro_write::AnchorValue::PARAGRAPH);
    qro_text::ParagraphFormat format;
    format.SetFrameIndex(formats.GetFrames().Register(frame));
    qro_write::Story& footer = text.layout.builder.AddStory(qro_text::NODE_FOOTER, u"1");
    // The story already has its paragraph, so the frame is attached afterwards: the paragraph
    // points to the format by index, and the format to the registered frame.
    footer.GetRootNode()->GetChildNode(0)->SetFormatIndex(text.layout.builder.Add(format));
    SectionProperties page = MakeSmallPage();
    page.SetDefaultFooter(footer.GetId());
    text.layout.builder.SetSectionProperties(page);
    text.AddNote(Note::FOOTNOTE, 2);
    text.AddLines(3);
    text.layout.Layout();
    EXPECT_EQ(text.layout.GetPageCount(), 1);
    ASSERT_EQ(text.GetFootNotes(0).size(), 1u);
    EXPECT_EQ(text.GetFootNotes(0).front()->GetChildCount(), 1 + 2);
}

TEST(NoteLayoutTest, NumbersNotesOfAPageAcrossItsColumns) {
    NotedText text;
    SectionProperties properties = MakeSmallPage();
    qro_write::Cols cols;
    cols.SetCount(2);
    properties.SetCols(cols);
    text.layout.builder.SetSectionProperties(properties);
    // Numbers start again on each page, so they are settled only when the layout knows the pages.
    // That is why they are read after Layout.
    NoteFormat format(1, NoteFormat::PAGE_BOTTOM, NoteFormat::EACH_PAGE, 0);
    qro_write::Document& document = *text.layout.session.GetDocument();
    document.GetDocProperties().SetFootnoteFormat(document.GetNoteManager().AddNoteFormat(format));
    std::vector<const Note*> notes;
    // Each round fills one column: 7 lines, the separator and 2 notes make 7 * 400 + 240 + 2 * 400
    // = 3840, and the 160 left are too little for a line. Rounds 0 and 1 share page 0, and round 2
    // opens page 1, where the numbers start at 1.
    for (int index = 0; index < 3; ++index) {
        notes.push_back(&text.AddNote(Note::FOOTNOTE, 1, false));
        notes.push_back(&text.AddNote(Note::FOOTNOTE, 1));
        text.AddLines(6);
    }
    text.layout.Layout();
    std::vector<std::u16string> numbers;
    for (const Note* note : notes)
        numbers.push_back(note->GetNumberText());
    EXPECT_EQ(numbers, (std::vector<std::u16string>{u"1", u"2", u"3", u"4", u"1", u"2"}));
}

TEST(NoteLayoutTest, LeavesNoGapForNotesWithTheirOwnMark) {
    // The five notes fit on one page of one section, 3 * 400 + 240 + 5 * 400 = 3440, so each way
    // to restart has to give the same numbers.
    for (const int restart :
         {NoteFormat::CONTINUOUS, NoteFormat::EACH_SECTION, NoteFormat::EACH_PAGE}) {
        NotedText text;
        qro_write::Document& document = *text.layout.session.GetDocument();
        const NoteFormat format(1, NoteFormat::PAGE_BOTTOM, static_cast<uint8_t>(restart), 0);
        document.GetDocProperties().SetFootnoteFormat(
            document.GetNoteManager().AddNoteFormat(format));
        std::vector<const Note*> notes;
        for (const bool endsParagraph : {false, false, true, true}) {
            Note& note = text.AddNote(Note::FOOTNOTE, 1, endsParagraph);
            // The new note is not in the list yet, so the size is its index. Notes 1 and 3 get
            // their own mark; they have no number and use none up.
            note.GetNoteRefNode()->SetCustomMark(notes.size() % 2 == 1);
            notes.push_back(&note);
        }
        notes.push_back(&text.AddNote(Note::FOOTNOTE, 1));
        text.layout.Layout();
        std::vector<std::u16string> numbers;
        for (const Note* note : notes)
            numbers.push_back(note->GetNumberText());
        EXPECT_EQ(numbers, (std::vector<std::u16string>{u"1", u"", u"2", u"", u"3"}))
            << "restart " << restart;
    }
}

TEST(NoteLayoutTest, GivesNoRoomToTheCaretBehindATable) {
    // Returns the height of a note that ends with a table, with or without the caret paragraph
    // behind it. That paragraph must add nothing.
    const auto measure = [](bool hasCaretParagraph) {
        NotedText text;
        const Note& note = text.AddNote(Note::FOOTNOTE, 1);
        const qro_write::Story& story = *text.layout.session.GetDocument()->GetStory(note.GetId());
        text.layout.builder.BeginStory(story);
        text.layout.builder.BeginTable(-1, {3000});
        text.layout.builder.BeginRow();
        text.layout.builder.AddCell(u"cell");
        text.layout.builder.EndRow();
        text.layout.builder.EndTable();
        text.layout.builder.EndStory();
        if (hasCaretParagraph)
            story.GetRootNode()->Append(qro_text::MakeCaretParagraph(), nullptr);
        text.layout.Layout();
        return text.GetFootNotes(0).front()->GetHeight();
    };
    EXPECT_EQ(measure(true), measure(false));
}

TEST(NoteLayoutTest, LongNotesGoOnInTheNextColumn) {
    NotedText text;
    SectionProperties properties = MakeSmallPage();
    qro_write::Cols cols;
    cols.SetCount(2);
    properties.SetCols(cols);
    text.layout.builder.SetSectionProperties(properties);
    // With the line of the reference, 8 lines take 3200. The separator leaves 560 of the other
    // 800, which is one line of the note. Its other 3 lines go to the second column.
    text.AddLines(7);
    text.AddNote(Note::FOOTNOTE, 4);
    text.AddLines(4);
    text.layout.Layout();

    EXPECT_EQ(text.layout.GetPageCount(), 1);
    const auto& areas = text.GetFootNotes(0);
    ASSERT_EQ(areas.size(), 2u);
    EXPECT_LT(areas[0]->GetX(), areas[1]->GetX());
    EXPECT_EQ(areas[0]->GetChildCount() + areas[1]->GetChildCount(), 4 + 2) << "and separators";
    const SectionLayout& section = *text.layout.GetPage(0).GetLastSectionLayout();
    ASSERT_EQ(section.GetChildCount(), 2);
    // The second column has 240 + 3 * 400 = 1440 of notes, so the 4 lines of text behind the
    // reference fit above them.
    EXPECT_GT(section.GetColumn(1)->GetSize(), 0) << "so does the text";
}

// The note of a title stands above those of the columns, also when only one of them has a long one.
TEST(NoteLayoutTest, KeepsTheOrderOfNotesAboveColumns) {
    NotedText text;
    text.AddNote(Note::FOOTNOTE, 1);
    SectionProperties columns = MakeSmallPage();
    qro_write::Cols cols;
    cols.SetCount(2);
    columns.SetCols(cols);
    // Without this the columns would not share page 0 with the first section and its note.
    columns.SetSectionType(SectionProperties::CONTINUOUS);
    text.layout.builder.BeginSection(columns);
    text.AddNote(Note::FOOTNOTE, 1);
    text.AddLines(20);
    text.layout.Layout();

    const auto& areas = text.GetFootNotes(0);
    ASSERT_EQ(areas.size(), 2u);
    const SectionLayout& section = *text.layout.GetPage(0).GetLastSectionLayout();
    EXPECT_EQ(areas[0]->GetHeight(), SEPARATOR_HEIGHT + LINE_HEIGHT);
    // From top to bottom: the text of the section, the area of the first section, then without a
    // gap that of the columns, which ends at the margin.
    EXPECT_LE(section.GetHeightWithoutFootNotes(), areas[0]->GetY());
    EXPECT_EQ(areas[0]->GetY() + areas[0]->GetHeight(), areas[1]->GetY());
    EXPECT_EQ(section.GetY() + areas[1]->GetY() + areas[1]->GetHeight(), PAGE_HEIGHT - MARGIN);
}

TEST(NoteLayoutTest, CollectsEndnotesBehindTheText) {
    for (const int position : {NoteFormat::SECTION_END, NoteFormat::DOCUMENT_END}) {
        NotedText text;
        text.SetEndnotePosition(position);
        text.AddNote(Note::ENDNOTE, 2);
        text.layout.builder.BeginSection(MakeSmallPage());
        text.AddNote(Note::ENDNOTE, 12);
        text.AddLines(2);
        text.layout.Layout();

        // Page 1 has 4000 - 3 * 400 - 240 = 2560 for notes, or 6 lines. At the end of each
        // section, 2 lines stay on page 0 and 12 split into 6 and 6. At the end of the document,
        // all 14 come behind the text, as 6 and 8.
        std::vector<int> blocks;  // on each page
        for (int page = 0; page < text.layout.GetPageCount(); ++page) {
            int count = 0;
            for (const auto& area : text.GetEndNotes(page))
                count += area->GetChildCount() - 1;
            blocks.push_back(count);
        }
        // Three lines and the separator stand above the notes.
        if (position == NoteFormat::SECTION_END)
            EXPECT_EQ(blocks, (std::vector<int>{2, 6, 6}));
        else
            EXPECT_EQ(blocks, (std::vector<int>{0, 6, 8}));
        EXPECT_EQ(text.GetEndNotes(1).front()->GetY(), 3 * LINE_HEIGHT);
    }
}

// A letterhead keeps its place on every page, also where only notes go on.
TEST(NoteLayoutTest, KeepsEndnotesClearOfWhatStandsInTheMiddleOfThePage) {
    // The shape covers 3000 to 3800 of a text area from 1000 to 5000, which leaves 2000 above it
    // and 1200 below.
    constexpr float TOP = 3000;
    constexpr float HEIGHT = 800;
    NotedText text;
    const qro_write::Story& header = text.layout.builder.AddStory(qro_text::NODE_HEADER, u"");
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    position.SetHorizontalRelativeFrom(qro_write::AnchorValue::PAGE);
    position.SetVerticalRelativeFrom(qro_write::AnchorValue::PAGE);
    position.SetXOffset(2000);
    position.SetYOffset(TOP);
    text.layout.builder.BeginStory(header);
    text.layout.builder.BeginParagraph();
    text.layout.builder.AddShape(2000, HEIGHT, &position);
    text.layout.builder.EndParagraph();
    text.layout.builder.EndStory();
    text.layout.builder.SetSectionProperties(MakeSmallPage(header.GetId()));
    text.AddNote(Note::ENDNOTE, 9);
    text.layout.Layout();

    int lineCount = 0;
    for (int page = 0; page < text.layout.GetPageCount(); ++page) {
        for (const auto& area : text.GetEndNotes(page)) {
            const float top =
                text.layout.GetPage(page).GetLastSectionLayout()->GetY() + area->GetY();
            // An area may touch the shape but not overlap it.
            EXPECT_TRUE(top + area->GetHeight() <= TOP || top >= TOP + HEIGHT) << "page " << page;
            lineCount += area->GetChildCount() - 1;
        }
    }
    EXPECT_EQ(lineCount, 9);
    // Above the shape, page 0 has room for (2000 - 400 - 240) / 400 = 3.4 lines of the note and a
    // later page for 4.4, so the 9 lines come out as 3 + 4 + 2.
    EXPECT_EQ(text.layout.GetPageCount(), 3);
}

// A note of a text box stands at an offset that the table has, too.
TEST(NoteLayoutTest, TablesBringTheirOwnNotesOnly) {
    NotedText text;
    test_support::DocumentBuilder& builder = text.layout.builder;
    builder.BeginTable(-1, {3000});
    builder.BeginRow();
    builder.AddCell(u"a cell with text");
    builder.EndRow();
    builder.EndTable();
    // Together with the table these need more than the 10 lines of a page, so the box and its note
    // land behind page 0.
    text.AddLines(15);
    builder.BeginParagraph();
    const qro_write::Story& box = builder.AddTextBox(builder.AddShape(2000, 1000), u"");
    builder.EndParagraph();
    builder.BeginStory(box);
    builder.BeginParagraph();
    // The reference stands at the start of the box's story. In the body that offset lies in the
    // table, so a search by offset without the story would bring the note to page 0.
    builder.AddFootnote(u"of the box");
    builder.EndParagraph();
    builder.EndStory();
    ASSERT_EQ(text.layout.Layout(), RESULT_END);
    ASSERT_GT(text.layout.GetPageCount(), 1);
    EXPECT_TRUE(text.GetFootNotes(0).empty());
}

// Beside upright lines, notes stand in a strip.
TEST(NoteLayoutTest, PlacesAllNotesOfUprightText) {
    for (const auto direction :
         {qro_text::TextDirectionValue::TB_RL, qro_text::TextDirectionValue::BT_LR}) {
        NotedText text;
        SectionProperties properties = MakeSmallPage();
        properties.SetTextDirection(direction);
        text.layout.builder.SetSectionProperties(properties);
        // The lines are only counted: none may be lost or shown twice when a note is split.
        for (const int lineCount : {2, 25, 1}) {
            text.AddNote(Note::FOOTNOTE, lineCount);
            text.AddLines(3);
        }
        text.AddNote(Note::ENDNOTE, 12);
        EXPECT_EQ(text.layout.Layout(), RESULT_END);
        int footnoteLines = 0;
        int endnoteLines = 0;
        for (int page = 0; page < text.layout.GetPageCount(); ++page) {
            for (const auto& area : text.GetFootNotes(page))
                footnoteLines += area->GetChildCount() - 1;
            for (const auto& area : text.GetEndNotes(page))
                endnoteLines += area->GetChildCount() - 1;
        }
        EXPECT_EQ(footnoteLines, 2 + 25 + 1);
        EXPECT_EQ(endnoteLines, 12);
        // The counts above would also hold if each page took just a line or two, so the pages are
        // bounded as well.
        EXPECT_LT(text.layout.GetPageCount(), 12);
    }
}

// Whoever reads the mark in a box looks for the note at the foot of that page.
TEST(NoteLayoutTest, PrintsTheNotesOfTextBoxes) {
    NotedText text;
    test_support::DocumentBuilder& builder = text.layout.builder;
    std::vector<const Note*> notes;
    // Leaves the paragraph of the box open.
    const auto openBox = [&](const qro_write::ShapePosition* position) {
        const qro_write::Story& box =
            builder.AddTextBox(builder.AddShape(3000, 800, position), u"");
        // Ends the paragraph that holds the shape before the builder enters the box. The caller
        // closes the box with EndParagraph and EndStory.
        builder.EndParagraph();
        builder.BeginStory(box);
        builder.BeginParagraph();
    };
    const auto addNote = [&] { notes.push_back(&builder.AddFootnote(u"note")); };

    // Fills page 0, 10 * 400 = 4000, so the references below are on page 1.
    text.AddLines(10);
    builder.BeginParagraph();
    addNote();
    qro_write::ShapePosition floating;
    floating.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    openBox(&floating);
    addNote();
    // A box within the box. openBox ends the paragraph of the outer one, so a single EndParagraph
    // but two EndStory calls close both.
    openBox(nullptr);
    addNote();
    builder.EndParagraph();
    builder.EndStory();
    builder.EndStory();
    builder.BeginTable(-1, {5000});
    builder.BeginRow();
    builder.BeginCell();
    builder.BeginParagraph();
    openBox(nullptr);
    addNote();
    builder.EndParagraph();
    builder.EndStory();
    builder.EndCell();
    builder.EndRow();
    builder.EndTable();
    builder.BeginParagraph();
    addNote();
    builder.EndParagraph();

    text.layout.Layout();
    ASSERT_EQ(text.layout.GetPageCount(), 2);
    EXPECT_TRUE(text.GetFootNotes(0).empty());
    ASSERT_EQ(text.GetFootNotes(1).size(), 1u);
    const FootNoteLayout& area = *text.GetFootNotes(1).front();
    ASSERT_EQ(area.GetNoteCount(), 5);
    // The area has to show the notes in the order of writing: paragraph, box, inner box, box in
    // the cell, last paragraph. Each note is a single block, so note 0 is child 1, behind the
    // separator.
    for (int index = 0; index < 5; ++index) {
        const qro_write::Story& story =
            *text.layout.session.GetDocument()->GetStory(notes[index]->GetId());
        EXPECT_EQ(area.GetChild(index + 1)->GetNode(), story.GetRootNode()->GetChildNode(0));
        EXPECT_EQ(notes[index]->GetNumberText(), std::u16string(1, u'1' + index));
    }
}
