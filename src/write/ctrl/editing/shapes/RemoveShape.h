#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Removes a shape with its anchor, and puts the caret there. Arguments: the story that it is
// anchored in, its id, how many shapes the host has still to remove in this go, with this one, and
// whether to scroll to the place. What goes in one go comes back in one.
class RemoveShape : public EditAction<int, int, int, bool> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int storyId, int shapeId, int count,
                 bool bringIntoView) override;
    bool Edit(EditScope& scope, int storyId, int shapeId, int count, bool bringIntoView) override;

protected:
    // Null when there is no such shape.
    virtual const qro_write::ShapeNode* FindAnchor(const qro_write::Document& document, int storyId,
                                                   int shapeId) const;
};

// The same for a stroke of ink, wherever it is anchored.
class RemoveScribbleShape final : public RemoveShape {
public:
    using RemoveShape::RemoveShape;

protected:
    const qro_write::ShapeNode* FindAnchor(const qro_write::Document& document, int storyId,
                                           int shapeId) const override;
};

}  // namespace qro_write_ctrl
