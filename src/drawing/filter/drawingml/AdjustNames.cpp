/*
 * Names an adjust value in two steps: a table lists the presets with names of their own, and the
 * general rule serves the others.
 */
#include "drawing/filter/drawingml/AdjustNames.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace qro_drawing_filter {

using qro_drawing::ShapeValue;

namespace {

// The presets whose adjust values aren't called "adj", or "adj1" and so on when there are more.
struct AdjustNames {
    ShapeValue::ShapeType preset;
    // Places that a row leaves out are empty views. PENTAGON thus gives "vf" for index 1 and an
    // empty name for index 2.
    std::string_view names[3];
};
constexpr AdjustNames ADJUST_NAMES[] = {
    {ShapeValue::BENT_CONNECTOR3, {"adj1"}}, {ShapeValue::CURVED_CONNECTOR3, {"adj1"}},
    {ShapeValue::FRAME, {"adj1"}},           {ShapeValue::MATH_PLUS, {"adj1"}},
    {ShapeValue::MATH_MINUS, {"adj1"}},      {ShapeValue::MATH_MULTIPLY, {"adj1"}},
    {ShapeValue::DECAGON, {"vf"}},           {ShapeValue::PENTAGON, {"hf", "vf"}},
    {ShapeValue::HEPTAGON, {"hf", "vf"}},    {ShapeValue::HEXAGON, {"adj", "vf"}},
    {ShapeValue::STAR6, {"adj", "hf"}},      {ShapeValue::STAR10, {"adj", "hf"}},
    {ShapeValue::STAR, {"adj", "hf", "vf"}}, {ShapeValue::STAR7, {"adj", "hf", "vf"}},
};

}  // namespace

std::string GetAdjustName(ShapeValue::ShapeType preset, int index, int count) {
    const auto own = std::ranges::find(ADJUST_NAMES, preset, &AdjustNames::preset);
    // A preset in the table ignores the count, so FRAME has "adj1" even for a single value. The
    // index must not be negative.
    if (own != std::end(ADJUST_NAMES))
        return std::string(index < std::ssize(own->names) ? own->names[index] : "");
    // Index 0 gives "adj" when the count is 1, but "adj1" when it is 2.
    return count == 1 ? "adj" : "adj" + std::to_string(index + 1);
}

}  // namespace qro_drawing_filter
