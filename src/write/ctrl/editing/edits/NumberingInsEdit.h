#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/styles/NumberingIns.h"

namespace qro_write_ctrl {

// A list, by its index.
class NumberingInsEdit : public StoryEdit {
public:
    NumberingInsEdit(WriteDocumentSession& session, int index,
                     const qro_write::NumberingIns& before);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::NUMBERING_INS; }
};

}  // namespace qro_write_ctrl
