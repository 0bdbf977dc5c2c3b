/*
 * Recognises a metafile by its first 48 bytes, tells its size in pixels and draws it into a new
 * buffer with the player for its kind. The public functions differ only in where the bytes come
 * from, and meet in readSize or draw. The two are independent: draw takes the size its caller
 * wants and doesn't look at the one in the header.
 */
#include "platform/standin/metafile/Winmf.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <new>
#include <span>
#include <string_view>

#include "platform/standin/metafile/EmfPlayer.h"
#include "platform/standin/metafile/FontFinder.h"
#include "platform/standin/metafile/WmfPlayer.h"
#include "platform/standin/skia/SkStream.h"

namespace qro_winmf {

namespace {

constexpr double kDotsPerInch = 96;
constexpr size_t kHeaderSize = 48;

/// The start of a metafile, zeros after its end.
struct Header {
    unsigned char bytes[kHeaderSize] = {};

    // Offsets go up to the four bytes at 40, so reads stay within the 48. memcpy is used because a
    // field needn't be aligned for its type.
    template <typename Number>
    Number read(size_t offset) const {
        Number number;
        std::memcpy(&number, bytes + offset, sizeof number);
        return number;
    }
    bool has(size_t offset, std::string_view text) const {
        return std::memcmp(bytes + offset, text.data(), text.size()) == 0;
    }
    Winmf::Kind kind() const {
        if (has(40, " EMF")) {
            return Winmf::EMF;
        }
        // A header without the key starts with a type of at most 2 and its own length, 9 words. An
        // empty file reads as zeros, fails the second test and is UNKNOWN.
        const bool isPlain = read<uint16_t>(0) <= 2 && read<uint16_t>(2) == 9;
        return has(0, "\xD7\xCD\xC6\x9A") || isPlain ? Winmf::WMF : Winmf::UNKNOWN;
    }
};

Header readHeader(std::span<const uint8_t> file) {
    Header header;
    std::copy_n(file.begin(), std::min(file.size(), kHeaderSize), header.bytes);
    return header;
}

// The order of the two edges doesn't matter. From 0 to 5080 at 2540 units per inch gives 192
// pixels; a result too large for an int gives 0.
int toPixels(double from, double to, double unitsPerInch) {
    const double pixels = std::abs(to - from) * kDotsPerInch / unitsPerInch;
    return pixels < INT32_MAX ? static_cast<int>(std::lround(pixels)) : 0;
}

void readSize(const Header& header, int& width, int& height) {
    width = 0;
    height = 0;
    if (header.kind() == Winmf::EMF) {
        // The frame, in hundredths of a millimetre.
        width = toPixels(header.read<int32_t>(24), header.read<int32_t>(32), 2540);
        height = toPixels(header.read<int32_t>(28), header.read<int32_t>(36), 2540);
    } else if (const auto unitsPerInch = header.read<uint16_t>(14);
               header.has(0, "\xD7\xCD\xC6\x9A") && unitsPerInch > 0) {
        // Only the header with the key has a box and its units per inch; other WMFs keep the zeros
        // set above. The check for 0 units keeps the division valid.
        width = toPixels(header.read<int16_t>(6), header.read<int16_t>(10), unitsPerInch);
        height = toPixels(header.read<int16_t>(8), header.read<int16_t>(12), unitsPerInch);
    }
}

Winmf::Picture draw(std::span<const uint8_t> file, int width, int height) {
    // At four bytes a pixel this is 1 GiB; 16384 by 16384 just fits. The sides are tested for
    // being positive first, since a negative one would turn huge as size_t.
    constexpr size_t kMostPixels = size_t{1} << 28;
    const Winmf::Kind kind = readHeader(file).kind();
    Winmf::Picture picture{nullptr, false, kind};
    if (kind == Winmf::UNKNOWN || width <= 0 || height <= 0 ||
        static_cast<size_t>(width) * static_cast<size_t>(height) > kMostPixels) {
        return picture;
    }
    const size_t size = static_cast<size_t>(width) * static_cast<size_t>(height) * 4;
    // The empty parentheses fill the buffer with zeros, which makes the clear background. If
    // memory runs out, the picture goes back without pixels and without success, but with its
    // kind.
    picture.pixels.reset(new (std::nothrow) unsigned char[size]());
    if (!picture.pixels) {
        return picture;
    }
    SkBitmap target;
    target.setConfig(SkBitmap::kARGB_8888_Config, width, height);
    // The player draws straight into the buffer that `picture` owns, so it must outlive `target`.
    target.setPixels(picture.pixels.get());
    picture.success = kind == Winmf::EMF ? PlayEmf(file, target) : PlayWmf(file, target);
    return picture;
}

// Null data counts as empty, whatever size comes with it.
std::span<const uint8_t> bytesOf(const char* data, size_t size) {
    return {reinterpret_cast<const uint8_t*>(data), data ? size : 0};
}

}  // namespace

Winmf::Picture Winmf::DecodeWinmfFromFile(const char* path, int width, int height) {
    return draw(SkReadFile(path), width, height);
}

Winmf::Picture Winmf::DecodeWinmfFromMemory(const char* data, size_t size, int width, int height) {
    return draw(bytesOf(data, size), width, height);
}

void Winmf::GetWinmfOrgSizeFromFile(const char* path, int& width, int& height) {
    // The header is a copy, so the file's bytes aren't needed once it has been read.
    readSize(readHeader(SkReadFile(path)), width, height);
}

void Winmf::GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width, int& height) {
    readSize(readHeader(bytesOf(data, size)), width, height);
}

void Winmf::SetExFontsPaths(const char** paths, const char** names, int count) {
    FontFinder::SetExtraFonts(paths, names, count);
}

}  // namespace qro_winmf
