#pragma once

#include "common/renderer/RasterOpMode.h"

namespace qro_renderer {

// How a paint combines with what it covers.
class XferMode {
public:
    XferMode() = default;
    explicit XferMode(RasterOpMode::MODE mode) : mode_(mode) {}

    RasterOpMode::MODE GetMode() const { return mode_; }
    void SetMode(const RasterOpMode::MODE& mode) { mode_ = mode; }

private:
    RasterOpMode::MODE mode_ = RasterOpMode::NONE;
};

}  // namespace qro_renderer
