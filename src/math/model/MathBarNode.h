/*
 * Keeps the side of the base on which a bar is drawn, as a position code that SetPosition stores
 * unchecked; a new node has it at the bottom.
 */
#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// A bar over or under its base.
class MathBarNode final
    : public MathNodeKind<MathBarNode, MathContainerNode, qro_text::NODE_RUN_MATH_BAR> {
public:
    using MathNodeKind::MathNodeKind;

    int GetPosition() const { return position_; }
    void SetPosition(int position) { position_ = position; }

private:
    int position_ = MathValue::POSITION_BOTTOM;
};

}  // namespace qro_math
