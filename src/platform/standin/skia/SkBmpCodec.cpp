/*
 * Turns a BMP file into a 32-bit bitmap. SkDecodeBmp has the reader take in the header, channel
 * masks and colour table, gives the bitmap its size and reads the pixels only on request. Plain
 * rows and run-length data take separate paths, but both end in set(), which turns file rows into
 * picture rows. Reads beyond the file give 0, so a header cut short before its sizes is refused
 * for having none. readHeader has to succeed before the other results mean anything.
 */
#include "platform/standin/skia/SkImageCodecs.h"

#include <algorithm>
#include <array>
#include <bit>
#include <optional>

namespace {

enum Compression : uint32_t {
    kPlain = 0,
    kRle8 = 1,
    kRle4 = 2,
    kBitFields = 3,
    kAlphaBitFields = 6
};

constexpr size_t kFileHeaderSize = 14;
constexpr uint32_t kOldHeaderSize = 12;

class BmpReader {
public:
    explicit BmpReader(std::span<const uint8_t> file) : file_(file) {}

    bool readHeader() {
        const uint32_t headerSize = u32(kFileHeaderSize);
        dataStart_ = u32(10);
        size_t entrySize = 4;
        if (headerSize == kOldHeaderSize) {
            width_ = u16(18);
            height_ = u16(20);
            bits_ = u16(24);
            entrySize = 3;
        } else if (headerSize >= 40) {
            width_ = static_cast<int32_t>(u32(18));
            height_ = static_cast<int32_t>(u32(22));
            bits_ = u16(28);
            compression_ = u32(30);
            colorCount_ = u32(46);
        } else {
            return false;
        }
        // Rows come from the bottom up, unless the height is negative.
        topDown_ = height_ < 0;
        // INT32_MIN has no positive counterpart; it stays negative and is refused below.
        height_ = topDown_ && height_ != INT32_MIN ? -height_ : height_;
        size_t tableStart = kFileHeaderSize + headerSize;
        readMasks(headerSize, &tableStart);
        readColors(tableStart, entrySize);
        const bool knownDepth =
            bits_ == 1 || bits_ == 4 || bits_ == 8 || bits_ == 16 || bits_ == 24 || bits_ == 32;
        return width_ > 0 && height_ > 0 && knownDepth &&
               (compression_ <= kBitFields || compression_ == kAlphaBitFields);
    }

    int width() const { return width_; }
    int height() const { return height_; }

    bool readPixels(const SkBitmap& bitmap) const {
        if (compression_ == kRle8 || compression_ == kRle4) {
            readRuns(bitmap);
            return true;
        }
        // Rows are padded to whole units of 4 bytes: 5 pixels of 24 bits make 120 bits, and (120 +
        // 31) / 32 * 4 = 16 bytes.
        const size_t rowSize = (static_cast<size_t>(width_) * bits_ + 31) / 32 * 4;
        if (dataStart_ >= file_.size()) {
            return false;
        }
        for (int row = 0; row < height_; ++row) {
            const size_t start = dataStart_ + static_cast<size_t>(row) * rowSize;
            if (start >= file_.size()) {
                // The rest of a cut file stays clear, however large it claims to be.
                break;
            }
            for (int x = 0; x < width_; ++x) {
                set(bitmap, x, row, pixelAt(start, static_cast<size_t>(x)));
            }
        }
        return true;
    }

private:
    struct Mask {
        uint32_t bits = 0;

        uint32_t of(uint32_t pixel) const {
            // The mask must not be 0, or the division fails; pixelAt checks that. With the mask
            // 0x03E0 the pixel 0x0200 gives 16 after the shift, then 16 * 255 / 31 = 131.
            const int shift = std::countr_zero(bits);
            const uint64_t most = bits >> shift;
            return static_cast<uint32_t>(((pixel & bits) >> shift) * uint64_t{255} / most);
        }
    };

    // Whatever lies beyond the end of the file reads as 0.
    uint32_t u8(size_t at) const { return at < file_.size() ? file_[at] : 0; }
    uint32_t u16(size_t at) const { return u8(at) | u8(at + 1) << 8; }
    uint32_t u32(size_t at) const { return u16(at) | u16(at + 2) << 16; }

    void readMasks(uint32_t headerSize, size_t* tableStart) {
        if (compression_ == kBitFields || compression_ == kAlphaBitFields) {
            // Right behind a 40-byte header or inside a longer one: 14 + 40 = 54.
            constexpr size_t kMasksStart = 54;
            const bool hasAlpha = compression_ == kAlphaBitFields || headerSize >= 56;
            for (size_t i = 0; i < (hasAlpha ? 4u : 3u); ++i) {
                masks_[i].bits = u32(kMasksStart + i * 4);
            }
            // Only here do the masks lie between the header and the colour table, pushing the
            // table back.
            if (headerSize == 40) {
                *tableStart += hasAlpha ? 16 : 12;
            }
        } else if (bits_ == 16) {
            masks_ = {{{0x7C00}, {0x03E0}, {0x001F}, {0}}};
        } else {
            masks_ = {{{0xFF0000}, {0xFF00}, {0xFF}, {0}}};
        }
    }

