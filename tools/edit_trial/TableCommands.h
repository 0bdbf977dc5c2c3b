#pragma once

#include "Editor.h"

namespace edit_trial {

// Selects some cells of a table, or all of it. False when the document has none.
bool selectCells(Editor& editor);
// Puts the caret at the mark that ends a row, where the host's keyboard may put it, too.
bool selectRowEnd(Editor& editor);

// Names the first table whose rows don't fit its grid. Empty when all do.
std::string findTableFault(qro_write_ctrl::WriteDocumentSession& session);

}  // namespace edit_trial
