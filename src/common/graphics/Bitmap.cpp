/*
 * Manages the pixel array of a bitmap, which it either owns and frees or merely points to.
 * AttachPixels and SetBitmap let go of the previous array first.
 */
#include "common/graphics/Bitmap.h"

#include <utility>

namespace qro_graphics {

Bitmap::~Bitmap() {
    ReleasePixels();
}

void Bitmap::ReleasePixels() {
    if (ownsPixels_)
        delete[] static_cast<unsigned char*>(pixels_);
    valid_ = false;
    ownsPixels_ = false;
    pixels_ = nullptr;
}

void Bitmap::AttachPixels(void* pixels, bool owned, unsigned int width, unsigned int height,
                          unsigned int rowBytes, BitmapType::CONFIG config) {
    // Attaching the current array again must not free it.
    if (pixels != pixels_)
        ReleasePixels();
    valid_ = pixels != nullptr;
    ownsPixels_ = owned;
    rowBytes_ = rowBytes;
    width_ = width;
    height_ = height;
    config_ = config;
    pixels_ = pixels;
}

void Bitmap::SetBitmap(Bitmap* other) {
    if (!other || other == this)
        return;
    // The other bitmap gives up ownership first, so that its ReleasePixels below doesn't free the
    // array.
    const bool owned = std::exchange(other->ownsPixels_, false);
    AttachPixels(other->pixels_, owned, other->width_, other->height_, other->rowBytes_,
                 other->config_);
    // Copied because pixels can be promised while the pointer is still null.
    valid_ = other->valid_;
    other->ReleasePixels();
}

}  // namespace qro_graphics
