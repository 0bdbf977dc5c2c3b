#pragma once

#include <tuple>
#include <utility>
#include <vector>

namespace qro_text {

class CompositeNode;
class Node;

// Walks every node below the root, parents before their children. The tree must not change
// meanwhile.
class NodeTracer {
public:
    explicit NodeTracer(CompositeNode& root);
    virtual ~NodeTracer() = default;

    // The root before the first step.
    Node* GetNode() const { return current_; }
    // Answers false when the walk is over.
    bool MoveNext();

private:
    Node* current_;
    int index_ = -1;  // of the last child of the current node that was entered
    std::vector<std::pair<Node*, int>> parents_;
};

}  // namespace qro_text
