/*
 * Parses the text of a drawing into boxes, paths, colors and line widths, all lengths in twips.
 * The text is cut on three levels: line breaks part the strokes, spaces the fields of a stroke,
 * and commas the numbers of a box. readInkDrawing goes through the lines and passes each one after
 * the drawing's box to readStroke, which finds its fields by position.
 */
#include "write/ctrl/editing/shapes/InkDrawing.h"

#include <algorithm>
#include <limits>

#include "base/characters/NumberText.h"
#include "base/characters/Tokenize.h"
#include "drawing/model/ShapeValue.h"

namespace qro_write_ctrl {

using qro_common::ColorValue;
using qro_drawing::ShapeValue;

namespace {

using Fields = std::vector<std::u16string>;

constexpr float TWIPS_PER_INCH = 1440;

Fields split(const std::u16string& text, const std::u16string& delimiter) {
    Fields fields;
    qro_base::tokenize(text, delimiter, fields);
    return fields;
}

// Values beyond 2147483647 on either side end at that limit before they are narrowed to a float.
float readNumber(const std::u16string& text) {
    constexpr double LIMIT = std::numeric_limits<int>::max();
    return static_cast<float>(
        std::clamp(qro_base::atof_utf16_2(text.data(), text.size()), -LIMIT, LIMIT));
}

// Empty when there aren't four numbers.
qro_graphics::Rect readBox(const std::u16string& text, const InkScreen& screen) {
    const Fields numbers = split(text, u",");
    if (numbers.size() < 4)
        return {};
    // Pixels on the zoomed screen become twips: at zoom 2 and 96 pixels per inch, 192 gives 192 /
    // 2 * 1440 / 96 = 1440, which is one inch.
    const auto read = [&](int index) {
        return readNumber(numbers[index]) / screen.zoom * TWIPS_PER_INCH /
               static_cast<float>(screen.resolution);
    };
    return {read(0), read(1), read(2), read(3)};
}

// A signed number, 0xAARRGGBB.
std::optional<ColorValue::ARgb> readColor(const std::u16string& text) {
    if (text == u"null")
        return std::nullopt;
    // The cast keeps the bits of a negative number: -65536 becomes 0xFFFF0000, an opaque red.
    return ColorValue::ARgb::FromArgb32(
        static_cast<uint32_t>(qro_base::atoi_utf16_2(text.data(), text.size())));
}

std::optional<InkStroke> readStroke(const std::u16string& text, int shapeType,
                                    const InkScreen& screen) {
    const Fields fields = split(text, u" ");
    // The index of the fill color. An ellipse has it right after the box; other types have one
    // more field between, which is read only for CUSTOM, as the path.
    const size_t colors = shapeType == ShapeValue::ELLIPSE ? 1 : 2;
    if (fields.size() < colors + 2)
        return std::nullopt;
    InkStroke stroke;
    stroke.box = readBox(fields[0], screen);
    if (shapeType == ShapeValue::CUSTOM)
        stroke.path = fields[1];
    stroke.fill = readColor(fields[colors]);
    stroke.line = readColor(fields[colors + 1]);
    if (!stroke.line)
        return stroke;
    // The width is required only when there is a line color, so a stroke without one may end after
    // its colors.
    if (fields.size() < colors + 3)
        return std::nullopt;
    // Unlike the box, the width isn't divided by the zoom: 2 pixels at 96 per inch are 30 twips at
    // every zoom.
    stroke.lineWidth =
        readNumber(fields[colors + 2]) * TWIPS_PER_INCH / static_cast<float>(screen.resolution);
    return stroke;
}

}  // namespace

std::optional<InkDrawing> readInkDrawing(const std::u16string& text, int shapeType,
                                         const InkScreen& screen) {
    constexpr size_t FIRST_STROKE = 2;
    const Fields lines = split(text, u"\n");
    if (lines.size() <= FIRST_STROKE)
        return std::nullopt;
    InkDrawing drawing;
    drawing.box = readBox(lines[1], screen);
    for (size_t index = FIRST_STROKE; index < lines.size(); ++index) {
        if (auto stroke = readStroke(lines[index], shapeType, screen))
            drawing.strokes.push_back(*std::move(stroke));
    }
    return drawing.strokes.empty() ? std::nullopt : std::optional(std::move(drawing));
}

}  // namespace qro_write_ctrl
