/*
 * Cleans up the intervals once, then walks along each flattened contour and adds a segment for
 * each dash. Dashes come out as open lines that still have to be stroked.
 */
#include "platform/standin/skia/SkDashPathEffect.h"

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkPathMeasure.h"
#include "platform/standin/skia/SkPictureFile.h"

namespace {

// More dashes than this can't be told apart from a solid line.
constexpr float kMostDashes = 100000;

}  // namespace

SkDashPathEffect::SkDashPathEffect(const float intervals[], int count, float phase, bool scaleToFit)
    : phase_(std::isfinite(phase) ? phase : 0), scaleToFit_(scaleToFit) {
    for (int i = 0; i < count; ++i) {
        intervals_.push_back(std::isfinite(intervals[i]) ? std::max(intervals[i], 0.0f) : 0);
        period_ += intervals_.back();
    }
    // The walk reads intervals in pairs, so {5, 3, 2} becomes {5, 3, 2, 0}.
    if (intervals_.size() % 2 != 0) {
        intervals_.push_back(0);
    }
}

SkPathEffect::Result SkDashPathEffect::filterPath(const SkPath& source, float scale,
                                                  SkPath* result) const {
    // Without a length to advance by, the walk would never end.
    if (!(period_ > 0)) {
        return Result::unchanged;
    }
    result->reset();
    float dashes = 0;
    // The larger the scale, the finer the lines; the minimum avoids dividing by zero.
    for (const SkContour& contour : SkFlattenPath(source, 0.1f / std::max(scale, 1e-6f))) {
        const float length = contour.length();
        dashes += length / period_ * static_cast<float>(intervals_.size() / 2);
        if (!(dashes <= kMostDashes)) {
            return Result::unchanged;
        }
        float stretch = 1;
        if (scaleToFit_ && length > 0) {
            // A length of 100 and a period of 30 give 3.33 periods, rounded to 3, so everything is
            // stretched by 1.11. At least one period is assumed for short contours.
            stretch = length / period_ / std::max(std::round(length / period_), 1.0f);
        }
        const double period = double{period_} * stretch;
        double offset = std::fmod(double{phase_} * stretch, period);
        // `fmod` keeps the sign: phase -3 with period 10 becomes 7, and the walk starts at -7.
        offset += offset < 0 ? period : 0;
        double at = -offset;
        while (at < length) {
            for (size_t i = 0; i < intervals_.size() && at < length; i += 2) {
                const double end = at + double{intervals_[i]} * stretch;
                // Dashes that end before the contour starts are skipped. Those of no length are
                // still passed on.
                if (end >= 0 && (end > at || at >= 0)) {
                    contour.getSegment(static_cast<float>(at), static_cast<float>(end), true,
                                       result);
                }
                at = end + double{intervals_[i + 1]} * stretch;
            }
        }
    }
    return Result::stroke;
}

void SkDashPathEffect::write(SkPictureWriter& writer) const {
    writer.writeList(intervals_);
    writer.write(phase_);
    writer.write(static_cast<uint32_t>(scaleToFit_ ? 1 : 0));
}
