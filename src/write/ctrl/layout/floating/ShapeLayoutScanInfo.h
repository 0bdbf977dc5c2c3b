#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "write/ctrl/layout/floating/FloatingShapeLayoutRef.h"

namespace qro_drawing {
class Shape;
}
namespace qro_drawing_ctrl {
class ShapeLayout;
}

namespace qro_write_ctrl {

// The shapes of a page, in the order in which they were found.
class ShapeLayoutScanInfo : public qro_base::NonCopyable {
public:
    struct InlineShape {
        const qro_drawing::Shape* shape;
        qro_drawing_ctrl::ShapeLayout* layout;  // belongs to the view
    };
    using FloatingShapes = std::vector<std::unique_ptr<FloatingShapeLayoutRef>>;

    const std::vector<InlineShape>& GetInlineShapes() const { return inlineShapes_; }
    // Those behind the text, or the others; of the body, or of the header and footer.
    const FloatingShapes& GetFloatingShapes(bool headerFooter, bool behind) const {
        return floatingShapes_[headerFooter][behind];
    }

    // A shape is listed once, with what was found last: floating tables are met in their column and
    // on their page.
    void AddInlineShape(const qro_drawing::Shape& shape, qro_drawing_ctrl::ShapeLayout* layout) {
        std::erase_if(inlineShapes_, [&](const InlineShape& item) { return item.shape == &shape; });
        inlineShapes_.push_back({&shape, layout});
    }
    // Takes ownership.
    void AddFloatingShape(bool headerFooter, bool behind, FloatingShapeLayoutRef* reference) {
        FloatingShapes& shapes = floatingShapes_[headerFooter][behind];
        std::erase_if(shapes, [&](const auto& item) {
            return &item->GetFloatingShapeLayout() == &reference->GetFloatingShapeLayout();
        });
        shapes.emplace_back(reference);
    }

private:
    std::vector<InlineShape> inlineShapes_;
    FloatingShapes floatingShapes_[2][2];
};

}  // namespace qro_write_ctrl
