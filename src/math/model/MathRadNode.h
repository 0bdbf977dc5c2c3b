/*
 * Adds to the container one flag for hiding the degree, which is off at first and changes neither
 * the arguments nor the span.
 */
#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"

namespace qro_math {

// A root: degree, radicand.
class MathRadNode final
    : public MathNodeKind<MathRadNode, MathContainerNode, qro_text::NODE_RUN_MATH_RAD> {
public:
    using MathNodeKind::MathNodeKind;

    bool GetDegHide() const { return degHide_; }
    void SetDegHide(bool degHide) { degHide_ = degHide; }

private:
    bool degHide_ = false;
};

}  // namespace qro_math
