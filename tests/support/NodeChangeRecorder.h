/*
 * Records tree changes as lines of text that a test can compare with what it expects. A test
 * enters its nodes in names, passes list to the code that changes the tree, and then reads calls,
 * which keeps the order of the events. Names are looked up during the event, so a later change to
 * names doesn't alter earlier lines.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "text/nodes/Node.h"

namespace test_support {

// Writes down what the tree tells its listeners, with names for the nodes that a test knows.
class NodeChangeRecorder : public qro_text::INodeChangeListener {
public:
    void OnNodeJoined(qro_text::Node* absorbed, qro_text::Node* survivor) override {
        calls.push_back("joined " + Name(absorbed) + " into " + Name(survivor));
    }
    void OnNodeJoinedMyLeft(qro_text::Node* survivor, qro_text::Node* absorbed) override {
        calls.push_back("joined left " + Name(absorbed) + " into " + Name(survivor));
    }
    void OnNodeSplitted(qro_text::Node* node, qro_text::Node* left,
                        qro_text::Node* right) override {
        // Gives the sizes of both halves: a node of 8 split after 3 reads "at 3, rest 5".
        calls.push_back("split " + Name(node) + " at " + std::to_string(left->GetSize()) +
                        ", rest " + std::to_string(right->GetSize()));
    }
    void OnNodeExtracted(qro_text::Node* removed, qro_text::Node* following) override {
        calls.push_back("extracted " + Name(removed) + " before " + Name(following));
    }

    std::map<const qro_text::Node*, std::string> names{{nullptr, "none"}};
    std::vector<std::string> calls;
    qro_text::NodeChangeListeners list{this};

private:
    std::string Name(const qro_text::Node* node) const {
        const auto found = names.find(node);
        // A node the test hasn't named, such as one made by a split, shows as "?".
        return found == names.end() ? "?" : found->second;
    }
};

} // namespace test_support
