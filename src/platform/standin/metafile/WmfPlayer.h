#pragma once

#include <cstdint>
#include <span>

#include "platform/standin/skia/SkBitmap.h"

/// Draws a WMF picture over the whole bitmap. False when nothing was drawn. A damaged picture
/// shows what comes before the damage.
bool PlayWmf(std::span<const uint8_t> file, const SkBitmap& target);
