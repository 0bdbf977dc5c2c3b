/*
 * Looks up words in the tables of VMLWords.h and casts their codes to the enumerations of the
 * model, so the numbers on both sides must agree. The plain getters go through Find, which takes
 * the first exact match. GetId and GetName convert between the names and numbers of shape types
 * with two tables of their own, one of ranges and one of exceptions. No state is kept between
 * calls.
 */
#include "drawing/filter/vml/VMLValueImporter.h"

#include <algorithm>
#include <span>
#include <string_view>

#include "base/characters/Utf8.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/filter/vml/VMLWords.h"

namespace qro_drawing_filter {

using namespace vml_words;
using qro_common::LineValue;

namespace {

// An unknown word gives `missing`. The default 0 is also the code of a real word in some tables,
// such as "left" or "none", so there the caller can't tell the two apart.
int Find(std::span<const Entry> entries, std::u16string_view word, int missing = 0) {
    for (const Entry& entry : entries) {
        if (entry.word == word)
            return entry.code;
    }
    return missing;
}

// The numbers of shape types that have a name in files.
struct Range {
    int first;
    int last;
};
constexpr Range NAMED_TYPES[] = {
    {4, 13}, {15, 16}, {19, 19}, {21, 23}, {32, 99}, {101, 128}, {130, 200}, {202, 202}, {300, 328},
};

// Types whose name holds another number.
struct Renumbered {
    int number;
    int type;
};
// GetId and GetName both search `number`, which works for the two swaps because each is listed in
// both directions. 307 has no partner: its name reads as type 8, and type 307 is written with the
// name of 8.
constexpr Renumbered RENUMBERED_TYPES[] = {
    {154, 174}, {155, 175}, {174, 154}, {175, 155}, {307, 8}};

constexpr std::u16string_view TYPE_PREFIX = u"_x0000_t";

// Both ends of a range belong to it; 0, 100 and 201, for instance, lie in none.
bool IsNamed(int type) {
    return std::ranges::any_of(
        NAMED_TYPES, [&](const Range& range) { return type >= range.first && type <= range.last; });
}

}  // namespace

int VMLValueImporter::GetXAlign(const std::u16string& value) {
    return Find(X_ALIGNMENTS, value);
}

int VMLValueImporter::GetYAlign(const std::u16string& value) {
    return Find(Y_ALIGNMENTS, value);
}

int VMLValueImporter::GetHAnchor(const std::u16string& value) {
    return Find(HORIZONTAL_ANCHORS, value);
}

int VMLValueImporter::GetVAnchor(const std::u16string& value) {
    return Find(VERTICAL_ANCHORS, value);
}

int VMLValueImporter::GetWrapType(const std::u16string& value) {
    return Find(WRAP_TYPES, value);
}

qro_drawing::TextValue::AnchorType VMLValueImporter::GetTextAnchor(const std::u16string& value) {
    return static_cast<qro_drawing::TextValue::AnchorType>(Find(TEXT_ANCHORS, value));
}

uint32_t VMLValueImporter::GetColor(std::u16string_view name) {
    // Black is 0, so an unknown name needs another code: -1 turns into 0xFFFFFFFF, which is
    // NO_COLOR.
    return static_cast<uint32_t>(Find(COLORS, name, -1));
}

qro_drawing::ShapeValue::ShapeType VMLValueImporter::GetId(std::u16string_view name) {
    using qro_drawing::ShapeValue;
    if (!name.starts_with(TYPE_PREFIX))
        return ShapeValue::CUSTOM;
    // A prefix without digits reads as 0, which is in no range and so gives CUSTOM. "_x0000_t154"
    // passes the check as 154 and becomes type 174.
    const int number = ReadInteger(name.substr(TYPE_PREFIX.size()));
    if (!IsNamed(number))
        return ShapeValue::CUSTOM;
    const auto* renumbered = std::ranges::find(RENUMBERED_TYPES, number, &Renumbered::number);
    return static_cast<ShapeValue::ShapeType>(
        renumbered != std::end(RENUMBERED_TYPES) ? renumbered->type : number);
}

std::u16string VMLValueImporter::GetName(qro_drawing::ShapeValue::ShapeType type) {
    if (!IsNamed(type))
        return {};
    const auto* renumbered = std::ranges::find(RENUMBERED_TYPES, type, &Renumbered::number);
    const int number = renumbered != std::end(RENUMBERED_TYPES) ? renumbered->type : type;
    return std::u16string(TYPE_PREFIX) + qro_base::ToUtf16(std::to_string(number));
}

int VMLValueImporter::GetFmla(const std::u16string& value) {
    return Find(FORMULAS, value);
}

VMLValueImporter::FillWord VMLValueImporter::GetFillType(const std::u16string& value) {
    return static_cast<FillWord>(Find(FILLS, value));
}

// Programs don't agree on capitals in these words.
LineValue::DashStyle VMLValueImporter::GetDashStyle(const std::u16string& value) {
    const auto toLower = [](char16_t c) {
        return c >= u'A' && c <= u'Z' ? static_cast<char16_t>(c + (u'a' - u'A')) : c;
    };
    const auto* dash = std::ranges::find_if(DASHES, [&](const Entry& entry) {
        // Both sides are lowered, as the table itself holds capitals: "LONGDASHDOT" matches
        // "longDashDot" and gives 9.
        return std::ranges::equal(entry.word, value, {}, toLower, toLower);
    });
    return static_cast<LineValue::DashStyle>(dash == std::end(DASHES) ? 0 : dash->code);
}

LineValue::CompoundStyle VMLValueImporter::GetLineStyle(const std::u16string& value) {
    return static_cast<LineValue::CompoundStyle>(Find(LINES, value));
}

LineValue::ArrowHead VMLValueImporter::GetArrowStyle(const std::u16string& value) {
    return static_cast<LineValue::ArrowHead>(Find(ARROWS, value));
}

uint8_t VMLValueImporter::GetTextFlow(const std::u16string& value) {
    return static_cast<uint8_t>(Find(TEXT_FLOWS, value));
}

}  // namespace qro_drawing_filter
