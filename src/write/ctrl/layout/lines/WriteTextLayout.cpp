/*
 * Finds a text's story position by adding its start to its paragraph's, so 100 and 7 give 107, and
 * tells list numbers by the paragraph's parent node.
 */
#include "write/ctrl/layout/lines/WriteTextLayout.h"

#include "text/nodes/NodeUtils.h"

namespace qro_write_ctrl {

int WriteTextLayout::GetPos() const {
    return qro_text::NodeUtils::GetAbsStart(GetParagraphNode()) + GetStart();
}

bool WriteTextLayout::IsNumberingBlock() const {
    const qro_text::CompositeNode* parent = GetParagraphNode().GetParent();
    return parent && (parent->GetNodeType() == qro_text::NODE_NUMBERING ||
                      parent->GetNodeType() == qro_text::NODE_NUMBERING_SPACE);
}

}  // namespace qro_write_ctrl
