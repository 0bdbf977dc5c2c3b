/*
 * Checks how WriteActionHandler turns a command id into an action object, and which id that object
 * then reports. The first test registers its own action classes, and the second uses what the
 * handler's constructor has set up. The two ids may differ, because one action can serve several
 * commands.
 */
#include "write/ctrl/actions/WriteActionHandler.h"

#include <gtest/gtest.h>

#include <memory>

#include "ctrl/TestModule.h"
#include "support/TestNativeInterface.h"
#include "write/ctrl/actions/ActionIds.h"

namespace {

using qro_write_ctrl::ActionId;

// Serves several ids, and reports the one that it was made for.
class FamilyAction : public qro_ctrl::IAction {
public:
    // There is no default constructor, so the handler has to pass on the id it was asked for, and
    // GetId makes that visible.
    explicit FamilyAction(unsigned int id) : id_(id) {}
    bool DoAction(qro_ctrl::ActionContext&, qro_common::Params*,
                  qro_ctrl::ActionListeners&) override {
        return true;
    }
    unsigned int GetId() override { return id_; }

private:
    unsigned int id_;
};

class HyperlinkAction : public FamilyAction {
public:
    // Takes no id, so it reports INSERT_HYPERLINK even when it is created for another command, as
    // with 200098, which reports 200021.
    HyperlinkAction() : FamilyAction(ActionId::INSERT_HYPERLINK) {}
};

TEST(WriteActionHandlerTest, MakesWhatIsRegisteredForAnId) {
    test_support::TestNativeInterface interface;
    test_module::Context context(interface);
    qro_write_ctrl::WriteActionHandler handler(context);
    handler.Register<FamilyAction>(ActionId::CHANGE_SHAPE_FILL_COLOR, ActionId::CLEAR_SHAPE_LINE);
    handler.Register<HyperlinkAction>(ActionId::INSERT_HYPERLINK_AGAIN);

    const struct {
        unsigned int id;
        unsigned int reported;
    } cases[] = {{59, 59}, {60, 60}, {69, 69}, {200098, 200021}};
    for (const auto& [id, reported] : cases) {
        // The caller owns what Create returns.
        const std::unique_ptr<qro_ctrl::IAction> action(handler.Create(id));
        ASSERT_NE(action, nullptr) << id;
        EXPECT_EQ(action->GetId(), reported);
    }
    // An id without an action gives null, even when its neighbours are in use, and not the action
    // of the nearest one.
    for (const unsigned int id : {6u, 15u, 138u, 199999u, 200008u, 200101u})
        EXPECT_EQ(handler.Create(id), nullptr) << id;
}

// Hosts show the steps of the history by these numbers.
TEST(WriteActionHandlerTest, SomeCommandsAreListedUnderTheNumberOfAnother) {
    test_support::TestNativeInterface interface;
    test_module::Context context(interface);
    qro_write_ctrl::WriteActionHandler handler(context);
    const struct {
        unsigned int id;
        unsigned int listed;
    } cases[] = {{23, 23},         {43, 40},         {94, 23},        {124, 35},
                 {200083, 200021}, {200084, 200021}, {200098, 200021}};
    // Nothing is registered here, so these are the handler's own actions. For example, 43 creates
    // an action that reports 40.
    for (const auto& [id, listed] : cases) {
        const std::unique_ptr<qro_ctrl::IAction> action(handler.Create(id));
        ASSERT_NE(action, nullptr) << id;
        EXPECT_EQ(action->GetId(), listed) << id;
    }
}

}  // namespace
