/*
 * Puts nodes into the tree of a story and does the bookkeeping that goes with it. InsertContent
 * looks for the container at a text offset and checks that the place takes the content before it
 * changes the story; InsertChildren is given a container and a child index instead. Both pass
 * through one template, which withdraws list numbers and cached tables while the old tree still
 * stands, changes the tree, then registers the longer stretch and reports it to the layout.
 */
#include "write/ctrl/editing/edits/ContentInsertion.h"

#include <algorithm>

#include "math/ctrl/MathUtils.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/NodeSeam.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {

using qro_math_ctrl::MathUtils;
using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeChangeListeners;
using qro_write::NodeUtils;
using qro_write::Story;

namespace {

CompositeNode* findContentsParent(const CompositeNode& root, int offset) {
    // No text stands at the end of a row.
    const Node* paragraph = root.GetChildNode(offset, qro_text::NODE_PARAGRAPH);
    return paragraph ? paragraph->GetParent() : nullptr;
}

bool isParagraph(const Node* node) {
    return node && node->GetNodeType() == qro_text::NODE_PARAGRAPH;
}

// A table counts as closed. A paragraph does when its last child is a break; one without it needs
// a paragraph behind it to take up its text.
bool endsItself(const Node& node) {
    if (!isParagraph(&node))
        return true;
    const auto& paragraph = static_cast<const CompositeNode&>(node);
    const Node* last = paragraph.GetChildNode(paragraph.GetChildCount() - 1);
    return last && (last->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK ||
                    last->GetNodeType() == qro_text::NODE_SECTION_BREAK);
}

bool holdsSections(const CompositeNode& content) {
    return content.GetChildNode(0)->GetNodeType() == qro_text::NODE_SECTION;
}

// The first or the last paragraph or table of the content.
const Node& getEdge(const CompositeNode& content, bool isLast) {
    const Node* edge = content.GetChildNode(isLast ? content.GetChildCount() - 1 : 0);
    return holdsSections(content) ? getEdge(static_cast<const CompositeNode&>(*edge), isLast)
                                  : *edge;
}

// Whether text that is cut off by the content, or open at its end, finds a paragraph to go on in.
bool fits(const CompositeNode& parent, int offset, const CompositeNode& content) {
    // With a paragraph from 10 to 20, offset 10 stands before it and cuts nothing, while 15 cuts
    // it. Then both it and the first piece of the content must be paragraphs, as their text is
    // joined.
    const Node* next = parent.GetChildNode(parent.GetChildIndex(offset));
    const bool cutsParagraph = next && offset > next->GetStart();
    if (cutsParagraph && (!isParagraph(next) || !isParagraph(&getEdge(content, false))))
        return false;
    return endsItself(getEdge(content, true)) || isParagraph(next);
}

// What follows a section break is another section, in a paragraph of its own.
void partSections(CompositeNode& body, int start, int length, NodeChangeListeners& listeners) {
    for (int offset = start; offset < start + length;) {
        const Node* leaf = body.GetChildNode(offset, qro_text::NODE_NONE);
        // The end of the leaf is read before the split: a section break at 14 with size 1 gives
        // 15, where the body is split and the walk goes on.
        offset = NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize());
        if (leaf->GetNodeType() == qro_text::NODE_SECTION_BREAK)
            body.SplitChildAt(offset, &listeners);
    }
}

// Does what every insertion has to do before and behind the change of the tree.
template <typename Change>
void insert(WriteDocumentSession& session, const Story& story, int start, int length,
            Change change) {
    const int storyId = story.GetId();
    // A neighbour may join the other one and be deleted.
    const int before = std::max(start - 1, 0);
    ParagraphNumberingHandler numbering(session);
    // Numbers are withdrawn over the old text and registered over the new. With start 10 and
    // length 5 that is 9 to 10 before the change and 9 to 15 after it.
    numbering.Deregister(storyId, before, start);
    ForgetTables(session, *story.GetRootNode(), start, start);
    NodeChangeListeners listeners;
    MakeNodeChangeListener(*session.GetDocument(), story, listeners);
    change(listeners);
    numbering.Register(storyId, before, start + length);
    session.GetLayoutChanges().Add(storyId, start, start + length);
}

