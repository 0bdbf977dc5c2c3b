/*
 * Converts values of equation elements between their text and plain numbers: flags, line breaks
 * and single characters. The readers settle on a number even when a value is missing. Line breaks
 * and characters also have writers, which undo the encoding that their readers use.
 */
#include "math/filter/OMathAttributes.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "base/xml/XMLWriter.h"

namespace qro_math_filter {

namespace {

constexpr int LAST_ALIGNMENT = 255;

}  // namespace

const std::u16string* FindValue(const qro_xml::XMLAttributes& attributes,
                                std::u16string_view localName) {
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (attribute->localName == localName)
            return &attribute->value;
    }
    return nullptr;
}

bool ReadFlag(const qro_xml::XMLAttributes& attributes) {
    const std::u16string* value = FindValue(attributes);
    // A missing attribute counts as on, but an empty or unknown word counts as off.
    return !value || *value == u"1" || *value == u"t" || *value == u"on" || *value == u"true";
}

int ReadLineBreak(const qro_xml::XMLAttributes& attributes) {
    if (!ReadFlag(attributes))
        return 0;
    const std::u16string* alignment = FindValue(attributes, u"alnAt");
    if (!alignment)
        return 1;
    // The shift by 1 keeps 0 free for no break: an alignment of 3 gives 4, and 400 is held to 255
    // and gives 256.
    return 1 + std::clamp(qro_base::atoi_utf16(alignment->c_str()), 0, LAST_ALIGNMENT);
}

void WriteLineBreak(int lineBreak, qro_xml::XMLWriter& xml) {
    if (lineBreak == 0)
        return;
    const qro_xml::XMLElement element(xml, "m:brk");
    if (lineBreak > 1)
        xml.Attribute("m:alnAt", lineBreak - 1);
}

char32_t ReadCharacter(std::u16string_view value) {
    if (value.empty())
        return 0;
    const char32_t first = value[0];
    const char32_t second = value.size() > 1 ? value[1] : 0;
    // Half of a surrogate pair without its partner is returned as it stands.
    if (first < 0xD800 || first > 0xDBFF || second < 0xDC00 || second > 0xDFFF)
        return first;
    // D835 followed by DC00 gives 0x10000 + (0x35 << 10) + 0 = 0x1D400.
    return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
}

std::u16string WriteCharacter(char32_t character) {
    if (character == 0)
        return {};
    if (character < 0x10000)
        return {static_cast<char16_t>(character)};
    const char32_t offset = character - 0x10000;
    return {static_cast<char16_t>(0xD800 + (offset >> 10)),
            static_cast<char16_t>(0xDC00 + (offset & 0x3FF))};
}

}  // namespace qro_math_filter
