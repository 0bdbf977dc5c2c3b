#pragma once

#include <vector>

namespace qro_text {

class CompositeNode;
class Node;

// Walks the runs that cover the text from `start` to `end`, offsets below the root. The run that
// holds `start` is visited even when the range is empty. The tree must not change meanwhile.
class RunNodeTracer {
public:
    RunNodeTracer(CompositeNode& root, int start, int end);
    virtual ~RunNodeTracer() = default;

    // Null before the first step.
    Node* GetNode() const { return current_; }
    // Answers false when the walk is over.
    bool MoveNext();

private:
    bool MoveToFirst();
    bool MoveToNextLeaf();

    CompositeNode& root_;
    CompositeNode* parent_ = nullptr;
    Node* current_ = nullptr;
    int start_;
    int end_;
    int position_;              // behind the last run visited
    std::vector<int> indices_;  // of the current node and of each node above it
    bool finished_ = false;
};

}  // namespace qro_text
