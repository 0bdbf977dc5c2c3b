/*
 * Recognises a picture's format by its first bytes and passes it to the matching reader.
 * DecodeFile loads a file and calls DecodeMemory, which asks MemoryFor about the cost before it
 * decodes pixels. MemoryFor in turn calls DecodeMemory for the size alone, a mode that skips the
 * cost check, so the two don't call each other without end.
 */
#include "platform/standin/skia/SkImageDecoder.h"

#include <algorithm>
#include <atomic>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/standin/skia/SkImageCodecs.h"
#include "platform/standin/skia/SkStream.h"

namespace {

std::atomic<SkBitmap::Config> deviceConfig{SkBitmap::kARGB_8888_Config};

struct Codec {
    std::string_view signature;
    SkImageDecoder::Format format;
    bool (*decode)(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap);
};

using namespace std::string_view_literals;
// The first match counts, so the icon signature must stand before the two zero bytes of WBMP,
// which it also begins with. The sv suffix keeps zero bytes inside the signatures.
constexpr Codec kCodecs[] = {
    {"\x89PNG\r\n\x1a\n"sv, SkImageDecoder::kPNG_Format, SkDecodePng},
    {"\xFF\xD8\xFF"sv, SkImageDecoder::kJPEG_Format, SkDecodeJpeg},
    {"GIF8"sv, SkImageDecoder::kGIF_Format, SkDecodeGif},
    {"BM"sv, SkImageDecoder::kBMP_Format, SkDecodeBmp},
    {"II*\0"sv, SkImageDecoder::kTIFF_Format, SkDecodeTiff},
    {"MM\0*"sv, SkImageDecoder::kTIFF_Format, SkDecodeTiff},
    {"\0\0\1\0"sv, SkImageDecoder::kICO_Format, SkDecodeIco},
    {"\0\0"sv, SkImageDecoder::kWBMP_Format, SkDecodeWbmp},
};

}  // namespace

// Estimates the bytes that decoding takes; 0 means unreadable or too large.
size_t SkImageDecoder::MemoryFor(const void* data, size_t size) {
    // The renderer behind the canvas takes no longer sides.
    constexpr int kLongestSide = 32767;
    constexpr size_t kMostWhole = size_t{1} << 30;
    constexpr size_t kMostBytes = size_t{256} << 20;
    SkBitmap header;
    Format format = kUnknown_Format;
    if (!DecodeMemory(data, size, &header, SkBitmap::kNo_Config, kDecodeBounds_Mode, &format) ||
        header.width() > kLongestSide || header.height() > kLongestSide ||
        header.getSize() > kMostWhole) {
        return 0;
    }
    size_t bytes = header.getSize();
    if (format == kJPEG_Format || format == kPNG_Format) {
        // For 10000 by 10000 pixels the reduction is 4, so a sixteenth of the bytes remains. The
        // whole size was checked above against a limit of its own.
        const auto reduction = static_cast<size_t>(SkReductionFor(header.width(), header.height()));
        bytes /= reduction * reduction;
    }
    if (format == kJPEG_Format) {
        bytes += SkJpegWorkspace({static_cast<const uint8_t*>(data), size});
    }
    return bytes <= kMostBytes ? bytes : 0;
}

bool SkImageDecoder::DecodeMemory(const void* data, size_t size, SkBitmap* bitmap, SkBitmap::Config,
                                  Mode mode, Format* format, std::shared_ptr<const void> owner) {
    // Null data becomes an empty view, which matches no signature.
    const std::string_view start(static_cast<const char*>(data), data ? size : 0);
    const auto codec =
        std::find_if(std::begin(kCodecs), std::end(kCodecs),
                     [&](const Codec& known) { return start.starts_with(known.signature); });
    // The format is reported even when decoding fails afterwards.
    if (format) {
        *format = codec == std::end(kCodecs) ? kUnknown_Format : codec->format;
    }
    if (codec == std::end(kCodecs) || (mode != kDecodeBounds_Mode && MemoryFor(data, size) == 0)) {
        return false;
    }
    const std::span file(static_cast<const uint8_t*>(data), size);
    const bool wantsPixels = mode != kDecodeBounds_Mode;
    // Decoding into a bitmap of its own leaves the caller's untouched on failure.
    SkBitmap decoded;
    // JPEG pixels are made later, so the owner goes along to keep the file's bytes alive until
    // then.
    const bool isRead = wantsPixels && codec->format == kJPEG_Format
                            ? SkDecodePhotograph(file, std::move(owner), &decoded)
                            : codec->decode(file, wantsPixels, &decoded);
    if (!isRead || decoded.empty()) {
        return false;
    }
    *bitmap = decoded;
    return true;
}

bool SkImageDecoder::DecodeFile(const char* path, SkBitmap* bitmap, SkBitmap::Config preferred,
                                Mode mode, Format* format) {
    // Shared so that a bitmap whose pixels are still to be made can hold on to the file after this
    // function returns.
    const auto data = std::make_shared<const std::vector<uint8_t>>(SkReadFile(path));
    return DecodeMemory(data->data(), data->size(), bitmap, preferred, mode, format, data);
}

void SkImageDecoder::SetDeviceConfig(SkBitmap::Config config) {
    deviceConfig = config;
}

SkBitmap::Config SkImageDecoder::GetDeviceConfig() {
    return deviceConfig;
}
