#pragma once

#include "math/ctrl/layout/MathArgument.h"

namespace qro_math {
class MathAccNode;
class MathBarNode;
class MathBorderBoxNode;
class MathDNode;
class MathEqArrNode;
class MathFNode;
class MathGroupChrNode;
class MathMNode;
class MathNaryNode;
class MathRadNode;
}  // namespace qro_math

namespace qro_math_ctrl {

// Arranges the arguments of a structure, which are laid out already, and gives the structure its
// size, baseline, signs and lines. Distances are twips and the same at every font size; only signs
// grow with the font.
class MathStructureBounds {
public:
    // In points, of the text around the equation.
    explicit MathStructureBounds(float fontSize) : fontSize_(fontSize) {}

    void UpdateMathLayoutBounds(AbstractMathLayout& layout,
                                const qro_math::MathContainerNode& node) const;

private:
    // MathStructureBounds.cpp: what stands side by side, and structures with lines.

    void UpdateMathItemChildBounds(AbstractMathLayout& row) const;
    void UpdateMathParaChildBounds(AbstractMathLayout& paragraph) const;
    void UpdateMathFChildBounds(AbstractMathLayout& fraction,
                                const qro_math::MathFNode& node) const;
    void UpdateMathScriptChildBounds(AbstractMathLayout& scripts) const;
    void UpdateMathLimLowChildBounds(AbstractMathLayout& limit) const;
    void UpdateMathLimUppChildBounds(AbstractMathLayout& limit) const;
    void UpdateMathGroupChrChildBounds(AbstractMathLayout& group,
                                       const qro_math::MathGroupChrNode& node) const;
    void UpdateMathBarChildBounds(AbstractMathLayout& bar, const qro_math::MathBarNode& node) const;
    void UpdateMathBorderBoxChildBounds(AbstractMathLayout& box,
                                        const qro_math::MathBorderBoxNode& node) const;

    // SignBounds.cpp: tables, and structures with signs.

    void UpdateMathEqArrChildBounds(AbstractMathLayout& array,
                                    const qro_math::MathEqArrNode& node) const;
    void UpdateMathMChildBounds(AbstractMathLayout& matrix, const qro_math::MathMNode& node) const;
    void UpdateMathDChildBounds(AbstractMathLayout& delimiters,
                                const qro_math::MathDNode& node) const;
    void UpdateMathAccChildBounds(AbstractMathLayout& accent,
                                  const qro_math::MathAccNode& node) const;
    void UpdateMathRadicalChildBounds(AbstractMathLayout& root,
                                      const qro_math::MathRadNode& node) const;
    void UpdateMathNaryChildBounds(AbstractMathLayout& nary,
                                   const qro_math::MathNaryNode& node) const;

    // The font size within the argument, in twips.
    float GetEm(const MathArgument& argument) const;

    float fontSize_;
};

}  // namespace qro_math_ctrl
