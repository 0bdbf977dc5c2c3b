#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"

namespace qro_math {

// Takes the room of its base, and may leave it undrawn.
class MathPhantNode final
    : public MathNodeKind<MathPhantNode, MathContainerNode, qro_text::NODE_RUN_MATH_PHANT> {
public:
    using MathNodeKind::MathNodeKind;

    bool GetShow() const { return show_; }
    void SetShow(bool show) { show_ = show; }
    bool GetZeroWidth() const { return zeroWidth_; }
    void SetZeroWidth(bool zeroWidth) { zeroWidth_ = zeroWidth; }
    bool GetZeroAscent() const { return zeroAscent_; }
    void SetZeroAscent(bool zeroAscent) { zeroAscent_ = zeroAscent; }
    bool GetZeroDescent() const { return zeroDescent_; }
    void SetZeroDescent(bool zeroDescent) { zeroDescent_ = zeroDescent; }
    // Whether the base keeps its spacing as an operator.
    bool GetTransparent() const { return transparent_; }
    void SetTransparent(bool transparent) { transparent_ = transparent; }

private:
    bool show_ = true;
    bool zeroWidth_ = false;
    bool zeroAscent_ = false;
    bool zeroDescent_ = false;
    bool transparent_ = false;
};

}  // namespace qro_math
