/*
 * Looks up a control word by name, with a binary search in a table that a macro list fills at
 * compile time. An unknown name gives a default ControlWord.
 */
#include "write/filter/rtf/tokens/ControlWords.h"

#include <algorithm>
#include <functional>

namespace qro_write_filter {

namespace {

struct Row {
    std::string_view name;
    ControlWord::Kind kind;
    int defaultValue;
};

// In the order of RTFWord.
constexpr Row ROWS[] = {
#define QRO_RTF_ROW(name, word, kind, defaultValue) {name, ControlWord::kind, defaultValue},
    QRO_RTF_WORDS(QRO_RTF_ROW)
#undef QRO_RTF_ROW
};

// With less_equal, equal neighbours count as unsorted, so a duplicate stops the build as well.
static_assert(std::ranges::is_sorted(ROWS, std::ranges::less_equal(), &Row::name),
              "Each word stands once, in the order of its bytes");

}  // namespace

ControlWord FindControlWord(std::string_view name) {
    ControlWord word;
    const auto* row = std::ranges::lower_bound(ROWS, name, {}, &Row::name);
    if (row == std::end(ROWS) || row->name != name)
        return word;
    // The index of the row is the value of the enumeration, so both need the same order.
    word.word = static_cast<RTFWord>(row - std::begin(ROWS));
    word.kind = row->kind;
    word.value = row->defaultValue;
    return word;
}

}  // namespace qro_write_filter
