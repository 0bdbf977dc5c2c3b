/*
 * Draws small bitmaps for lines and keeps them for reuse. A request is looked up by type, both
 * colours and width under a lock. On a miss the tile's size is chosen from the type and width, the
 * tile is filled with the second colour and, for the wave types, a curve is drawn on it. The cache
 * owns what Get returns, while a bitmap from CreateLineBitmap belongs to its caller.
 */
#include "common/renderer/LineImageManager.h"

#include "base/Saturate.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "common/renderer/Stroke.h"

#include <algorithm>
#include <cmath>

namespace qro_renderer {

namespace {

// Line widths come from files. No line on a page needs a higher tile.
constexpr int64_t MAX_TILE_HEIGHT = 8192;

struct TileSize {
    int64_t width;
    int64_t height;
    bool setsType;  // whether the tile's stroke has the type of the line
};

// Works in 64 bits so that a width at the limit of int can be multiplied without overflow. Halving
// drops the remainder: a DASH of width 5 gets a height of 3 * 2 = 6, and one of width 1 gets 0,
// which CreateLineBitmap refuses.
TileSize FindTileSize(StrokeType::TYPE type, int64_t lineWidth) {
    switch (type) {
        case StrokeType::UNSET:
            return {24, 3 * lineWidth, true};
        case StrokeType::SOLID:
        case StrokeType::HEAVY_SOLID:
            return {35, 3 * (lineWidth / 2), true};
        case StrokeType::DOT:
            return {10, 3 * (lineWidth / 2), true};
        case StrokeType::DASH:
            return {20, 3 * (lineWidth / 2), true};
        case StrokeType::LONG_DASH:
            return {50, 3 * (lineWidth / 2), true};
        case StrokeType::DASH_DOT:
            return {30, 3 * (lineWidth / 2), true};
        case StrokeType::DASH_DOT_DOT:
        case StrokeType::HEAVY_DASH_DOT_DOT:
            return {40, 3 * lineWidth, true};
        case StrokeType::HEAVY_DOT:
            return {10, 3 * lineWidth, true};
        case StrokeType::HEAVY_DASH:
            return {20, 3 * lineWidth, true};
        case StrokeType::HEAVY_LONG_DASH:
            return {50, 3 * lineWidth, true};
        case StrokeType::HEAVY_DASH_DOT:
            return {30, 3 * lineWidth, true};
        case StrokeType::DOUBLE:
            return {35, 3 * (2 * lineWidth), true};
        case StrokeType::WAVE:
        case StrokeType::DOUBLE_WAVE:
            return {20, 3 * std::max<int64_t>(lineWidth, 1), false};
        // Narrow heavy waves get a lower tile: width 2 gives 2 * 2 = 4, width 3 gives 3 * 3 = 9.
        case StrokeType::HEAVY_WAVE: {
            const int64_t width = std::max<int64_t>(lineWidth, 1);
            return {20, (width < 3 ? 2 : 3) * width, false};
        }
        default:
            return {24, 3 * lineWidth, false};
    }
}

}  // namespace

LineImageManager::LineImageManager() = default;
LineImageManager::~LineImageManager() = default;

LineImageManager& LineImageManager::GetInstance() {
    static LineImageManager instance;
    return instance;
}

const qro_graphics::Bitmap* LineImageManager::Get(qro_common::FontManager& fontManager,
                                                  StrokeType::TYPE type, unsigned int color,
                                                  unsigned int secondColor, float width) {
    // NaN compares as unordered, so a key holding it would break the ordering that the map relies
    // on.
    if (std::isnan(width))
        return nullptr;
    const std::lock_guard lock(mutex_);
    // A failed tile leaves a null entry, so the next call with this key tries again. The lock is
    // held through the drawing, which keeps two threads from making the same tile.
    std::unique_ptr<const qro_graphics::Bitmap>& tile = tiles_[{type, color, secondColor, width}];
    if (!tile)
        tile.reset(CreateLineBitmap(fontManager, type, color, secondColor, width));
    return tile.get();
}

qro_graphics::Bitmap* LineImageManager::CreateLineBitmap(qro_common::FontManager& fontManager,
                                                         StrokeType::TYPE type, unsigned int color,
                                                         unsigned int secondColor,
                                                         float width) const {
    const int lineWidth = qro_base::SaturateToInt(width);
    const TileSize size = FindTileSize(type, lineWidth);
    // Bounds the allocation and keeps the casts below from wrapping: a WAVE of width 2730 needs
    // 8190 and passes, one of width 2731 needs 8193 and gets null.
    if (size.height < 1 || size.height > MAX_TILE_HEIGHT)
        return nullptr;
    std::unique_ptr<qro_graphics::Bitmap> tile(qro_graphics::BitmapFactory::instance->Create(
        static_cast<unsigned int>(size.width), static_cast<unsigned int>(size.height),
        qro_graphics::BitmapType::ARGB_8888));
    if (!tile)
        return nullptr;

    // Declared before the canvas and the attribute so that it is destroyed after them.
    Stroke stroke;
    if (size.setsType)
        stroke.SetType(type);
    stroke.SetWidth(width);
    const std::unique_ptr<Canvas> canvas(
        CanvasFactory::instance->CreateCanvas(fontManager, tile.get(), 1, false));
    const std::unique_ptr<Attribute> attribute(canvas->CreateAttribute());
    attribute->SetStroke(&stroke);
    attribute->SetColor(color);
    attribute->SetAntiAlias(true);
    canvas->SetAttribute(attribute.get());
    // Has to come before the wave, which it would otherwise paint over.
    canvas->DrawColor(secondColor);

    const float tileWidth = static_cast<float>(size.width);
    const float tileHeight = static_cast<float>(size.height);
    const float y = static_cast<float>(std::max(lineWidth, 1));
    // Thin waves are drawn as if 3 wide: width 2 gives 1.5 for WAVE and 1 for DOUBLE_WAVE.
    const float weight = std::max(width, 3.0f);
    if (type == StrokeType::WAVE || type == StrokeType::HEAVY_WAVE)
        canvas->DrawLineWave(type, 0, y, tileWidth, tileHeight, weight / 2, false);
    else if (type == StrokeType::DOUBLE_WAVE)
        canvas->DrawLineWave(type, 0, y, tileWidth, tileHeight, std::max(weight / 3, 1.0f), true);
    return tile.release();
}

}  // namespace qro_renderer
