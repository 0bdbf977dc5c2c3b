#include "write/ctrl/actions/DocumentDrawing.h"

#include <mutex>

#include "ctrl/actions/ActionContext.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteRenderer.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

namespace {

// Lends the renderer what it draws, for as long as it draws.
class RendererLoan {
public:
    RendererLoan(WriteRenderer& renderer, WriteDocumentSession& session,
                 WriteRenderContext& renderContext)
        : renderer_(renderer) {
        renderer_.SetDocument(session.GetDocument());
        renderer_.SetRenderContext(&renderContext);
    }
    RendererLoan(const RendererLoan&) = delete;
    RendererLoan& operator=(const RendererLoan&) = delete;
    ~RendererLoan() {
        renderer_.SetDocument(nullptr);
        renderer_.SetRenderContext(nullptr);
    }

private:
    WriteRenderer& renderer_;
};

}  // namespace

void fillRenderContext(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                       WriteRenderContext& renderContext) {
    WriteDocumentView& view = *session.GetDocumentView();
    renderContext.pageFlowLayout = view.GetPageFlowLayout();
    renderContext.backgroundColor = view.GetDocumentViewBgColor();
    renderContext.fontSizeStorage = &view.GetFontSizeStorage();
    renderContext.runFontsSizeStorage = &view.GetRunFontsSizeStorage();
    renderContext.viewShapeLayouts = &view.GetShapeLayouts();
    renderContext.drawingCacheManager = &view.GetDrawingCacheManager();
    renderContext.tabsCacheManager = &view.GetTabsCacheManager();
    renderContext.session = &session;
    renderContext.listeners = &listeners;
}

void drawDocument(qro_ctrl::ActionContext& context, WriteDocumentSession& session,
                  WriteRenderContext& renderContext, qro_renderer::Canvas& canvas,
                  const qro_graphics::Rect& clip) {
    // All documents share the renderer.
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    auto& renderer = static_cast<WriteRenderer&>(*context.GetDocumentRenderer());
    const RendererLoan loan(renderer, session, renderContext);
    renderer.Draw(canvas, clip.x, clip.y, clip.width, clip.height);
}

}  // namespace qro_write_ctrl
