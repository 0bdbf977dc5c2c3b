#include "write/model/nodes/NodeUtils.h"

#include "text/nodes/ParagraphNode.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/BinDataNode.h"
#include "write/model/nodes/ColumnBreakNode.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/PageBreakNode.h"
#include "write/model/nodes/RowBreakNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionBreakNode.h"
#include "write/model/nodes/SeparateFieldNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/SoftHyphenNode.h"
#include "write/model/nodes/SymbolNode.h"

namespace qro_write {

using qro_text::NodeChangeListeners;
using qro_text::ParagraphNode;

namespace {

template <typename T>
T* AppendLeaf(ParagraphNode& paragraph, T* node, char16_t character,
              NodeChangeListeners* listeners) {
    paragraph.Append(node, listeners);
    NodeUtils::AppendCharacterToParagraph(character, paragraph);
    return node;
}

}  // namespace

void NodeUtils::AppendRowBreakNode(RowNode& row, int formatIndex) {
    row.Append(new RowBreakNode(formatIndex), nullptr);
}

SectionBreakNode* NodeUtils::AppendSectionBreakNode(ParagraphNode& paragraph,
                                                    NodeChangeListeners* listeners,
                                                    int formatIndex) {
    return AppendLeaf(paragraph, new SectionBreakNode(formatIndex),
                      SectionBreakNode::GetSectionBreakCharacter(), listeners);
}

ColumnBreakNode* NodeUtils::AppendColumnBreakNode(ParagraphNode& paragraph,
                                                  NodeChangeListeners* listeners, int formatIndex) {
    return AppendLeaf(paragraph, new ColumnBreakNode(formatIndex),
                      ColumnBreakNode::GetColumnBreakCharacter(), listeners);
}

PageBreakNode* NodeUtils::AppendPageBreakNode(ParagraphNode& paragraph,
                                              NodeChangeListeners* listeners, int formatIndex,
                                              bool pageBreak) {
    return AppendLeaf(paragraph, new PageBreakNode(formatIndex, pageBreak),
                      PageBreakNode::GetPageBreakCharacter(), listeners);
}

ShapeNode* NodeUtils::AppendShapeNode(ParagraphNode& paragraph, NodeChangeListeners* listeners,
                                      int formatIndex, int shapeId, const ShapePosition* position) {
    return AppendLeaf(paragraph, new ShapeNode(formatIndex, shapeId, position),
                      ShapeNode::GetShapeCharacter(), listeners);
}

NoteRefNode* NodeUtils::AppendFootnoteRefNode(ParagraphNode& paragraph,
                                              NodeChangeListeners* listeners, int formatIndex,
                                              Note* note, bool customMark) {
    return AppendLeaf(paragraph, new NoteRefNode(formatIndex, note, customMark),
                      NoteRefNode::GetNoteRefCharacter(), listeners);
}

NoteRefNode* NodeUtils::AppendEndnoteRefNode(ParagraphNode& paragraph,
                                             NodeChangeListeners* listeners, int formatIndex,
                                             Note* note, bool customMark) {
    // The note says which kind it is.
    return AppendFootnoteRefNode(paragraph, listeners, formatIndex, note, customMark);
}

CommentRefNode* NodeUtils::AppendCommentRefNode(ParagraphNode& paragraph,
                                                NodeChangeListeners* listeners, int formatIndex,
                                                Comment* comment) {
    return AppendLeaf(paragraph, new CommentRefNode(formatIndex, comment),
                      CommentRefNode::GetCommentRefCharacter(), listeners);
}

SymbolNode* NodeUtils::AppendSymbolNode(ParagraphNode& paragraph, int fontIndex, char16_t character,
                                        int formatIndex, NodeChangeListeners* listeners) {
    return AppendLeaf(paragraph, new SymbolNode(fontIndex, character, formatIndex),
                      SymbolNode::GetSymbolNodeCharacter(), listeners);
}

SoftHyphenNode* NodeUtils::AppendSoftHyphenNode(ParagraphNode& paragraph,
                                                NodeChangeListeners* listeners, int formatIndex) {
    return AppendLeaf(paragraph, new SoftHyphenNode(formatIndex),
                      SoftHyphenNode::GetSoftHyphenCharacter(), listeners);
}

void NodeUtils::AppendBeginFieldNode(ParagraphNode& paragraph, BeginFieldNode& node,
                                     NodeChangeListeners* listeners) {
    AppendLeaf(paragraph, &node, BeginFieldNode::GetBeginFieldCharacter(), listeners);
}

void NodeUtils::AppendSeparateFieldNode(ParagraphNode& paragraph, SeparateFieldNode& node,
                                        NodeChangeListeners* listeners) {
    AppendLeaf(paragraph, &node, SeparateFieldNode::GetSeparateFieldCharacter(), listeners);
}

void NodeUtils::AppendEndFieldNode(ParagraphNode& paragraph, EndFieldNode& node,
                                   NodeChangeListeners* listeners) {
    AppendLeaf(paragraph, &node, EndFieldNode::GetEndFieldCharacter(), listeners);
}

void NodeUtils::AppendBinDataNode(ParagraphNode& paragraph, BinDataNode& node,
                                  NodeChangeListeners* listeners) {
    AppendLeaf(paragraph, &node, BinDataNode::GetBinDataCharacter(), listeners);
}

}  // namespace qro_write
