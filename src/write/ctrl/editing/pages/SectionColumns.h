#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The columns of a ColumnsType for a section, without a line between them.
qro_write::Cols MakeColumns(int type, const qro_write::SectionProperties& section,
                            bool gutterAtTop);

}  // namespace qro_write_ctrl
