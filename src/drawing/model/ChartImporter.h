#pragma once

#include <string>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_drawing_filter {

// A chart of the document: the part that holds it, and the shape that stands for it.
struct ChartImportInfo {
    signed char drawingContainerIndex = 0;
    int shapeId = 0;
    std::string partPath;
};

// Collects the charts that the readers meet, for the time after the import.
class ChartImporter : public qro_base::NonCopyable {
public:
    // The slot of the session in which the readers leave it.
    static constexpr int SESSION_DATA = 100;

    // In document order.
    std::vector<ChartImportInfo> charts;
    // The path of the theme part that was read last.
    std::string themePath;
};

}  // namespace qro_drawing_filter
