/*
 * Finds the rectangle for a shape's text, lets the frame grow if the text needs it, and has the
 * document's builder lay the text out. MakeLayout runs the steps in a fixed order on textRect_:
 * FindTextRect sets it, FitToText may enlarge it together with the frame, and Turn mirrors or
 * turns it within the final frame. A text that was laid out for measuring is kept if its size
 * still holds, otherwise it is made again.
 */
#include "drawing/ctrl/layout/TextBoxLayout.h"

#include <algorithm>
#include <cmath>

#include "common/graphics/TransformUtil.h"
#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/ctrl/layout/ShapePathHandler.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayoutBuilder.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing_ctrl {

using qro_drawing::TextFormat;
using qro_drawing::TextValue;
using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

// Longer lines than any page has, but not so long that a centred one would lose its place.
constexpr float UNLIMITED = 1 << 20;

Point GetCentre(const Rect& rect) {
    return {rect.x + rect.width / 2, rect.y + rect.height / 2};
}

Rect CentreAt(const Point& centre, float width, float height) {
    return {centre.x - width / 2, centre.y - height / 2, width, height};
}

// Grows one side of the frame as far as the text needs it, and the text's part of it likewise.
void Stretch(float needed, float limit, float& textLength, float& frameLength) {
    // A limit of 0 or less means none.
    if (limit > 0)
        needed = std::min(needed, limit);
    // Sides grow but don't shrink; text that has room enough leaves both lengths alone.
    if (!(textLength < needed))
        return;
    // Keeps the text's share of the frame: 800 of 1000 with 1200 needed makes the frame 1500. Must
    // be worked out before textLength is overwritten. If the text had no length, the frame takes
    // the needed one.
    frameLength = textLength > 0 ? frameLength * needed / textLength : needed;
    textLength = needed;
}

// Lines have text boxes with nothing but the mark of a paragraph.
bool HasCharacters(const ShapeTextBoxLayout& text) {
    return text.GetSize() > 1;
}

// Text that stands upright has the longer side for its lines in a shape that lies on its side.
bool LiesOnItsSide(float rotation) {
    constexpr float EIGHTH = 45;
    // True from 45 up to but not including 135 degrees, and from 225 up to 315. The sign is
    // dropped, so -90 counts like 90.
    const int eighths = static_cast<int>(std::fmod(std::abs(rotation), 360.0f) / EIGHTH);
    return eighths == 1 || eighths == 2 || eighths == 5 || eighths == 6;
}

}  // namespace

std::unique_ptr<ShapeTextBoxLayout> TextBoxLayout::MakeLayout(LayoutContext& context,
                                                              const Request& request, Rect& frame) {
    if (!context.GetTextBoxLayoutBuilder())
        return nullptr;
    // Stands in when the shape has no text format of its own, so the steps below needn't test for
    // null. The builder is still given the shape's own format or null.
    static const TextFormat defaults;
    const int index = request.shape.GetTextFormatIndex();
    const TextFormat* own =
        index < 0
            ? nullptr
            : context.GetFormatResolveHandler()->GetFormatManager().GetTextFormats().Get(index);
    const TextFormat& format = own ? *own : defaults;

    // Diagrams make sure that their text fits.
    textRect_ = format.GetDiagramText() ? frame : FindTextRect(context, request, frame);
    TextPointer text;
    // Text that continues from another box takes the frame as it is; growing it is left to the
    // first one.
    if (!request.continues)
        text = FitToText(context, request, format, frame);
    // Turn may swap the sides. The lines were broken for the old width, so a changed width calls
    // for a new layout.
    const Rect fitted = textRect_;
    Turn(request, format, frame);
    if (!text || fitted.width != textRect_.width)
        text = MakeText(context, request, textRect_.width, textRect_.height);
    if (text) {
        // MakeText lays out at (0, 0); the place in the shape is set here, after the last change
        // of textRect_.
        text->SetX(textRect_.x);
        text->SetY(textRect_.y);
    }
    return text;
}

Rect TextBoxLayout::FindTextRect(const LayoutContext& context, const Request& request,
                                 const Rect& frame) {
    Rect rect = frame;
    const qro_drawing::GeometryProperties* geometry = request.shape.GetGeometry();
    const FormatResolveHandler& formats = *context.GetFormatResolveHandler();
    if (geometry && geometry->GetTextBoxRect()) {
        const qro_drawing::GeometryContext geometryContext =
            ShapePathHandler::MakeContext(request.shape, formats.GetFormatManager(), frame);
        rect = geometry->GetTextBoxRect()->GetResult(&geometryContext);
    }
    const LineFormatResolver& line = formats.GetLine();
    if (!line.IsEmpty() && line.GetFillFormatResolver()->IsFilled()) {
        // Half the line lies inside the frame and would run through the text: a frame of 1000 by
        // 500 with a line of 20 leaves (10, 10, 980, 480). A thick line can make a side negative,
        // which Stretch treats like 0.
        const float width = line.GetWidth();
        rect = {rect.x + width / 2, rect.y + width / 2, rect.width - width, rect.height - width};
    }
    return rect;
}

