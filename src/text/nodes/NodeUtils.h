#pragma once

#include <iosfwd>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "common/GapBuffer.h"
#include "text/nodes/INodeChangeListener.h"
#include "text/nodes/NodeValue.h"

namespace qro_text {

class CompositeNode;
class ContentNode;
class Node;
class NodeRange;
class ParagraphNode;
class TabNode;
class TextNode;

// Builds and edits paragraphs, and answers where a node stands in its story. Lists of listeners
// may be null.
class NodeUtils : public qro_base::NonCopyable {
public:
    // Building paragraphs. The first two append text alone; the run that covers it is the caller's
    // to append.
    static void AppendCharacterToParagraph(char16_t unit, ParagraphNode& paragraph);
    static void AppendTextToParagraph(std::u16string_view text, ParagraphNode& paragraph);
    static void AppendTextNode(ParagraphNode& paragraph, std::u16string_view text,
                               NodeChangeListeners* listeners, int runFormatIndex);
    // Answers the new node, which is the paragraph's.
    static TabNode& AppendTabNode(ParagraphNode& paragraph, NodeChangeListeners* listeners,
                              int runFormatIndex);
    static void AppendLineBreakNode(ParagraphNode& paragraph, NodeChangeListeners* listeners,
                                    NodeValue::BrClear clear, int runFormatIndex);
    static void AppendParagraphBreakNode(ParagraphNode& paragraph, NodeChangeListeners* listeners,
                                         int runFormatIndex);

    // The new paragraph is the caller's. `withBreak` closes it with a paragraph mark.
    static ParagraphNode* CreateParagraphNode(int textCapacity, int childCapacity, bool withBreak,
                                              int runFormatIndex, int paragraphFormatIndex);
    static ParagraphNode* CreateParagraphNode(bool withBreak, int runFormatIndex,
                                              int paragraphFormatIndex);
    static ParagraphNode* CreateParagraphNode(std::u16string_view text, int textCapacity,
                                              int childCapacity, bool withBreak, int runFormatIndex,
                                              int paragraphFormatIndex);
    static ParagraphNode* CreateParagraphNode(std::u16string_view text, bool withBreak,
                                              int runFormatIndex, int paragraphFormatIndex);

    // Whether the paragraph ends with its mark. One that doesn't is a piece of text to merge into
    // another paragraph.
    static bool IsParagraphComplete(const ParagraphNode& paragraph);

    // Inserting into paragraphs. Offsets count from the paragraph's start.
    static void InsertTextIntoParagraph(const qro_common::GapBuffer<char16_t>& source,
                                        int sourceStart, int length, ParagraphNode& target,
                                        int offset);
    // Moves the source's runs and copies its text. The source still lists the runs: empty its
    // children before deleting it.
    static void InsertRunIntoParagraph(ParagraphNode& target, ParagraphNode& source, int offset,
                                       NodeChangeListeners* listeners);
    // Makes a run start at the offset; false when nothing had to be, or could be, cut.
    static bool SplitParagraphRun(ParagraphNode& paragraph, int offset,
                                  NodeChangeListeners* listeners);
    static bool ConfirmParagraphTextRunSplitted(ParagraphNode& paragraph, int offset,
                                                NodeChangeListeners* listeners = nullptr);
    // Put a run into the bare list of children, and take one out again without deleting it.
    static void InsertTextNode(ParagraphNode& paragraph, int index, TextNode* run);
    static void ClearTextNode(ParagraphNode& paragraph, int index);

    // Placing paragraphs and content in a container of paragraphs. `index` names the child that
    // holds the offset, which counts from the container's start.

    // Cuts the child in two. The first half gets a new mark and takes the index. The container's
    // size and starts are the caller's to correct.
    static void SplitParagraph(CompositeNode& container, int index, ParagraphNode& paragraph,
                               int offset, NodeChangeListeners* listeners = nullptr);
    // Moves what stands before the offset to the receiver's front.
    static void _MoveLeftSideRunsForSplittedParagraphInserting(
        ParagraphNode* receiver, ParagraphNode* target, int offset,
        NodeChangeListeners* listeners = nullptr);
    // The incomplete paragraph still lists the runs: empty its children before deleting it.
    static void MoveIncompleteParagraphRunsIntoStartOfParagraph(
        ParagraphNode* incomplete, ParagraphNode* next, NodeChangeListeners* listeners = nullptr);
    // Both take ownership of what they insert. Content without children stays the caller's.
    static void InsertParagraphIntoParent(CompositeNode& container, ParagraphNode* paragraph,
                                          int index, int offset, NodeChangeListeners* listeners);
    static void InsertContentIntoParent(CompositeNode& container, ContentNode* content, int index,
                                        int offset, NodeChangeListeners* listeners);
    static void UpdateChildrenStart(CompositeNode& node, int first, int count, int difference);
    static void ResetChildrenStart(CompositeNode& node, int first, int count);

    // Finding one's way in the tree.

    // The offset from the start of the story, or from the start of an ancestor.
    static int GetAbsStart(const Node& node);
    static int GetAbsStart(const Node& ancestor, const Node& node);
    static Node* GetRootNode(Node& node);
    static const Node* GetRootNode(const Node& node);
    // The nearest node, itself included, that is a top node; null when there is none.
    static CompositeNode* GetTopNode(const Node& node);
    // 0 for a node without a parent.
    static int GetIndexInParent(const Node& node);
    static int GetDepth(const Node* node);
    // The nearest ancestor of a node type; null when there is none.
    static CompositeNode* GetParentMatchedType(int type, const Node* node);
    // Whether the composite is the node itself or stands above it.
    static bool CheckAncestor(const Node* node, const CompositeNode* composite);

    // Both search paragraphs that are listed in story order; -1 when there is none.
    static int SearchParagraphIndex(const qro_common::GapBuffer<ParagraphNode*>& paragraphs,
                                    const ParagraphNode& paragraph);
    // The last paragraph that starts at or before the offset.
    static int SearchParagraphRangeIndex(const qro_common::GapBuffer<ParagraphNode*>& paragraphs,
                                         int offset);

    // Anchors the range on the runs at two offsets of the story. The start must lie inside the
    // story; an end behind it means the story's end.
    static void MakeNodeRange(CompositeNode& root, int start, int end, NodeRange& range);
    // The range is the caller's.
    static NodeRange* CreateNodeRange(CompositeNode& root, int start, int end);

    static const char* GetNodeName(unsigned int type);
    static std::string GetParagraphTextForDebug(const ParagraphNode& paragraph);
    static void AppendIndent(std::ostream& out, int level);

    // The composite's operations of the same names.
    static void AppendChildNode(CompositeNode& parent, Node* node);
    static void InsertChildNode(CompositeNode& parent, Node* node, int index);
    static void InsertChildNode(CompositeNode& parent, CompositeNode& source, int first, int count,
                                int index);
    static void UpdateSizeAndStartOfRightSideChildren(CompositeNode& node, int difference,
                                                      const Node* child, bool inclusive);
};

}  // namespace qro_text
