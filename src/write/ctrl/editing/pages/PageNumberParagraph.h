#pragma once

#include <string_view>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class EditScope;

// Whether a header or footer holds words, pictures or tables.
bool saysMoreThanPageNumbers(const qro_write::Document& document, const qro_write::Story& story);

// Ends a header or footer with a paragraph for the page number, which takes the place of others
// like it. One that already has a number among its words stays as it is. Answers where the number
// begins, or 0.
int addPageNumber(EditScope& scope, const qro_write::Story& story, int logicalAlign,
                  std::u16string_view instruction);

}  // namespace qro_write_ctrl
