#pragma once

#include <cstdint>

#include "common/graphics/Rect.h"
#include "drawing/model/ClientBounds.h"
#include "write/model/Forward.h"
#include "write/model/formats/AnchorValue.h"

namespace qro_write {

// The rectangle of a shape as its anchor gives it, in twips.
class WriteShapeBounds final : public qro_drawing::ClientBounds {
public:
    // The position is that of the node that anchors the shape; not owned, may be null.
    explicit WriteShapeBounds(const qro_graphics::Rect& bounds = {},
                              ShapePosition* position = nullptr)
        : bounds_(bounds), position_(position) {}

    // The copy has no position: it belongs to no node yet.
    WriteShapeBounds* Clone() const override {
        auto* copy = new WriteShapeBounds(*this);
        copy->position_ = nullptr;
        return copy;
    }

    float GetX() const override { return bounds_.x; }
    float GetY() const override { return bounds_.y; }
    float GetWidth() const override { return bounds_.width; }
    float GetHeight() const override { return bounds_.height; }
    const qro_graphics::Rect& GetBounds() const { return bounds_; }
    void SetBounds(const qro_graphics::Rect& bounds) { bounds_ = bounds; }

    ShapePosition* GetShapePosition() const { return position_; }
    void SetShapePosition(ShapePosition* position) { position_ = position; }

    // What a relative width or height refers to, in the codes of anchors, and whether it is one.
    uint8_t GetWidthRelation() const { return widthRelation_; }
    void SetWidthRelation(uint8_t relation) { widthRelation_ = relation; }
    uint8_t GetHeightRelation() const { return heightRelation_; }
    void SetHeightRelation(uint8_t relation) { heightRelation_ = relation; }
    bool GetWidthRelative() const { return widthRelative_; }
    void SetWidthRelative(bool relative) { widthRelative_ = relative; }
    bool GetHeightRelative() const { return heightRelative_; }
    void SetHeightRelative(bool relative) { heightRelative_ = relative; }

private:
    qro_graphics::Rect bounds_;
    ShapePosition* position_;
    uint8_t widthRelation_ = AnchorValue::MARGIN;
    uint8_t heightRelation_ = AnchorValue::MARGIN;
    bool widthRelative_ = false;
    bool heightRelative_ = false;
};

}  // namespace qro_write
