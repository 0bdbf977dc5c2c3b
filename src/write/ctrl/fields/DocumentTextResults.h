#pragma once

#include <string>

namespace qro_write_ctrl {

class FieldContext;

// The texts of fields that show what the document says about itself. They append to the result, and
// answer false for fields of another kind.

// A new value becomes the author, keywords, subject or title of the document first.
bool makeCharacterFieldRawResult(std::u16string& result, const FieldContext& context, int fieldType,
                                 const std::u16string* newValue);
// With capital letters as one of the FormattingSwitch values wants them.
bool makeCharacterFieldGeneralFormattedResult(std::u16string& result, const FieldContext& context,
                                              int fieldType, int capitals,
                                              const std::u16string* newValue);
// Without a picture, dates and times look as usual for their kind.
bool makeDateTimeFieldGeneralFormattedResult(std::u16string& result, const FieldContext& context,
                                             int fieldType, const std::u16string* picture);

}  // namespace qro_write_ctrl
