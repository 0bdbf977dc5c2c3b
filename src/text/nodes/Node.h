#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "text/nodes/INodeChangeListener.h"
#include "text/nodes/NodeType.h"

namespace qro_text {

class CompositeNode;

// The base of everything in a story's tree. Sizes and starts count UTF-16 units of story text;
// a start is relative to the parent.
class Node : public qro_base::Clonable {
public:
    explicit Node(int formatIndex) : formatIndex_(formatIndex) {}
    Node& operator=(const Node&) = delete;
    ~Node() override = default;

    Node* Clone() const override = 0;
    // A new, empty node of the same class and format index; the caller owns it.
    virtual Node* Create() const = 0;

    virtual int GetNodeType() const = 0;
    virtual uint64_t GetSize() const = 0;
    virtual void SetSize(uint64_t size) = 0;
    // Change this node's size only, never an ancestor's.
    virtual void IncreaseSize(int /*delta*/) {}
    virtual void DecreaseSize(int /*delta*/) {}

    // Whether the node may be a direct child of this one.
    virtual bool IsChild(const Node* /*node*/) const { return false; }
    // Whether the node may stand somewhere below this one.
    virtual bool IsContainable(const Node* /*node*/) const { return false; }
    virtual bool IsLeaf() const { return true; }
    virtual bool IsRoot() const { return false; }
    virtual bool IsField() const { return false; }
    virtual bool IsTop() const { return false; }
    // Whether the node directly holds paragraphs and tables.
    virtual bool IsContentsParent() const { return false; }

    // Whether this node may absorb its right neighbour `next`.
    virtual bool CanJoin(const Node* /*next*/) const { return false; }
    // Takes over the content of the right neighbour. The caller removes and deletes the emptied
    // neighbour, and corrects what stands above the two.
    virtual void Join(Node* /*next*/, NodeChangeListeners* /*listeners*/) {}
    // The same for the left neighbour.
    virtual void JoinMyLeft(Node* /*left*/, NodeChangeListeners* /*listeners*/) {}
    // Moves everything from the offset on into `right`, an empty node made with Create. For
    // composite nodes the offset counts from this node's start, for runs from the parent's.
    virtual void Split(int /*offset*/, Node* /*right*/, NodeChangeListeners* /*listeners*/) {}

    // USAGE_MATH marks a node of a math zone. Most kinds keep nothing here.
    virtual uint8_t GetUsage() const { return 0; }
    virtual void SetUsage(uint8_t /*usage*/) {}
    static constexpr uint8_t USAGE_MATH = 3;

    int GetFormatIndex() const { return formatIndex_; }
    void SetFormatIndex(int formatIndex) { formatIndex_ = formatIndex; }
    // Counts from the parent; for places in the text there is NodeUtils::GetAbsStart.
    int GetStart() const { return isShifted_ ? start_ + GetPendingShift() : start_; }
    void SetStart(int start) { start_ = isShifted_ ? start - GetPendingShift() : start; }
    CompositeNode* GetParent() const { return parent_; }
    // The start stays.
    void SetParent(CompositeNode* parent) {
        SetShifted(false);
        parent_ = parent;
    }

protected:
    // Keeps the start and parent of the original until the copy is placed.
    Node(const Node& other)
        : formatIndex_(other.formatIndex_), start_(other.GetStart()), isShifted_(false),
          parent_(other.parent_) {}

private:
    friend class CompositeNode;

    // What the parent still has to add to the start.
    int GetPendingShift() const;
    // Whether the parent's pending shift counts for this node. The start stays.
    void SetShifted(bool isShifted) {
        const int start = GetStart();
        isShifted_ = isShifted;
        SetStart(start);
    }

    int formatIndex_;
    int start_ : 31 = 0;
    bool isShifted_ : 1 = false;
    CompositeNode* parent_ = nullptr;
};

} // namespace qro_text
