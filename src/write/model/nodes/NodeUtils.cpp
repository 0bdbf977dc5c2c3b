/*
 * Puts nodes into stories and finds them there. Tables, and content that begins with one, are
 * inserted through SplitParent, which cuts a paragraph where necessary and keeps sizes and starts
 * in step. Loose rows and cells get a table around them when they are appended. Searches either
 * climb through the parents with FindAtOrAbove or go down from a root by position, and the tree is
 * all that these functions work on.
 */
#include "write/model/nodes/NodeUtils.h"

#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/nodes/BinDataNode.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeChangeListeners;
using qro_text::ParagraphNode;

namespace {

// Lets a child begin at the position, and answers its index. Only paragraphs are cut.
int SplitParent(CompositeNode& parent, int childIndex, int position,
                NodeChangeListeners* listeners) {
    Node* child = parent.GetChildNode(childIndex);
    const int offset = child ? position - child->GetStart() : 0;
    // At the start of a child nothing needs cutting, as the new node can go in front of it. The
    // same index is answered if there is no child, because the offset is 0 then.
    if (offset < 1 || child->GetNodeType() != qro_text::NODE_PARAGRAPH)
        return childIndex;

    NodeUtils::SplitParagraph(parent, childIndex, static_cast<ParagraphNode&>(*child), offset,
                              listeners);
    // The first half has got a mark of its own.
    NodeUtils::ResetChildrenStart(parent, childIndex, parent.GetChildCount() - childIndex);
    // The additional mark makes the parent one unit longer: "abcd" with its mark has 5 units, its
    // two halves have 6. What stands behind the parent moves by one as well.
    parent.IncreaseSize(1);
    if (parent.GetParent())
        parent.GetParent()->UpdateSizeAndStartOfRightSideChildren(1, &parent, false);
    return childIndex + 1;
}

// The nearest node of the type, the node itself included.
const Node* FindAtOrAbove(const Node* node, int type) {
    while (node && node->GetNodeType() != type)
        node = node->GetParent();
    return node;
}

}  // namespace

bool NodeUtils::AddDefaultSectionNode(BodyNode* body) {
    // A null body gives false, which also ends the attempt in BodyNode::AppendSelf.
    return body && body->Append(new SectionNode(1024, 0), nullptr);
}

void NodeUtils::InsertTableIntoParent(CompositeNode& parent, TableNode* table, int childIndex,
                                      int position, NodeChangeListeners* listeners) {
    // Checked before the split, so that without a table the paragraph stays whole.
    if (table)
        parent.InsertChildNode(table, SplitParent(parent, childIndex, position, listeners));
}

void NodeUtils::InsertContentIntoParent(CompositeNode& parent, qro_text::ContentNode* content,
                                        int childIndex, int position,
                                        NodeChangeListeners* listeners) {
    const Node* first = content->GetChildNode(0);
    // A table can't continue the text before it, as a paragraph does.
    if (first && first->GetNodeType() == qro_text::NODE_TABLE) {
        const int index = SplitParent(parent, childIndex, position, listeners);
        // After a cut the old position points at the new mark of the first half. For a cut at 12
        // the second half starts at 13, and the content has to go there.
        if (index != childIndex)
            position = parent.GetChildNode(index)->GetStart();
        childIndex = index;
    }
    qro_text::NodeUtils::InsertContentIntoParent(parent, content, childIndex, position, listeners);
}

bool NodeUtils::AppendSelfOfStoryNode(CompositeNode& parent, Node* node) {
    switch (node->GetNodeType()) {
        case qro_text::NODE_TABLE:
        case qro_text::NODE_PARAGRAPH:
            parent.AppendChildNode(node);
            return true;
        case qro_text::NODE_ROW:
        case qro_text::NODE_CELL: {
            auto* table = new TableNode(4, -1, nullptr, nullptr);
            // A cell needs a row around it; a row can go into the table directly.
            if (node->GetNodeType() == qro_text::NODE_CELL)
                table->AppendChildNode(new RowNode(4, -1, -1));
            parent.AppendChildNode(table);
            // The table must already be in the parent at this point, since the row or cell is
            // passed on without it.
            return parent.Append(node, nullptr);
        }
        default:
            return false;
    }
}

bool NodeUtils::InsertSelfOfStoryNode(const CompositeNode&, const Node* node, int, int) {
    // Only answers whether a story takes this type of node. Nothing is inserted, and the parent
    // and the place don't matter.
    switch (node->GetNodeType()) {
        case qro_text::NODE_TABLE:
        case qro_text::NODE_ROW:
        case qro_text::NODE_CELL:
        case qro_text::NODE_PARAGRAPH:
            return true;
        default:
            return false;
    }
}

int NodeUtils::GetSectionStart(const Node* node) {
    const Node* section = FindAtOrAbove(node, qro_text::NODE_SECTION);
    // Also 0 for null and for nodes outside a section.
    return section ? section->GetStart() : 0;
}

bool NodeUtils::IsSectionComplete(const CompositeNode& section) {
    const Node* last = &section;
    // Follows the last child down to a leaf. If a composite on the way has no last child, the
    // result is false.
    while (last && !last->IsLeaf()) {
        const auto* composite = static_cast<const CompositeNode*>(last);
        last = composite->GetChildNode(composite->GetChildCount() - 1);
    }
    return last && last->GetNodeType() == qro_text::NODE_SECTION_BREAK;
}

