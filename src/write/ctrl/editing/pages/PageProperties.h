#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Change what sections say of their pages, and answer whether pages can be like that. Lengths are
// twips. They are for ChangePages, which makes the text fit.

// The size of an upright page.
bool SetPageSize(qro_write::SectionProperties& section, float width, float height);
bool SetPageMargins(qro_write::SectionProperties& section, float top, float left, float bottom,
                    float right, float header, float footer, float gutter);
bool SetPageOrientation(qro_write::SectionProperties& section, bool portrait);

}  // namespace qro_write_ctrl
