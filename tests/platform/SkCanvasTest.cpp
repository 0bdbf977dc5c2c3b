/*
 * Draws on small bitmaps and checks single pixels, or counts the painted ones, to pin down how
 * clips, matrices, blend modes, layers, text and bitmaps behave. The fixture's canvas paints into
 * the fixture's bitmap, which starts out empty, so at() and inked() see each drawing at once.
 * Other tests run one drawing lambda against two targets, such as a bitmap and a recorded picture,
 * and compare the outcome. Extreme numbers, damaged files and bitmaps without pixels must leave
 * the canvas usable or be refused.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <type_traits>
#include <vector>

#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkComposePathEffect.h"
#include "platform/standin/skia/SkDashPathEffect.h"
#include "platform/standin/skia/SkGradientShader.h"
#include "platform/standin/skia/SkPDFDocument.h"
#include "platform/standin/skia/SkPath1DPathEffect.h"
#include "platform/standin/skia/SkPicture.h"
#include "platform/standin/skia/SkStream.h"

namespace {

// Pixels keep red in the lowest byte, while an SkColor keeps it in the third: the color 0xFFFF0000
// is stored as the pixel 0xFF0000FF. Colors passed to drawing calls and pixels read back therefore
// look swapped.
constexpr SkPMColor kWhite = 0xFFFFFFFF;
constexpr SkPMColor kRed = 0xFF0000FF;
constexpr SkPMColor kBlue = 0xFFFF0000;
constexpr SkPMColor kNothing = 0;

// Copies of a bitmap share its pixels, which the tests rely on: they give one to a canvas and read
// the result from another.
SkBitmap newBitmap(int width, int height, SkBitmap::Config config = SkBitmap::kARGB_8888_Config) {
    SkBitmap bitmap;
    bitmap.setConfig(config, width, height);
    EXPECT_TRUE(bitmap.allocPixels());
    return bitmap;
}

SkPaint fill(SkColor color) {
    SkPaint paint;
    paint.setColor(color);
    return paint;
}

SkPaint pen(float width) {
    SkPaint paint;
    paint.setStyle(SkPaint::kStroke_Style);
    paint.setStrokeWidth(width);
    return paint;
}

class SkCanvasTest : public testing::Test {
protected:
    SkPMColor at(int x, int y) const { return bitmap_.getPixel(x, y); }

    /// How many pixels aren't empty.
    int inked() const {
        int count = 0;
        for (int y = 0; y < bitmap_.height(); ++y) {
            for (int x = 0; x < bitmap_.width(); ++x) {
                count += at(x, y) != kNothing;
            }
        }
        return count;
    }

    // Must stay above canvas_, which is built from it; members are initialized in the order of
    // their declaration.
    SkBitmap bitmap_ = newBitmap(100, 100);
    SkCanvas canvas_{bitmap_};
};

TEST_F(SkCanvasTest, RestoresMatrixAndClip) {
    // save() returns the number of states before the call, which is 1 on a fresh canvas.
    EXPECT_EQ(canvas_.save(), 1);
    EXPECT_TRUE(canvas_.clipRect({0, 0, 10, 10}));
    canvas_.translate(5, 5);
    SkRect bounds;
    EXPECT_TRUE(canvas_.getClipBounds(&bounds));
    // The bounds come back in the coordinates of the current matrix: 0 to 10 on the canvas, moved
    // by 5, reads as -5 to 5.
    EXPECT_EQ(bounds, (SkRect{-5, -5, 5, 5}));
    // With the translation this is 55 to 65 on the canvas, which shares nothing with 0 to 10, so
    // the clip becomes empty and both calls report it.
    EXPECT_FALSE(canvas_.clipRect({50, 50, 60, 60}));
    EXPECT_FALSE(canvas_.getClipBounds(&bounds));
    canvas_.restore();
    // There is no save() left for this one, and it must do nothing.
    canvas_.restore();
    EXPECT_TRUE(canvas_.getTotalMatrix().isIdentity());
    canvas_.drawColor(0xFFFF0000);
    EXPECT_EQ(at(99, 99), kRed) << "bytes are red, green, blue, alpha";
}

TEST_F(SkCanvasTest, ClipsMayGrowAgain) {
    canvas_.clipRect({0, 0, 10, 10});
    // The union adds a second square beside the first; the gap between them, where x is 30, stays
    // closed.
    canvas_.clipRect({50, 0, 60, 10}, SkRegion::kUnion_Op);
    SkPath hole;
    hole.addCircle(55, 5, 3);
    canvas_.clipPath(hole, SkRegion::kDifference_Op);
    canvas_.drawColor(0xFFFF0000);
    EXPECT_EQ(at(5, 5), kRed);
    EXPECT_EQ(at(30, 5), kNothing);
    // The centre of this pixel is about 5 away from the middle of the hole, whose radius is 3, so
    // it is still painted.
    EXPECT_EQ(at(51, 1), kRed);
    EXPECT_EQ(at(55, 5), kNothing);
    // Replacing forgets the earlier clips, but the canvas still ends at 100, so only the corner
    // from 90 on turns blue.
    canvas_.clipRect({90, 90, 1000, 1000}, SkRegion::kReplace_Op);
    canvas_.drawColor(0xFF0000FF);
    EXPECT_EQ(at(95, 95), kBlue);
    EXPECT_EQ(at(5, 5), kRed);
}

TEST_F(SkCanvasTest, ImpossibleDrawingsSpoilNoOthers) {
    const float infinite = INFINITY;
    const SkBitmap picture = newBitmap(4, 4);
    const auto draw = [&](SkCanvas& canvas) {
        canvas.drawBitmapRect(picture, nullptr, {10, 10, 20, infinite}, nullptr);
        canvas.drawBitmapRect(picture, nullptr, {0, 10, 1e-30f, 20}, nullptr);
        // The first gradient has an end at infinity. The second is 5 long but shrunk to 5e-10
        // pixels, so it would repeat billions of times within one pixel.
        for (const auto& [end, scale] : {std::pair(infinite, 1.0f), std::pair(5.0f, 1e-10f)}) {
            const SkPoint ends[] = {{0, 0}, {end, 0}};
            const SkColor colors[] = {0xFFFF0000, 0xFF0000FF};
            SkShader* gradient = SkGradientShader::CreateLinear(ends, colors, nullptr, 2,
                                                                SkShader::kRepeat_TileMode);
            gradient->setLocalMatrix(SkMatrix::Scale(scale, 1));
            SkPaint paint;
            paint.setShader(gradient);
            // The paint holds a reference of its own, so the gradient lives on until the paint is
            // gone.
            gradient->unref();
            canvas.drawRect({10, 10, 20, 20}, paint);
        }
        canvas.save();
        canvas.scale(1e5f, 30);
        // The matrix stretches this width of 1e10 by another 1e5 in one direction.
        canvas.drawLine(1, 1, 9, 9, pen(1e10f));
        canvas.restore();
        // An ordinary opaque rectangle over everything comes last: if it shows, the drawings
        // before it have left the canvas in order.
        canvas.drawRect({0, 0, 100, 100}, fill(0xFFFF0000));
    };
    draw(canvas_);
    EXPECT_EQ(at(50, 50), kRed);

    auto* page = new SkPDFDevice({100, 100}, {100, 100}, SkMatrix());
    SkCanvas onPage(page);
    draw(onPage);
    SkDynamicMemoryWStream file;
    SkPDFDocument document(&file);
    document.appendPage(page);
    page->unref();
    EXPECT_TRUE(document.finish());
}

// Every mode acts inside the shape only.
TEST_F(SkCanvasTest, ModesLeaveTheRestAlone) {
    const SkColor source = 0x80FF0000;
    const SkColor destination = 0xC00000FF;
    for (int mode = 0; mode <= SkXfermode::kXor_Mode; ++mode) {
        // The source mode overwrites whatever the previous round left, so each mode starts from
        // the same half-transparent blue.
        canvas_.drawColor(destination, SkXfermode::kSrc_Mode);
        SkPaint paint = fill(source);
        SkXfermode* xfermode = SkXfermode::Create(static_cast<SkXfermode::Mode>(mode));
        paint.setXfermode(xfermode);
        // Create() may return null, as for the default mode, which needs no object.
        if (xfermode) {
            xfermode->unref();
        }
        canvas_.drawRect({10, 10, 20, 20}, paint);
        const SkPMColor before = SkPreMultiplyColor(destination);
        const SkPMColor expected = SkXfermode::Blend(static_cast<SkXfermode::Mode>(mode),
                                                     SkPreMultiplyColor(source), before);
        EXPECT_EQ(at(50, 50), before) << mode;
        for (int shift = 0; shift < 32; shift += 8) {
            // Each of the four channels may be off by one, because the two ways of computing may
            // round differently.
            EXPECT_NEAR(int(at(15, 15) >> shift & 0xFF), int(expected >> shift & 0xFF), 1) << mode;
        }
    }
}

TEST_F(SkCanvasTest, StrokesHairlinesAndSurvivesFlatMatrices) {
    canvas_.scale(10, 10);
    // A width of 0 means one pixel whatever the matrix. From 1 to 9 at a scale of 10 makes 80
    // pixels, all in the row 20.
    canvas_.drawLine(1, 2.05f, 9, 2.05f, pen(0));
    EXPECT_EQ(inked(), 80) << "one pixel high at any scale";
    canvas_.save();
    // This matrix squeezes everything onto a line and can't be inverted, so the four drawings that
    // follow must add no pixel.
    canvas_.scale(0, 1);
    canvas_.drawLine(0, 0, 5, 5, pen(1));
    canvas_.drawRect({0, 0, 5, 5}, fill(0xFF000000));
    canvas_.drawBitmap(newBitmap(2, 2), 0, 0);
    canvas_.drawText("x", 1, 0, 5, SkPaint());
    canvas_.restore();
    EXPECT_EQ(inked(), 80);
    canvas_.drawLine(0, 5, 10, 5, pen(1));
    EXPECT_EQ(inked(), 80 + 1000) << "the canvas still works";
}

TEST_F(SkCanvasTest, DrawsWhatReachesFarOutside) {
    canvas_.drawRect({-1e9f, 10, 1e9f, 20}, fill(0xFFFF0000));
    EXPECT_EQ(at(0, 15), kRed);
    EXPECT_EQ(at(99, 15), kRed);
    EXPECT_EQ(at(50, 25), kNothing);
    // The line is 4 wide around 50, so it covers the rows 48 to 51.
    canvas_.drawLine(-3e8f, 50, 3e8f, 50, pen(4));
    EXPECT_EQ(at(50, 49), 0xFF000000);
    // What these two paint is left open; the rectangle after them must come out as usual.
    canvas_.drawLine(0, 0, NAN, 50, pen(4));
    canvas_.drawRect({0, 90, INFINITY, 95}, fill(0xFF000000));
    canvas_.drawRect({0, 60, 10, 70}, fill(0xFFFF0000));
    EXPECT_EQ(at(5, 65), kRed);
}

// Figures of very many lines take a road of their own through clips that aren't rectangles.
TEST_F(SkCanvasTest, LinesLookTheSameHoweverManyPointsTheyHave) {
    const auto draw = [](int pointCount) {
        const SkBitmap bitmap = newBitmap(60, 40);
        SkCanvas canvas(bitmap);
        SkPath circle;
        circle.addCircle(35, 22, 15);
        // Set before the scaling, so the circle is measured in pixels while the line's points are
        // doubled in x.
        canvas.clipPath(circle);
        canvas.scale(2, 1);
        SkPath line;
        line.moveTo(0, 10);
        for (int i = 1; i < pointCount; ++i) {
            const auto part = static_cast<float>(i) / static_cast<float>(pointCount - 1);
            // The points all lie on the straight line from (0, 10) to (30, 30), so their number
            // must not change the look.
            line.lineTo(30 * part, 10 + 20 * part);
        }
        canvas.drawPath(line, pen(4));
        return bitmap;
    };
    const SkBitmap few = draw(2);
    const SkBitmap many = draw(4097);
    // On the canvas the line runs from (0, 10) to (60, 30). It passes both tested pixels, but only
    // the first lies inside the circle.
    EXPECT_NE(few.getPixel(30, 20), 0u);
    EXPECT_EQ(few.getPixel(5, 12), 0u);
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 60; ++x) {
            // Compares the alpha alone, with room for small differences in the smoothed edges.
            EXPECT_NEAR(few.getPixel(x, y) >> 24, many.getPixel(x, y) >> 24, 8) << x << ' ' << y;
        }
    }
}

TEST_F(SkCanvasTest, FillAndStrokeOfNoWidthIsAFill) {
    SkPaint paint = fill(0xFF000000);
    paint.setStyle(SkPaint::kStrokeAndFill_Style);
    canvas_.drawRect({10, 10, 20, 20}, paint);
    // With a stroke width of 0 only the fill's 10 by 10 pixels remain; a hairline would have added
    // to them.
    EXPECT_EQ(inked(), 100);
    paint.setStrokeWidth(2);
    paint.setColor(0x80000000);
    canvas_.drawColor(0, SkXfermode::kClear_Mode);
    canvas_.drawRect({10, 10, 20, 20}, paint);
    // A stroke of 2 reaches one pixel outward on each side: 12 by 12 is 144.
    EXPECT_EQ(inked(), 144);
    // The first pixel lies under both the stroke and the fill, the second under the fill only.
    // Painting half-transparent black twice would make the first darker.
    EXPECT_EQ(at(10, 10), at(15, 15)) << "the two don't add up";
}

TEST_F(SkCanvasTest, DrawsBitmapsOfEveryKind) {
    for (const auto config : {SkBitmap::kA8_Config, SkBitmap::kRGB_565_Config,
                              SkBitmap::kARGB_4444_Config, SkBitmap::kARGB_8888_Config}) {
        SkBitmap small = newBitmap(3, 3, config);
        // The first column stays empty. Enlarged ten times, it covers 10 to 20 on the canvas, and
        // the painted two cover 20 to 40.
        SkCanvas(small).drawRect({1, 0, 3, 3}, fill(0xFF0000FF));
        canvas_.drawColor(0xFFFFFFFF);
        canvas_.drawBitmapRect(small, nullptr, {10, 10, 40, 40});
        // This kind stores only alpha, so the color comes from the paint, which is black by
        // default.
        const SkPMColor expected = config == SkBitmap::kA8_Config ? 0xFF000000 : kBlue;
        EXPECT_EQ(at(20, 10), expected) << config;
        EXPECT_EQ(at(39, 39), expected) << config;
        // The empty column lets the white through, except in the 565 kind: it has no alpha, so its
        // zeros are opaque black.
        EXPECT_EQ(at(15, 15), config == SkBitmap::kRGB_565_Config ? 0xFF000000 : kWhite) << config;
        EXPECT_EQ(at(40, 40), kWhite) << config;
    }
}

TEST_F(SkCanvasTest, DrawsPartsOfBitmaps) {
    SkBitmap halves = newBitmap(4, 2);
    SkCanvas(halves).drawColor(0xFFFF0000);
    SkCanvas(halves).drawRect({2, 0, 4, 2}, fill(0xFF0000FF));
    SkPaint smooth;
    smooth.setFilterLevel(1);
    // Smoothing mixes neighbouring pixels. At the left edge of this part the neighbour is red, and
    // it must not leak in.
    const SkIRect right{2, 0, 4, 2};
    canvas_.drawBitmapRect(halves, &right, {10, 10, 50, 50}, &smooth);
    EXPECT_EQ(at(10, 10), kBlue) << "no red from the other half, no fading edge";
    EXPECT_EQ(at(49, 49), kBlue);
    // Two columns are asked for, but the bitmap ends after column 3. That column fills 60 to 70,
    // and the half from 70 on stays empty.
    const SkIRect beyond{3, 0, 5, 2};
    canvas_.drawBitmapRect(halves, &beyond, {60, 60, 80, 80});
    EXPECT_EQ(at(69, 70), kBlue);
    EXPECT_EQ(at(70, 70), kNothing) << "the bitmap has nothing there";
}

TEST_F(SkCanvasTest, LayersArePaintedInOnePiece) {
    SkPaint half;
    half.setAlpha(128);
    canvas_.saveLayer(nullptr, &half);
    canvas_.drawRect({0, 0, 50, 50}, fill(0xFF000000));
    canvas_.drawRect({25, 25, 75, 75}, fill(0xFF000000));
    canvas_.drawText("H", 1, 80, 90, SkPaint());
    // Until restore() the drawings live in the layer and the bitmap below is untouched.
    EXPECT_EQ(inked(), 0);
    canvas_.restore();
    // Both rectangles cover this pixel. The alpha of 128 is applied once to the finished layer;
    // applied to each rectangle, it would have given about 192.
    EXPECT_EQ(at(30, 30) >> 24, 128u);
    EXPECT_EQ(at(60, 60) >> 24, 128u);
}

TEST_F(SkCanvasTest, TextStopsAtTheClip) {
    SkPaint text = fill(0xFFFF0000);
    text.setTextSize(40);
    canvas_.clipRect({0, 0, 50, 100});
    canvas_.drawText("HHHHHH", 6, 5, 50, text);
    EXPECT_GT(inked(), 100);
    canvas_.clipRect({50, 0, 100, 100}, SkRegion::kReplace_Op);
    canvas_.drawColor(0xFF0000FF);
    EXPECT_EQ(at(50, 40), kBlue);
    // No check follows: the call only has to return although the text starts absurdly far to the
    // left.
    canvas_.drawText("HHHHHH", 6, -1e30f, 50, text);
}

// What is recorded and drawn later is what would have been drawn at once.
TEST_F(SkCanvasTest, PicturesRepeatTheDrawing) {
    const auto draw = [](SkCanvas& canvas) {
        SkBitmap tile = newBitmap(8, 8);
        SkCanvas(tile).drawColor(0xFF00A000);
        SkPaint text;
        text.setAntiAlias(true);
        text.setTextSize(17);
        canvas.save();
        canvas.clipRect({5, 5, 80, 80});
        canvas.rotate(10);
        // The tile is green here, dark red for the next bitmap and the shader, and black at the
        // end. A recording must keep the pixels as they were at each call, or all three would come
        // out black.
        canvas.drawBitmap(tile, 20, 20);
        // The pixels belong to the caller, who goes on using them.
        SkCanvas(tile).drawColor(0xFFA00000);
        canvas.drawBitmap(tile, 40, 20);
        SkPaint tiled;
        const auto shader = SkRefPtr<SkShader>::Adopt(SkShader::CreateBitmapShader(
            tile, SkShader::kRepeat_TileMode, SkShader::kRepeat_TileMode));
        tiled.setShader(shader.get());
        canvas.drawOval({30, 50, 60, 70}, tiled);
        SkCanvas(tile).drawColor(0xFF000000);
        canvas.restore();
        canvas.drawText("one", 3, 10, 90, text);
        canvas.drawText("two", 3, 50, 90, text);
    };
    draw(canvas_);

    SkPicture picture;
    // The recording canvas comes from the picture, and drawing on it has to be over before
    // endRecording().
    draw(*picture.beginRecording(100, 100));
    picture.endRecording();
    SkDynamicMemoryWStream file;
    ASSERT_TRUE(picture.serialize(&file));
    const auto read =
        SkRefPtr<SkPicture>::Adopt(SkPicture::CreateFromStream(file.getData(), file.getSize()));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->width(), 100);
    const SkBitmap played = newBitmap(100, 100);
    SkCanvas player(played);
    read->draw(&player);
    // Two empty bitmaps would also be equal, so make sure that something was drawn.
    EXPECT_GT(inked(), 200);
    for (int y = 0; y < 100; ++y) {
        for (int x = 0; x < 100; ++x) {
            // ASSERT stops at the first wrong pixel instead of reporting up to 10,000 of them.
            ASSERT_EQ(played.getPixel(x, y), at(x, y)) << x << ", " << y;
        }
    }
}

TEST(SkPictureTest, KeepsEveryKindOfPaintInAFile) {
    // Takes over the reference that a new object starts with, whatever its class, so that nothing
    // below needs an unref().
    const auto own = [](auto* object) {
        return SkRefPtr<std::remove_pointer_t<decltype(object)>>::Adopt(object);
    };
    const auto draw = [&](SkCanvas& canvas) {
        const SkPoint ends[] = {{0, 0}, {60, 60}};
        const SkColor colors[] = {0xFFFF0000, 0x800000FF, 0xFF00FF00};
        const float dashes[] = {9, 4};
        SkPath bar;
        bar.addRect(0, -2, 4, 0);
        const auto dash = own(new SkDashPathEffect(dashes, 2, 1));
        const auto stamp = own(new SkPath1DPathEffect(bar, 4, 0, SkPath1DPathEffect::kMorph_Style));
        const auto both = own(new SkComposePathEffect(stamp.get(), dash.get()));
        const SkRefPtr<SkShader> shaders[] = {
            own(SkGradientShader::CreateLinear(ends, colors, nullptr, 3,
                                               SkShader::kMirror_TileMode)),
            own(SkGradientShader::CreateRadial({30, 30}, 20, colors, nullptr, 3,
                                               SkShader::kClamp_TileMode)),
            own(SkGradientShader::CreateSweep(30, 30, colors, nullptr, 3)),
        };
        SkPaint paint;
        // The xor mode further down also acts on what lies beneath; the layer keeps that to the
        // drawings made here.
        canvas.saveLayer(nullptr, nullptr);
        SkPath round;
        round.addCircle(40, 40, 38);
        canvas.clipPath(round);
        for (const auto& shader : shaders) {
            paint.setShader(shader.get());
            canvas.drawRect({0, 0, 50, 50}, paint);
            canvas.translate(15, 10);
        }
        // Assigning a whole new paint also drops the last shader, so the stroke's color doesn't
        // come from a gradient.
        paint = pen(4);
        paint.setPathEffect(both.get());
        // The temporary owner is gone at the end of the statement; the mode survives because the
        // paint has taken its own reference.
        paint.setXfermode(own(SkXfermode::Create(SkXfermode::kXor_Mode)).get());
        paint.setColorFilter(
            own(SkColorFilter::CreateModeFilter(0x80FF00FF, SkXfermode::kSrcATop_Mode)).get());
        canvas.drawOval({-20, -20, 30, 30}, paint);
        canvas.restore();
    };
    const SkBitmap direct = newBitmap(100, 100);
    SkCanvas canvas(direct);
    draw(canvas);
    SkPicture picture;
    draw(*picture.beginRecording(100, 100));
    picture.endRecording();
    SkDynamicMemoryWStream file;
    ASSERT_TRUE(picture.serialize(&file));

    const SkBitmap played = newBitmap(100, 100);
    SkCanvas player(played);
    const auto read = own(SkPicture::CreateFromStream(file.getData(), file.getSize()));
    ASSERT_TRUE(read);
    read->draw(&player);
    EXPECT_TRUE(played.hasSamePixels(direct));

    // Damaged files are refused, or at least draw without harm.
    std::vector<uint8_t> damaged(file.getData(), file.getData() + file.getSize());
    for (size_t i = 0; i < damaged.size(); i += 5) {
        // A file cut off after i bytes must be refused, the empty one for i = 0 included. The
        // bytes are undamaged at this point.
        EXPECT_EQ(SkPicture::CreateFromStream(damaged.data(), i), nullptr);
        // Changes one byte in a file of full length. Such a file may still load, and then it has
        // to be drawable; the same xor below puts the byte back before the next round.
        damaged[i] ^= 0x55;
        if (const auto odd = own(SkPicture::CreateFromStream(damaged.data(), damaged.size()))) {
            odd->draw(&player);
        }
        damaged[i] ^= 0x55;
    }
}

TEST(SkCanvasTargets, RefusesWhatCantBeDrawnOn) {
    // No pixels were ever allocated, so the drawing and the layer have no target and must be
    // ignored.
    SkBitmap none;
    SkCanvas nowhere(none);
    nowhere.drawColor(0xFF000000);
    nowhere.saveLayer(nullptr, nullptr);
    nowhere.restore();
    SkBitmap huge;
    huge.setConfig(SkBitmap::kARGB_8888_Config, 40000, 10);
    EXPECT_FALSE(huge.allocPixels());
    // Here the width alone is below the one refused above, but the pixels would take 3.6 billion
    // bytes.
    huge.setConfig(SkBitmap::kARGB_8888_Config, 30000, 30000);
    EXPECT_FALSE(huge.allocPixels());
}

}  // namespace
