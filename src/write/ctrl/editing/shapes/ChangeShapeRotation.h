#pragma once

#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/layout/query/ShapeInfo.h"

namespace qro_write_ctrl {

// Turns and flips a shape as the host's grip says. The host calls it again and again while the user
// drags. Its arguments: the phase of the gesture, the shape before and after it, whether the change
// stays out of the history, whether the picture has changed, and whether a step of the history
// begins.
class ChangeShapeRotation
    : public EditAction<unsigned int, const ShapeInfo*, const ShapeInfo*, bool, bool, bool> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, unsigned int phase, const ShapeInfo* before,
                 const ShapeInfo* after, bool keepOutOfUndo, bool pictureChanged,
                 bool significant) override;
    bool Edit(EditScope& scope, unsigned int phase, const ShapeInfo* before, const ShapeInfo* after,
              bool keepOutOfUndo, bool pictureChanged, bool significant) override;
};

}  // namespace qro_write_ctrl
