/*
 * Supplies the Android grips for table handles. The factory's Create builds a renderer bound to
 * one document view and one handler manager, and DrawHandlers paints onto the canvas it is given.
 */
#pragma once

#include "common/graphics/Rect.h"
#include "write/ctrl/render/TableHandlerRenderer.h"

namespace qro_ni {

// Round grips. What is being dragged shows how far it goes.
class WriteAndroidTableHandlerRenderer final : public qro_write_ctrl::TableHandlerRenderer {
public:
    WriteAndroidTableHandlerRenderer(const qro_write_ctrl::WriteDocumentView& view,
                                     const qro_write_ctrl::TableHandlerManager& manager)
        : view_(view), manager_(manager) {}

    void DrawHandlers(qro_renderer::Canvas& canvas) override;

private:
    // Both references are borrowed, so the view and the manager must outlive the renderer.
    const qro_write_ctrl::WriteDocumentView& view_;
    const qro_write_ctrl::TableHandlerManager& manager_;
};

class WriteAndroidTableHandlerRendererFactory final
    : public qro_write_ctrl::TableHandlerRendererFactory {
public:
    std::unique_ptr<qro_write_ctrl::TableHandlerRenderer> Create(
        const qro_write_ctrl::WriteDocumentView& view,
        const qro_write_ctrl::TableHandlerManager& manager) override {
        // The caller owns the result; each call makes a new renderer.
        return std::make_unique<WriteAndroidTableHandlerRenderer>(view, manager);
    }
};

}  // namespace qro_ni
