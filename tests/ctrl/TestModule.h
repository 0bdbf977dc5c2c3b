/*
 * Supplies the document, view, session, action handler and context with which the controller tests
 * run. A test registers a Context under type 0 and calls openDocument, whereupon the context
 * creates a Session and the interface becomes its listener. Actions that the interface asks for go
 * to the context's Handler, which wraps the body registered under their id in an Action. Tests
 * steer the module by filling bodies, and read created, viewSize and the session's status
 * afterwards.
 */
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>

#include "common/Document.h"
#include "common/Params.h"
#include "common/Position.h"
#include "ctrl/IDocumentView.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/ActionHandler.h"
#include "ctrl/actions/ActionIds.h"

// The least module that can open and close documents.
namespace test_module {

class Document : public qro_common::Document {
public:
    // Differs from the 1 that the interface gives for an unknown document, so a test can tell the
    // two apart.
    float GetZoom() override { return 2; }
};

class View : public qro_ctrl::IDocumentView {
public:
    const qro_common::Position& GetPosition() override { return position; }
    qro_ctrl::DOCUMENT_VIEW_MODE::Enum GetViewMode() const override { return {}; }
    void SetViewMode(qro_ctrl::DOCUMENT_VIEW_MODE::Enum) override {}
    void Invalidate() override {}
    bool IsActivated() const override { return false; }
    void Close() override {}
    // There is no storage to refer to, and a reference can't be null, so a call has to throw.
    qro_renderer::FontSizeStorage& GetFontSizeStorage() override { throw std::logic_error(""); }

    qro_common::Position position{3, 4};
};

// Ends its filter status as real sessions do, and writes down the other events that it hears.
class Session : public qro_ctrl::ModuleDocumentSession {
public:
    using ModuleDocumentSession::ModuleDocumentSession;

    int GetDocumentType() override { return 0; }
    qro_ctrl::IDocumentView* GetDocumentView() override { return &view; }
    void UpdateChartImage(int) override {}
    void SetDisplaySelection(bool) override {}
    void SetDisplayCaret(bool) override {}
    void SetDisplayComment(bool) override {}
    // Codes 2 and 25 come when a filter has ended, and code 7 brings the view's size as two
    // integers, such as 320 and 480.
    void OnActionEnded(qro_ctrl::ActionEvent& event) override {
        if (event.GetCode() == 2 || event.GetCode() == 25)
            SetFilterStatus(FILTER_ENDED);
        else if (event.GetCode() == 7)
            viewSize = {event.GetInt32(0), event.GetInt32(1)};
    }

    View view;
    std::pair<int, int> viewSize;
};

using ActionBody = std::function<bool(qro_ctrl::ActionContext&, qro_common::Params&)>;

class Action : public qro_ctrl::IAction {
public:
    explicit Action(ActionBody body) : body_(std::move(body)) {}
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners&) override {
        return body_(context, *params);
    }
    unsigned int GetId() override { return 0; }

private:
    ActionBody body_;
};

class Handler : public qro_ctrl::ActionHandler {
public:
    explicit Handler(qro_ctrl::ActionContext& context) : ActionHandler(context) {
        bodies[qro_ctrl::ActionId::CLOSE] = Close;
    }

    qro_ctrl::IAction* Create(unsigned int id) override {
        // Counts before it looks for a body, so requests that end in null are counted too.
        ++created[id];
        // Asks with count, as the index operator would put in an empty body for an unknown id. The
        // action gets a copy, so a body replaced later has no effect on actions already made.
        return bodies.count(id) ? new Action(bodies[id]) : nullptr;
    }

    std::map<unsigned int, ActionBody> bodies;
    std::map<unsigned int, int> created;

private:
    static bool Close(qro_ctrl::ActionContext& context, qro_common::Params& params) {
        const int id = params.GetInt32(0);
        // The lease ends with this statement, before the document is closed. Only an import is
        // asked to stop; saves are left to finish.
        if (const qro_ctrl::SessionLease session = context.AcquireUnready(id);
            session && session->HasWorker(Session::IMPORT))
            session->RequestStopFiltering();
        return context.CloseDocument(id);
    }
};

class Context : public qro_ctrl::ActionContext {
public:
    explicit Context(qro_ctrl::NativeInterface& owner) : ActionContext(owner), handler(*this) {}

    qro_ctrl::ModuleDocumentSession* CreateDocumentSession(
        unsigned int id, const std::string& path, qro_common::Document* document) override {
        return new Session(id, path, document, GetNativeInterface());
    }
    qro_filter::IImportFilterFactory* GetImportFilterFactory() override { return nullptr; }
    qro_renderer::IRenderer* GetDocumentRenderer() override { return nullptr; }
    qro_ctrl::ActionHandler* GetActionHandler() override { return &handler; }
    int GetDocumentType() override { return 0; }

    Handler handler;
};

// Opens an empty document in the module that is registered.
inline Session& openDocument(qro_ctrl::NativeInterface& interface) {
    // Needs a context registered under type 0, and one of the type Context for the cast below to
    // hold.
    qro_ctrl::ActionContext& context = *interface.GetActionContext(0);
    const unsigned int id = qro_ctrl::ActionContext::NextDocumentId();
    context.AddDocumentSession(id, "a.docx", new Document);
    auto& session = static_cast<Session&>(*context.GetDocumentSession(id));
    session.AddActionListener(&interface);
    return session;
}

}  // namespace test_module
