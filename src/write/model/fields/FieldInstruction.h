#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "write/model/fields/FieldSwitch.h"

namespace qro_write {

// What a field is told to show: a word that names its kind, then arguments and switches.
struct FieldInstruction {
    // A FieldType, NONE for a word that names no kind; nothing where there is no word.
    std::optional<int> type;
    FieldArguments arguments;
    FieldSwitches switches;
    // The first word names no kind of field, though something follows it.
    bool isNonsense = false;
    // The first word is none of ours, but the file tells what it means.
    bool isForeign = false;

    // The told type is that of the field, for a first word of another language.
    static FieldInstruction Parse(std::u16string_view text, int toldType = 0);
};

// Takes an instruction character by character.
class FieldInstructionParser {
public:
    explicit FieldInstructionParser(int toldType = 0) : toldType_(toldType) {}

    // False when the instruction has come to its end before its last character.
    bool Take(char16_t c);
    // To be called once, behind the last character.
    FieldInstruction Finish();

private:
    enum State {
        KEYWORD,
        BETWEEN,  // tokens, or inside an argument without quotes
        QUOTED_ARGUMENT,
        FORMULA,
        SWITCH,
        SWITCH_ARGUMENT,
        QUOTED_SWITCH_ARGUMENT
    };

    bool Fail();
    int FindType();
    bool TakeKeyword(char16_t c);
    bool TakeBetween(char16_t c);
    // True for the closing quote.
    bool TakeQuoted(char16_t c, std::u16string& text);
    void TakeSwitch(char16_t c);
    void TakeSwitchArgument(char16_t c);
    void EndArgument();
    void EndSwitchArgument();
    bool IsFormula() const;

    const int toldType_;
    FieldInstruction instruction_;
    State state_ = KEYWORD;
    int type_ = 0;
    bool escaped_ = false;
    std::u16string keyword_;
    std::u16string argument_;        // being collected
    std::u16string switchArgument_;  // likewise
};

// An argument as the instruction needs it to stay one; `always` quotes those that could do without.
std::u16string quoteFieldArgument(std::u16string_view argument, bool always);

}  // namespace qro_write
