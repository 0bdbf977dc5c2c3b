/*
 * Decodes the picture files of a document, recolours them and limits their size. The Prepare
 * methods read all they need from the format and the surface at once and return a closure that
 * does the slow work later. PrepareLoad's closure looks into the shared store of decoded pictures
 * first and adds what it makes; PrepareReduced's closure bypasses the store and hands its caller a
 * bitmap of its own. Both go through the static helpers Decode, Resize, ReSizeForCache and Apply,
 * so the closures don't need the loader itself.
 */
#include "drawing/ctrl/render/PictureLoader.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Saturate.h"
#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapInfo.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasFactory.h"
#include "drawing/ctrl/render/DecodedPictures.h"
#include "drawing/ctrl/render/DrawingCacheManager.h"
#include "drawing/ctrl/render/ImageEffect.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageFormat.h"
#include "drawing/model/ImageManager.h"

namespace qro_drawing_ctrl {

using qro_drawing::Image;
using qro_drawing::ImageFormat;
using qro_graphics::Bitmap;
using qro_graphics::BitmapDecoder;

namespace {

// Null means no recolouring, for kinds without a case here as well as for a duotone that hasn't
// exactly two colours.
std::unique_ptr<qro_renderer::ImageEffect> CreateEffect(const ImageFormat& format,
                                                        const ShapeSurface& surface,
                                                        const qro_common::Color* placeholder) {
    using namespace qro_renderer;
    switch (format.GetEffectKind()) {
        case ImageFormat::BI_LEVEL:
            return std::make_unique<BiLevelEffect>(format.GetBiLevelThreshold());
        case ImageFormat::GRAYSCALE:
            return std::make_unique<GrayscaleEffect>(false);
        case ImageFormat::LUMINANCE:
            return std::make_unique<LuminanceEffect>(format.GetLuminanceBrightness(),
                                                     format.GetLuminanceContrast());
        case ImageFormat::DUOTONE: {
            const std::vector<qro_common::Color>& colors = format.GetDuotoneColors();
            if (colors.size() != 2)
                return nullptr;
            // Colours are resolved now, because the decoding that uses the effect must not go back
            // to the document.
            return std::make_unique<DuotoneEffect>(surface.Resolve(colors[0], placeholder),
                                                   surface.Resolve(colors[1], placeholder));
        }
        default:
            return nullptr;
    }
}

}  // namespace

const Image* PictureLoader::FindImage(const ImageFormat& format) const {
    return surface_.container.GetImageManager().GetImage(format.GetImageIndex());
}

// Goes by the bytes of the file, not by a name or a declared type.
bool PictureLoader::IsMetafile(const Image& image) {
    return qro_graphics::ImageFormat::CheckWmfSignature(image.GetData(), image.GetSize()) ||
           qro_graphics::ImageFormat::CheckEmfSignature(image.GetData(), image.GetSize());
}

bool PictureLoader::IsPhotograph(const Image& image) {
    return qro_graphics::ImageFormat::CheckJPEGSignature(image.GetData(), image.GetSize());
}

PictureLoader::Decoding<PictureLoader::Picture> PictureLoader::PrepareLoad(
    const ImageFormat& format, const qro_common::Color* placeholder, float width, float height,
    bool keepsPhotographs) const {
    const Image* image = FindImage(format);
    if (!image)
        return [] { return Picture(); };
    const Effects effects = CreateEffects(format, placeholder);
    const bool isMetafile = IsMetafile(*image);
    const bool isRecoloured = !effects.empty();
    const bool isPhotograph = keepsPhotographs && qro_graphics::ImageFormat::CheckJPEGSignature(
                                                      image->GetData(), image->GetSize());
    // A photograph that stays as it is skips every resizing. One that is recoloured has to be made
    // anew, and then the wanted size counts.
    const bool isWhole = isPhotograph && !isRecoloured;
    const bool hasSize = isMetafile || (isPhotograph && isRecoloured);
    // Holds just what changes the result, so that equal pictures share an entry. Without effects
    // the format and the placeholder are left out, and two formats of one image meet; the size is
    // 0 where decoding ignores it, and all zoom levels meet.
    const DecodedPictures::Key key{
        image,
        isRecoloured ? &format : nullptr,
        isRecoloured && placeholder ? surface_.Resolve(*placeholder, nullptr) : 0,
        hasSize ? qro_base::SaturateToInt(width) : 0,
        hasSize ? qro_base::SaturateToInt(height) : 0,
        isWhole};
    // Without a cache manager each call decodes anew. The closure keeps this bare pointer, so the
    // store must still exist when it runs.
    DecodedPictures* const known = surface_.context.cacheManager
                                       ? &surface_.context.cacheManager->GetDecodedPictures()
                                       : nullptr;
    // Copies what it captures, the effects included; the format is present only as an address in
    // the key.
    return [=]() -> Picture {
        if (known) {
            if (const Picture found = known->Find(key); found.bitmap)
                return found;
        }
        // Decode looks at the size for metafiles only.
        constexpr float ANY_SIZE = INFINITY;
        BitmapPointer bitmap =
            isMetafile ? Decode(*image, width, height) : Decode(*image, ANY_SIZE, ANY_SIZE);
        // A photograph that is left alone needs no pixels here, as nothing below reads them.
        // Everything else is redrawn or recoloured from them.
        if (!bitmap || (!isWhole && !bitmap->GetPixels()))
            return {};
        // Taken before any shrinking: a file 4000 pixels wide that ends up 1000 wide gets a scale
        // of 0.25. For a metafile it is the width it was decoded at.
        const unsigned int ownWidth = bitmap->GetWidth();
        if (hasSize && !isMetafile)
            bitmap = Resize(std::move(bitmap), width, height);
        else if (!isWhole)
            bitmap = ReSizeForCache(std::move(bitmap));
        Apply(effects, *bitmap);
        // Set after the resizing, which may have put a new bitmap in place of the decoded one.
        if (isPhotograph)
            bitmap->SetPhotographic();
        Picture picture;
        picture.scale = static_cast<float>(bitmap->GetWidth()) / static_cast<float>(ownWidth);
        // From here on others may share the bitmap, so this has to follow Apply, which writes into
        // the pixels.
        bitmap->SetImmutable();
        picture.bitmap = std::move(bitmap);
        return known ? known->Add(key, picture) : picture;
    };
}

PictureLoader::Decoding<PictureLoader::BitmapPointer> PictureLoader::PrepareReduced(
    const ImageFormat& format, const qro_common::Color* placeholder, float width,
    float height) const {
    const Image* image = FindImage(format);
    if (!image)
        return [] { return BitmapPointer(); };
    return [image, width, height, effects = CreateEffects(format, placeholder)]() -> BitmapPointer {
        BitmapPointer bitmap = Decode(*image, width, height);
        if (!bitmap || !bitmap->GetPixels())
            return nullptr;
        // A metafile was already decoded at the wanted size.
        if (!IsMetafile(*image))
            bitmap = Resize(std::move(bitmap), width, height);
        Apply(effects, *bitmap);
        // Measured after Apply, since turning the picture into ARGB can lengthen its rows.
        return ReSizeForCache(std::move(bitmap));
    };
}

PictureLoader::BitmapPointer PictureLoader::Decode(const Image& image, float width, float height) {
    BitmapPointer bitmap(
        qro_graphics::BitmapFactory::instance->Create(0, 0, qro_graphics::BitmapType::NONE));
    if (!bitmap)
        return nullptr;
    qro_graphics::ImageFormat result;
    if (IsMetafile(image)) {
        // First the longer side is brought within the limit, which also lets both sides fit into a
        // short, then the area. 65534 by 1000 becomes 32767 by 500. 16384 by 5120 has four times
        // the allowed area, so both sides are halved to 8192 by 2560. Sides below one pixel become
        // 1.
        const float tooLong = std::max({width / MAX_BITMAP_SIDE, height / MAX_BITMAP_SIDE, 1.0f});
        width = std::max(std::trunc(width / tooLong), 1.0f);
        height = std::max(std::trunc(height / tooLong), 1.0f);
        const float tooLarge = std::max(std::sqrt(width * height / MAX_BITMAP_SIZE), 1.0f);
        result = BitmapDecoder::instance->DecodeWinMetaImageFromMemory(
            bitmap.get(), image.GetData(), image.GetSize(),
            qro_base::SaturateCast<short>(width / tooLarge),
            qro_base::SaturateCast<short>(height / tooLarge));
    } else {
        result = BitmapDecoder::instance->DecodeImageFromMemory(bitmap.get(), image.GetData(),
                                                                image.GetSize(), image.ShareData());
    }
    // A decoder that reports success may still leave an unusable bitmap, so both are checked.
    return result.IsSuccess() && bitmap->IsValid() ? std::move(bitmap) : nullptr;
}

PictureLoader::BitmapPointer PictureLoader::Resize(BitmapPointer picture, float width,
                                                   float height) {
    const auto ownWidth = static_cast<float>(picture->GetWidth());
    const auto ownHeight = static_cast<float>(picture->GetHeight());
    // Compares areas, not sides: 400 by 100 stays as it is when 200 by 200 is asked for. Pictures
    // are never enlarged.
    if (!(ownWidth * ownHeight > width * height))
        return picture;
    const auto toSide = [](float side) {
        // A very flat picture could otherwise lose a side altogether: 0.3 becomes 1.
        return std::max(qro_base::SaturateCast<unsigned int>(side), 1u);
    };
    BitmapPointer smaller(qro_graphics::BitmapFactory::instance->Create(
        toSide(width), toSide(height), picture->GetConfig()));
    if (!smaller)
        return picture;
    {
        const std::unique_ptr<qro_renderer::Canvas> canvas(
            qro_renderer::CanvasFactory::instance->CreateCanvas(smaller.get()));
        qro_renderer::CanvasAttributeGuard attribute(*canvas);
        attribute.Get().SetFilterLevel(1);
        attribute.Apply();
        // Fills the whole new bitmap, so the proportions are those of the given size, not of the
        // picture.
        canvas->DrawBitmapRect(picture.get(), nullptr,
                               {0, 0, static_cast<float>(smaller->GetWidth()),
                                static_cast<float>(smaller->GetHeight())});
    }
    return smaller;
}

PictureLoader::BitmapPointer PictureLoader::ReSizeForCache(BitmapPointer picture) {
    // In bytes, with whatever padding the rows have.
    const float size =
        static_cast<float>(picture->GetRowBytes()) * static_cast<float>(picture->GetHeight());
    if (size <= DrawingCacheManager::BASE_CACHE_SIZE)
        return picture;
    // The area shrinks with the square of the factor: a picture of four times the limit gets a
    // factor of 0.5, and half of each side.
    const float factor = std::sqrt(DrawingCacheManager::BASE_CACHE_SIZE / size);
    const float width = factor * static_cast<float>(picture->GetWidth());
    const float height = factor * static_cast<float>(picture->GetHeight());
    return Resize(std::move(picture), width, height);
}

PictureLoader::Effects PictureLoader::CreateEffects(const ImageFormat& format,
                                                    const qro_common::Color* placeholder) const {
    Effects effects;
    // Shared pointers, because a std::function must be copyable and the closures carry this list.
    if (auto effect = CreateEffect(format, surface_, placeholder))
        effects.push_back(std::move(effect));
    // Comes second, so brightness and contrast act on the recoloured picture. When both are 0
    // nothing is added, and an empty list tells PrepareLoad that the picture keeps its colours.
    if (format.GetBrightness() != 0 || format.GetContrast() != 0) {
        effects.push_back(std::make_shared<qro_renderer::LuminanceEffect>(format.GetBrightness(),
                                                                          format.GetContrast()));
    }
    return effects;
}

void PictureLoader::Apply(const Effects& effects, Bitmap& bitmap) {
    // Returns before the conversion, so an unchanged picture keeps its pixel format.
    if (effects.empty())
        return;
    BitmapDecoder::instance->ChangeDecodeImageToARGBImage(&bitmap);
    // If the conversion fails, the picture is shown in its own colours.
    if (bitmap.GetConfig() != qro_graphics::BitmapType::ARGB_8888)
        return;
    // Widened before the multiplication, so that the product is formed in size_t. The info points
    // to the bitmap's own pixels, which the effects change in place.
    const qro_graphics::BitmapInfo info{size_t{bitmap.GetRowBytes()} * bitmap.GetHeight(),
                                        bitmap.GetWidth(), bitmap.GetHeight(), bitmap.GetConfig(),
                                        static_cast<char*>(bitmap.GetPixels())};
    // Each effect works on what the one before it left.
    for (const auto& effect : effects)
        effect->Apply(info, {}, {});
}

}  // namespace qro_drawing_ctrl
