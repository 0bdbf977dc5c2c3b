/*
 * Makes SkiaBitmaps: empty ones, ones with pixels of their own, ones around a caller's pixels, and
 * copies of whole or partial bitmaps. The bitmaps passed in are cast to SkiaBitmap unchecked, so
 * they must be of that type. The partial copy goes through Create to get its target and then fills
 * it row by row. Results are raw pointers that the caller has to delete.
 */
#include "platform/graphics/SkiaBitmapFactory.h"

#include <cstring>
#include <memory>

#include "base/Saturate.h"
#include "common/graphics/Rect.h"
#include "platform/graphics/SkiaBitmap.h"

namespace qro_ni {

using qro_graphics::Bitmap;
using qro_graphics::BitmapType;
using qro_graphics::Rect;

Bitmap* SkiaBitmapFactory::Clone(const Bitmap* bitmap) {
    const SkBitmap* source =
        bitmap ? static_cast<const SkiaBitmap*>(bitmap)->GetSkBitmap() : nullptr;
    if (!source)
        return nullptr;
    // The unique_ptr frees the copy if it turns out null; otherwise release() hands it to the new
    // SkiaBitmap, which adopts it.
    auto copy = std::make_unique<SkBitmap>(source->copy());
    return copy->isNull() ? nullptr : new SkiaBitmap(copy.release(), false);
}

Bitmap* SkiaBitmapFactory::Clone(Bitmap* bitmap, const Rect& rect) {
    const SkBitmap* source = bitmap ? static_cast<SkiaBitmap*>(bitmap)->GetSkBitmap() : nullptr;
    if (!source || !source->getPixels() || source->bytesPerPixel() == 0)
        return nullptr;
    // A length of at least 1 keeps Create from taking its path for a bitmap without pixels. NaN
    // fails these comparisons too.
    const auto fits = [](float start, float length, int whole) {
        return start >= 0 && length >= 1 && start + length < static_cast<float>(whole);
    };
    if (!fits(rect.x, rect.width, source->width()) || !fits(rect.y, rect.height, source->height()))
        return nullptr;

    const auto width = qro_base::SaturateCast<unsigned int>(rect.width);
    const auto height = qro_base::SaturateCast<unsigned int>(rect.height);
    std::unique_ptr<Bitmap> part(Create(width, height, bitmap->GetConfig()));
    if (!part)
        return nullptr;
    const auto pixelSize = static_cast<size_t>(source->bytesPerPixel());
    // The corner is cut to whole pixels: x = 3.7 at 4 bytes a pixel starts 12 bytes into the row.
    const auto* from = static_cast<const unsigned char*>(bitmap->GetPixels()) +
                       static_cast<size_t>(rect.y) * bitmap->GetRowBytes() +
                       static_cast<size_t>(rect.x) * pixelSize;
    auto* to = static_cast<unsigned char*>(part->GetPixels());
    // The two bitmaps may have rows of different length, so each pointer advances by its own row
    // bytes while just the pixels of the part are copied.
    for (unsigned int row = 0; row < height; ++row) {
        std::memcpy(to, from, width * pixelSize);
        from += bitmap->GetRowBytes();
        to += part->GetRowBytes();
    }
    return part.release();
}

Bitmap* SkiaBitmapFactory::Create(unsigned int width, unsigned int height,
                                  BitmapType::CONFIG config) {
    // Decoders are given a bitmap without pixels, to fill it.
    if (width == 0 && height == 0)
        return new SkiaBitmap(nullptr, false);
    // Callers get null, not an invalid bitmap, when the pixels can't be had.
    auto bitmap = std::make_unique<SkiaBitmap>(width, height, config);
    return bitmap->IsValid() ? bitmap.release() : nullptr;
}

// Unlike the Create above, this one doesn't check validity and never returns null. The pixels must
// outlive the bitmap, as it doesn't own them.
Bitmap* SkiaBitmapFactory::Create(void* pixels, unsigned int width, unsigned int height,
                                  BitmapType::CONFIG config, unsigned int rowBytes) {
    return new SkiaBitmap(pixels, width, height, config, rowBytes);
}

}  // namespace qro_ni
