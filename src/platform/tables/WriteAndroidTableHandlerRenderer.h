#pragma once

#include "common/graphics/Rect.h"
#include "write/ctrl/render/TableHandlerRenderer.h"
#include "write/ctrl/session/TableHandler.h"

namespace qro_ni {

// Round grips. What is being dragged shows how far it goes.
class WriteAndroidTableHandlerRenderer final : public qro_write_ctrl::TableHandlerRenderer {
public:
    explicit WriteAndroidTableHandlerRenderer(qro_write_ctrl::WriteDocumentSession& session)
        : session_(session) {}

    void DrawHandlers(qro_renderer::Canvas& canvas) override;

private:
    qro_write_ctrl::WriteDocumentSession& session_;
};

class WriteAndroidTableHandlerRendererFactory final
    : public qro_write_ctrl::TableHandlerRendererFactory {
public:
    std::unique_ptr<qro_write_ctrl::TableHandlerRenderer> Create(
        qro_write_ctrl::WriteDocumentSession& session) override {
        return std::make_unique<WriteAndroidTableHandlerRenderer>(session);
    }
};

}  // namespace qro_ni
