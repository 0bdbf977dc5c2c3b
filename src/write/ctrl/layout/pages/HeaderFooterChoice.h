#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// A section without a header or footer of a kind shows that of the nearest one before it. The kind
// is told by its getter. -1 when there is none, not even one that fills the place.
int findHeaderFooter(const qro_write::Document& document, int sectionIndex,
                     int (qro_write::SectionProperties::*getId)() const);

}  // namespace qro_write_ctrl
