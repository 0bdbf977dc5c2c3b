#pragma once

#include "ctrl/actions/UndoableEdit.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/session/WriteSelection.h"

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
    void TakeOver(const SelectionUndo& next) { after_ = next.after_; }

private:
    WriteDocumentSession& session_;
    WriteSelection before_;
    WriteSelection after_;
};

}  // namespace qro_write_ctrl
