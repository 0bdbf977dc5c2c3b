/*
 * Makes a picture frame shape for a picture in memory. The picture goes into the image store, the
 * index from there into an image format, and the index of the registered format into the shape.
 */
#include "write/ctrl/editing/shapes/PictureShape.h"

#include <utility>

#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

std::unique_ptr<qro_drawing::Shape> createPictureShape(WriteDocumentSession& session,
                                                       std::unique_ptr<qro_drawing::Image> picture,
                                                       int width, int height) {
    auto& drawings = session.GetDocument()->GetDrawingGroupContainer();
    qro_drawing::ImageFormat format;
    format.SetImageIndex(drawings.GetImageManager().AddImage(std::move(picture)));
    // The shape comes from the drawing container that belongs to the selection, while images and
    // formats are shared by the whole document.
    auto* drawing = GetDrawingContainer(*session.GetDocument(), session.GetSelection());
    std::unique_ptr<qro_drawing::Shape> shape(
        drawing->Create(qro_drawing::ShapeValue::PICTURE_FRAME, true, false));
    shape->SetSize(static_cast<float>(width), static_cast<float>(height));
    shape->SetImageFormatIndex(drawings.GetFormatManager().GetImageFormats().Register(format));
    // The caller owns the shape, which still has to be inserted.
    return shape;
}

}  // namespace qro_write_ctrl
