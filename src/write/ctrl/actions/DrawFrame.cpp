/*
 * Draws a frame at a zoom and place given by the caller, through the same drawView as Draw. It
 * neither fits the view nor marks it as drawn, and the frame isn't touchable, so table handles are
 * left out.
 */
#include "write/ctrl/actions/DrawFrame.h"

#include <mutex>

#include "base/Saturate.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/actions/Draw.h"

namespace qro_write_ctrl {

bool DrawFrame::Run(const ActionRequest& request, qro_renderer::Canvas& canvas, float zoom,
                    float originX, float originY, float viewWidth, float viewHeight, float x,
                    float y, float width, float height) {
    {
        const std::lock_guard lock(request.session.GetLayoutTreeMutex());
        // Written as a negation so that a zoom that is not a number is refused too.
        if (request.session.GetDocumentView()->GetPageCount() == 0 || !(zoom > 0))
            return false;
        drawView(request, canvas,
                 {zoom,
                  qro_base::SaturateToInt(originX),
                  qro_base::SaturateToInt(originY),
                  viewWidth,
                  viewHeight,
                  {x, y, width, height},
                  false});
    }
    request.Notify(qro_ctrl::EventCode::DRAWING_ENDED);
    return true;
}

}  // namespace qro_write_ctrl
