#include "write/model/fields/FieldWithoutResult.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <string_view>

#include "base/characters/CharacterType.h"
#include "base/characters/CharsetConverterManager.h"
#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "fonts/SymbolLookalikes.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/fields/FieldType.h"

namespace qro_write {

namespace {

constexpr std::u16string_view BLANKS = u" \t\u00A0";

int getStart(const Field& field) {
    return field.GetBeginNode()->GetStart() + 1;
}

// Of the paragraph that both nodes stand in.
std::u16string readBetween(const qro_text::Node& first, const qro_text::Node& last) {
    const int start = first.GetStart() + 1;
    std::u16string text(static_cast<size_t>(std::max(last.GetStart() - start, 0)), u'\0');
    static_cast<const qro_text::ParagraphNode*>(first.GetParent())
        ->GetText()
        .CopyTo(start, static_cast<int>(text.size()), text.data());
    return text;
}

// Behind the word for the field, and what the button does.
size_t findButtonText(std::u16string_view instruction) {
    size_t position = instruction.find_first_not_of(BLANKS);
    for (int word = 0; word < 2 && position != instruction.npos; ++word) {
        position = instruction.find_first_of(BLANKS, position);
        position = instruction.find_first_not_of(BLANKS, position);
    }
    return position;
}

// What a button does is told by the name of a macro. Prompts name none.
bool runsNoMacro(std::u16string_view instruction) {
    constexpr std::array<std::u16string_view, 3> NAMES{u"nomacro", u"none", u"dofieldclick"};
    std::u16string name(instruction.substr(0, findButtonText(instruction)));
    name.erase(name.find_last_not_of(BLANKS) + 1);
    name.erase(0, name.find_last_of(BLANKS) + 1);
    std::ranges::transform(name, name.begin(), qro_base::CharacterType::ToLowerCase);
    return std::ranges::find(NAMES, name) != NAMES.end();
}

// Empty for a field with a result, and for one that runs over several paragraphs.
std::u16string readInstruction(const Field& field) {
    const qro_text::Node* begin = field.GetBeginNode();
    const qro_text::Node* fieldEnd = field.GetEndNode();
    if (!begin || !fieldEnd || !begin->GetParent() || begin->GetParent() != fieldEnd->GetParent())
        return {};
    // Some files have the mark in front of a result, but nothing behind it.
    const qro_text::Node* separator = field.GetSeparatorNode();
    const bool hasResult = separator && (separator->GetParent() != begin->GetParent() ||
                                         separator->GetStart() + 1 != fieldEnd->GetStart());
    if (hasResult)
        return {};
    return readBetween(*begin, separator ? *separator : *fieldEnd);
}

char16_t decodeWestern(int code) {
    const auto byte = static_cast<char>(code);
    auto* converters = qro_base::Environment::GetInstance()->GetCharsetConverterManager();
    qro_base::ICharsetConverter* converter = converters ? converters->Get("Cp1252") : nullptr;
    char16_t character = 0;
    if (converter)
        converter->ToUTF16(&byte, 1, &character, 1);
    return character != 0 ? character : static_cast<char16_t>(code);
}

// Symbol fonts have their characters behind U+F000.
char16_t findCharacter(int code, const std::u16string& font) {
    constexpr int SYMBOLS = 0xF000;
    constexpr int LARGEST_BYTE = 0xFF;
    if (code > LARGEST_BYTE)
        return static_cast<char16_t>(code);
    const auto symbol = static_cast<unsigned int>(SYMBOLS + code);
    return qro_common::GetSymbolLookalike(qro_base::ToUtf8(font), symbol) != symbol
               ? static_cast<char16_t>(symbol)
               : decodeWestern(code);
}

}  // namespace

int FindButtonText(const Field& field) {
    if (field.GetType() != FieldType::MACROBUTTON && field.GetType() != FieldType::GOTOBUTTON)
        return -1;
    const size_t position = findButtonText(readInstruction(field));
    return position == std::u16string::npos ? -1 : getStart(field) + static_cast<int>(position);
}

bool IsPlaceholder(const Field& field) {
    return field.GetType() == FieldType::MACROBUTTON && FindButtonText(field) >= 0 &&
           runsNoMacro(readInstruction(field));
}

bool HasUnseenResult(const Field& field) {
    const qro_text::Node* begin = field.GetBeginNode();
    const qro_text::Node* separator = field.GetSeparatorNode();
    const qro_text::Node* end = field.GetEndNode();
    if (field.GetType() != FieldType::MACROBUTTON || !begin || !separator || !end ||
        begin->GetParent() != separator->GetParent())
        return false;
    const std::u16string instruction = readBetween(*begin, *separator);
    if (!runsNoMacro(instruction))
        return false;
    if (separator->GetParent() != end->GetParent())
        return true;
    const std::u16string result = readBetween(*separator, *end);
    const size_t text = findButtonText(instruction);
    const std::u16string shown = text == instruction.npos ? u"" : instruction.substr(text);
    const auto trim = [](std::u16string_view words) {
        return words.substr(0, words.find_last_not_of(BLANKS) + 1);
    };
    return !result.empty() && trim(result) != trim(shown);
}

bool ShowsSymbol(const Field& field) {
    return ReadSymbol(field).has_value();
}

std::optional<FieldSymbol> ReadSymbol(const Field& field) {
    if (field.GetType() != FieldType::SYMBOL || field.GetSeparatorNode())
        return std::nullopt;
    const FieldInstruction instruction =
        FieldInstruction::Parse(readInstruction(field), field.GetToldType());
    if (instruction.arguments.empty())
        return std::nullopt;
    const std::string number = qro_base::ToUtf8(instruction.arguments.front());
    const bool isHexadecimal = number.starts_with("0x") || number.starts_with("0X");
    const char* const end = number.data() + number.size();
    int code = 0;
    const auto [last, error] = std::from_chars(number.data() + (isHexadecimal ? 2 : 0), end, code,
                                               isHexadecimal ? 16 : 10);
    constexpr int LARGEST = 0xFFFF;
    if (error != std::errc() || last != end || code < u' ' || code > LARGEST)
        return std::nullopt;

    FieldSymbol symbol;
    if (const FieldSwitch* font = findSwitch(instruction.switches, u'f'))
        symbol.font = font->argument.value_or(u"");
    symbol.character = findCharacter(code, symbol.font);
    return symbol;
}

}  // namespace qro_write
