#pragma once

#include <string>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/model/ShapeValue.h"
#include "drawing/model/geometry/Segment.h"

namespace qro_drawing {
class AutoShape;
class CoordinateSpace;
class Formula;
class GeometryProperties;
struct GeometryContext;
class ShapePath;
}  // namespace qro_drawing
namespace qro_xml {
class XMLWriter;
}

namespace qro_drawing_filter {

// Writes the outline of a shape: the name of a preset, or the shape's own guides and paths.
class ShapeGeometryExporter : public qro_base::NonCopyable {
public:
    ShapeGeometryExporter(qro_xml::XMLWriter& xml, const qro_drawing::AutoShape& shape);

    void Write();
    // A picture is cut to a preset that its own type doesn't tell.
    void WritePreset(qro_drawing::ShapeValue::ShapeType preset);

private:
    using Argument = qro_drawing::Argument;

    // Some commands of a path that are filled and stroked alike.
    struct Figure {
        const qro_drawing::ShapePath& path;
        int begin;
        int end;
    };

    void WriteOwn();
    // A preset that DrawingML doesn't have, as it is drawn.
    void WriteOutline();
    void WriteAdjustValues(qro_drawing::ShapeValue::ShapeType preset);
    void WriteFormulas();
    void WriteTextRect();
    void WriteDrawnTextRect();
    void WriteFigures(const qro_drawing::ShapePath& path);
    void WriteFigure(const Figure& figure);
    bool IsSizeOfShape(const qro_drawing::CoordinateSpace& space) const;
    static bool HasMeasures(const Figure& figure);
    void WriteCommand(const qro_drawing::Segment& command);
    void WriteDrawn(const Figure& figure);
    qro_drawing::GeometryContext GetContext(const qro_drawing::CoordinateSpace* space) const;
    void WritePoint(const std::string& x, const std::string& y);

    // Guides that count from the top are no others than those that count from the left: it is their
    // use that tells them apart.
    void MarkVerticalFormulas(const std::vector<qro_drawing::Formula*>& formulas);
    void MarkVertical(const Argument* argument);
    std::string GetText(const Argument* argument, bool vertical) const;

    qro_xml::XMLWriter& xml_;
    const qro_drawing::AutoShape& shape_;
    const qro_drawing::GeometryProperties* geometry_;
    std::vector<bool> verticalFormulas_;
    bool isDrawn_ = false;  // without guides
};

}  // namespace qro_drawing_filter
