/*
 * Walks the node tree of a story from its root down to the paragraphs that meet a part and hands
 * them to a visitor. Each node on the way is pushed on one shared resolver, so a paragraph is
 * visited with its ancestors still on it.
 */
#include "write/ctrl/editing/formats/ParagraphWalk.h"

#include <algorithm>

#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

namespace {

struct Walk {
    // Offsets count from the start of the story.
    void Visit(qro_text::CompositeNode& node, int start) {
        // Lives until the end of the call, so the node stays pushed while its children or the
        // visitor run.
        const qro_filter::PushedNode pushed(resolver, &node);
        if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
            visit(static_cast<qro_text::ParagraphNode&>(node), start, resolver);
            return;
        }
        // A search that finds no child may give a negative index; the walk then begins at the
        // first.
        for (int index = std::max(node.SearchChildIndex(from - start), 0);
             index < node.GetChildCount(); ++index) {
            qro_text::Node* child = node.GetChildNode(index);
            const int childStart = start + child->GetStart();
            // The second test serves empty parts: for 5 to 5 a child at 5 is still visited, for 3
            // to 5 it is not.
            if (childStart >= to && childStart > from)
                return;
            if (!child->IsLeaf())
                Visit(static_cast<qro_text::CompositeNode&>(*child), childStart);
        }
    }

    const int from;
    const int to;
    const ParagraphVisitor& visit;
    qro_write_filter::WriteFormatResolveHandler resolver;
};

}  // namespace

void WalkParagraphs(const qro_write::Document& document, const qro_write::Story& story, int from,
                    int to, const ParagraphVisitor& visit) {
    const int last = static_cast<int>(story.GetRootNode()->GetSize()) - 1;
    if (last < 0)
        return;
    // A caret behind the last character, such as 10 in a story of size 10, moves to 9 and so meets
    // the last paragraph.
    from = std::clamp(from, 0, last);
    Walk{from, to, visit,
         qro_write_filter::WriteFormatResolveHandler(const_cast<qro_write::Document&>(document))}
        .Visit(*story.GetRootNode(), 0);
}

}  // namespace qro_write_ctrl
