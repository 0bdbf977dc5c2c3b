#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "common/colors/ColorValue.h"
#include "text/formats/BorderLine.h"
#include "write/model/formats/Margins.h"
#include "write/model/formats/TableWidth.h"

namespace qro_write_filter {

// The number at the start of a value, and what follows it. "auto" has no number.
struct CssLength {
    bool hasNumber = false;
    float number = 0;
    std::u16string_view unit;

    // Nothing for a unit that has no fixed length. Without a unit it is nothing but 0.
    std::optional<float> ToTwips() const;
};

// Reads the values of CSS and the lengths of HTML attributes. The texts have no blanks around them.
class CssValues {
public:
    static CssLength ParseLengthString(std::u16string_view text);
    // 0 for what is no length. Too long ones give the limits of the type.
    static int16_t ConvertStringToTwipValue(std::u16string_view text);
    // Of an attribute: a number counts pixels.
    static std::optional<float> ConvertPixels(std::u16string_view text);
    // Percent of what is around, or a length; nothing for any other text.
    static std::optional<qro_write::TableWidth> ConvertStringToWidth(std::u16string_view text);

    // The same for an attribute.
    static std::optional<qro_write::TableWidth> ConvertAttributeToWidth(std::u16string_view text);

    static std::optional<qro_common::ColorValue::Rgb> ConvertStringToColor(
        std::u16string_view text);
    // The colour among several values.
    static std::optional<qro_common::ColorValue::Rgb> FindColor(std::u16string_view text);
    // From one to four lengths, as in "padding".
    static qro_write::Margins ConvertStringToMargins(std::u16string_view text);
    // Style, width and colour in any order.
    static qro_text::BorderLine ConvertStringToBorderLine(std::u16string_view text);
};

}  // namespace qro_write_filter
