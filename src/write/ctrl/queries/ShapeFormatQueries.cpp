/*
 * Reads fill, line, picture and bevel formats of shapes for the host's panels, and draws previews
 * of gradients. Questions about one shape go through getFormat, which finds the shape by its id
 * and gives null when shape or format is absent. Most questions about the selection run such a
 * reader over the selected shapes with findCommon, which keeps a value only if it is the same for
 * all; brightness and contrast have a more lenient rule in findCommonLight. Places in a gallery
 * are found by comparing the shape's values with each entry, so a value that equals no entry has
 * no place.
 */
#include "write/ctrl/queries/ShapeFormatQueries.h"

#include <memory>
#include <utility>
#include <vector>

#include "common/colors/ThemeManager.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathUtil.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "ctrl/shapes/ShapeEffectUtil.h"
#include "ctrl/shapes/ShapeUIUtil.h"
#include "drawing/ctrl/render/GradientDrawing.h"
#include "drawing/model/ShapeFormats.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::GradientFillValue;
using qro_common::LineFormat;
using qro_common::Sp3dFormat;
using qro_ctrl::ShapeUIUtil;
using qro_drawing::ImageFormat;
using qro_drawing::Shape;

namespace {

template <typename Format>
const Format* getFormat(WriteDocumentSession& session, int shapeId) {
    const auto& drawings = session.GetDocument()->GetDrawingGroupContainer();
    Shape* shape = drawings.FindShape(shapeId);
    return shape ? qro_drawing::ShapeFormats(*shape, drawings.GetFormatManager()).Get<Format>()
                 : nullptr;
}

// The fill of a line is nested in its line format. A line without that format gives null, and
// never falls back to the fill of the shape.
const FillFormat* getFill(WriteDocumentSession& session, int shapeId, bool line) {
    if (!line)
        return getFormat<FillFormat>(session, shapeId);
    const LineFormat* format = getFormat<LineFormat>(session, shapeId);
    return format ? &format->GetFillFormat() : nullptr;
}

const GradientFill* getGradient(WriteDocumentSession& session, int shapeId, bool line) {
    const FillFormat* fill = getFill(session, shapeId, line);
    // The type of the fill decides: unless it is GRADIENT the answer is null, whatever the fill
    // holds besides.
    return fill && fill->GetFillType() == FillFormat::GRADIENT ? fill->GetGradientFill() : nullptr;
}

// In the order of the text.
std::vector<int> getSelectedShapes(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    // Only ranges in the story of the focus range are taken. Any selection other than shapes gives
    // an empty list, which the questions below turn into nothing or false.
    const WriteSelection::Ranges* ranges = focus && selection.GetType() == WriteSelection::SHAPES
                                               ? selection.GetRanges(focus->storyId)
                                               : nullptr;
    std::vector<int> shapes;
    if (ranges) {
        for (const auto& range : *ranges)
            shapes.push_back(range->shapeId);
    }
    return shapes;
}

// The reader must return a std::optional whose values can be compared. Readings of 2, 2 give 2; 2,
// 3 give nothing, and so do 2 and an empty one. Without selected shapes the result stays empty
// too. The read(0) in decltype only names the type and is never run.
template <typename Read>
auto findCommon(WriteDocumentSession& session, const Read& read) -> decltype(read(0)) {
    decltype(read(0)) common;
    for (const int shapeId : getSelectedShapes(session)) {
        const auto value = read(shapeId);
        if (!value || (common && *common != *value))
            return std::nullopt;
        common = value;
    }
    return common;
}

std::optional<ImageFormat::EffectKind> getEffect(WriteDocumentSession& session, int shapeId) {
    const ImageFormat* picture = getFormat<ImageFormat>(session, shapeId);
    return picture ? std::optional(picture->GetEffectKind()) : std::nullopt;
}

std::optional<ShapeUIUtil::ColorPair> getDuotone(WriteDocumentSession& session, int shapeId) {
    const ImageFormat* picture = getFormat<ImageFormat>(session, shapeId);
    // At least two colours are required because the places 0 and 1 are read below.
    if (!picture || picture->GetEffectKind() != ImageFormat::DUOTONE ||
        picture->GetDuotoneColors().size() < 2)
        return std::nullopt;
    // The colours are turned into plain ARGB numbers, so that pairs can be compared with each
    // other and with the gallery's.
    const auto resolve = [&](int index) {
        return picture->GetDuotoneColors()[index].GetARGB(nullptr, nullptr).ToArgb32();
    };
    return std::pair(resolve(0), resolve(1));
}

std::optional<float> getBrightness(const ImageFormat& picture) {
    // The luminance value goes before the plain one, even when it is 0. getContrast keeps the same
    // order.
    if (picture.HasLuminanceBrightness())
        return picture.GetLuminanceBrightness();
    return picture.HasBrightness() ? std::optional(picture.GetBrightness()) : std::nullopt;
}

std::optional<float> getContrast(const ImageFormat& picture) {
    if (picture.HasLuminanceContrast())
        return picture.GetLuminanceContrast();
    return picture.HasContrast() ? std::optional(picture.GetContrast()) : std::nullopt;
}

// The first picture counts as 0 when it says nothing; later ones are left out then.
std::optional<float> findCommonLight(WriteDocumentSession& session,
                                     std::optional<float> (*read)(const ImageFormat&)) {
    std::optional<float> common;
    for (const int shapeId : getSelectedShapes(session)) {
        const ImageFormat* picture = getFormat<ImageFormat>(session, shapeId);
        if (!picture)
            return std::nullopt;
        const std::optional<float> value = read(*picture);
        // Readings of 0.3, none and 0.3 give 0.3, as the gap is passed over. None and then 0.3
        // give nothing, because the first has already counted as 0. A shape that isn't a picture
        // ends the search at once.
        if (!common)
            common = value.value_or(0);
        else if (value && value != common)
            return std::nullopt;
    }
    return common;
}

// The same direction picks from two galleries: an angle for linear gradients, a pair of rectangles
// for the others. SHAPE gradients stay as they are. The direction isn't checked against the size
// of the gallery here.
void turn(GradientFill& gradient, int direction) {
    if (gradient.GetGradientType() == GradientFillValue::LINEAR) {
        gradient.SetAngle(ShapeUIUtil::GetGradientAngle(direction));
    } else if (gradient.GetGradientType() != GradientFillValue::SHAPE) {
        const ShapeUIUtil::GradientRects rects = ShapeUIUtil::GetGradientRects(direction);
        gradient.SetFillToRect(rects.fillTo);
        gradient.SetTileRect(rects.tile);
    }
}

}  // namespace

