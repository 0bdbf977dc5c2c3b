/*
 * An undo unit that holds one list record and trades it for the document's, so undoing and redoing
 * are the same step.
 */
#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/styles/NumberingIns.h"

namespace qro_write_ctrl {

// A list, by its index.
class NumberingInsEdit : public StoryEdit {
public:
    NumberingInsEdit(WriteDocumentSession& session, int index,
                     const qro_write::NumberingIns& before)
        : StoryEdit(session, -1), index_(index), other_(before) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::NUMBERING_INS; }

private:
    void Swap();

    const int index_;
    // The record that goes in next; each swap leaves the displaced one here.
    qro_write::NumberingIns other_;
};

}  // namespace qro_write_ctrl
