#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/Insets.h"
#include "common/graphics/Rect.h"

namespace qro_drawing {
class Shape;
}
namespace qro_graphics {
class Bitmap;
}
namespace qro_write {
class ShapePosition;
}

namespace qro_filter {

class DocumentSession;

// Draws single shapes for the file formats that store a picture of them. Lengths are twips; a
// negative story id means the main story.
class IBitmapBuilder : public qro_base::NonCopyable {
public:
    // A new bitmap that the caller owns. `limit` scales large shapes down.
    virtual qro_graphics::Bitmap* CreateBitmap(DocumentSession& session, qro_drawing::Shape* shape,
                                               bool limit) = 0;
    virtual qro_graphics::Bitmap* CreateBitmap(DocumentSession& session, qro_drawing::Shape* shape,
                                               int storyId, bool limit) = 0;
    // The same for files that are printed, with so many pixels an inch or as many as there is room
    // for.
    virtual qro_graphics::Bitmap* CreatePrintBitmap(DocumentSession& session,
                                                    qro_drawing::Shape* shape,
                                                    float /*resolution*/) {
        return CreateBitmap(session, shape, false);
    }
    // The shape with its effects, placed at the position where there is one.
    virtual qro_graphics::Rect GetExtentBounds(DocumentSession& session, qro_drawing::Shape* shape,
                                               qro_write::ShapePosition* position, int storyId) = 0;
    // The room that the effects take around the shape.
    virtual qro_graphics::Insets GetLayoutExtent(DocumentSession& session,
                                                 qro_drawing::Shape* shape, int storyId) = 0;
};

}  // namespace qro_filter
