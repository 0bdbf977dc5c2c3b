/*
 * Puts one text shape into each selected section, in place of the watermarks that were there. The
 * letters and their fill are prepared once, and a local factory makes a fresh shape from them for
 * each insertion. The sections are read before the old watermarks are removed. The answer is true
 * if the removal or any insertion changed something.
 */
#include "write/ctrl/editing/shapes/InsertTextWaterMark.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "drawing/model/ShapeFormats.h"
#include "fonts/FontManager.h"
#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/ctrl/editing/shapes/WaterMarkEditing.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/GeoTextSize.h"

namespace qro_write_ctrl {

using qro_drawing::GeoTextFormat;

namespace {

constexpr int AUTOMATIC = -1;
constexpr float TWIPS_PER_POINT = 20;

// The box is the same for every text, however long: 9360 by 3276 twips, or 6.5 by 2.275 inches.
void setAutomaticSize(qro_drawing::Shape& shape) {
    constexpr float WIDTH = 9360;
    constexpr float HEIGHT = 3276;
    shape.SetSize(WIDTH, HEIGHT);
}

void setMeasuredSize(const GeoTextFormat& text, qro_drawing::Shape& shape) {
    const qro_graphics::Point size = qro_write::MeasureGeoText(text);
    shape.SetSize(size.x, size.y);
}

}  // namespace

// Accepts -1 for the automatic size, or 1 up to the limit for characters; 0 and other negative
// sizes are refused.
bool InsertTextWaterMark::CanEdit(const WriteDocumentSession& /*session*/,
                                  const std::string& /*text*/, const std::string& /*font*/,
                                  int fontSize, int /*color*/, bool /*semitransparent*/,
                                  bool /*diagonal*/) {
    return fontSize == AUTOMATIC ||
           (fontSize > 0 && fontSize <= FormatModifier::Limits().maximumSize);
}

bool InsertTextWaterMark::Edit(EditScope& scope, const std::string& text, const std::string& font,
                               int fontSize, int color, bool semitransparent, bool diagonal) {
    qro_write::Document& document = *scope.GetSession().GetDocument();
    const int fontIndex = qro_common::FontManager::instance->Register(font);
    document.RegisterFont(fontIndex, font);

    GeoTextFormat letters;
    letters.SetText(qro_base::ToUtf16(text));
    letters.SetFontIndex(static_cast<int16_t>(fontIndex));
    // With the automatic size, max(-1, 1) keeps the letters at one point, 20 twips, instead of a
    // negative size; 36 points give 720.
    letters.SetFontSize(TWIPS_PER_POINT * static_cast<float>(std::max(fontSize, 1)));
    // A colour in the form 0xRRGGBB has 0 in the alpha byte, so only its RGB part is taken and the
    // opacity is set apart.
    qro_common::Color paint(
        qro_common::ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(color)).ToRgb());
    if (semitransparent)
        paint.SetAlpha(0.5f);
    qro_common::FillFormat fill;
    fill.SetColor(paint);

    const auto makeShape = [&] {
        auto shape = std::make_unique<qro_drawing::AutoShape>(
            qro_drawing::ShapeValue::TEXT_PLAIN_TEXT, true, false);
        const qro_drawing::ShapeFormats formats(
            *shape, document.GetDrawingGroupContainer().GetFormatManager());
        formats.Set(fill);
        formats.Set(letters);
        shape->SetRotation(diagonal ? 315.0f : 0.0f);
        if (fontSize == AUTOMATIC)
            setAutomaticSize(*shape);
        else
            setMeasuredSize(letters, *shape);
        return shape;
    };
    WaterMarkEditing waterMarks(scope);
    const std::vector<int> sections = waterMarks.GetSelectedSections();
    bool isChanged = waterMarks.RemoveAll();
    // The call stands on the right of |= and so runs for each section, even when the removal has
    // already made a change.
    for (const int section : sections)
        isChanged |= waterMarks.InsertInSection(section, makeShape);
    return isChanged;
}

}  // namespace qro_write_ctrl
