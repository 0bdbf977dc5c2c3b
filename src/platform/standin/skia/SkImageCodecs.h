#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "platform/standin/skia/SkBitmap.h"

class SkWStream;

/// How many pixels in a row, and in a column, become one where the reader can make a picture
/// smaller. What is left is still more than any view keeps.
constexpr int SkReductionFor(int width, int height) {
    constexpr int64_t kMostPixels = 20 << 20;
    int reduction = 1;
    while (reduction < 8 && int64_t{width} * height > kMostPixels * reduction * reduction) {
        reduction *= 2;
    }
    return reduction;
}

/// One reader for each file format. With `pixels` false only the size is read, and that of the
/// whole picture. The bitmap is set up only as far as the reader got, so it is the caller's own
/// until success.
bool SkDecodePng(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeJpeg(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
/// The same, but the pixels of a whole file are made when somebody asks for them. It is copied
/// unless its owner is given.
bool SkDecodePhotograph(std::span<const uint8_t> file, std::shared_ptr<const void> owner,
                        SkBitmap* bitmap);
bool SkDecodeGif(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeBmp(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeTiff(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeIco(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
bool SkDecodeWbmp(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);

/// What reading the pixels takes beside them, in bytes.
size_t SkJpegWorkspace(std::span<const uint8_t> file);

bool SkEncodePng(SkWStream* stream, const SkBitmap& bitmap);
bool SkEncodeJpeg(SkWStream* stream, const SkBitmap& bitmap, int quality);
