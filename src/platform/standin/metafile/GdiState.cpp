#include "platform/standin/metafile/GdiState.h"

namespace {

float divide(float value, float divisor) {
    return divisor == 0 ? 1 : value / divisor;
}

}  // namespace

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
    const float even = std::min(std::abs(free.x), std::abs(free.y));
    return {std::copysign(even, free.x), std::copysign(even, free.y)};
}

SkMatrix GdiMapping::matrix() const {
    SkMatrix result = toTarget;
    result.preConcat(SkMatrix::Translate(viewportOrigin.x, viewportOrigin.y));
    result.preConcat(SkMatrix::Scale(scale().x, scale().y));
    result.preConcat(SkMatrix::Translate(-windowOrigin.x, -windowOrigin.y));
    result.preConcat(world);
    return result;
}
