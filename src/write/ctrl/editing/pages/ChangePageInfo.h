#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// The size, the orientation and the margins of pages at once. Arguments: width, height and whether
// the page stands upright; the top, left, bottom and right margin, the distance of header and
// footer, the gutter, and whether that is at the top. Lengths are twips.
class ChangePageInfo final
    : public EditAction<float, float, bool, float, float, float, float, float, float, float, bool> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, float width, float height, bool portrait, float top, float left,
              float bottom, float right, float header, float footer, float gutter,
              bool gutterAtTop) override;
};

}  // namespace qro_write_ctrl
