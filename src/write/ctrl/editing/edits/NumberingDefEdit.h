#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/styles/NumberingDef.h"

namespace qro_write_ctrl {

// The levels of a list definition, by its index.
class NumberingDefEdit : public StoryEdit {
public:
    NumberingDefEdit(WriteDocumentSession& session, int index,
                     const qro_write::NumberingDef& before);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::NUMBERING_DEF; }
};

}  // namespace qro_write_ctrl
