#pragma once

#include "common/renderer/IRenderer.h"

namespace qro_write {
class Document;
}

namespace qro_write_ctrl {

class WriteRenderContext;

// Draws the pages of a document. A draw that may meet another one uses a renderer of its own.
class WriteRenderer : public qro_renderer::IRenderer {
public:
    // Draws nothing while the document or the context's page layout is missing.
    void Draw(qro_renderer::Canvas& canvas, float x, float y, float width, float height) override;

    // Both belong to the caller, and must stay until the draw has ended.
    qro_write::Document* GetDocument() const { return document_; }
    void SetDocument(qro_write::Document* document) { document_ = document; }
    WriteRenderContext* GetRenderContext() const { return renderContext_; }
    void SetRenderContext(WriteRenderContext* context) { renderContext_ = context; }

private:
    qro_write::Document* document_ = nullptr;
    WriteRenderContext* renderContext_ = nullptr;
};

}  // namespace qro_write_ctrl
