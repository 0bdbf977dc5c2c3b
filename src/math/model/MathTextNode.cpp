/*
 * Lets neighbouring runs of equation text merge where the base class allows it and their math
 * formats match.
 */
#include "math/model/MathTextNode.h"

namespace qro_math {

bool MathTextNode::CanJoin(const Node* next) const {
    if (!TextNode::CanJoin(next))
        return false;
    const auto* text = dynamic_cast<const MathTextNode*>(next);
    return text && text->mathRunFormatIndex_ == mathRunFormatIndex_;
}

}  // namespace qro_math
