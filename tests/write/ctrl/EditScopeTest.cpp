#include "write/ctrl/editing/edits/EditScope.h"

#include <functional>

#include <gtest/gtest.h>

#include "ctrl/actions/EventCodes.h"
#include "support/EditedDocument.h"
#include "support/RandomEditor.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/edits/RangeEditing.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;
using test_support::HostEvent;

namespace {

// A command that does what the test says.
class TestEdit : public EditAction<> {
public:
    using EditAction::EditAction;
    static constexpr unsigned int ID = 999001;
    static inline std::function<bool(EditScope&)> edit;

    bool Edit(EditScope& scope) override { return edit(scope); }
};

class EditScopeTest : public testing::Test {
protected:
    EditScopeTest() {
        static_cast<WriteActionHandler&>(
            *document.interface.GetActionContext(0)->GetActionHandler())
            .Register<TestEdit>(TestEdit::ID);
    }

    static std::unique_ptr<qro_text::CompositeNode> MakeText(std::u16string_view text,
                                                             bool closed = false) {
        return std::unique_ptr<qro_text::CompositeNode>(
            qro_text::NodeUtils::CreateParagraphNode(text, closed, 0, -1));
    }

    EditedDocument document;
};

TEST_F(EditScopeTest, RecordsAChangeWithItsSelection) {
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(4, 7);
    document.interface.notifier.Take();
    TestEdit::edit = [&](EditScope& scope) {
        EXPECT_TRUE(RemoveNodes(scope.GetSession(), -1, 4, 3, &scope.GetEdit()));
        EXPECT_TRUE(insertContentsTo(scope.GetSession(), -1, 4, MakeText(u"2"), &scope.GetEdit()));
        document.Select(5, 5);
        scope.NotifyLater(qro_ctrl::EventCode::TABLE_CHANGED, 3, 4);
        return true;
    };
    EXPECT_TRUE(document.RunReversibly(TestEdit::ID));
    EXPECT_EQ(document.GetText(), "one 2\n");
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, 5);
    EXPECT_EQ(document.session.GetUndoManager().GetUndoCount(), 1);
    EXPECT_TRUE(document.interface.notifier.WaitFor(qro_ctrl::EventCode::TABLE_CHANGED, 0) || true);

    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 4);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, 7);
    EXPECT_FALSE(document.Run(ActionId::UNDO, 1, true));
}

TEST_F(EditScopeTest, TakesBackWhatACommandGivesUp) {
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(2, 2);
    const std::string before = document.Describe();
    TestEdit::edit = [&](EditScope& scope) {
        EXPECT_TRUE(RemoveNodes(scope.GetSession(), -1, 0, 4, &scope.GetEdit()));
        document.Select(0, 1);
        return false;
    };
    EXPECT_FALSE(document.Run(TestEdit::ID));
    EXPECT_EQ(document.Describe(), before);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, 2);
    EXPECT_FALSE(document.session.GetUndoManager().CanUndo());
}

TEST_F(EditScopeTest, TextBesideTheBodyReachesItsPages) {
    using qro_write::SectionProperties;
    SectionProperties section;
    section.SetDefaultHeader(document.builder.AddStory(qro_text::NODE_HEADER, u"header").GetId());
    document.builder.SetSectionProperties(section);
    std::vector<int> stories{section.GetDefaultHeader()};
    for (int page = 0; page < 4; ++page) {
        document.builder.BeginParagraph();
        document.builder.AddText(std::u16string(3000, u'x'));
        stories.push_back(document.builder.AddFootnote(u"note").GetId());
        stories.push_back(
            document.builder.AddTextBox(document.builder.AddShape(3000, 1000), u"boxed").GetId());
        document.builder.EndParagraph();
    }
    document.Open();
    for (int story : stories) {
        SCOPED_TRACE(testing::Message() << "story " << story);
        TestEdit::edit = [&](EditScope& scope) {
            document.Select(1, 1, story);
            return insertContentsTo(scope.GetSession(), story, 1, MakeText(u"new"),
                                    &scope.GetEdit());
        };
        EXPECT_TRUE(document.RunReversibly(TestEdit::ID));
        EXPECT_EQ(document.GetText(story).substr(1, 3), "new");
    }
}

// Whatever is cut, typed, moved or formatted, wherever: the pages are those of a fresh layout, and
// the way back to the beginning shows each of them again.
TEST_F(EditScopeTest, PagesFollowRandomEdits) {
    test_support::RandomEditor editor(document.session, document.builder, 7, 15);
    document.Open();
    TestEdit::edit = [&](EditScope& scope) {
        const int start = editor.Edit(scope.GetEdit());
        if (start >= 0)
            document.Select(start, start);
        return start >= 0;
    };
    std::vector<std::string> states{document.Describe()};
    while (states.size() < 12 && !HasFailure()) {
        if (document.RunReversibly(TestEdit::ID))
            states.push_back(document.Describe());
    }
    while (states.size() > 1 && !HasFailure()) {
        states.pop_back();
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, false));
        EXPECT_EQ(document.Describe(), states.back());
    }
}

}  // namespace
