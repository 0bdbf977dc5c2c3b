/*
 * Turns the bounds of a grip from twips of the page flow into pixels of the view.
 */
#include "write/ctrl/render/TableHandlerManager.h"

#include "write/ctrl/layout/WriteDocumentView.h"

namespace qro_write_ctrl {

qro_graphics::Rect toScreen(const WriteDocumentView& view, const TableHandler& handler) {
    qro_graphics::Rect place = view.ToScreen(handler.bounds);
    // Only the size is freed from the zoom, the corner stays where the view puts it: at zoom 2, a
    // width of 40 becomes 20.
    if (handler.screenFixed) {
        place.width /= view.GetZoom();
        place.height /= view.GetZoom();
    }
    return place;
}

}  // namespace qro_write_ctrl
