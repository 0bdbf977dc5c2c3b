#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "common/graphics/Insets.h"
#include "common/shapes/GradientStop.h"

namespace qro_ctrl {

// The gradients and picture colours that the host's panels offer, by their place in a gallery.
class ShapeUIUtil {
public:
    using GradientStops = std::vector<qro_common::GradientStop>;
    // Both as 0xAARRGGBB.
    using ColorPair = std::pair<uint32_t, uint32_t>;

    // The colours of a gradient; null for an index that the gallery hasn't got.
    static int GetGradientStopsCount();
    static const GradientStops* GetGradientStops(int index);

    // The directions of linear gradients, in 60000ths of a degree; 0 outside the gallery.
    static int GetGradientAngleCount();
    static int GetGradientAngle(int index);

    // The directions of the others, in 1000ths of a percent; no insets outside the gallery.
    struct GradientRects {
        qro_graphics::Insets fillTo;
        qro_graphics::Insets tile;
    };
    static int GetGradientRectsCount();
    static GradientRects GetGradientRects(int index);

    // The gradients of shape styles. Styles without one answer an empty list.
    static int GetGradientAngleForShapeStyle();
    static GradientStops CreateGradientStopsForShapeStyle(int style);

    // What pictures are recoloured with.
    static float GetThresholdDefault() { return 0.5f; }
    static ColorPair GetSepiaColors();
    static int GetDuotoneCount();
    // Outside the gallery, those of the first place.
    static ColorPair GetDuotoneColors(int index);
};

}  // namespace qro_ctrl
