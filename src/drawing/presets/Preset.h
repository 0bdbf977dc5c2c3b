#pragma once

#include <algorithm>
#include <array>
#include <initializer_list>

#include "drawing/model/ShapeValue.h"

namespace qro_drawing {

class GeometryProperties;

// What a shape type gives its shapes, either in VML or in DrawingML.
struct Preset {
    struct AdjustValues {
        constexpr AdjustValues() = default;
        constexpr AdjustValues(std::initializer_list<int> list)
            : count(static_cast<int>(list.size())) {
            std::copy(list.begin(), list.end(), values.begin());
        }

        std::array<int, 8> values{};
        int count = 0;
    };
    // In twips.
    struct Size {
        float width = 0;
        float height = 0;
    };

    ShapeValue::ShapeType type;
    // Fills an empty geometry.
    void (*build)(GeometryProperties* geometry);
    // None leaves a shape the values that it has.
    AdjustValues adjustValues{};
    // Of a newly drawn shape; 0 for one without a size of its own.
    Size size{};
};

}  // namespace qro_drawing
