#pragma once

namespace qro_common {

// Effects that shapes take together from a theme, as indices into the document's drawing pools; -1
// is none.
struct EffectStyle {
    int outerShadow = -1;
    int innerShadow = -1;
    int reflection = -1;
    int glow = -1;
    int softEdge = -1;
    int scene3d = -1;
    int sp3d = -1;
};

}  // namespace qro_common
