#pragma once

#include <cstdint>

#include "common/renderer/RenderingUtils.h"
#include "common/renderer/StrokeType.h"
#include "text/formats/BorderLine.h"
#include "write/ctrl/render/ShadeFormat.h"

namespace qro_common {
class Color;
class ColorScheme;
}  // namespace qro_common
namespace qro_write {
class Shade;
}

namespace qro_write_ctrl {

// Turns the formats of a document into what the canvas draws with.
class RenderingUtils : public qro_renderer::RenderingUtils {
public:
    virtual ~RenderingUtils() = default;

    // As ARGB. Without a scheme, its colours are transparent.
    static uint32_t GetColor(const qro_common::ColorScheme* scheme, const qro_common::Color& color);

    static void SetShadeFormat(const qro_write::Shade& shade, ShadeFormat& out,
                               const qro_common::ColorScheme* scheme);
    // A pattern of so many percent, as the opacity of a plain fill.
    static uint8_t GetShadeAlphaValue(uint8_t pattern);
    // The tile that looks most like a shading's pattern, for Attribute::SetPatternStyle.
    static int GetFillPatternType(uint8_t pattern);

    static qro_renderer::StrokeType::TYPE ConvertTextStrokeType(uint8_t underlineType);
    static qro_renderer::StrokeType::TYPE ConvertStrokeType(qro_text::BORDER_STYLE::Enum style);
};

}  // namespace qro_write_ctrl
