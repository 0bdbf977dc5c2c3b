#include "write/ctrl/editing/edits/TypedUnits.h"

#include <vector>

#include "ctrl/actions/UndoManager.h"
#include "write/ctrl/editing/edits/InsertNodeEdit.h"
#include "write/ctrl/editing/edits/SelectionUndo.h"

namespace qro_write_ctrl {

namespace {

// What an edit consists of that only typed text.
struct TypedUnits {
    explicit TypedUnits(qro_ctrl::ActionEdit& edit) {
        std::vector<qro_ctrl::UndoableEdit*> units;
        edit.PreRedo(
            [](void* unit, void* list) {
                static_cast<std::vector<qro_ctrl::UndoableEdit*>*>(list)->push_back(
                    static_cast<qro_ctrl::UndoableEdit*>(unit));
            },
            &units);
        if (units.size() != 2 || units[0]->GetId() != EditId::INSERT_NODE ||
            units[1]->GetId() != EditId::SELECTION_UNDO)
            return;
        text = static_cast<InsertNodeEdit*>(units[0]);
        selection = static_cast<SelectionUndo*>(units[1]);
    }

    InsertNodeEdit* text = nullptr;  // null when there is more to it
    SelectionUndo* selection = nullptr;
};

}  // namespace

bool takeOverTyping(qro_ctrl::UndoManager& history, qro_ctrl::ActionEdit& edit) {
    auto* last = const_cast<qro_ctrl::ActionEdit*>(history.GetLastEdit());
    if (!last || history.CanRedo() || edit.IsSignificant() ||
        last->GetActionId() != edit.GetActionId())
        return false;
    const TypedUnits before(*last);
    const TypedUnits added(edit);
    if (!before.text || !added.text || !before.text->TakeOver(*added.text))
        return false;
    before.selection->TakeOver(*added.selection);
    return true;
}

}  // namespace qro_write_ctrl
