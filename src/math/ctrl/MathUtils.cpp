/*
 * Finds the math containers around a position and adjusts their spans as characters go and come
 * back. Spans shrink before a deletion and grow again after its undo has restored the text. The
 * count answered by the first step tells the second how many containers to take, starting from the
 * outside.
 */
#include "math/ctrl/MathUtils.h"

#include <algorithm>
#include <vector>

#include "math/model/MathContainerNode.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/CompositeNode.h"

namespace qro_math_ctrl {

using qro_math::MathContainerNode;
using qro_text::CompositeNode;

namespace {

// The containers that reach from in front of the position to `length` characters behind it, from
// the outside to the inside. Tabs and breaks may stand between them.
std::vector<MathContainerNode*> FindContainers(const CompositeNode& root, int position,
                                               int length) {
    std::vector<MathContainerNode*> containers;
    const auto* paragraph = static_cast<const CompositeNode*>(
        root.GetChildNode(position, qro_text::NODE_PARAGRAPH, false));
    if (!paragraph)
        return containers;
    // From here on positions are relative to the paragraph, as the starts of its children are.
    const int start = position - qro_math::NodeUtils::GetAbsStart(root, *paragraph);
    for (int index = 0; index < paragraph->GetChildCount(); ++index) {
        qro_text::Node* node = paragraph->GetChildNode(index);
        // Relies on children in the order of their starts: no later one can begin in front of the
        // position. A container that starts right at it isn't around it.
        if (node->GetStart() >= start)
            break;
        if (!qro_math::NodeUtils::IsContainerType(node->GetNodeType()))
            continue;
        auto* container = static_cast<MathContainerNode*>(node);
        // The container takes one character itself, and its span counts those behind it. With
        // start 4 and span 3 it ends at 8: a range from 6 fits with length 2, but not with 3.
        if (start + length <= container->GetStart() + 1 + container->GetSpan())
            containers.push_back(container);
    }
    return containers;
}

}  // namespace

int MathUtils::UpdateMathContainerForDeletion(CompositeNode& root, int position, int length) {
    const std::vector<MathContainerNode*> containers = FindContainers(root, position, length);
    for (MathContainerNode* container : containers)
        container->SetSpan(container->GetSpan() - length);
    return static_cast<int>(containers.size());
}

void MathUtils::UpdateMathContainerForInsertion(CompositeNode& root, int position, int length,
                                                int containerCount) {
    // Length 0 also finds containers that end right at the position, as one does after losing its
    // last characters. The count then keeps out inner ones that merely end there.
    for (MathContainerNode* container : FindContainers(root, position, 0)) {
        if (containerCount-- <= 0)
            break;
        container->SetSpan(container->GetSpan() + length);
    }
}

int MathUtils::CountContainers(const CompositeNode& root, int position) {
    return static_cast<int>(FindContainers(root, position, 1).size());
}

// The end is exclusive. For a container at 4 with span 3, which ends at 8, the ranges 2 to 6 and 6
// to 10 cut it, while 5 to 8 stays inside and 4 to 8 takes it whole.
bool MathUtils::CutsContainer(const CompositeNode& root, int start, int end) {
    const auto isCutAt = [&](int position) {
        return std::ranges::any_of(
            FindContainers(root, position, 1), [&](const MathContainerNode* container) {
                const int first = qro_math::NodeUtils::GetAbsStart(root, *container);
                return start <= first || first + 1 + container->GetSpan() < end;
            });
    };
    return isCutAt(start) || isCutAt(end);
}

}  // namespace qro_math_ctrl
