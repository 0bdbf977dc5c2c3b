/*
 * Notes the ends of a range as a node and an offset from its start, which holds while that node
 * has yet to find its place in the tree. Locate and Anchor turn them into offsets from the root,
 * so they are for the time when the story is complete.
 */
#include "write/filter/story/StoryRange.h"

#include "text/nodes/NodeUtils.h"
#include "write/filter/story/StoryText.h"

namespace qro_write_filter {

using qro_text::CompositeNode;

void StoryRange::Start(StoryText& text) {
    CompositeNode* node = text.frames.GetNode();
    text.state.holdsRangeEnds = true;
    text.frames.Refer();
    start = {node, node ? text.GetOffset(*node) : 0};
}

// Before the first row of a table there is no place that a range could end at.
void StoryRange::End(StoryText& text) {
    CompositeNode* node = text.frames.GetNode();
    if (!node || (text.frames.GetKind() == ContentFrames::TABLE && node->GetChildCount() == 0)) {
        return;
    }
    text.state.holdsRangeEnds = true;
    text.frames.Refer();
    end = {node, text.GetOffset(*node)};
}

std::optional<std::pair<int, int>> StoryRange::Locate() const {
    // Offsets under different roots can't be compared, as with a node that never got into the
    // story.
    if (!start.node || !end.node ||
        qro_text::NodeUtils::GetRootNode(*start.node) !=
            qro_text::NodeUtils::GetRootNode(*end.node)) {
        return std::nullopt;
    }
    const int first = qro_text::NodeUtils::GetAbsStart(*start.node) + start.offset;
    const int last = qro_text::NodeUtils::GetAbsStart(*end.node) + end.offset;
    // A node that starts at 120 and an offset of 5 give 125. Equal ends pass, as an empty range.
    if (first > last)
        return std::nullopt;
    return std::pair(first, last);
}

bool StoryRange::Anchor(qro_text::NodeRange& range) const {
    const auto place = Locate();
    if (!place)
        return false;
    auto& root = static_cast<CompositeNode&>(*qro_text::NodeUtils::GetRootNode(*start.node));
    qro_text::NodeUtils::MakeNodeRange(root, place->first, place->second, range);
    return true;
}

}  // namespace qro_write_filter
