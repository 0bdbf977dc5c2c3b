#pragma once

#include <string>
#include <string_view>

#include "base/xml/XMLAttribute.h"

namespace qro_xml {
class XMLWriter;
}

namespace qro_math_filter {

// The values that elements of equations have.

// Null when the element has no such attribute.
const std::u16string* FindValue(const qro_xml::XMLAttributes& attributes,
                                std::u16string_view localName = u"val");

// Whether a flag is on. An element without a value switches it on.
bool ReadFlag(const qro_xml::XMLAttributes& attributes);

// A line break: 0 when it is switched off, else 1 and the number of the operator in the first line
// that the new line is aligned with, from 1 to 255, or 0 for none.
int ReadLineBreak(const qro_xml::XMLAttributes& attributes);

void WriteLineBreak(int lineBreak, qro_xml::XMLWriter& xml);

// The first character of a value; 0 when the value is empty.
char32_t ReadCharacter(std::u16string_view value);
std::u16string WriteCharacter(char32_t character);

}  // namespace qro_math_filter
