#include "write/filter/story/ContentFrames.h"

#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/model/Story.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_write::Story;

void ContentFrames::PushStory(Story& story) {
    frames_.push_back({STORY, story.GetRootNode(), &story, nullptr});
}

void ContentFrames::Push(KIND kind, std::unique_ptr<CompositeNode> node) {
    CompositeNode* content = node.get();
    frames_.push_back({kind, content, GetStory(), std::move(node)});
}

std::unique_ptr<CompositeNode> ContentFrames::Pop(KIND kind) {
    if (kind == STORY || GetKind() != kind)
        return nullptr;
    std::unique_ptr<CompositeNode> node = std::move(frames_.back().owned);
    frames_.pop_back();
    return node;
}

Story* ContentFrames::PopStory() {
    if (GetKind() != STORY)
        return nullptr;
    Story* story = GetStory();
    frames_.pop_back();
    return story;
}

CompositeNode* ContentFrames::Find(KIND kind) const {
    for (auto frame = frames_.rbegin(); frame != frames_.rend(); ++frame) {
        if (frame->kind == kind)
            return frame->node;
        if (frame->kind == STORY)
            break;
    }
    return nullptr;
}

int ContentFrames::Count(KIND kind) const {
    int count = 0;
    for (auto frame = frames_.rbegin(); frame != frames_.rend() && frame->kind != STORY; ++frame)
        count += frame->kind == kind;
    return count;
}

qro_text::ParagraphNode* ContentFrames::GetParagraph() const {
    return GetKind() == PARAGRAPH ? static_cast<qro_text::ParagraphNode*>(GetNode()) : nullptr;
}

}  // namespace qro_write_filter