// Each refusal comes before the call of insert, so the story is untouched when the answer is
// false.
bool insertChildrenOf(WriteDocumentSession& session, const Story& story, int start,
                      CompositeNode& content) {
    CompositeNode& root = *story.GetRootNode();
    CompositeNode* parent = findContentsParent(root, start);
    if (!parent)
        return false;
    const bool inBody = parent->GetNodeType() == qro_text::NODE_SECTION;
    // Counts from the start of the parent: a container at 100 and a start of 130 give 30.
    const int offset = start - NodeUtils::GetAbsStart(*parent);
    if ((holdsSections(content) && !inBody) || !fits(*parent, offset, content))
        return false;

    // An equation stays in its paragraph.
    const int equationDepth = MathUtils::CountContainers(root, start);
    // Inside an equation the content must be a single open paragraph, since a table, a second
    // paragraph or a break would end the one around it.
    if (equationDepth > 0 &&
        (content.GetChildCount() > 1 || !isParagraph(content.GetChildNode(0)) ||
         endsItself(*content.GetChildNode(0))))
        return false;
    // Changes the content itself, so it has to wait until nothing can refuse the place any more.
    if (equationDepth > 0)
        qro_math::NodeUtils::ConvertToMathText(
            static_cast<qro_text::ParagraphNode&>(*content.GetChildNode(0)));

    const int length = static_cast<int>(content.GetSize());
    insert(session, story, start, length, [&](NodeChangeListeners& listeners) {
        if (holdsSections(content)) {
            // What follows doesn't become part of the last section that comes in.
            const NodeSeam behind(root, start, 0);
            // Sections go in at the root, with the offset in the story; other content goes into
            // the parent, with the offset in that.
            root.InsertContents(start, content, &listeners);
            behind.RestoreLook(root, start + length);
        } else {
            parent->InsertContents(offset, content, &listeners);
        }
        if (inBody)
            partSections(root, start, length, listeners);
        MathUtils::UpdateMathContainerForInsertion(root, start, length, equationDepth);
    });
    return true;
}

}  // namespace

bool InsertContent(WriteDocumentSession& session, const Story& story, int start,
                   std::unique_ptr<CompositeNode>& content) {
    if (!content || content->GetSize() == 0 || start < 0)
        return false;
    const int type = content->GetNodeType();
    if (type != qro_text::NODE_PARAGRAPH && type != qro_text::NODE_TABLE) {
        const bool inserted = insertChildrenOf(session, story, start, *content);
        if (inserted)
            content.reset();
        return inserted;
    }
    // The checks and the insertion work on the children of the content, so a lone paragraph or
    // table gets a parent for the time being. Until the outcome is known, both the holder and the
    // caller's pointer refer to it.
    qro_text::ContentNode holder(1, -1);
    holder.AppendChildNode(content.get());
    if (insertChildrenOf(session, story, start, holder)) {
        // The story has taken the node itself, and left a clone.
        static_cast<void>(content.release());
        return true;
    }
    // The caller still owns the node, so the holder must let go of it before it is destroyed, and
    // the node must not point to a parent that is gone.
    holder.EmptyChildren();
    content->SetParent(nullptr);
    return false;
}

bool InsertChildren(WriteDocumentSession& session, const Story& story, CompositeNode& parent,
                    int childIndex, CompositeNode& content) {
    if (childIndex < 0 || childIndex > parent.GetChildCount() || content.GetSize() == 0 ||
        !parent.IsChild(content.GetChildNode(0)))
        return false;
    const Node* next = parent.GetChildNode(childIndex);
    // An index equal to the child count appends. With children of sizes 4 and 6, index 1 gives
    // offset 4 and index 2 gives 10.
    const int offset = next ? next->GetStart() : static_cast<int>(parent.GetSize());
    insert(session, story, NodeUtils::GetAbsStart(parent) + offset,
           static_cast<int>(content.GetSize()), [&](NodeChangeListeners& listeners) {
               parent.InsertContents(offset, content, &listeners);
           });
    return true;
}

}  // namespace qro_write_ctrl
