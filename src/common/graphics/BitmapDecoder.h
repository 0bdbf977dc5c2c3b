#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/ImageFormat.h"

#include <cstddef>
#include <memory>

namespace qro_graphics {

class Bitmap;
struct BitmapInfo;

// Reads pictures. The platform installs it at start-up. The answers tell the format that was found
// and whether decoding succeeded.
class BitmapDecoder : public qro_base::NonCopyable {
public:
    enum MODE : int { BOUNDS = 0, PIXELS = 1 };

    static BitmapDecoder* instance;

    explicit BitmapDecoder(MODE mode) : mode_(mode) {}

    MODE GetMode() const { return mode_; }

    // Fill the size and the configuration only.
    virtual ImageFormat DecodeImageHeaderFromFile(const char* path, BitmapInfo* info) = 0;
    virtual ImageFormat DecodeImageHeaderFromMemory(const char* data, size_t size,
                                                    BitmapInfo* info) = 0;
    virtual ImageFormat DecodeImageFromFile(Bitmap* bitmap, const char* path) = 0;
    // A bitmap may go on using data that comes with its owner; it copies what it needs of others.
    virtual ImageFormat DecodeImageFromMemory(Bitmap* bitmap, const char* data, size_t size,
                                              std::shared_ptr<const void> owner = nullptr) = 0;

    // Render a WMF or EMF picture at a size in pixels.
    virtual ImageFormat DecodeWinMetaImageFromFile(Bitmap* bitmap, const char* path, short width,
                                                   short height) = 0;
    virtual ImageFormat DecodeWinMetaImageFromMemory(Bitmap* bitmap, const char* data, size_t size,
                                                     short width, short height) = 0;
    // The metafile's own size in pixels.
    virtual void GetWinmfOrgSizeFromFile(const char* path, int& width, int& height) = 0;
    virtual void GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width,
                                           int& height) = 0;

    virtual void ChangeDecodeImageToARGBImage(Bitmap* bitmap) = 0;

private:
    MODE mode_;
};

}  // namespace qro_graphics
