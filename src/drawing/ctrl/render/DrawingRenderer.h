#pragma once

#include <deque>
#include <vector>

#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/render/EffectDrawing.h"
#include "drawing/ctrl/render/FillDrawing.h"
#include "drawing/ctrl/render/PictureDrawing.h"
#include "drawing/ctrl/render/PictureFillDrawing.h"
#include "drawing/ctrl/render/PictureLoader.h"
#include "drawing/ctrl/render/ShapeSurface.h"

namespace qro_graphics {
struct Point;
}

namespace qro_drawing_ctrl {

class AutoShapeLayout;
class GroupShapeLayout;
class ShapeTextBoxRenderer;

// Draws shapes that have been laid out.
class DrawingRenderer : private PlainShapeDrawing {
public:
    // Both must outlive the renderer.
    DrawingRenderer(DrawingRenderContext& context,
                    const qro_drawing::IDrawingGroupContainer& container);
    DrawingRenderer(const DrawingRenderer&) = delete;
    DrawingRenderer& operator=(const DrawingRenderer&) = delete;
    ~DrawingRenderer() override;

    // The canvas has been moved to the corner of all that the shape draws. The bounds tell that
    // place, in pixels, and the size; a position replaces the place where it is tested whether the
    // shape can be seen. Without a canvas only the view's cache is filled.
    void DrawShape(qro_renderer::Canvas* canvas, const ShapeLayout& layout,
                   const qro_graphics::Rect& bounds, const qro_graphics::Point* position);

    // What has to be decoded before a shape is drawn into the cache. Then that is soon done.
    std::vector<PictureLoader::Decoding<void>> PreparePictures(const ShapeLayout& layout);

    // Draws the text of shapes. Null to draw them without.
    void SetTextBoxRenderer(ShapeTextBoxRenderer* renderer) { textBoxRenderer_ = renderer; }
    // The colours that the text of shapes is drawn on.
    void SetBackgroundColorStack(std::deque<qro_common::Color>* colors) {
        backgroundColorStack_ = colors;
    }

private:
    void DrawUpright(qro_renderer::Canvas& canvas, const ShapeLayout& layout) override;
    void DrawInPlace(qro_renderer::Canvas& canvas, const ShapeLayout& layout) override;
    void DrawText(qro_renderer::Canvas& canvas, const ShapeLayout& layout) override;

    void FillCache(const AutoShapeLayout& layout);
    std::vector<PictureLoader::Decoding<void>> PrepareOwnPictures(
        const AutoShapeLayout& layout) const;
    bool IsVisible(const qro_graphics::Rect& bounds, const qro_graphics::Point* position) const;
    // The user edits its text, so it stands upright.
    bool IsActive(const ShapeLayout& layout) const;
    void DrawGroupShape(qro_renderer::Canvas* canvas, const GroupShapeLayout& group);
    // Fill, picture and line.
    void DrawAutoShape(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout);
    // What stands in for a picture, and for one that the document lacks with a cross.
    void DrawRegion(qro_renderer::Canvas& canvas, const ShapeLayout& layout, bool cross) const;
    // Moves the canvas to the corner of the shape's frame.
    void MoveToFrame(qro_renderer::Canvas& canvas, const ShapeLayout& layout) const;

    DrawingRenderContext& context_;
    FormatResolveHandler formats_;
    const ShapeSurface surface_;
    const PictureLoader loader_{surface_};
    const PictureDrawing pictures_{surface_, loader_};
    const PictureFillDrawing pictureFills_{surface_, loader_};
    const FillDrawing fills_{surface_, pictureFills_};
    EffectDrawing effects_;
    ShapeTextBoxRenderer* textBoxRenderer_ = nullptr;
    std::deque<qro_common::Color>* backgroundColorStack_ = nullptr;
};

}  // namespace qro_drawing_ctrl
