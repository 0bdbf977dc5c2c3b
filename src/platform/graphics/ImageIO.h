#pragma once

#include <cstddef>
#include <memory>
#include <string>

#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapType.h"
#include "common/graphics/ImageFormat.h"

namespace qro_graphics {
class Bitmap;
struct BitmapInfo;
}  // namespace qro_graphics

namespace qro_ni {

// Reads and writes pictures. The bitmaps are SkiaBitmaps; one that can't be decoded stays as it
// was.
struct ImageIO {
    using Bitmap = qro_graphics::Bitmap;
    using BitmapInfo = qro_graphics::BitmapInfo;
    using ImageFormat = qro_graphics::ImageFormat;
    using MODE = qro_graphics::BitmapDecoder::MODE;

    static ImageFormat DecodeImageHeaderFromFile(const char* path, BitmapInfo* info, MODE mode);
    static ImageFormat DecodeImageHeaderFromMemory(const char* data, size_t size, BitmapInfo* info,
                                                   MODE mode);
    static ImageFormat DecodeImageFromFile(const char* path, Bitmap* bitmap, MODE mode);
    // The bitmap may go on using data that comes with its owner.
    static ImageFormat DecodeImageFromMemory(const char* data, size_t size, Bitmap* bitmap,
                                             MODE mode,
                                             std::shared_ptr<const void> owner = nullptr);

    // Render a WMF or EMF picture at a size in pixels, whatever the mode.
    static ImageFormat DecodeWinMetaImageFromFile(const char* path, short width, short height,
                                                  Bitmap* bitmap, MODE mode);
    static ImageFormat DecodeWinMetaImageFromMemory(const char* data, size_t size, short width,
                                                    short height, Bitmap* bitmap, MODE mode);
    static void GetWinmfOrgSizeFromFile(const char* path, int& width, int& height, MODE mode);
    static void GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width, int& height,
                                          MODE mode);

    // JPEG and PNG only. The encoded bytes in `info` are the caller's.
    static bool EncodeImageFromMemory(Bitmap* bitmap, ImageFormat::IFORMAT format, BitmapInfo& info,
                                      int quality);
    static bool SaveImageFile(const std::string& path, Bitmap* bitmap, ImageFormat::IFORMAT format);

    // The upper left 8 x 8 pixels as ARGB values, an array that the caller deletes; null on
    // failure.
    static unsigned int* CreatePatternBitmapByGif(Bitmap* bitmap);
    // The same as a new bitmap; the caller's.
    static Bitmap* CreatePatternBitmapByGif(Bitmap* bitmap,
                                            qro_graphics::BitmapType::CONFIG config);

    static void ChangeToARGB8888Bitmap(Bitmap* bitmap);
};

}  // namespace qro_ni
