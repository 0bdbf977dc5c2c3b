#pragma once

#include "base/NonCopyable.h"
#include "ctrl/actions/IActionListener.h"

namespace qro_common {
class Params;
}

namespace qro_ctrl {

class ActionContext;

// A command. One object serves all documents of a module, from whichever thread asks.
class IAction : public qro_base::NonCopyable {
public:
    // What the parameters are, in which order, is agreed for each action id.
    virtual bool DoAction(ActionContext& context, qro_common::Params* params,
                          ActionListeners& listeners) = 0;
    // The id under which the action records its edits, which can differ from the one it runs for.
    virtual unsigned int GetId() = 0;
    // Whether the command wants to know first that there is memory left.
    virtual bool CheckMemory() { return true; }
};

}  // namespace qro_ctrl
