#include "write/ctrl/editing/clipboard/PasteContents.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/CellPaste.h"
#include "write/ctrl/editing/clipboard/ClipDataFiles.h"
#include "write/ctrl/editing/clipboard/ContentPaste.h"
#include "write/ctrl/editing/clipboard/PlainTextClip.h"
#include "write/ctrl/editing/clipboard/ShapePaste.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/editing/text/TypedDirection.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

namespace {

constexpr size_t BYTES_PER_CHARACTER = 20;
constexpr int NO_FORMAT = -1;

// The selected text is replaced, shapes and text that is being composed are not.
Range findTarget(const WriteSelection& selection) {
    Range range = *selection.GetFocusRange();
    if (selection.GetType() == WriteSelection::SHAPES)
        range.start = range.end = range.GetLow();
    else if (selection.GetComposing())
        range.start = range.end = range.GetHigh();
    return range;
}

// The text goes on as if it had been typed.
std::unique_ptr<ClipContents> readText(WriteDocumentSession& session, std::u16string_view text) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    qro_write::FormatManager& formats = session.GetDocument()->GetFormatManager();
    const Range target = findTarget(session.GetSelection());
    const qro_write::Story* story = session.GetDocument()->GetStory(target.storyId);
    if (!story)
        return makePlainTextClip(text, formats, {}, NO_FORMAT, NO_FORMAT);
    const auto place = findTextSurroundings(session, *story, target.GetLow(), target.GetHigh());
    // A shape has text of its own.
    const qro_text::Node* paragraph = session.GetSelection().GetType() == WriteSelection::SHAPES
                                          ? nullptr
                                          : GetParagraphNode(*story, target.GetLow());
    if (!paragraph)
        return makePlainTextClip(text, formats, place, NO_FORMAT, NO_FORMAT);
    const qro_text::RunFormat look = getTypedFormat(session, *story, target.GetLow());
    return makePlainTextClip(
        text, formats, place, paragraph->GetFormatIndex(),
        look == qro_text::RunFormat() ? NO_FORMAT : formats.GetRunFormats().Register(look));
}

bool paste(EditScope& scope, const ClipContents& clip, const Range& target) {
    if (goesIntoShape(clip, scope.GetSession()))
        return pasteIntoShape(scope, clip);
    if (goesIntoCells(clip, scope.GetSession()))
        return pasteIntoCells(scope, clip);
    return clip.GetType() == ClipContents::FLOATING_SHAPES
               ? pasteFloatingShapes(scope, clip, target)
               : pasteContentsAt(scope, clip, target);
}

}  // namespace

bool PasteContents::Run(const ActionRequest& request, const int* source,
                        std::optional<std::u16string> text, std::optional<int> length) {
    WriteDocumentSession& session = request.session;
    const WriteSelection& selection = session.GetSelection();
    if (!EditScope::CanBegin(session) || selection.GetAllRanges().size() > 1 || !source)
        return false;
    if (*source != COPIED) {
        std::unique_ptr<ClipContents> found;
        if (*source == PLAIN_TEXT && text)
            found = readText(session,
                             std::u16string_view(*text).substr(0, std::max(length.value_or(0), 0)));
        else if (*source == HTML_FILE)
            found = readHTMLClipData(request.context, session);
        if (!found)
            return false;
        session.SetClipContents(std::move(found));
    }
    const ClipContents* clip = session.GetClipContents();
    if (!clip)
        return false;
    if (!request.HasMemory(clip->GetContent()->GetSize() * BYTES_PER_CHARACTER))
        return false;
    {
        EditScope scope(session, GetId());
        Range target = findTarget(selection);
        const qro_write::Story* story = session.GetDocument()->GetStory(target.storyId);
        if (!story || !canPaste(*clip, *story) ||
            !turnButtonIntoText(session, target, &scope.GetEdit()))
            return false;
        const auto behind = static_cast<int>(story->GetRootNode()->GetSize()) - target.GetHigh();
        if (!paste(scope, *clip, target))
            return false;
        session.SetTyping(false);
        session.SetTypingKey(-1);
        session.GetFormatContext().Refresh(*session.GetDocument(), selection);
        const int end = static_cast<int>(story->GetRootNode()->GetSize()) - behind;
        for (const int edge : {target.GetLow(), end})
            settleDirectionAt(session, *story, edge, &scope.GetEdit());
        scope.Finish(request.listeners);
    }
    request.Notify(qro_ctrl::EventCode::PASTE_ENDED);
    return true;
}

}  // namespace qro_write_ctrl
