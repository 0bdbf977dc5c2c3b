/*
 * Adds to the container only the way the fraction is drawn, as a FRACTION code of MathValue that
 * is a bar until the setter is called.
 */
#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// A fraction: numerator, denominator.
class MathFNode final
    : public MathNodeKind<MathFNode, MathContainerNode, qro_text::NODE_RUN_MATH_F> {
public:
    using MathNodeKind::MathNodeKind;

    int GetFractionType() const { return fractionType_; }
    void SetFractionType(int fractionType) { fractionType_ = fractionType; }

private:
    int fractionType_ = MathValue::FRACTION_BAR;
};

}  // namespace qro_math
