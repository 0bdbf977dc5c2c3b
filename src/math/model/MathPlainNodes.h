#pragma once

#include "math/model/MathNodeKind.h"
#include "math/model/MathRunContainerNode.h"

namespace qro_math {

// The kinds of equation nodes that have no properties of their own.
template <typename Base, int TYPE>
class MathPlainNode final : public MathNodeKind<MathPlainNode<Base, TYPE>, Base, TYPE> {
public:
    using MathNodeKind<MathPlainNode, Base, TYPE>::MathNodeKind;
};

// A whole equation.
using MathNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_OMATH>;

// Arguments: numerator, denominator, base, subscript, superscript, degree, limit, function name.
using MathNumNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_NUM>;
using MathDenNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_DEN>;
using MathENode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_E>;
using MathSubNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_SUB>;
using MathSupNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_SUP>;
using MathDegNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_DEG>;
using MathLimNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_LIM>;
using MathFNameNode = MathPlainNode<MathRunContainerNode, qro_text::NODE_RUN_MATH_FNAME>;

// Structures. The base comes first, except that scripts in front of a base precede it.
using MathSSubNode = MathPlainNode<MathContainerNode, qro_text::NODE_RUN_MATH_SSUB>;
using MathSSupNode = MathPlainNode<MathContainerNode, qro_text::NODE_RUN_MATH_SSUP>;
using MathSPreNode = MathPlainNode<MathContainerNode, qro_text::NODE_RUN_MATH_SPRE>;
using MathLimLowNode = MathPlainNode<MathContainerNode, qro_text::NODE_RUN_MATH_LIMLOW>;
using MathLimUppNode = MathPlainNode<MathContainerNode, qro_text::NODE_RUN_MATH_LIMUPP>;
using MathFuncNode = MathPlainNode<MathContainerNode, qro_text::NODE_RUN_MATH_FUNC>;
using MathMrNode = MathPlainNode<MathContainerNode, qro_text::NODE_RUN_MATH_MR>;

}  // namespace qro_math
