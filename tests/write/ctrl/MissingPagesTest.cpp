/*
 * Checks that actions reach pages that aren't laid out at the moment. Typing a letter cuts the
 * finished layout down to a few pages, and the next action has to lay out as far as its target
 * before it can show the caret or the view there. A document is filled through its builder first
 * and laid out after that. The layout is shared with the background, so the caret's page is read
 * under the mutex of the layout tree.
 */
#include <functional>
#include <mutex>

#include <gtest/gtest.h>

#include "ctrl/layout/NavigationKey.h"
#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/GoToTarget.h"
#include "write/ctrl/session/MissingPages.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;

namespace {

// Twenty pages of ten lines, which all begin "line" and have their number.
class MissingPagesTest : public testing::Test {
protected:
    // Five characters for "line ", three for the number and one for the end of the paragraph.
    // Numbers run from 100 to 299 so that each has three digits, and line n starts at n * 9.
    static constexpr int LINE_LENGTH = 9;

    MissingPagesTest() {
        document.builder.SetSectionProperties(test_support::MakeSmallPage());
        const int lines = document.builder.Add(test_support::MakeExactLines());
        for (int line = 0; line < 200; ++line) {
            const std::string number = std::to_string(100 + line);
            document.builder.AddParagraph(u"line " + std::u16string(number.begin(), number.end()),
                                          lines);
        }
        document.builder.AddBookmark(u"mark", 120 * LINE_LENGTH, 120 * LINE_LENGTH + 4);
        document.Open();
    }

    // On the first page, after which the background waits for more.
    void TypeALetter() {
        document.Run(ActionId::GO_TO, 0, 1, 0);
        document.Select(4, 4);
        ASSERT_TRUE(
            document.Run(ActionId::REPLACE_TEXT, 4, 4, std::u16string(u"x"), 1, 0, false, true));
        // Fewer than ten pages means that page index 9, the nearest target of the jumps, is still
        // missing.
        ASSERT_LT(document.session.GetDocumentView()->GetPageCount(), 10);
    }
    // The page on which the caret can be seen, -1 for none.
    int FindCaretPage() {
        const std::lock_guard lock(document.session.GetLayoutTreeMutex());
        return LayoutUtils::GetVisibleDotPageIndex(document.session);
    }

    EditedDocument document;
};

TEST_F(MissingPagesTest, JumpsFindTheirWayJustAfterTyping) {
    ASSERT_EQ(document.session.GetDocumentView()->GetPageCount(), 20);
    const struct {
        const char* name;
        std::function<bool()> jump;
        int page;
    } cases[] = {
        {"page", [&] { return document.Run(ActionId::GO_TO, 0, 15, 0); }, 14},
        {"next page", [&] { return document.Run(ActionId::GO_TO, 0, 9, 1); }, 9},
        {"bookmark",
         [&] {
             return document.Run(ActionId::GO_TO, static_cast<int>(GoToKind::BOOKMARK),
                                 std::u16string(u"mark"));
         },
         12},
        {"end of the text", [&] { return document.Run(ActionId::NAVIGATE, 5, false, true); }, 19},
        {"text",
         [&] { return document.Run(ActionId::FIND, std::u16string(u"line 255"), true, false, 0); },
         15},
    };
    for (const auto& [name, jump, page] : cases) {
        // A jump lays out the pages it needs, so each case has to type again to lose them first.
        TypeALetter();
        EXPECT_TRUE(jump()) << name;
        EXPECT_EQ(FindCaretPage(), page) << name;
    }
}

TEST_F(MissingPagesTest, OnlySmallSelectionsArePreviewed) {
    const struct {
        int start, end;  // in lines
        bool canPreview;
    } cases[] = {{0, 200, false}, {0, 95, false}, {0, 85, true}, {150, 170, true}};
    // What counts is the length, not the place: 95 lines are 855 characters and too many, 85 are
    // 765 and few enough, and twenty lines will do even far behind the pages that are there.
    for (const auto& [start, end, canPreview] : cases) {
        TypeALetter();
        document.Select(start * LINE_LENGTH, end * LINE_LENGTH);
        EXPECT_EQ(document.session.CanDocumentBePreviewed(), canPreview) << start << " " << end;
    }
}

TEST_F(MissingPagesTest, TheViewGoesToAnyPage) {
    TypeALetter();
    EXPECT_TRUE(document.Run(ActionId::CHANGE_PAGE, 12));
    EXPECT_EQ(document.session.GetDocumentView()->GetFirstVisiblePageIndex(), 12);
}

TEST_F(MissingPagesTest, TheViewFollowsTheCaretToAnEarlierPage) {
    ASSERT_TRUE(document.Run(ActionId::GO_TO, 0, 13, 0));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_COLUMNS, 2));
    EXPECT_EQ(FindCaretPage(), 6);
}

