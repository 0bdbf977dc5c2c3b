#include "write/ctrl/editing/text/ReplaceAll.h"

#include <algorithm>
#include <memory>

#include <gtest/gtest.h>

#include "ctrl/actions/EventCodes.h"
#include "support/EditedDocument.h"
#include "write/ctrl/navigation/FindContext.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

using namespace qro_write_ctrl;
using qro_ctrl::EventCode;
using test_support::HostEvent;

namespace {

class ReplaceAllTest : public testing::Test {
protected:
    void Find(const std::u16string& text) {
        document.Run(ActionId::FIND, text, true, false, int{FindContext::FORWARD});
    }
    int GetRunFormat(int offset) {
        return GetNode(*document.session.GetDocument()->GetMainStory(), qro_text::NODE_NONE, offset,
                       true)
            ->GetFormatIndex();
    }

    test_support::EditedDocument document;
};

TEST_F(ReplaceAllTest, MatchesKeepTheirFormatsAndFieldsBecomeText) {
    qro_text::RunFormat bold;
    bold.SetBold(true);
    const int format = document.builder.Add(bold);
    document.builder.BeginParagraph();
    document.builder.AddText(u"the ");
    document.builder.AddText(u"cat", format);
    document.builder.AddText(u" is ");
    document.builder.BeginField();
    document.builder.AddText(u" REF a ");
    document.builder.SeparateField();
    document.builder.AddText(u"a ca");
    document.builder.EndField();
    document.builder.AddText(u"t, cat");
    document.builder.EndParagraph();
    document.Open();
    document.Select(11, 11);
    Find(u"cat");
    const int total = document.session.GetFindContext()->GetTotal();
    EXPECT_GE(total, 2);
    document.interface.notifier.Take();
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_ALL, std::u16string(u"tiger")));
    std::string text = document.GetText();
    EXPECT_EQ(text.find("cat"), std::string::npos) << text;
    EXPECT_EQ(GetRunFormat(4), format);
    EXPECT_EQ(GetRunFormat(8), format);
    EXPECT_NE(GetRunFormat(9), format);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 13);
    EXPECT_FALSE(document.Run(ActionId::REPLACE_ALL, std::u16string(u"x")));
}

TEST_F(ReplaceAllTest, OneMatchAfterTheOther) {
    const auto replace = [&](const std::u16string& text, int direction) {
        EXPECT_TRUE(document.Run(ActionId::REPLACE, text, direction));
        const Range& focus = *document.session.GetSelection().GetFocusRange();
        return document.GetText() + std::to_string(focus.start) + "-" + std::to_string(focus.end);
    };
    document.builder.AddParagraph(u"cat cat cat cat");
    document.Open();
    EXPECT_FALSE(document.Run(ActionId::REPLACE, std::u16string(u"x"), int{FindContext::FORWARD}));
    document.Select(1, 1);
    Find(u"cat");
    EXPECT_EQ(replace(u"tiger", FindContext::FORWARD), "cat tiger cat cat\n10-13");
    EXPECT_EQ(replace(u"", FindContext::BACKWARD), "cat tiger  cat\n0-3");
    // What else was selected meanwhile stays, and the next match is shown.
    document.Select(4, 7);
    EXPECT_EQ(replace(u"x", FindContext::FORWARD), "cat tiger  cat\n11-14");
    EXPECT_EQ(replace(u"x", FindContext::FORWARD), "cat tiger  x\n0-3");
    document.interface.notifier.Take();
    EXPECT_EQ(replace(u"last", FindContext::FORWARD).substr(0, 13), "last tiger  x");
    const auto events = document.interface.notifier.Take();
    EXPECT_TRUE(std::ranges::any_of(events, [](const HostEvent& event) {
        return event.code == EventCode::REPLACE_RESULT_COUNT && event.b == 0;
    }));
    EXPECT_FALSE(document.Run(ActionId::REPLACE, std::u16string(u"x"), int{FindContext::FORWARD}));
}

TEST_F(ReplaceAllTest, TheNewWordIsSelected) {
    document.builder.AddParagraph(u"a cat sat");
    document.Open();
    document.Select(2, 5);
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_SELECTED_WORD, std::u16string(u"tiger")));
    EXPECT_EQ(document.GetText(), "a tiger sat\n");
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetLow(), 2);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetHigh(), 7);
}

TEST_F(ReplaceAllTest, AWholeCellStaysInItsRow) {
    document.builder.BeginTable(-1, {1000, 1000});
    document.builder.BeginRow();
    document.builder.AddCell(u"cat");
    document.builder.AddCell(u"dog");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(0, 4);
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_SELECTED_WORD, std::u16string(u"tiger")));
    EXPECT_EQ(document.GetText(), "tiger\ndog\n\nend\n");
}

TEST_F(ReplaceAllTest, TabsAndLineFeedsAreMoreThanCharacters) {
    document.builder.AddParagraph(u"a beta b");
    document.Open();
    document.Select(0, 0);
    Find(u"beta");
    ASSERT_TRUE(document.RunReversibly(ActionId::REPLACE_ALL, std::u16string(u"A\tB\nC")));
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    EXPECT_EQ(GetNode(body, qro_text::NODE_NONE, 3, true)->GetNodeType(), qro_text::NODE_TAB);
    EXPECT_EQ(GetNode(body, qro_text::NODE_NONE, 5, true)->GetNodeType(),
              qro_text::NODE_LINE_BREAK);
}

TEST_F(ReplaceAllTest, HiddenWordsAreNoMatches) {
    qro_text::RunFormat hidden;
    hidden.SetVanish(true);
    document.builder.BeginParagraph();
    document.builder.AddText(u"word ");
    document.builder.AddText(u"word ", document.builder.Add(hidden));
    document.builder.AddText(u"word");
    document.builder.EndParagraph();
    document.Open();
    document.Select(0, 0);
    Find(u"word");
    ASSERT_NE(document.session.GetFindContext(), nullptr);
    EXPECT_EQ(document.session.GetFindContext()->GetTotal(), 2);
}

}  // namespace
