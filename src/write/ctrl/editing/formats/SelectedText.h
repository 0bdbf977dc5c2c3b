#pragma once

#include <vector>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

class WriteSelection;

// Where a format for the selection goes: to what is selected in the story with the focus, or to all
// text in the selected shapes.
std::vector<Range> GetSelectedText(const qro_write::Document& document,
                                   const WriteSelection& selection);

// The characters that selected pictures, and shapes without text, take in a line. The paragraph of
// such a one is formatted when it is selected.
std::vector<Range> GetSelectedInLine(const qro_write::Document& document,
                                     const WriteSelection& selection);

// Adds the text of a shape, or of those in the group.
void AppendTextBoxes(const qro_write::Document& document, const qro_drawing::Shape& shape,
                     std::vector<Range>& texts);

}  // namespace qro_write_ctrl
