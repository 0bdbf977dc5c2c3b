#pragma once

#include <string>
#include <type_traits>
#include <vector>

namespace qro_base {

// Appends the pieces of `text` between any of the `delimiters`. Leading and repeated delimiters
// give no piece, but what follows the last one always does, even when it is empty.
template <typename Char>
void tokenize(const std::basic_string<Char>& text,
              const std::type_identity_t<std::basic_string<Char>>& delimiters,
              std::vector<std::basic_string<Char>>& tokens) {
    size_t start = 0;
    while (start < text.size()) {
        const size_t end = text.find_first_of(delimiters, start);
        if (end == text.npos)
            break;
        if (end > start)
            tokens.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    tokens.push_back(text.substr(start));
}

}  // namespace qro_base