std::optional<int> getGradientType(WriteDocumentSession& session, int shapeId, bool line) {
    const GradientFill* gradient = getGradient(session, shapeId, line);
    return gradient ? std::optional<int>(gradient->GetGradientType()) : std::nullopt;
}

std::optional<int> getGradientAngle(WriteDocumentSession& session, int shapeId, bool line) {
    const GradientFill* gradient = getGradient(session, shapeId, line);
    return gradient && gradient->GetGradientType() == GradientFillValue::LINEAR
               ? std::optional(gradient->GetAngle())
               : std::nullopt;
}

// The reverse of turn: it looks for the place whose angle, or whose pair of rectangles, equals
// that of the gradient. Other types, and values between the entries, have no direction.
std::optional<int> getGradientDirection(WriteDocumentSession& session, int shapeId, bool line) {
    const GradientFill* gradient = getGradient(session, shapeId, line);
    if (!gradient)
        return std::nullopt;
    const int type = gradient->GetGradientType();
    if (type == GradientFillValue::LINEAR) {
        for (int index = 0; index < ShapeUIUtil::GetGradientAngleCount(); ++index) {
            if (ShapeUIUtil::GetGradientAngle(index) == gradient->GetAngle())
                return index;
        }
    } else if (type == GradientFillValue::CIRCLE || type == GradientFillValue::RECT) {
        for (int index = 0; index < ShapeUIUtil::GetGradientRectsCount(); ++index) {
            const ShapeUIUtil::GradientRects rects = ShapeUIUtil::GetGradientRects(index);
            // Both rectangles must match, as the direction sets the two together.
            if (rects.fillTo == gradient->GetFillToRect() && rects.tile == gradient->GetTileRect())
                return index;
        }
    }
    return std::nullopt;
}

std::optional<float> getCrop(WriteDocumentSession& session, int shapeId, int side) {
    const ImageFormat* picture = getFormat<ImageFormat>(session, shapeId);
    if (!picture)
        return std::nullopt;
    const qro_graphics::Insets& crop = picture->GetCrop();
    // The cast is defined for any number because the enum has int as its fixed type. A side
    // outside 0 to 3 matches no case and ends in the empty answer below.
    switch (static_cast<CropSide>(side)) {
        case CropSide::LEFT:
            return crop.left;
        case CropSide::TOP:
            return crop.top;
        case CropSide::RIGHT:
            return crop.right;
        case CropSide::BOTTOM:
            return crop.bottom;
    }
    return std::nullopt;
}

std::optional<int> getCommonGradientType(WriteDocumentSession& session, bool line) {
    return findCommon(session, [&](int shape) { return getGradientType(session, shape, line); });
}

std::optional<int> getCommonGradientAngle(WriteDocumentSession& session, bool line) {
    return findCommon(session, [&](int shape) { return getGradientAngle(session, shape, line); });
}

// A place in the gallery means something only together with the type: 2 is an angle for a linear
// gradient, but a pair of rectangles for a circle. So a shape of another type reads as nothing,
// which makes the whole answer empty.
std::optional<int> getCommonGradientDirection(WriteDocumentSession& session, int type, bool line) {
    return findCommon(session, [&](int shape) {
        return getGradientType(session, shape, line) == type
                   ? getGradientDirection(session, shape, line)
                   : std::nullopt;
    });
}

std::optional<float> getCommonBrightness(WriteDocumentSession& session) {
    return findCommonLight(session, getBrightness);
}

std::optional<float> getCommonContrast(WriteDocumentSession& session) {
    return findCommonLight(session, getContrast);
}

