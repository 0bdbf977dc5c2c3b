/*
 * Converts between encoded pictures and bitmaps, to bring pictures into a known kind, crop them or
 * shrink them. Cropping and shrinking decode the picture and end in redrawPicture, which draws the
 * wanted part into a new bitmap and encodes that. Steps that fail give null or no size, but
 * makeKnownKind then hands back the picture it was given. The shared decoder, encoder and
 * factories must be in place before these functions run.
 */
#include "drawing/model/PictureFiles.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "base/Saturate.h"
#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapEncoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapInfo.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasFactory.h"
#include "drawing/model/ImageFile.h"

namespace qro_drawing {

using qro_graphics::Bitmap;
using qro_graphics::BitmapDecoder;
using qro_graphics::BitmapFactory;
using qro_graphics::BitmapInfo;
using qro_graphics::BitmapType;
using qro_graphics::ImageFormat;

namespace {

bool isMetafile(const Image& picture) {
    return picture.GetKind() == ImageFormat::WMF || picture.GetKind() == ImageFormat::EMF;
}

// Metafiles have no pixels of their own; these are enough for a page.
std::unique_ptr<Bitmap> drawMetafile(const Image& picture) {
    constexpr float LONGER_SIDE = 2048;
    const std::optional<PixelSize> size = getPictureSize(picture);
    std::unique_ptr<Bitmap> bitmap(BitmapFactory::instance->Create(0, 0, BitmapType::NONE));
    if (!size || !bitmap)
        return nullptr;
    // Both sides are above 0 here, so the division holds. A metafile of 1000 by 500 gets the scale
    // 2.048 and becomes 2048 by 1024 pixels.
    const float scale = LONGER_SIDE / static_cast<float>(std::max(size->width, size->height));
    const auto toPixels = [&](int side) {
        // The decoder gets the sides as short. A very thin metafile would round down to 0 pixels,
        // so each side is at least 1.
        return std::max<short>(qro_base::SaturateCast<short>(static_cast<float>(side) * scale), 1);
    };
    const bool isDrawn =
        BitmapDecoder::instance
            ->DecodeWinMetaImageFromMemory(bitmap.get(), picture.GetData(), picture.GetSize(),
                                           toPixels(size->width), toPixels(size->height))
            .IsSuccess();
    // A decoder that reports success but leaves no pixels counts as failed.
    return isDrawn && bitmap->GetPixels() ? std::move(bitmap) : nullptr;
}

}  // namespace

std::optional<PixelSize> getPictureSize(const Image& picture) {
    // Starts at 0 by 0, so a decoder that fills in nothing ends as no size below.
    PixelSize size{0, 0};
    if (isMetafile(picture)) {
        BitmapDecoder::instance->GetWinmfOrgSizeFromMemory(picture.GetData(), picture.GetSize(),
                                                           size.width, size.height);
    } else {
        BitmapInfo info;
        if (BitmapDecoder::instance
                ->DecodeImageHeaderFromMemory(picture.GetData(), picture.GetSize(), &info)
                .IsSuccess())
            size = {static_cast<int>(info.width), static_cast<int>(info.height)};
    }
    return size.width > 0 && size.height > 0 ? std::optional(size) : std::nullopt;
}

// The picture must not be null. One that can't be decoded or encoded comes back with the kind
// NONE, so callers that need a known kind must look again.
std::unique_ptr<Image> makeKnownKind(std::unique_ptr<Image> picture) {
    if (picture->GetKind() != ImageFormat::NONE)
        return picture;
    const std::unique_ptr<Bitmap> bitmap = decodePicture(*picture);
    std::unique_ptr<Image> encoded = bitmap ? encodePicture(*bitmap) : nullptr;
    return encoded ? std::move(encoded) : std::move(picture);
}

std::unique_ptr<Image> takeForeignPicture(std::unique_ptr<Image> picture) {
    constexpr int64_t MOST_PIXELS = 64'000'000;
    // A known kind passes as it is, without a look at its size; null passes through too.
    if (!picture || picture->GetKind() != ImageFormat::NONE)
        return picture;
    const std::optional<PixelSize> size =
        BitmapDecoder::instance ? getPictureSize(*picture) : std::nullopt;
    // Judged by the header before decoding, as a small file can declare a huge picture. 8000 by
    // 8000 just passes. The product needs 64 bits: 50,000 by 50,000 would overflow an int.
    if (!size || int64_t{size->width} * size->height > MOST_PIXELS)
        return nullptr;
    picture = makeKnownKind(std::move(picture));
    return picture->GetKind() != ImageFormat::NONE ? std::move(picture) : nullptr;
}

std::unique_ptr<Image> readPictureFile(const std::string& path) {
    std::unique_ptr<Image> picture = readImageFile(path, ImageKind::ANY);
    // Here a known kind needs a readable size too, but no pixel limit applies, and a picture that
    // can't be converted is still returned.
    return picture && getPictureSize(*picture) ? makeKnownKind(std::move(picture)) : nullptr;
}

std::unique_ptr<Bitmap> decodePicture(const Image& picture) {
    // Metafiles are left to drawMetafile, so callers that use only this function get null for
    // them.
    if (isMetafile(picture))
        return nullptr;
    std::unique_ptr<Bitmap> bitmap(BitmapFactory::instance->Create(0, 0, BitmapType::NONE));
    const bool isDecoded =
        bitmap && BitmapDecoder::instance
                      ->DecodeImageFromMemory(bitmap.get(), picture.GetData(), picture.GetSize())
                      .IsSuccess();
    return isDecoded && bitmap->GetPixels() ? std::move(bitmap) : nullptr;
}

std::unique_ptr<Image> encodePicture(Bitmap& bitmap, ImageFormat::IFORMAT kind) {
    constexpr int QUALITY = 80;
    BitmapInfo file;
    if (!qro_graphics::BitmapEncoder::instance->EncodeImageFromMemory(&bitmap, kind, file, QUALITY))
        return nullptr;
    // The image adopts the encoder's array, which must therefore not be freed here.
    return std::make_unique<Image>(file.data, file.size, kind, nullptr);
}

std::unique_ptr<Image> redrawPicture(const Bitmap& picture, const PixelSize& size,
                                     const qro_graphics::Insets& crop, ImageFormat::IFORMAT kind) {
    const auto width = static_cast<float>(size.width);
    const auto height = static_cast<float>(size.height);
    const float visibleWidth = 1 - crop.left - crop.right;
    const float visibleHeight = 1 - crop.top - crop.bottom;
    // Written as a negation so that NaN from a bad crop is turned down as well.
    if (size.width <= 0 || size.height <= 0 || !(visibleWidth > 0) || !(visibleHeight > 0))
        return nullptr;
    const std::unique_ptr<Bitmap> copy(BitmapFactory::instance->Create(
        static_cast<unsigned int>(size.width), static_cast<unsigned int>(size.height),
        BitmapType::ARGB_8888));
    if (!copy)
        return nullptr;
    {
        // The block ends the attribute guard and the canvas before the bitmap is encoded.
        const std::unique_ptr<qro_renderer::Canvas> canvas(
            qro_renderer::CanvasFactory::instance->CreateCanvas(copy.get()));
        if (!canvas)
            return nullptr;
        qro_renderer::CanvasAttributeGuard attribute(*canvas);
        attribute.Get().SetFilterLevel(1);
        attribute.Apply();
        // Draws the whole picture so large that the cropped parts fall outside the bitmap. With a
        // width of 100 and 0.25 cut on the left and right, half is visible: the picture starts at
        // -50 and is 200 wide. A negative crop moves it inwards and leaves a margin.
        canvas->DrawBitmapRect(
            &picture, nullptr,
            {-crop.left / visibleWidth * width, -crop.top / visibleHeight * height,
             width / visibleWidth, height / visibleHeight});
    }
    return encodePicture(*copy, kind);
}

std::unique_ptr<Image> cropPicture(const Bitmap& picture, const qro_graphics::Insets& crop,
                                   ImageFormat::IFORMAT kind) {
    constexpr float MOST_PIXELS = 16'000'000;
    const auto width = static_cast<float>(picture.GetWidth());
    const auto height = static_cast<float>(picture.GetHeight());
    // Rounded to whole pixels, so that the cut falls between pixels: 0.25 of 101 pixels is 25.25
    // and becomes 25. The fractions for redrawPicture are then taken from these.
    const qro_graphics::Insets pixels{std::round(crop.top * height), std::round(crop.left * width),
                                      std::round(crop.bottom * height),
                                      std::round(crop.right * width)};
    const float newWidth = width - pixels.left - pixels.right;
    const float newHeight = height - pixels.top - pixels.bottom;
    // Margins may be many times as large as the picture.
    const bool hasMargin = std::min({crop.top, crop.left, crop.bottom, crop.right}) < 0;
    // Both sides are divided by the root, which keeps their ratio: 8000 by 8000 is four times the
    // limit, so each side is halved to 4000. Without margins the result can't outgrow the picture.
    const float tooLarge =
        hasMargin ? std::max(std::sqrt(newWidth * newHeight / MOST_PIXELS), 1.0f) : 1;
    // JPEG has no transparency for the margins, so only a JPEG without them stays one.
    return redrawPicture(
        picture,
        {qro_base::SaturateToInt(newWidth / tooLarge),
         qro_base::SaturateToInt(newHeight / tooLarge)},
        {pixels.top / height, pixels.left / width, pixels.bottom / height, pixels.right / width},
        kind == ImageFormat::JPEG && !hasMargin ? ImageFormat::JPEG : ImageFormat::PNG);
}

std::unique_ptr<Image> cropPicture(const Image& picture, const qro_graphics::Insets& crop) {
    const std::unique_ptr<Bitmap> bitmap =
        isMetafile(picture) ? drawMetafile(picture) : decodePicture(picture);
    return bitmap ? cropPicture(*bitmap, crop, picture.GetKind()) : nullptr;
}

std::unique_ptr<Image> CreateSizeLimitedImage(const Image& picture, int pixelLimit) {
    const std::optional<PixelSize> size = getPictureSize(picture);
    const double pixels = size ? static_cast<double>(size->width) * size->height : 0;
    // With a positive limit, null means small enough or without a readable size, as well as failed
    // later on. A picture exactly at the limit is still redrawn.
    if (pixels < pixelLimit)
        return nullptr;
    const std::unique_ptr<Bitmap> bitmap = decodePicture(picture);
    // The root, because the scale applies to both sides: 4000 by 3000 with a limit of 3,000,000
    // gives 0.5, so 2000 by 1500.
    const double scale = std::sqrt(pixelLimit / pixels);
    return bitmap ? redrawPicture(*bitmap,
                                  {std::max(static_cast<int>(size->width * scale), 1),
                                   std::max(static_cast<int>(size->height * scale), 1)},
                                  {})
                  : nullptr;
}

}  // namespace qro_drawing
