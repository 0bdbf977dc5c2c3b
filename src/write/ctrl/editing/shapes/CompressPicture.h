#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes the pictures of a document smaller. The old ones stay for undoing it. Arguments: whether to
// throw away what is cropped; whether to draw them anew as large as the view shows them, when they
// are larger; whether to take all pictures of the drawing, or only those that are selected.
class CompressPicture : public EditAction<bool, bool, bool> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession&, bool removeCropped, bool reduceResolution,
                 bool) override {
        return removeCropped || reduceResolution;
    }
    bool Edit(EditScope& scope, bool removeCropped, bool reduceResolution, bool all) override;
};

}  // namespace qro_write_ctrl
