#pragma once

#include <compare>

namespace qro_common {

// Keys of the font manager's caches. Each orders by its fields from first to last.

// A character, or a glyph where codePoint holds a glyph index, in one style of a font.
class CharKey {
public:
    unsigned int codePoint = 0;
    int fontIndex = -1;
    bool bold = false;
    bool italic = false;

    auto operator<=>(const CharKey&) const = default;
};

class FontKey {
public:
    int fontIndex = -1;
    bool bold = false;
    bool italic = false;

    auto operator<=>(const FontKey&) const = default;
};

class ScriptFontKey {
public:
    int fontIndex = -1;
    unsigned char script = 0;  // Unicode subset number; 255 stands for none
    bool bold = false;
    bool italic = false;

    auto operator<=>(const ScriptFontKey&) const = default;
};

class AccentedLetterKey {
public:
    int fontIndex = -1;
    unsigned int letter = 0;
    unsigned int accent = 0;

    auto operator<=>(const AccentedLetterKey&) const = default;
};

}  // namespace qro_common
