#include "write/filter/doc/records/Brc.h"

#include <algorithm>

#include "base/Saturate.h"
#include "write/filter/doc/DocValues.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::BORDER_STYLE;
using qro_text::BorderLine;

namespace {

constexpr int TWIPS_PER_POINT = 20;
constexpr float TWIPS_PER_WIDTH_UNIT = TWIPS_PER_POINT / 8.0f;
constexpr uint8_t THINNEST_LINE = 2;

}  // namespace

BorderLine Brc::GetBorderLine() const {
    BorderLine line;
    if (IsNil()) {
        line.SetStyle(BORDER_STYLE::NIL);
        return line;
    }
    line.SetStyle(doc_values::GetBorderStyle(brcType));
    line.SetWidth(dptLineWidth * TWIPS_PER_WIDTH_UNIT);
    line.SetSpace(static_cast<int16_t>(SPACE.Get(flags) * TWIPS_PER_POINT));
    line.SetColor(cv.GetColor());
    line.SetFrame(FRAME.Get(flags));
    line.SetShadow(SHADOW.Get(flags));
    return line;
}

int Brc::GetBorderLineIndex(const qro_write::FormatManager& formats) const {
    return formats.GetBorderLines().Register(GetBorderLine());
}

Brc Brc::FromBorderLine(const BorderLine& line, const qro_common::ColorScheme* scheme) {
    Brc brc;
    brc.cv = COLORREF::FromColor(line.GetColor(), scheme);
    brc.dptLineWidth = qro_base::SaturateCast<uint8_t>(line.GetWidth() / TWIPS_PER_WIDTH_UNIT);
    brc.brcType = static_cast<uint8_t>(doc_values::GetBrcType(line.GetStyle()));
    // A line that names no width is drawn as thin as can be, but a width of 0 would say that there
    // is none.
    const bool isDrawn =
        line.GetStyle() != BORDER_STYLE::NONE && line.GetStyle() != BORDER_STYLE::NIL;
    if (isDrawn && brc.dptLineWidth == 0)
        brc.dptLineWidth = THINNEST_LINE;
    // A space that is too wide for its field must not start again from 0.
    const int space =
        std::clamp(line.GetSpace() / TWIPS_PER_POINT, 0, static_cast<int>(SPACE.GetMask()));
    SPACE.Set(brc.flags, static_cast<uint32_t>(space));
    FRAME.Set(brc.flags, line.GetFrame());
    SHADOW.Set(brc.flags, line.GetShadow());
    return brc;
}

}  // namespace qro_write_filter
