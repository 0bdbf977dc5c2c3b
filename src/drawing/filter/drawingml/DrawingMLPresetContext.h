#pragma once

#include "drawing/filter/drawingml/DrawingMLConstants.h"
#include "drawing/filter/drawingml/DrawingMLPresetValueExporter.h"
#include "drawing/filter/drawingml/DrawingMLValueImporter.h"

namespace qro_drawing_filter {

// The vocabularies that the reader of preset shape definitions needs.
struct DrawingMLPresetContext {
    DrawingMLConstants constants;
    DrawingMLValueImporter valueImporter;
    DrawingMLPresetValueExporter valueExporter;
};

}  // namespace qro_drawing_filter
