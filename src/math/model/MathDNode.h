/*
 * Holds how a pair of delimiters and the separators between its arguments look, while the
 * arguments themselves follow the node as runs in the paragraph.
 */
#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// Delimiters around one or more arguments. A character of 0 shows none.
class MathDNode final
    : public MathNodeKind<MathDNode, MathContainerNode, qro_text::NODE_RUN_MATH_D> {
public:
    using MathNodeKind::MathNodeKind;

    char32_t GetBegCharacter() const { return begCharacter_; }
    void SetBegCharacter(char32_t begCharacter) { begCharacter_ = begCharacter; }
    // Between two arguments.
    char32_t GetSepCharacter() const { return sepCharacter_; }
    void SetSepCharacter(char32_t sepCharacter) { sepCharacter_ = sepCharacter; }
    char32_t GetEndCharacter() const { return endCharacter_; }
    void SetEndCharacter(char32_t endCharacter) { endCharacter_ = endCharacter; }
    bool GetGrow() const { return grow_; }
    void SetGrow(bool grow) { grow_ = grow; }
    // A SHAPE code of MathValue, stored as it is given without a range check.
    int GetDelimiterShape() const { return delimiterShape_; }
    void SetDelimiterShape(int delimiterShape) { delimiterShape_ = delimiterShape; }

private:
    // Create passes on only the format index, so a created node starts with these values, round
    // brackets with a vertical line between arguments, whereas Clone copies the current ones. A
    // new field needs an initializer here too.
    char32_t begCharacter_ = U'(';
    char32_t sepCharacter_ = U'\u2502';
    char32_t endCharacter_ = U')';
    bool grow_ = true;
    int delimiterShape_ = MathValue::SHAPE_CENTERED;
};

}  // namespace qro_math
