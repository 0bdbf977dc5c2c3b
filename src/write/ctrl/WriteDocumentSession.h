#pragma once

#include "ctrl/ModuleDocumentSession.h"

namespace qro_write_ctrl {

// An open document of the word processor.
class WriteDocumentSession : public qro_ctrl::ModuleDocumentSession {
public:
    // Takes ownership of the document.
    WriteDocumentSession(int documentId, const std::string& path, qro_common::Document* document,
                         qro_ctrl::NativeInterface& facade);
    ~WriteDocumentSession() override;

    int GetDocumentType() override { return 0; }
    qro_ctrl::IDocumentView* GetDocumentView() override;
    void UpdateChartImage(int shapeId) override;
    void SetDisplaySelection(bool display) override;
    void SetDisplayCaret(bool display) override;
    void SetDisplayComment(bool display) override;
};

}  // namespace qro_write_ctrl
