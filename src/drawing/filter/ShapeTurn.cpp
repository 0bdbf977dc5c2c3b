/*
 * Works out how the older formats write a shape's rotation and flips, whether it lies on its side,
 * and by what factor the members of a group are scaled.
 */
#include "drawing/filter/ShapeTurn.h"

#include <cmath>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"

namespace qro_drawing_filter {

namespace {

// The trapezoid of these formats stands upside down.
bool IsFlippedVertically(const qro_drawing::Shape& shape) {
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    // The comparison below works as an exclusive or: a trapezoid that is flipped in the model
    // comes out unflipped, and one that isn't comes out flipped.
    const bool isTurned = autoShape && !autoShape->IsVML() &&
                          autoShape->GetShapeType() == qro_drawing::ShapeValue::TRAPEZOID;
    return shape.GetFlipVertical() != isTurned;
}

}  // namespace

// Readers turn a shape the other way round once they know that it is mirrored.
ShapeTurn ShapeTurn::Get(const qro_drawing::Shape& shape) {
    ShapeTurn turn{shape.GetRotation(), shape.GetFlipHorizontal(), IsFlippedVertically(shape)};
    // With just one flip, 30 degrees become 330. Zero is left out, as it would become 360.
    if (turn.rotation != 0 && turn.flipHorizontal != turn.flipVertical)
        turn.rotation = 360 - turn.rotation;
    return turn;
}

bool ShapeTurn::LiesOnSide() const {
    // The second fmod handles negative angles: -60 becomes 120 and lies on its side, while 315
    // becomes 135 and doesn't.
    const float angle = std::fmod(std::fmod(rotation, 180.0f) + 180.0f, 180.0f);
    return angle >= 45 && angle < 135;
}

float GetMemberScale(const qro_drawing::GroupShape* group) {
    constexpr float SMALL = 10;
    constexpr float EMU_PER_TWIP = 635;
    if (!group)
        return 1;
    const qro_drawing::ShapeBounds& space = group->GetChildBounds();
    const auto isSmall = [](float side) { return side > 0 && side < SMALL; };
    return isSmall(space.width) || isSmall(space.height) ? EMU_PER_TWIP : 1;
}

}  // namespace qro_drawing_filter
