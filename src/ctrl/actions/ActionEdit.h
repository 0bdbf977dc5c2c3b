#pragma once

#include <memory>
#include <string>

#include "ctrl/actions/CompoundEdit.h"

namespace qro_ctrl {

// The edits of one action.
class ActionEdit : public CompoundEdit {
public:
    // Takes ownership of the name, which may be null.
    ActionEdit(int actionId, std::u16string* name) : actionId_(actionId), name_(name) {}

    // What the action's GetId answers.
    int GetActionId() const { return actionId_; }
    const std::u16string* GetName() const { return name_.get(); }

    // How many more times the host will run the action for what the user did once.
    int GetFollowerCount() const { return followerCount_; }
    void SetFollowerCount(int count) { followerCount_ = count; }

private:
    int actionId_;
    std::unique_ptr<std::u16string> name_;
    int followerCount_ = 0;
};

}  // namespace qro_ctrl
