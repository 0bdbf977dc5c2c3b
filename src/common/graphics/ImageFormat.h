#pragma once

#include <cstddef>

namespace qro_graphics {

// The kind of a picture, told from its first bytes; also what the image decoder answers.
class ImageFormat {
public:
    enum IFORMAT : int {
        NONE = 0,
        BMP = 1,
        GIF = 2,
        ICON = 3,
        JPEG = 4,
        PNG = 5,
        WIRELESS_BITMAP = 6,
        TIFF = 7,
        WMF = 100,
        EMF = 101
    };

    constexpr ImageFormat() = default;
    // Keeps the low 15 bits of the format.
    constexpr ImageFormat(bool success, short format)
        : success_(success), format_(static_cast<short>(format & 0x7FFF)) {}

    constexpr bool IsSuccess() const { return success_; }
    constexpr IFORMAT GetFormat() const { return static_cast<IFORMAT>(format_); }

    static IFORMAT GetSignature(const char* data, size_t size);

    static bool CheckBMPSignature(const char* data, size_t size);
    static bool CheckGIFSignature(const char* data, size_t size);
    static bool CheckJPEGSignature(const char* data, size_t size);
    static bool CheckPNGSignature(const char* data, size_t size);
    static bool CheckTIFFSignature(const char* data, size_t size);
    static bool CheckWmfSignature(const char* data, size_t size);
    static bool CheckEmfSignature(const char* data, size_t size);

private:
    bool success_ = false;
    short format_ = NONE;
};

}  // namespace qro_graphics
