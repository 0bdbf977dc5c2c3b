/*
 * Gives arguments the results of the shape's formulas and maps points of the path into the frame.
 * Results are kept in the context, so a formula that several others use need not be worked out
 * again. Formulas and their arguments call back into GetFormulaResult, which is why the depth is
 * counted there.
 */
#include "drawing/model/geometry/GeometryContext.h"

#include "base/ScopedValue.h"
#include "drawing/model/geometry/CoordinateSpace.h"
#include "drawing/model/geometry/Formula.h"

namespace qro_drawing {

namespace {

// Files may chain formulas without end, or in a circle.
constexpr int MAX_FORMULA_DEPTH = 500;

// An empty space maps onto the edge of the frame.
float Scale(float value, float from, float to) {
    return from == 0 ? 0 : to * (value / from);
}

}  // namespace

float GeometryContext::GetFormulaResult(int index, bool horizontal) const {
    if (!formulas || index < 0 || static_cast<size_t>(index) >= formulas->size())
        return 0;
    if (const auto known = results.values.find(index); known != results.values.end())
        return known->second;
    const Formula* const formula = (*formulas)[static_cast<size_t>(index)];
    if (!formula || results.depth >= MAX_FORMULA_DEPTH)
        return 0;
    const qro_base::ScopedValue nesting(results.depth, results.depth + 1);
    // The formula is worked out before emplace, which keeps an entry that is already there. In a
    // circle the innermost result for an index is stored first, and the outer calls return it
    // instead of their own.
    return results.values.emplace(index, formula->GetResult(this, horizontal)).first->second;
}

qro_graphics::Point GeometryContext::MapPoint(qro_graphics::Point point) const {
    if (!coordinateSpace)
        return point;
    const qro_graphics::Rect& space = coordinateSpace->GetRect();
    const qro_graphics::Rect target = frame.value_or(qro_graphics::Rect());
    // With a space 21600 wide at 0 and a frame 1440 wide at 100, x 10800 becomes 100 + 720 = 820.
    return qro_graphics::Point(target.x, target.y) +
           MapOffset(point - qro_graphics::Point(space.x, space.y));
}

qro_graphics::Point GeometryContext::MapOffset(qro_graphics::Point offset) const {
    if (!coordinateSpace)
        return offset;
    const qro_graphics::Rect& space = coordinateSpace->GetRect();
    const qro_graphics::Rect target = frame.value_or(qro_graphics::Rect());
    return {Scale(offset.x, space.width, target.width),
            Scale(offset.y, space.height, target.height)};
}

}  // namespace qro_drawing
