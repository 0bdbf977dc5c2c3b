#pragma once

#include <initializer_list>
#include <string>

#include "write/model/Forward.h"
#include "write/model/fields/FieldInstruction.h"

namespace qro_write_ctrl {

class EditScope;

struct NewField {
    int type;  // a FieldType
    bool mergeFormat;
    std::u16string instruction = {};
    std::u16string result = {};
};

// Puts a field in the place of the selected text, in the look of its place. The caret goes
// behind it. False when the place takes none.
bool insertField(EditScope& scope, const NewField& field);

// Removes what is selected in its story, but for the mark of its last paragraph. Answers where it
// began, -1 when it can't go.
int removeSelectedText(EditScope& scope, const qro_write::Story& story);

// Ends an instruction with the switch that keeps the look of its result.
void appendMergeFormat(std::u16string& instruction, bool mergeFormat);
// Those of the switches that are set.
struct OptionalSwitch {
    char16_t character;
    bool isSet;
};
void appendSwitches(std::u16string& instruction, std::initializer_list<OptionalSwitch> switches);
using qro_write::quoteFieldArgument;

}  // namespace qro_write_ctrl
