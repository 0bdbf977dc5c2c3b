#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"

namespace qro_math {

// Groups its base, mostly so that it acts as one operator.
class MathBoxNode final
    : public MathNodeKind<MathBoxNode, MathContainerNode, qro_text::NODE_RUN_MATH_BOX> {
public:
    using MathNodeKind::MathNodeKind;

    // Whether the box is spaced like an operator.
    bool GetOperatorEmuator() const { return operatorEmuator_; }
    void SetOperatorEmuator(bool operatorEmuator) { operatorEmuator_ = operatorEmuator; }
    bool GetNoBreak() const { return noBreak_; }
    void SetNoBreak(bool noBreak) { noBreak_ = noBreak; }
    // Whether the box is spaced like the differential of an integral.
    bool GetDifferential() const { return differential_; }
    void SetDifferential(bool differential) { differential_ = differential; }
    // Whether a line begins with the box.
    bool GetBrk() const { return brk_; }
    void SetBrk(bool brk) { brk_ = brk; }
    // The operator of the first line, counted from 1, that the new line is aligned with; 0 for
    // none.
    int GetBreakAlignment() const { return breakAlignment_; }
    void SetBreakAlignment(int breakAlignment) { breakAlignment_ = breakAlignment; }
    // Whether lines are aligned at the box.
    bool GetAlign() const { return align_; }
    void SetAlign(bool align) { align_ = align; }

private:
    bool operatorEmuator_ = false;
    bool noBreak_ = true;
    bool differential_ = false;
    bool brk_ = false;
    int breakAlignment_ = 0;
    bool align_ = false;
};

}  // namespace qro_math
