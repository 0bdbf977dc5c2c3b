#pragma once

#include <functional>
#include <memory>
#include <mutex>

#include "write/ctrl/render/PreviewTableRenderer.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

// A picture of a style: a small table with the formats of a document, but in a document of its own.
// Nothing changes these formats as long as it lives.
class TablePreview {
public:
    // Its width in twips. It has the proportions of the canvas.
    static constexpr float WIDTH = 5000;

    TablePreview(WriteDocumentSession& source, qro_ctrl::NativeInterface& facade,
                 qro_renderer::Canvas& canvas, float canvasWidth, float canvasHeight);
    ~TablePreview();

    qro_write::Document& GetDocument() { return *session_.GetDocument(); }

    // All cells are equal; each is filled by the function. The formats may be anything else than
    // sizes.
    void MakeTable(int rows, int columns, const qro_write::TableFormat& tableFormat,
                   const qro_write::CellFormat& cellFormat,
                   const std::function<void(qro_write::CellNode&)>& fillCell);
    // After it, the table can be asked where everything stands.
    const TableLayout& LayOut();

    float GetWidthAt100() const;  // in pixels
    float GetHeightAt100() const;
    void Draw(float zoom, PreviewTableRenderer::Content content);

private:
    const std::lock_guard<std::recursive_mutex> sourceLock_;
    WriteDocumentSession session_;
    qro_renderer::Canvas& canvas_;
    const float canvasWidth_;
    const float canvasHeight_;
    qro_write::TableNode* table_ = nullptr;
    TableLayout* layout_ = nullptr;  // the view's
};

}  // namespace qro_write_ctrl
