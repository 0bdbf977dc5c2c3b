#pragma once

#include "common/graphics/Shader.h"

#include <vector>

namespace qro_graphics {

// The colour stops that all gradients have.
class BaseGradientShader : public Shader {
public:
    // ARGB values.
    const std::vector<unsigned int>& GetColors() const { return colors_; }
    // From 0 to 1; empty when the colours are spaced evenly.
    const std::vector<float>& GetPositions() const { return positions_; }

protected:
    BaseGradientShader(Kind kind, const unsigned int* colors, const float* positions, int count,
                       TILE_MODE tileMode)
        : Shader(kind, tileMode) {
        if (colors && count > 0)
            colors_.assign(colors, colors + count);
        if (positions && count > 0)
            positions_.assign(positions, positions + count);
    }

private:
    std::vector<unsigned int> colors_;
    std::vector<float> positions_;
};

}  // namespace qro_graphics
