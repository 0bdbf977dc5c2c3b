#pragma once

#include "drawing/filter/vml/VMLLayoutExporter.h"
#include "write/filter/story/AnchorExtents.h"

namespace qro_drawing {
class FormatManager;
}

namespace qro_write_filter {

// Writes where the VML shapes stand that are anchored in the text. Members of groups are left to
// the base class.
class WriteVMLLayoutExporter : public qro_drawing_filter::VMLLayoutExporter {
public:
    explicit WriteVMLLayoutExporter(const qro_drawing::FormatManager& formats)
        : formats_(formats) {}

    // Of the next shape that is written.
    void SetOffsets(const ShapeOffsets& offsets) { offsets_ = offsets; }

    std::string GetShapeStyle(const qro_drawing::Shape& shape) const override;
    void WriteAttributes(qro_xml::XMLWriter& xml, const qro_drawing::Shape& shape) const override;
    void WriteWrap(qro_xml::XMLWriter& xml, const qro_drawing::Shape& shape) const override;

    // Whether the shape is a line in the text that is as wide as a part of its column.
    static bool IsHorizontalRule(const qro_drawing::Shape& shape);

private:
    const qro_drawing::FormatManager& formats_;
    ShapeOffsets offsets_;
};

}  // namespace qro_write_filter
