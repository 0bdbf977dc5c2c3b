/*
 * Binds the action ids for the look of shapes, pictures and water marks to the functions that do
 * the work. Most go through ChangeShapeFormat, which calls a function for the formats of each
 * shape, or through ShapeCommand, which calls one once with the whole edit scope. A few commands
 * are written out here because they need more than the formats of a single shape: text flow must
 * reach all linked boxes, and the aspect ratio is locked on a group rather than on its members.
 */
#include "write/ctrl/editing/shapes/ShapeFormatActions.h"

#include <algorithm>

#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ChangeWaterMark.h"
#include "write/ctrl/editing/shapes/CompressPicture.h"
#include "write/ctrl/editing/shapes/HostValues.h"
#include "write/ctrl/editing/shapes/InsertPictureWaterMark.h"
#include "write/ctrl/editing/shapes/InsertTextWaterMark.h"
#include "write/ctrl/editing/shapes/PictureFormats.h"
#include "write/ctrl/editing/shapes/ShapeEffects.h"
#include "write/ctrl/editing/shapes/ShapeFormatRoad.h"
#include "write/ctrl/editing/shapes/ShapePaint.h"
#include "write/ctrl/editing/shapes/ShapeStyles.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_common::Color;
using qro_drawing::Shape;
using qro_drawing::ShapeFormats;
using qro_drawing::TextFormat;
using qro_drawing::TextValue;

