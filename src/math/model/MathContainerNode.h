#pragma once

#include "text/nodes/Node.h"

namespace qro_math {

// A structure of an equation: a fraction, one of its arguments, the equation itself. It stands
// among the runs of its paragraph and takes one placeholder character. What it encloses follows it
// there, so that the spans alone make a tree of the runs; MathContent walks it.
class MathContainerNode : public qro_text::Node {
public:
    MathContainerNode* Clone() const override = 0;
    MathContainerNode* Create() const override = 0;

    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t /*size*/) override {}
    uint8_t GetUsage() const override { return USAGE_MATH; }

    // Whether this is an argument: a MathRunContainerNode, which holds text directly.
    virtual bool isImportableRun() const { return false; }

    // How many characters behind the placeholder belong to this node; -1 until its end is known.
    int GetSpan() const { return span_; }
    void SetSpan(int span) { span_ = span; }
    // The number of containers around this one; -1 before it has a place.
    int GetDepth() const { return depth_; }
    void SetDepth(int depth) { depth_ = depth; }

    // The character that stands for a container in the paragraph's text.
    static constexpr char16_t GetPlaceholderCharacter() { return 1; }

protected:
    explicit MathContainerNode(int formatIndex) : Node(formatIndex) {}
    MathContainerNode(const MathContainerNode&) = default;

private:
    int span_ = -1;
    int depth_ = -1;
};

}  // namespace qro_math
