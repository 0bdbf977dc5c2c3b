#pragma once

#include <memory>
#include <mutex>

#include "ctrl/actions/ActionContext.h"

namespace qro_write_ctrl {

// The word processor as a module of the engine, type 0: its open documents, its actions and its
// file formats, which know nothing of each other.
class WriteActionContext : public qro_ctrl::ActionContext {
public:
    static constexpr int DOCUMENT_TYPE = 0;

    explicit WriteActionContext(qro_ctrl::NativeInterface& owner);
    ~WriteActionContext() override;

    qro_ctrl::ModuleDocumentSession* CreateDocumentSession(unsigned int id, const std::string& path,
                                                           qro_common::Document* document) override;
    // Made on first use; they belong to the context.
    qro_filter::IImportFilterFactory* GetImportFilterFactory() override;
    qro_filter::IExportFilterFactory* GetExportFilterFactory() override;
    qro_renderer::IRenderer* GetDocumentRenderer() override;
    qro_ctrl::ActionHandler* GetActionHandler() override;
    int GetDocumentType() override { return DOCUMENT_TYPE; }

private:
    std::mutex mutex_;  // guards the making
    std::unique_ptr<qro_renderer::IRenderer> renderer_;
    std::unique_ptr<qro_filter::IImportFilterFactory> importFilterFactory_;
    std::unique_ptr<qro_filter::IExportFilterFactory> exportFilterFactory_;
    std::unique_ptr<qro_ctrl::ActionHandler> actionHandler_;
};

}  // namespace qro_write_ctrl
