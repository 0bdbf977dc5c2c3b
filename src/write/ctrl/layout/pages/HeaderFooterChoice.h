#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// A section without a header or footer of a kind shows that of the nearest one before it. The kind
// is told by its getter. -1 when there is none.
int findHeaderFooter(const qro_write::BodyNode& body, int sectionIndex,
                     int (qro_write::SectionProperties::*getId)() const);

}  // namespace qro_write_ctrl
