/*
 * Converts between the number text of VML and numbers, with lengths held in twips. The readers of
 * fractions and lengths build on ReadFloat, which adds exponents and limits to a plain decimal
 * parser. Lengths also pass through ReadLength, where a known unit at the end wins over the
 * default that the caller gives.
 */
#include "drawing/filter/vml/VMLNumbers.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/vml/StyleDeclarations.h"

namespace qro_drawing_filter {

namespace {

constexpr float FIXED_ONE = 65536;
constexpr float TWIPS_PER_POINT = 20;
constexpr double TWIPS_PER_EMU = 1 / EMU_PER_TWIP;

struct Unit {
    std::u16string_view name;
    double twips;
};
// Twips in each unit: 1440 make an inch, so a pixel of 15 is a 96th of it.
constexpr Unit UNITS[] = {
    {u"pt", TWIPS_PER_POINT}, {u"in", 1440}, {u"px", 15}, {u"pc", 240}, {u"mm", 56.7}, {u"cm", 567},
};

// A number without a unit counts in `plainUnit`, in twips.
float ReadLength(std::u16string_view text, double plainUnit) {
    text = TrimBlanks(text);
    const auto* unit =
        std::ranges::find_if(UNITS, [&](const Unit& known) { return text.ends_with(known.name); });
    return static_cast<float>(ReadFloat(text) *
                              (unit != std::end(UNITS) ? unit->twips : plainUnit));
}

// What stands for 1 without an exponent, which some programs write in numbers next to nothing.
double ReadPowerOfTen(std::u16string_view text) {
    constexpr int LIMIT = 99;
    const size_t end = text.find_first_not_of(u"+-.0123456789");
    if (end == text.npos || (text[end] != u'e' && text[end] != u'E'))
        return 1;
    // For "5e-2" this is 0.01, the factor for the 5. The limit keeps the power finite and above
    // zero.
    return std::pow(10.0, std::clamp(ReadInteger(text.substr(end + 1)), -LIMIT, LIMIT));
}

}  // namespace

int ReadInteger(std::u16string_view text) {
    return qro_base::atoi_utf16_2(text.data(), text.size());
}

float ReadFloat(std::u16string_view text) {
    constexpr double LIMIT = std::numeric_limits<int>::max();
    const double number = qro_base::atof_utf16_2(text.data(), text.size()) * ReadPowerOfTen(text);
    // Limited while still a double, since a number like 1e50 does not fit a float.
    return static_cast<float>(std::clamp(number, -LIMIT, LIMIT));
}

float ReadFixed(std::u16string_view text) {
    return text.ends_with(u'f') ? ReadFloat(text) / FIXED_ONE : ReadFloat(text);
}

float ConvertLengthToTwips(std::u16string_view text) {
    return text.ends_with(u'f') ? ReadFixed(text) : ReadLength(text, TWIPS_PER_EMU);
}

float GetTwipValue(std::u16string_view text) {
    return ReadLength(text, 1);
}

float ReadLineWidth(std::u16string_view text) {
    // A hundredth of a millimetre, below which a line has no width.
    constexpr float LEAST_EMU = 360;
    // The bare number decides, but a unit in the text still wins: "2" is 2 points or 40 twips,
    // "9525" is EMU and gives 15 twips.
    const bool isEmu = ReadFloat(text) >= LEAST_EMU;
    const float width = ReadLength(text, isEmu ? TWIPS_PER_EMU : TWIPS_PER_POINT);
    return width < LEAST_EMU * TWIPS_PER_EMU ? 0 : width;
}

std::string FormatNumber(float number) {
    constexpr int FRACTION_DIGITS = 2;
    constexpr float LIMIT = 1e9f;
    char buffer[21];
    // The limit leaves a sign, ten digits, a point and two decimals at most, 14 characters that
    // fit the buffer.
    return qro_base::FloatToArray(std::clamp(number, -LIMIT, LIMIT), FRACTION_DIGITS, buffer,
                                  false);
}

std::string FormatPoints(float twips) {
    return FormatNumber(twips / TWIPS_PER_POINT) + "pt";
}

std::string FormatFixed(float fraction) {
    return std::to_string(qro_base::SaturateToInt(fraction * FIXED_ONE)) + 'f';
}

}  // namespace qro_drawing_filter
