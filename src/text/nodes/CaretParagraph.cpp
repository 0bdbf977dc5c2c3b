/*
 * Makes an empty paragraph whose break is flagged as holding the caret, and recognises such a
 * paragraph only while it is still empty and comes last, behind a table.
 */
#include "text/nodes/CaretParagraph.h"

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphBreakNode.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_text {

ParagraphNode* MakeCaretParagraph() {
    ParagraphNode* paragraph = NodeUtils::CreateParagraphNode(true, -1, -1);
    static_cast<ParagraphBreakNode&>(*paragraph->GetChildNode(0)).SetHoldsCaret(true);
    return paragraph;
}

// Cells have a last paragraph in every file.
bool IsCaretParagraph(const ParagraphNode& paragraph) {
    const CompositeNode* parent = paragraph.GetParent();
    const Node* mark = paragraph.GetChildNode(0);
    if (!parent || parent->GetNodeType() == NODE_CELL || paragraph.GetSize() != 1 || !mark ||
        mark->GetNodeType() != NODE_PARAGRAPH_BREAK ||
        !static_cast<const ParagraphBreakNode*>(mark)->HoldsCaret())
        return false;
    const int last = parent->GetChildCount() - 1;
    // A lone child gives last 0, which ends the test before GetChildNode(-1) could return a null
    // that would be dereferenced.
    return parent->GetChildNode(last) == &paragraph && last > 0 &&
           parent->GetChildNode(last - 1)->GetNodeType() == NODE_TABLE;
}

}  // namespace qro_text
