#pragma once

#include <string>

#include "base/Clonable.h"

namespace qro_common {

// The pooled record of a font name; its position in the font table's pool is the font index by
// which the whole system refers to the font.
class Font : public qro_base::Clonable {
public:
    explicit Font(const std::string& fontName) : name(fontName) {}

    Font* Clone() const override { return new Font(*this); }

    // Byte by byte; the flags don't count.
    bool operator<(const Font& other) const { return name < other.name; }

    std::string name;
    bool symbol = false;       // maps its characters to U+F000 and up
    bool notInstalled = true;  // no description with a file is known
    bool cjk = false;          // covers Chinese, Japanese or Korean
    bool extraBold = false;    // the name contains "ExtraBold"
};

}  // namespace qro_common
