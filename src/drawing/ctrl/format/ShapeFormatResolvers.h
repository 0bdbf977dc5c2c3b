/*
 * Turns the stacks of pushed formats into answers, a getter for each property. The macros write a
 * getter that takes its return type from the format's own and hands the matching Has and Get
 * methods to FormatResolver, which walks down from the topmost format or asks that one only.
 * Nothing is cached, so an answer holds for the formats pushed at the time. The macros also open a
 * public section, which the classes without an access label of their own need.
 */
#pragma once

#include <utility>

#include "common/shapes/FillFormat.h"
#include "common/shapes/GlowFormat.h"
#include "common/shapes/InnerShadowFormat.h"
#include "common/shapes/LineFormat.h"
#include "common/shapes/OuterShadowFormat.h"
#include "common/shapes/ReflectionFormat.h"
#include "common/shapes/Scene3dFormat.h"
#include "common/shapes/SoftEdgeFormat.h"
#include "common/shapes/Sp3dFormat.h"
#include "drawing/ctrl/format/FormatResolver.h"
#include "drawing/model/TextFormat.h"

namespace qro_drawing_ctrl {

// What a shape really looks like, a class for each kind of format. Each line has the name of the
// getter, the property of the format that it answers, and what holds when nothing is said.
#define QRO_SHAPE_RESOLVED(Getter, Property, initial)                              \
public:                                                                            \
    auto Getter() const->decltype(std::declval<const Format&>().Get##Property()) { \
        return Resolve(&Format::Has##Property, &Format::Get##Property, initial);   \
    }
// Only the topmost format is asked.
#define QRO_SHAPE_RESOLVED_TOP(Getter, Property, initial)                           \
public:                                                                             \
    auto Getter() const->decltype(std::declval<const Format&>().Get##Property()) {  \
        return ResolveTop(&Format::Has##Property, &Format::Get##Property, initial); \
    }

// GetColor is written out because several properties can answer it, while a macro asks for one.
// The others are resolved separately: FillType may come from the topmost format and ImageId from
// one below.
class FillFormatResolver : public FormatResolver<qro_common::FillFormat> {
public:
    // The fill of a line is black when nothing is said, that of a shape white.
    explicit FillFormatResolver(bool isLineFill) : isLineFill_(isLineFill) {}

    // The first colour of a gradient and the fore colour of a pattern count, too.
    const qro_common::Color& GetColor() const;

    // clang-format off
    QRO_SHAPE_RESOLVED(IsFilled, Filled, true)
    QRO_SHAPE_RESOLVED(GetFillType, FillType, qro_common::FillFormat::SOLID)
    QRO_SHAPE_RESOLVED(GetSecondColor, SecondColor, qro_common::DEFAULT_FILL_SECOND_COLOR)
    QRO_SHAPE_RESOLVED(GetImageId, ImageId, -1)
    QRO_SHAPE_RESOLVED(GetGradientFill, GradientFill, nullptr)
    QRO_SHAPE_RESOLVED(GetPatternFill, PatternFill, nullptr)
    QRO_SHAPE_RESOLVED(GetImageFill, ImageFill, nullptr)
    // clang-format on

private:
    // Only picks the default of GetColor. The other defaults are the same for lines and shapes, so
    // a line that says nothing counts as filled, too.
    bool isLineFill_;
};

// Keeps a second stack, fill_, in step with the lines: entries at the same place come from the
// same LineFormat. A change to one has to be made to the other, or a pop would take off the fills
// of another shape.
class LineFormatResolver : public FormatResolver<qro_common::LineFormat> {
public:
    // Every line brings its fill, which tells its colour and whether it is drawn at all.
    void Append(const qro_common::LineFormat& format) {
        // This Append hides that of the base, which isn't virtual, so it must be called on a
        // LineFormatResolver. Through a FormatResolver reference, a line would leave its fill out,
        // and popping the count would take one fill too many.
        FormatResolver::Append(format);
        // The fill is kept by address, so it has to live as long as its line format does.
        fill_.Append(format.GetFillFormat());
    }
    // The same count fits both stacks, as each line brought one fill: a line from the theme and
    // one of the shape's own give 2 here and 2 in fill_.
    void PushFormatCount(size_t count) override {
        FormatResolver::PushFormatCount(count);
        fill_.PushFormatCount(count);
    }
    void PopFormats() override {
        FormatResolver::PopFormats();
        fill_.PopFormats();
    }
    const FillFormatResolver* GetFillFormatResolver() const { return &fill_; }

    // clang-format off
    QRO_SHAPE_RESOLVED(GetCompoundStyle, CompoundStyle, qro_common::LineValue::COMPOUND_SNG)
    QRO_SHAPE_RESOLVED(GetDashStyle, DashStyle, qro_common::LineValue::DASH_SOLID)
    QRO_SHAPE_RESOLVED(GetWidth, Width, qro_common::DEFAULT_LINE_WIDTH)
    QRO_SHAPE_RESOLVED(GetCapStyle, CapStyle, qro_common::LineValue::CAP_FLAT)
    QRO_SHAPE_RESOLVED(GetMiterLimit, MiterLimit, 524288)
    QRO_SHAPE_RESOLVED(GetJoinStyle, JoinStyle, qro_common::LineValue::JOIN_ROUND)
    QRO_SHAPE_RESOLVED(GetStartArrowHead, StartArrowHead, qro_common::LineValue::ARROW_HEAD_NONE)
    QRO_SHAPE_RESOLVED(GetStartArrowLength, StartArrowLength, qro_common::LineValue::ARROW_LENGTH_MED)
    QRO_SHAPE_RESOLVED(GetStartArrowWidth, StartArrowWidth, qro_common::LineValue::ARROW_WIDTH_MED)
    QRO_SHAPE_RESOLVED(GetEndArrowHead, EndArrowHead, qro_common::LineValue::ARROW_HEAD_NONE)
    QRO_SHAPE_RESOLVED(GetEndArrowLength, EndArrowLength, qro_common::LineValue::ARROW_LENGTH_MED)
    QRO_SHAPE_RESOLVED(GetEndArrowWidth, EndArrowWidth, qro_common::LineValue::ARROW_WIDTH_MED)
    // clang-format on

private:
    FillFormatResolver fill_{true};
};

// Enabled defaults to true, so IsOuterShadowed is true even with no format at all; IsEmpty tells
// that case apart. A shadow that sets only its distance takes its colour from a format below, if
// one sets it.
class OuterShadowFormatResolver : public FormatResolver<qro_common::OuterShadowFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED(IsOuterShadowed, Enabled, true)
    QRO_SHAPE_RESOLVED(GetColor, Color, qro_common::DEFAULT_OUTER_SHADOW_COLOR)
    QRO_SHAPE_RESOLVED(GetBlurRadius, BlurRadius, 0)
    QRO_SHAPE_RESOLVED(GetDirection, Direction, 0)
    QRO_SHAPE_RESOLVED(GetDistance, Distance, 0)
    QRO_SHAPE_RESOLVED(GetAlignment, Alignment, qro_common::RectAlignmentValue::B)
    QRO_SHAPE_RESOLVED(GetXScale, XScale, 1)
    QRO_SHAPE_RESOLVED(GetYScale, YScale, 1)
    QRO_SHAPE_RESOLVED(GetXSkew, XSkew, 0)
    QRO_SHAPE_RESOLVED(GetYSkew, YSkew, 0)
    QRO_SHAPE_RESOLVED(GetRotateWithShape, RotateWithShape, false)
    // clang-format on
};

// Stacked apart from the outer shadow, so switching one off leaves the answers of the other alone.
// With no format, IsInnerShadowed is true as well.
class InnerShadowFormatResolver : public FormatResolver<qro_common::InnerShadowFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED(IsInnerShadowed, Enabled, true)
    QRO_SHAPE_RESOLVED(GetColor, Color, qro_common::DEFAULT_INNER_SHADOW_COLOR)
    QRO_SHAPE_RESOLVED(GetBlurRadius, BlurRadius, 0)
    QRO_SHAPE_RESOLVED(GetDirection, Direction, 0)
    QRO_SHAPE_RESOLVED(GetDistance, Distance, 0)
    // clang-format on
};

// By default the alpha runs from 1 at position 0 to 0 at position 1. Each value is resolved alone:
// if the topmost format sets only EndPosition to 0.5, the alpha still ends at 0 there, unless a
// format below sets EndAlpha.
class ReflectionFormatResolver : public FormatResolver<qro_common::ReflectionFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED(IsRefletioned, Enabled, true)
    QRO_SHAPE_RESOLVED(GetBlurRadius, BlurRadius, 0)
    QRO_SHAPE_RESOLVED(GetDirection, Direction, 0)
    QRO_SHAPE_RESOLVED(GetDistance, Distance, 0)
    QRO_SHAPE_RESOLVED(GetAlignment, Alignment, qro_common::RectAlignmentValue::B)
    QRO_SHAPE_RESOLVED(GetStartAlpha, StartAlpha, 1)
    QRO_SHAPE_RESOLVED(GetStartPosition, StartPosition, 0)
    QRO_SHAPE_RESOLVED(GetEndAlpha, EndAlpha, 0)
    QRO_SHAPE_RESOLVED(GetEndPosition, EndPosition, 1)
    QRO_SHAPE_RESOLVED(GetFadeDirection, FadeDirection, 5400000)
    QRO_SHAPE_RESOLVED(GetXScale, XScale, 1)
    QRO_SHAPE_RESOLVED(GetYScale, YScale, 1)
    QRO_SHAPE_RESOLVED(GetXSkew, XSkew, 0)
    QRO_SHAPE_RESOLVED(GetYSkew, YSkew, 0)
    QRO_SHAPE_RESOLVED(GetRotateWithShape, RotateWithShape, false)
    // clang-format on
};

