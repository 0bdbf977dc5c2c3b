#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/Narrow.h"
#include "base/characters/NumberText.h"
#include "base/xml/XMLAttribute.h"
#include "common/colors/Color.h"
#include "common/colors/ColorUtil.h"
#include "write/filter/Limits.h"

namespace qro_write_filter {

using qro_xml::XMLAttributes;

// The value of the attribute of this local name, else of the first one: elements with one value may
// carry others beside it, in any order. Null when there are none.
const std::u16string* GetValue(const XMLAttributes& attributes, std::u16string_view name = u"val");
// The value of the attribute of this local name only.
const std::u16string* FindValue(const XMLAttributes& attributes, std::u16string_view name);

// Whether the value is one of the words for "on": "1", "t", "on" and "true".
bool ParseOnOffValue(std::u16string_view value);
// The on/off value of an element, which is on without attributes.
bool GetOnOff(const XMLAttributes& attributes);

using qro_base::ReadHexadecimal;
using qro_common::ReadRgb;

// The colour of the digits, or the automatic one for "auto".
qro_common::Color ReadColor(std::u16string_view text);
// The same with what the document calls it. The attributes for that begin like `themeName`.
qro_common::Color ReadColor(std::u16string_view text, const XMLAttributes& attributes,
                            std::u16string_view themeName = u"themeColor");

// A length in twips: plain numbers are twips, others name their unit (pt, in, cm, mm, pc, pi).
double ReadTwips(const std::u16string& text);
// The same as an integer; a plain number ends at its first other character.
int ReadIntegerTwips(const std::u16string& text);
// The same for lengths that can't go backwards: negative ones are 0.
uint16_t ReadExtent(const std::u16string& text);
// The same in half-points, which plain numbers are.
double ReadHalfPoints(const std::u16string& text);
// A length that drawings count in 635ths of a twip.
float ReadEmu(const std::u16string& text);

using qro_base::Narrow;

}  // namespace qro_write_filter
