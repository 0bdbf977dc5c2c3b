#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "drawing/ctrl/render/DrawingCacheManager.h"
#include "drawing/model/ShapeBounds.h"
#include "write/model/Forward.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

// What the user can change about a shape. The shapes of a group and the text in it aren't part of
// it.
class ShapeState {
public:
    // The anchor is null for a shape in a group.
    ShapeState(const qro_drawing::Shape& shape, const qro_write::ShapeNode* anchor);

    void Restore(qro_drawing::Shape& shape, qro_write::ShapeNode* anchor) const;

    bool operator==(const ShapeState&) const = default;
    // Whether the shape is the same, but stands elsewhere.
    bool IsMoved(const ShapeState& other) const;
    // The first of the shape's bitmaps that look different in the other state. The later ones are
    // made from it. Empty when all can stay.
    std::optional<qro_drawing_ctrl::DrawingCacheManager::Type> FindOutdatedBitmap(
        const ShapeState& other) const;

private:
    // The place of the shape as the document's own record has it.
    struct ClientFrame {
        qro_graphics::Rect bounds;
        uint8_t widthRelation;
        uint8_t heightRelation;
        bool widthRelative;
        bool heightRelative;

        bool operator==(const ClientFrame&) const = default;
    };

    static constexpr int FORMAT_COUNT = 12;

    qro_drawing::ShapeBounds bounds_;
    float rotation_;
    bool flipHorizontal_;
    bool flipVertical_;
    bool lockAspectRatio_;
    std::array<int, FORMAT_COUNT> formats_;
    std::optional<ClientFrame> clientFrame_;
    std::optional<qro_write::ShapePosition> position_;
};

}  // namespace qro_write_ctrl
