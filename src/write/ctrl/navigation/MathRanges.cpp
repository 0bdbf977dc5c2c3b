/*
 * Finds where equations begin and end around a range, and widens, moves or collapses the range to
 * suit. Two ways of looking are combined: walks from leaf to leaf, which run on across equations
 * that touch, and the items of a paragraph's math containers, which give the bounds of a single
 * equation. Positions are absolute in the story, and a range whose story or root isn't found is
 * left as it is.
 */
#include "write/ctrl/navigation/MathRanges.h"

#include <optional>

#include "math/model/MathContainerNode.h"
#include "math/model/MathContent.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_math::MathContent;
using qro_text::CompositeNode;
using qro_text::Node;

namespace {

const CompositeNode* findRoot(const Range& range, const qro_write::Document& document) {
    const qro_write::Story* story = document.GetStory(range.storyId);
    return story ? story->GetRootNode() : nullptr;
}

// A negative position gives null, which the tests below take as no match. This is what ends a walk
// back that has reached position 0.
const Node* findLeaf(const CompositeNode& root, int position) {
    return position < 0 ? nullptr : root.GetChildNode(position, qro_text::NODE_NONE);
}

bool isMath(const Node* leaf) {
    return leaf && leaf->GetUsage() == Node::USAGE_MATH;
}

// An equation may have several lines.
bool isMathOrBreak(const Node* leaf) {
    return isMath(leaf) || (leaf && leaf->GetNodeType() == qro_text::NODE_LINE_BREAK);
}

// The equation that has the position inside it; none when that is at its edge.
std::optional<MathContent::Item> findCutEquation(const CompositeNode& root, int position) {
    const Node* leaf = findLeaf(root, position);
    if (!leaf || leaf->GetParent()->GetNodeType() != qro_text::NODE_PARAGRAPH)
        return std::nullopt;
    const auto& paragraph = static_cast<const qro_text::ParagraphNode&>(*leaf->GetParent());
    // Items count from the start of their paragraph, so this is added to both ends. In a paragraph
    // at 100, an item from 5 to 12 covers 105 to 112.
    const int start = qro_text::NodeUtils::GetAbsStart(paragraph);
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        auto* container = dynamic_cast<qro_math::MathContainerNode*>(paragraph.GetChildNode(index));
        if (!container)
            continue;
        MathContent::Item equation = MathContent::GetItem(paragraph, *container);
        equation.start += start;
        equation.end += start;
        // Both edges count as outside. With an equation from 105 to 112, position 105 stops the
        // search here, 108 is a hit, and 112 goes on to the next container.
        if (equation.start >= position)
            break;
        if (position < equation.end)
            return equation;
    }
    return std::nullopt;
}

using Test = bool (*)(const Node* leaf);

// Jumps to the end of each leaf that passes the test, and answers the first position whose leaf
// doesn't. A position whose own leaf fails comes back unchanged.
int findEnd(const CompositeNode& root, int position, Test belongs) {
    for (const Node* leaf = findLeaf(root, position); belongs(leaf);
         leaf = findLeaf(root, position))
        position = qro_text::NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize());
    return position;
}

// The first look is at the position itself, the later ones at the character before the start that
// was reached. Otherwise the same leaf would be found again and again.
int findStart(const CompositeNode& root, int position, Test belongs) {
    for (const Node* leaf = findLeaf(root, position); belongs(leaf);
         leaf = findLeaf(root, position - 1))
        position = qro_text::NodeUtils::GetAbsStart(*leaf);
    return position;
}

}  // namespace

bool IsMathRange(const Range& range, const qro_write::Document& document) {
    const CompositeNode* root = findRoot(range, document);
    return root && isMath(findLeaf(*root, range.GetLow()));
}

bool GetMathRange(Range& range, const qro_write::Document& document) {
    if (!IsMathRange(range, document))
        return false;
    // The check above has already found the root and a leaf at this position, so neither needs a
    // null test here.
    const CompositeNode& root = *findRoot(range, document);
    const int position = range.GetLow();
    const int type = findLeaf(root, position)->GetNodeType();
    const bool isBegin =
        type == qro_text::NODE_RUN_MATH_OMATH_PARA || type == qro_text::NODE_RUN_MATH_OMATH;
    // From the begin node the range runs forward to the end; from elsewhere it runs back to the
    // start and takes in the one character at the position. Line breaks are walked over too.
    range.start = isBegin ? position : findStart(root, position, isMathOrBreak);
    range.end = isBegin ? findEnd(root, position, isMathOrBreak) : position + 1;
    // Another equation may touch it.
    const auto equation = findCutEquation(root, position + isBegin);
    // The walk above doesn't stop between equations that touch. With equations from 10 to 15 and
    // 15 to 20 and a start at 10, it ends at 20; position 11 lies inside the first one, whose end
    // has math behind it, so the end goes back to 15. The begin node needs that extra 1, as an
    // equation's edge isn't inside it.
    if (equation && isBegin && isMath(findLeaf(root, equation->end)))
        range.end = equation->end;
    else if (equation && !isBegin && isMath(findLeaf(root, equation->start - 1)))
        range.start = equation->start;
    return true;
}

void KeepEquationsWhole(Range& range, const qro_write::Document& document) {
    const CompositeNode* root = findRoot(range, document);
    if (!root)
        return;
    const int low = range.GetLow();
    const int high = range.GetHigh();
    const auto first = findCutEquation(*root, low);
    const auto last = low == high ? first : findCutEquation(*root, high);
    if (!first && !last)
        return;
    // The end is set first because a caret copies it: in an equation from 10 to 15, a caret at 12
    // goes to 15. A range from 12 to 20 becomes 10 to 20. A widened range always runs forward,
    // even if it ran backward before.
    range.end = last ? last->end : high;
    range.start = low == high ? range.end : first ? first->start : low;
}

void ExcludeMathRangeForSelectionRange(Range& range, const qro_write::Document& document) {
    const CompositeNode* root = findRoot(range, document);
    if (!root)
        return;
    const bool endsInMath = isMath(findLeaf(*root, range.GetHigh()));
    // With an equation from 10 to 15, a range from 5 to 12 becomes a caret at 10, and one from 12
    // to 20 a caret at 15. When both ends are in math, the caret goes before the math at the lower
    // end. Line breaks stop these walks.
    if (endsInMath) {
        const bool startsInMath = isMath(findLeaf(*root, range.GetLow()));
        range.start = range.end =
            findStart(*root, startsInMath ? range.GetLow() : range.GetHigh(), isMath);
    } else if (isMath(findLeaf(*root, range.GetLow()))) {
        range.start = range.end = findEnd(*root, range.GetLow(), isMath);
    }
}

}  // namespace qro_write_ctrl
