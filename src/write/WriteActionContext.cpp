/*
 * Hands the engine the parts of the word processor. The four getters share one mutex and one
 * pattern: the first call makes the object, later calls return the same pointer, which lasts as
 * long as the context. A document session, by contrast, is made anew on each call and without the
 * lock.
 */
#include "write/WriteActionContext.h"

#include "write/Password.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/render/WriteRenderer.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/WriteImportFilterFactory.h"

namespace qro_write_ctrl {

WriteActionContext::WriteActionContext(qro_ctrl::NativeInterface& owner) : ActionContext(owner) {}

WriteActionContext::~WriteActionContext() = default;

qro_ctrl::ModuleDocumentSession* WriteActionContext::CreateDocumentSession(
    unsigned int id, const std::string& path, qro_common::Document* document) {
    // The session owns the document from here on; the session itself goes to the caller as a raw
    // pointer and isn't kept.
    return new WriteDocumentSession(static_cast<int>(id), path, document, GetNativeInterface());
}

qro_filter::IImportFilterFactory* WriteActionContext::GetImportFilterFactory() {
    const std::lock_guard lock(mutex_);
    if (!importFilterFactory_)
        importFilterFactory_ = std::make_unique<qro_write_filter::WriteImportFilterFactory>();
    return importFilterFactory_.get();
}

qro_filter::IExportFilterFactory* WriteActionContext::GetExportFilterFactory() {
    const std::lock_guard lock(mutex_);
    if (!exportFilterFactory_)
        exportFilterFactory_ = std::make_unique<qro_write_filter::WriteExportFilterFactory>();
    return exportFilterFactory_.get();
}

qro_renderer::IRenderer* WriteActionContext::GetDocumentRenderer() {
    const std::lock_guard lock(mutex_);
    if (!renderer_)
        renderer_ = std::make_unique<WriteRenderer>();
    return renderer_.get();
}

qro_ctrl::ActionHandler* WriteActionContext::GetActionHandler() {
    const std::lock_guard lock(mutex_);
    if (!actionHandler_) {
        // The mutex isn't recursive, so neither the constructor of the handler nor Register may
        // call a locking getter of this context. The member is set after the registration, so an
        // exception leaves it empty and the next call starts again.
        auto handler = std::make_unique<WriteActionHandler>(*this);
        handler->Register<Password>(ActionId::PASSWORD);
        actionHandler_ = std::move(handler);
    }
    return actionHandler_.get();
}

}  // namespace qro_write_ctrl
