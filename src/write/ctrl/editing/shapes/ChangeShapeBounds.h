#pragma once

#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/layout/query/ShapeInfo.h"

namespace qro_write_ctrl {

// Phases of a gesture on a shape.
inline constexpr unsigned int DRAGGING = 1;
inline constexpr unsigned int DROPPED = 2;

// What the host asks for.
inline constexpr unsigned int INLINE_POSITION = 0;  // a picture in the text is dropped elsewhere
inline constexpr unsigned int SHAPE_BOUNDS = 1;

// Moves, resizes, crops and flips a shape as the host's grips say. The host calls it again and
// again while the user drags, and once at the end. Its arguments: the phase of the gesture, the
// shape before and after it in twips of the page flow, whether the change stays out of the history,
// whether the picture has changed, whether a step of the history begins, and which of the requests
// above it is.
class ChangeShapeBounds : public EditAction<unsigned int, const ShapeInfo*, const ShapeInfo*, bool,
                                            bool, bool, const unsigned int*> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, unsigned int phase, const ShapeInfo* before,
                 const ShapeInfo* after, bool keepOutOfUndo, bool pictureChanged, bool significant,
                 const unsigned int* request) override;
    bool Edit(EditScope& scope, unsigned int phase, const ShapeInfo* before, const ShapeInfo* after,
              bool keepOutOfUndo, bool pictureChanged, bool significant,
              const unsigned int* request) override;
};

}  // namespace qro_write_ctrl
