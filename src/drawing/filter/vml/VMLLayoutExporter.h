#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_drawing {
class Shape;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_drawing_filter {

// Writes where a VML shape stands. This class knows the members of groups, which count in the units
// of their group; a document's own writer derives from it and knows the shapes in the text.
class VMLLayoutExporter : public qro_base::NonCopyable {
public:
    // The properties of the shape's style.
    virtual std::string GetShapeStyle(const qro_drawing::Shape& shape) const;
    // The attributes that tell how the shape stands in the text.
    virtual void WriteAttributes(qro_xml::XMLWriter& /*xml*/,
                                 const qro_drawing::Shape& /*shape*/) const {}
    // The element that tells how text flows around the shape.
    virtual void WriteWrap(qro_xml::XMLWriter& /*xml*/, const qro_drawing::Shape& /*shape*/) const {
    }

protected:
    // Each with a semicolon before it; empty for a shape that is neither turned nor mirrored.
    static std::string GetTurn(const qro_drawing::Shape& shape);
};

}  // namespace qro_drawing_filter
