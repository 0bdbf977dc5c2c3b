/*
 * Draws a one-inch blue shape with shadow, glow or reflection through EffectDrawing and checks
 * single pixels of the result, along with how often the plain drawing was called. A case sets the
 * context and registers formats, calls MakeLayout to turn them into places, and then calls DrawAt,
 * which renders to a new bitmap and returns one pixel. MakeLayout has to follow every change of
 * format or rotation that should show. The context is shared by reference, so a new mode, zoom or
 * cache takes effect at the next Draw. The last case applies recoloring effects directly to a
 * single pixel.
 */
#include "drawing/ctrl/render/EffectDrawing.h"

#include <gtest/gtest.h>

#include <limits>
#include <memory>

#include "common/colors/ThemeManager.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapInfo.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "common/renderer/RenderingUtils.h"
#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/render/ImageEffect.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "platform/StartUp.h"

namespace {

using namespace qro_drawing_ctrl;
using qro_common::Color;
using qro_common::ColorValue;
using qro_graphics::Rect;
using qro_renderer::Canvas;

// One inch in twips, the unit of layouts and bounds.
constexpr float kTwips = 1440;
// One inch in EMU, the unit of effect distances and radii, so kEmu / 2 is a shadow moved by half
// an inch.
constexpr int kEmu = 914400;
// Pixels read back from the bitmap hold red in the lowest byte and blue in the third, unlike the
// ARGB colours given to attributes. Blue is thus 0xFFFF0000 here and 0xFF0000FF in Fill, while an
// expected pixel of 0xFF0000FF is red.
constexpr unsigned int kBlue = 0xFFFF0000;

// Shapes are blue boxes.
class BoxDrawing : public PlainShapeDrawing {
public:
    explicit BoxDrawing(const DrawingRenderContext& context) : context_(context) {}

    void DrawUpright(Canvas& canvas, const ShapeLayout& layout) override {
        ++uprightCount;
        // Keeps the zoom at the time of the call, because the context may hold another one by the
        // time a test looks.
        zoom = context_.zoom;
        // Starts at the origin whatever the place of the shape, whereas DrawInPlace adds the
        // offset from the property layouts.
        Fill(canvas, {0, 0, layout.GetWidth(), layout.GetHeight()});
    }
    void DrawInPlace(Canvas& canvas, const ShapeLayout& layout) override {
        ++plainCount;
        const qro_graphics::Point& at = layout.GetPropertyLayouts()->transform.info.offset;
        Fill(canvas, {at.x, at.y, layout.GetWidth(), layout.GetHeight()});
    }
    void DrawText(Canvas&, const ShapeLayout&) override { ++textCount; }

    int uprightCount = 0;
    int plainCount = 0;
    int textCount = 0;
    float zoom = 0;

private:
    void Fill(Canvas& canvas, const Rect& twips) const {
        Rect pixels;
        qro_renderer::RenderingUtils::CalcPixelScreenRegion(twips, 0, 0, context_.zoom, pixels);
        const std::unique_ptr<qro_renderer::Attribute> blue(canvas.CreateAttribute());
        blue->SetColor(0xFF0000FF);
        // The blue attribute dies with this method, so the canvas must get its former one back or
        // it would keep a dangling pointer.
        qro_renderer::Attribute* previous = canvas.GetAttribute();
        canvas.SetAttribute(blue.get());
        canvas.FillRect(pixels);
        canvas.SetAttribute(previous);
    }

    // A reference, so that Fill follows zoom changes made after construction.
    const DrawingRenderContext& context_;
};

// A shape of one inch by one inch.
class EffectDrawingTest : public testing::Test {
protected:
    EffectDrawingTest() {
        qro_ni::StartUp();
        shape_.SetShapeId(7);
        shape_.SetBounds({0, 0, kTwips, kTwips});
    }

