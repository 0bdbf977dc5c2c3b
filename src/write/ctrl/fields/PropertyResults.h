#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "write/ctrl/fields/FieldWords.h"

namespace qro_write_ctrl {

class FieldContext;

// The properties that DOCPROPERTY fields name, and the categories of INFO fields, by the ids that
// the host uses. An unknown name gives -1; case doesn't count. An unknown id has an empty name.
int convertToPropertyId(std::u16string_view name);
std::u16string_view getPropertyName(int property);
int convertToCategoryId(std::u16string_view name);
std::u16string_view getCategoryName(int category);
// The FieldType that shows the same as a category.
int convertInfoCategoryToFieldType(int category);

// Appends a property. False when it is unknown or the document doesn't keep it.
bool makeDocPropertyFieldRawResult(std::u16string& result, FieldContext& context, int property);
// Appends what a category says, as the switches want it. A new value becomes the author, keywords,
// subject or title of the document first. Answers 0 or a FieldError.
uint16_t makeInfoFieldResult(std::u16string& result, FieldContext& context, int category,
                             const FieldSwitches& switches, const std::u16string* newValue);

}  // namespace qro_write_ctrl
