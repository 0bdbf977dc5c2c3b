/*
 * Finds the named dash style that comes closest to a line's own pattern. Add collects the dashes,
 * and FindNearest compares them with the named patterns, beginning at each dash in turn, and keeps
 * the smallest average difference.
 */
#include "drawing/filter/drawingml/CustomDash.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

namespace qro_drawing_filter {

using qro_common::LineValue;
using Dash = CustomDash::Dash;

namespace {

// The work grows with the square of this number: 12 dashes against a pattern of three take 12
// starts of 36 steps.
constexpr size_t MAX_DASHES = 12;

struct NamedPattern {
    LineValue::DashStyle style;
    // How many of the dashes below are set; the rest hold defaults and must not be compared.
    size_t count;
    Dash dashes[3];
};

constexpr NamedPattern PATTERNS[] = {
    {LineValue::DASH_SYS_DOT, 1, {{1, 1}}},
    {LineValue::DASH_DOT, 1, {{1, 3}}},
    {LineValue::DASH_SYS_DASH, 1, {{3, 1}}},
    {LineValue::DASH_DASH, 1, {{4, 3}}},
    {LineValue::DASH_LG_DASH, 1, {{8, 3}}},
    {LineValue::DASH_SYS_DASH_DOT, 2, {{3, 1}, {1, 1}}},
    {LineValue::DASH_DASH_DOT, 2, {{4, 3}, {1, 3}}},
    {LineValue::DASH_LG_DASH_DOT, 2, {{8, 3}, {1, 3}}},
    {LineValue::DASH_SYS_DASH_DOT_DOT, 3, {{3, 1}, {1, 1}, {1, 1}}},
    {LineValue::DASH_LG_DASH_DOT_DOT, 3, {{8, 3}, {1, 3}, {1, 3}}},
};

// Twice as long differs as much as half as long.
float GetDifference(float left, float right) {
    // Keeps zero and negative lengths out of the division and the logarithm.
    constexpr float SHORTEST = 0.1f;
    return std::abs(std::log(std::max(left, SHORTEST) / std::max(right, SHORTEST)));
}

// On average, over a stretch of the line in which both patterns end together.
float GetDifference(std::span<const Dash> own, size_t start, const NamedPattern& named) {
    // Two own dashes and three named ones make six steps, which repeat the own pattern three times
    // and the named one twice. Without own dashes the average would divide by zero; FindNearest
    // doesn't get here then.
    const size_t count = own.size() * named.count;
    float sum = 0;
    for (size_t i = 0; i < count; ++i) {
        const Dash& left = own[(start + i) % own.size()];
        const Dash& right = named.dashes[i % named.count];
        sum += GetDifference(left.length, right.length) + GetDifference(left.gap, right.gap);
    }
    return sum / static_cast<float>(count);
}

}  // namespace

void CustomDash::Add(const Dash& dash) {
    if (dashes_.size() < MAX_DASHES)
        dashes_.push_back(dash);
}

// Files begin a pattern with its dashes or with its dots.
LineValue::DashStyle CustomDash::FindNearest() const {
    LineValue::DashStyle nearest = LineValue::DASH_SOLID;
    float smallest = std::numeric_limits<float>::max();
    for (const NamedPattern& named : PATTERNS) {
        // {1, 3}, {4, 3} matches DASH_DASH_DOT exactly when it starts at its second dash.
        for (size_t start = 0; start < dashes_.size(); ++start) {
            const float difference = GetDifference(dashes_, start, named);
            // On a tie the earlier pattern of the table wins.
            if (difference < smallest) {
                smallest = difference;
                nearest = named.style;
            }
        }
    }
    return nearest;
}

}  // namespace qro_drawing_filter