namespace {

// Shapes without a text format are passed over, as are numbers that aren't an anchor. An anchor
// that is already set causes no Modify call.
void setTextAnchor(const ShapeFormats& shape, int anchor) {
    const TextFormat* format = shape.Get<TextFormat>();
    if (!format || !isValue(anchor, TextValue::ANCHOR_DISTRIBUTED))
        return;
    const auto wanted = static_cast<TextValue::AnchorType>(anchor);
    if (format->GetAnchor() != wanted)
        shape.Modify<TextFormat>([&](TextFormat& text) { text.SetAnchor(wanted); });
}

// The shape, or all boxes through which its text flows.
void addLinkedShapes(const qro_write::DrawingGroupContainer& drawings, Range range,
                     std::vector<Range>& shapes) {
    // Reports whether the shape is new to the list. False for a missing shape or one already
    // listed is what ends the walks below, even if the links form a circle. The range is the
    // function's own copy, so every box gets the story and offsets of the shape that was started
    // from, with its own id.
    const auto add = [&](const Shape* shape) {
        if (!shape ||
            std::ranges::find(shapes, shape->GetShapeId(), &Range::shapeId) != shapes.end())
            return false;
        range.shapeId = shape->GetShapeId();
        shapes.push_back(range);
        return true;
    };
    const Shape* first = drawings.FindShape(range.shapeId);
    // When the shape is already listed, an earlier call has walked its chain, so there is nothing
    // left to collect.
    if (!add(first))
        return;
    // The condition adds the next box and the body then steps onto it. For boxes A, B and C linked
    // in this order and a start at B, this adds C, and the walk back adds A, which makes the list
    // B, C, A.
    for (const Shape* shape = first; add(drawings.FindShape(shape->GetNextLinkedTextBox()));)
        shape = drawings.FindShape(shape->GetNextLinkedTextBox());
    for (const Shape* shape = first; add(drawings.FindShape(shape->GetPreviousLinkedTextBox()));)
        shape = drawings.FindShape(shape->GetPreviousLinkedTextBox());
}

// The boxes of a chain show one text, so they are changed together. All of them are collected
// before the first is changed, and a box reached from two selected shapes is listed once.
bool changeTextFlow(EditScope& scope, int flow) {
    if (!isValue(flow, qro_text::TextDirectionValue::TB_LR_V))
        return false;
    const auto& drawings = scope.GetSession().GetDocument()->GetDrawingGroupContainer();
    std::vector<Range> shapes;
    for (const Range& range : getFormattedShapes(scope.GetSession()))
        addLinkedShapes(drawings, range, shapes);
    // Members of a group arrive here one by one, and those without a text format are left alone.
    // The value fits the cast, having been checked above.
    return formatShapes(scope, shapes, [&](const ShapeFormats& shape) {
        if (shape.Get<TextFormat>())
            shape.Modify<TextFormat>(
                [&](TextFormat& text) { text.SetTextFlow(static_cast<uint8_t>(flow)); });
    });
}

// A group is locked as a whole.
bool lockAspectRatio(EditScope& scope, bool lock) {
    // Calls ChangeShape directly because formatShapes would go down into a group and lock its
    // members instead. The results are joined with |=, which doesn't short-circuit, so every shape
    // is handled even after one has changed.
    bool isChanged = false;
    for (const Range& range : getFormattedShapes(scope.GetSession()))
        isChanged |= ChangeShape(
            scope.GetSession(), range, &scope.GetEdit(),
            [&](Shape& shape, qro_write::ShapeNode*) { shape.SetLockAspectRatio(lock); });
    if (isChanged)
        finishFormatting(scope);
    return isChanged;
}

// Hosts may still send it; it never had an effect.
bool changeImageEffect(EditScope& /*scope*/, int /*effect*/, int /*value*/) {
    return false;
}

// The types after the function are the arguments of the action and must match the function's
// parameters that follow the shape or the scope, in the same order. The functions for fills and
// lines work on the formats of one shape.
void registerPaintActions(WriteActionHandler& handler) {
    handler.Register<ChangeShapeFormat<&setFillColor, int>>(ActionId::CHANGE_SHAPE_FILL_COLOR);
    // Only the first number is required. The other five may be absent, and it is up to the
    // function what that means.
    handler
        .Register<ChangeShapeFormat<&setFillGradient, int, std::optional<int>, std::optional<bool>,
                                    std::optional<int>, std::optional<bool>, std::optional<int>>>(
            ActionId::CHANGE_SHAPE_FILL_GRADIENT);
    // A ShapeCommand, as the function takes the edit scope and finds its shapes itself.
    handler.Register<ShapeCommand<&fillWithPicture, const std::string&>>(
        ActionId::CHANGE_SHAPE_FILL_IMAGE);
    handler.Register<ChangeShapeFormat<&clearFill>>(ActionId::CLEAR_SHAPE_FILL);

    handler.Register<ChangeShapeFormat<&setLineColor, int>>(ActionId::CHANGE_SHAPE_LINE_COLOR);
    handler
        .Register<ChangeShapeFormat<&setLineGradient, int, std::optional<int>, std::optional<bool>,
                                    std::optional<int>, std::optional<bool>, std::optional<int>>>(
            ActionId::CHANGE_SHAPE_LINE_GRADIENT);
    handler.Register<ChangeShapeFormat<&setLineWidth, float>>(ActionId::CHANGE_SHAPE_LINE_WIDTH);
    handler.Register<ChangeShapeFormat<&setLineStyle, int, int, int>>(
        ActionId::CHANGE_SHAPE_LINE_STYLE);
    handler.Register<ChangeShapeFormat<&setLineEnds, int, int>>(ActionId::CHANGE_SHAPE_LINE_END);
    handler.Register<ChangeShapeFormat<&setStartArrow, int, int, int>>(
        ActionId::CHANGE_SHAPE_LINE_START_ARROW);
    handler.Register<ChangeShapeFormat<&setEndArrow, int, int, int>>(
        ActionId::CHANGE_SHAPE_LINE_END_ARROW);
    // Takes the values for both ends in one action, six numbers where each single arrow has three,
    // so that both change in one step.
    handler.Register<ChangeShapeFormat<&setArrows, int, int, int, int, int, int>>(
        ActionId::CHANGE_SHAPE_LINE_PAIR_ARROW);
    handler.Register<ChangeShapeFormat<&clearLine>>(ActionId::CLEAR_SHAPE_LINE);
}

// The long argument lists follow the setters in ShapeEffects. Lengths are 64 bits wide there, and
// narrowing them here would cut off large EMU values.
void registerEffectActions(WriteActionHandler& handler) {
    handler.Register<ChangeShapeFormat<&setInnerShadow, const Color&, int64_t, int64_t, int>>(
        ActionId::CHANGE_SHAPE_INNER_SHADOW);
    handler.Register<ChangeShapeFormat<&setOuterShadow, const Color&, int64_t, int64_t, int,
                                       const Alignment&, float, float, int, int, bool>>(
        ActionId::CHANGE_SHAPE_OUTER_SHADOW);
    handler.Register<ChangeShapeFormat<&setGlow, const Color&, int64_t, int>>(
        ActionId::CHANGE_SHAPE_GLOW);
    handler
        .Register<ChangeShapeFormat<&setReflection, int64_t, int64_t, int, const Alignment&, float,
                                    float, float, float, int, float, float, int, int, bool>>(
            ActionId::CHANGE_SHAPE_REFLECTION);
    handler.Register<ChangeShapeFormat<&setSoftEdge, int64_t>>(ActionId::CHANGE_SHAPE_SOFT_EDGE);
    handler.Register<ChangeShapeFormat<&setBevel, bool, int, float, float>>(
        ActionId::CHANGE_SHAPE_BEVEL);

    // Each format type makes clearEffect a function of its own, and with it a separate action
    // class. None of them takes arguments.
    handler.Register<ChangeShapeFormat<&clearEffect<qro_common::InnerShadowFormat>>>(
        ActionId::CLEAR_SHAPE_INNER_SHADOW);
    handler.Register<ChangeShapeFormat<&clearEffect<qro_common::OuterShadowFormat>>>(
        ActionId::CLEAR_SHAPE_OUTER_SHADOW);
    handler.Register<ChangeShapeFormat<&clearEffect<qro_common::GlowFormat>>>(
        ActionId::CLEAR_SHAPE_GLOW);
    handler.Register<ChangeShapeFormat<&clearEffect<qro_common::ReflectionFormat>>>(
        ActionId::CLEAR_SHAPE_REFLECTION);
    handler.Register<ChangeShapeFormat<&clearEffect<qro_common::SoftEdgeFormat>>>(
        ActionId::CLEAR_SHAPE_SOFT_EDGE);
    // Not a clearEffect, because the scene that came with the bevel has to go too.
    handler.Register<ChangeShapeFormat<&clearBevel>>(ActionId::CLEAR_SHAPE_BEVEL);
}

// Commands that take a file, a crop or a style get the scope, while the colour effects run on the
// formats of each shape.
void registerPictureActions(WriteActionHandler& handler) {
    handler.Register<ShapeCommand<&changePicture, const std::string&>>(ActionId::CHANGE_PICTURE);
    handler.Register<ShapeCommand<&cropPictures, float, float, float, float, bool>>(
        ActionId::CHANGE_IMAGE_SOURCE_RECTANGLE);
    handler.Register<ShapeCommand<&changePictureStyle, int>>(ActionId::CHANGE_IMAGE_STYLE);
    // Registered so that the id is still known; the function returns false and changes nothing.
    handler.Register<ShapeCommand<&changeImageEffect, int, int>>(ActionId::CHANGE_IMAGE_EFFECT);
    handler.Register<ChangeShapeFormat<&setGrayscale>>(ActionId::CHANGE_IMAGE_EFFECTS_GRAYSCALE);
    handler.Register<ChangeShapeFormat<&setBiLevel, float>>(
        ActionId::CHANGE_IMAGE_EFFECTS_BI_LEVEL);
    handler.Register<ChangeShapeFormat<&setDuotone, int, int>>(
        ActionId::CHANGE_IMAGE_EFFECTS_DUOTONE);
    handler.Register<ChangeShapeFormat<&setLuminance, float, float>>(
        ActionId::CHANGE_IMAGE_EFFECTS_LUMINANCE);
    handler.Register<ChangeShapeFormat<&clearPictureEffects>>(ActionId::CLEAR_IMAGE_EFFECTS);
    // An action class of its own, registered without a wrapper, like the water marks below.
    handler.Register<CompressPicture>(ActionId::COMPRESS_PICTURE);
}

}  // namespace

