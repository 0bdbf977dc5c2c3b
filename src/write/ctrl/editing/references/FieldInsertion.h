#pragma once

#include <string>

namespace qro_write_ctrl {

class EditScope;

struct NewField {
    int type;  // a FieldType
    bool mergeFormat;
    std::u16string instruction = {};
    std::u16string result = {};
};

// Puts a field in the place of the selected text, in the look of the text that follows. The caret
// goes behind it. False when the place takes none.
bool insertField(EditScope& scope, const NewField& field);

// Ends an instruction with the switch that keeps the look of its result.
void appendMergeFormat(std::u16string& instruction, bool mergeFormat);
// An argument as the instruction needs it to stay one; a picture is always quoted.
std::u16string quoteFieldArgument(const std::u16string& argument, bool always);

}  // namespace qro_write_ctrl
