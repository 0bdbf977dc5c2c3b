/*
 * Combines two premultiplied colours channel by channel: the mode and both alphas give a weight
 * from 0 to 255 for each side, and Blend adds the weighted channels, alpha included. Create
 * answers with null for source over, so whoever holds a mode object has to take null for that
 * mode.
 */
#include "platform/standin/skia/SkXfermode.h"

#include <algorithm>

namespace {

/// How much of the source and of the destination is kept.
struct Share {
    uint32_t source;
    uint32_t destination;
};

Share shareOf(SkXfermode::Mode mode, uint32_t sourceAlpha, uint32_t destinationAlpha) {
    const uint32_t sourceRest = 255 - sourceAlpha;
    const uint32_t destinationRest = 255 - destinationAlpha;
    switch (mode) {
        case SkXfermode::kClear_Mode:
            return {0, 0};
        case SkXfermode::kSrc_Mode:
            return {255, 0};
        case SkXfermode::kDst_Mode:
            return {0, 255};
        case SkXfermode::kDstOver_Mode:
            return {destinationRest, 255};
        case SkXfermode::kSrcIn_Mode:
            return {destinationAlpha, 0};
        case SkXfermode::kDstIn_Mode:
            return {0, sourceAlpha};
        case SkXfermode::kSrcOut_Mode:
            return {destinationRest, 0};
        case SkXfermode::kDstOut_Mode:
            return {0, sourceRest};
        case SkXfermode::kSrcATop_Mode:
            return {destinationAlpha, sourceRest};
        case SkXfermode::kDstATop_Mode:
            return {destinationRest, sourceAlpha};
        case SkXfermode::kXor_Mode:
            return {destinationRest, sourceRest};
        default:
            // Source over ends here, and so does a value outside the enum.
            return {255, sourceRest};
    }
}

}  // namespace

SkXfermode* SkXfermode::Create(Mode mode) {
    return mode == kSrcOver_Mode ? nullptr : new SkXfermode(mode);
}

SkPMColor SkXfermode::Blend(Mode mode, SkPMColor source, SkPMColor destination) {
    const Share share = shareOf(mode, source >> 24, destination >> 24);
    SkPMColor result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const uint32_t sum = SkMulDiv255(source >> shift & 0xFF, share.source) +
                             SkMulDiv255(destination >> shift & 0xFF, share.destination);
        // The cap stops a sum above 255 from carrying into the next channel. In source over with
        // source alpha 0, channels of 255 on both sides would give 510.
        result |= std::min(sum, 255u) << shift;
    }
    return result;
}