// Nobody sees more than the first pages of what was selected.
TEST(LongSelectionTest, AChangeWaitsForItsFirstPagesOnly) {
    constexpr int ROWS = 1500;
    EditedDocument document;
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    document.builder.BeginTable(-1, {1000, 1000});
    for (int row = 0; row < ROWS; ++row) {
        document.builder.BeginRow();
        document.builder.AddCell(u"one word");
        document.builder.AddCell(u"more");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    const WriteDocumentView& view = *document.session.GetDocumentView();
    document.Select(0, 0);
    auto& table = static_cast<qro_text::CompositeNode&>(
        *document.session.GetDocument()->GetMainStory()->GetRootNode()->GetChildNode(
            0, qro_text::NODE_TABLE));
    const auto getFirstCell = [&table](int row) -> qro_write::CellNode& {
        return static_cast<qro_write::CellNode&>(
            *static_cast<qro_text::CompositeNode&>(*table.GetChildNode(row)).GetChildNode(0));
    };
    SelectCells(document.session, getFirstCell(0), getFirstCell(ROWS - 1));
    ASSERT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    // Has to be read before layOutMissingPages, as view is the live view and its count grows with
    // the layout.
    const int waitedFor = view.GetPageCount();
    EXPECT_EQ(view.GetFirstVisiblePageIndex(), 0);
    EXPECT_TRUE(layOutMissingPages(document.session, [] { return false; }));
    EXPECT_LT(waitedFor, view.GetPageCount() / 2);
}

TEST_F(MissingPagesTest, AnExportWaitsForTheFirstLayout) {
    EditedDocument opened;
    opened.builder.AddParagraph(u"text");
    opened.session.PrepareDefaultInfos();
    // The layout is asked for here and layOutMissingPages follows at once, so that call has to
    // wait until the page exists.
    ASSERT_TRUE(opened.Run(ActionId::LAYOUT, true, 0));
    EXPECT_TRUE(layOutMissingPages(opened.session, [] { return false; }));
    EXPECT_EQ(opened.session.GetDocumentView()->GetPageCount(), 1);
}

TEST_F(MissingPagesTest, TheHostPutsTheCaretOnAnyPage) {
    auto& host =
        static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    const int id = document.session.GetDocumentId();
    ASSERT_TRUE(document.Run(ActionId::GO_TO, 0, 13, 0));
    for (const int position : {50, 110 * LINE_LENGTH, 3}) {
        EXPECT_TRUE(host.SetRange(id, position, position));
        EXPECT_TRUE(host.MoveToDotOrMark(id, true));
        EXPECT_GT(host.GetCaretBounds(id).height, 0) << position;
    }
}

TEST_F(MissingPagesTest, PageKeysKeepTheCaretInSightAndReachBothEnds) {
    const auto press = [&](int key) {
        document.Run(ActionId::NAVIGATE, key, false, false);
        return document.session.GetSelection().GetFocusRange()->start;
    };
    // The text has 1800 characters; the last place for the caret is before the final paragraph
    // end, at 1799.
    const int last = static_cast<int>(200 * LINE_LENGTH) - 1;
    int position = 0;
    for (int count = 0; count < 100 && position < last; ++count) {
        const int next = press(qro_ctrl::NAVIGATION_PAGE_DOWN);
        ASSERT_GT(next, position);
        position = next;
        ASSERT_GE(FindCaretPage(), 0) << position;
    }
    EXPECT_EQ(position, last);
    for (int count = 0; count < 100 && position > LINE_LENGTH; ++count) {
        const int next = press(qro_ctrl::NAVIGATION_PAGE_UP);
        ASSERT_LT(next, position);
        position = next;
        ASSERT_GE(FindCaretPage(), 0) << position;
    }
    // The loop also ends at 9, the start of the second line, so this asks for a caret in the first
    // line.
    EXPECT_LT(position, LINE_LENGTH);
}

// Pages that are longer than the view, with a few lines each.
TEST(PageKeysTest, PassOverTheBlankRestOfAPage) {
    EditedDocument document;
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.SetPageHeight(20000);
    document.builder.SetSectionProperties(page);
    document.builder.AddParagraph(u"first");
    document.builder.BeginSection(page);
    document.builder.AddParagraph(u"second");
    document.Open();
    document.Select(0, 0);
    const auto press = [&](int key) {
        document.Run(ActionId::NAVIGATE, key, false, false);
        const std::lock_guard lock(document.session.GetLayoutTreeMutex());
        EXPECT_GE(LayoutUtils::GetVisibleDotPageIndex(document.session), 0);
        return document.session.GetSelection().GetFocusRange()->start;
    };
    const int second = static_cast<int>(document.GetText().find("second"));
    EXPECT_EQ(press(qro_ctrl::NAVIGATION_PAGE_DOWN), second);
    // Nothing follows on the second page, so the key goes to the end of the word, six letters on.
    EXPECT_EQ(press(qro_ctrl::NAVIGATION_PAGE_DOWN), second + 6);
    // The key is pressed in the condition. It may take several presses to get back over the second
    // page; the loop ends with the caret in the first paragraph, and one more press has to reach
    // its start.
    while (press(qro_ctrl::NAVIGATION_PAGE_UP) >= second) {
    }
    EXPECT_EQ(press(qro_ctrl::NAVIGATION_PAGE_UP), 0);
}

// The table fills its pages. What stood behind it is deleted, but for hidden text.
TEST(HiddenEndTest, NeedsNoPage) {
    // Five row counts in turn let the table end at different heights of its page.
    for (int rowCount = 15; rowCount < 20; ++rowCount) {
        EditedDocument document;
        document.builder.SetSectionProperties(test_support::MakeSmallPage());
        qro_text::RunFormat format;
        format.SetVanish(true);
        const int hidden = document.builder.Add(format);
        document.builder.BeginTable(-1, {3000});
        for (int row = 0; row < rowCount; ++row) {
            document.builder.BeginRow();
            document.builder.AddCell(u"cell");
            document.builder.EndRow();
        }
        document.builder.EndTable();
        document.builder.AddParagraph(u"abc");
        document.builder.BeginParagraph();
        document.builder.AddText(u"hidden", hidden);
        // The end of the paragraph is hidden as well, or the paragraph would still need a line.
        document.builder.EndParagraph(hidden);
        document.Open();
        const int start = static_cast<int>(document.GetText().find("abc"));
        // Four characters: abc and the end of its paragraph. The hidden paragraph then follows the
        // table directly.
        document.Run(ActionId::REPLACE_TEXT, start, start + 4, std::u16string(), 0, 0, false, true);
        document.ExpectFreshPages();
    }
}

}  // namespace