int NodeUtils::GetTableDepth(const Node* node) {
    int depth = 0;
    while ((node = FindAtOrAbove(node, qro_text::NODE_TABLE))) {
        ++depth;
        // Goes on above the table just found, which would be counted again otherwise. A node in a
        // nested table gives 2, one outside tables 0.
        node = node->GetParent();
    }
    return depth;
}

TableNode* NodeUtils::GetTableNode(const CompositeNode& root, int position, int length) {
    const auto tableAt = [&root](int offset) {
        return static_cast<TableNode*>(root.GetChildNode(offset, qro_text::NODE_TABLE, false));
    };
    TableNode* first = tableAt(position);
    // Without a length there is no last unit: position + length - 1 would lie in front of the
    // position.
    if (length == 0)
        return first;
    TableNode* last = tableAt(position + length - 1);
    if (!first || !last)
        return first ? first : last;
    // The outer table wins if the range begins and ends in tables of different depth. At equal
    // depth it is the one at the end.
    return GetTableDepth(first) < GetTableDepth(last) ? first : last;
}

Node* NodeUtils::FindCounterpart(const CompositeNode& copiedRoot, const Node& original) {
    // Positions can be compared only within the same kind of story.
    if (GetRootNode(original)->GetNodeType() != copiedRoot.GetNodeType())
        return nullptr;
    // Finds the node by position and type, so the copy must not have been changed since in a way
    // that moves its nodes.
    return copiedRoot.GetChildNode(GetAbsStart(original), original.GetNodeType(), false);
}

const char* NodeUtils::GetNodeName(unsigned int type) {
    // In the order of the node types. Story roots of notes and comments have no names.
    static constexpr const char* NAMES[] = {
        "NODE_BODY",
        "NODE_HEADER",
        "NODE_FOOTER",
        "NODE_TEXTBOX",
        "NODE_NONE",
        "NODE_NONE",
        "NODE_NONE",
        "NODE_NUMBERING",
        "NODE_NUMBERING_SPACE",
        "NODE_SECTION",
        "NODE_TABLE",
        "NODE_ROW",
        "NODE_CELL",
        "NODE_PARAGRAPH",
        "NODE_TEXT",
        "NODE_SYMBOL",
        "NODE_TAB",
        "NODE_SHAPE",
        "NODE_LINE_BREAK",
        "NODE_PARAGRAPH_BREAK",
        "NODE_COLUMN_BREAK",
        "NODE_SECTION_BREAK",
        "NODE_PAGE_BREAK",
        "NODE_BOOKMARK",
        "NODE_COMMENT_REF",
        "NODE_FOOTNOTE",
        "NODE_ENDNOTE",
        "NODE_FOOTNOTE_REF",
        "NODE_ENDNOTE_REF",
        "NODE_BEGIN_FIELD",
        "NODE_SEPARATE_FIELD",
        "NODE_END_FIELD",
        "NODE_ROW_BREAK",
        "NODE_NONE",
        "NODE_NONE",
        "NODE_BINDATA",
        "NODE_RUN_MATH_OMATH_PARA",
        "NODE_RUN_MATH_OMATH",
        "NODE_RUN_MATH_F",
        "NODE_RUN_MATH_NUM",
        "NODE_RUN_MATH_DEN",
        "NODE_RUN_MATH_E",
        "NODE_RUN_MATH_SUB",
        "NODE_RUN_MATH_SUP",
        "NODE_RUN_MATH_SSUB",
        "NODE_RUN_MATH_SSUP",
        "NODE_RUN_MATH_SSUBSUP",
        "NODE_RUN_MATH_SPRE",
        "NODE_RUN_MATH_RAD",
        "NODE_RUN_MATH_DEG",
        "NODE_RUN_MATH_NARY",
        "NODE_RUN_MATH_ACC",
        "NODE_RUN_MATH_LIMLOW",
        "NODE_RUN_MATH_LIMUPP",
        "NODE_RUN_MATH_LIM",
        "NODE_RUN_MATH_GROUP_CHR",
        "NODE_RUN_MATH_BAR",
        "NODE_RUN_MATH_BORDER_BOX",
        "NODE_RUN_MATH_FUNC",
        "NODE_RUN_MATH_FNAME",
        "NODE_RUN_MATH_BOX",
        "NODE_RUN_MATH_D",
        "NODE_RUN_MATH_EQARR",
        "NODE_RUN_MATH_M",
        "NODE_RUN_MATH_MR",
        "NODE_RUN_MATH_PHANT",
    };
    // Compares only the number of names with the last type. The order isn't checked, so a type
    // added in the middle needs its name at the same place.
    static_assert(std::size(NAMES) == qro_text::NODE_RUN_MATH_PHANT + 1);
    // The type is unsigned, so a negative number passed in becomes a large one and gives
    // "NODE_NONE" as well.
    return type < std::size(NAMES) ? NAMES[type] : "NODE_NONE";
}

}  // namespace qro_write
