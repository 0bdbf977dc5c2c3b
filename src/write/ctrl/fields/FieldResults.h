#pragma once

#include <string>
#include <string_view>

#include "write/ctrl/fields/FieldWords.h"

namespace qro_write_ctrl {

class FieldContext;

// The names of general formats behind \* in an instruction, from 1 in the order of the alphabet.
enum FormattingSwitch : int {
    FORMAT_NONE = 0,
    FORMAT_CAPS = 9,
    FORMAT_CHARFORMAT = 11,
    FORMAT_FULL_WIDTH = 17,
    FORMAT_FIRST_CAP = 23,
    FORMAT_LOWER = 40,
    FORMAT_MERGEFORMAT = 41,
    FORMAT_HALF_WIDTH = 46,
    FORMAT_UPPER = 50
};

// The first name that begins with the given one, FORMAT_NONE when none does.
int convertToFormattingSwitch(std::u16string_view name);
// A code of the number formats of list levels.
int convertGeneralFormattingSwitch2NumberFormat(int formattingSwitch);
// Those that format a result: \#, \* and \@.
FieldSwitches extractFormatSwitch(const FieldSwitches& switches);
bool isCapitalizationFormat(int formattingSwitch);
// The switch as an instruction has it, with a blank behind it; empty for formats that the commands
// for new fields don't offer.
std::u16string convertToFieldFormatText(int formattingSwitch);
// Writes the converted source into the target.
void applyCapitalizationFormat(const std::u16string& source, std::u16string& target,
                               int formattingSwitch);

// The value of a field that shows a number, negative when it isn't known. The context gets the page
// at the top of the view, when a page is needed and it has none.
int makeNumberFieldRawResult(FieldContext& context, int fieldType);
// The same as text, as the switches want it. Answers 0 or a FieldError, without a text for a value
// that isn't known.
uint16_t makeNumberFieldFlexibleFormattedResult(std::u16string& result, FieldContext& context,
                                                int fieldType, const FieldSwitches& switches);
// The first result of a new field: a format by its name's number, FORMAT_NONE for that of the
// section's pages, and a picture that may be null.
void makeNumberFieldGeneralFormattedResult(std::u16string& result, FieldContext& context,
                                           int fieldType, int formattingSwitch,
                                           const std::u16string* picture);
// Appends a text, as the switches want it, or an error text; answers 0 or that FieldError. The
// default format is a code of the number formats of list levels, 0 for none.
uint16_t makeFlexibleFormattedResult(std::u16string text, std::u16string& result,
                                     const FieldSwitches& switches, int defaultNumberFormat);

}  // namespace qro_write_ctrl
