#pragma once

#include <mutex>

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_ctrl {
class ModuleDocumentSession;
}

namespace qro_write_ctrl {

// Ends all work on a document, and deletes it with its session. Parameter: document id. A worker of
// the document can't close it, so a listener that it calls gets false.
class Close : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::CLOSE; }

private:
    qro_ctrl::ModuleDocumentSession* Claim(qro_ctrl::ActionContext& context,
                                           unsigned int documentId);

    std::mutex mutex_;  // held to find a session to close, and to make it unknown
};

}  // namespace qro_write_ctrl
