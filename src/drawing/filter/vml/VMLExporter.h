#pragma once

#include <map>
#include <string>

#include "drawing/filter/drawingml/DrawingMLExporter.h"
#include "drawing/model/ShapeValue.h"

namespace qro_common {
class Color;
class ColorScheme;
class FillFormat;
}  // namespace qro_common
namespace qro_drawing {
class FormatManager;
}  // namespace qro_drawing

namespace qro_drawing_filter {

class VMLLayoutExporter;

// Writes shapes as VML, in which text can follow an outline.
class VMLExporter : public qro_base::NonCopyable {
public:
    using Part = DrawingMLExporter::Part;

    // Whether DrawingML would lose what makes the shape.
    static bool IsNeeded(const qro_drawing::Shape& shape);

    // Without a scheme its colours are black.
    VMLExporter(qro_xml::XMLWriter& xml, const qro_drawing::IDrawingGroupContainer& drawings,
                const qro_common::ColorScheme* colors, const VMLLayoutExporter& layout);

    // The shape is in no group.
    void Write(const qro_drawing::Shape& shape, const Part& part);
    // Only the element of the shape, under a name by which others in the part refer to it.
    void WriteShape(const qro_drawing::AutoShape& shape, const std::string& id, const Part& part);
    // The name by which others refer to the shape.
    std::string GetShapeId(const qro_drawing::AutoShape& shape);
    // The attributes of the open element that tell what the shape shows.
    void WriteDescription(const qro_drawing::Shape& shape);

private:
    void HandleShape(const qro_drawing::Shape& shape, const Part& part);
    void HandleGroupShape(const qro_drawing::GroupShape& group, const Part& part);
    void WriteFrame(const qro_drawing::GroupShape& diagram);
    // Whether the text follows the outline of the shape.
    static bool IsWordArt(const qro_drawing::AutoShape& shape);

    // Geometries.
    void WriteShapeType(const qro_drawing::AutoShape& shape);
    void WriteAdj(const qro_drawing::AutoShape& shape);
    void WriteOutline(const qro_drawing::AutoShape& shape);

    // Paint. Shapes without formats of their own have those of their style.
    std::string GetColor(const qro_common::Color& color) const;
    void WriteFillColor(const qro_drawing::AutoShape& shape);
    void WriteLineColor(const qro_drawing::AutoShape& shape);
    void WriteFill(const qro_drawing::AutoShape& shape, const Part& part);
    void WriteGradient(const qro_common::FillFormat& fill);
    void WriteStroke(const qro_drawing::AutoShape& shape);
    void WriteShadow(const qro_drawing::AutoShape& shape);
    void WriteImageData(const qro_drawing::AutoShape& shape, const Part& part);

    std::string GetNumber(int shapeId);

    // Texts.
    void WriteTextBox(const qro_drawing::AutoShape& shape, const Part& part);
    void WriteTextPath(const qro_drawing::AutoShape& shape);

    qro_xml::XMLWriter& xml_;
    const qro_drawing::FormatManager& formats_;
    const qro_common::ColorScheme* colors_;
    const VMLLayoutExporter& layout_;
    std::map<int, int> numbers_;  // by shape id
};

}  // namespace qro_drawing_filter
