#pragma once

#include <map>
#include <string>

#include "base/NonCopyable.h"
#include "drawing/filter/drawingml/DrawingMLValueImporter.h"

namespace qro_common {
class ThemeManager;
}
namespace qro_drawing {
class IDrawingGroupContainer;
}

namespace qro_drawing_filter {

class ChartImporter;

// What the DrawingML readers of one import share.
class DrawingMLFilterContext : public qro_base::NonCopyable {
public:
    using PartMap = std::map<std::u16string, int>;

    DrawingMLFilterContext(qro_drawing::IDrawingGroupContainer& container, PartMap& images,
                           PartMap& diagramDrawings)
        : container(container), images(images), diagramDrawings(diagramDrawings) {}

    DrawingMLValueImporter valueImporter;
    qro_drawing::IDrawingGroupContainer& container;
    // From the name of an image part, "media/" first, to its index in the image manager.
    PartMap& images;
    // From the name of a diagram's drawing part, "diagrams/" first, to the id of its group shape.
    PartMap& diagramDrawings;
    // Not owned; null until set.
    ChartImporter* chartImporter = nullptr;
    // The themes that shapes take effects from. Not owned; null for none.
    const qro_common::ThemeManager* themes = nullptr;
};

}  // namespace qro_drawing_filter
