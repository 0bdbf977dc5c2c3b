#pragma once

#include <cstddef>
#include <memory>

namespace qro_winmf {

/// Reads Windows metafiles, both WMF and EMF. So far it only knows how large they are; drawing them
/// always fails.
class Winmf {
public:
    enum Kind { UNKNOWN = 0, WMF = 1, EMF = 2 };

    struct Picture {
        /// Packed 32-bit pixels: red, green, blue and alpha, premultiplied.
        std::unique_ptr<unsigned char[]> pixels;
        bool success = false;
        Kind kind = UNKNOWN;
    };

    static Picture DecodeWinmfFromFile(const char* path, int width, int height);
    static Picture DecodeWinmfFromMemory(const char* data, size_t size, int width, int height);

    /// In pixels at 96 dpi; 0 when the picture doesn't tell.
    static void GetWinmfOrgSizeFromFile(const char* path, int& width, int& height);
    static void GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width, int& height);
};

}  // namespace qro_winmf
