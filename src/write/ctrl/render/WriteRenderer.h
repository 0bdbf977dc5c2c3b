#pragma once

#include "common/graphics/Rect.h"
#include "common/renderer/IRenderer.h"

namespace qro_write {
class Document;
}

namespace qro_write_ctrl {

class WriteRenderContext;

// Draws the pages of a document.
class WriteRenderer : public qro_renderer::IRenderer {
public:
    // Draws nothing while the document or the context's page layout is missing.
    void Draw(qro_renderer::Canvas& canvas, float x, float y, float width, float height) override;

    // The same for a document and a context that the renderer doesn't keep: several threads may do
    // it at once.
    virtual void DrawDocument(qro_write::Document& document, WriteRenderContext& context,
                              qro_renderer::Canvas& canvas, const qro_graphics::Rect& area);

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
