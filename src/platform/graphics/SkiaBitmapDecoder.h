/*
 * Declares the bitmap decoder that stands behind the BitmapDecoder interface and leaves its work
 * to ImageIO. It has no fields of its own and inherits the base's constructors, so whatever a
 * decoder is set up with lives in the base.
 */
#pragma once

#include "common/graphics/BitmapDecoder.h"

namespace qro_ni {

class SkiaBitmapDecoder : public qro_graphics::BitmapDecoder {
public:
    using BitmapDecoder::BitmapDecoder;

    // The header calls take no bitmap, so what they find can go only into the info and the
    // returned format.
    qro_graphics::ImageFormat DecodeImageHeaderFromFile(const char* path,
                                                        qro_graphics::BitmapInfo* info) override;
    qro_graphics::ImageFormat DecodeImageHeaderFromMemory(const char* data, size_t size,
                                                          qro_graphics::BitmapInfo* info) override;
    qro_graphics::ImageFormat DecodeImageFromFile(qro_graphics::Bitmap* bitmap,
                                                  const char* path) override;
    // A default argument follows the static type of the call: this null applies to calls made
    // through SkiaBitmapDecoder, not to those through the base.
    qro_graphics::ImageFormat DecodeImageFromMemory(
        qro_graphics::Bitmap* bitmap, const char* data, size_t size,
        std::shared_ptr<const void> owner = nullptr) override;
    qro_graphics::ImageFormat DecodeWinMetaImageFromFile(qro_graphics::Bitmap* bitmap,
                                                         const char* path, short width,
                                                         short height) override;
    qro_graphics::ImageFormat DecodeWinMetaImageFromMemory(qro_graphics::Bitmap* bitmap,
                                                           const char* data, size_t size,
                                                           short width, short height) override;
    void GetWinmfOrgSizeFromFile(const char* path, int& width, int& height) override;
    void GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width, int& height) override;
    void ChangeDecodeImageToARGBImage(qro_graphics::Bitmap* bitmap) override;
};

}  // namespace qro_ni
