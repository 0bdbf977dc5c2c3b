/*
 * An undo unit that holds whichever settings are not in force: first those from before the change,
 * then those the last swap replaced.
 */
#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

// The settings of the document.
class DocPropertiesEdit : public StoryEdit {
public:
    DocPropertiesEdit(WriteDocumentSession& session, const qro_write::DocProperties& before)
        : StoryEdit(session, -1), other_(before) {}

    // Undo and Redo must alternate, since each merely swaps.
    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::DOC_PROPERTIES; }

private:
    void Swap();

    qro_write::DocProperties other_;
};

}  // namespace qro_write_ctrl
