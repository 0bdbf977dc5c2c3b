#pragma once

#include <map>
#include <optional>
#include <vector>

#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

namespace qro_common {
class FillFormat;
class LineFormat;
}  // namespace qro_common

namespace qro_drawing {

class AdjustValue;
class CoordinateSpace;
class Formula;
class GeoTextFormat;

// The results of guide formulas so far. They stay with the context that they were made for: a copy
// has none.
struct FormulaResults {
    FormulaResults() = default;
    FormulaResults(const FormulaResults&) {}
    FormulaResults& operator=(const FormulaResults&) {
        values.clear();
        return *this;
    }

    std::map<int, float> values;
    int depth = 0;
};

// The shape for which a geometry is evaluated. It keeps the result of every formula, so one
// context serves one pass over one shape on one thread; what changes later takes a new context.
// Whatever it points to is borrowed and may be null.
struct GeometryContext {
    const std::vector<Formula*>* formulas = nullptr;
    const AdjustValue* adjustValue = nullptr;
    // That of the path which is drawn; null for one that counts in the units of the frame.
    const CoordinateSpace* coordinateSpace = nullptr;
    // The laid-out shape, at the origin.
    std::optional<qro_graphics::Rect> frame;
    const qro_common::LineFormat* lineFormat = nullptr;
    const qro_common::FillFormat* fillFormat = nullptr;
    const GeoTextFormat* geoTextFormat = nullptr;

    // A formula is calculated when it is first asked for, and keeps the value of that axis. 0 for
    // a formula that doesn't exist.
    float GetFormulaResult(int index, bool horizontal) const;

    // From the coordinate space into the frame.
    qro_graphics::Point MapPoint(qro_graphics::Point point) const;
    // For distances, which have no origin.
    qro_graphics::Point MapOffset(qro_graphics::Point offset) const;

    mutable FormulaResults results{};
};

}  // namespace qro_drawing
