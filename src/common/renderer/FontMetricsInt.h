#pragma once

namespace qro_renderer {

// Line metrics of a font at one size, all positive.
struct FontMetricsInt {
    float ascent = 0;
    float descent = 0;
    float leading = 0;
    float top = 0;

    friend bool operator==(const FontMetricsInt&, const FontMetricsInt&) = default;
};

}  // namespace qro_renderer
