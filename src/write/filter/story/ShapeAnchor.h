#pragma once

#include "base/NonCopyable.h"
#include "drawing/model/Shape.h"
#include "write/model/Forward.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_filter {

// Where the shape of an open drawing, picture or object will stand in the text.
class ShapeAnchor : public qro_base::NonCopyable {
public:
    ShapeAnchor() = default;
    ~ShapeAnchor() override { Release(nullptr); }

    qro_write::ShapePosition position;
    // The size that the element gives, in twips.
    qro_graphics::Rect bounds;

    // Ties a top-level shape to this anchor. Of several shapes the last one keeps the position.
    void Take(qro_drawing::Shape& shape) {
        if (shape_ != &shape) {
            Release(nullptr);
            shape_ = &shape;
            shapeBounds_ = new qro_write::WriteShapeBounds(bounds, &position);
            shape.SetClientBounds(shapeBounds_);
        }
        SetSize(bounds.width, bounds.height);
    }
    // The same for a later change of the size.
    void SetSize(float width, float height) {
        bounds.width = width;
        bounds.height = height;
        if (OwnsBounds())
            shapeBounds_->SetBounds(bounds);
    }
    // Sizes that are a part of something on the page, in the codes of anchors.
    void SetRelativeWidth(uint8_t relation, float part) {
        if (!OwnsBounds())
            return;
        SetPart(part, shapeBounds_->GetBounds().height);
        shapeBounds_->SetWidthRelation(relation);
        shapeBounds_->SetWidthRelative(true);
    }
    void SetRelativeHeight(uint8_t relation, float part) {
        if (!OwnsBounds())
            return;
        SetPart(shapeBounds_->GetBounds().width, part);
        shapeBounds_->SetHeightRelation(relation);
        shapeBounds_->SetHeightRelative(true);
    }
    // Puts the shape that was taken into the text, at the paragraph's end. The story knows it then,
    // and the shape's texts know where they stand.
    qro_write::ShapeNode& Append(const qro_write::Document& document, qro_write::Story& story,
                                 qro_text::ParagraphNode& paragraph, int runFormat);
    // The anchored shape's position is from now on that of its node.
    void Release(qro_write::ShapePosition* nodePosition) {
        if (OwnsBounds())
            shapeBounds_->SetShapePosition(nodePosition);
        shape_ = nullptr;
        shapeBounds_ = nullptr;
    }
    // Null until a shape is taken.
    qro_drawing::Shape* GetShape() const { return shape_; }

private:
    // Another anchor may have taken the shape since.
    bool OwnsBounds() const { return shape_ && shape_->GetClientBounds() == shapeBounds_; }

    void SetPart(float width, float height) {
        const qro_graphics::Rect& old = shapeBounds_->GetBounds();
        shapeBounds_->SetBounds({old.x, old.y, width, height});
    }

    qro_drawing::Shape* shape_ = nullptr;
    qro_write::WriteShapeBounds* shapeBounds_ = nullptr;  // the shape's
};

}  // namespace qro_write_filter
