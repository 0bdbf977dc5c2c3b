#pragma once

#include "text/nodes/NodeUtils.h"
#include "write/model/Forward.h"

namespace qro_write {

// Builds and searches the trees of a document. Lists of listeners may be null.
class NodeUtils : public qro_text::NodeUtils {
public:
    // Gives the body a new section.
    static bool AddDefaultSectionNode(BodyNode* body);
    // Closes the row. No text gets a character for it.
    static void AppendRowBreakNode(RowNode& row, int formatIndex);

    // Each appends a node to the paragraph, and the character that stands for it to the text.
    static SectionBreakNode* AppendSectionBreakNode(qro_text::ParagraphNode& paragraph,
                                                    qro_text::NodeChangeListeners* listeners,
                                                    int formatIndex);
    static ColumnBreakNode* AppendColumnBreakNode(qro_text::ParagraphNode& paragraph,
                                                  qro_text::NodeChangeListeners* listeners,
                                                  int formatIndex);
    static PageBreakNode* AppendPageBreakNode(qro_text::ParagraphNode& paragraph,
                                              qro_text::NodeChangeListeners* listeners,
                                              int formatIndex, bool pageBreak);
    // Copies the position; without one the shape stands in line with the text.
    static ShapeNode* AppendShapeNode(qro_text::ParagraphNode& paragraph,
                                      qro_text::NodeChangeListeners* listeners, int formatIndex,
                                      int shapeId, const ShapePosition* position);
    static NoteRefNode* AppendFootnoteRefNode(qro_text::ParagraphNode& paragraph,
                                              qro_text::NodeChangeListeners* listeners,
                                              int formatIndex, Note* note, bool customMark);
    static NoteRefNode* AppendEndnoteRefNode(qro_text::ParagraphNode& paragraph,
                                             qro_text::NodeChangeListeners* listeners,
                                             int formatIndex, Note* note, bool customMark);
    static CommentRefNode* AppendCommentRefNode(qro_text::ParagraphNode& paragraph,
                                                qro_text::NodeChangeListeners* listeners,
                                                int formatIndex, Comment* comment);
    static SymbolNode* AppendSymbolNode(qro_text::ParagraphNode& paragraph, int fontIndex,
                                        char16_t character, int formatIndex,
                                        qro_text::NodeChangeListeners* listeners);
    static SoftHyphenNode* AppendSoftHyphenNode(qro_text::ParagraphNode& paragraph,
                                                qro_text::NodeChangeListeners* listeners,
                                                int formatIndex);
    // These adopt a node that the caller has made.
    static void AppendBeginFieldNode(qro_text::ParagraphNode& paragraph, BeginFieldNode& node,
                                     qro_text::NodeChangeListeners* listeners);
    static void AppendSeparateFieldNode(qro_text::ParagraphNode& paragraph, SeparateFieldNode& node,
                                        qro_text::NodeChangeListeners* listeners);
    static void AppendEndFieldNode(qro_text::ParagraphNode& paragraph, EndFieldNode& node,
                                   qro_text::NodeChangeListeners* listeners);
    static void AppendBinDataNode(qro_text::ParagraphNode& paragraph, BinDataNode& node,
                                  qro_text::NodeChangeListeners* listeners);

    // Both take ownership of what they insert. The position counts from the parent's start and lies
    // in the child at the index; a paragraph is cut there. Content without children stays the
    // caller's.
    static void InsertTableIntoParent(qro_text::CompositeNode& parent, TableNode* table,
                                      int childIndex, int position,
                                      qro_text::NodeChangeListeners* listeners = nullptr);
    static void InsertContentIntoParent(qro_text::CompositeNode& parent,
                                        qro_text::ContentNode* content, int childIndex,
                                        int position, qro_text::NodeChangeListeners* listeners);

    // How the nodes that hold paragraphs and tables take a node: bare rows and cells get a table.
    static bool AppendSelfOfStoryNode(qro_text::CompositeNode& parent, qro_text::Node* node);
    // Inserts nothing; tells whether the node is a table, row, cell or paragraph.
    static bool InsertSelfOfStoryNode(const qro_text::CompositeNode& parent,
                                      const qro_text::Node* node, int childIndex, int position);

    // The offset of the node's section in the body, 0 when it is in none.
    static int GetSectionStart(const qro_text::Node* node);
    // Whether the last leaf is a section break.
    static bool IsSectionComplete(const qro_text::CompositeNode& section);
    // How many tables the node is in, itself included.
    static int GetTableDepth(const qro_text::Node* node);
    // The innermost table around a range; when the range's ends are in different tables, the outer
    // one of these.
    static TableNode* GetTableNode(const qro_text::CompositeNode& root, int position, int length);

    // The node of a copied story that corresponds to one of the original. Null when there is none,
    // or when the original node stands in a story of another kind.
    static qro_text::Node* FindCounterpart(const qro_text::CompositeNode& copiedRoot,
                                           const qro_text::Node& original);

    static const char* GetNodeName(unsigned int type);
};

}  // namespace qro_write