    void AddShadow(int distance, int blur = 0) {
        qro_common::OuterShadowFormat shadow;
        shadow.SetDistance(distance);
        shadow.SetBlurRadius(blur);
        shadow.SetColor(Color(ColorValue::ARgb(255, 255, 0, 0)));
        // Registering yields an index, and the shape refers to its format by that index alone. A
        // later call points the shape to the new format.
        shape_.SetOuterShadowFormatIndex(formats_.GetOuterShadowFormats().Register(shadow));
    }
    void AddGlow(int radius) {
        qro_common::GlowFormat glow;
        glow.SetRadius(radius);
        glow.SetColor(Color(ColorValue::ARgb(255, 0, 255, 0)));
        shape_.SetGlowFormatIndex(formats_.GetGlowFormats().Register(glow));
    }
    void MakeLayout() {
        // The handler gets the shape before Make, which resolves the formats through it.
        handler_.PushShape(shape_);
        layout_.SetBounds({0, 0, kTwips, kTwips});
        ShapePropertyLayouts places(shape_, {});
        places.Make(handler_, {0, 0, kTwips, kTwips}, {kTwips / 2, kTwips / 2});
        layout_.SetPropertyLayouts(places);
    }
    // The colour at a place, in inches from the corner of all that is drawn.
    unsigned int DrawAt(float x, float y) {
        // The position becomes the wanted pixel and the three inches become the bitmap size, both
        // at the current zoom, so tests can give the same inches at any zoom.
        Rect size;
        qro_renderer::RenderingUtils::CalcPixelScreenRegion(
            {x * kTwips, y * kTwips, 3 * kTwips, 3 * kTwips}, 0, 0, context_.zoom, size);
        const std::unique_ptr<qro_graphics::Bitmap> bitmap(
            qro_graphics::BitmapFactory::instance->Create(static_cast<unsigned int>(size.width),
                                                          static_cast<unsigned int>(size.height),
                                                          qro_graphics::BitmapType::ARGB_8888));
        const std::unique_ptr<Canvas> canvas(
            qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
        // What was drawn before, the guides of the view for one.
        const std::unique_ptr<qro_renderer::Attribute> pale(canvas->CreateAttribute());
        // A half transparent grey left on the canvas would tint the result if the effects were
        // drawn with it, and the exact colour checks would fail.
        pale->SetColor(0x80888888);
        canvas->SetAttribute(pale.get());
        drawing_.Draw(canvas.get(), layout_);
        const auto* pixels = static_cast<const unsigned int*>(bitmap->GetPixels());
        // The index takes rows to be exactly as wide as the bitmap, without padding.
        return pixels[static_cast<size_t>(size.y) * bitmap->GetWidth() +
                      static_cast<size_t>(size.x)];
    }

    qro_drawing::FormatManager formats_;
    qro_common::ThemeManager themes_;
    FormatResolveHandler handler_{formats_, themes_};
    qro_drawing::AutoShape shape_;
    AutoShapeLayout layout_{shape_};
    DrawingCacheManager cache_;
    DrawingRenderContext context_;
    // Members are built in the order of declaration, so the context and handler must stay above
    // the drawings that refer to them.
    BoxDrawing plain_{context_};
    EffectDrawing drawing_{context_, handler_, nullptr, plain_};
};

TEST_F(EffectDrawingTest, PagesGetFreshLayers) {
    context_.mode = DrawingRenderContext::PAGE_MODE;
    AddShadow(kEmu / 2);
    MakeLayout();
    ASSERT_TRUE(drawing_.IsNeeded(layout_));
    EXPECT_EQ(DrawAt(1.25f, 0.5f), 0xFF0000FFu) << "the red shadow right of the shape";
    EXPECT_EQ(DrawAt(0.75f, 0.5f), kBlue);
    // One for each DrawAt call, as a shadow alone leaves the shape to DrawInPlace.
    EXPECT_EQ(plain_.plainCount, 2) << "the shape itself is drawn as it is";
    EXPECT_EQ(plain_.textCount, 0) << "its text comes with it";

    AddGlow(kEmu / 4);
    MakeLayout();
    plain_.plainCount = 0;
    // The glow reaches a quarter inch to the left and top, so the shape now starts at 0.25 and x =
    // 0.2 lies in the glow. The shift gives green, the second byte.
    EXPECT_GT(DrawAt(0.2f, 0.75f) >> 8 & 0xFF, 150u) << "the green glow left of the shape";
    EXPECT_EQ(DrawAt(0.75f, 0.75f), kBlue);
    // With a glow the blue comes from a layer filled by DrawUpright, and just the text is drawn
    // separately, once per Draw.
    EXPECT_EQ(plain_.plainCount, 0);
    EXPECT_EQ(plain_.textCount, 2);
}

TEST_F(EffectDrawingTest, SomeEffectsTurnWithTheirShape) {
    context_.mode = DrawingRenderContext::PAGE_MODE;
    qro_common::OuterShadowFormat shadow;
    shadow.SetDistance(kEmu / 2);
    shadow.SetColor(Color(ColorValue::ARgb(255, 255, 0, 0)));
    shadow.SetRotateWithShape(true);
    shape_.SetOuterShadowFormatIndex(formats_.GetOuterShadowFormats().Register(shadow));
    MakeLayout();
    EXPECT_EQ(DrawAt(1.25f, 0.5f), 0xFF0000FFu) << "right of the shape";
    shape_.SetRotation(90);
    MakeLayout();
    // A quarter turn takes the shadow from the right to below, since it rotates with the shape.
    EXPECT_EQ(DrawAt(0.5f, 1.25f), 0xFF0000FFu) << "below the shape";

    qro_common::ReflectionFormat reflection;
    reflection.SetRotateWithShape(true);
    reflection.SetYScale(-1);
    shape_.SetReflectionFormatIndex(formats_.GetReflectionFormats().Register(reflection));
    for (const float rotation : {0.f, 90.f}) {
        shape_.SetRotation(rotation);
        MakeLayout();
        // The mirrored reflection is expected for the upright shape but not for the one turned by
        // 90 degrees.
        EXPECT_EQ(layout_.GetPropertyLayouts()->reflection.isShown, rotation == 0);
    }
}

// A letterhead stands on each of them.
TEST_F(EffectDrawingTest, PagesShareTheirLayers) {
    context_.mode = DrawingRenderContext::PAGE_MODE;
    context_.cacheManager = &cache_;
    AddShadow(kEmu / 2);
    for (int id = 7; id < 10; ++id) {
        shape_.SetShapeId(id);
        MakeLayout();
        EXPECT_EQ(DrawAt(1.25f, 0.5f), 0xFF0000FFu);
    }
    // Three shape ids with equal looks need one upright drawing, so the layers can't depend on the
    // id.
    EXPECT_EQ(plain_.uprightCount, 1);
    AddShadow(kEmu / 4);
    MakeLayout();
    // The shorter shadow ends at 1.25 inches, so 1.35 is untouched. The old layer would still give
    // red there, as it reached 1.5.
    EXPECT_EQ(DrawAt(1.35f, 0.5f), 0u);
    EXPECT_EQ(plain_.uprightCount, 2);
}

TEST_F(EffectDrawingTest, ViewsDrawWhatTheCacheHolds) {
    context_.cacheManager = &cache_;
    AddShadow(kEmu / 2);
    AddGlow(kEmu / 4);
    MakeLayout();
    // Asks the cache anew at each call, for the id 7 set by the fixture.
    const auto getStates = [&] {
        return std::pair(cache_.GetStatus(7, DrawingCacheManager::FOREGROUND),
                         cache_.GetStatus(7, DrawingCacheManager::OUTER_SHADOW));
    };
    DrawAt(1, 1);
    EXPECT_EQ(plain_.plainCount, 1) << "nothing is there yet";

    const Rect view(0, 0, 1, 1);
    context_.mode = DrawingRenderContext::CACHE_MODE;
    context_.visibleRegion = &view;
    context_.zoom = 2;
    // Filling the cache needs no canvas. The layers are made at zoom 1 although the context says
    // 2, and the context must have its own values back afterwards.
    drawing_.Draw(nullptr, layout_);
    EXPECT_EQ(getStates(), std::pair(DrawingCacheManager::VALID, DrawingCacheManager::VALID));
    EXPECT_EQ(cache_.GetStatus(7, DrawingCacheManager::REFLECTION), DrawingCacheManager::NONE);
    EXPECT_EQ(plain_.zoom, 1) << "views enlarge what was made for 100 %";
    EXPECT_EQ(context_.zoom, 2);
    EXPECT_EQ(context_.visibleRegion, &view);

    context_.mode = DrawingRenderContext::VIEW_MODE;
    EXPECT_EQ(DrawAt(0.75f, 0.75f), kBlue);
    // Beyond the glow, which ends at 1.5 inches, but inside the shadow, which spans 0.75 to 1.75.
    // The low byte is red.
    EXPECT_GT(DrawAt(1.6f, 0.75f) & 0xFF, 150u);
    // Still the one call from before the cache was filled, so both pixels came from cached layers.
    EXPECT_EQ(plain_.plainCount, 1);

    // One outdated layer is enough to fall back to the plain shape, until a pass in CACHE_MODE
    // makes it valid again.
    cache_.Invalidate(7, DrawingCacheManager::FOREGROUND, false);
    DrawAt(1, 1);
    EXPECT_EQ(plain_.plainCount, 2) << "an outdated picture isn't shown";
    context_.mode = DrawingRenderContext::CACHE_MODE;
    drawing_.Draw(nullptr, layout_);
    EXPECT_EQ(getStates(), std::pair(DrawingCacheManager::VALID, DrawingCacheManager::VALID));
}

TEST_F(EffectDrawingTest, EffectsOfAnySizeStayWithinBounds) {
    // The largest int would overflow if blur or radius were added to the distance as integers.
    constexpr int most = std::numeric_limits<int>::max();
    AddShadow(most, most);
    AddGlow(most);
    MakeLayout();
    EXPECT_FALSE(drawing_.IsNeeded(layout_)) << "effects that reach off the page are left out";
    // Effects left out mustn't widen the bounds either.
    EXPECT_EQ(layout_.GetPropertyLayouts()->GetTotalBounds(), Rect(0, 0, kTwips, kTwips));

    context_.mode = DrawingRenderContext::PAGE_MODE;
    context_.zoom = 3;
    AddShadow(10 * kEmu, kEmu);
    AddGlow(kEmu);
    MakeLayout();
    ASSERT_TRUE(drawing_.IsNeeded(layout_));
    DrawAt(1, 1);
    // DrawUpright saw a zoom below 2 although the context asks for 3, since a ten inch shadow with
    // wide blur would make large layers.
    EXPECT_LT(plain_.zoom, 2) << "layers are no larger than needed";

    // Nearly 12 inches a side (17100 / 1440 = 11.875), which is too large for effects even though
    // the formats are unchanged.
    layout_.SetBounds({0, 0, 17100, 17100});
    EXPECT_FALSE(drawing_.IsNeeded(layout_));
}

TEST_F(EffectDrawingTest, RecoloringEffectsAreValues) {
    using namespace qro_renderer;
    unsigned int pixel = 0xFF0000FF;
    // The picture points at the local pixel, so Apply changes it in place and each step starts
    // from the result of the last.
    const qro_graphics::BitmapInfo picture{.width = 1,
                                           .height = 1,
                                           .config = qro_graphics::BitmapType::ARGB_8888,
                                           .data = reinterpret_cast<char*>(&pixel)};
    const LuminanceEffect extreme(2, -3);
    // Values are clamped to the range -1 to 1, so 2 becomes 1 and -3 becomes -1.
    EXPECT_EQ(extreme.GetBrightness(), 1);
    EXPECT_EQ(extreme.GetContrast(), -1);
    const std::unique_ptr<ImageEffect> same(extreme.Clone());
    EXPECT_TRUE(extreme == *same);
    EXPECT_FALSE(extreme == LuminanceEffect(1, 0));
    // Effects of different types are never equal, and comparing them must work through the common
    // base.
    EXPECT_FALSE(GrayscaleEffect(false) == BiLevelEffect(0));

    // An empty picture is accepted and gives a zero offset.
    EXPECT_EQ(GrayscaleEffect(false).Apply({}, {}, {}), qro_graphics::Point());
    GrayscaleEffect(false).Apply(picture, {}, {});
    // Pure red has a luminance of 0.299 * 255, about 76 or 0x4C, in all three channels, with alpha
    // kept.
    EXPECT_EQ(pixel, 0xFF4C4C4C);
    DuotoneEffect(0xFF102030, 0xFF102030).Apply(picture, {}, {});
    // Both ends of the range are the same colour, so the grey level doesn't matter. ARGB
    // 0xFF102030 is stored with red and blue swapped.
    EXPECT_EQ(pixel, 0xFF302010);
}

}  // namespace
