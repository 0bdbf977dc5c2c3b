/*
 * Declares the unit for a shape removed from a container; the shape comes in by unique_ptr, so the
 * caller gives up its ownership when the unit is made.
 */
#pragma once

#include <memory>

#include "drawing/model/Shape.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// A shape that left its drawing container.
class RemoveShapeEdit : public StoryEdit {
public:
    RemoveShapeEdit(WriteDocumentSession& session, int container,
                    std::unique_ptr<qro_drawing::Shape> shape);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::REMOVE_SHAPE; }
};

}  // namespace qro_write_ctrl
