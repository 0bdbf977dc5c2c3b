#include "write/model/drawing/GeoTextSize.h"

#include "drawing/model/GeoTextFormat.h"
#include "text/measure/FontMeasurer.h"

namespace qro_write {

qro_graphics::Point MeasureGeoText(const qro_drawing::GeoTextFormat& text) {
    // Letters fill this much of a line.
    constexpr float LETTER_HEIGHT = 0.7f;
    if (text.GetText().empty())
        return {};
    qro_text_ctrl::FontMeasurer measurer;
    measurer.SetFontIndex(text.GetFontIndex());
    measurer.SetSize(text.GetFontSize());
    measurer.Measure();
    float width = 0;
    for (const char16_t character : text.GetText())
        width += measurer.GetCharacterWidth(character);
    return {width, (measurer.GetAscent() + measurer.GetDescent()) * LETTER_HEIGHT};
}

}  // namespace qro_write
