#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"

namespace qro_math {

// A base with a subscript and a superscript.
class MathSSubSupNode final
    : public MathNodeKind<MathSSubSupNode, MathContainerNode, qro_text::NODE_RUN_MATH_SSUBSUP> {
public:
    using MathNodeKind::MathNodeKind;

    // Whether the scripts stand exactly above each other.
    bool GetAlignScripts() const { return alignScripts_; }
    void SetAlignScripts(bool alignScripts) { alignScripts_ = alignScripts; }

private:
    bool alignScripts_ = false;
};

}  // namespace qro_math
