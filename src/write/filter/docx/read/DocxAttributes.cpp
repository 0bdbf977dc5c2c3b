/*
 * Turns attribute text into the values that the DOCX readers work with: switches, colours and
 * lengths. The length readers share ReadLength, which finds a unit at the end of the text and
 * scales to twips; they differ in rounding, limits and what a plain number means. ReadEmu stands
 * apart, as it looks for no unit. The functions keep no state.
 */
#include "write/filter/docx/read/DocxAttributes.h"

#include <algorithm>
#include <iterator>

#include "base/Saturate.h"
#include "write/filter/docx/names/DocxValueNames.h"

namespace qro_write_filter {

namespace {

struct Unit {
    std::u16string_view name;
    double twips;
};

// Twips per unit: a point has 20 and an inch 1440, so a centimetre has 1440 / 2.54, about 566.9.
constexpr Unit UNITS[] = {
    {u"pt", 20},         {u"in", 1440}, {u"cm", 1440 / 2.54},
    {u"mm", 144 / 2.54}, {u"pc", 240},  {u"pi", 240},
};

constexpr double EMU_PER_TWIP = 635;
constexpr double TWIPS_PER_HALF_POINT = 10;

const Unit* FindUnit(std::u16string_view text) {
    const auto found = std::find_if(std::begin(UNITS), std::end(UNITS),
                                    [&](const Unit& unit) { return text.ends_with(unit.name); });
    return found != std::end(UNITS) ? found : nullptr;
}

double ReadLength(const std::u16string& text) {
    const Unit* unit = FindUnit(text);
    // The number is read from the front and the unit from the back: "2pt" gives 40, "240" stays
    // 240.
    return qro_base::atof_utf16(text.c_str()) * (unit ? unit->twips : 1);
}

}  // namespace

const std::u16string* FindValue(const XMLAttributes& attributes, std::u16string_view name) {
    return qro_xml::XMLAttribute::FindValue(attributes, name);
}

const std::u16string* GetValue(const XMLAttributes& attributes, std::u16string_view name) {
    if (const std::u16string* value = FindValue(attributes, name))
        return value;
    return attributes.empty() ? nullptr : &attributes.front()->value;
}

bool ParseOnOffValue(std::u16string_view value) {
    return value == u"1" || value == u"t" || value == u"on" || value == u"true";
}

bool GetOnOff(const XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    return !value || ParseOnOffValue(*value);
}

qro_common::Color ReadColor(std::u16string_view text) {
    return text == u"auto" ? qro_common::Color() : qro_common::Color(ReadRgb(text));
}

qro_common::Color ReadColor(std::u16string_view text, const XMLAttributes& attributes,
                            std::u16string_view themeName) {
    qro_common::Color color = ReadColor(text);
    const std::u16string* name = FindValue(attributes, themeName);
    const auto* known =
        name ? std::ranges::find(value_names::THEME_COLORS, *name, &value_names::ValueName::name)
             : std::end(value_names::THEME_COLORS);
    // An automatic colour keeps no theme name, even if the attributes have one; an unknown name
    // leaves just the digits.
    if (color.IsAutomatic() || known == std::end(value_names::THEME_COLORS))
        return color;
    qro_common::ThemeColorName result;
    // Slots count from 1, so the first name in the list gives 1. The order of that list therefore
    // matters.
    result.slot = static_cast<uint8_t>(known - std::begin(value_names::THEME_COLORS) + 1);
    // "themeColor" has "themeTint" beside it, "themeFill" has "themeFillTint".
    const std::u16string stem(themeName == u"themeColor" ? u"theme" : themeName);
    if (const std::u16string* tint = FindValue(attributes, stem + u"Tint"))
        result.tint = Narrow<uint8_t>(ReadHexadecimal(*tint));
    if (const std::u16string* shade = FindValue(attributes, stem + u"Shade"))
        result.shade = Narrow<uint8_t>(ReadHexadecimal(*shade));
    color.SetThemeName(result);
    return color;
}

double ReadTwips(const std::u16string& text) {
    return std::clamp<double>(ReadLength(text), -MAX_TWIPS, MAX_TWIPS);
}

int ReadIntegerTwips(const std::u16string& text) {
    // Plain numbers skip the floating-point path: "12.7" gives 12.
    if (!FindUnit(text))
        return std::clamp(qro_base::atoi_utf16(text.c_str()), -MAX_TWIPS, MAX_TWIPS);
    return qro_base::SaturateToInt(ReadTwips(text));
}

uint16_t ReadExtent(const std::u16string& text) {
    // The cast relies on MAX_TWIPS fitting into 16 bits.
    return static_cast<uint16_t>(std::max(ReadIntegerTwips(text), 0));
}

double ReadHalfPoints(const std::u16string& text) {
    // Only a length with a unit went through twips: "12pt" is 240 twips, thus 24, and a plain "24"
    // is 24 already.
    return ReadLength(text) / (FindUnit(text) ? TWIPS_PER_HALF_POINT : 1);
}

float ReadEmu(const std::u16string& text) {
    // For example, 12700 gives 20 twips, which is one point.
    return static_cast<float>(qro_base::atof_utf16(text.c_str()) / EMU_PER_TWIP);
}

}  // namespace qro_write_filter
