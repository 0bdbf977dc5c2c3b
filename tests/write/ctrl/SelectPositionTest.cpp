/*
 * Checks that SELECT_POSITION brings a position back into the text when an edit has come between.
 * The test puts a caret into the informed selection, runs the action, and looks at the selection
 * that results.
 */
#include "write/ctrl/navigation/SelectPosition.h"

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "write/model/Story.h"

namespace {

using namespace qro_write_ctrl;

// The host may finish an edit between a tap and the selection that it leads to.
TEST(SelectPositionTest, FitsIntoTheTextThatIsLeft) {
    test_support::EditedDocument document;
    document.builder.AddParagraph(u"abcdef");
    document.builder.AddParagraph(u"ghi");
    document.Open();
    const int story = document.session.GetDocument()->GetMainStory()->GetId();
    WriteSelection& found = document.session.GetDocumentView()->GetInformedSelection();
    const WriteSelection& selection = document.session.GetSelection();
    const auto replace = [&document](int start, int end, std::u16string_view text) {
        document.Select(start, end);
        document.Run(ActionId::REPLACE_TEXT, start, end, std::u16string(text),
                     static_cast<int>(text.size()), 0, false, true, false);
    };

    // 9 lies within "abcdef\nghi\n". Once the first six letters are gone, "\nghi\n" has 5
    // characters, so the caret moves back to 4.
    found.SetCaret(story, 9);
    replace(0, 6, u"");
    EXPECT_TRUE(document.Run(ActionId::SELECT_POSITION));
    EXPECT_EQ(selection.GetFocusRange()->start, 4);  // before the last mark
    // This character takes two UTF-16 units, so 1 lies between them.
    replace(0, 0, u"\U0001F600");
    found.SetCaret(story, 1);
    EXPECT_TRUE(document.Run(ActionId::SELECT_POSITION));
    EXPECT_EQ(selection.GetFocusRange()->start, 0);  // not between the halves
    // With an id that belongs to no story the action fails, and the earlier selection stays.
    found.SetCaret(story + 100, 0);
    EXPECT_FALSE(document.Run(ActionId::SELECT_POSITION));
    EXPECT_EQ(selection.GetFocusRange()->storyId, story);
}

}  // namespace
