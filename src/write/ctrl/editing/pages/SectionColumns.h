#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The columns of a ColumnsType for a section, without a line between them.
qro_write::Cols MakeColumns(int type, const qro_write::SectionProperties& section,
                            bool gutterAtTop);

// How much room the columns of a section have side by side, with the gaps between them.
int GetLineLength(const qro_write::SectionProperties& section, bool gutterAtTop);
// Gives columns of unequal width the same shares of another line length. The gaps stay, unless they
// would take too much of it. False when the columns are right as they are.
bool FitColumns(qro_write::Cols& columns, int oldLength, int length);

}  // namespace qro_write_ctrl
