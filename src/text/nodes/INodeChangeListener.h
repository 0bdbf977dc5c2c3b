#pragma once

#include <vector>

namespace qro_text {

class Node;

// Told how runs change while the text is edited, so that positions on them (bookmarks, comments)
// can follow.
class INodeChangeListener {
public:
    virtual ~INodeChangeListener() = default;

    // `survivor` has taken over the content of its right neighbour, which is deleted next.
    virtual void OnNodeJoined(Node* absorbed, Node* survivor) = 0;
    // `survivor` has taken over the content of its left neighbour, which is deleted next.
    virtual void OnNodeJoinedMyLeft(Node* survivor, Node* absorbed) = 0;
    // `left`, which is `node` itself, has kept the text before the cut and `right` got the rest.
    virtual void OnNodeSplitted(Node* node, Node* left, Node* right) = 0;
    // The text from `removed` up to `following` is about to be cut out of a paragraph; `following`
    // is null when the cut reaches the paragraph's end.
    virtual void OnNodeExtracted(Node* removed, Node* following) = 0;
};

// Passed by pointer; null means that nobody is told.
using NodeChangeListeners = std::vector<INodeChangeListener*>;

} // namespace qro_text
