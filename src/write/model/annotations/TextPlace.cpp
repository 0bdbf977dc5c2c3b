#include "write/model/annotations/TextPlace.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/TextBoxNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write {

using qro_text::Node;
using qro_text::NodeUtils;

namespace {

// Calls a function with each text box around a node and its anchor, the innermost first.
template <typename Function>
void VisitTextBoxes(const Node& node, const Function& function) {
    // Only damaged documents have more text boxes in each other.
    constexpr int MAXIMUM_NESTING = 100;
    const Node* root = NodeUtils::GetRootNode(node);
    for (int depth = 0; root->GetNodeType() == qro_text::NODE_TEXTBOX && depth < MAXIMUM_NESTING;
         ++depth) {
        const auto& box = static_cast<const qro_text::TextBoxNode&>(*root);
        if (!box.GetShapeNode())
            break;
        function(box, *box.GetShapeNode());
        root = NodeUtils::GetRootNode(*box.GetShapeNode());
    }
}

}  // namespace

TextPlace FindTextPlace(const Node& node, int offset) {
    TextPlace place{offset};
    VisitTextBoxes(node, [&place](const qro_text::TextBoxNode& box, const Node& anchor) {
        place.push_back(box.GetOrder());
        place.push_back(NodeUtils::GetAbsStart(anchor));
    });
    std::ranges::reverse(place);
    return place;
}

const Node* GetOutermostAnchor(const Node& node) {
    const Node* outermost = &node;
    VisitTextBoxes(node, [&outermost](const qro_text::TextBoxNode&, const Node& anchor) {
        outermost = &anchor;
    });
    return outermost;
}

}  // namespace qro_write
