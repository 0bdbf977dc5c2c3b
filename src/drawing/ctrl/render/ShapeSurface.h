#pragma once

#include "common/colors/Color.h"
#include "common/graphics/Rect.h"
#include "common/renderer/RenderingUtils.h"
#include "drawing/ctrl/render/DrawingRenderContext.h"

namespace qro_drawing {
class IDrawingGroupContainer;
}

namespace qro_drawing_ctrl {

// What all that is drawn of shapes has in common: the draw, the document's formats and pictures,
// and the colours of its theme.
struct ShapeSurface {
    const DrawingRenderContext& context;
    const qro_drawing::IDrawingGroupContainer& container;
    const qro_common::ColorScheme* colors;

    float GetPixelsPerTwip() const { return ToPixels({0, 0, 1, 1}).width; }
    qro_graphics::Rect ToPixels(const qro_graphics::Rect& twips) const {
        qro_graphics::Rect pixels;
        qro_renderer::RenderingUtils::CalcPixelScreenRegion(twips, 0, 0, context.zoom, pixels);
        return pixels;
    }
    unsigned int Resolve(const qro_common::Color& color,
                         const qro_common::Color* placeholder) const {
        return color.GetARGB(colors, placeholder).ToArgb32();
    }
};

}  // namespace qro_drawing_ctrl
