/*
 * Holds a picture whose pixels are allocated here, lent by a caller or decoded from a JPEG file on
 * first use. setConfig fixes the shape and drops the pixels, so it comes before allocPixels,
 * setPixels or setPhotograph. Reading goes through readPixels; writing goes through getPixels,
 * which also notes that a photograph may no longer match its file. Copies share the pixels and
 * that note, and hashing and copying use the file instead of the pixels until the note is made.
 */
#include "platform/standin/skia/SkBitmap.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <mutex>
#include <span>
#include <string_view>
#include <utility>

#include "platform/standin/skia/SkImageCodecs.h"
#include "platform/standin/skia/SkJpegFile.h"

namespace {

// The renderer behind the canvas takes no longer sides.
constexpr int kLongestSide = 32767;
constexpr size_t kMostBytes = size_t{1} << 30;

// Maps the full range onto 0 to 255, rounding down: the 5-bit value 16 becomes 16 * 255 / 31 =
// 131, and 31 becomes 255.
constexpr uint32_t widen(uint32_t value, int bits) {
    return value * 255 / ((1u << bits) - 1);
}

// Adding 127 rounds to the nearest step, which undoes widen: 131 gives (131 * 31 + 127) / 255 =
// 16.
constexpr uint32_t narrow(uint32_t value, int bits) {
    return (value * ((1u << bits) - 1) + 127) / 255;
}

// Red sits in the lowest byte and alpha in the highest, so opaque red is 0xFF0000FF.
constexpr SkPMColor pack(uint32_t red, uint32_t green, uint32_t blue, uint32_t alpha) {
    return alpha << 24 | blue << 16 | green << 8 | red;
}

size_t hashBytes(const void* bytes, size_t size) {
    return std::hash<std::string_view>()({static_cast<const char*>(bytes), size});
}

size_t hashFile(const SkJpegFile& file) {
    size_t hash = hashBytes(file.head.data(), file.head.size());
    for (const std::span<const uint8_t> scan : file.scans) {
        // Multiplying first makes the order of the scans count.
        hash = hash * 31 + hashBytes(scan.data(), scan.size());
    }
    return hash;
}

}  // namespace

/// Shared by all copies of a bitmap.
struct SkBitmap::Photograph {
    explicit Photograph(SkJpegFile jpeg) : file(std::move(jpeg)), hash(hashFile(file)) {}

    void* pixels() {
        // Copies in several threads may ask at once: one decodes while the others wait. A failed
        // decode isn't tried again and leaves the pointer null.
        std::call_once(made, [this] {
            if (!SkDecodeJpeg(file.original, true, &decoded)) {
                decoded.reset();
            }
        });
        return decoded.pixels_;
    }

    const SkJpegFile file;
    const size_t hash;
    /// Whoever has got the pixels may change them at any time.
    std::atomic<bool> isHandedOut = false;

private:
    std::once_flag made;
    SkBitmap decoded;
};

int SkBitmap::BytesPerPixel(Config config) {
    switch (config) {
        case kA8_Config:
        case kIndex8_Config:
            return 1;
        case kRGB_565_Config:
        case kARGB_4444_Config:
            return 2;
        case kARGB_8888_Config:
            return 4;
        // kA1_Config ends here too, as its pixels are smaller than a byte; setConfig and getPixel
        // work out its bytes themselves.
        default:
            return 0;
    }
}

void SkBitmap::setConfig(Config config, int width, int height, int rowBytes) {
    reset();
    if (width < 0 || height < 0) {
        return;
    }
    config_ = config;
    width_ = width;
    height_ = height;
    // 64 bits keep a huge width from overflowing before the check below. A 1-bit row is rounded up
    // to whole bytes: 10 pixels take (10 + 7) / 8 = 2.
    const int64_t packed =
        config == kA1_Config ? (int64_t{width} + 7) / 8 : int64_t{width} * BytesPerPixel(config);
    if (packed > INT32_MAX) {
        reset();
        return;
    }
    rowBytes_ = rowBytes > packed ? rowBytes : static_cast<int>(packed);
}

bool SkBitmap::allocPixels() {
    const size_t size = getSize();
    // Refused before anything is released, so the bitmap keeps the pixels it had.
    if (empty() || rowBytes_ == 0 || width_ > kLongestSide || height_ > kLongestSide ||
        size > kMostBytes) {
        return false;
    }
    pixelHash_.reset();
    photograph_.reset();
    photographic_ = false;
    owned_ = std::shared_ptr<void>(std::calloc(size, 1), std::free);
    pixels_ = owned_.get();
    return pixels_ != nullptr;
}

void SkBitmap::setPixels(void* pixels) {
    pixelHash_.reset();
    owned_.reset();
    photograph_.reset();
    photographic_ = false;
    pixels_ = pixels;
}

void* SkBitmap::getPixels() const {
    // The mark is seen by all copies and isn't taken back: from then on photograph() gives null
    // and the pixels count instead of the file. Immutable bitmaps skip it, as their pixels are
    // promised not to change.
    if (photograph_ && !isImmutable()) {
        photograph_->isHandedOut = true;
    }
    return const_cast<void*>(readPixels());
}

const void* SkBitmap::readPixels() const {
    // address() applies this bitmap's own row bytes to the decoded pixels, so the configuration
    // and size set here must match what the decoder makes.
    return photograph_ ? photograph_->pixels() : pixels_;
}

const void* SkBitmap::pixelId() const {
    return photograph_ ? photograph_.get() : pixels_;
}

void SkBitmap::setPhotograph(SkJpegFile file) {
    // Drops the old pixels and hash but keeps the shape. It also clears photographic_, which
    // therefore has to be set afterwards.
    setPixels(nullptr);
    photograph_ = std::make_shared<Photograph>(std::move(file));
    photographic_ = true;
}

