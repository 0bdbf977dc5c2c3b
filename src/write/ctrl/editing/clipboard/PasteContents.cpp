#include "write/ctrl/editing/clipboard/PasteContents.h"

#include <algorithm>

#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/clipboard/CellPaste.h"
#include "write/ctrl/editing/clipboard/ContentPaste.h"
#include "write/ctrl/editing/clipboard/PlainTextClip.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

constexpr size_t BYTES_PER_CHARACTER = 20;

// The selected text is replaced, shapes and text that is being composed are not.
Range findTarget(const WriteSelection& selection) {
    Range range = *selection.GetFocusRange();
    if (selection.GetType() == WriteSelection::SHAPES)
        range.start = range.end = range.GetLow();
    else if (selection.GetComposing())
        range.start = range.end = range.GetHigh();
    return range;
}

// A copy of the selected shape would hide it.
void moveBesideSelected(const qro_write::Story& story, int selected) {
    constexpr float DISTANCE = 250;
    const qro_write::ShapeNode* original = GetShapeNode(story, selected + 1);
    qro_write::ShapeNode* copy = GetShapeNode(story, selected);
    if (!original || !copy)
        return;
    const qro_write::ShapePosition& from = original->GetShapePosition();
    qro_write::ShapePosition& to = copy->GetShapePosition();
    if (from.GetWrapType() == qro_write::ShapePositionValue::INLINE)
        return;
    to.SetHorizontalRelativeFrom(from.GetHorizontalRelativeFrom());
    to.SetVerticalRelativeFrom(from.GetVerticalRelativeFrom());
    to.SetXOffset(from.GetXOffset() + DISTANCE);
    to.SetYOffset(from.GetYOffset() + DISTANCE);
}

}  // namespace

bool PasteContents::Run(const ActionRequest& request, const int* source,
                        std::optional<std::u16string> text, std::optional<int> length) {
    WriteDocumentSession& session = request.session;
    const WriteSelection& selection = session.GetSelection();
    if (!EditScope::CanBegin(session) || selection.GetAllRanges().size() > 1 || !source)
        return false;
    if (*source == PLAIN_TEXT && text) {
        const auto units = static_cast<size_t>(std::max(length.value_or(0), 0));
        auto clip = makePlainTextClip(std::u16string_view(*text).substr(0, units));
        if (!clip)
            return false;
        session.SetClipContents(std::move(clip));
    } else if (*source != COPIED) {
        return false;
    }
    const ClipContents* clip = session.GetClipContents();
    if (!clip)
        return false;
    qro_base::IMemoryChecker* memory = qro_base::Environment::GetInstance()->GetMemoryChecker();
    if (memory && !memory->CanAlloc(clip->GetContent()->GetSize() * BYTES_PER_CHARACTER)) {
        request.Notify(qro_ctrl::EventCode::MEMORY_SHORT);
        return false;
    }
    {
        EditScope scope(session, GetId());
        const Range target = findTarget(selection);
        const bool isShapeSelected = selection.GetType() == WriteSelection::SHAPES;
        const qro_write::Story* story = session.GetDocument()->GetStory(target.storyId);
        if (!story || !canPaste(*clip, *story))
            return true;
        const bool isPasted = goesIntoCells(*clip, session) ? pasteIntoCells(scope, *clip)
                                                            : pasteContentsAt(scope, *clip, target);
        if (!isPasted)
            return true;
        if (isShapeSelected && clip->GetType() == ClipContents::FLOATING_SHAPES &&
            clip->GetShapeNodes().size() == 1)
            moveBesideSelected(*story, target.GetLow());
        session.SetTyping(false);
        session.SetTypingKey(-1);
        session.GetFormatContext().Refresh(*session.GetDocument(), selection);
        scope.Finish(request.listeners);
    }
    request.Notify(qro_ctrl::EventCode::PASTE_ENDED);
    return true;
}

}  // namespace qro_write_ctrl
