#include "platform/standin/skia/SkImageCodecs.h"

#include <optional>

namespace {

/// Seven bits a byte, the highest ones first; every byte but the last has its top bit set.
std::optional<int> readNumber(std::span<const uint8_t>* file) {
    constexpr int kMost = INT16_MAX;
    int number = 0;
    while (!file->empty() && number <= kMost) {
        const uint8_t byte = file->front();
        *file = file->subspan(1);
        number = number << 7 | (byte & 0x7F);
        if (byte < 0x80) {
            return number <= kMost ? std::optional(number) : std::nullopt;
        }
    }
    return std::nullopt;
}

}  // namespace

bool SkDecodeWbmp(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    constexpr size_t kHeaderSize = 2;
    file = file.subspan(kHeaderSize);
    const std::optional<int> width = readNumber(&file);
    const std::optional<int> height = readNumber(&file);
    if (!width || !height) {
        return false;
    }
    // The signature is short, so the size of the file must bear it out.
    const size_t rowSize = (static_cast<size_t>(*width) + 7) / 8;
    if (rowSize == 0 || file.size() / rowSize < static_cast<size_t>(*height)) {
        return false;
    }
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, *width, *height);
    if (!pixels) {
        return true;
    }
    if (!bitmap->allocPixels()) {
        return false;
    }
    for (int y = 0; y < *height; ++y, file = file.subspan(rowSize)) {
        for (int x = 0; x < *width; ++x) {
            const bool isWhite = file[static_cast<size_t>(x) / 8] >> (7 - x % 8) & 1;
            bitmap->setPixel(x, y, isWhite ? 0xFFFFFFFF : 0xFF000000);
        }
    }
    return true;
}
