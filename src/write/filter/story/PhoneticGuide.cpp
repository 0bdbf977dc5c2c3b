/*
 * Picks a phonetic guide out of a field instruction by searching for its fixed marks, and reads
 * alignment and size from the switches in front of them. The parts are kept as offsets into the
 * instruction, so they are of use only together with that same text.
 */
#include "write/filter/story/PhoneticGuide.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/fields/FieldType.h"

namespace qro_write_filter {

using qro_write::FieldType;

namespace {

int ReadNumber(std::u16string_view text) {
    return qro_base::atoi_utf16_2(text.data(), text.size());
}

}  // namespace

std::optional<PhoneticGuide> PhoneticGuide::Parse(std::u16string_view instruction) {
    constexpr std::u16string_view RAISED = u"\\s\\up";
    constexpr std::u16string_view TEXT_BEGIN = u"),";
    constexpr int HALF_POINTS = 2;
    constexpr int MOST_POINTS = 1638;  // of any letter
    const size_t raised = instruction.find(RAISED);
    const size_t open = instruction.find(u'(', std::min(raised, instruction.size()));
    const size_t close = instruction.find(TEXT_BEGIN, std::min(open, instruction.size()));
    const size_t end = instruction.rfind(u')');
    if (close == instruction.npos || end <= close + TEXT_BEGIN.size())
        return std::nullopt;
    const auto head = qro_write::FieldInstruction::Parse(instruction.substr(0, raised));
    // Some programs name the field in the language of their user.
    const int type = head.type.value_or(FieldType::NONE);
    if (type != FieldType::EQ && type != FieldType::NONE)
        return std::nullopt;

    PhoneticGuide guide;
    guide.reading = {open + 1, close};
    guide.text = {close + TEXT_BEGIN.size(), end};
    const int points = ReadNumber(instruction.substr(0, open).substr(raised + RAISED.size()));
    // Clamped before doubling, so that a huge number can't overflow.
    guide.raise = std::clamp(points, -MOST_POINTS, MOST_POINTS) * HALF_POINTS;
    for (const qro_write::FieldSwitch& part : head.switches) {
        const std::u16string_view argument =
            part.argument ? std::u16string_view(*part.argument) : std::u16string_view();
        if (argument.starts_with(u"jc"))
            guide.alignment = ReadNumber(argument.substr(2));
        else if (argument.starts_with(u"hps"))
            guide.size = std::clamp(ReadNumber(argument.substr(3)), 0, MOST_POINTS * HALF_POINTS);
    }
    return guide;
}

}  // namespace qro_write_filter
