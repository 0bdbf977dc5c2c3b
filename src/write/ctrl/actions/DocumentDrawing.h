#pragma once

#include <functional>

#include "common/graphics/Rect.h"

namespace qro_ctrl {
class ActionContext;
}
namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

class PageFlowLayout;
class WriteDocumentSession;
class WriteRenderContext;

// Draws a part of the view, in pixels. Hold the layout-tree mutex.
void drawDocument(qro_ctrl::ActionContext& context, WriteDocumentSession& session,
                  WriteRenderContext& renderContext, qro_renderer::Canvas& canvas,
                  const qro_graphics::Rect& clip);

// One page, as wide as the width in pixels.
struct PageRequest {
    PageFlowLayout* pages;  // may be null
    int index;
    int mode;
    float width;
    float height;
    // Asked between shapes, on the thread that draws: whether nobody needs the page any more.
    std::function<bool()> isStopped = {};
};

// False for a page that isn't there or is blank. Only reads, and takes no lock of the session:
// several threads may draw at once while one of them, or the one that waits for them, holds the
// layout-tree mutex.
bool drawPage(qro_ctrl::ActionContext& context, WriteDocumentSession& session,
              qro_renderer::Canvas& canvas, const PageRequest& request);

}  // namespace qro_write_ctrl
