/*
 * Taps beside text, types or presses keys, and checks where the caret stands and what the text has
 * become. A test fills builder_ first, opens the document and then acts on it through actions, as
 * a host would. FindPlaceBeside turns a text position into a point on the screen, Tap sends that
 * point, and Type inserts wherever the caret has gone. The expected numbers are text positions in
 * which a break and a paragraph mark take one place each.
 */
#include <algorithm>
#include <memory>
#include <mutex>
#include <vector>

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "support/TestPage.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/text/ProcessSpecialKey.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/StyleManager.h"

namespace {

using enum qro_ctrl::NavigationKey;
using namespace qro_write_ctrl;
using qro_text::RunFormat;
using qro_write::NodeUtils;

// Where the words of a person land who taps beside a text and types.
class TappedPlacesTest : public testing::Test {
protected:
    TappedPlacesTest() { builder_.SetSectionProperties(test_support::MakeSmallPage()); }

    // In pixels of the view, behind all text of the line that shows a position.
    qro_graphics::Point FindPlaceBeside(int position, int storyId = -1, int page = 0) {
        // Held while the layout is read, and released when the function returns.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        M2VParam query(session_, storyId, position, true);
        session_.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, page, true);
        EXPECT_TRUE(query.IsSuccess());
        const qro_graphics::Rect place = session_.GetDocumentView()->ToScreen(query.caretRect);
        // 150 pixels to the right of the caret and at half its height, so that the point is level
        // with the line but behind its text.
        return {place.x + 150, place.y + place.height / 2};
    }
    // Two steps that depend on their order: the first action reports the place, the second one
    // selects there. With enter set, the tap can also go into a footer or back out of it.
    void Tap(const qro_graphics::Point& place, bool enter = false) {
        document_.Run(ActionId::INFORM_POSITION, place.x, place.y, false, enter, true);
        document_.Run(ActionId::SELECT_POSITION);
    }
    void Press(qro_ctrl::NavigationKey key) {
        document_.Run(ActionId::NAVIGATE, static_cast<int>(key), false, false);
    }
    int GetCaret() const { return session_.GetSelection().GetFocusRange()->end; }
    void Replace(int start, int end, const std::u16string& text) {
        document_.Run(ActionId::REPLACE_TEXT, start, end, text, static_cast<int>(text.size()), 0,
                      false, true, false);
    }
    // Inserts at the caret, so it shows where the last tap or key has really led.
    void Type(const std::u16string& text) { Replace(GetCaret(), GetCaret(), text); }
    // As the host does it.
    void PressBackspace() {
        // The special key is tried first. Only if it reports that it did nothing is the character
        // before the caret deleted, which needs a caret behind position 0.
        if (!document_.Run(ActionId::PROCESS_SPECIAL_KEY, +ProcessSpecialKey::BACKSPACE, false,
                           false, false))
            Replace(GetCaret() - 1, GetCaret(), u"");
    }
    // Paragraph marks become | and breaks become ^, so that "one", a page break, a mark and "two"
    // read as "one^|two|".
    std::string GetText() {
        std::string text = document_.GetText();
        std::replace(text.begin(), text.end(), '\n', '|');
        std::replace(text.begin(), text.end(), '\v', '^');
        return text;
    }

    // Declared before the three references below, which are bound to its parts in the order of
    // declaration.
    test_support::EditedDocument document_;
    test_support::DocumentBuilder& builder_ = document_.builder;
    WriteDocumentSession& session_ = document_.session;
    WriteNativeInterface& facade_ =
        static_cast<WriteNativeInterface&>(*document_.interface.GetModuleNativeInterface(0));
};

// A way to end the line that shows "one", with the position where the text after it starts.
struct Ending {
    const char* name;
    void (*add)(test_support::DocumentBuilder& builder);  // behind "one"
    int next;                                             // where the text behind the break begins
};

class LineEndingTest : public TappedPlacesTest, public testing::WithParamInterface<Ending> {};