class GlowFormatResolver : public FormatResolver<qro_common::GlowFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED(IsGlowed, Enabled, true)
    QRO_SHAPE_RESOLVED(GetColor, Color, qro_common::DEFAULT_GLOW_COLOR)
    QRO_SHAPE_RESOLVED(GetRadius, Radius, 0)
    QRO_SHAPE_RESOLVED(GetHeghit, Height, 0)
    // clang-format on
};

class SoftEdgeFormatResolver : public FormatResolver<qro_common::SoftEdgeFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED(IsSoftEdged, Enabled, true)
    QRO_SHAPE_RESOLVED(GetRadius, Radius, 0)
    // clang-format on
};

// A scene is taken whole from the topmost format and never mixed with one below: if that format
// sets only CameraZoom, the light rig answers its defaults, even when a lower format sets
// LightRigStyle.
class Scene3dFormatResolver : public FormatResolver<qro_common::Scene3dFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED_TOP(GetBackdropAnchor, BackdropAnchor, qro_common::DEFAULT_BACKDROP_ANCHOR)
    QRO_SHAPE_RESOLVED_TOP(GetBackdropNormalize, BackdropNormal, qro_common::DEFAULT_BACKDROP_NORMAL)
    QRO_SHAPE_RESOLVED_TOP(GetBackdropUpVector, BackdropUpVector, qro_common::DEFAULT_BACKDROP_UP_VECTOR)
    QRO_SHAPE_RESOLVED_TOP(GetCameraStyle, CameraStyle, 0)
    QRO_SHAPE_RESOLVED_TOP(GetCameraFieldOfView, CameraFieldOfView, 0)
    QRO_SHAPE_RESOLVED_TOP(GetCameraZoom, CameraZoom, 0)
    QRO_SHAPE_RESOLVED_TOP(GetCameraLatitude, CameraLatitude, 0)
    QRO_SHAPE_RESOLVED_TOP(GetCameraLongitude, CameraLongitude, 0)
    QRO_SHAPE_RESOLVED_TOP(GetCameraRevolution, CameraRevolution, 0)
    QRO_SHAPE_RESOLVED_TOP(GetLightRigStyle, LightRigStyle, qro_common::Scene3DValue::LIGHT_RIG_BALANCED)
    QRO_SHAPE_RESOLVED_TOP(GetLightRigDirectionStyle, LightRigDirectionStyle,
                     qro_common::Scene3DValue::LIGHT_RIG_DIRECTION_B)
    QRO_SHAPE_RESOLVED_TOP(GetLightRigLatitude, LightRigLatitude, 0)
    QRO_SHAPE_RESOLVED_TOP(GetLightRigLongitude, LightRigLongitude, 0)
    QRO_SHAPE_RESOLVED_TOP(GetLightRigRevolution, LightRigRevolution, 0)
    // clang-format on
};

