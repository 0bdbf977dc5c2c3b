/*
 * Recognises a picture as one of the preset patterns: it decodes the picture, turns the pixels
 * into the rows of a pattern and asks the pattern manager for their style. Any step that yields
 * nothing ends the search.
 */
#include "drawing/filter/PatternPicture.h"

#include <memory>

#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/PatternImageManager.h"
#include "drawing/model/ImageManager.h"

namespace qro_drawing_filter {

std::optional<qro_common::PatternImageValue::STYLE> FindPattern(const qro_drawing::Image* image) {
    constexpr unsigned int PIXEL_COUNT = 64;
    constexpr unsigned int ROW_COUNT = 8;
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(0, 0, qro_graphics::BitmapType::NONE));
    // Decoding reads through both pointers, so their null tests come first. The bitmap starts out
    // 0 by 0, and its size means something only after decoding has succeeded, which is why it is
    // tested last.
    if (!image || !bitmap ||
        !qro_graphics::BitmapDecoder::instance
             ->DecodeImageFromMemory(bitmap.get(), image->GetData(), image->GetSize())
             .IsSuccess() ||
        bitmap->GetWidth() * bitmap->GetHeight() != PIXEL_COUNT) {
        return std::nullopt;
    }
    const std::unique_ptr<unsigned int[]> pixels(bitmap->CreatePatternBitmapByGif());
    if (!pixels)
        return std::nullopt;
    const auto& patterns = qro_renderer::PatternImageManager::GetInstance();
    const std::unique_ptr<unsigned char[]> rows(patterns.CreatePattern(pixels.get(), PIXEL_COUNT));
    if (!rows)
        return std::nullopt;
    return patterns.GetStyle(rows.get(), ROW_COUNT);
}

}  // namespace qro_drawing_filter
