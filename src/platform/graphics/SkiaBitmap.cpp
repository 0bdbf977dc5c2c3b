/*
 * Wraps an SkBitmap, which it owns, and keeps the base class informed of its pixels, size and
 * format. Each way of filling the object ends by storing the SkBitmap and describing it to the
 * base class, and the two must stay in step. An object without an SkBitmap is valid: it has no
 * pixels, and its setters for flags do nothing.
 */
#include "platform/graphics/SkiaBitmap.h"

#include <utility>

#include "platform/graphics/ImageIO.h"

namespace qro_ni {

using qro_graphics::BitmapType;

namespace {

SkBitmap::Config ConvertConfig(BitmapType::CONFIG config) {
    // The number is passed on as it is, so both enumerations must agree from ALPHA_1 to ARGB_8888.
    // SetBitmapInfo relies on the same when it casts back.
    const bool known = config >= BitmapType::ALPHA_1 && config <= BitmapType::ARGB_8888;
    return static_cast<SkBitmap::Config>(known ? config : BitmapType::NONE);
}

// A side that doesn't fit becomes negative, which the drawing library refuses.
std::unique_ptr<SkBitmap> CreateBitmap(unsigned int width, unsigned int height,
                                       BitmapType::CONFIG config, unsigned int rowBytes = 0) {
    auto bitmap = std::make_unique<SkBitmap>();
    // Row bytes of 0 let Skia work them out from the width: 100 pixels of ARGB_8888 take 400.
    bitmap->setConfig(ConvertConfig(config), static_cast<int>(width), static_cast<int>(height),
                      static_cast<int>(rowBytes));
    return bitmap;
}

}  // namespace

SkiaBitmap::SkiaBitmap(unsigned int width, unsigned int height, BitmapType::CONFIG config) {
    std::unique_ptr<SkBitmap> bitmap = CreateBitmap(width, height, config);
    // If the allocation fails, the object stays empty and GetPixels returns null.
    if (bitmap->allocPixels())
        SetBitmap(bitmap.release());
}

SkiaBitmap::SkiaBitmap(void* pixels, unsigned int width, unsigned int height,
                       BitmapType::CONFIG config, unsigned int rowBytes) {
    std::unique_ptr<SkBitmap> bitmap = CreateBitmap(width, height, config, rowBytes);
    // The pixels are only borrowed, so the caller must keep them for as long as the bitmap uses
    // them.
    bitmap->setPixels(pixels);
    SetBitmap(bitmap.release());
}

// Takes ownership of the SkBitmap; the flag is ignored.
SkiaBitmap::SkiaBitmap(SkBitmap* bitmap, bool) {
    SetBitmap(bitmap);
}

SkiaBitmap::~SkiaBitmap() = default;

void SkiaBitmap::SetBitmap(SkBitmap* bitmap) {
    // Resetting the pointer to the object it already holds would delete that object.
    if (bitmap == bitmap_.get())
        return;
    SetBitmapInfo(bitmap, false);
    bitmap_.reset(bitmap);
}

void SkiaBitmap::SetBitmap(Bitmap* other) {
    if (!other || other == this)
        return;
    Bitmap::SetBitmap(other);
    // The other bitmap gives up its SkBitmap and is left without one. It must be a SkiaBitmap.
    bitmap_ = std::move(static_cast<SkiaBitmap*>(other)->bitmap_);
}

void SkiaBitmap::SetOwnedPixels(unsigned char* pixels, int width, int height) {
    auto bitmap = std::make_unique<SkBitmap>();
    // The rows must follow each other without gaps, four bytes to a pixel.
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, width, height);
    bitmap->setPixels(pixels);
    // An SkBitmap doesn't free pixels set by pointer, so the base class is told that they are
    // owned.
    SetBitmapInfo(bitmap.get(), true);
    bitmap_ = std::move(bitmap);
}

void SkiaBitmap::SetBitmapInfo(const SkBitmap* bitmap, bool ownsPixels) {
    if (!bitmap) {
        AttachPixels(nullptr, false, 0, 0, 0, BitmapType::NONE);
        return;
    }
    // Those of a photograph aren't asked for before somebody needs them.
    void* const pixels = bitmap->photograph() ? nullptr : bitmap->getPixels();
    AttachPixels(pixels, ownsPixels, static_cast<unsigned int>(bitmap->width()),
                 static_cast<unsigned int>(bitmap->height()),
                 static_cast<unsigned int>(bitmap->rowBytes()),
                 static_cast<BitmapType::CONFIG>(bitmap->config()));
    // Asks the SkBitmap and not the pointer above, which is null for a photograph even though it
    // has pixels.
    if (!bitmap->isNull())
        PromisePixels();
}

void* SkiaBitmap::GetPixels() const {
    // Goes to the SkBitmap each time, so it also serves photographs, whose pixels the base class
    // wasn't given.
    return bitmap_ ? bitmap_->getPixels() : nullptr;
}

void SkiaBitmap::SetPhotographic() {
    if (bitmap_)
        bitmap_->setPhotographic();
}

void SkiaBitmap::SetImmutable() {
    if (bitmap_)
        bitmap_->setImmutable();
}

unsigned int* SkiaBitmap::CreatePatternBitmapByGif() {
    return ImageIO::CreatePatternBitmapByGif(this);
}

}  // namespace qro_ni
