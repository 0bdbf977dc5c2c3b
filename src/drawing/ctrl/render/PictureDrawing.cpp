/*
 * Draws the picture of a shape into its frame, cropped and clipped to the outline. For pages
 * DrawImageCache loads the picture at once, in a size that suits the canvas; otherwise it draws
 * only what the cache has. PrepareCache fills that cache: it begins the entry and returns a
 * function that decodes the picture and stores it. Draw does the painting in both cases, in
 * pixels, and treats a crop as a larger rectangle that the whole picture would cover.
 */
#include "drawing/ctrl/render/PictureDrawing.h"

#include <algorithm>
#include <cmath>
#include <mutex>

#include "base/environment/Environment.h"
#include "common/graphics/Path.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/render/DeviceScale.h"
#include "drawing/ctrl/render/DrawingCacheManager.h"
#include "drawing/model/ImageFormat.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_ctrl {

using qro_drawing::ImageFormat;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_renderer::Canvas;

namespace {

// Nothing when all of the picture is cut away.
bool GetWholeRect(const Rect& shown, const qro_graphics::Insets& crop, Rect& whole) {
    const float width = 1 - crop.left - crop.right;
    const float height = 1 - crop.top - crop.bottom;
    if (!(width > 0 && height > 0))
        return false;
    // The crop is given in fractions of the picture. With 0.25 cut from the left and the right,
    // half remains, so a frame 100 wide needs a picture 200 wide that begins at -50. The position
    // of the frame isn't added; only its size counts.
    whole = {-shown.width * crop.left / width, -shown.height * crop.top / height,
             shown.width / width, shown.height / height};
    return true;
}

// What a frame shows of a picture that is larger than it, in pixels, and the place of that. A file
// must not hold what somebody has cut away.
void KeepVisible(const Rect& shown, const qro_graphics::Bitmap& bitmap, Rect& whole, Rect& source) {
    const auto keep = [](float start, float end, float& place, float& length, float& from,
                         float& size) {
        // For a frame from 0 to 100 and 400 pixels from -50 to 150, a pixel is 0.5 long. Pixels
        // 100 to 300 are kept, which leaves size 200, place 0 and length 100.
        const float pixel = length / size;
        // A part of a pixel is shown with all of it. A little less is a matter of rounding.
        constexpr float TOLERANCE = 0.01f;
        const float first =
            std::clamp(std::floor((start - place) / pixel + TOLERANCE), 0.0f, size - 1);
        const float last = std::min(std::ceil((end - place) / pixel - TOLERANCE), size);
        from = first;
        // Up to here size is that of the bitmap; from now on it counts the pixels that are kept,
        // at least one.
        size = std::max(last - first, 1.0f);
        place += first * pixel;
        length = size * pixel;
    };
    source = {0, 0, static_cast<float>(bitmap.GetWidth()), static_cast<float>(bitmap.GetHeight())};
    keep(shown.x, shown.x + shown.width, whole.x, whole.width, source.x, source.width);
    keep(shown.y, shown.y + shown.height, whole.y, whole.height, source.y, source.height);
}

// Pictures seldom have another outline than their frame, which needs no clip.
bool IsRectangle(const qro_graphics::Path& path, const Rect& frame) {
    constexpr float TOLERANCE = 1;
    bool corners[2][2] = {};
    for (const Point& point : path.GetPoints()) {
        const bool isLeft = std::abs(point.x) <= TOLERANCE;
        const bool isTop = std::abs(point.y) <= TOLERANCE;
        // Each point has to lie at a corner, within a twip. A point in the middle of a side makes
        // this false, which costs only a clip that wasn't needed.
        if ((!isLeft && std::abs(point.x - frame.width) > TOLERANCE) ||
            (!isTop && std::abs(point.y - frame.height) > TOLERANCE))
            return false;
        corners[isLeft][isTop] = true;
    }
    // A triangle on three of the corners passes the loop, so all four must have been met.
    return corners[0][0] && corners[0][1] && corners[1][0] && corners[1][1];
}

const qro_common::Color* GetPlaceholder(const AutoShapeLayout& layout) {
    const qro_drawing::ShapeStyle* style = layout.GetShape().GetShapeStyle();
    return style ? &style->GetLineReferenceColor() : nullptr;
}

}  // namespace

bool PictureDrawing::DrawImageCache(Canvas& canvas, const AutoShapeLayout& layout,
                                    const ImageFormat& format) const {
    // False tells that there was no picture to draw.
    return surface_.context.mode == DrawingRenderContext::PAGE_MODE
               ? DrawForPage(canvas, layout, format)
               : DrawCached(canvas, layout, format);
}

