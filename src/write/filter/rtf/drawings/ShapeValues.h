#pragma once

#include <string_view>

#include "drawing/filter/officeart/OfficeArtProperties.h"

namespace qro_write_filter {

struct ShapePropertyName;

// The number that the text begins with, 0 without one. Colours use all 32 bits.
int32_t ParseShapeNumber(std::u16string_view text);

// Enters the text behind \sv as binary drawings have that property.
void SetShapeProperty(const ShapePropertyName& name, std::u16string_view text,
                      qro_drawing_filter::OfficeArtProperties& properties);

}  // namespace qro_write_filter