// The one entry point: the three groups above come first, then styles, text box settings and water
// marks.
void registerShapeFormatActions(WriteActionHandler& handler) {
    registerPaintActions(handler);
    registerEffectActions(handler);
    registerPictureActions(handler);
    // Shape styles and preset styles are separate actions with separate functions, though both
    // take a single number.
    handler.Register<ChangeShapeFormat<&setShapeStyle, int>>(ActionId::CHANGE_SHAPE_STYLE);
    handler.Register<ChangeShapeFormat<&setPresetStyle, int>>(ActionId::CHANGE_SHAPE_PRESET_STYLE);
    handler.Register<ChangeShapeFormat<&setTextAnchor, int>>(ActionId::CHANGE_TEXT_BOX_V_ALIGN);
    handler.Register<ShapeCommand<&changeTextFlow, int>>(ActionId::CHANGE_TEXT_BOX_TEXT_FLOW);
    handler.Register<ShapeCommand<&lockAspectRatio, bool>>(
        ActionId::CHANGE_SHAPE_LOCK_ASPECT_RATIO);

    handler.Register<InsertTextWaterMark>(ActionId::INSERT_TEXT_WATER_MARK);
    handler.Register<InsertPictureWaterMark>(ActionId::INSERT_PICTURE_WATER_MARK);
    handler.Register<ChangeWaterMark>(ActionId::CHANGE_WATER_MARK);
}

}  // namespace qro_write_ctrl
