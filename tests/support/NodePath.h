#pragma once

#include <vector>

#include "text/nodes/CompositeNode.h"
#include "write/model/resolvers/IFormatResolveHandler.h"

namespace test_support {

// Keeps every node from the story's root down to this one pushed on a handler.
class NodePath {
public:
    NodePath(qro_filter::IFormatResolveHandler& handler, const qro_text::Node& node)
        : handler_(handler) {
        for (const qro_text::Node* step = &node; step; step = step->GetParent())
            path_.push_back(step);
        for (auto step = path_.rbegin(); step != path_.rend(); ++step)
            handler_.PushNode(*step);
    }
    NodePath(const NodePath&) = delete;
    NodePath& operator=(const NodePath&) = delete;
    ~NodePath() {
        for (size_t i = 0; i < path_.size(); ++i)
            handler_.PopNode();
    }

private:
    qro_filter::IFormatResolveHandler& handler_;
    std::vector<const qro_text::Node*> path_;
};

}  // namespace test_support
