/*
 * Walks a story's paragraphs, including those in tables, at which the inner reader stops. MoveTo
 * sets the start; CheckState then goes down into a table or climbs out of a finished cell. At each
 * level position_ selects the child to go on with. entered_ mirrors the nodes that this class
 * pushed on the resolver, so the two must change together.
 */
#include "write/ctrl/readers/StoryReader.h"

#include "text/nodes/ParagraphNode.h"
#include "write/model/Story.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::NodeUtils;

namespace {

CompositeNode* FindRoot(const qro_write::Document& document, int storyId) {
    const qro_write::Story* story = document.GetStory(storyId);
    return story ? story->GetRootNode() : nullptr;
}

}  // namespace

StoryReader::StoryReader(qro_write::Document& document, int storyId, bool skipHidden)
    : StoryReader(document, FindRoot(document, storyId), skipHidden) {}

StoryReader::StoryReader(qro_write::Document& document, CompositeNode* root, bool skipHidden)
    : root_(root), resolver_(document), reader_(resolver_, skipHidden) {}

// Callers must test root_ first, since it is dereferenced here.
bool StoryReader::MoveTo(int position) {
    // Cleared before the resolver is reset, because the reader may still have its run and
    // paragraph pushed there.
    reader_.Clear();
    resolver_.Reset();
    entered_.clear();
    position_ = position;
    const auto isRowEnd = [this] {
        const Node* leaf = root_->GetChildNode(position_, qro_text::NODE_NONE);
        return leaf && leaf->GetNodeType() == qro_text::NODE_ROW_BREAK;
    };
    // A row's closing mark lies in no paragraph, so a start on one shifts to what follows.
    while (isRowEnd())
        ++position_;
    return MoveToNextTop(*root_) && CheckState();
}

bool StoryReader::CheckState() {
    while (true) {
        switch (reader_.CheckState()) {
            case VisibleParagraphReader::STATE_PARAGRAPH:
                return true;
            case VisibleParagraphReader::STATE_TABLE:
                position_ = reader_.GetPos();
                // A table without any text holds no position.
                if (!MoveToNextTop(GetTop()) && !LeaveTop())
                    return false;
                break;
            case VisibleParagraphReader::STATE_END:
                if (!LeaveTop())
                    return false;
                break;
            default:
                return false;
        }
    }
}

bool StoryReader::MoveToNextTop(CompositeNode& from) {
    CompositeNode* node = &from;
    while (true) {
        Node* child = GetChildAtPosition(*node);
        if (!child || child->IsLeaf())
            return false;
        if (child->GetNodeType() == qro_text::NODE_PARAGRAPH)
            return reader_.Init(*root_, GetTop(), position_);
        node = static_cast<CompositeNode*>(child);
        // Sections are passed through without a push, so LeaveTop never has to leave one.
        if (child->GetNodeType() != qro_text::NODE_SECTION)
            Enter(*node);
    }
}

bool StoryReader::LeaveTop() {
    const CompositeNode& top = GetTop();
    if (&top == root_)
        return false;
    // A cell that starts at 10 with size 5 continues at 15. If the row's closing mark is there,
    // the position becomes 16, the row is left, and the table is asked for its next row.
    position_ = NodeUtils::GetAbsStart(top) + static_cast<int>(top.GetSize());
    // Nodes may remain entered below the top, as after a table without text; they come off first
    // to keep the resolver's order.
    while (entered_.back() != &top)
        Leave();
    Leave();

    while (true) {
        CompositeNode& node = entered_.empty() ? *root_ : *entered_.back();
        if (const Node* child = GetChildAtPosition(node)) {
            if (!child->IsLeaf())
                return MoveToNextTop(node);
            ++position_;  // the mark that closes a row
        }
        if (entered_.empty())
            return false;
        Leave();
    }
}

void StoryReader::Enter(CompositeNode& node) {
    resolver_.PushNode(&node);
    entered_.push_back(&node);
}

void StoryReader::Leave() {
    resolver_.PopNode();
    entered_.pop_back();
}

CompositeNode& StoryReader::GetTop() const {
    // Searched from the innermost node outward, so that in nested tables the nearest top node is
    // found.
    for (auto node = entered_.rbegin(); node != entered_.rend(); ++node) {
        if ((*node)->IsTop())
            return **node;
    }
    return *root_;
}

Node* StoryReader::GetChildAtPosition(const CompositeNode& node) const {
    // Children are found by their offset in the node: position 15 in a node that starts at 10
    // looks up 5.
    return node.GetChildNode(node.GetChildIndex(position_ - NodeUtils::GetAbsStart(node)));
}

}  // namespace qro_write_ctrl
