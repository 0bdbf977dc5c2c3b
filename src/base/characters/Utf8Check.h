#pragma once

#include <string_view>
#include <vector>

#include "base/characters/UtfDecoder.h"

namespace qro_base {

// Tells whether bytes, which come piece by piece, are text in UTF-8. Such text is still that when
// it was cut off inside a letter, or when another program added a line in an encoding of its own.
class Utf8Check {
public:
    void Read(std::string_view bytes, bool isLast);

    // Whether nearly all letters beyond ASCII are valid.
    bool IsUtf8() const;

private:
    UtfDecoder decoder_{"utf-8"};
    std::vector<char16_t> units_;
    unsigned long unitsBeyondAscii_ = 0;
};

}  // namespace qro_base