const SkJpegFile* SkBitmap::photograph() const {
    return photograph_ && !photograph_->isHandedOut ? &photograph_->file : nullptr;
}

void SkBitmap::setImmutable() {
    // A caller's pixels can change unnoticed, so no hash is kept for them. The stored hash doubles
    // as the mark of immutability.
    if ((owned_ || photograph_) && !pixelHash_) {
        pixelHash_ = hashPixels();
    }
}

size_t SkBitmap::hashPixels() const {
    if (pixelHash_) {
        return *pixelHash_;
    }
    if (photograph()) {
        return photograph_->hash;
    }
    const void* pixels = readPixels();
    return hashBytes(pixels, pixels ? getSize() : 0);
}

bool SkBitmap::hasSamePixels(const SkBitmap& other) const {
    if (config_ != other.config_ || width_ != other.width_ || height_ != other.height_) {
        return false;
    }
    // Shared pixels need neither decoding nor comparing. Two bitmaps of one shape that both lack
    // pixels match here as well, by their null ids.
    if (pixelId() == other.pixelId()) {
        return true;
    }
    if (!readPixels() || !other.readPixels()) {
        return false;
    }
    const auto rowSize = static_cast<size_t>(std::min(rowBytes_, other.rowBytes_));
    for (int y = 0; y < height_; ++y) {
        if (std::memcmp(address(0, y), other.address(0, y), rowSize) != 0) {
            return false;
        }
    }
    return true;
}

uint8_t* SkBitmap::address(int x, int y) const {
    auto* first = static_cast<uint8_t*>(const_cast<void*>(readPixels()));
    return first + static_cast<ptrdiff_t>(y) * rowBytes_ +
           static_cast<ptrdiff_t>(x) * bytesPerPixel();
}

SkPMColor SkBitmap::getPixel(int x, int y) const {
    if (!readPixels()) {
        return 0;
    }
    const uint8_t* at = address(x, y);
    uint16_t word = 0;
    switch (config_) {
        case kA1_Config:
            // The leftmost pixel is the top bit: x = 10 reads byte 1 and shifts by 7 - 2 = 5.
            // address() has added nothing for x, as bytesPerPixel() is 0 here.
            return (at[x / 8] >> (7 - x % 8) & 1) != 0 ? 0xFF000000 : 0;
        case kA8_Config:
            return pack(0, 0, 0, *at);
        case kIndex8_Config:
            // There are no colour tables here; the index stands for a grey.
            return pack(*at, *at, *at, 255);
        case kRGB_565_Config:
            std::memcpy(&word, at, sizeof word);
            return pack(widen(word >> 11, 5), widen(word >> 5 & 63, 6), widen(word & 31, 5), 255);
        case kARGB_4444_Config:
            std::memcpy(&word, at, sizeof word);
            return pack(widen(word >> 12, 4), widen(word >> 8 & 15, 4), widen(word >> 4 & 15, 4),
                        widen(word & 15, 4));
        case kARGB_8888_Config: {
            SkPMColor color;
            std::memcpy(&color, at, sizeof color);
            return color;
        }
        default:
            return 0;
    }
}

void SkBitmap::setPixel(int x, int y, SkPMColor color) const {
    // Asks getPixels, not readPixels, so that a photograph stops counting as its file before it is
    // changed.
    if (!getPixels()) {
        return;
    }
    uint8_t* at = address(x, y);
    const uint32_t red = color & 0xFF;
    const uint32_t green = color >> 8 & 0xFF;
    const uint32_t blue = color >> 16 & 0xFF;
    const uint32_t alpha = color >> 24;
    uint32_t word = 0;
    switch (config_) {
        case kA8_Config:
            *at = static_cast<uint8_t>(alpha);
            return;
        case kRGB_565_Config:
            word = narrow(red, 5) << 11 | narrow(green, 6) << 5 | narrow(blue, 5);
            break;
        case kARGB_4444_Config:
            word = narrow(red, 4) << 12 | narrow(green, 4) << 8 | narrow(blue, 4) << 4 |
                   narrow(alpha, 4);
            break;
        case kARGB_8888_Config:
            std::memcpy(at, &color, sizeof color);
            return;
        default:
            return;
    }
    const auto half = static_cast<uint16_t>(word);
    std::memcpy(at, &half, sizeof half);
}

SkBitmap SkBitmap::copy() const {
    SkBitmap copy;
    copy.setConfig(config_, width_, height_);
    // An unchanged photograph is copied as its file, without decoding. setConfig has to come
    // first, since it would drop the photograph.
    if (const SkJpegFile* file = photograph()) {
        copy.setPhotograph(*file);
        return copy;
    }
    if (!readPixels() || !copy.allocPixels()) {
        return {};
    }
    for (int y = 0; y < height_; ++y) {
        // The copy's rows are tightly packed and so never longer than the source's.
        std::memcpy(copy.address(0, y), address(0, y), static_cast<size_t>(copy.rowBytes_));
    }
    copy.photographic_ = photographic_;
    return copy;
}

SkBitmap SkBitmap::copyTo8888() const {
    if (config_ == kARGB_8888_Config) {
        return copy();
    }
    SkBitmap copy;
    copy.setConfig(kARGB_8888_Config, width_, height_);
    if (!readPixels() || !copy.allocPixels()) {
        return {};
    }
    for (int y = 0; y < height_; ++y) {
        for (int x = 0; x < width_; ++x) {
            // getPixel widens to 32 bits and setPixel stores that value as it is, so nothing is
            // rounded twice.
            copy.setPixel(x, y, getPixel(x, y));
        }
    }
    return copy;
}
