#pragma once

#include "write/filter/html/read/CssReader.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// Whether a shade of the pool shows a colour; -1 is none, and white is that of paper.
bool isColored(const qro_write::FormatManager& formats, int shadeIndex);

// Browsers copy text with the colours that it has on its page. This keeps it readable on paper: a
// background goes along unless it is white or transparent there, and where none is known, neither
// counts a colour that nobody can read on white. `isOnColor` tells of a coloured background around.
CssDeclarations makeReadable(CssDeclarations declarations, bool isOnColor);

}  // namespace qro_write_filter
