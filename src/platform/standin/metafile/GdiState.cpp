/*
 * Works out how a point in a metafile's units becomes one in pixels of the target. scale() gives
 * the factors from page to device for the current mode, and matrix() sets them between the two
 * origins, with the world transform before and toTarget after. Nothing is cached, so a changed
 * field counts from the next call on.
 */
#include "platform/standin/metafile/GdiState.h"

#include <algorithm>
#include <iterator>

namespace {

// An extent of 0 leaves its axis at a factor of 1 instead of infinity.
float divide(float value, float divisor) {
    return divisor == 0 ? 1 : value / divisor;
}

}  // namespace

SkMatrix GdiReadMatrix(RecordReader& record) {
    float values[6];
    std::generate(std::begin(values), std::end(values), [&] { return record.f32(); });
    // The second and third numbers change places: 1 2 3 4 5 6 becomes the rows 1 3 5, 2 4 6 and 0
    // 0 1.
    const float matrix[] = {values[0], values[2], values[4], values[1], values[3],
                            values[5], 0,         0,         1};
    SkMatrix result;
    result.set9(matrix);
    return result;
}

SkPoint GdiMapping::scale() const {
    // Units with a real length, and y upwards.
    const auto upwards = [&](float unitsPerMillimetre) {
        return SkPoint{pixelsPerMillimetre / unitsPerMillimetre,
                       -pixelsPerMillimetre / unitsPerMillimetre};
    };
    switch (mode) {
        case kTenthMillimetres:
            return upwards(10);
        case kHundredthMillimetres:
            return upwards(100);
        case kHundredthInches:
            return upwards(100 / 25.4f);
        case kThousandthInches:
            return upwards(1000 / 25.4f);
        case kTwips:
            return upwards(1440 / 25.4f);
        case kEvenScales:
        case kFreeScales:
            break;
        default:
            return {1, 1};
    }
    const SkPoint free{divide(viewportExtent.x, windowExtent.x),
                       divide(viewportExtent.y, windowExtent.y)};
    if (mode == kFreeScales) {
        return free;
    }
    // The smaller size serves both axes and each keeps its sign: 2 and -3 become 2 and -2.
    const float even = std::min(std::abs(free.x), std::abs(free.y));
    return {std::copysign(even, free.x), std::copysign(even, free.y)};
}

SkMatrix GdiMapping::matrix() const {
    // preConcat puts a step before those already there, so a point meets them from the last line
    // up: world first, toTarget last.
    SkMatrix result = toTarget;
    result.preConcat(SkMatrix::Translate(viewportOrigin.x, viewportOrigin.y));
    result.preConcat(SkMatrix::Scale(scale().x, scale().y));
    result.preConcat(SkMatrix::Translate(-windowOrigin.x, -windowOrigin.y));
    result.preConcat(world);
    return result;
}
