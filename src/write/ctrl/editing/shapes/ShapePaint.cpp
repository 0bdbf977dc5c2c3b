/*
 * Turns the numbers of the host into changes of a shape's fill and outline, each made on the
 * format that ShapeFormats::Modify hands out. Styles and arrows are checked as a whole before the
 * line is touched, so one bad number drops the entire call. Widths, styles and arrows go through
 * modifyLine, which also switches the outline on. Fill and outline share setGradient, as a line
 * holds its paint in a fill format of its own; which optional arguments are present picks the form
 * of the gradient.
 */
#include "write/ctrl/editing/shapes/ShapePaint.h"

#include <algorithm>

#include "ctrl/shapes/ShapeUIUtil.h"
#include "write/ctrl/editing/shapes/HostValues.h"

namespace qro_write_ctrl {

using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::GradientFillValue;
using qro_common::LineFormat;
using qro_common::LineValue;
using qro_ctrl::ShapeUIUtil;
using qro_drawing::ShapeFormats;

namespace {

// Exactly 0 switches the paint off and leaves the type and colour of the fill untouched. A number
// with zero alpha but other bits set, such as 0x00FFFFFF, still counts as paint.
void paint(FillFormat& fill, int color) {
    fill.SetFilled(color != 0);
    if (color == 0)
        return;
    fill.SetFillType(FillFormat::SOLID);
    // Opaque colours arrive as negative numbers, since the alpha fills the top byte: -65536 is
    // 0xFFFF0000, opaque red. The cast keeps the bits.
    fill.SetColor(ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(color)));
}

// Callers check their numbers before they come here, because the paint is switched on before the
// change runs, whatever the change does.
template <typename Change>
void modifyLine(const ShapeFormats& shape, const Change& change) {
    shape.Modify<LineFormat>([&](LineFormat& line) {
        line.GetFillFormat().SetFilled(true);
        change(line);
    });
}

// Head, length and width count as one arrow: if one of them is bad, nothing of it is used.
bool isArrow(int arrow, int length, int width) {
    return isValue(arrow, LineValue::ARROW_HEAD_TRIANGLE) &&
           isValue(length, LineValue::ARROW_LENGTH_LG) && isValue(width, LineValue::ARROW_WIDTH_LG);
}

// Casts without a check, as does setEnd, so the numbers must have passed isArrow.
void setStart(LineFormat& line, int arrow, int length, int width) {
    line.SetStartArrowHead(static_cast<LineValue::ArrowHead>(arrow));
    line.SetStartArrowLength(static_cast<LineValue::ArrowLength>(length));
    line.SetStartArrowWidth(static_cast<LineValue::ArrowWidth>(width));
}

void setEnd(LineFormat& line, int arrow, int length, int width) {
    line.SetEndArrowHead(static_cast<LineValue::ArrowHead>(arrow));
    line.SetEndArrowLength(static_cast<LineValue::ArrowLength>(length));
    line.SetEndArrowWidth(static_cast<LineValue::ArrowWidth>(width));
}

// Gradients. Each form is a function that changes the gradient of a fill, or refuses.

bool setColors(GradientFill& gradient, bool isNew, int stops) {
    // Looked up before the gradient is touched, so that an unknown number can be refused without a
    // trace.
    const ShapeUIUtil::GradientStops* colors = ShapeUIUtil::GetGradientStops(stops);
    if (!colors)
        return false;
    gradient.SetGradientStops(*colors);
    // A gradient that was there keeps its type and angle and merely changes its colours; a new one
    // needs both to start with.
    if (isNew) {
        gradient.SetGradientType(GradientFillValue::LINEAR);
        gradient.SetAngle(ShapeUIUtil::GetGradientAngle(0));
        gradient.SetScaled(true);
    }
    return true;
}

// CIRCLE and RECT are laid out by two rectangles that the preset names, a linear gradient by an
// angle. Any other type isn't refused but becomes linear with the angle of preset 0.
void setDirection(GradientFill& gradient, int type, int preset) {
    if (type == GradientFillValue::CIRCLE || type == GradientFillValue::RECT) {
        const ShapeUIUtil::GradientRects rects = ShapeUIUtil::GetGradientRects(preset);
        gradient.SetGradientType(static_cast<GradientFillValue::GradientType>(type));
        gradient.SetFillToRect(rects.fillTo);
        gradient.SetTileRect(rects.tile);
        return;
    }
    gradient.SetGradientType(GradientFillValue::LINEAR);
    gradient.SetAngle(
        ShapeUIUtil::GetGradientAngle(type == GradientFillValue::LINEAR ? preset : 0));
    gradient.SetScaled(true);
}

// Every check comes before the first setter. A negative number of stops that names no colours is
// accepted and keeps the present ones; from 0 up, a number without colours refuses the whole
// change.
bool setAll(GradientFill& gradient, int type, int angle, bool scaled, int flip,
            bool rotateWithShape, int stops) {
    const ShapeUIUtil::GradientStops* colors = ShapeUIUtil::GetGradientStops(stops);
    if (!isValue(type, GradientFillValue::SHAPE) || !isValue(flip, GradientFillValue::FLIP_XY) ||
        (stops >= 0 && !colors))
        return false;
    gradient.SetGradientType(static_cast<GradientFillValue::GradientType>(type));
    gradient.SetAngle(angle);
    gradient.SetScaled(scaled);
    gradient.SetTileFlip(static_cast<GradientFillValue::TileFilp>(flip));
    gradient.SetRotateWithShape(rotateWithShape);
    if (colors)
        gradient.SetGradientStops(*colors);
    return true;
}

// The last argument given decides: stops means all six, scaled without stops three, second alone
// two, and none of them colours. The arguments before it are read without a check, so a caller
// that passes a later one has to pass the earlier ones too.
void setGradient(FillFormat& fill, int first, std::optional<int> second, std::optional<bool> scaled,
                 std::optional<int> flip, std::optional<bool> rotateWithShape,
                 std::optional<int> stops) {
    const bool isNew = !fill.GetGradientFill();
    // A copy, written back only at the end: a refusal on the way leaves the fill as it was.
    GradientFill gradient = isNew ? GradientFill() : *fill.GetGradientFill();
    if (stops) {
        if (!setAll(gradient, first, *second, *scaled, *flip, *rotateWithShape, *stops))
            return;
    } else if (scaled) {
        gradient.SetAngle(*second);
        gradient.SetScaled(*scaled);
    } else if (second) {
        setDirection(gradient, first, *second);
    } else if (!setColors(gradient, isNew, first)) {
        return;
    }
    // Without colours it would be invisible.
    if (gradient.GetGradientStops().empty())
        gradient.SetGradientStops(*ShapeUIUtil::GetGradientStops(0));
    // Reached only by accepted gradients. A fill that was solid or switched off becomes a visible
    // gradient here.
    fill.SetFilled(true);
    fill.SetFillType(FillFormat::GRADIENT);
    fill.SetGradientFill(gradient);
}

}  // namespace

