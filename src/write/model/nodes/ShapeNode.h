#pragma once

#include "text/nodes/Node.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_write {

// Anchors a shape in the text. The drawing containers own the shape.
class ShapeNode final : public qro_text::Node {
public:
    // Copies the position; without one the shape stands in line with the text.
    ShapeNode(int formatIndex, int shapeId, const ShapePosition* position)
        : Node(formatIndex), shapeId_(shapeId) {
        if (position)
            position_ = *position;
    }

    ShapeNode* Clone() const override { return new ShapeNode(*this); }
    ShapeNode* Create() const override { return new ShapeNode(GetFormatIndex(), -1, nullptr); }
    int GetNodeType() const override { return qro_text::NODE_SHAPE; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}
    uint8_t GetUsage() const override { return usage_; }
    void SetUsage(uint8_t usage) override { usage_ = usage; }

    // -1 for none.
    int GetShapeId() const { return shapeId_; }
    void SetShapeId(int shapeId) { shapeId_ = shapeId; }
    ShapePosition& GetShapePosition() { return position_; }
    const ShapePosition& GetShapePosition() const { return position_; }
    void SetShapePosition(const ShapePosition& position) { position_ = position; }

    // The character that stands for a shape in the paragraph's text.
    static constexpr char16_t GetShapeCharacter() { return 1; }

private:
    int shapeId_;
    ShapePosition position_;
    uint8_t usage_ = 0;
};

}  // namespace qro_write
