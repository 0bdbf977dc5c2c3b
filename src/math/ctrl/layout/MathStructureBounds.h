#pragma once

#include "math/ctrl/layout/MathArgument.h"
#include "math/ctrl/layout/MathLayoutBuilder.h"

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
// size, baseline, signs and lines. Distances grow with the font.
class MathStructureBounds {
public:
    explicit MathStructureBounds(const MathLayoutBuilder::Settings& settings)
        : settings_(settings) {}

    void UpdateMathLayoutBounds(AbstractMathLayout& layout,
                                const qro_math::MathContainerNode& node) const;
    // The font size of its text, in twips.
    float GetEm(const AbstractMathLayout& layout) const;

private:
    // How far fraction bars and the middle of large signs stand above the baseline, in font sizes.
    static constexpr float AXIS = 0.25f;

    // MathStructureBounds.cpp: what stands side by side, and structures with lines.

    void UpdateMathItemChildBounds(AbstractMathLayout& row) const;
    void UpdateMathZoneChildBounds(AbstractMathLayout& equation) const;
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

    // How far the ink of an argument reaches above the baseline, and below it. Lines of text are
    // higher than most letters.
    float GetInkAscent(const MathArgument& argument) const;
    float GetInkDescent(const MathArgument& argument) const;
    // Gives the structure its size, with a sign across the base and close to it.
    void PlaceCover(AbstractMathLayout& structure, const MathArgument& base, char32_t character,
                    bool above) const;

    const MathLayoutBuilder::Settings settings_;
};

}  // namespace qro_math_ctrl
