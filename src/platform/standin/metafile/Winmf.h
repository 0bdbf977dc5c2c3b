#pragma once

#include <cstddef>
#include <memory>

namespace qro_winmf {

/// Draws Windows metafiles, both WMF and EMF.
class Winmf {
public:
    enum Kind { UNKNOWN = 0, WMF = 1, EMF = 2 };

    struct Picture {
        /// Packed 32-bit pixels: red, green, blue and alpha, premultiplied.
        std::unique_ptr<unsigned char[]> pixels;
        bool success = false;
        Kind kind = UNKNOWN;
    };

    /// The whole picture at a size in pixels, on a clear background.
    static Picture DecodeWinmfFromFile(const char* path, int width, int height);
    static Picture DecodeWinmfFromMemory(const char* data, size_t size, int width, int height);

    /// In pixels at 96 dpi; 0 when the picture doesn't tell.
    static void GetWinmfOrgSizeFromFile(const char* path, int& width, int& height);
    static void GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width, int& height);

    /// The files of fonts that come before those of the system, and their names.
    static void SetExFontsPaths(const char** paths, const char** names, int count);
};

}  // namespace qro_winmf
