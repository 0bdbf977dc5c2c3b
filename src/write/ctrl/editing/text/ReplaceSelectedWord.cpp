#include "write/ctrl/editing/text/ReplaceSelectedWord.h"

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/text/MatchReplacement.h"
#include "write/ctrl/navigation/SelectionChange.h"

namespace qro_write_ctrl {

bool ReplaceSelectedWord::Edit(EditScope& scope, const std::u16string& text) {
    WriteSelection& selection = scope.GetSession().GetSelection();
    Range word = *selection.GetFocusRange();
    // A field that the word cuts moves it.
    Range caret = word;
    caret.start = caret.end = word.GetLow();
    MatchReplacement replacement(scope, {word}, caret);
    if (!replacement.Replace(text))
        return false;
    word.start = replacement.GetCaret().start;
    word.end = word.start + static_cast<int>(text.size());
    selectRange(selection, word);
    scope.GetOptions().delayBackground = false;
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
