#pragma once

#include <cstdint>
#include <span>

#include "platform/standin/skia/SkBitmap.h"

class SkWStream;

/// One reader for each file format. With `pixels` false only the size is read. The bitmap is set up
/// only as far as the reader got, so it is the caller's own until success.
bool SkDecodePng(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeJpeg(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeGif(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeBmp(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeTiff(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeIco(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeWbmp(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);

bool SkEncodePng(SkWStream* stream, const SkBitmap& bitmap);
bool SkEncodeJpeg(SkWStream* stream, const SkBitmap& bitmap, int quality);
