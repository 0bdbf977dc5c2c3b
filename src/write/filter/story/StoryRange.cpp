#include "write/filter/story/StoryRange.h"

#include "text/nodes/NodeUtils.h"
#include "write/filter/story/StoryText.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::NodeUtils;

void StoryRange::Start(StoryText& text) {
    CompositeNode* node = text.frames.GetNode();
    text.state.holdsRangeEnds = true;
    startNode = node;
    startOffset = node ? text.GetOffset(*node) : 0;
}

// Before the first row of a table there is no place that a range could end at.
void StoryRange::End(StoryText& text) {
    CompositeNode* node = text.frames.GetNode();
    if (!node || (text.frames.GetKind() == ContentFrames::TABLE && node->GetChildCount() == 0)) {
        return;
    }
    text.state.holdsRangeEnds = true;
    endNode = node;
    endOffset = text.GetOffset(*node);
}

std::optional<std::pair<int, int>> StoryRange::Locate() const {
    if (!startNode || !endNode ||
        NodeUtils::GetRootNode(*startNode) != NodeUtils::GetRootNode(*endNode)) {
        return std::nullopt;
    }
    const int start = NodeUtils::GetAbsStart(*startNode) + startOffset;
    const int end = NodeUtils::GetAbsStart(*endNode) + endOffset;
    if (start > end)
        return std::nullopt;
    return std::pair(start, end);
}

}  // namespace qro_write_filter
