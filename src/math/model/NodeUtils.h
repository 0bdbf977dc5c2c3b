#pragma once

#include <string_view>

#include "text/nodes/NodeType.h"
#include "text/nodes/NodeUtils.h"

namespace qro_math {

class MathContainerNode;

class NodeUtils : public qro_text::NodeUtils {
public:
    // Whether the type is that of a container of equations.
    static bool IsContainerType(int type) {
        return type >= qro_text::NODE_RUN_MATH_OMATH_PARA && type <= qro_text::NODE_RUN_MATH_PHANT;
    }

    // Appends the node and its placeholder character; the paragraph takes the node over.
    static void AppendMathContainerNode(qro_text::ParagraphNode& paragraph,
                                        MathContainerNode* node);
    static void AppendMathTextNode(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                                   qro_text::NodeChangeListeners* listeners, int runFormatIndex,
                                   int mathRunFormatIndex);
    // Turns the text of a paragraph into that of an equation, which the paragraph will join.
    static void ConvertToMathText(qro_text::ParagraphNode& paragraph);
};

}  // namespace qro_math
