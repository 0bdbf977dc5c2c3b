/*
 * Applies the formats whose indexes the session keeps from copying. The run format goes to the
 * selection in either case; the paragraph format joins it if one was copied and coversParagraph
 * finds more selected than a piece of one paragraph.
 */
#include "write/ctrl/editing/formats/PasteFormat.h"

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

namespace {

// Whether the selection is a caret, a whole paragraph or text of several ones.
bool coversParagraph(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const Range& range = *selection.GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(range.storyId);
    if (selection.GetType() == WriteSelection::TEXT && range.IsEmpty())
        return true;
    const auto* first = story ? GetParagraphNode(*story, range.GetLow()) : nullptr;
    // The high end is exclusive, so the last selected character stands one before it. Ends in
    // different paragraphs, or no paragraph at the start, count as covering.
    if (!first || first != GetParagraphNode(*story, range.GetHigh() - 1))
        return true;
    const int start = qro_text::NodeUtils::GetAbsStart(*first);
    // The last character of the paragraph may be left out: one that starts at 10 with size 6 is
    // covered by 10 to 15 as well as 10 to 16.
    return range.GetLow() == start &&
           range.GetHigh() >= start + static_cast<int>(first->GetSize()) - 1;
}

}  // namespace

bool PasteFormat::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const int run = session.GetCopiedRunFormat();
    const int paragraph = session.GetCopiedParagraphFormat();
    // A negative index means that no run format was copied. Several ranges are refused before
    // anything changes.
    if (run < 0 || session.GetSelection().GetAllRanges().size() > 1)
        return false;
    const qro_write::FormatManager& formats = session.GetDocument()->GetFormatManager();
    const qro_text::RunFormat& runFormat = *formats.GetRunFormats().Get(run);
    FormatModifier modifier(scope);
    if (paragraph < 0 || !coversParagraph(session))
        return modifier.ModifyRunFormat(runFormat, true);
    return modifier.Modify(runFormat, *formats.GetParagraphFormats().Get(paragraph), true);
}

}  // namespace qro_write_ctrl