INSTANTIATE_TEST_SUITE_P(
    All, LineEndingTest,
    testing::Values(Ending{"page",
                           [](test_support::DocumentBuilder& builder) {
                               // "one" takes 0 to 2, the break 3 and the paragraph mark 4, so
                               // "two" begins at 5.
                               auto& paragraph = builder.BeginParagraph();
                               builder.AddText(u"one");
                               NodeUtils::AppendPageBreakNode(paragraph, nullptr, 0, true);
                               builder.EndParagraph();
                               builder.AddParagraph(u"two");
                           },
                           5},
                    Ending{"page_within",
                           [](test_support::DocumentBuilder& builder) {
                               auto& paragraph = builder.BeginParagraph();
                               builder.AddText(u"one");
                               NodeUtils::AppendPageBreakNode(paragraph, nullptr, 0, true);
                               // No paragraph mark comes between the break at 3 and this text, so
                               // it begins at 4.
                               builder.AddText(u"two");
                               builder.EndParagraph();
                           },
                           4},
                    Ending{"column",
                           [](test_support::DocumentBuilder& builder) {
                               auto& paragraph = builder.BeginParagraph();
                               builder.AddText(u"one");
                               NodeUtils::AppendColumnBreakNode(paragraph, nullptr, 0);
                               builder.EndParagraph();
                               builder.AddParagraph(u"two");
                           },
                           5},
                    Ending{"section",
                           [](test_support::DocumentBuilder& builder) {
                               builder.AddParagraph(u"one");
                               // The end of the section takes a place of its own: the mark of
                               // "one" is at 3, the section ends at 4, and "two" begins at 5.
                               builder.BeginSection(test_support::MakeSmallPage());
                               builder.AddParagraph(u"two");
                           },
                           5}),
    [](const auto& info) { return std::string(info.param.name); });

TEST_P(LineEndingTest, WordsStandBeforeIt) {
    GetParam().add(builder_);
    document_.Open();
    const std::string before = GetText();
    const qro_graphics::Point beside = FindPlaceBeside(2);
    // 3 is the place right behind "one" and before the break. The undo restores the text, so that
    // each way of getting there starts from the same document.
    const auto expectTyped = [&](const char* way) {
        EXPECT_EQ(GetCaret(), 3) << way;
        Type(u"!");
        EXPECT_EQ(GetText(), std::string(before).insert(3, "!")) << way;
        EXPECT_TRUE(document_.Run(ActionId::UNDO, 1, true));
    };
    // Once level with the line, and once 100 pixels lower, where the tap is no longer beside it.
    for (const float below : {0.0f, 100.0f}) {
        Tap(beside + qro_graphics::Point(0, below));
        expectTyped(below > 0 ? "below" : "beside");
    }
    document_.Select(1, 1);
    Press(NAVIGATION_LINE_END);
    expectTyped("end");
    // The keys still lead through every place, and on to the next page.
    document_.Select(1, 1);
    for (int place = 2; place <= GetParam().next; ++place) {
        Press(NAVIGATION_RIGHT);
        EXPECT_EQ(GetCaret(), place);
    }
    document_.Select(1, 1);
    // Two presses at most, as an ending may put a line between the two texts. The caret may land
    // further in than the start of the next text, hence the check for at least that place.
    for (int step = 0; step < 2 && GetCaret() < GetParam().next; ++step)
        Press(NAVIGATION_DOWN);
    EXPECT_GE(GetCaret(), GetParam().next);
}

