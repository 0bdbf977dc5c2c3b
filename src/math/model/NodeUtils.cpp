/*
 * Adds equation nodes to a paragraph and turns its plain runs into math runs. A paragraph holds
 * nodes and characters side by side, so each append adds both, while the conversion swaps nodes
 * only and leaves the characters as they are.
 */
#include "math/model/NodeUtils.h"

#include "math/model/MathContainerNode.h"
#include "math/model/MathTextNode.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math {

void NodeUtils::AppendMathContainerNode(qro_text::ParagraphNode& paragraph,
                                        MathContainerNode* node) {
    paragraph.Append(node, nullptr);
    AppendCharacterToParagraph(MathContainerNode::GetPlaceholderCharacter(), paragraph);
}

void NodeUtils::AppendMathTextNode(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                                   qro_text::NodeChangeListeners* listeners, int runFormatIndex,
                                   int mathRunFormatIndex) {
    paragraph.Append(new MathTextNode(text.size(), runFormatIndex, mathRunFormatIndex), listeners);
    AppendTextToParagraph(text, paragraph);
}

void NodeUtils::ConvertToMathText(qro_text::ParagraphNode& paragraph) {
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const qro_text::Node* run = paragraph.GetChildNode(index);
        // Runs that are math already are passed over, or the -1 below would wipe out their math
        // format.
        if (run->GetNodeType() != qro_text::NODE_TEXT ||
            run->GetUsage() == qro_text::Node::USAGE_MATH)
            continue;
        // The new run has the old one's size and so covers the same characters.
        delete paragraph.ReplaceChild(
            index, new MathTextNode(run->GetSize(), run->GetFormatIndex(), -1));
    }
}

}  // namespace qro_math
