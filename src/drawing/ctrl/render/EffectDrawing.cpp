/*
 * Draws the effects of a shape as bitmaps in up to three layers: reflection, outer shadow, and a
 * foreground with glow and inner effects. Without a canvas, Draw makes the layers and hands them
 * to the cache; with one, page output makes them on the spot or finds equal ones among the decoded
 * pictures, and other modes draw what the cache holds. Then the plain drawing adds the text, or
 * the whole shape if no foreground was drawn. The formats must be those of the shape at hand, and
 * sizes follow the context's zoom, which is replaced while layers are made.
 */
#include "drawing/ctrl/render/EffectDrawing.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <utility>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "common/colors/Color.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/Path.h"
#include "common/graphics/TransformUtil.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasFactory.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/renderer/ImageEffects.h"
#include "common/renderer/RenderingUtils.h"
#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/EffectLengths.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/render/BevelConverter.h"
#include "drawing/ctrl/render/DecodedPictures.h"
#include "drawing/ctrl/render/DeviceScale.h"
#include "drawing/ctrl/render/RenderContextGuard.h"
#include "drawing/model/AutoShape.h"

namespace qro_drawing_ctrl {

using qro_graphics::Bitmap;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_renderer::Canvas;
using qro_renderer::ImageEffects;
using Pixels = ImageEffects::Pixels;

namespace {

Rect ToPixels(const Rect& twips, float zoom) {
    Rect pixels;
    qro_renderer::RenderingUtils::CalcPixelScreenRegion(twips, 0, 0, zoom, pixels);
    return pixels;
}

// Null when there is no room for it.
std::unique_ptr<Bitmap> CreateBitmap(float width, float height) {
    const auto toSide = [](float length) {
        // Sides are rounded up so that nothing is cut off, and are at least one pixel: 12.2 gives
        // 13 and 0 gives 1. The cast keeps a huge length within the range of the type.
        return std::max(qro_base::SaturateCast<unsigned int>(std::ceil(length)), 1u);
    };
    return std::unique_ptr<Bitmap>(qro_graphics::BitmapFactory::instance->Create(
        toSide(width), toSide(height), qro_graphics::BitmapType::ARGB_8888));
}

std::unique_ptr<Canvas> CreateCanvas(Bitmap& bitmap) {
    return std::unique_ptr<Canvas>(qro_renderer::CanvasFactory::instance->CreateCanvas(&bitmap));
}

void Turn(Canvas& canvas, const Point& centre, const ShapeLayoutInfo& info) {
    canvas.Translate(centre.x, centre.y);
    canvas.Rotate(info.rotation);
    canvas.Scale(info.flipHorizontal ? -1 : 1, info.flipVertical ? -1 : 1);
    canvas.Translate(-centre.x, -centre.y);
}

// The picture turned and mirrored as the shape is, in a bitmap that holds all of it.
std::unique_ptr<Bitmap> TurnBitmap(const Bitmap& upright, const ShapeLayoutInfo& info) {
    const Rect frame(0, 0, static_cast<float>(upright.GetWidth()),
                     static_cast<float>(upright.GetHeight()));
    const Point centre(frame.width / 2, frame.height / 2);
    Rect bounds = frame;
    // The bounds become the box around the turned frame; mirroring about the centre doesn't change
    // it. A bitmap of 100 by 50 turned by 90 degrees about 50, 25 needs 50 by 100 at 25, -25, so
    // the canvas below moves by -25, 25 to bring that corner to 0, 0.
    qro_graphics::TransformUtil::Rotate(bounds, centre, info.rotation);
    std::unique_ptr<Bitmap> turned = CreateBitmap(bounds.width, bounds.height);
    if (turned) {
        const std::unique_ptr<Canvas> canvas = CreateCanvas(*turned);
        canvas->Translate(-bounds.x, -bounds.y);
        Turn(*canvas, centre, info);
        canvas->DrawBitmap(&upright, 0, 0, Canvas::LINE_TILE_COLORS);
    }
    return turned;
}

}  // namespace

// An index tells that the shape has such a format, and the resolver whether it shows anything. An
// effect counts when both agree.
bool EffectDrawing::HasInnerEffect(const ShapeLayout& layout) const {
    const qro_drawing::Shape& shape = layout.GetShape();
    const Sp3dFormatResolver& sp3d = formats_.GetSp3d();
    const bool hasShadow =
        shape.HasInnerShadowFormatIndex() && formats_.GetInnerShadow().IsInnerShadowed();
    const bool hasBevel = shape.HasSp3dFormatIndex() &&
                          (sp3d.GetTopBevelStyle() != qro_common::Sp3DValue::BEVEL_NONE ||
                           sp3d.GetBottomBevelStyle() != qro_common::Sp3DValue::BEVEL_NONE);
    const bool isSoft = shape.HasSoftEdgeFormatIndex() && formats_.GetSoftEdge().IsSoftEdged();
    return hasShadow || hasBevel || isSoft;
}

// The order is from back to front, and FOREGROUND comes last; Draw and DrawCachedLayers depend on
// that. Without property layouts the result is empty, so callers that hold a type may dereference
// them.
std::vector<DrawingCacheManager::Type> EffectDrawing::GetLayerTypes(
    const ShapeLayout& layout) const {
    std::vector<Type> types;
    if (const ShapePropertyLayouts* places = layout.GetPropertyLayouts()) {
        if (places->reflection.isShown)
            types.push_back(DrawingCacheManager::REFLECTION);
        if (places->shadow.isShown)
            types.push_back(DrawingCacheManager::OUTER_SHADOW);
        // Glow and inner effects share one bitmap. A shape with just a shadow or reflection gets
        // no foreground layer and is drawn plainly over the others.
        if (places->glow.radius > 0 || HasInnerEffect(layout))
            types.push_back(DrawingCacheManager::FOREGROUND);
    }
    return types;
}

bool EffectDrawing::IsNeeded(const ShapeLayout& layout) const {
    return ImageEffects::instance && !context_.decodePictures &&
           layout.GetWidth() * layout.GetHeight() <= MAX_DRAWING_SIZE * MAX_DRAWING_SIZE &&
           !GetLayerTypes(layout).empty();
}

unsigned int EffectDrawing::Resolve(const qro_common::Color& color) const {
    return color.GetARGB(colors_, nullptr).ToArgb32();
}

float EffectDrawing::ChooseZoom(Canvas* canvas, const ShapePropertyLayouts& places) const {
    // Views show a picture made for 100 % at any zoom. Pages are drawn once, as fine as they are.
    float zoom = std::min(context_.zoom, 1.f);
    // FillCache passes no canvas and so keeps the zoom from above, at most 1: 0.5 stays 0.5, and 2
    // becomes 1.
    if (context_.mode == DrawingRenderContext::PAGE_MODE && canvas) {
        const float resolution =
            context_.zoom * qro_base::Environment::GetInstance()->GetScreenResolution();
        zoom = context_.zoom * GetDeviceScale(*canvas, resolution);
    }
    const Rect bounds = ToPixels(places.GetTotalBounds(), zoom);
    const float area = bounds.width * bounds.height;
    const float largest = context_.maxEffectPixels;
    // The area grows with the square of the zoom, hence the root: with a limit of 1960000, an area
    // of 7840000 is four times too large, and half the zoom brings it down to the limit.
    return area > largest ? zoom * std::sqrt(largest / area) : zoom;
}

void EffectDrawing::Draw(Canvas* canvas, const ShapeLayout& layout) {
    if (!canvas) {
        FillCache(layout);
        return;
    }
    const std::vector<Type> types = GetLayerTypes(layout);
    bool hasForeground = false;
    if (context_.mode == DrawingRenderContext::PAGE_MODE && !types.empty()) {
        const ShapePropertyLayouts& places = *layout.GetPropertyLayouts();
        SharedLayers layers = GetPageLayers(*canvas, layout, types);
        for (const Type type : types) {
            if (layers[type])
                DrawLayer(*canvas, *layers[type], type, places);
        }
        // The foreground can only be the last type. It may be null if there was no room for its
        // bitmap, and then the shape is drawn plainly.
        hasForeground =
            types.back() == DrawingCacheManager::FOREGROUND && layers[types.back()] != nullptr;
    } else {
        hasForeground = DrawCachedLayers(*canvas, layout);
    }
    if (hasForeground)
        plain_.DrawText(*canvas, layout);
    else
        plain_.DrawInPlace(*canvas, layout);
}

EffectDrawing::SharedLayers EffectDrawing::GetPageLayers(Canvas& canvas, const ShapeLayout& layout,
                                                         const std::vector<Type>& types) {
    // Set before the description is made, since the zoom is part of it, and MakeLayers sizes its
    // bitmaps by it. The guard ends with the method, so Draw places the layers at the zoom of the
    // page.
    const RenderContextGuard guard(context_, ChooseZoom(&canvas, *layout.GetPropertyLayouts()));
    DecodedPictures* const known =
        context_.cacheManager ? &context_.cacheManager->GetDecodedPictures() : nullptr;
    // An empty description means that nothing is looked up or stored. That covers a context
    // without a cache manager too, so known is dereferenced only where the description isn't
    // empty.
    const std::vector<double> description = known ? DescribeLayers(layout) : std::vector<double>();
    const auto makeKey = [&](Type type) {
        DecodedPictures::Key key{};
        key.layer = description;
        key.layer.push_back(type);
        return key;
    };
    SharedLayers layers;
    if (!description.empty()) {
        for (const Type type : types)
            layers[type] = known->Find(makeKey(type)).bitmap;
        // One missing layer means that all are made again: shadow and reflection are built from
        // the foreground, which may not be among the layers kept.
        if (std::ranges::all_of(layers, [](const auto& layer) { return layer.second != nullptr; }))
            return layers;
    }
    for (auto& [type, bitmap] : MakeLayers(layout)) {
        // MakeLayers builds a foreground even if it serves just as the source of a shadow or
        // reflection; that one is dropped here.
        if (!bitmap || std::ranges::find(types, type) == types.end())
            continue;
        // From here on the bitmap can be shared with later draws, so its pixels must stay as they
        // are.
        bitmap->SetImmutable();
        const DecodedPictures::Picture layer{.bitmap = std::move(bitmap)};
        layers[type] = description.empty() ? layer.bitmap : known->Add(makeKey(type), layer).bitmap;
    }
    return layers;
}

// Equal descriptions let shapes share layers, so whatever changes the look of a layer has to be in
// here. An empty one says that the layers can't be shared, as for a shape that isn't an AutoShape.
std::vector<double> EffectDrawing::DescribeLayers(const ShapeLayout& layout) const {
    const ShapePropertyLayouts& places = *layout.GetPropertyLayouts();
    const qro_drawing::AutoShape* shape = layout.GetShape().AsAutoShape();
    if (!shape)
        return {};
    const auto& single = static_cast<const AutoShapeLayout&>(layout);
    // Reflections show the text.
    if (places.reflection.isShown && single.GetText())
        return {};
    const ShapeLayoutInfo& turn = places.shadow.info;
    const Rect& frame = places.transform.info.sourceRect;
    std::vector<double> description = {
        context_.zoom,
        frame.x,
        frame.y,
        frame.width,
        frame.height,
        turn.rotation,
        static_cast<double>(turn.flipHorizontal),
        static_cast<double>(turn.flipVertical),
        static_cast<double>(shape->GetShapeType()),
        static_cast<double>(shape->GetFillFormatIndex()),
        static_cast<double>(shape->GetLineFormatIndex()),
        static_cast<double>(shape->GetOuterShadowFormatIndex()),
        static_cast<double>(shape->GetInnerShadowFormatIndex()),
        static_cast<double>(shape->GetReflectionFormatIndex()),
        static_cast<double>(shape->GetGlowFormatIndex()),
        static_cast<double>(shape->GetSoftEdgeFormatIndex()),
        static_cast<double>(shape->GetScene3dFormatIndex()),
        static_cast<double>(shape->GetSp3dFormatIndex()),
        static_cast<double>(shape->GetImageFormatIndex()),
        static_cast<double>(shape->GetInkFormatIndex()),
    };
    // The colours are resolved first, so the same reference with another colour gives another
    // description.
    if (const qro_drawing::ShapeStyle* style = shape->GetShapeStyle()) {
        description.insert(description.end(),
                           {static_cast<double>(style->GetFillReference()),
                            static_cast<double>(style->GetLineReference()),
                            static_cast<double>(Resolve(style->GetFillReferenceColor())),
                            static_cast<double>(Resolve(style->GetLineReferenceColor()))});
    }
    // A missing path is written as -1, which sets it apart from an empty one with 0 segments. The
    // points follow as pairs of x and y.
    for (const qro_graphics::Path* path : {single.GetFillPath(), single.GetStrokePath()}) {
        description.push_back(path ? path->GetSegmentCount() : -1);
        for (const Point& point : path ? path->GetPoints() : std::vector<Point>())
            description.insert(description.end(), {point.x, point.y});
    }
    return description;
}

bool EffectDrawing::DrawCachedLayers(Canvas& canvas, const ShapeLayout& layout) const {
    if (!context_.cacheManager)
        return false;
    // Held until the layers are drawn, since the pointers that GetCache returns lead into the
    // cache, where another thread could replace a bitmap.
    const std::lock_guard lock(context_.cacheManager->GetMutex());
    bool hasForeground = false;
    for (const Type type : GetLayerTypes(layout)) {
        const DrawingCacheManager::Cache* cache =
            context_.cacheManager->GetCache(layout.GetShape().GetShapeId(), type);
        if (!cache || cache->state != DrawingCacheManager::VALID || !cache->bitmap)
            continue;
        DrawLayer(canvas, *cache->bitmap, type, *layout.GetPropertyLayouts());
        hasForeground = type == DrawingCacheManager::FOREGROUND;
    }
    return hasForeground;
}

void EffectDrawing::FillCache(const ShapeLayout& layout) {
    DrawingCacheManager* cache = context_.cacheManager;
    const std::vector<Type> types = GetLayerTypes(layout);
    const int id = layout.GetShape().GetShapeId();
    // One missing or outdated layer is enough to make all of them again, because they are built
    // from one foreground. Without a cache or types nothing is missing.
    const bool isMissing =
        cache && std::any_of(types.begin(), types.end(), [&](Type type) {
            const DrawingCacheManager::State state = cache->GetStatus(id, type);
            return state == DrawingCacheManager::NONE || state == DrawingCacheManager::INVALID;
        });
    if (!isMissing)
        return;
    // An entry that is begun first can be marked as outdated while its picture is made.
    for (const Type type : types)
        cache->Create(id, type);
    const RenderContextGuard guard(context_, ChooseZoom(nullptr, *layout.GetPropertyLayouts()));
    Layers layers = MakeLayers(layout);
    for (const Type type : types) {
        BitmapPointer& layer = layers[type];
        // SetCache takes the bitmap over when it returns true, so the pointer lets go of it;
        // otherwise it is freed with layers. Done follows in both cases, also for a layer that
        // couldn't be made, so the entry isn't left begun.
        if (layer && cache->SetCache(id, type, layer.get(), nullptr))
            layer.release();
        cache->Done(id, type);
    }
}

// The foreground comes first, because the other layers are made from it; without it they are left
// out. The reflection comes last and reads the shadow from layers.
EffectDrawing::Layers EffectDrawing::MakeLayers(const ShapeLayout& layout) {
    Layers layers;
    const ShapePropertyLayouts& places = *layout.GetPropertyLayouts();
    BitmapPointer& foreground = layers[DrawingCacheManager::FOREGROUND];
    foreground = MakeForeground(layout);
    if (foreground && places.shadow.isShown)
        layers[DrawingCacheManager::OUTER_SHADOW] = MakeShadow(*foreground, places);
    if (foreground && places.reflection.isShown)
        layers[DrawingCacheManager::REFLECTION] = MakeReflection(layout, layers);
    return layers;
}

EffectDrawing::BitmapPointer EffectDrawing::MakeForeground(const ShapeLayout& layout) {
    const ShapePropertyLayouts& places = *layout.GetPropertyLayouts();
    const Rect frame = ToPixels(places.transform.info.sourceRect, context_.zoom);
    BitmapPointer foreground = CreateBitmap(frame.width, frame.height);
    if (!foreground)
        return nullptr;
    // The canvas is gone at the end of this statement, before the effects work on the pixels.
    plain_.DrawUpright(*CreateCanvas(*foreground), layout);
    ApplyInnerEffects(*foreground, layout);
    // The glow has to follow the inner effects: it returns a larger bitmap, whose outline is no
    // longer that of the shape.
    return places.glow.radius > 0 ? MakeGlow(std::move(foreground)) : std::move(foreground);
}

void EffectDrawing::ApplyInnerEffects(const Bitmap& foreground, const ShapeLayout& layout) const {
    const EffectLengths lengths(context_.zoom);
    const qro_drawing::Shape& shape = layout.GetShape();
    const Pixels pixels(foreground);
    const InnerShadowFormatResolver& shadow = formats_.GetInnerShadow();
    const Sp3dFormatResolver& sp3d = formats_.GetSp3d();
    // Inner shadow and bevel exclude each other; the shadow wins if the shape has both.
    if (shape.HasInnerShadowFormatIndex() && shadow.IsInnerShadowed()) {
        ImageEffects::instance->InnerShadow(pixels, Resolve(shadow.GetColor()),
                                            lengths.ToPixels(shadow.GetBlurRadius()),
                                            EffectLengths::ToDegrees(shadow.GetDirection()),
                                            lengths.ToPixels(shadow.GetDistance()));
    } else if (shape.HasSp3dFormatIndex()) {
        ImageEffects::instance->Bevel2(
            pixels,
            BevelConverter::ConvertBevel(sp3d.GetTopBevelStyle(), sp3d.GetTopBevelWidth(),
                                         sp3d.GetTopBevelHeight(), sp3d.GetBottomBevelStyle(),
                                         sp3d.GetBottomBevelWidth(), sp3d.GetBottomBevelHeight()));
    }
    // Comes last, so that the edge also softens the shadow or bevel applied above.
    if (shape.HasSoftEdgeFormatIndex() && formats_.GetSoftEdge().IsSoftEdged())
        ImageEffects::instance->SoftEdge(pixels,
                                         lengths.ToPixels(formats_.GetSoftEdge().GetRadius()));
}

EffectDrawing::BitmapPointer EffectDrawing::MakeGlow(BitmapPointer foreground) const {
    const GlowFormatResolver& format = formats_.GetGlow();
    const float radius = EffectLengths(context_.zoom).ToPixels(format.GetRadius());
    const Pixels source(*foreground);
    BitmapPointer glow = CreateBitmap(static_cast<float>(ImageEffects::instance->GetGlowWidth(
                                          source.width, source.height, radius)),
                                      static_cast<float>(ImageEffects::instance->GetGlowHeight(
                                          source.width, source.height, radius)));
    // With no room for the glow the shape is still shown, just without it.
    if (!glow)
        return foreground;
    // The offset is where the glow starts as seen from the foreground. With -8, -8 the foreground
    // goes to 8, 8 in the new bitmap, on top of the glow.
    const Point offset =
        ImageEffects::instance->Glow(Pixels(*glow), source, Resolve(format.GetColor()), radius);
    CreateCanvas(*glow)->DrawBitmap(foreground.get(), -offset.x, -offset.y,
                                    Canvas::LINE_TILE_COLORS);
    return glow;
}

// The shadow is cast by the shape as it already stands turned, so DrawLayer places this layer
// without turning it.
EffectDrawing::BitmapPointer EffectDrawing::MakeShadow(const Bitmap& foreground,
                                                       const ShapePropertyLayouts& places) const {
    const OuterShadowFormatResolver& format = formats_.GetOuterShadow();
    const EffectLengths lengths(context_.zoom);
    const ImageEffects::Projection projection = lengths.GetProjection(format);
    const ShapeLayoutInfo& info = places.shadow.info;
    const bool isUpright = info.rotation == 0 && !info.flipHorizontal && !info.flipVertical;
    // Has to live as long as source, which refers to its pixels. An upright shape does without the
    // copy.
    const BitmapPointer turned = isUpright ? nullptr : TurnBitmap(foreground, info);
    if (!isUpright && !turned)
        return nullptr;
    const Pixels source(isUpright ? foreground : *turned);
    BitmapPointer shadow =
        CreateBitmap(static_cast<float>(ImageEffects::instance->GetOuterShadowWidth(
                         source.width, source.height, projection)),
                     static_cast<float>(ImageEffects::instance->GetOuterShadowHeight(
                         source.width, source.height, projection)));
    if (shadow)
        ImageEffects::instance->OuterShadow(Pixels(*shadow), source, Resolve(format.GetColor()),
                                            projection,
                                            lengths.GetPlacement(format, info.rotation));
    return shadow;
}

EffectDrawing::BitmapPointer EffectDrawing::MakeReflection(const ShapeLayout& layout,
                                                           const Layers& layers) {
    // What is mirrored is the shape as it is put together, shadow and text included.
    const ShapePropertyLayouts& places = *layout.GetPropertyLayouts();
    const Rect total = places.GetTotalBounds();
    Rect shown = places.GetReflectionForegroundBounds();
    // The rectangle is now counted from the corner of the total bounds, as the places in DrawLayer
    // are: a total x of -300 and a shown x of -100 give 200 twips.
    shown.x -= total.x;
    shown.y -= total.y;
    shown = ToPixels(shown, context_.zoom);
    const BitmapPointer picture = CreateBitmap(shown.width, shown.height);
    if (!picture)
        return nullptr;
    {
        // The block destroys the canvas before the pixels are read.
        const std::unique_ptr<Canvas> canvas = CreateCanvas(*picture);
        canvas->Translate(-shown.x, -shown.y);
        for (const Type type :
             {DrawingCacheManager::OUTER_SHADOW, DrawingCacheManager::FOREGROUND}) {
            const auto layer = layers.find(type);
            if (layer != layers.end() && layer->second)
                DrawLayer(*canvas, *layer->second, type, places);
        }
        // The text isn't in either layer, so it is added here; this is why DescribeLayers refuses
        // to share the layers of a reflected shape with text.
        plain_.DrawText(*canvas, layout);
    }

    const ReflectionFormatResolver& format = formats_.GetReflection();
    const EffectLengths lengths(context_.zoom);
    const ImageEffects::Projection projection = lengths.GetProjection(format);
    const Pixels source(*picture);
    BitmapPointer reflection =
        CreateBitmap(static_cast<float>(ImageEffects::instance->GetReflectionWidth(
                         source.width, source.height, projection)),
                     static_cast<float>(ImageEffects::instance->GetReflectionHeight(
                         source.width, source.height, format.GetEndPosition(), projection)));
    if (reflection)
        ImageEffects::instance->ReflectionEx(Pixels(*reflection), source, projection,
                                             lengths.GetPlacement(format, 0),
                                             EffectLengths::GetFade(format));
    return reflection;
}

// Layers are placed in twips and scaled to the zoom in the context, so the zoom they were made at
// doesn't matter: one made at 1 is stretched twofold at zoom 2.
void EffectDrawing::DrawLayer(Canvas& canvas, const Bitmap& layer, Type type,
                              const ShapePropertyLayouts& places) const {
    const ShapeLayoutInfo& info = type == DrawingCacheManager::FOREGROUND ? places.glow.info
                                  : type == DrawingCacheManager::OUTER_SHADOW
                                      ? places.shadow.info
                                      : places.reflection.info;
    Rect place(info.offset.x, info.offset.y, info.effectRect.width, info.effectRect.height);
    const qro_renderer::CanvasStateGuard state(canvas);
    if (type == DrawingCacheManager::FOREGROUND) {
        // It is drawn upright, and the effects around it were made for it as it stands.
        place.x += info.effectRect.x;
        place.y += info.effectRect.y;
        const Rect centre = ToPixels({info.centre.x, info.centre.y, 0, 0}, context_.zoom);
        // Shadow and reflection skip this, as their bitmaps already show the shape turned.
        Turn(canvas, {centre.x, centre.y}, info);
    }
    qro_renderer::CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetFilterLevel(1);
    attribute.Get().SetAlpha(255);
    attribute.Apply();
    canvas.DrawBitmapRect(&layer, nullptr, ToPixels(place, context_.zoom));
}

}  // namespace qro_drawing_ctrl
