#pragma once

#include "platform/standin/skia/SkBitmap.h"

class SkWStream;

/// Writes pictures as PNG or JPEG.
class SkImageEncoder {
public:
    /// The numbers of `SkImageDecoder::Format`.
    enum Type : int { kJPEG_Type = 4, kPNG_Type = 5 };

    /// Null for other formats. The encoder is the caller's.
    static SkImageEncoder* Create(Type type);

    /// Quality from 0 to 100; PNG ignores it. False when the picture has no pixels or can't be
    /// written.
    bool encodeFile(const char* path, const SkBitmap& bitmap, int quality) const;
    bool encodeStream(SkWStream* stream, const SkBitmap& bitmap, int quality) const;
    static bool EncodeStream(SkWStream* stream, const SkBitmap& bitmap, Type type, int quality);

private:
    explicit SkImageEncoder(Type type) : type_(type) {}

    Type type_;
};
