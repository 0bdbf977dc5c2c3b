#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"

namespace qro_write_ctrl {

// The format of a node, or that of the runs of one type in a range.
class NodeFormatEdit : public StoryEdit {
public:
    NodeFormatEdit(WriteDocumentSession& session, const Range& range, int nodeType, int oldFormat,
                   int newFormat);

    void Undo() override { SetFormat(oldFormat_); }
    void Redo() override { SetFormat(newFormat_); }
    int GetId() override { return EditId::NODE_FORMAT; }

private:
    void SetFormat(int format);

    const Range range_;
    const int nodeType_;
    const int oldFormat_;
    const int newFormat_;
};

}  // namespace qro_write_ctrl
