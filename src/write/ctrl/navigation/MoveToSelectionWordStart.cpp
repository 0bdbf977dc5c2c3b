/*
 * Reads backward from the selection to the nearest break and puts a caret where the text behind
 * that break begins. The search gives the position of the last character it read, or nothing when
 * a break comes first. The selection is changed under the layout tree mutex, which is released
 * before the change is announced.
 */
#include "write/ctrl/navigation/MoveToSelectionWordStart.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/readers/ReverseParagraphReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

namespace {

// Relies on the order of the node types: those from the paragraph break to the page break must
// stay together.
bool endsText(int nodeType) {
    return (nodeType >= qro_text::NODE_PARAGRAPH_BREAK && nodeType <= qro_text::NODE_PAGE_BREAK) ||
           nodeType == qro_text::NODE_ROW_BREAK;
}

// Nothing when no text stands before the position.
std::optional<int> findTextStart(qro_write::Document& document, qro_text::CompositeNode& root,
                                 int position) {
    // The end of the story has no node of its own, so the paragraph is looked up at the last
    // position instead: with a size of 50, position 50 becomes 49. An empty story is asked at 0.
    const int last = static_cast<int>(root.GetSize()) - 1;
    const qro_text::ParagraphNode* paragraph =
        GetParagraphNode(root, std::clamp(position, 0, std::max(last, 0)));
    if (!paragraph || position < 1)
        return std::nullopt;
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    ReverseParagraphReader reader(resolver, true);
    if (!reader.Init(root, *qro_text::NodeUtils::GetTopNode(*paragraph), position - 1) ||
        reader.GetState() != IWriteParagraphReader::STATE_PARAGRAPH)
        return std::nullopt;
    // With letters at 3 and 4 behind a break at 2, a caret at 5 reads 4, then 3, and stops at 2,
    // which leaves 3.
    std::optional<int> start;
    qro_text_ctrl::CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    while (reader.Read(info, nodeType, formatChanged) && !endsText(nodeType))
        start = info.pos;
    return start;
}

}  // namespace

bool MoveToSelectionWordStart::Run(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        WriteSelection& selection = session.GetSelection();
        const OriginalSelection original(session);
        const Range* focus = selection.GetFocusRange();
        const qro_write::Story* story =
            focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
        if (!story)
            return false;
        const std::optional<int> start =
            findTextStart(*session.GetDocument(), *story->GetRootNode(), focus->GetLow());
        // A caret with no text before it has nowhere to go. A range in the same place still
        // collapses to its lower end.
        if (!start && focus->IsEmpty())
            return false;
        const int position = start.value_or(focus->GetLow());
        selectRange(selection,
                    {focus->storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1});
    }
    finishSelecting(request);
    return true;
}

}  // namespace qro_write_ctrl
