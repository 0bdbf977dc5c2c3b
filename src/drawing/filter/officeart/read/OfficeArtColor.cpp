/*
 * Works out a system colour: the lowest byte chooses between black and the given base colour, and
 * the next two bytes hold an operation and its parameter, which Change applies to red, green and
 * blue separately.
 */
#include "drawing/filter/officeart/read/OfficeArtColor.h"

#include <algorithm>

namespace qro_drawing_filter {

using qro_common::ColorValue;

namespace {

enum Operation : int {
    DARKEN = 1,
    LIGHTEN = 2,
    ADD = 3,
    SUBTRACT = 4,
    REVERSE_SUBTRACT = 5,
    THRESHOLD = 6,
};

// Darkening moves towards black and lightening towards white, and both leave the channel alone at
// parameter 255: for 200 and 128 they give 100 and 228. Sums and differences may leave the range,
// so 200 + 100 is clamped to 255 and would otherwise wrap to 44 in the cast.
uint8_t Change(int channel, int operation, int parameter) {
    constexpr int FULL = 255;
    const auto change = [&] {
        switch (operation) {
            case DARKEN:
                return channel * parameter / FULL;
            case LIGHTEN:
                return FULL - (FULL - channel) * parameter / FULL;
            case ADD:
                return channel + parameter;
            case SUBTRACT:
                return channel - parameter;
            case REVERSE_SUBTRACT:
                return parameter - channel;
            case THRESHOLD:
                return channel >= parameter ? FULL : 0;
            default:
                return channel;
        }
    };
    return static_cast<uint8_t>(std::clamp(change(), 0, FULL));
}

}  // namespace

ColorValue::Rgb OfficeArtColor::GetSystemColor(const qro_common::Color& base) const {
    // Up to here an index names a colour of the desktop, which is taken for black.
    constexpr uint8_t LAST_DESKTOP_COLOR = 19;
    const ColorValue::Rgb from =
        GetByte(0) > LAST_DESKTOP_COLOR ? base.GetRGB(nullptr, nullptr) : ColorValue::Rgb(0, 0, 0);
    const int operation = GetByte(1) & 0xF;
    const int parameter = GetByte(2);
    return {Change(from.red, operation, parameter), Change(from.green, operation, parameter),
            Change(from.blue, operation, parameter)};
}

}  // namespace qro_drawing_filter
