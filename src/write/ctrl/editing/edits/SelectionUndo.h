#pragma once

#include <utility>

#include "ctrl/actions/UndoableEdit.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/KeptSelection.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What was selected before and after a change.
class SelectionUndo : public qro_ctrl::UndoableEdit {
public:
    SelectionUndo(WriteDocumentSession& session, const WriteSelection& before,
                  const WriteSelection& after)
        : session_(session), before_(before), after_(after) {}

    void Undo() override;
    void Redo() override;
    bool IsSignificant() override { return false; }
    int GetId() override { return EditId::SELECTION_UNDO; }

    // Also stands for the change that came next.
    void TakeOver(SelectionUndo& next) { after_ = std::move(next.after_); }

private:
    WriteDocumentSession& session_;
    KeptSelection before_;
    KeptSelection after_;
};

}  // namespace qro_write_ctrl
