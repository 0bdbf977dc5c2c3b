#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"

namespace qro_write_ctrl {

// The format of the nodes of one type in a range.
class NodeFormatEdit : public StoryEdit {
public:
    NodeFormatEdit(WriteDocumentSession& session, const Range& range, int nodeType, int oldFormat,
                   int newFormat);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::NODE_FORMAT; }
};

}  // namespace qro_write_ctrl
