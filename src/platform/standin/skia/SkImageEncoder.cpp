/*
 * Turns a bitmap into JPEG or PNG bytes: each way in ends in the static EncodeStream, which picks
 * the codec by type.
 */
#include "platform/standin/skia/SkImageEncoder.h"

#include "platform/standin/skia/SkImageCodecs.h"
#include "platform/standin/skia/SkStream.h"

SkImageEncoder* SkImageEncoder::Create(Type type) {
    return type == kJPEG_Type || type == kPNG_Type ? new SkImageEncoder(type) : nullptr;
}

bool SkImageEncoder::encodeFile(const char* path, const SkBitmap& bitmap, int quality) const {
    SkFILEWStream stream(path);
    // The order matters: nothing is encoded for a path that can't be opened, and an error that
    // shows only at the flush still gives false.
    return stream.isValid() && encodeStream(&stream, bitmap, quality) && stream.flush();
}

bool SkImageEncoder::encodeStream(SkWStream* stream, const SkBitmap& bitmap, int quality) const {
    return EncodeStream(stream, bitmap, type_, quality);
}

bool SkImageEncoder::EncodeStream(SkWStream* stream, const SkBitmap& bitmap, Type type,
                                  int quality) {
    if (!bitmap.readPixels() || bitmap.empty()) {
        return false;
    }
    switch (type) {
        case kJPEG_Type:
            return SkEncodeJpeg(stream, bitmap, quality);
        case kPNG_Type:
            return SkEncodePng(stream, bitmap);
        default:
            return false;
    }
}
