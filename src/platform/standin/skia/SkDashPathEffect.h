#pragma once

#include <vector>

#include "platform/standin/skia/SkPathEffect.h"

/// Breaks lines into dashes: intervals of drawn and empty length take turns.
class SkDashPathEffect : public SkPathEffect {
public:
    /// With `scaleToFit` the intervals are stretched so that a whole number of periods fills each
    /// contour.
    SkDashPathEffect(const float intervals[], int count, float phase, bool scaleToFit = false);

    Result filterPath(const SkPath& source, float scale, SkPath* result) const override;
    Kind kind() const override { return Kind::dash; }
    void write(SkPictureWriter& writer) const override;

private:
    std::vector<float> intervals_;
    float period_ = 0;
    float phase_;
    bool scaleToFit_;
};
