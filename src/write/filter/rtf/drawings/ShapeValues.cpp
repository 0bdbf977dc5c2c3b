/*
 * Turns the text of a shape property into the form that binary drawings hold. SetShapeProperty
 * chooses by the kind of the name; arrays go through ReadArray, which cuts them up with TakePart,
 * and all numbers go through ParseShapeNumber. Text without a number at its start counts as 0 and
 * isn't reported.
 */
#include "write/filter/rtf/drawings/ShapeValues.h"

#include <algorithm>
#include <limits>

#include "base/io/ByteWriter.h"
#include "write/filter/rtf/drawings/ShapePropertyNames.h"

namespace qro_write_filter {

using qro_base::ByteWriter;

namespace {

// Takes the text up to the separator, and the separator itself.
std::u16string_view TakePart(std::u16string_view& text, char16_t separator) {
    // Without a separator, find gives npos, and the part is all that is left. The text is empty
    // afterwards, which ends the loop in ReadArray.
    const size_t end = std::min(text.find(separator), text.size());
    const std::u16string_view part = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return part;
}

// Files write an array as the size of its elements, their number, and the elements, all with
// semicolons between them. A point stands in brackets.
std::vector<uint8_t> ReadArray(std::u16string_view text, ShapePropertyName::Kind kind) {
    constexpr size_t MAX_COUNT = std::numeric_limits<uint16_t>::max();
    const bool holdsPoints = kind == ShapePropertyName::POINTS;
    // The size and number that the file states are skipped, and the elements counted instead:
    // "8;9;(1,2);(3,4)" gives 2.
    TakePart(text, u';');
    TakePart(text, u';');
    ByteWriter elements;
    size_t count = 0;
    // The count must fit into 16 bits below, so elements past 65535 are dropped.
    for (; !text.empty() && count < MAX_COUNT; ++count) {
        std::u16string_view element = TakePart(text, u';');
        if (!holdsPoints) {
            elements.WriteUInt16(static_cast<uint16_t>(ParseShapeNumber(element)));
            continue;
        }
        element.remove_prefix(std::min(element.find_first_not_of(u" ("), element.size()));
        // Of "1,2)" this takes the 1. The rest is "2)", where parsing stops at the bracket.
        elements.WriteInt32(ParseShapeNumber(TakePart(element, u',')));
        elements.WriteInt32(ParseShapeNumber(element));
    }
    ByteWriter array;
    array.WriteUInt16(static_cast<uint16_t>(count));
    array.WriteUInt16(static_cast<uint16_t>(count));
    array.WriteUInt16(holdsPoints ? 2 * sizeof(int32_t) : sizeof(uint16_t));
    array.WriteBytes(elements.GetBytes());
    return array.TakeBytes();
}

}  // namespace

int32_t ParseShapeNumber(std::u16string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(u" \t\r\n"), text.size()));
    const bool isNegative = text.starts_with(u'-');
    if (isNegative || text.starts_with(u'+'))
        text.remove_prefix(1);
    // Unsigned, so that large numbers wrap around with defined results: 4294967295 keeps its 32
    // bits and comes out as -1.
    uint32_t number = 0;
    for (const char16_t digit : text) {
        if (digit < u'0' || digit > u'9')
            break;
        number = number * 10 + (digit - u'0');
    }
    return static_cast<int32_t>(isNegative ? 0 - number : number);
}

void SetShapeProperty(const ShapePropertyName& name, std::u16string_view text,
                      qro_drawing_filter::OfficeArtProperties& properties) {
    const qro_drawing_filter::OfficeArtId id = name.place.set;
    switch (name.kind) {
        case ShapePropertyName::NUMBER:
            properties.Set(id, ParseShapeNumber(text));
            break;
        case ShapePropertyName::SWITCH:
            properties.SetFlag(name.place, ParseShapeNumber(text) == 1);
            break;
        // Some programs write these whether there is anything to tell or not.
        case ShapePropertyName::TEXT:
            if (!text.empty())
                properties.SetText(id, text);
            break;
        case ShapePropertyName::POINTS:
        case ShapePropertyName::CODES:
            if (!text.empty())
                properties.SetData(id, ReadArray(text, name.kind));
            break;
        case ShapePropertyName::PICTURE:
            // A picture is no text.
            break;
    }
}

}  // namespace qro_write_filter
