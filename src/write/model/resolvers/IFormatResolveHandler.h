#pragma once

#include "base/NonCopyable.h"

namespace qro_text {
class Node;
class RunFormat;
}  // namespace qro_text

namespace qro_filter {

// Knows the effective formats of a node, once every node on the way down to it has been pushed.
class IFormatResolveHandler : public qro_base::NonCopyable {
public:
    // Pushes the format of a run that no node has; PopNode doesn't take it off. The format is kept
    // by reference.
    virtual void ApplyRunFormat(const qro_text::RunFormat& format) = 0;

    // Each push is undone by a pop, the last one first. Use PushedNode. Null is a node without
    // formats.
    virtual void PushNode(const qro_text::Node* node) = 0;
    virtual void PopNode() = 0;
    // Back to the document's defaults.
    virtual void Reset() = 0;
    // Whether no node is pushed.
    virtual bool Empty() const = 0;
};

}  // namespace qro_filter
