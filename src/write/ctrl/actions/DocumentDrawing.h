#pragma once

#include "common/graphics/Rect.h"
#include "ctrl/actions/IActionListener.h"

namespace qro_ctrl {
class ActionContext;
}
namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

class WriteDocumentSession;
class WriteRenderContext;

// Sets what all draws of a session have in common: its pages, its caches and its colours.
void fillRenderContext(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                       WriteRenderContext& renderContext);

// Draws a part of the view, in pixels, with the module's renderer. Hold the layout-tree mutex.
void drawDocument(qro_ctrl::ActionContext& context, WriteDocumentSession& session,
                  WriteRenderContext& renderContext, qro_renderer::Canvas& canvas,
                  const qro_graphics::Rect& clip);

}  // namespace qro_write_ctrl
