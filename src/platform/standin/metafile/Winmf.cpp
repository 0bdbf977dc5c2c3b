#include "platform/standin/metafile/Winmf.h"

#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string_view>

namespace qro_winmf {

namespace {

constexpr double kDotsPerInch = 96;
constexpr size_t kHeaderSize = 48;

/// The start of a metafile, zeros after its end.
struct Header {
    unsigned char bytes[kHeaderSize] = {};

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
        const bool isPlain = read<uint16_t>(0) <= 2 && read<uint16_t>(2) == 9;
        return has(0, "\xD7\xCD\xC6\x9A") || isPlain ? Winmf::WMF : Winmf::UNKNOWN;
    }
};

Header readHeader(const char* data, size_t size) {
    Header header;
    if (data) {
        std::memcpy(header.bytes, data, size < kHeaderSize ? size : kHeaderSize);
    }
    return header;
}

Header readHeader(const char* path) {
    Header header;
    if (FILE* file = path ? std::fopen(path, "rbe") : nullptr) {
        const size_t size = std::fread(header.bytes, 1, kHeaderSize, file);
        std::fclose(file);
        std::memset(header.bytes + size, 0, kHeaderSize - size);
    }
    return header;
}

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
        width = toPixels(header.read<int16_t>(6), header.read<int16_t>(10), unitsPerInch);
        height = toPixels(header.read<int16_t>(8), header.read<int16_t>(12), unitsPerInch);
    }
}

}  // namespace

Winmf::Picture Winmf::DecodeWinmfFromFile(const char* path, int, int) {
    return {nullptr, false, readHeader(path).kind()};
}

Winmf::Picture Winmf::DecodeWinmfFromMemory(const char* data, size_t size, int, int) {
    return {nullptr, false, readHeader(data, size).kind()};
}

void Winmf::GetWinmfOrgSizeFromFile(const char* path, int& width, int& height) {
    readSize(readHeader(path), width, height);
}

void Winmf::GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width, int& height) {
    readSize(readHeader(data, size), width, height);
}

}  // namespace qro_winmf
