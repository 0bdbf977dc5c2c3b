#pragma once

#include "write/ctrl/editing/lists/ListParagraphs.h"

namespace qro_write_ctrl {

class EditScope;

// Puts a paragraph into a list, at a level. Without its own indents it gets those of the level.
void SetNumbering(EditScope& scope, const ListParagraph& paragraph, int reference,
                  bool resetIndents);
// Takes a paragraph out of its list, and back by what the number took.
void RemoveNumbering(EditScope& scope, const ListParagraph& paragraph);
// The format of the paragraph at a position, but in no list: for what a command puts beside an item
// and nobody would count.
int FindUnnumberedFormat(const qro_write::Document& document, const qro_write::Story& story,
                         int position);
// The same for text. Beside a heading it is no heading, if the style says what follows it.
int FindTextFormat(const qro_write::Document& document, const qro_write::Story& story,
                   int position);
// An empty paragraph behind a heading is no heading, either.
void LeaveHeading(EditScope& scope, const qro_write::Story& story, int position);

}  // namespace qro_write_ctrl
