#pragma once

#include <string>
#include <string_view>

#include "drawing/filter/vml/VMLLayoutHandler.h"
#include "write/filter/story/ShapeAnchor.h"

namespace qro_write_filter {

// Places the VML shapes that stand in the text. Members of groups are left to the base class.
class WriteVMLLayoutHandler : public qro_drawing_filter::VMLLayoutHandler {
public:
    explicit WriteVMLLayoutHandler(qro_drawing_filter::VMLFilterContext& context)
        : VMLLayoutHandler(context) {}

    void HandleShapeStyle(qro_drawing::Shape& shape, const std::u16string& style,
                          const CssTable& css) override;
    void HandleWrapCoords(qro_drawing::Shape& shape, const std::u16string& value) override;
    void HandleLineFrom(qro_drawing::Shape& shape, const std::u16string& value) override;
    void HandleLineTo(qro_drawing::Shape& shape, const std::u16string& value,
                      const qro_graphics::Rect& group) override;
    void HandlePointBounds(qro_drawing::Shape& shape, const qro_graphics::Rect& bounds) override;
    void HandleWrapType(qro_drawing::Shape& shape, const std::u16string& value) override;

    // The anchor of the open picture or object; not owned, null outside them.
    ShapeAnchor* GetAnchor() const { return anchor_; }
    void SetAnchor(ShapeAnchor* anchor) { anchor_ = anchor; }

private:
    // Applies one property of a style.
    void HandleStyle(int cssId, std::u16string_view value, qro_drawing::Shape& shape);
    void SetSize(qro_drawing::Shape& shape, float width, float height);

    ShapeAnchor* anchor_ = nullptr;
};

}  // namespace qro_write_filter
