#pragma once

#include "common/renderer/PathEffect.h"

#include <vector>

namespace qro_renderer {

// Breaks a stroke into dashes: dash, gap, dash, gap, ... in the unit of the path.
class DashPathEffect : public PathEffect {
public:
    explicit DashPathEffect(std::vector<float> intervals, float phase = 0)
        : PathEffect(DASH), phase_(phase), intervals_(std::move(intervals)) {}

    DashPathEffect* Clone() const override { return new DashPathEffect(*this); }

    int GetIntervalCount() const { return static_cast<int>(intervals_.size()); }
    const std::vector<float>& GetIntervals() const { return intervals_; }
    // How far into the pattern the stroke begins.
    float GetPhase() const { return phase_; }

private:
    float phase_;
    std::vector<float> intervals_;
};

}  // namespace qro_renderer
