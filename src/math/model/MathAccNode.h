#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"

namespace qro_math {

// An accent over its base.
class MathAccNode final
    : public MathNodeKind<MathAccNode, MathContainerNode, qro_text::NODE_RUN_MATH_ACC> {
public:
    using MathNodeKind::MathNodeKind;

    // A combining character; 0 for none.
    char32_t GetCharacter() const { return character_; }
    void SetCharacter(char32_t character) { character_ = character; }

private:
    char32_t character_ = U'\u0302';
};

}  // namespace qro_math
