/*
 * Paints a shape's outline with a picture as its shader, either stretched over the shape's
 * rectangle or repeated in tiles. Draw finds the format and its image, has the loader decode them,
 * cuts the crop away and builds one transform, `place`, which leads from pixels of the cut bitmap
 * to the twips of the canvas. The step added to a transform last acts on a point first, so the
 * order of calls in the helpers matters. Prepare may run ahead of Draw; the two share no field,
 * and meet only in the loader's store of decoded pictures.
 */
#include "drawing/ctrl/render/PictureFillDrawing.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapShader.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathUtil.h"
#include "common/graphics/TransformUtil.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasFactory.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/shapes/ImageFill.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/render/DeviceScale.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/Image.h"

namespace qro_drawing_ctrl {

using qro_common::GradientFillValue;
using qro_common::ImageFill;
using qro_graphics::AffineTransform;
using qro_graphics::Bitmap;
using qro_graphics::Insets;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_graphics::Shader;

namespace {

// Takes the turn of the shape back, so that the picture stands upright in it.
AffineTransform Unturn(const ShapeLayoutInfo& info, const Point& centre) {
    // The inverse of flipping about the centre and then rotating about it. Swapping the scale and
    // the rotation would leave a shape that is both flipped and turned askew.
    AffineTransform upright;
    upright.Translate(centre.x, centre.y);
    upright.Scale(info.flipHorizontal ? -1 : 1, info.flipVertical ? -1 : 1);
    upright.Rotate(-info.rotation);
    upright.Translate(-centre.x, -centre.y);
    return upright;
}

// The sides are parts of the rectangle: with x 100, width 200, left 0.1 and right 0.2, the result
// starts at 120 and is 140 wide. Negative sides make it larger.
Rect Inset(const Rect& rect, const Insets& sides) {
    return {rect.x + rect.width * sides.left, rect.y + rect.height * sides.top,
            rect.width * (1 - sides.left - sides.right),
            rect.height * (1 - sides.top - sides.bottom)};
}

// What the crop leaves of a picture, as one of its own: a file must not hold what somebody has cut
// away. Null when that can't be made.
std::shared_ptr<const Bitmap> CutAway(std::shared_ptr<const Bitmap> whole, const Insets& crop) {
    // Rounds the edges to whole pixels, and keeps at least one. Of 200 pixels, a start of 0.1 and
    // an end of 0.25 keep 130 from pixel 20. Negative crops are clamped to the picture here;
    // GetMargins deals with them.
    const auto keep = [](float start, float end, unsigned int size, float& from, float& length) {
        const auto all = static_cast<float>(size);
        from = std::clamp(std::round(all * start), 0.0f, all - 1);
        length = std::clamp(std::round(all * (1 - end)) - from, 1.0f, all - from);
    };
    Rect kept;
    keep(crop.left, crop.right, whole->GetWidth(), kept.x, kept.width);
    keep(crop.top, crop.bottom, whole->GetHeight(), kept.y, kept.height);
    const auto width = static_cast<unsigned int>(kept.width);
    const auto height = static_cast<unsigned int>(kept.height);
    // With nothing to cut, the shared bitmap itself goes on, without a copy.
    if (width == whole->GetWidth() && height == whole->GetHeight())
        return whole;
    const std::shared_ptr<Bitmap> part(
        qro_graphics::BitmapFactory::instance->Create(width, height, whole->GetConfig()));
    if (!part || !part->IsValid())
        return nullptr;
    {
        const std::unique_ptr<qro_renderer::Canvas> canvas(
            qro_renderer::CanvasFactory::instance->CreateCanvas(part.get()));
        canvas->DrawBitmapRect(whole.get(), &kept, {0, 0, kept.width, kept.height});
    }
    // Only after the canvas that draws into it is gone.
    part->SetImmutable();
    return part;
}

// A crop below nothing leaves a margin around a stretched picture, as a part of the sides that it
// is stretched to.
Insets GetMargins(const Insets& crop, float shownWidth, float shownHeight) {
    // With one side at -0.25 and the other at 0, the shown length is 1.25 pictures, so the margin
    // is 0.25 / 1.25 = 0.2 of it. Positive crops give no margin, as CutAway has removed those
    // pixels.
    const auto get = [](float side, float shown) { return std::max(-side, 0.0f) / shown; };
    return {get(crop.top, shownHeight), get(crop.left, shownWidth), get(crop.bottom, shownHeight),
            get(crop.right, shownWidth)};
}

// Insets that meet mirror the picture between them.
void Stretch(AffineTransform& place, const Rect& rect, const Bitmap& bitmap) {
    // Pixels are scaled first and moved afterwards: 50 pixels over a width of 200 take 4 units
    // each, counted from the corner of the rectangle.
    place.Translate(rect.x, rect.y);
    place.Scale(rect.width / static_cast<float>(bitmap.GetWidth()),
                rect.height / static_cast<float>(bitmap.GetHeight()));
}

// The tile starts at this part of the rectangle, or around it when it is the middle.
void Align(AffineTransform& place, const ImageFill& fill, const Rect& rect, const Bitmap& bitmap,
           float twipsPerPixel, float scale) {
    constexpr int COLUMNS = 3;
    constexpr int EMU_PER_TWIP = 635;
    const int alignment = fill.GetTileAlignment();
    // Alignments count row by row through a grid of three by three, and give 0, 0.5 or 1 on each
    // axis. 5 is column 2 and row 1, so the tile starts at the right edge, halfway down.
    const auto column = static_cast<float>(alignment % COLUMNS) / 2;
    const auto row = static_cast<float>(alignment / COLUMNS) / 2;
    place.Translate(
        rect.x + rect.width * column + static_cast<float>(fill.GetTileXOffset()) / EMU_PER_TWIP,
        rect.y + rect.height * row + static_cast<float>(fill.GetTileYOffset()) / EMU_PER_TWIP);
    // A bitmap that was made smaller than its file is enlarged again by the same factor: at a
    // scale of 0.5, 15 twips per pixel become 30, and the tile keeps its size.
    place.Scale(twipsPerPixel * fill.GetTileXScale() / scale,
                twipsPerPixel * fill.GetTileYScale() / scale);
    const auto middle = [](float part, unsigned int length) {
        return part == 0.5f ? static_cast<float>(length) / 2 : 0;
    };
    // Added last, so it counts in bitmap pixels, before any scaling. Only a middle column or row
    // needs it, to centre the tile on the point instead of starting there.
    place.Translate(-middle(column, bitmap.GetWidth()), -middle(row, bitmap.GetHeight()));
}

// Patterns are made for screens of another resolution than pictures.
float GetTwipsPerPixel(const Bitmap& bitmap, float scale) {
    constexpr float PATTERN_SIDE = 128;
    // Dividing by the scale gives the side that the file has: 64 pixels at a scale of 0.5 count as
    // 128.
    const auto isPatternSide = [&](unsigned int side) {
        return static_cast<float>(side) / scale == PATTERN_SIDE;
    };
    return isPatternSide(bitmap.GetWidth()) && isPatternSide(bitmap.GetHeight()) ? 19.2f : 15;
}

}  // namespace

const qro_drawing::ImageFormat* PictureFillDrawing::FindFormat(const ImageFill& fill) const {
    // A negative index means that the fill has no picture.
    const int index = fill.GetImageFormatIndex();
    return index >= 0 ? surface_.container.GetFormatManager().GetImageFormats().Get(index)
                      : nullptr;
}

PictureLoader::Decoding<void> PictureFillDrawing::Prepare(const ImageFill& fill) const {
    const qro_drawing::ImageFormat* format = FindFormat(fill);
    const qro_drawing::Image* image = format ? loader_.FindImage(*format) : nullptr;
    if (!image || PictureLoader::IsMetafile(*image))
        return nullptr;
    // The sizes of 0 don't matter: without kept photographs, the loader uses a size for metafiles
    // only. So the key equals the one that Draw asks for later, and Draw finds the result in the
    // store.
    return [decode = loader_.PrepareLoad(*format, nullptr, 0, 0, false)] { decode(); };
}

void PictureFillDrawing::Draw(qro_renderer::Canvas& canvas, const AutoShapeLayout& layout,
                              const qro_graphics::Path& path, const ImageFill& fill) const {
    const ShapePropertyLayouts* places = layout.GetPropertyLayouts();
    const qro_drawing::ImageFormat* format = FindFormat(fill);
    const qro_drawing::Image* image = format ? loader_.FindImage(*format) : nullptr;
    if (!places || !image)
        return;

    const Insets& crop = format->GetCrop();
    const float shownWidth = 1 - crop.left - crop.right;
    const float shownHeight = 1 - crop.top - crop.bottom;
    // A crop that leaves nothing would make the divisions below meaningless.
    if (!(shownWidth > 0 && shownHeight > 0))
        return;

    const ShapeLayoutInfo& info = places->transform.info;
    AffineTransform place;
    Rect rect = info.shapeRect;
    if (!fill.GetRotateWithShape()) {
        // The rectangle and the picture must turn about the same centre, or they drift apart.
        const Point centre(layout.GetWidth() / 2, layout.GetHeight() / 2);
        place = Unturn(info, centre);
        qro_graphics::TransformUtil::Rotate(rect, centre, info.rotation);
    }
    constexpr float TWIPS_PER_INCH = 1440;
    const bool isStretched = fill.GetMode() == ImageFill::STRETCH;
    const float scale = GetDeviceScale(canvas, TWIPS_PER_INCH);
    // Metafiles are drawn whole and cropped afterwards, so the whole must be larger than what is
    // shown: for 100 device pixels with half of the width cropped, 200 are asked for.
    float width = rect.width * scale / shownWidth;
    float height = rect.height * scale / shownHeight;
    // The size of a tile doesn't follow from the shape, so the file's own size is taken.
    if (!isStretched && PictureLoader::IsMetafile(*image)) {
        int ownWidth = 0;
        int ownHeight = 0;
        qro_graphics::BitmapDecoder::instance->GetWinmfOrgSizeFromMemory(
            image->GetData(), image->GetSize(), ownWidth, ownHeight);
        width = static_cast<float>(ownWidth);
        height = static_cast<float>(ownHeight);
    }
    const PictureLoader::Picture picture = loader_.Load(*format, nullptr, width, height, false);
    if (!picture.bitmap || rect.width == 0 || rect.height == 0)
        return;
    const std::shared_ptr<const Bitmap> shown = CutAway(picture.bitmap, crop);
    if (!shown)
        return;

    const qro_renderer::CanvasStateGuard state(canvas);
    Shader::TILE_MODE tileX = Shader::REPEAT;
    Shader::TILE_MODE tileY = Shader::REPEAT;
    if (isStretched) {
        // The margins are parts of what the fill rectangle leaves. Of a width of 200, a left inset
        // of 0.1 leaves 180, and a margin of 0.2 takes 36 of these, so the picture starts at 56.
        const Rect filled =
            Inset(Inset(rect, fill.GetFillRect()), GetMargins(crop, shownWidth, shownHeight));
        if (filled.width == 0 || filled.height == 0)
            return;
        const std::unique_ptr<qro_graphics::Path> clip(qro_graphics::PathUtil::CreateRectPath(
            filled.x, filled.y, filled.x + filled.width, filled.y + filled.height,
            qro_graphics::PathType::CLOCKWISE));
        // Must come before Stretch, which turns `place` into a transform from bitmap pixels; the
        // clip is still in twips.
        clip->TransForm(place);
        // Clamping repeats the edge pixels outside the picture, and the clip keeps them out of the
        // margins.
        if (filled != rect)
            canvas.ClipPath(*clip, qro_graphics::Region::INTERSECT);
        Stretch(place, filled, *shown);
        // Between two copies the edges would run into each other.
        tileX = tileY = Shader::CLAMP;
    } else {
        const GradientFillValue::TileFilp flip = fill.GetTileFlip();
        if (flip == GradientFillValue::FLIP_X || flip == GradientFillValue::FLIP_XY)
            tileX = Shader::MIRROR;
        if (flip == GradientFillValue::FLIP_Y || flip == GradientFillValue::FLIP_XY)
            tileY = Shader::MIRROR;
        // The pattern check needs the bitmap from before the crop, since cutting changes its
        // sides.
        Align(place, fill, rect, *shown, GetTwipsPerPixel(*picture.bitmap, picture.scale),
              picture.scale);
    }
    // Shared, so the shader changes nothing in it.
    const std::unique_ptr<Shader> shader(
        Shader::CreateBitmapShader(const_cast<Bitmap*>(shown.get()), place, tileX, tileY, true));
    // Declared after the shader, so it is destroyed first and never outlives the shader it points
    // to.
    qro_renderer::CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetFilterLevel(1);
    attribute.Get().SetShader(shader.get());
    attribute.Get().SetAlpha(qro_base::SaturateCast<unsigned char>(fill.GetAlpha() * 255));
    attribute.Apply();
    // `place` moves only the shader; the path stays as the caller gave it.
    canvas.DrawPath(&path);
}

}  // namespace qro_drawing_ctrl
