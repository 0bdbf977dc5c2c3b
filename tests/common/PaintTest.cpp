/*
 * Tests the objects that describe how something is painted: attributes with their change flags,
 * strokes, shaders, bitmaps and canvas state. Much of it concerns ownership, that is, who holds a
 * path effect, a bitmap or its pixels after a copy or a handover. The last test checks the
 * recording canvas itself, whose log of calls serves as evidence elsewhere.
 */
#include "common/graphics/BitmapShader.h"
#include "common/graphics/BitmapUtil.h"
#include "common/graphics/SweepGradient.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/renderer/DashPathEffect.h"
#include "common/renderer/Stroke.h"
#include "fonts/FontManager.h"
#include "support/TestGraphics.h"

#include <gtest/gtest.h>

using namespace qro_graphics;
using namespace qro_renderer;

namespace {

TEST(Attribute, TellsWhatChanged) {
    RecordingAttribute paint;
    EXPECT_EQ(paint.GetFlags(), 0u);
    EXPECT_EQ(paint.GetFontIndex(), -1);
    // Runs one setter, reports whether it raised the change flag, and clears the flag so that the
    // next call is judged alone.
    const auto changes = [&paint](auto set) {
        set();
        const bool changed = paint.HasFlag(Attribute::PAINT_CHANGED);
        paint.SetFlag(Attribute::PAINT_CHANGED, false);
        return changed;
    };
    // 8 is already the initial size, and setting an equal size raises no flag.
    EXPECT_FALSE(changes([&] { paint.SetFontSize(8); }));
    EXPECT_TRUE(changes([&] { paint.SetFontSize(9); }));
    EXPECT_FALSE(changes([&] { paint.SetFontSize(9); }));
    EXPECT_TRUE(changes([&] { paint.SetAlpha(0x80); }));
    // Alpha is the top byte of the colour, so setting either one alters the other.
    EXPECT_EQ(paint.GetColor(), 0x80000000);
    EXPECT_TRUE(changes([&] { paint.SetColor(0x40112233); }));
    EXPECT_EQ(paint.GetAlpha(), 0x40);
    EXPECT_FALSE(changes([&] { paint.SetSecondColor(1); }));
    EXPECT_FALSE(changes([&] { paint.SetTextScaleX(2); }));
    // Text scale reports through a flag of its own instead of the general one.
    EXPECT_TRUE(paint.HasFlag(Attribute::SCALE_CHANGED));

    // The second round sets the same style again and still counts as a change, unlike an equal
    // font size. The qualified name calls the version in Attribute itself.
    for (int i = 0; i < 2; ++i)
        EXPECT_TRUE(changes([&] { paint.Attribute::SetFontStyle(3, -1, true, false); }));
    EXPECT_TRUE(paint.HasFlag(Attribute::BOLD));
    EXPECT_FALSE(paint.HasFlag(Attribute::ITALIC));
    paint.SetFontStyle(3, false, true);
    EXPECT_FALSE(paint.HasFlag(Attribute::BOLD));
    EXPECT_TRUE(paint.HasFlag(Attribute::ITALIC));
}

TEST(Attribute, IsBoldWhereTheFontIs) {
    qro_common::FontManager fonts(nullptr);
    // The global pointer refers to a local manager from here on. It has to be put back before that
    // manager goes out of scope, or it would dangle.
    qro_common::FontManager* const old = std::exchange(qro_common::FontManager::instance, &fonts);
    RecordingAttribute paint;
    // Bold isn't asked for here; it comes from the registered font name.
    paint.SetFontStyle(fonts.Register("Missing ExtraBold"), false, false);
    EXPECT_TRUE(paint.HasFlag(Attribute::BOLD));
    paint.SetFontStyle(fonts.Register("Missing"), false, false);
    EXPECT_FALSE(paint.HasFlag(Attribute::BOLD));
    qro_common::FontManager::instance = old;
}

TEST(Stroke, SplitsItsType) {
    Stroke stroke;
    const auto set = [&stroke](int type, bool keep = false) {
        stroke.SetType(static_cast<StrokeType::TYPE>(type), keep);
        return std::pair<int, int>(stroke.GetDashType(), stroke.GetCompoundStyle());
    };
    // One number holds both dash and compound style. Type 7 is a dash with compound style 1, while
    // 31, 32 and 34 select compound styles and fall back to dash 3.
    EXPECT_EQ(set(7), std::pair(7, 1));
    EXPECT_EQ(set(31), std::pair(3, 2));
    EXPECT_EQ(set(32), std::pair(3, 5));
    EXPECT_EQ(set(34), std::pair(3, 5));
    // With the second argument set only the type itself is stored, so dash and compound style are
    // still those of 34.
    EXPECT_EQ(set(5, true), std::pair(3, 5));
    EXPECT_EQ(stroke.GetType(), 5);
}

TEST(Stroke, OwnsItsPathEffect) {
    Stroke stroke;
    stroke.SetPathEffect(new DashPathEffect({1, 2}));
    // Setting the pointer the stroke already holds must not delete the effect.
    stroke.SetPathEffect(stroke.GetPathEffect());
    Stroke copy(stroke);
    copy = *&copy;
    stroke = copy;
    ASSERT_NE(stroke.GetPathEffect(), nullptr);
    // Copies hold separate effects with equal intervals. A shared pointer would be deleted twice.
    EXPECT_NE(stroke.GetPathEffect(), copy.GetPathEffect());
    EXPECT_EQ(static_cast<DashPathEffect*>(copy.GetPathEffect())->GetIntervals(),
              (std::vector<float>{1, 2}));
}

TEST(Shader, TakesOnlyBitmapsThatTile) {
    AffineTransform matrix;
    matrix.SetToScale(2, 2);
    // With false as the last argument the shader takes over the new bitmap, so nothing else here
    // deletes it.
    const std::unique_ptr<BitmapShader> owner(Shader::CreateBitmapShader(
        new TestBitmap(2, 2, BitmapType::ARGB_8888), matrix, Shader::REPEAT, Shader::CLAMP, false));
    EXPECT_TRUE(owner->IsBitmapReady());
    EXPECT_EQ(owner->GetLocalMatrix().GetMatrix()[0], 2);

    TestBitmap small(2, 2, BitmapType::ARGB_4444);
    TestBitmap shared(2, 2, BitmapType::RGB_565);
    // This bitmap lives on the stack, so a shader that refuses it must not delete it either. The
    // matrix is dropped along with it.
    const BitmapShader refuses(&small, matrix, Shader::REPEAT, Shader::CLAMP, false);
    EXPECT_FALSE(refuses.IsBitmapReady());
    EXPECT_EQ(refuses.GetLocalMatrix().GetType(), AffineTransform::IDENTITY);
    EXPECT_EQ(BitmapShader(&shared, matrix, Shader::REPEAT, Shader::CLAMP, true).GetBitmap(),
              &shared);

    const unsigned int colors[] = {0xFF000000, 0xFFFFFFFF};
    const SweepGradient sweep(1, 2, colors, nullptr, 2);
    EXPECT_EQ(sweep.GetColors().size(), 2u);
    EXPECT_TRUE(sweep.GetPositions().empty());
}

TEST(Bitmap, HandsOverAndConvertsPixels) {
    TestBitmap source(2, 1, BitmapType::ARGB_8888);
    const unsigned char pixels[] = {200, 0, 100, 128, 1, 2, 3, 255};
    std::copy(std::begin(pixels), std::end(pixels), source.GetRow(0));
    TestBitmap target(2, 1, BitmapType::ARGB_8888);
    EXPECT_EQ(BitmapUtil::ConvertARGB8888IntoRGB888(source, &target), &target);
    // Colours are multiplied by alpha: 200 * 128 / 255 is 100, or 0x64, and 100 becomes 50, or
    // 0x32. The first byte ends up lowest in the pixel value. The opaque pixel keeps its colours.
    EXPECT_EQ(target.GetPixel(0, 0), 0x80320064u);
    EXPECT_EQ(target.GetPixel(1, 0), 0xFF030201u);

    TestBitmap taker(9, 9, BitmapType::ARGB_8888);
    taker.SetBitmap(&target);
    EXPECT_EQ(taker.GetWidth(), 2u);
    EXPECT_EQ(taker.GetPixel(1, 0), 0xFF030201u);
    // The pixels were moved, not copied, so the giver is left without any.
    EXPECT_FALSE(target.IsValid());
    EXPECT_EQ(BitmapUtil::ConvertARGB8888IntoRGB888(target, &taker), &taker);
}

TEST(Canvas, KnowsUtf8LeadBytes) {
    // Continuation bytes, 0x80 to 0xBF, and the bytes 0xFE and 0xFF cannot start a character and
    // give 7. The old five and six byte forms are still counted.
    const std::pair<unsigned char, int> cases[] = {{0x41, 1}, {0x7F, 1}, {0x80, 7}, {0xBF, 7},
                                                   {0xC3, 2}, {0xE4, 3}, {0xF0, 4}, {0xF8, 5},
                                                   {0xFC, 6}, {0xFE, 7}, {0xFF, 7}};
    for (const auto& [lead, count] : cases)
        EXPECT_EQ(Canvas::GetUtf8CharByteCount(lead), count) << int{lead};
}

// What other tests rely on.
TEST(RecordingCanvas, FollowsTransformAndClip) {
    RecordingCanvas canvas;
    Stroke stroke;
    stroke.SetWidth(2.5f);
    RecordingAttribute paint;
    paint.SetStroke(&stroke);
    paint.SetColor(0xFF112233);
    canvas.SetAttribute(&paint);
    {
        // Restores the canvas at the end of the block, so the line drawn afterwards is no longer
        // translated.
        const CanvasStateGuard guard(canvas);
        canvas.Translate(100, 50);
        canvas.PushClip(0, 0, 10, 20);
        // Offset 1 and length 1 pick just the second character.
        canvas.DrawString(u"aé", 1, 1, 3, 4, true);
        Rect clip;
        EXPECT_TRUE(canvas.GetClipBounds(clip));
        // Bounds come back in the translated coordinates, without the 100 and 50.
        EXPECT_EQ(clip, Rect(0, 0, 10, 20));
        canvas.PopClip();
    }
    canvas.DrawLine(0, 0.5f, 10, 20);
    EXPECT_EQ(canvas.GetSaveDepth(), 0);
    EXPECT_EQ(canvas.GetTexts("Draw"),
              (std::vector<std::string>{"DrawString é 3 4", "DrawLine 0 0.5 10 20"}));
    EXPECT_EQ(canvas.GetCalls()[1].originX, 100);
    EXPECT_EQ(canvas.GetCalls()[2].strokeWidth, 2.5f);
    EXPECT_EQ(canvas.GetCalls()[2].color, 0xFF112233);
}

}  // namespace
