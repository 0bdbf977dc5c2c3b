#pragma once

#include "drawing/filter/drawingml/DrawingMLConstants.h"
#include "drawing/filter/drawingml/DrawingMLPresetValueExporter.h"

namespace qro_drawing_filter {

// The vocabularies that the reader of preset shape definitions needs.
struct DrawingMLPresetContext {
    DrawingMLConstants constants;
    DrawingMLPresetValueExporter valueExporter;
};

}  // namespace qro_drawing_filter
