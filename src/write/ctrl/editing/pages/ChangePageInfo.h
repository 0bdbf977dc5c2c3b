#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// What the host gives back from its dialog for pages. Only what differs from the section with which
// the dialog began changes, in all sections that the selection touches. Arguments: width, height
// and whether the page stands upright; the top, left, bottom and right margin, the distance of
// header and footer, the gutter, and whether that is at the top. Lengths are twips.
class ChangePageInfo final
    : public EditAction<float, float, bool, float, float, float, float, float, float, float, bool> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, float width, float height, bool portrait, float top, float left,
              float bottom, float right, float header, float footer, float gutter,
              bool gutterAtTop) override;
};

}  // namespace qro_write_ctrl
