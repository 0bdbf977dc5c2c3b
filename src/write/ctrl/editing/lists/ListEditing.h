#pragma once

#include "write/ctrl/editing/lists/ListParagraphs.h"

namespace qro_write_ctrl {

class EditScope;

// Puts a paragraph into a list, at a level. Without its own indents it gets those of the level.
void SetNumbering(EditScope& scope, const ListParagraph& paragraph, int reference,
                  bool resetIndents);
// Takes a paragraph out of its list, and back by what the number took.
void RemoveNumbering(EditScope& scope, const ListParagraph& paragraph);

}  // namespace qro_write_ctrl
