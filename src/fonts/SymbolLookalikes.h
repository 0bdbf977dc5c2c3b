#pragma once

#include <string_view>

namespace qro_common {

// The Unicode character that looks like one of a well-known symbol font, for systems without that
// font. Documents name them by their place in the font, or by that behind U+F000. Answers the code
// itself when it knows no better.
unsigned int GetSymbolLookalike(std::string_view fontName, unsigned int codePoint);

}  // namespace qro_common
