/*
 * Tells picture formats apart by comparing leading bytes with known marks. Each check first makes
 * sure that enough bytes are there, then compares at fixed offsets, and the combined lookup
 * returns the first format that matches. Icons and wireless bitmaps have no check, so the lookup
 * doesn't report them.
 */
#include "common/graphics/ImageFormat.h"

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <string_view>

namespace qro_graphics {

namespace {

using namespace std::string_view_literals;

// Does no length check: the caller must know that offset plus mark lies inside the data.
bool HasBytes(const char* data, size_t offset, std::string_view bytes) {
    return std::equal(bytes.begin(), bytes.end(), data + offset);
}

unsigned int ReadBigEndian16(const char* data) {
    // Plain char may be signed, and without the casts a byte such as 0xD7 would count as negative.
    return static_cast<uint8_t>(data[0]) * 256u + static_cast<uint8_t>(data[1]);
}

bool IsOneOf(unsigned int value, std::initializer_list<unsigned int> values) {
    return std::find(values.begin(), values.end(), value) != values.end();
}

}  // namespace

bool ImageFormat::CheckBMPSignature(const char* data, size_t size) {
    return size >= 2 && HasBytes(data, 0, "BM");
}

bool ImageFormat::CheckGIFSignature(const char* data, size_t size) {
    return size >= 3 && HasBytes(data, 0, "GIF");
}

bool ImageFormat::CheckJPEGSignature(const char* data, size_t size) {
    return size >= 3 && HasBytes(data, 0, "\xFF\xD8\xFF");
}

bool ImageFormat::CheckPNGSignature(const char* data, size_t size) {
    return size >= 4 && HasBytes(data, 0, "\x89PNG");
}

bool ImageFormat::CheckTIFFSignature(const char* data, size_t size) {
    return size >= 3 && HasBytes(data, 0, "II*");
}

bool ImageFormat::CheckWmfSignature(const char* data, size_t size) {
    if (size < 21)
        return false;
    if (HasBytes(data, 0, "\xD7\xCD\xC6\x9A"))
        return true;
    // A plain metafile begins with its type and, after the header size, its version. Both occur in
    // either byte order.
    const unsigned int type = ReadBigEndian16(data);
    // A file starting 01 00 09 00 00 03 gives type 0x0100 and version 0x0003, which match.
    const unsigned int version = ReadBigEndian16(data + 4);
    return IsOneOf(version, {0x0001, 0x0003, 0x0100, 0x0300}) &&
           IsOneOf(type, {0x0001, 0x0002, 0x0100, 0x0200});
}

// The mark sits inside the header, at bytes 40 to 43, and is taken in either byte order.
bool ImageFormat::CheckEmfSignature(const char* data, size_t size) {
    return size >= 49 && (HasBytes(data, 40, " EMF") || HasBytes(data, 40, "FME "));
}

ImageFormat::IFORMAT ImageFormat::GetSignature(const char* data, size_t size) {
    if (CheckBMPSignature(data, size))
        return BMP;
    if (CheckGIFSignature(data, size))
        return GIF;
    if (CheckJPEGSignature(data, size))
        return JPEG;
    if (CheckPNGSignature(data, size))
        return PNG;
    if (CheckWmfSignature(data, size))
        return WMF;
    if (CheckEmfSignature(data, size))
        return EMF;
    // Just the little-endian mark is known; big-endian TIFF data ends up as NONE.
    if (CheckTIFFSignature(data, size))
        return TIFF;
    return NONE;
}

}  // namespace qro_graphics
