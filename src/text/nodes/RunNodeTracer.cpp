#include "text/nodes/RunNodeTracer.h"

#include "text/nodes/CompositeNode.h"

namespace qro_text {

RunNodeTracer::RunNodeTracer(CompositeNode& root, int start, int end)
    : root_(root), start_(start), end_(end), position_(start) {}

bool RunNodeTracer::MoveNext() {
    if (finished_)
        return false;
    const bool moved = indices_.empty() ? MoveToFirst() : MoveToNextLeaf();
    finished_ = !moved || !current_;
    return moved;
}

bool RunNodeTracer::MoveToFirst() {
    if (start_ < 0 || start_ >= static_cast<int>(root_.GetSize()))
        return false;
    parent_ = &root_;
    int offset = start_;
    while (true) {
        const int index = parent_->GetChildIndex(offset);
        current_ = parent_->GetChildNode(index);
        if (!current_)
            return true;
        indices_.push_back(index);
        offset -= current_->GetStart();
        if (current_->IsLeaf()) {
            position_ = start_ - offset + static_cast<int>(current_->GetSize());
            return true;
        }
        parent_ = static_cast<CompositeNode*>(current_);
    }
}

bool RunNodeTracer::MoveToNextLeaf() {
    while (!indices_.empty()) {
        Node* next = parent_->GetChildNode(++indices_.back());
        if (!next) {
            indices_.pop_back();
            parent_ = parent_->GetParent();
        } else if (next->IsLeaf()) {
            if (position_ >= end_)
                return false;
            current_ = next;
            position_ += static_cast<int>(next->GetSize());
            return true;
        } else {
            parent_ = static_cast<CompositeNode*>(next);
            indices_.push_back(-1);
        }
    }
    return false;
}

}  // namespace qro_text
