/*
 * Copies strokes and splits a line type into dashes and parallel lines. A copy clones the path
 * effect, so no two strokes own the same one.
 */
#include "common/renderer/Stroke.h"

namespace qro_renderer {

Stroke::Stroke(const Stroke& other)
    : width_(other.width_),
      miterLimit_(other.miterLimit_),
      cap_(other.cap_),
      join_(other.join_),
      type_(other.type_),
      dashType_(other.dashType_),
      compoundStyle_(other.compoundStyle_),
      startArrow_(other.startArrow_),
      endArrow_(other.endArrow_),
      pathEffect_(other.pathEffect_ ? other.pathEffect_->Clone() : nullptr) {}

// The temporary selects the move assignment. Since the copy is finished first, an exception in
// Clone leaves this stroke unchanged.
Stroke& Stroke::operator=(const Stroke& other) {
    return *this = Stroke(other);
}

void Stroke::SetType(StrokeType::TYPE type, bool keepDashType) {
    type_ = type;
    if (!keepDashType)
        ResolveType(type, dashType_, compoundStyle_);
}

void Stroke::ResolveType(StrokeType::TYPE type, StrokeType::TYPE& dashType,
                         StrokeType::COMPOUNDSTYLE& compound) {
    // Relies on the numeric order of the types: DASH (5) is its own dash type with a single line,
    // while TRIPLE (32) becomes SOLID with three.
    if (type < StrokeType::SHAPE_DOUBLE) {
        dashType = type;
        compound = StrokeType::SINGLE_LINE;
        return;
    }
    dashType = StrokeType::SOLID;
    if (type == StrokeType::SHAPE_DOUBLE || type == StrokeType::DOUBLE)
        compound = StrokeType::DOUBLE_LINE;
    else if (type == StrokeType::TRIPLE)
        compound = StrokeType::TRIPLE_LINE;
}

}  // namespace qro_renderer
