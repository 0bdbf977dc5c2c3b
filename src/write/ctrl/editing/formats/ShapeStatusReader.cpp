/*
 * Sums up the formats of several shapes in one status, where a field keeps its value as long as
 * the shapes agree on it. Add pushes a shape on the resolver, goes through the children of a
 * group, reads the resolved formats into a status of its own and merges that into the common one.
 * The Read methods fill in the details of a fill, line or effect only if the shape has it, so the
 * rest stay at their defaults. Shapes have to be added one after the other, since the first sets
 * what the later ones are compared with.
 */
#include "write/ctrl/editing/formats/ShapeStatusReader.h"

#include "common/colors/ThemeManager.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/formats/StatusFields.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_common::Color;
using qro_drawing::Shape;

namespace {

using Status = ShapeFormatStatus;

// What a shape says nothing about, as it lacks the effect, leaves the field alone.
constexpr std::tuple FIELDS{
    &Status::fillColor,
    &Status::lineColor,
    &Status::lineWidth,
    &Status::lineStyle,
    &Status::lineHeadEnd,
    &Status::lineTailEnd,
    &Status::isFilled,
    &Status::fillType,
    &Status::isLineDrawn,
    &Status::lineCap,
    &Status::lineJoin,
    &Status::lineStartArrowLength,
    &Status::lineStartArrowWidth,
    &Status::lineEndArrowLength,
    &Status::lineEndArrowWidth,
    &Status::shadow,
    &Status::shadowColor,
    &Status::shadowBlurRadius,
    &Status::shadowDirection,
    &Status::shadowDistance,
    &Status::shadowYScale,
    &Status::shadowXSkew,
    &Status::shadowAlignment,
    &Status::shadowRotateWithShape,
    &Status::isReflected,
    &Status::reflectionEndAlpha,
    &Status::reflectionEndPosition,
    &Status::reflectionDistance,
    &Status::isGlowing,
    &Status::glowColor,
    &Status::glowRadius,
    &Status::hasSoftEdge,
    &Status::softEdgeRadius,
    &Status::anchorType,
};
// Kept apart from FIELDS because a filled shape without a gradient also counts in the comparison.
constexpr std::tuple GRADIENT_FIELDS{&Status::gradientType, &Status::gradientAngle};

// The first argument holds the result so far. One shape with image data is enough to set that
// flag, whereas the other fields lose a value that differs.
void merge(Status& all, const Status& one) {
    if (all.type != one.type)
        all.type = FormatStatusValue::MIXED;
    all.hasImageData |= one.hasImageData;
    ForgetDifferentKnownFields(all, one, FIELDS);
    // An unfilled shape has no say about the gradient. A solid one does: beside a gradient at 90
    // degrees its default angle is compared too, so the angle does not pass for that of both.
    if (one.isFilled == 1)
        ForgetDifferentFields(all, one, GRADIENT_FIELDS);
}

}  // namespace

// Members are initialised in the order of their declaration, so formats_ has to be declared before
// resolver_, which is built from it.
ShapeStatusReader::ShapeStatusReader(const qro_write::Document& document)
    : formats_(document.GetDrawingGroupContainer().GetFormatManager()),
      colors_(document.GetThemeManager().GetColorScheme()),
      resolver_(formats_, document.GetThemeManager()) {}

// Anything but an AutoShape, a group among them, counts as CUSTOM.
void ShapeStatusReader::Add(const Shape& shape) {
    const qro_drawing::AutoShape* simple = shape.AsAutoShape();
    Add(shape, simple ? simple->GetShapeType() : qro_drawing::ShapeValue::CUSTOM);
}

// Children take over the type of the outermost group, so a group of a rectangle and an ellipse
// stays CUSTOM and does not turn to MIXED.
void ShapeStatusReader::Add(const Shape& shape, int type) {
    // Remains in place during the recursion, so children are read with their group still on the
    // resolver.
    const qro_drawing_ctrl::FormatResolveHandler::ShapeScope pushed(resolver_, shape);
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        // The children come before the group itself, so the first shape inside a group may be the
        // one that starts the status.
        for (int index = 0; index < group->GetChildCount(); ++index)
            Add(*group->GetChild(index), type);
    }
    Status one = Read(shape);
    one.type = type;
    if (!started_) {
        // The first status is copied whole; merging it into an empty one would compare it with
        // defaults that no shape has.
        status_ = one;
        started_ = true;
        return;
    }
    // The first shape says of each effect whether it has it; the others only when they do.
    for (int Status::*effect :
         {&Status::shadow, &Status::isReflected, &Status::isGlowing, &Status::hasSoftEdge}) {
        // MIXED stands for no answer here, so a second shape without a glow does not disturb the
        // glow of the first. Fill and line are not in this list: a filled and an unfilled shape do
        // differ.
        if (one.*effect == 0)
            one.*effect = FormatStatusValue::MIXED;
    }
    merge(status_, one);
}

ShapeFormatStatus ShapeStatusReader::Read(const Shape& shape) const {
    Status status;
    // A shape may have an image format that refers to no image, so both indexes are tested.
    status.hasImageData =
        shape.GetImageFormatIndex() >= 0 &&
        formats_.GetImageFormats().Get(shape.GetImageFormatIndex())->GetImageIndex() >= 0;
    ReadFill(shape, status);
    ReadLine(shape, status);
    ReadShadow(status);
    ReadSoftEffects(status);
    // Without text properties the anchor keeps its default and is not compared as if the shape had
    // chosen one.
    if (!resolver_.GetText().IsEmpty())
        status.anchorType = resolver_.GetText().GetAnchorType();
    return status;
}

