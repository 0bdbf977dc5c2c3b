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

}  // namespace qro_math
