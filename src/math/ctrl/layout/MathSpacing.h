#pragma once

#include <vector>

#include "math/ctrl/layout/AbstractMathLayout.h"
#include "math/model/MathCharacter.h"

namespace qro_math {
class MathContainerNode;
}

namespace qro_math_ctrl {

// The room between what stands side by side, by what it means: most around relations, less around
// operators, none between factors. Scripts stand close together.
class MathSpacing {
public:
    using Kind = qro_math::MathCharacter::Kind;

    // In the order of the row's children.
    void AddText(Kind kind, bool breaksBefore);
    void AddStructure(const AbstractMathLayout& layout, const qro_math::MathContainerNode& node);

    // Widens the children of the row, and notes where it may end. The font size is that of the row.
    void Apply(AbstractMathLayout& row, float em) const;

private:
    struct Item {
        Kind kind;
        bool breaksBefore = false;
        bool isLarge = false;  // a large operator or a function, with its operand
        bool isName = false;   // of a function
        bool isBracketed = false;
    };

    // An operator without two operands is a sign, as the minus of a negative number.
    Kind GetKind(size_t index) const;
    // In eighteenths of the font size.
    float GetGap(size_t index, bool isScript) const;

    std::vector<Item> items_;
};

}  // namespace qro_math_ctrl