void setFillColor(const ShapeFormats& shape, int color) {
    shape.Modify<FillFormat>([&](FillFormat& fill) { paint(fill, color); });
}

void clearFill(const ShapeFormats& shape) {
    setFillColor(shape, 0);
}

// Doesn't need modifyLine, since paint itself decides whether the line is visible.
void setLineColor(const ShapeFormats& shape, int color) {
    shape.Modify<LineFormat>([&](LineFormat& line) { paint(line.GetFillFormat(), color); });
}

void clearLine(const ShapeFormats& shape) {
    setLineColor(shape, 0);
}

// The two steps are told by exact comparison and change the present width, kept within 0 and 640:
// a line of 3 goes down to 0, one of 638 up to 640. Other widths replace it and have no upper
// limit: 1.5 points become 30 twips.
void setLineWidth(const ShapeFormats& shape, float width) {
    constexpr float THINNER = -1;
    constexpr float THICKER = -2;
    constexpr float STEP = 5;
    // In twips like the width of the format, so this is 32 points and a step is a quarter of a
    // point.
    constexpr float THICKEST = 640;
    constexpr float TWIPS_PER_POINT = 20;
    // Refused before modifyLine, which would make a hidden line visible.
    if (width != THINNER && width != THICKER && width < 0)
        return;
    modifyLine(shape, [&](LineFormat& line) {
        if (width == THINNER)
            line.SetWidth(std::max(line.GetWidth() - STEP, 0.0f));
        else if (width == THICKER)
            line.SetWidth(std::min(line.GetWidth() + STEP, THICKEST));
        else
            line.SetWidth(width * TWIPS_PER_POINT);
    });
}

