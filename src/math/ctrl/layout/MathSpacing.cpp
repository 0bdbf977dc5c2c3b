/*
 * Collects an entry for each child of a row, then turns the kinds of neighbours into gaps and into
 * places to break. Entries must be added in the order of the children and match them one to one,
 * as Apply uses the same index for both. Operators are judged when all entries are there, since
 * their meaning depends on what follows them.
 */
#include "math/ctrl/layout/MathSpacing.h"

#include "ctrl/layout/TextLayout.h"
#include "math/model/MathBoxNode.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math_ctrl {

using qro_ctrl::LayoutType;
using qro_math::MathCharacter;

namespace {

// Follows the first children down until a delimiter or a text decides. A layout without children
// counts as one without a bracket.
bool BeginsWithBracket(const AbstractMathLayout& argument) {
    if (argument.GetType() == LayoutType::MATH_D)
        return true;
    const qro_ctrl::AbstractLayout* first = argument.GetChild(0);
    if (!first)
        return false;
    if (first->GetType() != LayoutType::TEXT)
        return BeginsWithBracket(static_cast<const AbstractMathLayout&>(*first));
    const auto& text = static_cast<const qro_text_ctrl::TextLayout&>(*first);
    return MathCharacter::GetKind(text.GetParagraphNode().GetText()[text.GetStart()]) ==
           MathCharacter::OPENING;
}

}  // namespace

void MathSpacing::AddText(Kind kind, bool breaksBefore) {
    items_.push_back({.kind = kind, .breaksBefore = breaksBefore});
}

void MathSpacing::AddStructure(const AbstractMathLayout& layout,
                               const qro_math::MathContainerNode& node) {
    Item& item = items_.emplace_back(Item{.kind = MathCharacter::ORDINARY});
    if (node.GetNodeType() == qro_text::NODE_RUN_MATH_BOX) {
        const auto& box = static_cast<const qro_math::MathBoxNode&>(node);
        item.breaksBefore = box.GetBrk();
        if (box.GetOperatorEmuator())
            item.kind = MathCharacter::RELATION;
    }
    item.isLarge =
        layout.GetType() == LayoutType::MATH_NARY || layout.GetType() == LayoutType::MATH_FUNC;
    item.isName = layout.GetType() == LayoutType::MATH_F_NAME;
    item.isBracketed = BeginsWithBracket(layout);
}

// Looks at the stored kinds of the neighbours, not at their judged ones. In a + -b the plus has an
// operand on its left and an operator on its right, so it stays an operator. The minus has an
// operator on its left and becomes ordinary, so it stands close to b.
MathSpacing::Kind MathSpacing::GetKind(size_t index) const {
    const Kind kind = items_[index].kind;
    if (kind != MathCharacter::OPERATOR)
        return kind;
    const auto isOperand = [this](size_t other) {
        switch (items_[other].kind) {
            case MathCharacter::ORDINARY:
            case MathCharacter::VARIABLE:
            case MathCharacter::SPACE:
                return true;
            default:
                return false;
        }
    };
    const bool hasLeft =
        index > 0 && (isOperand(index - 1) || items_[index - 1].kind == MathCharacter::CLOSING);
    const bool hasRight =
        index + 1 < items_.size() &&
        (isOperand(index + 1) || items_[index + 1].kind == MathCharacter::OPENING ||
         items_[index + 1].kind == MathCharacter::OPERATOR);
    return hasLeft && hasRight ? kind : MathCharacter::ORDINARY;
}

// Needs an entry behind the index. The order of the tests matters: the thin gaps of names and
// large operators are decided before the test for scripts, so they hold in scripts too.
float MathSpacing::GetGap(size_t index, bool isScript) const {
    constexpr float THIN = 3;
    constexpr float MEDIUM = 4;
    constexpr float THICK = 5;
    const Kind left = GetKind(index);
    const Kind right = GetKind(index + 1);
    // Whoever types spaces wants no others.
    if (left == MathCharacter::SPACE || right == MathCharacter::SPACE)
        return 0;
    if (items_[index].isName)
        return items_[index + 1].isBracketed ? 0 : THIN;
    const bool isInner = left == MathCharacter::OPENING || right == MathCharacter::CLOSING;
    if (items_[index + 1].isLarge && !isInner && left != MathCharacter::OPERATOR &&
        left != MathCharacter::RELATION)
        return THIN;
    if (isScript || isInner || right == MathCharacter::PUNCTUATION)
        return 0;
    // True when just one of the two is a relation, so adjoining relations stay together.
    if ((left == MathCharacter::RELATION) != (right == MathCharacter::RELATION))
        return THICK;
    if (left == MathCharacter::OPERATOR || right == MathCharacter::OPERATOR)
        return MEDIUM;
    return left == MathCharacter::PUNCTUATION ? THIN : 0;
}

// At 12 points the em is 240, so the sign in a = b gets 5 * 240 / 18 = 66.7 on either side, and
// that in a + b gets 53.3.
void MathSpacing::Apply(AbstractMathLayout& row, float em) const {
    constexpr float UNITS_PER_EM = 18;
    for (size_t index = 0; index < items_.size(); ++index) {
        const Kind kind = GetKind(index);
        // The first child gets no optional break. At most one break is noted for a child, in
        // ascending order, as the division into rows requires.
        const bool mayBreak =
            index > 0 && (kind == MathCharacter::OPERATOR || kind == MathCharacter::RELATION);
        if (mayBreak || items_[index].breaksBefore)
            row.GetBreaks().push_back({static_cast<int>(index), items_[index].breaksBefore});
        if (index + 1 == items_.size())
            break;
        // The gap becomes part of the left child's width, so placing the children side by side
        // needs no knowledge of it.
        qro_ctrl::AbstractLayout& child = *row.GetChild(static_cast<int>(index));
        child.SetWidth(child.GetWidth() +
                       GetGap(index, row.GetFontScale() < 1) * em / UNITS_PER_EM);
    }
}

}  // namespace qro_math_ctrl
