#pragma once

#include <array>
#include <cstddef>

#include "write/filter/rtf/tokens/ControlWords.h"

namespace qro_write_filter {

// What control words do, as pointers to functions. It is made by the compiler, from rows in any
// order.
template <typename Handler>
class WordTable {
public:
    struct Row {
        RTFWord word;
        Handler handler;
    };

    template <size_t SIZE>
    consteval explicit WordTable(const Row (&rows)[SIZE]) {
        for (const Row& row : rows) {
            Handler& handler = handlers_[static_cast<size_t>(row.word)];
            if (handler)
                throw "the word has two rows";
            handler = row.handler;
        }
    }

    // Null for a word without a row.
    constexpr Handler Find(RTFWord word) const { return handlers_[static_cast<size_t>(word)]; }

private:
    std::array<Handler, static_cast<size_t>(RTFWord::UNKNOWN) + 1> handlers_{};
};

}  // namespace qro_write_filter
