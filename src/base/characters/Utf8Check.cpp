#include "base/characters/Utf8Check.h"

#include <algorithm>

namespace qro_base {

void Utf8Check::Read(std::string_view bytes, bool isLast) {
    units_.resize(std::max(units_.size(), bytes.size() + 2));
    const char* source = bytes.data();
    char16_t* end = units_.data();
    decoder_.Decode(source, source + bytes.size(), end, isLast);
    unitsBeyondAscii_ += static_cast<unsigned long>(
        std::count_if(units_.data(), end, [](char16_t unit) { return unit >= 0x80; }));
}

bool Utf8Check::IsUtf8() const {
    // Text in other encodings has more faults than letters that are valid by chance.
    constexpr unsigned long VALID_FOR_EACH_FAULT = 3;
    // Each fault has given a unit, too.
    return unitsBeyondAscii_ >= (VALID_FOR_EACH_FAULT + 1) * decoder_.GetFaultCount();
}

}  // namespace qro_base
