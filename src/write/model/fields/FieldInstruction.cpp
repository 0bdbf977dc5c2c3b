#include "write/model/fields/FieldInstruction.h"

#include <algorithm>
#include <utility>

#include "base/characters/CharacterType.h"
#include "write/model/fields/FieldType.h"

namespace qro_write {

namespace {

using qro_base::CharacterType;

bool isWhiteSpace(char16_t c) {
    return (CharacterType::charTypes[c] & CharacterType::WHITE_SPACE) || c == 0x3000;
}

bool isSymbol(char16_t c) {
    return (CharacterType::charTypes[c] & CharacterType::TYPE_MASK) == CharacterType::TYPE_SYMBOL;
}

}  // namespace

FieldInstruction FieldInstruction::Parse(std::u16string_view text, int toldType) {
    FieldInstructionParser parser(toldType);
    for (const char16_t c : text) {
        if (!parser.Take(c))
            break;
    }
    return parser.Finish();
}

bool FieldInstructionParser::Take(char16_t c) {
    switch (state_) {
        case KEYWORD:
            return TakeKeyword(c);
        case BETWEEN:
            return TakeBetween(c);
        case FORMULA:
            if (c == u'\\')
                state_ = SWITCH;
            else
                argument_ += c;
            return true;
        case QUOTED_ARGUMENT:
            if (TakeQuoted(c, argument_)) {
                EndArgument();
                state_ = BETWEEN;
            }
            return true;
        case SWITCH:
            TakeSwitch(c);
            return true;
        case SWITCH_ARGUMENT:
            TakeSwitchArgument(c);
            return true;
        case QUOTED_SWITCH_ARGUMENT:
            if (TakeQuoted(c, switchArgument_))
                EndSwitchArgument();
            return true;
    }
    return true;
}

FieldInstruction FieldInstructionParser::Finish() {
    if (state_ == FORMULA && IsFormula())
        instruction_.type = FieldType::FORMULA;
    else if (state_ == KEYWORD && !keyword_.empty())
        instruction_.type = instruction_.isNonsense ? FieldType::NONE : FindType();
    EndArgument();
    if (!switchArgument_.empty())
        EndSwitchArgument();
    return std::move(instruction_);
}

bool FieldInstructionParser::Fail() {
    instruction_.isNonsense = true;
    return false;
}

int FieldInstructionParser::FindType() {
    const int type = convertToFieldType(keyword_);
    // Add-ins have one name in all languages, and files may tell another kind beside it.
    if (toldType_ != FieldType::NONE && keyword_ == u"ADDIN")
        return FieldType::ADD_IN;
    instruction_.isForeign = type == FieldType::NONE && toldType_ != FieldType::NONE;
    return instruction_.isForeign ? toldType_ : type;
}

bool FieldInstructionParser::TakeKeyword(char16_t c) {
    constexpr char16_t NO_BREAK_SPACE = 0xA0;
    if (isWhiteSpace(c)) {
        if (keyword_.empty())
            return true;
        const int type = FindType();
        if (type == FieldType::NONE)
            return Fail();
        type_ = type;
        instruction_.type = type;
        state_ = BETWEEN;
    } else if (c == u'=' && keyword_.empty()) {
        argument_ = c;
        type_ = FieldType::UNFINISHED_FORMULA;
        state_ = FORMULA;
    } else if (c != NO_BREAK_SPACE) {
        keyword_ += c;
        if (isSymbol(c))
            return Fail();
    }
    return true;
}

bool FieldInstructionParser::TakeBetween(char16_t c) {
    if (c == u'\\') {
        state_ = SWITCH;
    } else if (isWhiteSpace(c)) {
        EndArgument();
    } else if (c == u'"') {
        if (!argument_.empty())
            return false;
        state_ = QUOTED_ARGUMENT;
    } else {
        argument_ += c;
    }
    return true;
}

bool FieldInstructionParser::TakeQuoted(char16_t c, std::u16string& text) {
    if (c == u'\\' && !escaped_) {
        escaped_ = true;
        return false;
    }
    if (c == u'"' && !escaped_)
        return true;
    escaped_ = false;
    text += c;
    return false;
}

void FieldInstructionParser::TakeSwitch(char16_t c) {
    bool takesArgument = false;
    if (c != u'\\' && isFieldSwitch(type_, c, takesArgument)) {
        instruction_.switches.push_back({c});
        state_ = takesArgument ? SWITCH_ARGUMENT : BETWEEN;
        return;
    }
    argument_ += c;
    state_ = c != u'\\' && IsFormula() ? FORMULA : BETWEEN;
}

void FieldInstructionParser::TakeSwitchArgument(char16_t c) {
    if (isWhiteSpace(c)) {
        if (!switchArgument_.empty())
            EndSwitchArgument();
    } else if (c == u'\\') {
        switchArgument_.clear();
        state_ = SWITCH;
    } else if (c == u'"' && switchArgument_.empty()) {
        state_ = QUOTED_SWITCH_ARGUMENT;
    } else {
        switchArgument_ += c;
    }
}

void FieldInstructionParser::EndArgument() {
    if (!argument_.empty())
        instruction_.arguments.push_back(std::exchange(argument_, {}));
}

void FieldInstructionParser::EndSwitchArgument() {
    instruction_.switches.back().argument = std::exchange(switchArgument_, {});
    state_ = IsFormula() ? FORMULA : BETWEEN;
}

bool FieldInstructionParser::IsFormula() const {
    return type_ == FieldType::UNFINISHED_FORMULA;
}

std::u16string quoteFieldArgument(std::u16string_view argument, bool always) {
    const auto parts = [](char16_t c) { return c == u'"' || c == u'\\' || isWhiteSpace(c); };
    if (!always && std::none_of(argument.begin(), argument.end(), parts))
        return std::u16string(argument);
    std::u16string quoted = u"\"";
    for (const char16_t c : argument) {
        if (c == u'"' || c == u'\\')
            quoted += u'\\';
        quoted += c;
    }
    return quoted + u'"';
}

}  // namespace qro_write
