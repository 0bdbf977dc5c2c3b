#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;

// The width of the longest word in a cell, in twips. The nodes down to the cell have to be pushed.
float MeasureLongestWord(LayoutContext& context, IWriteParagraphReader& reader,
                         qro_write::CellNode& cell);

}  // namespace qro_write_ctrl
