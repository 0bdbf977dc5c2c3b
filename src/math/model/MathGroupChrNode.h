#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// A sign, mostly a brace, that spans its base.
class MathGroupChrNode final
    : public MathNodeKind<MathGroupChrNode, MathContainerNode, qro_text::NODE_RUN_MATH_GROUP_CHR> {
public:
    using MathNodeKind::MathNodeKind;

    // 0 for none.
    char32_t GetCharacter() const { return character_; }
    void SetCharacter(char32_t character) { character_ = character; }
    // Whether the sign stands above or below the base.
    int GetPosition() const { return position_; }
    void SetPosition(int position) { position_ = position; }
    // Which edge of the whole stands on the baseline.
    int GetVerticalJustification() const { return verticalJustification_; }
    void SetVerticalJustification(int verticalJustification) {
        verticalJustification_ = verticalJustification;
    }

private:
    char32_t character_ = U'\u23DF';
    int position_ = MathValue::POSITION_BOTTOM;
    int verticalJustification_ = MathValue::POSITION_TOP;
};

}  // namespace qro_math
