#pragma once

#include <map>
#include <memory>
#include <mutex>

#include "base/NonCopyable.h"
#include "ctrl/actions/IAction.h"

namespace qro_base {
class IMemoryChecker;
}

namespace qro_ctrl {

// Runs the actions of a module. Each is made when it is first asked for and kept.
class ActionHandler : public qro_base::NonCopyable {
public:
    explicit ActionHandler(ActionContext& context);
    ~ActionHandler() override;

    // Answers the action's result; false for an id without an action and for an action that threw.
    // The listeners hear of one that memory was too short for, unless it has an answer of its own.
    bool handle(unsigned int id, qro_common::Params* params, ActionListeners& listeners);

    // Whether a command edits or selects, and so waits for others that do. What only moves the
    // screen goes on beside them.
    virtual bool TakesTurn(unsigned int id) const;

    // A new action that the caller owns, or null when the module has none for the id.
    virtual IAction* Create(unsigned int id) = 0;

protected:
    ActionContext& GetContext() const { return context_; }
    // Null when the host hasn't installed one.
    qro_base::IMemoryChecker* GetMemoryChecker() const { return memoryChecker_; }

private:
    IAction* GetAction(unsigned int id);
    bool Run(unsigned int id, qro_common::Params* params, ActionListeners& listeners);

    ActionContext& context_;
    qro_base::IMemoryChecker* const memoryChecker_;
    std::mutex mutex_;  // guards the actions, and isn't held while one runs
    std::map<unsigned int, std::unique_ptr<IAction>> actions_;
};

}  // namespace qro_ctrl
