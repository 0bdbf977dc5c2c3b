#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Change what sections say of their pages. Lengths are twips; margins that leave the text no room
// become smaller.

// The size of an upright page.
void SetPageSize(qro_write::SectionProperties& section, float width, float height);
void SetPageMargins(qro_write::SectionProperties& section, float top, float left, float bottom,
                    float right, float header, float footer, float gutter);
void SetPageOrientation(qro_write::SectionProperties& section, bool portrait);

}  // namespace qro_write_ctrl
