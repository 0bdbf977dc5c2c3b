/*
 * Keeps a stack of the containers being filled, each frame with the story it belongs to. A story
 * can be opened while another is unfinished, so searches, counts and lengths stop at the innermost
 * story frame. Pushed containers are owned by their frame until Pop hands them back to the caller,
 * who puts them where they belong.
 */
#include "write/filter/story/ContentFrames.h"

#include <utility>

#include "text/nodes/CaretParagraph.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Story.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_write::Story;

void ContentFrames::PushStory(Story& story) {
    // The frame gets no ownership, so taking it off leaves the root alone.
    frames_.push_back({STORY, story.GetRootNode(), &story, nullptr});
}

void ContentFrames::Push(KIND kind, std::unique_ptr<CompositeNode> node) {
    // The plain pointer must be taken before the node is moved into the frame, which inherits the
    // story of the frame below.
    CompositeNode* content = node.get();
    frames_.push_back({kind, content, GetStory(), std::move(node)});
}

std::unique_ptr<CompositeNode> ContentFrames::Pop(KIND kind) {
    // Stories are refused here because their frame owns nothing to hand out; PopStory takes them
    // off.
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
        // The story's frame is compared before the search stops, so asking for STORY gives its
        // root.
        if (frame->kind == STORY)
            break;
    }
    return nullptr;
}

CompositeNode* ContentFrames::FindAround(KIND kind) const {
    // Stops before index 0, so there is a frame below each one compared: of three frames it looks
    // at 2 and 1.
    for (size_t index = frames_.size(); index-- > 1 && frames_[index].kind != STORY;) {
        if (frames_[index].kind == kind)
            return frames_[index - 1].node;
    }
    return nullptr;
}

int ContentFrames::Count(KIND kind) const {
    int count = 0;
    for (auto frame = frames_.rbegin(); frame != frames_.rend() && frame->kind != STORY; ++frame)
        count += frame->kind == kind;
    return count;
}

int ContentFrames::GetTextLength() const {
    uint64_t length = 0;
    for (auto frame = frames_.rbegin(); frame != frames_.rend(); ++frame) {
        // An open container isn't yet a child of the one below, so the sizes don't overlap and can
        // be added up.
        length += frame->node->GetSize();
        if (frame->kind == STORY)
            break;
    }
    return static_cast<int>(length);
}

qro_text::ParagraphNode* ContentFrames::GetParagraph() const {
    return GetKind() == PARAGRAPH ? static_cast<qro_text::ParagraphNode*>(GetNode()) : nullptr;
}

bool ContentFrames::EndsWithTable() const {
    const CompositeNode* node = GetNode();
    const qro_text::Node* last = node ? node->GetChildNode(node->GetChildCount() - 1) : nullptr;
    return last && last->GetNodeType() == qro_text::NODE_TABLE;
}

// A table at the end gets a caret paragraph behind it, and an empty container a plain one. With
// any other last child, or with nothing open, nothing happens.
void ContentFrames::EnsureParagraph() const {
    CompositeNode* node = GetNode();
    if (EndsWithTable())
        node->AppendChildNode(qro_text::MakeCaretParagraph());
    else if (node && node->GetChildCount() == 0)
        node->AppendChildNode(qro_text::NodeUtils::CreateParagraphNode(true, -1, -1));
}

}  // namespace qro_write_filter
