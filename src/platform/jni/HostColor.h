#pragma once

#include <jni.h>

#include <cstdint>

#include "common/colors/Color.h"

namespace qro_ni {

// Colours of the host are 0xAARRGGBB. Some answers of the engine have them in reverse.
inline jint toHostColor(uint32_t reversed) {
    return static_cast<jint>(__builtin_bswap32(reversed));
}

inline jint toHostColor(const qro_common::Color& color, const qro_common::ColorScheme* scheme) {
    return static_cast<jint>(color.GetARGB(scheme, nullptr).ToArgb32());
}

inline qro_common::Color toEngineColor(jint argb) {
    return qro_common::ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(argb));
}

}  // namespace qro_ni
