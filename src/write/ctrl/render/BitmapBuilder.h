#pragma once

#include "ctrl/IBitmapBuilder.h"

namespace qro_drawing_ctrl {
class ShapeLayout;
}

namespace qro_write_ctrl {

class PagedSession;

// Draws the shapes of a document, each alone and with its text. The sessions are those of the word
// processor.
class BitmapBuilder final : public qro_filter::IBitmapBuilder {
public:
    // Null for a shape that can't be laid out, or is too large.
    qro_graphics::Bitmap* CreateBitmap(qro_filter::DocumentSession& session,
                                       qro_drawing::Shape* shape, bool limit) override;
    qro_graphics::Bitmap* CreateBitmap(qro_filter::DocumentSession& session,
                                       qro_drawing::Shape* shape, int storyId, bool limit) override;
    qro_graphics::Bitmap* CreatePrintBitmap(qro_filter::DocumentSession& session,
                                            qro_drawing::Shape* shape, float resolution) override;
    qro_graphics::Rect GetExtentBounds(qro_filter::DocumentSession& session,
                                       qro_drawing::Shape* shape,
                                       qro_write::ShapePosition* position, int storyId) override;
    qro_graphics::Insets GetLayoutExtent(qro_filter::DocumentSession& session,
                                         qro_drawing::Shape* shape, int storyId) override;

private:
    // The view's, which may be made for it. Hold the layout-tree mutex.
    static const qro_drawing_ctrl::ShapeLayout* FindLayout(PagedSession& session,
                                                           qro_drawing::Shape* shape, int storyId);
    // With so many pixels for each that it has on a screen. A layer of an effect gets no more than
    // the limit.
    static qro_graphics::Bitmap* Draw(PagedSession& session,
                                      const qro_drawing_ctrl::ShapeLayout& layout, float factor,
                                      float maxEffectPixels);
};

}  // namespace qro_write_ctrl
