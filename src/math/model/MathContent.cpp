/*
 * Turns the flat row of runs in a paragraph back into the tree of an equation, using only
 * positions and spans. A caller starts with GetItem for a container and passes each container item
 * that GetItems returns back into GetItems to go one level deeper. The end of the parent limits
 * its children, so a span that is too large is cut there.
 */
#include "math/model/MathContent.h"

#include <algorithm>

#include "math/model/MathContainerNode.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/NodeEnd.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math {

using qro_text::Node;
using qro_text::ParagraphNode;

namespace {

// The paragraph's mark belongs to no equation, whatever the spans say.
int GetTextEnd(const ParagraphNode& paragraph) {
    const int end = static_cast<int>(paragraph.GetSize());
    return qro_text::NodeUtils::IsParagraphComplete(paragraph) ? end - 1 : end;
}

MathContent::Item MakeItem(MathContainerNode& container, int limit) {
    const int start = container.GetStart();
    // With start 4 and limit 10 the room is 5: a span of 8 ends at 10, and the unknown span -1
    // ends at 5, right behind the placeholder.
    const int room = std::max(limit - start - 1, 0);
    return {&container, start, start + 1 + std::clamp(container.GetSpan(), 0, room)};
}

}  // namespace

MathContent::Item MathContent::GetItem(const ParagraphNode& paragraph,
                                       MathContainerNode& container) {
    return MakeItem(container, GetTextEnd(paragraph));
}

std::vector<MathContent::Item> MathContent::GetItems(const ParagraphNode& paragraph,
                                                     const Item& parent) {
    std::vector<Item> items;
    int position = parent.start + 1;
    while (position < parent.end) {
        Node* node = paragraph.GetChildNode(paragraph.SearchChildIndex(position));
        if (NodeUtils::IsContainerType(node->GetNodeType())) {
            items.push_back(MakeItem(static_cast<MathContainerNode&>(*node), parent.end));
        } else {
            // The run may have begun before this position, inside a container just passed, so the
            // stretch starts at the position and not at the run.
            const int end = std::min(qro_text::GetEnd(*node), parent.end);
            if (items.empty() || items.back().container)
                items.push_back({nullptr, position, end});
            else
                items.back().end = end;
        }
        // Jumps over all that a container encloses.
        position = items.back().end;
    }
    return items;
}

}  // namespace qro_math
