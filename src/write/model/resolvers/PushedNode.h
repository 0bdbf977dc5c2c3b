#pragma once

#include "write/model/resolvers/IFormatResolveHandler.h"

namespace qro_filter {

// Keeps a node pushed on a handler as long as it lives.
class PushedNode {
public:
    PushedNode(IFormatResolveHandler& handler, const qro_text::Node* node) : handler_(handler) {
        handler_.PushNode(node);
    }
    PushedNode(const PushedNode&) = delete;
    PushedNode& operator=(const PushedNode&) = delete;
    ~PushedNode() { handler_.PopNode(); }

private:
    IFormatResolveHandler& handler_;
};

}  // namespace qro_filter
