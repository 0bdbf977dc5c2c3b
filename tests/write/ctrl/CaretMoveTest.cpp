#include "write/ctrl/navigation/CaretMove.h"

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "text/nodes/NodeUtils.h"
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
    const int hiddenText = second + 3;
    builder.BeginParagraph();
    builder.AddText(u"not shown", hiddenRun);
    builder.EndParagraph(hiddenRun);
    const int last = hiddenText + 10;
    builder.BeginParagraph();
    builder.AddText(u"e");
    builder.AddText(u"nor th\U0001F600", hiddenRun);
    builder.EndParagraph();
    builder.AddParagraph(u"f");
    document.Open();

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
    EXPECT_EQ(move(last + 1, NAVIGATION_RIGHT), last + 10);

    // The host may still select there: whole characters.
    const int emoji = last + 7;
    document.Select(emoji, emoji);
    EXPECT_TRUE(document.Run(ActionId::SELECT_WORD));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, emoji + 2);
}

}  // namespace
