#pragma once

#include <cstdint>
#include <string>

#include "write/ctrl/fields/FieldWords.h"

namespace qro_write_ctrl {

class FieldContext;

// The texts of fields that show what the document says about itself. They append to the result, and
// answer false for fields of another kind.

bool isCharacterField(int fieldType);
bool isDateTimeField(int fieldType);

// A new value becomes the author, keywords, subject or title of the document first.
bool makeCharacterFieldRawResult(std::u16string& result, const FieldContext& context, int fieldType,
                                 const std::u16string* newValue);
// With capital letters as one of the FormattingSwitch values wants them.
bool makeCharacterFieldGeneralFormattedResult(std::u16string& result, const FieldContext& context,
                                              int fieldType, int capitals,
                                              const std::u16string* newValue);
// In the language of the context. Without a picture, dates and times look as usual for their kind.
bool makeDateTimeFieldGeneralFormattedResult(std::u16string& result, const FieldContext& context,
                                             int fieldType, const std::u16string* picture);

// The same for fields that are updated, as their switches want it. They answer 0 or a FieldError,
// without a text for what the document doesn't know.
uint16_t makeCharacterFieldFlexibleFormattedResult(std::u16string& result,
                                                   const FieldContext& context, int fieldType,
                                                   const FieldSwitches& switches,
                                                   const std::u16string* newValue);
uint16_t makeDateTimeFieldFlexibleFormattedResult(std::u16string& result,
                                                  const FieldContext& context, int fieldType,
                                                  const FieldSwitches& switches,
                                                  const std::u16string* picture);

}  // namespace qro_write_ctrl
