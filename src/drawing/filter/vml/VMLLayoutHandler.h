#pragma once

#include <string>

#include "base/AKHashMap.h"
#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"

namespace qro_drawing {
class Shape;
}

namespace qro_drawing_filter {

class VMLFilterContext;

// Reads the attributes that place a VML shape. This class places the members of groups; a
// document's own handler derives from it and places the shapes that stand in the text.
class VMLLayoutHandler : public qro_base::NonCopyable {
public:
    // From the names of style properties to VMLConstants::CSS.
    using CssTable = qro_base::AKHashMap<char16_t, int>;

    explicit VMLLayoutHandler(VMLFilterContext& context) : context_(context) {}

    virtual void HandleShapeStyle(qro_drawing::Shape& /*shape*/, const std::u16string& /*style*/,
                                  const CssTable& /*css*/) {}
    virtual void HandleWrapCoords(qro_drawing::Shape& /*shape*/, const std::u16string& /*value*/) {}
    virtual void HandleLineFrom(qro_drawing::Shape& /*shape*/, const std::u16string& /*value*/) {}
    virtual void HandleLineTo(qro_drawing::Shape& /*shape*/, const std::u16string& /*value*/,
                              const qro_graphics::Rect& /*group*/) {}
    virtual void HandleWrapType(qro_drawing::Shape& /*shape*/, const std::u16string& /*value*/) {}

protected:
    VMLFilterContext& context_;
};

}  // namespace qro_drawing_filter
