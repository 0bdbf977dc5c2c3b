#include "write/ctrl/navigation/MathRanges.h"

#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/session/Range.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;

namespace {

const CompositeNode* findRoot(const Range& range, const qro_write::Document& document) {
    const qro_write::Story* story = document.GetStory(range.storyId);
    return story ? story->GetRootNode() : nullptr;
}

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

using Test = bool (*)(const Node* leaf);

int findEnd(const CompositeNode& root, int position, Test belongs) {
    for (const Node* leaf = findLeaf(root, position); belongs(leaf);
         leaf = findLeaf(root, position))
        position = qro_text::NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize());
    return position;
}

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
    const CompositeNode& root = *findRoot(range, document);
    const int position = range.GetLow();
    const int type = findLeaf(root, position)->GetNodeType();
    const bool isBegin =
        type == qro_text::NODE_RUN_MATH_OMATH_PARA || type == qro_text::NODE_RUN_MATH_OMATH;
    range.start = isBegin ? position : findStart(root, position, isMathOrBreak);
    range.end = isBegin ? findEnd(root, position, isMathOrBreak) : position + 1;
    return true;
}

void ExcludeMathRangeForSelectionRange(Range& range, const qro_write::Document& document) {
    const CompositeNode* root = findRoot(range, document);
    if (!root)
        return;
    const bool endsInMath = isMath(findLeaf(*root, range.GetHigh()));
    if (endsInMath) {
        const bool startsInMath = isMath(findLeaf(*root, range.GetLow()));
        range.start = range.end =
            findStart(*root, startsInMath ? range.GetLow() : range.GetHigh(), isMath);
    } else if (isMath(findLeaf(*root, range.GetLow()))) {
        range.start = range.end = findEnd(*root, range.GetLow(), isMath);
    }
}

}  // namespace qro_write_ctrl
