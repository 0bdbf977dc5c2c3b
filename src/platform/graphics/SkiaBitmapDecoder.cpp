/*
 * Passes decoding requests on to the static functions of ImageIO and hands back the ImageFormat
 * that they report. The calls keep no state here; what they add is the mode from GetMode(), which
 * comes from the base class. Argument order differs between the two sides: the bitmap comes first
 * here, but follows the path, data or wanted size in ImageIO.
 */
#include "platform/graphics/SkiaBitmapDecoder.h"

#include <utility>

#include "platform/graphics/ImageIO.h"

namespace qro_ni {

using qro_graphics::Bitmap;
using qro_graphics::BitmapInfo;
using qro_graphics::ImageFormat;

ImageFormat SkiaBitmapDecoder::DecodeImageHeaderFromFile(const char* path, BitmapInfo* info) {
    return ImageIO::DecodeImageHeaderFromFile(path, info, GetMode());
}

ImageFormat SkiaBitmapDecoder::DecodeImageHeaderFromMemory(const char* data, size_t size,
                                                           BitmapInfo* info) {
    return ImageIO::DecodeImageHeaderFromMemory(data, size, info, GetMode());
}

ImageFormat SkiaBitmapDecoder::DecodeImageFromFile(Bitmap* bitmap, const char* path) {
    return ImageIO::DecodeImageFromFile(path, bitmap, GetMode());
}

// The owner is moved on, not copied, so this call keeps no reference of its own to what the owner
// holds.
ImageFormat SkiaBitmapDecoder::DecodeImageFromMemory(Bitmap* bitmap, const char* data, size_t size,
                                                     std::shared_ptr<const void> owner) {
    return ImageIO::DecodeImageFromMemory(data, size, bitmap, GetMode(), std::move(owner));
}

ImageFormat SkiaBitmapDecoder::DecodeWinMetaImageFromFile(Bitmap* bitmap, const char* path,
                                                          short width, short height) {
    return ImageIO::DecodeWinMetaImageFromFile(path, width, height, bitmap, GetMode());
}

ImageFormat SkiaBitmapDecoder::DecodeWinMetaImageFromMemory(Bitmap* bitmap, const char* data,
                                                            size_t size, short width,
                                                            short height) {
    return ImageIO::DecodeWinMetaImageFromMemory(data, size, width, height, bitmap, GetMode());
}

// Nothing is returned here, so a caller learns the result from width and height alone.
void SkiaBitmapDecoder::GetWinmfOrgSizeFromFile(const char* path, int& width, int& height) {
    ImageIO::GetWinmfOrgSizeFromFile(path, width, height, GetMode());
}

void SkiaBitmapDecoder::GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width,
                                                  int& height) {
    ImageIO::GetWinmfOrgSizeFromMemory(data, size, width, height, GetMode());
}

// The one call that doesn't pass the mode on. It works on the bitmap that it is given and reports
// no result.
void SkiaBitmapDecoder::ChangeDecodeImageToARGBImage(Bitmap* bitmap) {
    ImageIO::ChangeToARGB8888Bitmap(bitmap);
}

}  // namespace qro_ni