    void readColors(size_t start, size_t entrySize) {
        if (bits_ > 8) {
            return;
        }
        const size_t most = size_t{1} << bits_;
        // A count of 0 stands for a full table. A count beyond the depth is cut, which keeps the
        // loop within colors_; entries past the count stay 0, which is transparent.
        const size_t count = colorCount_ == 0 ? most : std::min<size_t>(colorCount_, most);
        for (size_t i = 0; i < count; ++i) {
            const size_t at = start + i * entrySize;
            // The file stores blue first. With blue in bits 16 to 23 and red lowest, this is
            // already an opaque SkPMColor.
            colors_[i] = 0xFF000000 | u8(at) << 16 | u8(at + 1) << 8 | u8(at + 2);
        }
    }

    SkPMColor pixelAt(size_t row, size_t x) const {
        if (bits_ <= 8) {
            const size_t bit = x * bits_;
            // The leftmost pixel has the highest bits: with 4 bits and x = 3, bit is 12, so byte 1
            // is shifted by 8 - 4 - 4 = 0.
            const uint32_t index = u8(row + bit / 8) >> (8 - bits_ - bit % 8) & ((1u << bits_) - 1);
            return colors_[index];
        }
        const size_t at = row + x * (bits_ / 8);
        const uint32_t pixel = bits_ == 16   ? u16(at)
                               : bits_ == 24 ? u16(at) | u8(at + 2) << 16
                                             : u32(at);
        const auto channel = [&](size_t i) { return masks_[i].bits ? masks_[i].of(pixel) : 0; };
        const uint32_t alpha = masks_[3].bits ? channel(3) : 255;
        return SkPreMultiplyColor(alpha << 24 | channel(0) << 16 | channel(1) << 8 | channel(2));
    }

    void set(const SkBitmap& bitmap, int x, int row, SkPMColor color) const {
        // Runs and jumps can lead beyond the picture, and setPixel checks no bounds.
        if (x >= 0 && x < width_ && row >= 0 && row < height_) {
            bitmap.setPixel(x, topDown_ ? row : height_ - 1 - row, color);
        }
    }

    void readRuns(const SkBitmap& bitmap) const {
        size_t at = dataStart_;
        int x = 0;
        int row = 0;
        const auto index = [&](size_t start, uint32_t i) {
            return compression_ == kRle8 ? u8(start + i)
                                         : u8(start + i / 2) >> (i % 2 ? 0 : 4) & 15;
        };
        // Data comes in pairs of bytes. A count above 0 repeats the value; after a count of 0 the
        // value is a command or, from 3 on, the number of indices that follow. Data without an end
        // mark keeps what has been drawn.
        while (at + 1 < file_.size() && row < height_) {
            const uint32_t count = u8(at);
            const uint32_t value = u8(at + 1);
            at += 2;
            if (count > 0) {
                // The position has already moved on, so at - 1 is the value byte. With kRle4 it
                // holds two colours that take turns, upper half first.
                for (uint32_t i = 0; i < count; ++i) {
                    set(bitmap, x++, row,
                        colors_[index(at - 1, compression_ == kRle8 ? 0 : i % 2)]);
                }
            } else if (value == 0) {
                x = 0;
                ++row;
            } else if (value == 1) {
                return;
            } else if (value == 2) {
                // The pixels jumped over stay clear, as allocPixels left them.
                x += static_cast<int>(u8(at));
                row += static_cast<int>(u8(at + 1));
                at += 2;
            } else {
                for (uint32_t i = 0; i < value; ++i) {
                    set(bitmap, x++, row, colors_[index(at, i)]);
                }
                const size_t bytes = compression_ == kRle8 ? value : (value + 1) / 2;
                // Literal indices are padded to an even number of bytes: 5 of them with kRle4 fill
                // 3 bytes and move the position by 4.
                at += (bytes + 1) / 2 * 2;
            }
            // A run that is too long doesn't go on in the next row. The limit also stops x from
            // growing with the length of the data.
            x = std::min(x, width_);
        }
    }

    std::span<const uint8_t> file_;
    int32_t width_ = 0;
    int32_t height_ = 0;
    bool topDown_ = false;
    uint32_t bits_ = 0;
    uint32_t compression_ = kPlain;
    uint32_t colorCount_ = 0;
    size_t dataStart_ = 0;
    std::array<Mask, 4> masks_{};
    std::array<SkPMColor, 256> colors_{};
};

}  // namespace

bool SkDecodeBmp(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    BmpReader reader(file);
    if (!reader.readHeader()) {
        return false;
    }
    // From here on the bitmap has its new shape even if the pixels fail; a refused header leaves
    // it untouched.
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, reader.width(), reader.height());
    return !pixels || (bitmap->allocPixels() && reader.readPixels(*bitmap));
}
