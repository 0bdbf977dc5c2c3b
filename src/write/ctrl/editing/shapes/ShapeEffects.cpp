/*
 * Writes effects into the formats of one shape, each through a single Modify call that switches
 * the effect on and replaces all the values it takes. Apart from the bevel style the values are
 * passed on unchecked, so callers answer for their range. Bevels differ from the rest: top and
 * bottom share one format, and a change to either also sets up the scene with its camera and
 * light. Clearing a bevel therefore removes both formats.
 */
#include "write/ctrl/editing/shapes/ShapeEffects.h"

#include "base/Saturate.h"
#include "write/ctrl/editing/shapes/HostValues.h"

namespace qro_write_ctrl {

using qro_common::Color;
using qro_common::GlowFormat;
using qro_common::InnerShadowFormat;
using qro_common::OuterShadowFormat;
using qro_common::ReflectionFormat;
using qro_common::Scene3dFormat;
using qro_common::Scene3DValue;
using qro_common::SoftEdgeFormat;
using qro_common::Sp3dFormat;
using qro_common::Sp3DValue;
using qro_drawing::ShapeFormats;

// With angles in 60000ths of a degree, a direction of 45 degrees comes in as 2700000. At 12700 EMU
// to the point, a blur of 4 points is 50800.
void setInnerShadow(const ShapeFormats& shape, const Color& color, int64_t blurRadius,
                    int64_t distance, int direction) {
    shape.Modify<InnerShadowFormat>([&](InnerShadowFormat& shadow) {
        shadow.SetEnabled(true);
        shadow.SetColor(color);
        shadow.SetBlurRadius(blurRadius);
        shadow.SetDistance(distance);
        shadow.SetDirection(direction);
    });
}

// Scales are fractions, so 1 keeps the size of the shape, whereas the skews are angles in the same
// unit as the direction.
void setOuterShadow(const ShapeFormats& shape, const Color& color, int64_t blurRadius,
                    int64_t distance, int direction, const Alignment& alignment, float xScale,
                    float yScale, int xSkew, int ySkew, bool rotateWithShape) {
    shape.Modify<OuterShadowFormat>([&](OuterShadowFormat& shadow) {
        shadow.SetEnabled(true);
        shadow.SetColor(color);
        shadow.SetBlurRadius(blurRadius);
        shadow.SetDistance(distance);
        shadow.SetDirection(direction);
        shadow.SetAlignment(alignment);
        shadow.SetXScale(xScale);
        shadow.SetYScale(yScale);
        shadow.SetXSkew(xSkew);
        shadow.SetYSkew(ySkew);
        shadow.SetRotateWithShape(rotateWithShape);
    });
}

void setGlow(const ShapeFormats& shape, const Color& color, int64_t radius, int height) {
    shape.Modify<GlowFormat>([&](GlowFormat& glow) {
        glow.SetEnabled(true);
        glow.SetColor(color);
        glow.SetRadius(radius);
        glow.SetHeight(height);
    });
}

// The two pairs of alpha and position belong together: 0.5 at 0 and 0 at 1 describe a fade from
// half opaque to nothing over the full length.
void setReflection(const ShapeFormats& shape, int64_t blurRadius, int64_t distance, int direction,
                   const Alignment& alignment, float startAlpha, float startPosition,
                   float endAlpha, float endPosition, int fadeDirection, float xScale, float yScale,
                   int xSkew, int ySkew, bool rotateWithShape) {
    shape.Modify<ReflectionFormat>([&](ReflectionFormat& reflection) {
        reflection.SetEnabled(true);
        reflection.SetBlurRadius(blurRadius);
        reflection.SetDistance(distance);
        reflection.SetDirection(direction);
        reflection.SetAlignment(alignment);
        reflection.SetStartAlpha(startAlpha);
        reflection.SetStartPosition(startPosition);
        reflection.SetEndAlpha(endAlpha);
        reflection.SetEndPosition(endPosition);
        reflection.SetFadeDirection(fadeDirection);
        reflection.SetXScale(xScale);
        reflection.SetYScale(yScale);
        reflection.SetXSkew(xSkew);
        reflection.SetYSkew(ySkew);
        reflection.SetRotateWithShape(rotateWithShape);
    });
}

void setSoftEdge(const ShapeFormats& shape, int64_t radius) {
    shape.Modify<SoftEdgeFormat>([&](SoftEdgeFormat& softEdge) {
        softEdge.SetEnabled(true);
        softEdge.SetRadius(radius);
    });
}

void setBevel(const ShapeFormats& shape, bool top, int style, float width, float height) {
    // BEVEL_NONE has a test of its own beside the range check. Any other number that isn't a style
    // must be stopped before the cast below, and leaves the shape untouched.
    if (style != Sp3DValue::BEVEL_NONE && !isValue(style, Sp3DValue::BEVEL_SOFT_ROUND))
        return;
    // Kept to tell afterwards whether the call made a difference.
    const int before = shape.GetShape().GetSp3dFormatIndex();
    shape.Modify<Sp3dFormat>([&](Sp3dFormat& body) {
        const auto bevel = static_cast<Sp3DValue::BevelStyle>(style);
        if (top) {
            body.SetTopBevelStyle(bevel);
            // Casting a float beyond the range of int is undefined in C++, hence the saturating
            // conversion.
            body.SetTopBevelWidth(qro_base::SaturateToInt(width));
            body.SetTopBevelHeight(qro_base::SaturateToInt(height));
        } else {
            body.SetBottomBevelStyle(bevel);
            body.SetBottomBevelWidth(qro_base::SaturateToInt(width));
            body.SetBottomBevelHeight(qro_base::SaturateToInt(height));
        }
    });
    // The same index means the same format. Stopping here keeps a repeated bevel from resetting
    // the camera and light of the scene.
    if (shape.GetShape().GetSp3dFormatIndex() == before)
        return;
    shape.Modify<Scene3dFormat>([](Scene3dFormat& scene) {
        scene.SetCameraStyle(Scene3DValue::CAMERA_ORTHOGRAPHIC_FRONT);
        scene.SetLightRigStyle(Scene3DValue::LIGHT_RIG_THREE_PT);
        scene.SetLightRigDirectionStyle(Scene3DValue::LIGHT_RIG_DIRECTION_T);
        scene.InitCameraStyleDefaultValue();
    });
}

// Takes away the top and the bottom bevel at once. A shape without a body format keeps its scene,
// since that wasn't set up for a bevel here.
void clearBevel(const ShapeFormats& shape) {
    if (!shape.Get<Sp3dFormat>())
        return;
    shape.Clear<Sp3dFormat>();
    shape.Clear<Scene3dFormat>();
}

}  // namespace qro_write_ctrl
