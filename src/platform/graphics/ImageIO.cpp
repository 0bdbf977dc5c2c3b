/*
 * Decodes, renders, encodes and converts pictures by passing them between the engine's bitmaps and
 * the Skia and metafile code. Decoding works on a fresh SkBitmap, which the caller's bitmap takes
 * over only on success. Encoding and saving read the SkBitmap inside the given one. The pattern
 * and conversion methods share Redraw, which paints a picture into a new bitmap of the wanted size
 * and config.
 */
#include "platform/graphics/ImageIO.h"

#include <memory>
#include <utility>

#include "common/graphics/BitmapInfo.h"
#include "platform/graphics/SkiaBitmap.h"
#include "platform/standin/metafile/Winmf.h"
#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkImageDecoder.h"
#include "platform/standin/skia/SkImageEncoder.h"
#include "platform/standin/skia/SkStream.h"

namespace qro_ni {

using qro_graphics::Bitmap;
using qro_graphics::BitmapInfo;
using qro_graphics::BitmapType;
using qro_graphics::ImageFormat;
using qro_winmf::Winmf;

namespace {

constexpr int PATTERN_SIDE = 8;

// The cast is unchecked, so the bitmap has to be a SkiaBitmap. Null passes through, and callers
// need to test only the result.
SkBitmap* SkBitmapOf(const Bitmap* bitmap) {
    return bitmap ? static_cast<const SkiaBitmap*>(bitmap)->GetSkBitmap() : nullptr;
}

// The format goes over by its number, so the values of both enums have to agree. It is passed on
// after a failure too.
ImageFormat MakeFormat(bool success, SkImageDecoder::Format format) {
    return {success, static_cast<short>(format)};
}

// Whatever isn't BOUNDS decodes the pixels.
SkImageDecoder::Mode ConvertMode(ImageIO::MODE mode) {
    return mode == qro_graphics::BitmapDecoder::BOUNDS ? SkImageDecoder::kDecodeBounds_Mode
                                                       : SkImageDecoder::kDecodePixels_Mode;
}

void StoreHeader(const SkBitmap& bitmap, BitmapInfo* info) {
    info->width = static_cast<unsigned int>(bitmap.width());
    info->height = static_cast<unsigned int>(bitmap.height());
    info->config = static_cast<BitmapType::CONFIG>(bitmap.config());
}

ImageFormat StoreMetafile(Winmf::Picture picture, int width, int height, Bitmap* bitmap) {
    // Indexed by the kind of the picture: 0 is none, 1 WMF, 2 EMF. The kind is reported even when
    // rendering failed.
    constexpr short FORMATS[] = {ImageFormat::NONE, ImageFormat::WMF, ImageFormat::EMF};
    // Only a success hands the pixels over to the bitmap; otherwise they stay with the picture and
    // the bitmap is left alone.
    if (picture.success)
        static_cast<SkiaBitmap*>(bitmap)->SetOwnedPixels(picture.pixels.release(), width, height);
    return {picture.success, FORMATS[picture.kind]};
}

bool IsEncodable(ImageFormat::IFORMAT format) {
    return format == ImageFormat::JPEG || format == ImageFormat::PNG;
}

// A new bitmap with the picture in its upper left corner; null when memory is short.
std::unique_ptr<SkBitmap> Redraw(const SkBitmap& picture, int width, int height,
                                 SkBitmap::Config config) {
    auto copy = std::make_unique<SkBitmap>();
    // The config and the size have to be set first, since they decide how much allocPixels
    // reserves.
    copy->setConfig(config, width, height);
    if (!copy->allocPixels())
        return nullptr;
    // Nothing is scaled. Of a 20 x 20 picture an 8 x 8 copy keeps the corner; a 4 x 4 picture
    // leaves the rest of the copy unpainted.
    SkCanvas(*copy).drawBitmap(picture, 0, 0);
    return copy;
}

}  // namespace

// A header tells the size, so the pixels are never decoded for it.
ImageFormat ImageIO::DecodeImageHeaderFromFile(const char* path, BitmapInfo* info, MODE) {
    SkBitmap header;
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    const bool success = SkImageDecoder::DecodeFile(path, &header, SkBitmap::kNo_Config,
                                                    SkImageDecoder::kDecodeBounds_Mode, &format);
    // After a failure the info keeps what it held.
    if (success)
        StoreHeader(header, info);
    return MakeFormat(success, format);
}

ImageFormat ImageIO::DecodeImageHeaderFromMemory(const char* data, size_t size, BitmapInfo* info,
                                                 MODE) {
    SkBitmap header;
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    const bool success = SkImageDecoder::DecodeMemory(data, size, &header, SkBitmap::kNo_Config,
                                                      SkImageDecoder::kDecodeBounds_Mode, &format);
    if (success)
        StoreHeader(header, info);
    return MakeFormat(success, format);
}

ImageFormat ImageIO::DecodeImageFromFile(const char* path, Bitmap* bitmap, MODE mode) {
    // The decoding below names no config of its own, so the one for the device is set before it.
    SkImageDecoder::SetDeviceConfig(SkBitmap::kARGB_8888_Config);
    auto decoded = std::make_unique<SkBitmap>();
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    const bool success = SkImageDecoder::DecodeFile(path, decoded.get(), SkBitmap::kNo_Config,
                                                    ConvertMode(mode), &format);
    // This holds for BOUNDS as well: the bitmap then gives up its pixels for a bitmap that was
    // decoded for its size alone.
    if (success)
        static_cast<SkiaBitmap*>(bitmap)->SetBitmap(decoded.release());
    return MakeFormat(success, format);
}

ImageFormat ImageIO::DecodeImageFromMemory(const char* data, size_t size, Bitmap* bitmap, MODE mode,
                                           std::shared_ptr<const void> owner) {
    // As for a file, but the owner of the data goes along to the decoder. A caller that passes
    // none has to see to the life of the data itself.
    SkImageDecoder::SetDeviceConfig(SkBitmap::kARGB_8888_Config);
    auto decoded = std::make_unique<SkBitmap>();
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    const bool success =
        SkImageDecoder::DecodeMemory(data, size, decoded.get(), SkBitmap::kNo_Config,
                                     ConvertMode(mode), &format, std::move(owner));
    if (success)
        static_cast<SkiaBitmap*>(bitmap)->SetBitmap(decoded.release());
    return MakeFormat(success, format);
}

ImageFormat ImageIO::DecodeWinMetaImageFromFile(const char* path, short width, short height,
                                                Bitmap* bitmap, MODE) {
    // The renderer and the bitmap must get the same width and height, because the bitmap takes
    // over a bare block of pixels that doesn't tell its own size.
    return StoreMetafile(Winmf::DecodeWinmfFromFile(path, width, height), width, height, bitmap);
}

ImageFormat ImageIO::DecodeWinMetaImageFromMemory(const char* data, size_t size, short width,
                                                  short height, Bitmap* bitmap, MODE) {
    return StoreMetafile(Winmf::DecodeWinmfFromMemory(data, size, width, height), width, height,
                         bitmap);
}

void ImageIO::GetWinmfOrgSizeFromFile(const char* path, int& width, int& height, MODE) {
    Winmf::GetWinmfOrgSizeFromFile(path, width, height);
}

void ImageIO::GetWinmfOrgSizeFromMemory(const char* data, size_t size, int& width, int& height,
                                        MODE) {
    Winmf::GetWinmfOrgSizeFromMemory(data, size, width, height);
}

bool ImageIO::EncodeImageFromMemory(Bitmap* bitmap, ImageFormat::IFORMAT format, BitmapInfo& info,
                                    int quality) {
    const SkBitmap* picture = SkBitmapOf(bitmap);
    SkDynamicMemoryWStream stream;
    // The picture and the format are checked before anything is encoded, and a failure leaves the
    // info untouched.
    if (!picture || !IsEncodable(format) ||
        !SkImageEncoder::EncodeStream(&stream, *picture, static_cast<SkImageEncoder::Type>(format),
                                      quality))
        return false;
    // The info describes a run of bytes here, not a picture: the size is the byte count and the
    // height is 1. The array comes from new[], so the caller frees it with delete[].
    info.size = stream.getSize();
    info.height = 1;
    info.data = new char[stream.getSize()];
    stream.copyTo(info.data);
    return true;
}

bool ImageIO::SaveImageFile(const std::string& path, Bitmap* bitmap, ImageFormat::IFORMAT format) {
    // Matters for JPEG, which loses detail at lower values; PNG is lossless.
    constexpr int BEST_QUALITY = 100;
    const SkBitmap* picture = SkBitmapOf(bitmap);
    if (!picture || !IsEncodable(format))
        return false;
    const std::unique_ptr<SkImageEncoder> encoder(
        SkImageEncoder::Create(static_cast<SkImageEncoder::Type>(format)));
    // Create may give no encoder, which counts as a failure like one in writing.
    return encoder && encoder->encodeFile(path.c_str(), *picture, BEST_QUALITY);
}

unsigned int* ImageIO::CreatePatternBitmapByGif(Bitmap* bitmap) {
    const SkBitmap* picture = SkBitmapOf(bitmap);
    // A missing picture and a lack of memory both end as a null tile, so one test covers them.
    const std::unique_ptr<SkBitmap> tile =
        picture ? Redraw(*picture, PATTERN_SIDE, PATTERN_SIDE, SkBitmap::kARGB_8888_Config)
                : nullptr;
    if (!tile)
        return nullptr;
    constexpr int COUNT = PATTERN_SIDE * PATTERN_SIDE;
    const auto* pixels = static_cast<const unsigned char*>(tile->getPixels());
    auto* values = new unsigned int[COUNT];
    // The bytes lie in the order red, green, blue, alpha: 0x10, 0x20, 0x30, 0xFF become
    // 0xFF102030. Alpha is cast before the shift because 255 << 24 doesn't fit into an int. The 64
    // pixels are read as one run of 256 bytes.
    for (int i = 0; i < COUNT; ++i, pixels += 4)
        values[i] = static_cast<unsigned int>(pixels[3]) << 24 | pixels[0] << 16 | pixels[1] << 8 |
                    pixels[2];
    return values;
}

Bitmap* ImageIO::CreatePatternBitmapByGif(Bitmap* bitmap, BitmapType::CONFIG config) {
    const SkBitmap* picture = SkBitmapOf(bitmap);
    std::unique_ptr<SkBitmap> tile = picture ? Redraw(*picture, PATTERN_SIDE, PATTERN_SIDE,
                                                      static_cast<SkBitmap::Config>(config))
                                             : nullptr;
    // The tile is released to the new SkiaBitmap, which the caller has to delete.
    return tile ? new SkiaBitmap(tile.release(), false) : nullptr;
}

void ImageIO::ChangeToARGB8888Bitmap(Bitmap* bitmap) {
    const SkBitmap* picture = SkBitmapOf(bitmap);
    // A bitmap that has this config already is not copied again.
    if (!picture || bitmap->GetConfig() == BitmapType::ARGB_8888)
        return;
    std::unique_ptr<SkBitmap> converted =
        Redraw(*picture, picture->width(), picture->height(), SkBitmap::kARGB_8888_Config);
    // The old pixels are given up only now, after Redraw has read them. When memory is short, the
    // bitmap keeps its former config and the caller isn't told.
    if (converted)
        static_cast<SkiaBitmap*>(bitmap)->SetBitmap(converted.release());
}

}  // namespace qro_ni