PictureLoader::Decoding<void> PictureDrawing::PrepareCache(const AutoShapeLayout& layout,
                                                           const ImageFormat& format) const {
    DrawingCacheManager& cache = *surface_.context.cacheManager;
    const int id = layout.GetShape().GetShapeId();
    const DrawingCacheManager::State state = cache.GetStatus(id, DrawingCacheManager::IMAGE);
    // Only a missing or outdated entry is made anew. Null tells that there is nothing to decode.
    if (state != DrawingCacheManager::NONE && state != DrawingCacheManager::INVALID)
        return nullptr;

    // An entry that is begun first can be marked as outdated while its picture is made.
    cache.Create(id, DrawingCacheManager::IMAGE);
    // Views may be enlarged, and show a cropped picture in the size of the whole one.
    constexpr float ENLARGED = 2;
    // An inch has 1440 twips. At 96 pixels per inch this is 2 * 96 / 1440, so a picture one inch
    // wide is asked for with 192 pixels.
    const float scale =
        ENLARGED * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    Rect whole;
    if (!GetWholeRect(layout.GetBounds(), format.GetCrop(), whole))
        whole = layout.GetBounds();
    // The cache must outlive this function, which refers to it. The entry and the size are settled
    // before, so only decoding and storing are left to it.
    return [&cache, id,
            decode = loader_.PrepareReduced(format, GetPlaceholder(layout), whole.width * scale,
                                            whole.height * scale)] {
        PictureLoader::BitmapPointer bitmap = decode();
        if (!bitmap)
            return;
        // The cache owns the bitmap once it has accepted it. Otherwise the pointer keeps it and
        // frees it.
        if (cache.SetCache(id, DrawingCacheManager::IMAGE, bitmap.get(), nullptr))
            bitmap.release();
        cache.Done(id, DrawingCacheManager::IMAGE);
    };
}

bool PictureDrawing::DrawCached(Canvas& canvas, const AutoShapeLayout& layout,
                                const ImageFormat& format) const {
    if (!surface_.context.cacheManager)
        return false;
    // Held until the drawing is done, because the bitmap belongs to the cache.
    const std::lock_guard lock(surface_.context.cacheManager->GetMutex());
    const DrawingCacheManager::Cache* cache = surface_.context.cacheManager->GetCache(
        layout.GetShape().GetShapeId(), DrawingCacheManager::IMAGE);
    if (!cache || !cache->bitmap)
        return false;
    Draw(canvas, layout, format, *cache->bitmap);
    return true;
}

bool PictureDrawing::DrawForPage(Canvas& canvas, const AutoShapeLayout& layout,
                                 const ImageFormat& format) const {
    Rect whole;
    // A picture that is cut away entirely counts as drawn.
    if (!GetWholeRect(surface_.ToPixels(layout.GetBounds()), format.GetCrop(), whole))
        return true;
    const float resolution =
        surface_.context.zoom * qro_base::Environment::GetInstance()->GetScreenResolution();
    const float scale = GetDeviceScale(canvas, resolution);
    const PictureLoader::Picture picture =
        loader_.Load(format, GetPlaceholder(layout), whole.width * scale, whole.height * scale,
                     !canvas.GetBitmap());
    if (!picture.bitmap)
        return false;
    Draw(canvas, layout, format, *picture.bitmap);
    // A layer that gets effects then.
    if (canvas.GetBitmap() && PictureLoader::IsPhotograph(*loader_.FindImage(format)))
        canvas.GetBitmap()->SetPhotographic();
    return true;
}

void PictureDrawing::Draw(Canvas& canvas, const AutoShapeLayout& layout, const ImageFormat& format,
                          const qro_graphics::Bitmap& bitmap) const {
    const Rect frame(0, 0, layout.GetWidth(), layout.GetHeight());
    const Rect shown = surface_.ToPixels(frame);
    Rect whole = shown;
    if (!surface_.context.decodePictures && !GetWholeRect(shown, format.GetCrop(), whole))
        return;
    const qro_renderer::CanvasStateGuard state(canvas);
    const qro_graphics::Path* outline = layout.GetFillPath();
    if (outline && outline->GetSegmentCount() > 1 && !IsRectangle(*outline, frame)) {
        // The canvas is in pixels here, the outline in twips. A copy is scaled, so that the path
        // of the layout stays as it is.
        const std::unique_ptr<qro_graphics::Path> clip(outline->Clone());
        qro_graphics::AffineTransform toPixels;
        toPixels.SetToScale(surface_.GetPixelsPerTwip(), surface_.GetPixelsPerTwip());
        clip->TransForm(toPixels);
        canvas.ClipPath(*clip, qro_graphics::Region::INTERSECT);
    } else if (whole != shown) {
        // Hides the cropped parts, which lie outside of the frame. A picture that just fills the
        // frame needs no clip.
        canvas.ClipRect(shown, qro_graphics::Region::INTERSECT);
    }
    qro_renderer::CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetFilterLevel(1);
    attribute.Get().SetAlpha(255);
    attribute.Apply();
    Rect source;
    const bool isForFile = surface_.context.mode == DrawingRenderContext::PAGE_MODE &&
                           !canvas.GetBitmap() && whole != shown;
    // Here the pixels are left out as well, not just hidden. The clip still counts, since
    // KeepVisible keeps whole pixels, which may reach over the edge of the frame.
    if (isForFile)
        KeepVisible(shown, bitmap, whole, source);
    canvas.DrawBitmapRect(&bitmap, isForFile ? &source : nullptr, whole);
}

}  // namespace qro_drawing_ctrl
