/*
 * Walks the node tree of a story and registers or deregisters its paragraphs with the story's
 * numbering context. Handle picks the context and the operation, HandleNode descends to the
 * paragraphs that the range meets, and HandleParagraph settles each of them. The context counts
 * once, after the walk, when the changes of the whole range are in.
 */
#include "write/ctrl/layout/ParagraphNumberingHandler.h"

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_filter::PushedNode;
using qro_text::CompositeNode;
using qro_text::ParagraphNode;

ParagraphNumberingHandler::ParagraphNumberingHandler(PagedSession& session)
    : session_(session), resolver_(*session.GetDocument()) {}

void ParagraphNumberingHandler::Register(int storyId, ParagraphNode* paragraph) {
    if (paragraph) {
        // Both ends of a range are included, so a single position is enough to meet the paragraph.
        const int position = qro_text::NodeUtils::GetAbsStart(*paragraph);
        Register(storyId, position, position);
    }
}

void ParagraphNumberingHandler::Handle(int storyId, int from, int to, Operation operation) {
    // A negative id or start, or an id without a story, ends the call before the context is
    // touched.
    const qro_write::Story* story =
        storyId < 0 || from < 0 ? nullptr : session_.GetDocument()->GetStory(storyId);
    if (!story)
        return;
    context_ = session_.GetNumberingContext(storyId);
    operation_ = operation;
    HandleNode(*story->GetRootNode(), from, to);
    context_->Count();
}

// The range is relative to the node, so the child's start is subtracted on the way down: 10 to 25
// becomes -10 to 5 for a child at 20.
void ParagraphNumberingHandler::HandleNode(CompositeNode& node, int from, int to) {
    if (from >= static_cast<int>(node.GetSize()))
        return;
    // Stays pushed until the method returns, so FindNumberingRef resolves the format with the
    // paragraph and its ancestors in place.
    const PushedNode pushed(resolver_, &node);
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
        HandleParagraph(static_cast<ParagraphNode&>(node));
        return;
    }
    for (int index = node.SearchChildIndex(from); index < node.GetChildCount(); ++index) {
        qro_text::Node* child = node.GetChildNode(index);
        const int start = child->GetStart();
        if (start > to)
            break;
        if (!child->IsLeaf())
            HandleNode(static_cast<CompositeNode&>(*child), from - start, to - start);
    }
}

void ParagraphNumberingHandler::HandleParagraph(ParagraphNode& paragraph) {
    const qro_write::NumberingRef* reference =
        operation_ == REGISTER ? FindNumberingRef(paragraph) : nullptr;
    // Also reached when registering: a paragraph that is no longer in a list is taken out of the
    // context here.
    if (!reference) {
        context_->Deregister(paragraph);
        return;
    }
    const int instanceIndex = reference->GetInstanceIndex();
    const qro_write::NumberingIns& instance =
        *session_.GetDocument()->GetNumberingManager().GetNumberingInstances().Get(instanceIndex);
    context_->Register(instance, paragraph, instanceIndex, reference->GetLevel());
}

const qro_write::NumberingRef* ParagraphNumberingHandler::FindNumberingRef(
    const ParagraphNode& paragraph) const {
    // The end of a section is no item, whatever its format says.
    if (paragraph.GetChildCount() == 1 &&
        paragraph.GetChildNode(0)->GetNodeType() == qro_text::NODE_SECTION_BREAK)
        return nullptr;
    const qro_write::NumberingManager& numbering = session_.GetDocument()->GetNumberingManager();
    const int index =
        resolver_.GetParagraphResolver().GetNumberingRefIndex(numbering.GetNumberingRefs());
    if (index < 0)
        return nullptr;
    const qro_write::NumberingRef* reference = numbering.GetNumberingRefs().Get(index);
    const int instanceIndex = reference->GetInstanceIndex();
    // An index past the last instance counts as no list, which keeps HandleParagraph from looking
    // it up.
    return instanceIndex < numbering.GetNumberingInstances().GetSize() ? reference : nullptr;
}

}  // namespace qro_write_ctrl