std::optional<float> getCommonCrop(WriteDocumentSession& session, int side) {
    return findCommon(session, [&](int shape) { return getCrop(session, shape, side); });
}

std::optional<int> getCommonBevel(WriteDocumentSession& session, bool top) {
    return findCommon(session, [&](int shape) -> std::optional<int> {
        const Sp3dFormat* body = getFormat<Sp3dFormat>(session, shape);
        // A missing format and a style outside the gallery both end as a negative index, and so as
        // no common bevel.
        const int index = body ? qro_ctrl::ShapeEffectUtil::GetBevelStyleIndex(
                                     top ? body->GetTopBevelStyle() : body->GetBottomBevelStyle())
                               : -1;
        return index >= 0 ? std::optional(index) : std::nullopt;
    });
}

// The shapes are compared by their colours first, and the gallery is searched once afterwards.
// Shapes that share a pair which isn't in the gallery still give nothing. The loop doesn't start
// when there is no common pair.
std::optional<int> getCommonDuotone(WriteDocumentSession& session) {
    const auto colors = findCommon(session, [&](int shape) { return getDuotone(session, shape); });
    for (int index = 0; colors && index < ShapeUIUtil::GetDuotoneCount(); ++index) {
        if (ShapeUIUtil::GetDuotoneColors(index) == *colors)
            return index;
    }
    return std::nullopt;
}

bool hasPictureEffect(WriteDocumentSession& session, ImageFormat::EffectKind effect) {
    // An empty optional equals no effect, so mixed shapes, shapes that aren't pictures and an
    // empty selection all give false.
    return findCommon(session, [&](int shape) { return getEffect(session, shape); }) == effect;
}

bool isSepia(WriteDocumentSession& session) {
    // Sepia isn't an effect kind of its own here: it is a duotone with one certain pair of
    // colours.
    return findCommon(session, [&](int shape) { return getDuotone(session, shape); }) ==
           ShapeUIUtil::GetSepiaColors();
}

bool hasNoPictureEffect(WriteDocumentSession& session) {
    // Each shape reads as true or false, never as empty. The comparison with true at the end is
    // needed because shapes that all have an effect agree on false, and no selected shapes give an
    // empty result.
    return findCommon(session, [&](int shape) -> std::optional<bool> {
               const ImageFormat* picture = getFormat<ImageFormat>(session, shape);
               // The effect kind alone isn't enough: a picture whose light or contrast is changed,
               // by either pair of values, counts as having an effect.
               return picture && picture->GetEffectKind() == ImageFormat::NONE &&
                      picture->GetLuminanceBrightness() == 0 &&
                      picture->GetLuminanceContrast() == 0 && picture->GetBrightness() == 0 &&
                      picture->GetContrast() == 0;
           }) == true;
}

bool has3DShape(WriteDocumentSession& session) {
    for (const int shape : getSelectedShapes(session)) {
        // One shape is enough, and the presence of either format counts, whatever values it holds.
        if (getFormat<qro_common::Scene3dFormat>(session, shape) ||
            getFormat<Sp3dFormat>(session, shape))
            return true;
    }
    return false;
}

bool drawShapeGradient(WriteDocumentSession& session, int shapeId, bool line, int direction,
                       qro_renderer::Canvas& canvas, unsigned int width, unsigned int height) {
    const GradientFill* own = getGradient(session, shapeId, line);
    if (!own)
        return false;
    // Turned on a copy, so that drawing a preview in another direction leaves the shape in the
    // document unchanged.
    GradientFill gradient = *own;
    if (direction != -1)
        turn(gradient, direction);

    const qro_write::Document& document = *session.GetDocument();
    // Neither the fill nor the shape can be null from here on, as getGradient has found the
    // gradient through both of them.
    const FillFormat& fill = *getFill(session, shapeId, line);
    const qro_drawing::ShapeStyle* style =
        document.GetDrawingGroupContainer().FindShape(shapeId)->GetShapeStyle();
    // The colour that the shape's style refers to, for its line or its fill. It stays null for a
    // shape without a style.
    const qro_common::Color* placeholder = nullptr;
    if (style)
        placeholder = line ? &style->GetLineReferenceColor() : &style->GetFillReferenceColor();
    const qro_graphics::Rect area(0, 0, static_cast<float>(width), static_cast<float>(height));
    const std::unique_ptr<qro_graphics::Path> path(qro_graphics::PathUtil::CreateRectPath(
        0, 0, area.width, area.height, qro_graphics::PathType::CLOCKWISE));
    const qro_renderer::CanvasStateGuard state(canvas);
    // Declared after the guard of the canvas state, so it is destroyed before it.
    qro_renderer::CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetPaintStyle(qro_renderer::Attribute::FILL);
    // The paint style has to be set before this call and this call made before the drawing.
    attribute.Apply();
    qro_drawing_ctrl::GradientDrawing(gradient,
                                      {fill.GetColor(), &fill.GetSecondColor(),
                                       document.GetThemeManager().GetColorScheme(), placeholder})
        .Draw(canvas, *path, area, 0);
    return true;
}

}  // namespace qro_write_ctrl
