#pragma once

#include <memory>

#include "common/graphics/Bitmap.h"
#include "platform/standin/skia/SkBitmap.h"

namespace qro_ni {

// A picture that can be drawn and drawn on.
class SkiaBitmap : public qro_graphics::Bitmap {
public:
    // Cleared pixels; the bitmap is invalid when they can't be had.
    SkiaBitmap(unsigned int width, unsigned int height, qro_graphics::BitmapType::CONFIG config);
    // The pixels stay the caller's. Rows are at least as long as what they hold.
    SkiaBitmap(void* pixels, unsigned int width, unsigned int height,
               qro_graphics::BitmapType::CONFIG config, unsigned int rowBytes);
    // Adopts the bitmap; null makes an invalid one. The flag has no effect.
    SkiaBitmap(SkBitmap* bitmap, bool flag);
    ~SkiaBitmap() override;

    // Null when the bitmap has none.
    SkBitmap* GetSkBitmap() const { return bitmap_.get(); }

    // Adopts the bitmap in place of the present one.
    void SetBitmap(SkBitmap* bitmap);
    // The other bitmap is a SkiaBitmap too.
    void SetBitmap(Bitmap* other) override;
    // Adopts packed 32-bit pixels, made by new unsigned char[].
    void SetOwnedPixels(unsigned char* pixels, int width, int height);

    unsigned int* CreatePatternBitmapByGif() override;
    void SetImmutable() override;
    void SetPhotographic() override;
    void* GetPixels() const override;

private:
    void SetBitmapInfo(const SkBitmap* bitmap, bool ownsPixels);

    std::unique_ptr<SkBitmap> bitmap_;
};

}  // namespace qro_ni
