#pragma once

#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Lets rows, cells and paragraphs of a table follow its style by the place where they stand now.
// Files may have told them another one. With `resetCells` the cells also lose borders and shading
// of their own.
void ApplyNewTblLook(WriteDocumentSession& session, qro_write::TableNode& table, bool resetCells,
                     qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl
