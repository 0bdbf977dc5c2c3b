#pragma once

#include <map>
#include <string_view>

#include "base/NonCopyable.h"
#include "drawing/filter/drawingml/ShapeFormatExporter.h"

namespace qro_drawing {
class AutoShape;
class GroupShape;
class IDrawingGroupContainer;
class Image;
class Shape;
struct ShapeBounds;
class TextFormat;
}  // namespace qro_drawing
namespace qro_filter_import_openxml {
class OpenXMLExportRelsManager;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_drawing_filter {

class DrawingMLTextBoxExporter;

// Writes shapes as DrawingML: pictures, charts, and shapes and groups with their places and texts.
class DrawingMLExporter : public qro_base::NonCopyable {
public:
    // The part that is being written.
    struct Part {
        qro_filter_import_openxml::OpenXMLExportRelsManager& relations;
        DrawingMLTextBoxExporter& textBoxes;
    };

    DrawingMLExporter(qro_xml::XMLWriter& xml, const qro_drawing::IDrawingGroupContainer& drawings)
        : xml_(xml), drawings_(drawings), formats_(xml, drawings) {}

    // The graphic object of a shape that is in no group.
    void Write(const qro_drawing::Shape& shape, const Part& part);
    // The picture that the shape shows; null when it shows none.
    const qro_drawing::Image* FindImage(const qro_drawing::Shape& shape) const;

    // Also one whose picture is missing.
    bool IsPicture(const qro_drawing::Shape& shape) const;
    ShapeFormatExporter& GetFormatExporter() { return formats_; }
    // The attributes of the open element that tell what the shape shows.
    void WriteDescription(const qro_drawing::Shape& shape);
    // The elements in that one: where a click on the shape leads, and whether it only decorates.
    void WriteDetails(const qro_drawing::Shape& shape, const Part& part);
    // How far the text stays away from the room that the outline leaves it.
    static qro_graphics::Insets GetTextInsets(const qro_drawing::TextFormat& text,
                                              const qro_drawing::AutoShape& shape);

private:
    // A member of a group has a number in it; 0 for other shapes.
    void WriteShape(const qro_drawing::Shape& shape, int number, const Part& part);
    void WriteImage(const qro_drawing::Shape& shape, const Part& part);
    void WriteGroupContent(const qro_drawing::GroupShape& group, const Part& part);
    void WriteFrame(const qro_drawing::ShapeBounds& bounds, int number);
    void WriteMember(const qro_drawing::Shape& shape, int number, const Part& part);
    void WriteChart(int relationship);
    void WriteShapePosition(std::string_view name, const qro_drawing::Shape& shape);
    void WriteLink(const qro_drawing::Shape& shape, const Part& part);
    void WriteNames(std::string_view element, const qro_drawing::Shape& shape, int number,
                    std::string_view name, const Part& part);
    void WriteLocks(const qro_drawing::AutoShape& shape);
    void WriteTextFormat(const qro_drawing::TextFormat& text, const qro_drawing::AutoShape& shape);
    void WriteTextBox(const qro_drawing::Shape& shape, const Part& part);

    // Where a shape stands in its chain of linked text boxes.
    struct ChainPlace {
        int chainId;
        int sequence;  // 0 for the first box
    };
    ChainPlace FindChainPlace(const qro_drawing::Shape& shape);

    qro_xml::XMLWriter& xml_;
    const qro_drawing::IDrawingGroupContainer& drawings_;
    ShapeFormatExporter formats_;
    std::map<const qro_drawing::Shape*, int> chainIds_;  // by their first boxes
};

}  // namespace qro_drawing_filter
