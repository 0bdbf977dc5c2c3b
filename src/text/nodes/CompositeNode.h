#pragma once

#include <string>

#include "common/GapBuffer.h"
#include "text/nodes/Node.h"

namespace qro_text {

// A node with children, which it owns. The first child starts at 0, each further one where the
// previous one ends, and the node's size is the sum of their sizes.
class CompositeNode : public Node {
public:
    // Importers nest tables no deeper than this and keep the text of what lies below: copying,
    // deleting and collecting text recurse once a level.
    static constexpr int MAX_TABLE_NESTING = 100;

    CompositeNode(size_t capacity, int formatIndex);
    ~CompositeNode() override;

    CompositeNode* Clone() const override = 0;

    uint64_t GetSize() const override { return size_; }
    void SetSize(uint64_t size) override { size_ = size; }
    void IncreaseSize(int delta) override { size_ += static_cast<int64_t>(delta); }
    void DecreaseSize(int delta) override { size_ -= static_cast<int64_t>(delta); }
    bool IsLeaf() const override { return false; }
    bool CanJoin(const Node* next) const override;
    void Join(Node* next, NodeChangeListeners* listeners) override;
    void JoinMyLeft(Node* left, NodeChangeListeners* listeners) override;
    void Split(int offset, Node* right, NodeChangeListeners* listeners) override;

    // The class's own way to take a node as its last child; false when it refuses.
    virtual bool AppendSelf(Node* node, NodeChangeListeners* listeners) = 0;
    // The class's own way to take a node as a child at an index; false when it refuses.
    virtual bool InsertSelf(int childIndex, int position, Node* node,
                            NodeChangeListeners* listeners) = 0;
    // Places the node behind the last child; ancestors grow with it.
    virtual void AppendChildNode(Node* node);

    // Puts the children of `source` into the tree at the offset. The depth is the one that Extract
    // gave; -1 finds the nearest node that holds paragraphs. Called on a story's root. The source
    // must have children; it keeps clones of them. False when the target can't take them; then
    // nothing has changed.
    virtual bool Insert(int offset, CompositeNode* source, int depth,
                        NodeChangeListeners* listeners);
    // Puts the children of `source` among this node's own, and lets all nodes above them grow. Where
    // they meet the text behind the offset, a node that merges with the next one gives way to it,
    // or takes it in when the `leftSurvives`.
    void InsertContents(int offset, CompositeNode& source, NodeChangeListeners* listeners,
                        bool leftSurvives = false);
    // Places the children of `source` among this node's, changing no size.
    virtual void InsertInner(int offset, CompositeNode* source, NodeChangeListeners* listeners);
    // The same for an offset above 0.
    void InsertBetweenChildren(int offset, CompositeNode* source, NodeChangeListeners* listeners);
    // Cuts out a range. The caller owns the piece, null for an empty range, and starts the depth
    // at 0; it tells how many levels below this node the piece comes from. Sizes above this node
    // are the caller's to correct.
    virtual CompositeNode* Extract(int start, int length, int& depth,
                                   NodeChangeListeners* listeners);
    // A copy of a range that lies inside this node; the caller owns it.
    virtual CompositeNode* Copy(int start, int length) const;
    // Inserts a copy of the node, or of the children of a node of this node's type, at an index.
    virtual void InsertChildNode(int index, Node* node, NodeChangeListeners* listeners);
    // Appends the text from `start` on, at most `remaining` units, and counts `remaining` down.
    virtual void FillContents(std::u16string& text, uint64_t start, uint64_t& remaining) const;

    // Makes a child start at the offset, and those below it as well. What stands behind the cut
    // gets nodes like those that it was in.
    void SplitChildAt(int offset, NodeChangeListeners* listeners);

    // The last child that starts at or before the offset, 0 without children.
    int SearchChildIndex(int offset) const;
    // The same, but -1 for an offset outside this node.
    int GetChildIndex(int offset) const;
    // The index of a child by identity, -1 when it is none.
    int GetIndexOfChild(const Node* child) const;
    int GetChildCount() const { return children_.Size(); }
    Node* GetChildNode(int index) const;
    // The node of the type at the offset: the outermost one, or the innermost one without
    // `outermost`. NODE_NONE finds the leaf.
    Node* GetChildNode(int offset, int type) const { return GetChildNode(offset, type, true); }
    Node* GetChildNode(int offset, int type, bool outermost) const;
    // The sum of the sizes of `count` children from the index on.
    int GetChildSize(int index, int count) const;

    // Places the node at the deepest last descendant that takes it. False when it is refused; it
    // then still belongs to the caller.
    bool Append(Node* node, NodeChangeListeners* listeners);
    // Places a node that isn't empty at a child index.
    bool PutChild(Node* node, int index);
    void InsertChildNode(Node* node, int index);
    // Moves children of `source` in front of the child at `index`. The source still lists them:
    // the caller removes them there.
    void InsertChildNode(CompositeNode& source, int sourceIndex, int count, int index);
    // The same, setting nothing but their parent.
    void InsertChildNodeSilently(CompositeNode& source, int sourceIndex, int count, int index);
    void InsertChildNodeSilently(Node* node, int index);
    // Puts a node where the child at the index is, which becomes the caller's.
    Node* ReplaceChild(int index, Node* node);
    // Forgets children without deleting them, and changes no size and no start.
    void ForgetChildren(int index, int count);
    // Forgets all children without deleting them; the size becomes 0.
    void EmptyChildren();

    void UpdateStartOfRightSideChildren(int index, int delta);
    // Shifts the children from the index on, and carries the change of size up to the root.
    void UpdateSizeAndStartOfRightSideChildren(int delta, int index);
    // The same for a change inside `child`; `inclusive` shifts the child as well.
    void UpdateSizeAndStartOfRightSideChildren(int delta, const Node* child, bool inclusive);

    void Pack(int spare) { children_.Pack(static_cast<unsigned int>(spare)); }

protected:
    // A deep copy.
    CompositeNode(const CompositeNode& other);

    // Change the list of children only, no size and no start of a sibling.
    void PlaceChild(Node* node, int index, int start);
    void DeleteChild(int index);

private:
    friend class Node;

    static constexpr int MAX_PENDING_SHIFT = 1 << 28;

    void BeginShiftAt(int index);
    int GetEndOfChildren() const;
    void UpdateStartsOfChildren(int index);
    CompositeNode* ExtractChild(int index, NodeChangeListeners* listeners);
    CompositeNode* ExtractInsideChild(int index, int start, int length, int& depth,
                                      NodeChangeListeners* listeners);
    CompositeNode* ExtractChildren(int first, int last, int start, int length,
                                   NodeChangeListeners* listeners);
    void InsertAtBoundary(int index, CompositeNode* source, bool nextSurvives,
                          NodeChangeListeners* listeners);

    uint64_t size_ = 0;
    qro_common::GapBuffer<Node*> children_;
    // An edit moves everything behind it. So that a series of edits doesn't touch all those children
    // each time, the ones from an index on share a shift that their starts don't contain yet.
    int firstShifted_ = 0;
    int pendingShift_ = 0;
};

} // namespace qro_text
