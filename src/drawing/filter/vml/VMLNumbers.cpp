#include "drawing/filter/vml/VMLNumbers.h"

#include <algorithm>
#include <limits>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"

namespace qro_drawing_filter {

namespace {

constexpr float FIXED_ONE = 65536;
constexpr float TWIPS_PER_POINT = 20;
constexpr float TWIPS_PER_INCH = 1440;
constexpr float TWIPS_PER_MILLIMETRE = 56.7f;

}  // namespace

int ReadInteger(std::u16string_view text) {
    return qro_base::atoi_utf16_2(text.data(), text.size());
}

float ReadFloat(std::u16string_view text) {
    constexpr double LIMIT = std::numeric_limits<int>::max();
    return static_cast<float>(
        std::clamp(qro_base::atof_utf16_2(text.data(), text.size()), -LIMIT, LIMIT));
}

float ReadFixed(std::u16string_view text) {
    return text.ends_with(u'f') ? ReadFloat(text) / FIXED_ONE : ReadFloat(text);
}

float ConvertLengthToTwips(std::u16string_view text) {
    const float number = ReadFloat(text);
    switch (text.empty() ? u'\0' : text.back()) {
        case u'f':
            return number / FIXED_ONE;
        case u'm':
            return number * TWIPS_PER_MILLIMETRE;
        case u'n':
            return number * TWIPS_PER_INCH;
        case u't':
            return number * TWIPS_PER_POINT;
        default:
            return static_cast<float>(number / EMU_PER_TWIP);
    }
}

float GetTwipValue(std::u16string_view text) {
    switch (text.empty() ? u'\0' : text.back()) {
        case u'n':
            return ReadFloat(text) * TWIPS_PER_INCH;
        case u't':
            return ReadFloat(text) * TWIPS_PER_POINT;
        default:
            return ReadFloat(text);
    }
}

std::string FormatNumber(float number) {
    constexpr int FRACTION_DIGITS = 2;
    constexpr float LIMIT = 1e9f;
    char buffer[21];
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
