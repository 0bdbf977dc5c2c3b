#pragma once

#include <string_view>

#include "base/xml/XMLAttribute.h"

namespace qro_math {
class MathRunFormat;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_math_filter {

// The properties that a run has only in equations.

// Takes over the child of the properties' element that has this local name; others change nothing.
void ReadRunProperty(std::u16string_view localName, const qro_xml::XMLAttributes& attributes,
                     qro_math::MathRunFormat& format);
// Writes the element with all that the format sets; nothing when it sets nothing.
void WriteRunProperties(const qro_math::MathRunFormat& format, qro_xml::XMLWriter& xml);

}  // namespace qro_math_filter