std::unique_ptr<ShapeTextBoxLayout> TextBoxLayout::MakeText(LayoutContext& context,
                                                            const Request& request, float width,
                                                            float height) {
    const int index = request.shape.GetTextFormatIndex();
    const auto& formats = context.GetFormatResolveHandler()->GetFormatManager().GetTextFormats();
    // Text that continues is also limited to the height of its box.
    return TextPointer(context.GetTextBoxLayoutBuilder()->MakeTextBox(
        request.textBox, index < 0 ? nullptr : formats.Get(index), 0, 0, 0, 0, width, height,
        request.start, request.continues));
}

std::unique_ptr<ShapeTextBoxLayout> TextBoxLayout::FitToText(LayoutContext& context,
                                                             const Request& request,
                                                             const TextFormat& format,
                                                             Rect& frame) {
    // A box without a width or a height would hide its text.
    const bool fitsWidth = format.GetWrapMode() == TextValue::WRAP_NONE;
    // The width comes first, since it decides how the lines break and so how high the text gets.
    if (fitsWidth || frame.width <= 0) {
        // Measured with so much room that lines end only where the text itself ends them. This
        // layout is thrown away.
        const TextPointer text = MakeText(context, request, UNLIMITED, UNLIMITED);
        // A shape that has no width but wraps its text grows only for real characters, so that a
        // vertical line stays a line.
        if (text && (fitsWidth || HasCharacters(*text))) {
            const qro_graphics::Insets& insets = text->GetInsets();
            Stretch(text->GetContentWidth() + insets.left + insets.right, context.referenceWidth,
                    textRect_.width, frame.width);
        }
    }
    const bool fitsHeight = format.GetFitShapeToText();
    // Nothing to fit in height. The caller lays the text out once the rectangle has been turned.
    if (!fitsHeight && frame.height > 0)
        return nullptr;
    TextPointer text = MakeText(context, request, textRect_.width, textRect_.height);
    if (!text || !(fitsHeight || HasCharacters(*text)))
        return nullptr;
    const float height = textRect_.height;
    const qro_graphics::Insets& insets = text->GetInsets();
    Stretch(text->GetContentHeight() + insets.top + insets.bottom, context.referenceHeight,
            textRect_.height, frame.height);
    // The text was laid out for the old height, so it is of use only if Stretch left that alone.
    // Comparing exactly is enough, as Stretch either keeps the value or replaces it with a larger
    // one.
    return textRect_.height == height ? std::move(text) : nullptr;
}

void TextBoxLayout::Turn(const Request& request, const TextFormat& format, const Rect& frame) {
    constexpr float PARTS_PER_DEGREE = 60000;
    constexpr float QUARTER = 90;
    const ShapePropertyLayouts::Placement& placement = request.placement;
    // Mirrors the place of the text, not its letters: in a frame 1000 wide, a rectangle at 100
    // with a width of 300 moves to 600.
    if (placement.flipHorizontal)
        textRect_.x = frame.width - textRect_.x - textRect_.width;
    if (placement.flipVertical)
        textRect_.y = frame.height - textRect_.y - textRect_.height;

    const float rotation = placement.rotation + request.shape.GetRotation();
    Point centre = GetCentre(textRect_);
    if (format.GetUpright()) {
        // Upright text isn't turned itself, but its rectangle travels with the shape around the
        // centre of the frame. rotation_ and textRotation_ are left as they were.
        qro_graphics::TransformUtil::Rotate(&centre, &centre, rotation, 1, GetCentre(frame));
        textRect_ = LiesOnItsSide(rotation) ? CentreAt(centre, textRect_.height, textRect_.width)
                                            : CentreAt(centre, textRect_.width, textRect_.height);
        return;
    }
    rotation_ = rotation;
    // A shape that is mirrored top to bottom has its text upside down, never in mirror writing.
    textRotation_ =
        format.GetTextRotation() / PARTS_PER_DEGREE + (placement.flipVertical ? 180 : 0);
    // A quarter turn of the text swaps the sides around the same centre: 300 by 800 is laid out as
    // 800 by 300 and fills the old rectangle once turned. Compared in the format's own unit, where
    // 90 degrees are 5400000, before the 180 of a vertical flip is added.
    if (std::abs(format.GetTextRotation()) == QUARTER * PARTS_PER_DEGREE)
        textRect_ = CentreAt(centre, textRect_.height, textRect_.width);
}

}  // namespace qro_drawing_ctrl
