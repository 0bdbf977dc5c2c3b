/*
 * An undo unit that holds one list definition and trades it for the document's, so undoing and
 * redoing are the same step.
 */
#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/styles/NumberingDef.h"

namespace qro_write_ctrl {

// The levels of a list definition, by its index.
class NumberingDefEdit : public StoryEdit {
public:
    NumberingDefEdit(WriteDocumentSession& session, int index,
                     const qro_write::NumberingDef& before)
        : StoryEdit(session, -1), index_(index), other_(before) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::NUMBERING_DEF; }

private:
    void Swap();

    const int index_;
    // The definition that goes in next; each swap leaves the displaced one here.
    qro_write::NumberingDef other_;
};

}  // namespace qro_write_ctrl
