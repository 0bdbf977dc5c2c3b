#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

// The settings of the document.
class DocPropertiesEdit : public StoryEdit {
public:
    DocPropertiesEdit(WriteDocumentSession& session, const qro_write::DocProperties& before);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::DOC_PROPERTIES; }
};

}  // namespace qro_write_ctrl
