#include "write/ctrl/editing/text/ReplaceSelectedWord.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/Node.h"
#include "text/nodes/PlainText.h"
#include "write/ctrl/editing/text/MatchReplacement.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// Without the mark of its paragraph, which may be all that keeps a cell in its row.
Range findWordText(WriteDocumentSession& session) {
    Range word = *session.GetSelection().GetFocusRange();
    const int high = word.GetHigh();
    word.start = word.GetLow();
    word.end = high;
    const qro_text::Node* last = GetNode(*session.GetDocument()->GetStory(word.storyId),
                                         qro_text::NODE_NONE, std::max(high - 1, 0), true);
    if (word.start < high && last && last->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
        --word.end;
    return word;
}

// Text that begins in one cell and ends in another is no word, and would take the cells with it.
bool isInOneCell(const qro_write::Story& story, const Range& selected) {
    const qro_text::CompositeNode& root = *story.GetRootNode();
    return selected.IsEmpty() ||
           findCell(root, selected.GetLow()) == findCellOrLast(root, selected.GetHigh() - 1);
}

}  // namespace

bool ReplaceSelectedWord::Edit(EditScope& scope, const std::u16string& text) {
    WriteSelection& selection = scope.GetSession().GetSelection();
    const Range& focus = *selection.GetFocusRange();
    if (!isInOneCell(*scope.GetSession().GetDocument()->GetStory(focus.storyId), focus))
        return false;
    Range word = findWordText(scope.GetSession());
    if (!text.empty())
        fitIntoFieldResult(
            scope.GetSession().GetDocument()->GetStory(word.storyId)->GetFieldManager(), word);
    // A field that the word cuts moves it.
    Range caret = word;
    caret.start = caret.end = word.GetLow();
    MatchReplacement replacement(scope, {word}, caret);
    const std::u16string unified = qro_text::unifyLineEnds(text);
    if (!replacement.Replace(unified))
        return false;
    word.start = replacement.GetCaret().start;
    word.end = word.start + static_cast<int>(unified.size());
    selectRange(selection, word);
    scope.GetOptions().delayBackground = false;
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
