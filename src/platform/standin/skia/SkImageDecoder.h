#pragma once

#include <cstddef>
#include <memory>

#include "platform/standin/skia/SkBitmap.h"

/// Reads pictures. The pixels always come as 32-bit colour. Very large pictures come smaller than
/// their files say, or not at all.
class SkImageDecoder {
public:
    enum Format : int {
        kUnknown_Format = 0,
        kBMP_Format = 1,
        kGIF_Format = 2,
        kICO_Format = 3,
        kJPEG_Format = 4,
        kPNG_Format = 5,
        kWBMP_Format = 6,
        kTIFF_Format = 7,
    };
    enum Mode : int { kDecodeBounds_Mode = 0, kDecodePixels_Mode = 1 };

    /// On failure the bitmap stays as it was. `format`, when given, is set as far as it is known.
    static bool DecodeFile(const char* path, SkBitmap* bitmap, SkBitmap::Config preferred,
                           Mode mode, Format* format = nullptr);
    /// A photograph goes on using data that comes with its owner, and copies any other.
    static bool DecodeMemory(const void* data, size_t size, SkBitmap* bitmap,
                             SkBitmap::Config preferred, Mode mode, Format* format = nullptr,
                             std::shared_ptr<const void> owner = nullptr);

    /// What decoding takes, in bytes; 0 for a picture that is unknown or too large to be decoded.
    static size_t MemoryFor(const void* data, size_t size);

    /// The configuration for callers that prefer none.
    static void SetDeviceConfig(SkBitmap::Config config);
    static SkBitmap::Config GetDeviceConfig();
};
