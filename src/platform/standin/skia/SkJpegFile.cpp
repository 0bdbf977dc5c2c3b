/*
 * Strips a JPEG file down to the segments that are needed to show it. SegmentReader walks from
 * marker to marker, always at the front of rest_: take keeps bytes and skip drops them. Up to the
 * first scan they are copied into the head; from there on they are kept as spans over the
 * original, so the owner has to keep it alive. Reading ends at the end marker, which leaves out
 * whatever follows, and a file without one gives nothing.
 */
#include "platform/standin/skia/SkJpegFile.h"

#include <algorithm>
#include <cstring>
#include <string_view>
#include <utility>

namespace {

using namespace std::string_view_literals;

enum Marker : uint8_t {
    kBaselineFrame = 0xC0,
    kProgressiveFrame = 0xC2,
    kHuffmanTables = 0xC4,
    kFirstRestart = 0xD0,
    kLastRestart = 0xD7,
    kBegin = 0xD8,
    kEnd = 0xD9,
    kScan = 0xDA,
    kQuantizationTables = 0xDB,
    kRestartInterval = 0xDD,
    kFirstApplication = 0xE0,
    kColorProfile = 0xE2,
    kInks = 0xEE,
    kLastApplication = 0xEF,
    kComment = 0xFE,
};

constexpr size_t kSegmentHead = 4;  // the marker and the length

/// Finds the segments that draw the picture. Those before the pixels are copied; the pixels, nearly
/// all of the file, stay where they are.
class SegmentReader {
public:
    explicit SegmentReader(std::span<const uint8_t> file) : rest_(file) {}

    bool read() {
        if (rest_.size() < 2 || rest_[0] != 0xFF || rest_[1] != kBegin) {
            return false;
        }
        take(2);
        while (rest_.size() >= 2 && rest_[0] == 0xFF) {
            if (rest_[1] == 0xFF) {
                // Any number of 0xFF bytes may stand before a marker as filling; they are dropped
                // one at a time.
                rest_ = rest_.subspan(1);
            } else if (rest_[1] == kEnd) {
                take(2);
                return scans_ > 0;
            } else if (!readSegment()) {
                return false;
            }
        }
        return false;
    }

    SkJpegFile picture;

private:
    bool readSegment() {
        // Each scan goes over the whole picture, however little the file has to say in it.
        constexpr int kMostScans = 100;
        // The length counts its own two bytes but not the marker. For FF DB 00 43 that is 2 + 0 *
        // 256 + 67 = 69 bytes. Lengths of 0 and 1 are refused, as is a segment that runs past the
        // end.
        const size_t size = rest_.size() < kSegmentHead ? 0 : size_t{2} + rest_[2] * 256 + rest_[3];
        if (size < kSegmentHead || size > rest_.size()) {
            return false;
        }
        const uint8_t marker = rest_[1];
        switch (marker) {
            case kHuffmanTables:
            case kQuantizationTables:
            case kRestartInterval:
                take(size);
                return true;
            case kScan:
                // A scan needs a frame before it. The count goes up before the first take, which
                // is what sends the scan's own header to the spans instead of the head.
                if (picture.width == 0 || ++scans_ > kMostScans) {
                    return false;
                }
                take(size);
                take(measureScan());
                return true;
            case kComment:
                skip(size);
                return true;
            default:
                break;
        }
        // Baseline, extended and progressive frames with Huffman coding. Lossless and arithmetic
        // ones have higher numbers and are refused below.
        if (marker >= kBaselineFrame && marker <= kProgressiveFrame) {
            return readFrame(size);
        }
        if (marker < kFirstApplication || marker > kLastApplication) {
            return false;
        }
        if (scans_ > 0) {
            skip(size);  // too late to tell anything
        } else {
            readApplicationData(size);
        }
        return true;
    }

    bool readFrame(size_t size) {
        constexpr size_t kSmallest = 10;
        // The smallest size covers the bytes read below, up to rest_[9]. Only 8 bits a sample are
        // accepted, and a width that is already set means a second frame.
        if (size < kSmallest || rest_[4] != 8 || picture.width > 0) {
            return false;
        }
        picture.height = rest_[5] * 256 + rest_[6];
        picture.width = rest_[7] * 256 + rest_[8];
        picture.colorCount = rest_[9];
        take(size);
        // The format lets a height of 0 be filled in later; such files are refused.
        return picture.width > 0 && picture.height > 0;
    }

