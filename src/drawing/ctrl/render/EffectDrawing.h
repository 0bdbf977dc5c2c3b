#pragma once

#include <map>
#include <memory>
#include <vector>

#include "drawing/ctrl/render/DrawingCacheManager.h"
#include "drawing/ctrl/render/DrawingRenderContext.h"

namespace qro_common {
class Color;
class ColorScheme;
}  // namespace qro_common
namespace qro_graphics {
class Bitmap;
struct Rect;
}  // namespace qro_graphics
namespace qro_renderer {
class Canvas;
}

namespace qro_drawing_ctrl {

class FormatResolveHandler;
class ShapeLayout;
class ShapePropertyLayouts;

// Draws a shape without its effects.
class PlainShapeDrawing {
public:
    virtual ~PlainShapeDrawing() = default;

    // Neither turned nor mirrored, and without text; its line begins at the canvas's origin.
    virtual void DrawUpright(qro_renderer::Canvas& canvas, const ShapeLayout& layout) = 0;
    // In its place, with its text. The canvas's origin is the corner of all that the shape draws.
    virtual void DrawInPlace(qro_renderer::Canvas& canvas, const ShapeLayout& layout) = 0;
    // Only the text, in the same place.
    virtual void DrawText(qro_renderer::Canvas& canvas, const ShapeLayout& layout) = 0;
};

// Draws shapes with shadows, glows, reflections, soft edges and bevels. These are made from a
// picture of the shape, each as a layer of its own, and the layers are kept in the view's cache.
class EffectDrawing {
public:
    // In twips: the side of the largest square that gets effects.
    static constexpr float MAX_DRAWING_SIZE = 17010;

    // All must outlive this. The shape that is drawn is the one that was pushed last.
    EffectDrawing(DrawingRenderContext& context, const FormatResolveHandler& formats,
                  const qro_common::ColorScheme* colors, PlainShapeDrawing& plain)
        : context_(context), formats_(formats), colors_(colors), plain_(plain) {}

    // Whether the shape is drawn with effects at all: it has some, and isn't too large for them.
    bool IsNeeded(const ShapeLayout& layout) const;
    // The canvas's origin is the corner of all that the shape draws. Without a canvas only the
    // cache is filled.
    void Draw(qro_renderer::Canvas* canvas, const ShapeLayout& layout);

private:
    using BitmapPointer = std::unique_ptr<qro_graphics::Bitmap>;
    using Type = DrawingCacheManager::Type;
    // Pictures by what they show.
    using Layers = std::map<Type, BitmapPointer>;
    using SharedLayers = std::map<Type, std::shared_ptr<const qro_graphics::Bitmap>>;

    bool HasInnerEffect(const ShapeLayout& layout) const;
    // What the shape is put together from, the lowest first. A shape that only throws shadows is
    // drawn as it is on top of them.
    std::vector<Type> GetLayerTypes(const ShapeLayout& layout) const;
    unsigned int Resolve(const qro_common::Color& color) const;
    float ChooseZoom(qro_renderer::Canvas* canvas, const ShapePropertyLayouts& places) const;

    // These draw at the zoom of the context.
    Layers MakeLayers(const ShapeLayout& layout);
    BitmapPointer MakeForeground(const ShapeLayout& layout);
    void ApplyInnerEffects(const qro_graphics::Bitmap& foreground, const ShapeLayout& layout) const;
    BitmapPointer MakeGlow(BitmapPointer foreground) const;
    BitmapPointer MakeShadow(const qro_graphics::Bitmap& foreground,
                             const ShapePropertyLayouts& places) const;
    BitmapPointer MakeReflection(const ShapeLayout& layout, const Layers& layers);
    void DrawLayer(qro_renderer::Canvas& canvas, const qro_graphics::Bitmap& layer, Type type,
                   const ShapePropertyLayouts& places) const;

    // Those of a page, which other pages may have as well. Null for one that can't be made.
    SharedLayers GetPageLayers(qro_renderer::Canvas& canvas, const ShapeLayout& layout,
                               const std::vector<Type>& types);
    // All that tells the layers of a shape from those of others. Empty when that would be too much.
    std::vector<double> DescribeLayers(const ShapeLayout& layout) const;

    // False when the cache lacks the shape itself.
    bool DrawCachedLayers(qro_renderer::Canvas& canvas, const ShapeLayout& layout) const;
    void FillCache(const ShapeLayout& layout);

    DrawingRenderContext& context_;
    const FormatResolveHandler& formats_;
    const qro_common::ColorScheme* colors_;
    PlainShapeDrawing& plain_;
};

}  // namespace qro_drawing_ctrl
