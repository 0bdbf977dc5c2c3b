#pragma once

#include <optional>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteSelection;

// The word around the start of a range, with the fields that it cuts; spaces, marks and breaks
// count as words of their own. At the end of a cell it is a caret. Nothing for a story without
// text.
std::optional<Range> findWord(qro_write::Document& document, const Range& place);

// The same for a caret. Behind a word, where typing leaves it, that word is meant, and not the
// blank or the end of the line that follows.
std::optional<Range> findWordAtCaret(qro_write::Document& document, Range place);

// Selects the word at the focus range; false without one.
bool SelectWord(qro_write::Document& document, WriteSelection& selection);

}  // namespace qro_write_ctrl