    /// Only what tells the colours.
    void readApplicationData(size_t size) {
        const std::string_view data(reinterpret_cast<const char*>(rest_.data()) + kSegmentHead,
                                    size - kSegmentHead);
        // The suffix sv keeps the zero at the end of a name in the comparison, so "JFIF" must be
        // followed by a zero byte.
        const auto isA = [&](std::string_view name, size_t shortest) {
            return data.starts_with(name) && data.size() >= shortest;
        };
        constexpr size_t kFormatSize = 14;
        constexpr size_t kInksSize = 12;
        if (rest_[1] == kFirstApplication && isA("JFIF\0"sv, kFormatSize)) {
            takeStart(kFormatSize);
            // The size of the preview that follows.
            std::fill_n(picture.head.end() - 2, 2, uint8_t{0});
        } else if (rest_[1] == kInks && isA("Adobe"sv, kInksSize)) {
            takeStart(kInksSize);
        } else if (rest_[1] == kColorProfile && isA("ICC_PROFILE\0"sv, 0)) {
            // A profile is kept whole. take has already moved on, so the skip below would drop the
            // next segment as well.
            take(size);
            return;
        }
        skip(size);
    }

    void takeStart(size_t dataSize) {
        // Copies the start of a segment but doesn't move on; the caller then skips the whole
        // segment. It writes straight to the head and so is only for the time before the first
        // scan.
        const auto head = rest_.first(kSegmentHead + dataSize);
        picture.head.insert(picture.head.end(), head.begin(), head.end());
        uint8_t* length = &picture.head[picture.head.size() - head.size() + 2];
        // The shortened segment needs a new length: 14 bytes of data give 0 and 16. With the upper
        // byte fixed at 0, dataSize may be 253 at most.
        length[0] = 0;
        length[1] = static_cast<uint8_t>(dataSize + 2);
    }

    /// Up to the next marker that isn't part of it.
    size_t measureScan() const {
        const uint8_t* const begin = rest_.data();
        const uint8_t* const end = begin + rest_.size();
        const uint8_t* at = begin;
        // Much quicker than comparing one byte after the other.
        while ((at = static_cast<const uint8_t*>(
                    std::memchr(at, 0xFF, static_cast<size_t>(end - at)))) &&
               at + 1 != end) {
            const uint8_t next = at[1];
            // Within the pixels, FF 00 stands for a plain 0xFF, and D0 to D7 are restarts. After
            // FF FF the search moves by one byte only, because the second may begin the real
            // marker.
            if (next != 0 && next != 0xFF && (next < kFirstRestart || next > kLastRestart)) {
                return static_cast<size_t>(at - begin);
            }
            at += next == 0xFF ? 1 : 2;
        }
        // No marker is left, so the scan takes all the rest and read then fails for want of an end
        // marker.
        return rest_.size();
    }

    void take(size_t size) {
        const std::span<const uint8_t> part = rest_.first(size);
        auto& scans = picture.scans;
        if (scans_ == 0) {
            picture.head.insert(picture.head.end(), part.begin(), part.end());
        } else if (!scans.empty() && scans.back().data() + scans.back().size() == part.data()) {
            scans.back() = {scans.back().data(), scans.back().size() + size};
        } else {
            scans.push_back(part);
        }
        skip(size);
    }
    void skip(size_t size) { rest_ = rest_.subspan(size); }

    std::span<const uint8_t> rest_;
    int scans_ = 0;
};

}  // namespace

std::optional<SkJpegFile> SkJpegFile::Read(std::span<const uint8_t> file,
                                           std::shared_ptr<const void> owner) {
    SegmentReader reader(file);
    if (!reader.read()) {
        return std::nullopt;
    }
    reader.picture.original = file;
    reader.picture.owner = std::move(owner);
    // The spans point into the original and not into the reader, so they stay valid after the
    // move.
    return std::move(reader.picture);
}

size_t SkJpegFile::size() const {
    size_t size = head.size();
    for (const std::span<const uint8_t> scan : scans) {
        size += scan.size();
    }
    return size;
}
