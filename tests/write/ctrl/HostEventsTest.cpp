/*
 * Runs editing commands on small documents and checks what they leave behind: events sent to the
 * host, find matches, undo history, scroll position and the rectangle the view marks as modified.
 * A test fills the builder, opens the document once, then selects and runs commands, since
 * positions refer to the opened text. The rectangle tests treat a default-constructed Rect as a
 * change that can't be limited to a strip, and a height above zero as one that can. Several tests
 * check both outcomes, so a view that gave the same answer for every edit would fail.
 */
#include <algorithm>
#include <functional>
#include <mutex>

#include <gtest/gtest.h>

#include "ctrl/actions/EventCodes.h"
#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "write/ctrl/editing/text/InsertBreak.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/story/FindContext.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"

using namespace qro_write_ctrl;
using qro_ctrl::EventCode;
using test_support::EditedDocument;

namespace {

// What commands tell the host, and what they leave as it was.
class HostEventsTest : public testing::Test {
protected:
    // A paragraph takes ten positions, nine letters and its mark, so paragraphs start at 0, 10, 20
    // and so on, and the tests count on that. Content a test has already put into the builder
    // stays in front of these paragraphs. Everything has to be built before Open.
    void OpenWords(int paragraphCount) {
        document.builder.SetSectionProperties(test_support::MakeSmallPage());
        for (int count = 0; count < paragraphCount; ++count)
            document.builder.AddParagraph(u"hello you");
        addDummyHeaderFooterIfNeeded(document.session);
        document.Open();
    }
    // How often the host was told since the last question.
    int CountEvents(EventCode::Enum code) {
        // Taking the events empties the notifier for other codes as well, so a second question
        // about the same command would find nothing.
        const auto events = document.interface.notifier.Take();
        return static_cast<int>(
            std::ranges::count(events, static_cast<int>(code), &test_support::HostEvent::code));
    }
    // The index counts from zero and the page must already exist in the layout, as the result
    // isn't checked for null.
    int FindPageStart(int index) {
        return document.session.GetDocumentView()->GetPageFlowLayout()->GetPage(index)->GetPos();
    }
    WriteNativeInterface& GetHost() {
        // The cast is unchecked: module 0 has to be the write module's interface.
        return static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    }
    // Start and end are the same, so nothing is replaced and the text is purely inserted. Tests
    // that delete run REPLACE_TEXT themselves, with a real range and empty text.
    bool Type(int position, const std::u16string& text) {
        document.Select(position, position);
        return document.Run(ActionId::REPLACE_TEXT, position, position, text,
                            static_cast<int>(text.size()), 0, false, true);
    }

    EditedDocument document;
    // Has to stay below document, because members are initialised in the order of declaration and
    // the id is read from the session.
    const int id = document.session.GetDocumentId();
};

// The cases share one document and run in this order, so a later command works on what the earlier
// ones left. A failing case doesn't stop the rest, and its name shows up in the message.
TEST_F(HostEventsTest, CommandsThatMoveTheCaretSaySo) {
    OpenWords(3);
    const struct {
        const char* name;
        std::function<bool()> run;
    } cases[] = {
        {"page size", [&] { return document.Run(ActionId::CHANGE_PAGE_SIZE, 9000.0f, 9000.0f); }},
        {"number field",
         [&] {
             return document.Run(ActionId::INSERT_FIELD_NUMBER, int(FieldType::PAGE), false, 45);
         }},
        {"field codes", [&] { return document.Run(ActionId::TOGGLE_FIELD); }},
        {"fields", [&] { return document.Run(ActionId::UPDATE_FIELD); }},
        {"footnote", [&] { return document.Run(ActionId::INSERT_FOOTNOTE); }},
    };
    for (const auto& [name, run] : cases) {
        document.Select(3, 3);
        // Drops what opening, selecting or the previous case has sent, so that the count below
        // belongs to the command alone. It must be exactly one: a second event for the same
        // command fails too.
        CountEvents(EventCode::SELECTION_CHANGED);
        EXPECT_TRUE(run()) << name;
        EXPECT_EQ(CountEvents(EventCode::SELECTION_CHANGED), 1) << name;
    }
}

TEST_F(HostEventsTest, MatchesOutliveWhatChangesNoText) {
    OpenWords(3);
    document.Select(0, 0);
    const std::u16string hello = u"hello";
    const auto find = [&] { document.Run(ActionId::FIND, hello, true, false, 0); };
    find();
    EXPECT_TRUE(document.Run(ActionId::INSERT_BOOKMARK, std::u16string(u"mark")));
    EXPECT_FALSE(document.Run(ActionId::DELETE_BOOKMARK, std::u16string(u"unknown")));
    EXPECT_EQ(CountEvents(EventCode::CONTENT_LAID_OUT), 0);
    ASSERT_NE(document.session.GetFindContext(), nullptr);
    // One match for each of the three paragraphs, still there after a bookmark was added and
    // another one wasn't found.
    EXPECT_EQ(document.session.GetFindContext()->GetTotal(), 3);
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    // A replaced match hands over to the next one, and the next search goes on from there.
    document.Select(0, 0);
    find();
    // HALLO is as long as hello, so the other matches stay at 10 and 20. Replacing the one at 0
    // selects the one at 10, and the search after it must reach 20 rather than find 10 again.
    EXPECT_TRUE(document.Run(ActionId::REPLACE, std::u16string(u"HALLO"), 0));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetLow(), 10);
    find();
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetLow(), 20);
}

