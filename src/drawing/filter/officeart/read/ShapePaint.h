#pragma once

#include <optional>

#include "common/shapes/FillFormat.h"
#include "common/shapes/LineFormat.h"
#include "common/shapes/OuterShadowFormat.h"
#include "drawing/model/ShapeValue.h"

namespace qro_drawing {
class FormatManager;
}

namespace qro_drawing_filter {

class Blips;
class OfficeArtProperties;

// What a shape of the type is painted with. The pictures of fills get formats in the pools.
qro_common::FillFormat ReadFill(const OfficeArtProperties& properties,
                                qro_drawing::ShapeValue::ShapeType type, const Blips& blips,
                                const qro_drawing::FormatManager& formats);
qro_common::LineFormat ReadLine(const OfficeArtProperties& properties,
                                qro_drawing::ShapeValue::ShapeType type, const Blips& blips);
// Nothing for a shape without one.
std::optional<qro_common::OuterShadowFormat> ReadShadow(const OfficeArtProperties& properties,
                                                        const qro_common::Color& fillColor);

}  // namespace qro_drawing_filter
