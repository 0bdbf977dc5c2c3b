#include "write/filter/docx/read/DocxAttributes.h"

#include <algorithm>
#include <cstdlib>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"

namespace qro_write_filter {

namespace {

struct Unit {
    std::u16string_view name;
    double twips;
};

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

}  // namespace

const std::u16string* FindValue(const XMLAttributes& attributes, std::u16string_view name) {
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (attribute->localName == name)
            return &attribute->value;
    }
    return nullptr;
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

int64_t ReadHexadecimal(std::u16string_view text) {
    return std::strtoll(qro_base::ToUtf8(text).c_str(), nullptr, 16);
}

qro_common::ColorValue::Rgb ReadRgb(std::u16string_view text) {
    const int64_t value = ReadHexadecimal(text);
    return {Narrow<uint8_t>(value >> 16), Narrow<uint8_t>(value >> 8), Narrow<uint8_t>(value)};
}

qro_common::Color ReadColor(std::u16string_view text) {
    return text == u"auto" ? qro_common::Color() : qro_common::Color(ReadRgb(text));
}

double ReadTwips(const std::u16string& text) {
    const Unit* unit = FindUnit(text);
    return qro_base::atof_utf16(text.c_str()) * (unit ? unit->twips : 1);
}

int ReadIntegerTwips(const std::u16string& text) {
    if (!FindUnit(text))
        return qro_base::atoi_utf16(text.c_str());
    return qro_base::SaturateToInt(ReadTwips(text));
}

double ReadHalfPoints(const std::u16string& text) {
    return ReadTwips(text) / (FindUnit(text) ? TWIPS_PER_HALF_POINT : 1);
}

float ReadEmu(const std::u16string& text) {
    return static_cast<float>(qro_base::atof_utf16(text.c_str()) / EMU_PER_TWIP);
}

}  // namespace qro_write_filter
