/*
 * Stores gradient stops and marks them as set, whether they come by value or as a list of pointers
 * to take over.
 */
#include "common/shapes/GradientFill.h"

#include <memory>
#include <utility>

namespace qro_common {

void GradientFill::SetGradientStops(std::vector<GradientStop> stops) {
    gradientStops_ = std::move(stops);
    Mark(GRADIENT_STOPS);
}

void GradientFill::SetGradientStops(std::vector<GradientStop*>* stops) {
    const std::unique_ptr<std::vector<GradientStop*>> list(stops);
    std::vector<GradientStop> values;
    if (list) {
        for (GradientStop* stop : *list) {
            // Null entries are dropped; other stops are moved out and their objects deleted at
            // once.
            if (stop)
                values.push_back(std::move(*std::unique_ptr<GradientStop>(stop)));
        }
    }
    // A null list arrives here as no values, which empties the stops and still marks them.
    SetGradientStops(std::move(values));
}

}  // namespace qro_common
