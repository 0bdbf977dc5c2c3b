/*
 * Opens small edited documents, puts the caret at a known position, runs a navigation or editing
 * action and checks where the focus range ends or how long the text is afterwards. Positions count
 * UTF-16 units, and the ends of paragraphs, cells and rows take a position too, so the expected
 * values are sums over the text that was built. One test moves past hidden text and a merged cell;
 * the other steps over, and then deletes, characters made of several code points.
 */
#include "write/ctrl/navigation/CaretMove.h"

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"

namespace {

using enum qro_ctrl::NavigationKey;
using namespace qro_write_ctrl;
using qro_write::CellFormat;

// Text that is typed where nothing is shown would be lost from sight.
TEST(CaretMoveTest, WordsAndParagraphsEndWhereACaretIsShown) {
    test_support::EditedDocument document;
    test_support::DocumentBuilder& builder = document.builder;
    const auto addMerged = [&builder](std::u16string_view text, int merge) {
        CellFormat format;
        format.SetVMerge(merge);
        return qro_text::NodeUtils::GetAbsStart(builder.AddCell(text, builder.Add(format)));
    };
    builder.BeginTable(-1, {2000, 2000});
    builder.BeginRow();
    const int merged = addMerged(u"a", CellFormat::MERGE_RESTART);
    const int first = qro_text::NodeUtils::GetAbsStart(builder.AddCell(u"b c"));
    builder.EndRow();
    builder.BeginRow();
    addMerged(u"", CellFormat::MERGE_CONTINUE);
    const int second = qro_text::NodeUtils::GetAbsStart(builder.AddCell(u"d"));
    builder.EndRow();
    builder.EndTable();
    qro_text::RunFormat hidden;
    hidden.SetVanish(qro_text::RunFormat::TOGGLE_ON);
    const int hiddenRun = builder.Add(hidden);
    // The "d", the end of its cell and the end of the row take one position each, so the text
    // behind the table starts three after second.
    const int hiddenText = second + 3;
    builder.BeginParagraph();
    builder.AddText(u"not shown", hiddenRun);
    builder.EndParagraph(hiddenRun);
    // Nine hidden characters and their paragraph end, which is hidden too.
    const int last = hiddenText + 10;
    builder.BeginParagraph();
    builder.AddText(u"e");
    builder.AddText(u"nor th\U0001F600", hiddenRun);
    builder.EndParagraph();
    builder.AddParagraph(u"f");
    document.Open();

    // Sets its own caret before the key, so no expectation below depends on the one before it.
    const auto move = [&document](int from, qro_ctrl::NavigationKey key) {
        document.Select(from, from);
        document.Run(ActionId::NAVIGATE, static_cast<int>(key), false, true);
        return document.session.GetSelection().GetFocusRange()->end;
    };
    EXPECT_EQ(move(merged, NAVIGATION_DOWN), first);
    EXPECT_EQ(move(first, NAVIGATION_DOWN), second);
    EXPECT_EQ(move(second, NAVIGATION_DOWN), last);
    EXPECT_EQ(move(last, NAVIGATION_UP), second);
    EXPECT_EQ(move(second, NAVIGATION_UP), first);
    EXPECT_EQ(move(first, NAVIGATION_UP), merged);
    EXPECT_EQ(move(second + 1, NAVIGATION_RIGHT), last);
    EXPECT_EQ(move(second, NAVIGATION_LEFT), first + 3);
    EXPECT_EQ(move(last, NAVIGATION_LEFT), second + 1);
    EXPECT_EQ(move(last, NAVIGATION_RIGHT), last + 1);
    // What follows "e" is hidden up to the paragraph end. The paragraph takes 1 + 6 + 2 + 1 = 10
    // positions, so the next place is the start of "f".
    EXPECT_EQ(move(last + 1, NAVIGATION_RIGHT), last + 10);

    // The host may still select there: whole characters.
    const int emoji = last + 7;
    document.Select(emoji, emoji);
    EXPECT_TRUE(document.Run(ActionId::SELECT_WORD));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, emoji + 2);
}

// Whatever a part of one is, a reader sees another picture, or a box.
TEST(CaretMoveTest, EmojiAreSingleCharacters) {
    const std::u16string_view wholes[] = {
        u"\u2764\uFE0F",                                // a red heart
        u"\U0001F468\u200D\U0001F469\u200D\U0001F467",  // a family
        u"\U0001F44B\U0001F3FD",                        // a hand with its colour
        u"\U0001F1E9\U0001F1EA",                        // two flags
        u"\U0001F1EB\U0001F1F7",
        u"1\uFE0F\u20E3",                             // a key
        u"\U0001F3F4\U000E0067\U000E0062\U000E007F",  // a flag with its region
        u"\U0001F3C3\u200D\u2640\uFE0F",              // a woman who runs
        u"a",
        u"\u0301",  // accents are typed, and removed, by themselves
        u"\u0915",
        u"\u094D",
    };
    std::u16string text;
    std::vector<int> edges = {0};
    for (const std::u16string_view whole : wholes) {
        text += whole;
        edges.push_back(static_cast<int>(text.size()));
    }
    test_support::EditedDocument document;
    document.builder.AddParagraph(text);
    document.Open();
    // The last four entries are not walked over with the arrow keys, only deleted below.
    constexpr int EMOJI_COUNT = 8;
    for (int index = 0; index < EMOJI_COUNT; ++index) {
        SCOPED_TRACE(index);
        document.Select(edges[index], edges[index]);
        document.Run(ActionId::NAVIGATE, static_cast<int>(NAVIGATION_RIGHT), false, false);
        EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, edges[index + 1]);
        document.Run(ActionId::NAVIGATE, static_cast<int>(NAVIGATION_LEFT), false, false);
        EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, edges[index]);
    }
    // Runs from back to front, because a deletion shifts what follows: the edges in front of the
    // caret stay valid. The first round cuts 42 units to 41, and the paragraph end makes the
    // expected size 42.
    for (size_t index = edges.size() - 1; index > 0; --index) {
        SCOPED_TRACE(index);
        const int caret = edges[index];
        document.Select(caret, caret);
        // The range names one unit only, yet the whole character has to go. For the family, at 2
        // to 10, it is 9 to 10, and a size of 3 must remain.
        document.Run(ActionId::REPLACE_TEXT, caret - 1, caret, std::u16string(), 0, 0, false, true);
        EXPECT_EQ(document.session.GetDocument()->GetMainStory()->GetRootNode()->GetSize(),
                  static_cast<uint64_t>(edges[index - 1]) + 1);
    }
}

}  // namespace