// Material, extrusion height and extrusion colour come from the topmost format only, the rest from
// the highest one that sets them. If the top one sets just a material, and the one below an
// extrusion height of 5 and a top bevel width of 3, the answers are -1 and 3.
class Sp3dFormatResolver : public FormatResolver<qro_common::Sp3dFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED_TOP(GetMaterialStyle, MaterialStyle, qro_common::Sp3DValue::MATERIAL_NONE)
    QRO_SHAPE_RESOLVED_TOP(GetExtrusionHeight, ExtrusionHeight, -1)
    QRO_SHAPE_RESOLVED(GetContourWidth, ContourWidth, -1)
    QRO_SHAPE_RESOLVED(GetShapeDepth, ShapeDepth, -1)
    QRO_SHAPE_RESOLVED_TOP(GetExtrusionColor, ExtrusionColor, qro_common::DEFAULT_EXTRUSION_COLOR)
    QRO_SHAPE_RESOLVED(GetContourColor, ContourColor, qro_common::DEFAULT_CONTOUR_COLOR)
    QRO_SHAPE_RESOLVED(GetBottomBevelStyle, BottomBevelStyle, qro_common::Sp3DValue::BEVEL_NONE)
    QRO_SHAPE_RESOLVED(GetBottomBevelHeight, BottomBevelHeight, 0)
    QRO_SHAPE_RESOLVED(GetBottomBevelWidth, BottomBevelWidth, 0)
    QRO_SHAPE_RESOLVED(GetTopBevelStyle, TopBevelStyle, qro_common::Sp3DValue::BEVEL_NONE)
    QRO_SHAPE_RESOLVED(GetTopBevelHeight, TopBevelHeight, 0)
    QRO_SHAPE_RESOLVED(GetTopBevelWidth, TopBevelWidth, 0)
    // clang-format on
};

