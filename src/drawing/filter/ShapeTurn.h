#pragma once

namespace qro_drawing {
class GroupShape;
class Shape;
}  // namespace qro_drawing

namespace qro_drawing_filter {

// How a shape is turned and mirrored in VML and in binary drawings.
struct ShapeTurn {
    float rotation = 0;  // in degrees
    bool flipHorizontal = false;
    bool flipVertical = false;

    static ShapeTurn Get(const qro_drawing::Shape& shape);
    // Binary drawings store the bounds of such shapes as they are seen.
    bool LiesOnSide() const;
};

// Members are written as so many units for each of theirs: a space that is only some units wide
// would lose them, because others read whole numbers.
float GetMemberScale(const qro_drawing::GroupShape* group);

}  // namespace qro_drawing_filter
