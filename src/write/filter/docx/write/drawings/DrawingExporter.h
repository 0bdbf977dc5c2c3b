#pragma once

#include <string>
#include <string_view>

#include "drawing/filter/drawingml/DrawingMLExporter.h"
#include "drawing/filter/vml/VMLExporter.h"
#include "write/filter/docx/write/drawings/WriteVMLLayoutExporter.h"

namespace qro_common {
class OleData;
}
namespace qro_drawing {
class GroupShape;
class Shape;
}  // namespace qro_drawing
namespace qro_write {
class Document;
class ShapeNode;
class ShapePosition;
}  // namespace qro_write

namespace qro_write_filter {

class DocxExportContext;

// Writes what anchors drawings in the text: their places, and how the text flows around them.
class DrawingExporter : public qro_base::NonCopyable {
public:
    DrawingExporter(const qro_write::Document& document, DocxExportContext& context,
                    qro_xml::XMLWriter& xml);

    // The shape of the node, with the text that the part's writer has for it. In a text box all
    // drawings stand in line with the text. The object is the one that the shape shows, or null.
    void Export(const qro_write::ShapeNode& node, bool insideTextBox,
                const qro_common::OleData* object,
                qro_drawing_filter::DrawingMLTextBoxExporter& textBoxes);
    // An object that no picture shows, with an empty frame.
    void ExportObject(const qro_common::OleData& object,
                      qro_drawing_filter::DrawingMLTextBoxExporter& textBoxes);

    qro_drawing_filter::ShapeFormatExporter& GetFormatExporter() {
        return shapes_.GetFormatExporter();
    }

private:
    using Part = qro_drawing_filter::DrawingMLExporter::Part;

    void ExportVML(const qro_drawing::Shape& shape, const qro_write::ShapeNode& node,
                   const Part& part);
    void ExportDrawing(const qro_drawing::Shape& shape, const qro_write::ShapeNode& node,
                       bool isInline, const Part& part);
    void ExportInlineShape(const qro_drawing::Shape& shape, const qro_write::ShapeNode& node,
                           const Part& part);
    void ExportFloatingShape(const qro_drawing::Shape& shape, const qro_write::ShapeNode& node,
                             const Part& part);
    void ExportObject(const qro_common::OleData& object, const qro_drawing::AutoShape* picture,
                      const Part& part);

    // The objects that members of the group show stand beside it.
    void ExportMemberObjects(const qro_drawing::GroupShape& group);
    void WriteObject(const qro_common::OleData& object, const std::string& shapeId);

    void ExportEffectExtent(const qro_drawing::Shape& shape, const qro_write::ShapeNode& node);
    void ExportDistances(const qro_write::ShapePosition& position);
    void ExportRelativeSize(const qro_drawing::Shape& shape);
    void ExportExtent(const qro_drawing::Shape& shape);
    // The names of the shape, and the shape itself.
    void ExportShape(const qro_drawing::Shape& shape, const qro_write::ShapePosition& position,
                     const Part& part);
    // One of the two coordinates.
    struct Place;
    void ExportPlace(const Place& place);
    void ExportWrap(const qro_write::ShapePosition& position);
    void ExportWrapPolygon(const qro_write::ShapePosition& position);

    const qro_write::Document& document_;
    DocxExportContext& context_;
    qro_xml::XMLWriter& xml_;
    qro_drawing_filter::DrawingMLExporter shapes_;
    WriteVMLLayoutExporter vmlLayout_;
    qro_drawing_filter::VMLExporter vmlShapes_;
    int lastNumber_ = 0;  // of the drawings and objects in the package
};

}  // namespace qro_write_filter
