#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"

namespace qro_write_ctrl {

// All that can change about a shape itself: bounds, rotation, formats, anchor. Made before the
// change.
class ShapeEdit : public StoryEdit {
public:
    ShapeEdit(WriteDocumentSession& session, const Range& shape);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::SHAPE; }
};

}  // namespace qro_write_ctrl