void setLineStyle(const ShapeFormats& shape, int dash, int cap, int join) {
    if (!isValue(dash, LineValue::DASH_LG_DASH_DOT_DOT) || !isValue(cap, LineValue::CAP_FLAT) ||
        !isValue(join, LineValue::JOIN_ROUND))
        return;
    modifyLine(shape, [&](LineFormat& line) {
        line.SetDashStyle(static_cast<LineValue::DashStyle>(dash));
        line.SetCapStyle(static_cast<LineValue::CapStyle>(cap));
        line.SetJoinStyle(static_cast<LineValue::JoinStyle>(join));
    });
}

// Changes the heads alone; their lengths and widths stay as they were.
void setLineEnds(const ShapeFormats& shape, int startArrow, int endArrow) {
    if (!isValue(startArrow, LineValue::ARROW_HEAD_TRIANGLE) ||
        !isValue(endArrow, LineValue::ARROW_HEAD_TRIANGLE))
        return;
    modifyLine(shape, [&](LineFormat& line) {
        line.SetStartArrowHead(static_cast<LineValue::ArrowHead>(startArrow));
        line.SetEndArrowHead(static_cast<LineValue::ArrowHead>(endArrow));
    });
}

void setStartArrow(const ShapeFormats& shape, int arrow, int length, int width) {
    if (isArrow(arrow, length, width))
        modifyLine(shape, [&](LineFormat& line) { setStart(line, arrow, length, width); });
}

void setEndArrow(const ShapeFormats& shape, int arrow, int length, int width) {
    if (isArrow(arrow, length, width))
        modifyLine(shape, [&](LineFormat& line) { setEnd(line, arrow, length, width); });
}

// Both arrows are checked first, so a bad one at the end also keeps the start from changing.
void setArrows(const ShapeFormats& shape, int startArrow, int startLength, int startWidth,
               int endArrow, int endLength, int endWidth) {
    if (!isArrow(startArrow, startLength, startWidth) || !isArrow(endArrow, endLength, endWidth))
        return;
    modifyLine(shape, [&](LineFormat& line) {
        setStart(line, startArrow, startLength, startWidth);
        setEnd(line, endArrow, endLength, endWidth);
    });
}

// A refused gradient ends the Modify call with the fill unchanged.
void setFillGradient(const ShapeFormats& shape, int first, std::optional<int> second,
                     std::optional<bool> scaled, std::optional<int> flip,
                     std::optional<bool> rotateWithShape, std::optional<int> stops) {
    shape.Modify<FillFormat>([&](FillFormat& fill) {
        setGradient(fill, first, second, scaled, flip, rotateWithShape, stops);
    });
}

// Visibility is left to setGradient: modifyLine would show the line even when the gradient is
// refused.
void setLineGradient(const ShapeFormats& shape, int first, std::optional<int> second,
                     std::optional<bool> scaled, std::optional<int> flip,
                     std::optional<bool> rotateWithShape, std::optional<int> stops) {
    shape.Modify<LineFormat>([&](LineFormat& line) {
        setGradient(line.GetFillFormat(), first, second, scaled, flip, rotateWithShape, stops);
    });
}

}  // namespace qro_write_ctrl
