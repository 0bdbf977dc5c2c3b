#pragma once

#include <cstddef>
#include <utility>

#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/IAction.h"
#include "ctrl/actions/UnpackParams.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

// What an action works with while it runs.
struct ActionRequest {
    // Tells the listeners of the document. Never call it with a lock held.
    void Notify(unsigned int code) const {
        qro_ctrl::ActionEvent event(code, session.GetDocumentType(), session.GetDocumentId());
        qro_ctrl::notifyActionEnded(event, listeners);
    }
    void Notify(unsigned int code, int first, int second = 0) const {
        qro_ctrl::ActionEvent event(code, session.GetDocumentType(), session.GetDocumentId());
        event.AddInt32(&first);
        event.AddInt32(&second);
        qro_ctrl::notifyActionEnded(event, listeners);
    }

    // Whether the process may take that many bytes more. Tells the listeners if it may not.
    bool HasMemory(size_t bytes) const;

    qro_ctrl::ActionContext& context;
    WriteDocumentSession& session;
    qro_ctrl::ActionListeners& listeners;
};

// A command to an open document that doesn't change it. Its arguments are those that the caller
// packs behind the document id, in their order:
//
//     class ChangeZoom : public DocumentAction<float> {
//     public:
//         using DocumentAction::DocumentAction;
//         bool Run(const ActionRequest& request, float zoom) override;
//     };
//
// Whoever calls it holds a lease on the document. What changes documents is an EditAction.
template <typename... Arguments>
class DocumentAction : public qro_ctrl::IAction {
public:
    explicit DocumentAction(unsigned int id) : id_(id) {}

    virtual bool Run(const ActionRequest& request, Arguments... arguments) = 0;

    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) final {
        auto* session =
            static_cast<WriteDocumentSession*>(context.GetDocumentSession(params->GetInt32(0)));
        return session && Run({context, *session, listeners}, *params,
                              std::index_sequence_for<Arguments...>());
    }
    unsigned int GetId() override { return id_; }

private:
    template <size_t... Indexes>
    bool Run(const ActionRequest& request, const qro_common::Params& params,
             std::index_sequence<Indexes...>) {
        return Run(request, qro_ctrl::unpackParam<Arguments>(params, Indexes + 1)...);
    }

    const unsigned int id_;
};

}  // namespace qro_write_ctrl
