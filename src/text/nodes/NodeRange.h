#pragma once

#include <memory>

#include "base/Clonable.h"
#include "text/nodes/NodePosition.h"

namespace qro_text {

// A stretch of a story between two positions that follow the text. Either may be missing.
class NodeRange : public qro_base::Clonable {
public:
    NodeRange() = default;
    // A caret at the node's start. The whole node is NodeRange(node, false).
    explicit NodeRange(Node* node);
    NodeRange(Node* node, bool startOnly);
    NodeRange(Node* node, int offset) = delete;  // an offset would pass for the flag
    NodeRange(Node* node, int offset, bool startOnly);
    NodeRange(Node* node, int startOffset, int endOffset);
    NodeRange(Node* startNode, int startOffset, Node* endNode, int endOffset);
    NodeRange(const NodeRange& other);
    // Keeps its own position where the other range has none.
    NodeRange& operator=(const NodeRange& other);

    NodeRange* Clone() const override { return new NodeRange(*this); }

    // Offsets from the start of the story; NodePosition::NO_POSITION where there is none.
    virtual int GetStart() const;
    virtual int GetEnd() const;
    int GetSize() const;
    bool IsCaret() const { return GetStart() == GetEnd(); }

    NodePosition* GetStartNodePos() const { return start_.get(); }
    NodePosition* GetEndNodePos() const { return end_.get(); }
    // Adopt the position; null leaves the range without one.
    void SetStartNodePos(NodePosition* position);
    void SetEndNodePos(NodePosition* position);
    void SetStartNode(Node* node, int offset);
    void SetEndNode(Node* node, int offset);
    void RemoveStartNode() { start_.reset(); }
    void RemoveEndNode() { end_.reset(); }
    void RemoveRange();

    Node* GetStartNode() const;
    // The start's node when there is no end.
    Node* GetEndNode() const;

    bool operator==(const NodeRange& other) const;
    bool operator<(const NodeRange& other) const;
    // Ranges that only touch don't intersect; those with the same start do, even when empty.
    bool Intersects(const NodeRange& other) const;

    void UpdateForNodeJoined(Node* absorbed, Node* survivor);
    void UpdateForNodeJoinedMyLeft(Node* survivor, Node* absorbed);
    void UpdateForNodeSplitted(Node* node, Node* left, Node* right);
    void UpdateForNodeExtracted(Node* removed, Node* following);

private:
    std::unique_ptr<NodePosition> start_;
    std::unique_ptr<NodePosition> end_;
};

}  // namespace qro_text
