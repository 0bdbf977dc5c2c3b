/*
 * Reads device-independent bitmaps that lie in metafile records. A header parser works out the
 * size, the direction of the rows and where the colour table ends. Decoding then hands embedded
 * JPEG or PNG data to the image decoder, and puts a file header in front of everything else so
 * that the BMP decoder can read it.
 */
#include "platform/standin/metafile/Dib.h"

#include <algorithm>
#include <vector>

#include "platform/standin/metafile/RecordReader.h"
#include "platform/standin/skia/SkImageCodecs.h"
#include "platform/standin/skia/SkImageDecoder.h"

namespace {

constexpr uint32_t kOldHeaderSize = 12;
constexpr uint32_t kHeaderSize = 40;

enum Compression : uint32_t { kPlain = 0, kBitFields = 3, kJpeg = 4, kPng = 5 };

struct Header {
    explicit Header(std::span<const uint8_t> bytes) {
        RecordReader reader(bytes);
        size = reader.u32();
        if (size == kOldHeaderSize) {
            width = reader.u16();
            height = reader.u16();
            reader.skip(2);
            bits = reader.u16();
            // The old header has no compression or colour count, so their defaults stay.
            return;
        }
        width = std::max(reader.i32(), 0);
        height = reader.i32();
        // A negative height means that the top row is stored first. INT32_MIN has no positive
        // counterpart, so it isn't negated.
        isTopDown = height < 0;
        height = isTopDown && height != INT32_MIN ? -height : height;
        reader.skip(2);
        bits = reader.u16();
        compression = reader.u32();
        reader.skip(12);
        colorCount = reader.u32();
    }

    size_t sizeWithColors() const {
        const size_t most = bits <= 8 ? size_t{1} << bits : 0;
        if (size == kOldHeaderSize) {
            // Old colour tables take 3 bytes per entry, newer ones 4. With 8 bits that makes 12 +
            // 768 = 780 bytes.
            return size + most * 3;
        }
        // Three masks follow a 40-byte header; longer headers hold them inside.
        const size_t masks = compression == kBitFields && size == kHeaderSize ? 12 : 0;
        return size + masks + (colorCount == 0 ? most : size_t{colorCount}) * 4;
    }

    uint32_t size = 0;
    int32_t width = 0;
    int32_t height = 0;
    bool isTopDown = false;
    uint16_t bits = 0;
    uint32_t compression = kPlain;
    uint32_t colorCount = 0;
};

void append(std::vector<uint8_t>* file, uint32_t value) {
    for (int shift = 0; shift < 32; shift += 8) {
        file->push_back(static_cast<uint8_t>(value >> shift));
    }
}

}  // namespace

Dib Dib::FromPacked(std::span<const uint8_t> bytes) {
    // The limit keeps both spans inside the bytes when the table is cut short.
    const size_t start = std::min(Header(bytes).sizeWithColors(), bytes.size());
    return {bytes.first(start), bytes.subspan(start)};
}

SkISize Dib::size() const {
    const Header header(info);
    return {header.width, header.height};
}

SkRect Dib::fromTop(const SkRect& part) const {
    const Header header(info);
    if (header.isTopDown) {
        return part;
    }
    const auto height = static_cast<float>(header.height);
    // With a height of 100, rows 10 to 30 from the bottom are rows 70 to 90 from the top.
    return {part.left, height - part.bottom, part.right, height - part.top};
}

SkBitmap Dib::decode() const {
    SkBitmap bitmap;
    const Header header(info);
    if (header.compression == kJpeg || header.compression == kPng) {
        SkImageDecoder::DecodeMemory(bits.data(), bits.size(), &bitmap, SkBitmap::kNo_Config,
                                     SkImageDecoder::kDecodePixels_Mode);
        return bitmap;
    }
    // A file on disk has one more header in front.
    constexpr size_t kFileHeaderSize = 14;
    std::vector<uint8_t> file{'B', 'M'};
    file.reserve(kFileHeaderSize + info.size() + bits.size());
    append(&file, 0);
    append(&file, 0);
    // The offset of the pixels in the file, 54 for a bare 40-byte header.
    append(&file, static_cast<uint32_t>(kFileHeaderSize + info.size()));
    file.insert(file.end(), info.begin(), info.end());
    file.insert(file.end(), bits.begin(), bits.end());
    return SkDecodeBmp(file, true, &bitmap) ? bitmap : SkBitmap();
}

SkBitmap Dib::decodeWithAlpha() const {
    const SkBitmap bitmap = decode();
    const Header header(info);
    if (header.bits != 32) {
        return bitmap;
    }
    RecordReader reader(bits);
    for (int row = 0; row < bitmap.height() && reader.left() > 0; ++row) {
        // Rows are stored from the bottom up unless the header says otherwise. Rows of 32-bit
        // pixels need no padding, so the reader runs straight on.
        const int y = header.isTopDown ? row : bitmap.height() - 1 - row;
        for (int x = 0; x < bitmap.width(); ++x) {
            const uint32_t pixel = reader.u32();
            // Swaps red and blue: 0x80102030 becomes 0x80302010.
            bitmap.setPixel(x, y,
                            (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF));
        }
    }
    return bitmap;
}
