#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/BitmapType.h"

namespace qro_graphics {

// A picture in memory, rows from top to bottom. Bitmaps are made by BitmapFactory.
class Bitmap : public qro_base::NonCopyable {
public:
    ~Bitmap() override;

    // Takes over the pixels of the other bitmap, which is left without any.
    virtual void SetBitmap(Bitmap* other);
    // The upper left 8 x 8 pixels of an image that serves as a pattern, as ARGB values; null on
    // failure. The caller deletes the array.
    virtual unsigned int* CreatePatternBitmapByGif() = 0;

    // Promises that the pixels stay as they are, so that what keeps drawings needs no copies.
    virtual void SetImmutable() {}
    // Tells that it shows a photograph, which files for others may hold with a little loss.
    virtual void SetPhotographic() {}

    // Whether it has pixels.
    bool IsValid() const { return valid_; }
    unsigned int GetWidth() const { return width_; }
    unsigned int GetHeight() const { return height_; }
    unsigned int GetRowBytes() const { return rowBytes_; }
    BitmapType::CONFIG GetConfig() const { return config_; }
    // 32-bit pixels have the bytes red, green, blue, alpha. Those of a photograph may be made only
    // now, and are null when that fails.
    virtual void* GetPixels() const { return pixels_; }

protected:
    Bitmap() = default;

    // Frees the pixel array if it is the bitmap's own.
    void ReleasePixels();
    // An owned array must come from new unsigned char[].
    void AttachPixels(void* pixels, bool owned, unsigned int width, unsigned int height,
                      unsigned int rowBytes, BitmapType::CONFIG config);
    // There are pixels, which the class of the bitmap itself will make.
    void PromisePixels() { valid_ = true; }

private:
    bool valid_ = false;
    bool ownsPixels_ = false;
    unsigned int rowBytes_ = 0;
    unsigned int width_ = 0;
    unsigned int height_ = 0;
    BitmapType::CONFIG config_ = BitmapType::NONE;
    void* pixels_ = nullptr;
};

}  // namespace qro_graphics
