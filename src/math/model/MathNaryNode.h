/*
 * Keeps the sign of a large operator and the choices for placing and hiding its limits, which are
 * plain stored values that the node itself never acts on.
 */
#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// A large operator such as a sum or an integral: lower limit, upper limit, operand.
class MathNaryNode final
    : public MathNodeKind<MathNaryNode, MathContainerNode, qro_text::NODE_RUN_MATH_NARY> {
public:
    using MathNodeKind::MathNodeKind;

    // The operator; 0 for none.
    char32_t GetCharacter() const { return character_; }
    void SetCharacter(char32_t character) { character_ = character; }
    int GetLimitLocation() const { return limitLocation_; }
    void SetLimitLocation(int limitLocation) { limitLocation_ = limitLocation; }
    bool GetGrow() const { return grow_; }
    void SetGrow(bool grow) { grow_ = grow; }
    // Only a flag: setting it leaves the argument and the node's span as they are.
    bool GetSubHide() const { return subHide_; }
    void SetSubHide(bool subHide) { subHide_ = subHide; }
    bool GetSupHide() const { return supHide_; }
    void SetSupHide(bool supHide) { supHide_ = supHide; }

private:
    char32_t character_ = U'\u222B';
    // A new node is an integral with limits under and over it; MathProperties isn't consulted
    // here, so another default for the document has to be set from outside.
    int limitLocation_ = MathValue::LIMIT_UNDER_OVER;
    bool grow_ = false;
    bool subHide_ = false;
    bool supHide_ = false;
};

}  // namespace qro_math
