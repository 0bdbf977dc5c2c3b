/*
 * Appends math containers and text to a paragraph, with a stack of the containers still open.
 * Begin puts a container in with no span yet, and End works the span out from how far the
 * paragraph has grown. Each Begin needs its End, innermost first.
 */
#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "math/model/MathRunContainerNode.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace test_support {

// Writes an equation into a paragraph: containers open and close around their text.
class EquationWriter {
public:
    explicit EquationWriter(qro_text::ParagraphNode& paragraph) : paragraph_(paragraph) {}

    template <typename Kind>
    Kind& Begin(int runDepth = 0) {
        auto* node = new Kind(-1);
        // Other kinds have no run depth, and for them the argument is ignored.
        if constexpr (std::is_base_of_v<qro_math::MathRunContainerNode, Kind>)
            node->SetRunDepth(runDepth);
        qro_math::NodeUtils::AppendMathContainerNode(paragraph_, node);
        open_.push_back(node);
        return *node;
    }
    void End() {
        qro_math::MathContainerNode& node = *open_.back();
        open_.pop_back();
        // Counts what follows the container's own position: one that starts at 4 in a paragraph
        // now 10 long gets a span of 5.
        node.SetSpan(static_cast<int>(paragraph_.GetSize()) - node.GetStart() - 1);
    }
    void AddText(std::u16string_view text) {
        qro_math::NodeUtils::AppendMathTextNode(paragraph_, text, nullptr, -1, -1);
    }
    // An argument that holds nothing but text.
    template <typename Kind>
    void Add(std::u16string_view text, int runDepth = 0) {
        Begin<Kind>(runDepth);
        AddText(text);
        End();
    }

private:
    qro_text::ParagraphNode& paragraph_;
    std::vector<qro_math::MathContainerNode*> open_;
};

}  // namespace test_support