// An id is -1 when no format sets one. These getters walk down the stack, so a shape without a
// TextId answers that of a shape pushed before it, if there is one.
class TextFormatResolver : public FormatResolver<qro_drawing::TextFormat> {
    // clang-format off
    QRO_SHAPE_RESOLVED(GetID, TextId, -1)
    QRO_SHAPE_RESOLVED(GetAnchorType, Anchor, qro_drawing::TextValue::ANCHOR_TOP)
    QRO_SHAPE_RESOLVED(GetNextLinkedShapeID, NextTextBox, -1)
    QRO_SHAPE_RESOLVED(GetDirection, TextDirection, 0)
    QRO_SHAPE_RESOLVED(GetWrapMode, WrapMode, qro_drawing::TextValue::WRAP_SQUARE)
    QRO_SHAPE_RESOLVED(IsAutoFit, FitShapeToText, false)
    QRO_SHAPE_RESOLVED(GetFontRotation, TextRotation, 0)
    QRO_SHAPE_RESOLVED(IsAutoTextMagin, DiagramText, false)
    QRO_SHAPE_RESOLVED(IsUpright, Upright, true)
    // clang-format on
};

#undef QRO_SHAPE_RESOLVED
#undef QRO_SHAPE_RESOLVED_TOP

}  // namespace qro_drawing_ctrl
