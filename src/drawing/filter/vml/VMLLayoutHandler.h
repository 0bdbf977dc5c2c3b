#pragma once

#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"
#include "drawing/filter/vml/StyleDeclarations.h"

namespace qro_drawing {
class Shape;
}

namespace qro_drawing_filter {

class VMLFilterContext;

// Reads the attributes that place a VML shape. This class places the members of groups, which count
// in the units of their group; a document's own handler derives from it and places the shapes that
// stand in the text.
class VMLLayoutHandler : public qro_base::NonCopyable {
public:
    using CssTable = qro_drawing_filter::CssTable;

    explicit VMLLayoutHandler(VMLFilterContext& context) : context_(context) {}

    virtual void HandleShapeStyle(qro_drawing::Shape& shape, const std::u16string& style,
                                  const CssTable& css);
    virtual void HandleWrapCoords(qro_drawing::Shape& /*shape*/, const std::u16string& /*value*/) {}
    // The ends of a line, as offsets in `group`. The first one comes first.
    virtual void HandleLineFrom(qro_drawing::Shape& shape, const std::u16string& value);
    virtual void HandleLineTo(qro_drawing::Shape& shape, const std::u16string& value,
                              const qro_graphics::Rect& group);
    // The box of a line through several points.
    virtual void HandlePointBounds(qro_drawing::Shape& shape, const qro_graphics::Rect& bounds);
    virtual void HandleWrapType(qro_drawing::Shape& /*shape*/, const std::u16string& /*value*/) {}

protected:
    // Applies one property of a style. Those of shapes in the text are ignored.
    void HandleStyle(int cssId, std::u16string_view value, qro_drawing::Shape& shape);
    // Shapes run from the upper left to the lower right. A line that doesn't is mirrored.
    static void HandleLineDirection(qro_drawing::Shape& shape, float width, float height);

    VMLFilterContext& context_;
};

}  // namespace qro_drawing_filter
