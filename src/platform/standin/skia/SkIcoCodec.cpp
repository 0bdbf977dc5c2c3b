/*
 * Decodes icon files by picking one picture and handing it to the PNG or BMP reader. The function
 * bestPicture chooses from the directory; a picture that starts with a bitmap header goes through
 * toBmp, which puts the missing file header in front. Where the pixels have no alpha of their own,
 * cutOut then clears those that the icon's mask hides.
 */
#include "platform/standin/skia/SkImageCodecs.h"

#include <algorithm>
#include <array>
#include <tuple>
#include <vector>

namespace {

constexpr size_t kHeaderSize = 6;
constexpr size_t kEntrySize = 16;
constexpr size_t kFileHeaderSize = 14;
constexpr uint32_t kInfoHeaderSize = 40;

// Whatever lies beyond the end reads as 0.
uint32_t u8(std::span<const uint8_t> bytes, size_t at) {
    return at < bytes.size() ? bytes[at] : 0;
}

// Little-endian: the bytes 0x2C 0x01 give 300.
uint32_t u16(std::span<const uint8_t> bytes, size_t at) {
    return u8(bytes, at) | u8(bytes, at + 1) << 8;
}

uint32_t u32(std::span<const uint8_t> bytes, size_t at) {
    return u16(bytes, at) | u16(bytes, at + 2) << 16;
}

/// The largest of the pictures in the file, with the most colours.
std::span<const uint8_t> bestPicture(std::span<const uint8_t> file) {
    std::span<const uint8_t> best;
    std::tuple<uint32_t, uint32_t> bestRank;
    for (size_t i = 0; i < u16(file, 4); ++i) {
        const size_t entry = kHeaderSize + i * kEntrySize;
        const size_t start = u32(file, entry + 12);
        if (entry >= file.size() || start >= file.size()) {
            continue;
        }
        // A side of 0 stands for 256.
        const uint32_t side = (u8(file, entry) + 255) % 256;
        // The side is shifted by one so that 0 ranks highest: 0 becomes 255, while 255 becomes 254
        // and 1 becomes 0. Colour depth decides between equal widths, and the earlier entry wins a
        // full tie.
        const std::tuple rank{side, u16(file, entry + 6)};
        if (best.empty() || rank > bestRank) {
            // A length that runs past the end of the file is cut short.
            best = file.subspan(start, std::min<size_t>(u32(file, entry + 8), file.size() - start));
            bestRank = rank;
        }
    }
    return best;
}

/// A picture file out of an icon's bitmap, which has no header of its own and is twice as high:
/// below the colours lies a mask.
std::vector<uint8_t> toBmp(std::span<const uint8_t> icon) {
    std::vector<uint8_t> file{'B', 'M'};
    const auto append = [&](uint32_t value) {
        for (int shift = 0; shift < 32; shift += 8) {
            file.push_back(static_cast<uint8_t>(value >> shift));
        }
    };
    const uint32_t bits = u16(icon, 14);
    const uint32_t colors = u32(icon, 32);
    const uint32_t most = bits <= 8 ? 1u << bits : 0;
    const std::array masks{0xFF0000u, 0xFF00u, 0xFFu, 0xFF000000u};
    // Four bytes for each palette entry, where 0 colours means the full palette: 64 bytes at 4
    // bits, none at 24. At 32 bits the four channel masks take this place.
    const uint32_t tableSize = bits == 32 ? 16 : (colors == 0 ? most : std::min(colors, most)) * 4;
    append(0);
    append(0);
    // Where the pixels start: 14 + 40 + 64 = 118 for a full 4-bit palette.
    append(static_cast<uint32_t>(kFileHeaderSize) + kInfoHeaderSize + tableSize);
    append(kInfoHeaderSize);
    append(u32(icon, 4));
    append(u32(icon, 8) / 2);
    append(u32(icon, 12));
    constexpr uint32_t kAlphaBitFields = 6;
    append(bits == 32 ? kAlphaBitFields : 0);
    for (size_t at = 20; at < kInfoHeaderSize; at += 4) {
        append(u32(icon, at));
    }
    if (bits == 32) {
        std::for_each(masks.begin(), masks.end(), append);
    }
    // Takes along the palette and the mask behind the colours, which SkDecodeIco looks for in this
    // copy.
    const auto pixels = icon.subspan(std::min<size_t>(kInfoHeaderSize, icon.size()));
    file.insert(file.end(), pixels.begin(), pixels.end());
    return file;
}

/// Pixels whose bit is set in the mask don't show.
void cutOut(std::span<const uint8_t> mask, const SkBitmap& bitmap) {
    // One bit per pixel, in rows padded to 4 bytes: a width of 33 takes 8. Rows run from the
    // bottom up, and the highest bit is the leftmost pixel.
    const size_t rowSize = (static_cast<size_t>(bitmap.width()) + 31) / 32 * 4;
    for (int y = 0; y < bitmap.height(); ++y) {
        const size_t row = static_cast<size_t>(bitmap.height() - 1 - y) * rowSize;
        for (int x = 0; x < bitmap.width(); ++x) {
            if (u8(mask, row + static_cast<size_t>(x) / 8) >> (7 - x % 8) & 1) {
                bitmap.setPixel(x, y, 0);
            }
        }
    }
}

}  // namespace

bool SkDecodeIco(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    const std::span<const uint8_t> icon = bestPicture(file);
    if (u32(icon, 0) != kInfoHeaderSize) {
        return SkDecodePng(icon, pixels, bitmap);
    }
    const std::vector<uint8_t> bmp = toBmp(icon);
    if (!SkDecodeBmp(bmp, pixels, bitmap)) {
        return false;
    }
    const size_t bits = u16(icon, 14);
    if (pixels && bits != 32) {
        const size_t rowSize = (static_cast<size_t>(bitmap->width()) * bits + 31) / 32 * 4;
        // The mask follows the colour rows: for 32 by 32 pixels at 4 bits, 118 + 16 * 32 = 630.
        const size_t maskStart = u32(bmp, 10) + rowSize * static_cast<size_t>(bitmap->height());
        cutOut(std::span(bmp).subspan(std::min(maskStart, bmp.size())), *bitmap);
    }
    return true;
}
