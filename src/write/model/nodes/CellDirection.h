#pragma once

#include "text/formats/TextDirectionValue.h"
#include "write/model/Forward.h"

namespace qro_write {

// Text in cells without a direction of their own runs as that on their page does. Other programs
// want to be told, and hide the cells if they aren't.

// What such a cell has to tell them. LR_TB where text runs in lines as usual, and outside the body.
qro_text::TextDirectionValue::DIRECTION getDirectionOfPage(const CellNode& cell);

// Whether a table style says how text runs: cells of such tables follow the style, not the page.
bool hasStyleWithCellDirection(const Document& document);

// Takes the direction of their page from the cells of a section that has just been read: they
// follow when it changes. Not where a style would turn their text.
void letCellsFollowPage(SectionNode& section, const Document& document);

}  // namespace qro_write