// It goes before the mark that it shares the line with, which nobody sees.
TEST_F(TappedPlacesTest, BackspaceBringsTextBackToThePageBefore) {
    // Builds "one" with a page break, then a paragraph that holds nothing but a page break.
    for (const bool alone : {false, true}) {
        auto& paragraph = builder_.BeginParagraph();
        builder_.AddText(alone ? u"" : u"one");
        NodeUtils::AppendPageBreakNode(paragraph, nullptr, 0, true);
        builder_.EndParagraph();
    }
    builder_.AddParagraph(u"two");
    document_.Open();
    ASSERT_EQ(GetText(), "one^|^|two|");
    // Position 7 is the start of "two", behind the marks at 4 and 6 and the breaks at 3 and 5.
    document_.Select(7, 7);
    // The first press takes the break at 5 and leaves the mark at 6, which the second one removes.
    // The third and the fourth do the same with the break at 3 and its mark.
    for (const char* expected : {"one^||two|", "one^|two|", "one|two|", "onetwo|"}) {
        PressBackspace();
        EXPECT_EQ(GetText(), expected);
        // After each press the caret has to stand directly before "two".
        EXPECT_EQ(GetText().substr(static_cast<size_t>(GetCaret())), "two|");
    }
    // A single undo takes back all four presses, so they count as one step.
    EXPECT_TRUE(document_.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(GetText(), "one^|^|two|");
}

// Some documents have the mark on the next page, where it makes an empty line.
TEST_F(TappedPlacesTest, AnEmptyLineBehindAPageBreakIsALine) {
    qro_write::CompatibilityProperties options;
    options.SetSplitPgBreakAndParaMark(true);
    session_.GetDocument()->GetDocProperties().SetCompatibilityProperties(options);
    auto& paragraph = builder_.BeginParagraph();
    builder_.AddText(u"one");
    NodeUtils::AppendPageBreakNode(paragraph, nullptr, 0, true);
    builder_.EndParagraph();
    builder_.AddParagraph(u"two");
    document_.Open();
    document_.Select(0, 0);
    // 3 is before the break and 4 behind it, before the paragraph mark. With this option both are
    // lines of their own, and a tap beside the second one stays there.
    for (const int place : {3, 4}) {
        Tap(FindPlaceBeside(place));
        EXPECT_EQ(GetCaret(), place);
    }
    // Here the mark at 4 goes first and the break stays, the other way round than without the
    // option.
    document_.Select(5, 5);
    PressBackspace();
    EXPECT_EQ(GetText(), "one^two|");
}

TEST_F(TappedPlacesTest, WordsBesideHiddenTextAreSeen) {
    RunFormat hidden;
    hidden.SetVanish(RunFormat::TOGGLE_ON);
    const int direct = builder_.Add(hidden);
    RunFormat styled;
    styled.SetStyleIndex(
        builder_.AddStyle(qro_write::Style::CHARACTER, u"secret", -1, {.run = hidden}));
    // The text is hidden once by its own format and once through a character style.
    for (const int format : {direct, builder_.Add(styled)}) {
        builder_.BeginParagraph();
        builder_.AddText(u"see ");
        builder_.AddText(u"not", format);
        builder_.EndParagraph();
        builder_.BeginParagraph();
        builder_.AddText(u"not", format);
        builder_.EndParagraph();
    }
    document_.Open();
    // The places of the four paragraph marks: "see not" takes 0 to 6 and its mark 7, "not" 8 to 10
    // and its mark 11, and the second round adds 12 to both.
    for (const int mark : {7, 11, 19, 23}) {
        SCOPED_TRACE(mark);
        Tap(FindPlaceBeside(mark));
        const float before = FindPlaceBeside(GetCaret()).x;
        Type(u"you");
        // Hidden letters would leave the caret where it was. Both points lie equally far behind
        // the caret, so their difference is the width of the typed text.
        EXPECT_GT(FindPlaceBeside(GetCaret()).x, before + 5);
        // Keeps the positions of the remaining marks valid.
        EXPECT_TRUE(document_.Run(ActionId::UNDO, 1, true));
    }
}

// Each page has a footer of its own.
TEST_F(TappedPlacesTest, TheCaretOfAFooterStaysOnItsPage) {
    std::vector<int> footers;
    for (const char16_t* text : {u"first", u"second"}) {
        footers.push_back(builder_.AddStory(qro_text::NODE_FOOTER, text).GetId());
        qro_write::SectionProperties page = test_support::MakeSmallPage();
        page.SetDefaultFooter(footers.back());
        // The first section takes its properties from the document, the second one begins with its
        // own.
        if (footers.size() == 1)
            builder_.SetSectionProperties(page);
        else
            builder_.BeginSection(page);
        builder_.AddParagraph(u"some text");
    }
    document_.Open();
    document_.Select(0, 0);
    // The tap enters the footer of the first page.
    Tap(FindPlaceBeside(2, footers.front()), true);
    ASSERT_EQ(session_.GetSelection().GetFocusRange()->storyId, footers.front());
    // "some text" and its mark take 0 to 9 and the end of the section 10, so the text of the
    // second page runs from 11 to 20, and 15 is within it.
    constexpr int ON_SECOND_PAGE = 15;
    const qro_graphics::Point onSecondPage = FindPlaceBeside(ON_SECOND_PAGE);
    // Without enter the tap must neither leave the footer nor carry the caret to the second page.
    Tap(onSecondPage);
    EXPECT_EQ(session_.GetSelection().GetFocusRange()->storyId, footers.front());
    EXPECT_EQ(session_.GetSelection().GetAdjacentPageIndex(), 0);
    Type(u"!");
    EXPECT_EQ(document_.GetText(footers.front()), "!first\n");
    EXPECT_GT(facade_.GetCaretBounds(static_cast<int>(session_.GetDocumentId())).height, 0);
    // Whoever leaves it goes on where she taps, not where she was before.
    Tap(onSecondPage, true);
    EXPECT_EQ(session_.GetSelection().GetFocusRange()->storyId,
              session_.GetDocument()->GetMainStory()->GetId());
    // The tap was behind the text, and 11 + 9 = 20 is the end of "some text" on the second page.
    EXPECT_EQ(GetCaret(), 20);
    EXPECT_EQ(session_.GetSelection().GetAdjacentPageIndex(), 1);
}

// The host redraws no more than it is told.
TEST_F(TappedPlacesTest, NothingLooksSelectedAboveATypedHeading) {
    qro_text::ParagraphFormat spaced;
    spaced.SetSpacingBefore(480);
    spaced.SetSpacingAfter(480);
    builder_.AddParagraph(u"text");
    builder_.AddParagraph(u"A heading", builder_.Add(spaced));
    builder_.AddParagraph(u"text");
    document_.Open();
    const int id = static_cast<int>(session_.GetDocumentId());
    const auto draw = [&] {
        auto page = std::make_unique<test_support::TestPage>(600, 800);
        document_.interface.Draw(0, id, page->GetCanvas(), 0, 0, 600, 800, 600, 800);
        return page;
    };
    // A caret would change pixels too and disturb the comparison of the two drawings.
    session_.SetDisplayCaret(false);
    // "text" and its mark take 0 to 4 and "A " 5 and 6, so 9 lies in "heading", which is selected
    // as a word.
    document_.Select(9, 9);
    ASSERT_TRUE(document_.Run(ActionId::SELECT_WORD));
    const auto before = draw();
    const Range word = *session_.GetSelection().GetFocusRange();
    Replace(word.start, word.end, u"title");
    const auto after = draw();
    // Asked for after the change; it is the area that the host is told to draw anew.
    const qro_graphics::Rect told = facade_.GetModifiedBounds(id);
    ASSERT_GT(told.height, 0);
    int stale = 0;
    for (int y = 0; y < 800; ++y) {
        for (int x = 0; x < 600; ++x) {
            const auto left = static_cast<float>(x);
            const auto top = static_cast<float>(y);
            // The left and upper edges belong to the area, the right and lower ones do not, so a
            // pixel on those must be unchanged.
            const bool isDrawnAnew = left >= told.x && left < told.x + told.width &&
                                     top >= told.y && top < told.y + told.height;
            stale += !isDrawnAnew && before->GetColor(x, y) != after->GetColor(x, y);
        }
    }
    EXPECT_EQ(stale, 0);
}

// A table shows it on every page, and the view stays where it is typed in.
TEST_F(TappedPlacesTest, ARepeatedHeadingIsTypedWhereItIsTapped) {
    qro_write::RowFormat heading;
    heading.SetHeader(true);
    builder_.BeginTable(-1, {4000});
    for (int row = 0; row < 60; ++row) {
        builder_.BeginRow(row == 0 ? builder_.Add(heading) : -1);
        builder_.AddCell(u"cell");
        builder_.EndRow();
    }
    builder_.EndTable();
    builder_.AddParagraph(u"behind");
    document_.Open();
    document_.Select(0, 0);
    // An index that counts from 0, so the table has to reach at least a fourth page.
    constexpr int LAST = 3;
    WriteDocumentView& view = *session_.GetDocumentView();
    ASSERT_GE(view.GetPageCount(), LAST + 1);
    // Scrolls until the heading of that page is about 100 pixels below the upper edge of the view.
    view.MoveTo(0, static_cast<int>(FindPlaceBeside(0, -1, LAST).y) - 100);
    const int top = view.GetY();
    // Looked up again, because points on the screen have shifted with the view.
    Tap(FindPlaceBeside(0, -1, LAST));
    EXPECT_EQ(GetCaret(), 4);
    // The second letter shows that the page and the view are still kept after the first one has
    // changed the layout.
    for (const char16_t* letter : {u"a", u"b"}) {
        Type(letter);
        EXPECT_EQ(session_.GetSelection().GetAdjacentPageIndex(), LAST);
        EXPECT_EQ(view.GetY(), top);
    }
    // The heading is drawn on many pages but stands in the text once, so both letters follow the
    // one "cell" at its start.
    EXPECT_EQ(GetText().substr(0, 7), "cellab|");
}

}  // namespace