TEST_F(HostEventsTest, PreviewedChangesStayInTheHistory) {
    OpenWords(3);
    const std::string before = document.GetText();
    // The lambda returns void because ASSERT_TRUE leaves the function with a plain return. A
    // failure in here therefore ends only the lambda, not the test. The change itself removes
    // "hello " from the first paragraph while the preview mode is on, and leave then ends that
    // mode.
    const auto preview = [&](const std::function<void()>& leave) {
        document.session.SetPreviewUndoMode();
        document.Select(0, 6);
        ASSERT_TRUE(document.Run(ActionId::REMOVE_TEXT));
        leave();
    };
    const auto leaveToMain = [&] { document.session.SetMainUndoMode(false); };
    // Both ways out of the preview must keep the change as a step of its own. Each pass ends with
    // the text it started from, so the second one can use the same positions.
    for (const std::function<void()>& leave :
         {std::function<void()>(leaveToMain),
          std::function<void()>([&] { document.session.SetUndoMode(false); })}) {
        ASSERT_TRUE(Type(9, u"NEW"));
        const std::string typed = document.GetText();
        preview(leave);
        // The first undo takes back the previewed removal, the second the typed NEW. Had the
        // preview been lost from the history, the first undo would already remove NEW.
        ASSERT_TRUE(document.Run(ActionId::UNDO, 1, true));
        EXPECT_EQ(document.GetText(), typed);
        ASSERT_TRUE(document.Run(ActionId::UNDO, 1, true));
        EXPECT_EQ(document.GetText(), before);

        // What was undone before doesn't fit any more.
        preview(leave);
        EXPECT_TRUE(document.session.GetUndoManager().CanUndo());
        // The two undos above left steps to redo. The new change has to discard them, or redo
        // would apply them to a text they weren't made for.
        EXPECT_FALSE(document.Run(ActionId::REDO, 1, true));
        ASSERT_TRUE(document.Run(ActionId::UNDO, 1, true));
        EXPECT_EQ(document.GetText(), before);
    }
}

TEST_F(HostEventsTest, NothingSelectedLocksNobodyOut) {
    OpenWords(3);
    ASSERT_TRUE(Type(2, u"x"));
    ASSERT_TRUE(document.Run(ActionId::ENABLE_HEADER_FOOTER, true, true));
    ASSERT_TRUE(document.Run(ActionId::REMOVE_SELECTION));
    EXPECT_FALSE(document.session.GetSelection().GetHeaderFooterEditing());
    // The letter went into the body before the header was entered. Undo must still reach it,
    // turning "hexllo" back into "hello", and put the caret at 2 in the body.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.GetText().substr(0, 5), "hello");
    ASSERT_NE(document.session.GetSelection().GetFocusRange(), nullptr);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 2);
}

TEST_F(HostEventsTest, SmallSelectionsCanBePreviewed) {
    OpenWords(200);
    const auto canPreview = [&](int start, int end) {
        document.Select(start, end);
        return document.session.CanDocumentBePreviewed();
    };
    EXPECT_TRUE(canPreview(50, 50));
    EXPECT_TRUE(canPreview(0, 5));
    // 200 paragraphs of ten positions make 2000, so this selection covers nearly the whole text.
    EXPECT_FALSE(canPreview(0, 1999));
}

