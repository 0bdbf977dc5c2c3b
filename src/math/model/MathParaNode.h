/*
 * Wraps equations that form a paragraph and adds only their justification, a JUSTIFY code of
 * MathValue that centres them as a group until it is set.
 */
#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// Equations that are displayed as a paragraph.
class MathParaNode final
    : public MathNodeKind<MathParaNode, MathContainerNode, qro_text::NODE_RUN_MATH_OMATH_PARA> {
public:
    using MathNodeKind::MathNodeKind;

    int GetJustification() const { return justification_; }
    void SetJustification(int justification) { justification_ = justification; }

private:
    int justification_ = MathValue::JUSTIFY_CENTER_GROUP;
};

}  // namespace qro_math
