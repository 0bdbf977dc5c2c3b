/*
 * Folds a freshly made edit into the last one of the history, so that a run of typing stays one
 * edit. Both edits have to end with a selection unit, and the unit before it in the last edit
 * decides how the text is joined: an insertion gets a new length, a removal takes over the next
 * removal. The selections are joined last, once the text has been taken over.
 */
#include "write/ctrl/editing/edits/TypedUnits.h"

#include <optional>

#include "ctrl/actions/UndoManager.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/InsertNodeEdit.h"
#include "write/ctrl/editing/edits/RemoveNodeEdit.h"
#include "write/ctrl/editing/edits/SelectionUndo.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_ctrl::ActionEdit;
using qro_ctrl::UndoableEdit;

namespace {

// The cast rests on the id alone; an edit that ends with another kind of unit gives null and is
// then left unmerged.
SelectionUndo* getSelection(const ActionEdit& edit) {
    UndoableEdit* last = edit.GetEdit(edit.GetEditCount() - 1);
    return last && last->GetId() == EditId::SELECTION_UNDO ? static_cast<SelectionUndo*>(last)
                                                           : nullptr;
}

// What changed last before the selection; null when it is of another kind.
template <typename Unit>
Unit* getText(const ActionEdit& edit, int kind) {
    // The unit before the last one, as takeOverTyping has already found the selection at the end
    // of both edits.
    UndoableEdit* unit = edit.GetEdit(edit.GetEditCount() - 2);
    return unit && unit->GetId() == kind ? static_cast<Unit*>(unit) : nullptr;
}

// How long a text is once an edit has typed into it and deleted from it. None when the edit does
// anything else.
std::optional<int> findNewLength(const InsertNodeEdit& text, const ActionEdit& edit) {
    // Runs along with the units, since each one counts positions in the text as the units before
    // it left it. Five characters at 10, of which 13 to 15 are deleted before three are typed at
    // 13, give 5 - 2 + 3 = 6.
    int length = text.GetLength();
    const auto contains = [&](const StoryEdit& unit, int start, int end) {
        // The end itself counts as inside, so that typing right behind the text goes on with it.
        return unit.GetStoryId() == text.GetStoryId() && start >= text.GetStart() &&
               end <= text.GetStart() + length;
    };
    // Stops before the last unit, which is the selection.
    for (int index = 0; index + 1 < edit.GetEditCount(); ++index) {
        UndoableEdit& unit = *edit.GetEdit(index);
        if (unit.GetId() == EditId::INSERT_NODE) {
            const auto& typed = static_cast<const InsertNodeEdit&>(unit);
            if (!contains(typed, typed.GetStart(), typed.GetStart()))
                return std::nullopt;
            length += typed.GetLength();
        } else if (unit.GetId() == EditId::REMOVE_NODE) {
            const auto& deleted = static_cast<const RemoveNodeEdit&>(unit);
            const DetachedSpan* span = deleted.GetSpan();
            if (!span || !span->IsPlainText() ||
                !contains(deleted, span->GetStart(), span->GetStart() + span->GetLength()))
                return std::nullopt;
            length -= span->GetLength();
        } else {
            return std::nullopt;
        }
    }
    return length;
}

// Text behind a new line in front of a table goes into the table, and can't leave with that line.
bool isInOneContainer(const qro_write::Story& story, int start, int length) {
    // Everything typed was deleted again, so there is no last character to look up.
    if (length == 0)
        return true;
    const qro_text::ParagraphNode* first = GetParagraphNode(story, start);
    const qro_text::ParagraphNode* last = GetParagraphNode(story, start + length - 1);
    return first && last && first->GetParent() == last->GetParent();
}

bool takeOverText(const ActionEdit& last, const ActionEdit& edit) {
    // When the last edit inserted text, only its length can change; there is no second try as a
    // removal.
    if (auto* text = getText<InsertNodeEdit>(last, EditId::INSERT_NODE)) {
        const std::optional<int> length = findNewLength(*text, edit);
        if (!length || !isInOneContainer(*text->GetStory(), text->GetStart(), *length))
            return false;
        text->SetLength(*length);
        return true;
    }
    auto* deleted = getText<RemoveNodeEdit>(last, EditId::REMOVE_NODE);
    auto* next = getText<RemoveNodeEdit>(edit, EditId::REMOVE_NODE);
    // Two removals join only when the new edit holds nothing but its removal and its selection.
    return deleted && next && edit.GetEditCount() == 2 && deleted->TakeOver(*next);
}

}  // namespace

bool takeOverTyping(qro_ctrl::UndoManager& history, ActionEdit& edit) {
    const ActionEdit* last = history.GetLastEdit();
    // With something left to redo, a significant edit or another action, the edit stays a step of
    // its own.
    if (!last || history.CanRedo() || edit.IsSignificant() ||
        last->GetActionId() != edit.GetActionId())
        return false;
    SelectionUndo* before = getSelection(*last);
    SelectionUndo* added = getSelection(edit);
    if (!before || !added || !takeOverText(*last, edit))
        return false;
    // Comes after the text, because a refusal there must leave the selection of the last edit as
    // it was.
    before->TakeOver(*added);
    return true;
}

}  // namespace qro_write_ctrl
