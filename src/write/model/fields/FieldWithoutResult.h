#pragma once

#include <optional>
#include <string>

namespace qro_write {

class Field;

// Some fields come without a result, as what they show stands in their instruction. Theirs must lie
// in one paragraph.

// Where the text of a button begins in its paragraph, -1 for any other field.
int FindButtonText(const Field& field);
// Whether a button runs no macro. Templates have such ones where somebody is to write.
bool IsPlaceholder(const Field& field);
// Some programs write that text once more as a result, and people type into it. Whether the result
// of a placeholder is another text by now, which no other program shows.
bool HasUnseenResult(const Field& field);

struct FieldSymbol {
    char16_t character = 0;
    std::u16string font;  // empty for that of the text
};

// Whether the field shows a character that it names by its number.
bool ShowsSymbol(const Field& field);
std::optional<FieldSymbol> ReadSymbol(const Field& field);

}  // namespace qro_write