TEST_F(HostEventsTest, TheViewStaysWhenSomethingElsewhereChanges) {
    OpenWords(200);
    document.Select(0, 5);
    ASSERT_TRUE(document.Run(ActionId::INSERT_COMMENT, std::u16string(u"a"), std::u16string(u"a"),
                             std::u16string(u"text")));
    WriteDocumentView& view = *document.session.GetDocumentView();
    view.MoveTo(0, 3000);
    const int place = view.GetTwipY();
    // At the very top the comparisons below would prove nothing, as a view that jumped to the
    // start would pass as well.
    ASSERT_GT(place, 0);
    EXPECT_TRUE(document.Run(ActionId::MODIFY_COMMENT, 0, std::u16string(u"new")));
    EXPECT_EQ(view.GetTwipY(), place);
    EXPECT_TRUE(document.Run(ActionId::DELETE_COMMENT, 0));
    EXPECT_EQ(view.GetTwipY(), place);
}

// The paragraph behind a deleted one takes its place.
TEST_F(HostEventsTest, ADeletedLineRedrawsAllLinesBelow) {
    for (const char16_t* text : {u"one", u"", u"two", u"three"})
        document.builder.AddParagraph(text);
    document.Open();
    // "one" and its mark fill 0 to 3, so position 4 is the mark of the empty paragraph. Removing
    // it pulls up the lines that follow.
    document.Select(4, 4);
    document.Run(ActionId::REPLACE_TEXT, 4, 5, std::u16string(), 0, 0, false, true);
    ASSERT_EQ(document.GetText(), "one\ntwo\nthree\n");
    EXPECT_EQ(document.session.GetDocumentView()->GetModifiedRectangle(), qro_graphics::Rect());
    // A letter within a line moves no other line, so the area is limited again.
    ASSERT_TRUE(Type(1, u"x"));
    EXPECT_GT(document.session.GetDocumentView()->GetModifiedRectangle().height, 0);
}

// Text of the next page takes its place.
TEST_F(HostEventsTest, ADeletedPageBreakRedrawsAllLinesBelow) {
    OpenWords(2);
    document.Select(9, 9);
    ASSERT_TRUE(document.Run(ActionId::INSERT_BREAK, int{BREAK_SPEC::PAGE}, true));
    // The offset in the string serves as a document position, which works because the text before
    // the break is plain ASCII. If there is no break, npos becomes -1 and the check below stops
    // the test.
    const auto pageBreak = static_cast<int>(document.GetText().find('\v'));
    ASSERT_GT(pageBreak, 0);
    document.Select(pageBreak, pageBreak);
    GetHost().MoveToDotOrMark(id, true);
    document.Run(ActionId::REPLACE_TEXT, pageBreak, pageBreak + 1, std::u16string(), 0, 0, false,
                 true);
    ASSERT_EQ(document.GetText().find('\v'), std::string::npos);
    EXPECT_EQ(document.session.GetDocumentView()->GetModifiedRectangle(), qro_graphics::Rect());
}

// The host would leave old colours and brackets on the lines around.
TEST_F(HostEventsTest, MatchesAndCommentsReachBeyondTheirLine) {
    // 300 letters in a single paragraph, enough to wrap over several lines.
    std::u16string lines;
    for (int count = 0; count < 30; ++count)
        lines += u"hello you ";
    document.builder.AddParagraph(lines);
    OpenWords(2);
    const WriteDocumentView& view = *document.session.GetDocumentView();
    document.Run(ActionId::FIND, std::u16string(u"o"), false, false, 0);
    // The first letter after the search also affects matches on other lines. By the second letter
    // that is over, and the change stays within its line.
    ASSERT_TRUE(Type(1, u"x"));
    EXPECT_EQ(view.GetModifiedRectangle(), qro_graphics::Rect());
    ASSERT_TRUE(Type(2, u"x"));
    EXPECT_GT(view.GetModifiedRectangle().height, 0);

    // The commented range runs over half of the long paragraph, so its marks show on more lines
    // than the one with the caret.
    document.Select(0, 150);
    ASSERT_TRUE(document.Run(ActionId::INSERT_COMMENT, std::u16string(u"a"), std::u16string(u"a"),
                             std::u16string(u"text")));
    EXPECT_EQ(view.GetModifiedRectangle(), qro_graphics::Rect());
}

TEST_F(HostEventsTest, NotesGoWithTheResultThatCodesHide) {
    document.builder.BeginParagraph();
    document.builder.BeginField();
    document.builder.AddText(u" QUOTE ");
    document.builder.SeparateField();
    document.builder.AddText(u"quoted");
    // The footnote sits in the field's result. Showing the codes hides the result and the note's
    // reference with it, so the change reaches the notes too.
    document.builder.AddFootnote(u"by whom");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.Open();
    document.Select(10, 10);
    ASSERT_TRUE(document.Run(ActionId::TOGGLE_FIELD));
    EXPECT_EQ(document.session.GetDocumentView()->GetModifiedRectangle(), qro_graphics::Rect());
}

