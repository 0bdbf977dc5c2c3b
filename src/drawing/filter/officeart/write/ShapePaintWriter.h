#pragma once

#include <cstdint>

namespace qro_common {
class Color;
class ThemeManager;
}  // namespace qro_common
namespace qro_drawing {
class AutoShape;
}

namespace qro_drawing_filter {

class OfficeArtProperties;
struct PropertySource;

// A colour as drawings hold it, the first byte being red.
int32_t GetColorNumber(const qro_common::Color& color, const qro_common::ThemeManager& themes);

// What a shape is painted with: its own formats, or else those of its style.
void WriteFill(qro_drawing::AutoShape& shape, const PropertySource& source,
               OfficeArtProperties& properties);
void WriteLine(qro_drawing::AutoShape& shape, const PropertySource& source,
               OfficeArtProperties& properties);
void WriteShadow(qro_drawing::AutoShape& shape, const PropertySource& source,
                 OfficeArtProperties& properties);

}  // namespace qro_drawing_filter