void ShapeStatusReader::ReadFill(const Shape& shape, Status& status) const {
    const auto& fill = resolver_.GetFill();
    // Set before the early return, so an unfilled shape still reports 0 while its colour and type
    // stay at their defaults.
    status.isFilled = !fill.IsEmpty() && fill.IsFilled();
    if (!status.isFilled)
        return;
    const auto* style = shape.GetShapeStyle();
    // A colour may refer to the one that the shape's style gives for fills. Without a style there
    // is none to put in its place.
    status.fillColor = GetColor(fill.GetColor(), style ? &style->GetFillReferenceColor() : nullptr);
    status.fillType = fill.GetFillType();
    const qro_common::GradientFill* gradient = fill.GetGradientFill();
    // The type alone does not suffice, as the gradient itself can be absent.
    if (status.fillType == qro_common::FillFormat::GRADIENT && gradient) {
        status.gradientType = gradient->GetGradientType();
        status.gradientAngle = gradient->GetAngle();
    }
}

void ShapeStatusReader::ReadLine(const Shape& shape, Status& status) const {
    const auto& line = resolver_.GetLine();
    // The colour of a line, and whether it is drawn, come from a fill format of its own.
    const auto& fill = *line.GetFillFormatResolver();
    status.isLineDrawn = !line.IsEmpty() && fill.IsFilled();
    if (!status.isLineDrawn)
        return;
    const auto* style = shape.GetShapeStyle();
    // Takes the reference colour for lines, not the one for fills that ReadFill uses.
    status.lineColor = GetColor(fill.GetColor(), style ? &style->GetLineReferenceColor() : nullptr);
    status.lineStyle = line.GetDashStyle();
    status.lineWidth = static_cast<float>(line.GetWidth());
    status.lineHeadEnd = line.GetStartArrowHead();
    status.lineTailEnd = line.GetEndArrowHead();
    status.lineCap = line.GetCapStyle();
    status.lineJoin = line.GetJoinStyle();
    status.lineStartArrowLength = line.GetStartArrowLength();
    status.lineStartArrowWidth = line.GetStartArrowWidth();
    status.lineEndArrowLength = line.GetEndArrowLength();
    status.lineEndArrowWidth = line.GetEndArrowWidth();
}

// Of two shadows, the outer one is shown.
void ShapeStatusReader::ReadShadow(Status& status) const {
    status.shadow = Status::NO_SHADOW;
    // Reads what both kinds of shadow have in common. It is generic because their resolvers are of
    // different types.
    const auto read = [&](const auto& shadow, Status::Shadow kind) {
        status.shadow = kind;
        status.shadowColor = GetColor(shadow.GetColor(), nullptr);
        status.shadowBlurRadius = static_cast<int64_t>(shadow.GetBlurRadius());
        status.shadowDirection = shadow.GetDirection();
        status.shadowDistance = static_cast<int64_t>(shadow.GetDistance());
    };
    const auto& outer = resolver_.GetOuterShadow();
    const auto& inner = resolver_.GetInnerShadow();
    if (!outer.IsEmpty() && outer.IsOuterShadowed()) {
        read(outer, Status::OUTER_SHADOW);
        // An inner shadow has no counterpart to these four, so they stay at their defaults for it.
        status.shadowYScale = outer.GetYScale();
        status.shadowXSkew = outer.GetXSkew();
        status.shadowAlignment = outer.GetAlignment();
        status.shadowRotateWithShape = outer.GetRotateWithShape();
    } else if (!inner.IsEmpty() && inner.IsInnerShadowed()) {
        read(inner, Status::INNER_SHADOW);
    }
}

// The three effects are independent of each other, and a shape can have them all. Their measures
// are read only when the effect is there, so a leftover radius or distance does not reach the
// status.
void ShapeStatusReader::ReadSoftEffects(Status& status) const {
    const auto& reflection = resolver_.GetReflection();
    status.isReflected = !reflection.IsEmpty() && reflection.IsRefletioned();
    if (status.isReflected) {
        status.reflectionDistance = static_cast<int64_t>(reflection.GetDistance());
        status.reflectionEndPosition = reflection.GetEndPosition();
        status.reflectionEndAlpha = reflection.GetEndAlpha();
    }
    const auto& glow = resolver_.GetGlow();
    status.isGlowing = !glow.IsEmpty() && glow.IsGlowed();
    if (status.isGlowing) {
        status.glowColor = GetColor(glow.GetColor(), nullptr);
        status.glowRadius = static_cast<int64_t>(glow.GetRadius());
    }
    const auto& softEdge = resolver_.GetSoftEdge();
    status.hasSoftEdge = !softEdge.IsEmpty() && softEdge.IsSoftEdged();
    if (status.hasSoftEdge)
        status.softEdgeRadius = static_cast<int64_t>(softEdge.GetRadius());
}

// Resolves a colour against the scheme of the document's theme and packs it with its alpha into
// one int. The placeholder is the style's colour, or null where there is none, as for shadows and
// glows.
int ShapeStatusReader::GetColor(const Color& color, const Color* placeholder) const {
    return static_cast<int>(color.GetARGB(colors_, placeholder).Pack());
}

}  // namespace qro_write_ctrl