TEST_F(HostEventsTest, AnOldSelectionReachesBeyondItsLine) {
    document.builder.AddParagraph(u"one");
    document.builder.AddParagraph(u"two");
    document.Open();
    const WriteDocumentView& view = *document.session.GetDocumentView();
    // After typing, the first paragraph is "oxne" with its mark at 4, and "two" starts at 5. A
    // selection from 1 to 2 stays in the first line, while one from 1 to 6 reaches into the
    // second, where its highlight has to go as well. Undo restores the text for the next pass.
    for (const int end : {2, 6}) {
        ASSERT_TRUE(Type(1, u"x"));
        document.Select(1, end);
        ASSERT_TRUE(document.Run(ActionId::UNDO, 1, true));
        EXPECT_EQ(view.GetModifiedRectangle().height > 0, end == 2) << end;
    }
}

// Alone, it takes no room.
TEST_F(HostEventsTest, TextBeforeASectionBreakMovesWhatFollows) {
    document.builder.AddParagraph(u"one");
    qro_write::SectionProperties section;
    section.SetSectionType(qro_write::SectionProperties::CONTINUOUS);
    document.builder.BeginSection(section);
    // Nothing is added between the two sections, so the break between them stands without text
    // until the letter is typed.
    document.builder.BeginSection(section);
    document.builder.AddParagraph(u"two");
    document.Open();
    ASSERT_TRUE(Type(5, u"x"));
    EXPECT_EQ(document.session.GetDocumentView()->GetModifiedRectangle(), qro_graphics::Rect());
}

TEST_F(HostEventsTest, AWiderFrameMovesTheTextBesideIt) {
    qro_write::Frame frame;
    frame.SetWidth(1700);
    frame.SetVerticalAnchor(qro_write::AnchorValue::PAGE);
    frame.SetY(100);
    qro_text::ParagraphFormat framed;
    // The paragraph format holds just an index, so the frame has to be registered with this
    // document's format manager first.
    framed.SetFrameIndex(
        document.session.GetDocument()->GetFormatManager().GetFrames().Register(frame));
    document.builder.AddParagraph(u"one", document.builder.Add(framed));
    document.builder.AddParagraph(u"two");
    document.Open();
    ASSERT_TRUE(Type(1, u"x"));
    EXPECT_EQ(document.session.GetDocumentView()->GetModifiedRectangle(), qro_graphics::Rect());
}

TEST_F(HostEventsTest, HeadingRowsAreShownOnEveryPage) {
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    qro_write::RowFormat heading;
    heading.SetHeader(true);
    document.builder.BeginTable(-1, {3000});
    for (int row = 0; row < 30; ++row) {
        // Only the first row is a heading; the others pass -1 in place of a format.
        document.builder.BeginRow(row == 0 ? document.builder.Add(heading) : -1);
        document.builder.AddCell(u"cell");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    OpenWords(1);
    const WriteDocumentView& view = *document.session.GetDocumentView();
    // This letter goes into the heading row, which is repeated on later pages, so one strip can't
    // cover the change. Position 10 below lies in an ordinary row, which is shown once.
    ASSERT_TRUE(Type(1, u"x"));
    EXPECT_EQ(view.GetModifiedRectangle(), qro_graphics::Rect());
    ASSERT_TRUE(Type(10, u"x"));
    EXPECT_GT(view.GetModifiedRectangle().height, 0);
}

TEST_F(HostEventsTest, TypingKeepsThePageNumber) {
    OpenWords(200);
    WriteDocumentView& view = *document.session.GetDocumentView();
    document.Run(ActionId::GO_TO, 0, 2, 0);
    const int start = FindPageStart(1);
    // The end of the first page is on top of the view.
    view.SetSize(8000, 6000);
    view.MoveTo(0, 3000);
    ASSERT_EQ(view.GetFirstVisiblePageIndex(), 0);
    ASSERT_EQ(GetHost().GetCurrentPage(id), 1);
    // The letter goes into the second page while the view still begins on the first. The host's
    // page number, which counts from one, must follow the view and not the caret.
    ASSERT_TRUE(Type(start + 2, u"x"));
    EXPECT_EQ(view.GetFirstVisiblePageIndex(), 0);
    EXPECT_EQ(GetHost().GetCurrentPage(id), 1);
}

}  // namespace
