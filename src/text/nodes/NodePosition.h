#pragma once

#include "base/Clonable.h"

namespace qro_text {

class Node;

// A place in a story, held as a node and an offset in it, so that it keeps pointing at the same
// text while others edit elsewhere. The node must outlive it, or be reported gone by an update.
class NodePosition : public qro_base::Clonable {
public:
    // Offsets that follow the node's own extent, and the one that stands for no position at all.
    enum MARKER : int { NODE_START = -1, NODE_END = -2, NO_POSITION = -3 };

    NodePosition(Node* node, int offset) : node_(node), offset_(offset) {}

    NodePosition* Clone() const override { return new NodePosition(*this); }

    // Null when the text there was cut out and nothing followed it in its paragraph; the offset
    // then counts from the start of the story.
    Node* GetNode() const { return node_; }
    int GetOffset() const { return offset_; }
    // The offset from the start of the story.
    int GetPos() const;

    bool operator==(const NodePosition& other) const { return GetPos() == other.GetPos(); }
    bool operator<(const NodePosition& other) const { return GetPos() < other.GetPos(); }

    // Each follows a change that INodeChangeListener reports, and takes the same nodes. At a cut, a
    // position that `closes` stays with the text before it, any other with the text behind it.
    virtual void UpdateForNodeJoined(Node* absorbed, Node* survivor);
    virtual void UpdateForNodeJoinedMyLeft(Node* survivor, Node* absorbed);
    virtual void UpdateForNodeSplitted(Node* node, Node* left, Node* right, bool closes);
    virtual void UpdateForNodeExtracted(Node* removed, Node* following);

private:
    Node* node_;
    int offset_;
};

}  // namespace qro_text
