/*
 * Draws on small pages in memory and checks the result by the bounds, the number and the colours
 * of the inked pixels. Most tests go through Draw, which clears the page, brings the paint up to
 * date, runs the drawing code and returns the bounds of the ink; the page keeps its pixels until
 * the next Draw, so single colours can be checked afterwards. Attribute, stroke and canvas state
 * live as long as the test and carry over from one Draw to the next. Many expectations also check
 * that drawing leaves the paint, the transformation and the clip as they were.
 */
#include "platform/graphics/SkiaCanvas.h"

#include <gtest/gtest.h>

#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/Stroke.h"
#include "common/shapes/PatternImageValue.h"
#include "fonts/FontManager.h"
#include "platform/graphics/SkiaPath.h"
#include "platform/graphics/SkiaPdfCanvas.h"
#include "support/TestFonts.h"
#include "support/TestPage.h"

namespace {

using qro_graphics::Bitmap;
using qro_graphics::Rect;
using qro_graphics::Region;
using qro_ni::SkiaAttribute;
using qro_ni::SkiaCanvas;
using qro_renderer::Attribute;
using qro_renderer::Canvas;
using qro_renderer::Stroke;
using qro_renderer::StrokeType;
using test_support::TestPage;

constexpr unsigned int BLACK = 0xFF000000;
constexpr unsigned int WHITE = 0xFFFFFFFF;

// Holds a page of 200 x 100 pixels with its canvas and attribute. The two references point into
// the page, so the page has to be declared before them.
class SkiaCanvasTest : public testing::Test {
protected:
    // The bounds of what the function draws on a blank page.
    template <typename Function>
    Rect Draw(Function draw) {
        page.Clear();
        // Settings made before the call reach the paint here, ahead of the drawing code.
        page.Update();
        draw();
        return page.GetInk();
    }

    TestPage page{200, 100};
    SkiaCanvas& canvas = page.GetCanvas();
    SkiaAttribute& attribute = page.GetAttribute();
    Stroke stroke;
};

TEST_F(SkiaCanvasTest, TransformsAndClips) {
    canvas.PushClip(0, 0, 10, 10);
    canvas.Translate(5, 5);
    // Popping the clip undoes the translation as well: the next rectangle is neither cut at 10 nor
    // moved by 5.
    canvas.PopClip();
    EXPECT_EQ(Draw([&] { canvas.FillRect(0, 0, 20, 20); }), Rect(0, 0, 20, 20));

    const auto drawInState = [&](auto change) {
        return Draw([&] {
            // Restores the canvas at the end of the scope, so each change below starts from the
            // same state.
            const qro_ni::SkiaCanvasRestorer restorer(canvas);
            change();
            canvas.FillRect(10, 20, 4, 2);
        });
    };
    // Mirrors at the middle of the rectangle, y = 20 + 40 / 2 = 40: the span 20 to 22 becomes 58
    // to 60.
    EXPECT_EQ(drawInState([&] {
                  canvas.Flip({10, 20, 30, 40}, Canvas::FLIP_VERTICAL);
              }),
              Rect(10, 58, 4, 2));
    // The middle is at x = 10 + 30 / 2 = 25, so 10 to 14 becomes 36 to 40.
    EXPECT_EQ(drawInState([&] {
                  canvas.Flip({10, 20, 30, 40}, Canvas::FLIP_HORIZONTAL);
              }),
              Rect(36, 20, 4, 2));
    // The origin moves to (50, 10) and the axes turn by 90 degrees, so (x, y) lands on (50 - y, 10
    // + x): 20 to 22 in y becomes 28 to 30 in x.
    EXPECT_EQ(drawInState([&] { canvas.RotateAxis(Rect(50, 10, 1, 1), 90); }), Rect(28, 20, 2, 4));
    EXPECT_EQ(drawInState([&] {
                  canvas.ClipRect({0, 0, 12, 100}, Region::INTERSECT);
              }),
              Rect(10, 20, 2, 2));
    EXPECT_EQ(drawInState([&] {
                  canvas.ClipRect({0, 0, 12, 100}, Region::DIFFERENCE);
              }),
              Rect(12, 20, 2, 2));
    // The first clip misses the rectangle entirely, so ink can only appear if the second one
    // replaces it; 11 - 10 leaves a width of 1.
    EXPECT_EQ(drawInState([&] {
                  canvas.ClipRect({0, 0, 5, 5}, Region::INTERSECT);
                  canvas.ClipRect({0, 0, 11, 100}, static_cast<Region::OP>(9));
              }),
              Rect(10, 20, 1, 2))
        << "unknown operations replace the clip";

    float length = 0;
    canvas.Save();
    // Turns the x axis towards the line from (0, 0) to (0, 10) and returns the line's length
    // through the last argument.
    EXPECT_TRUE(canvas.RotateAxis(0, 0, 0, 10, length));
    EXPECT_EQ(length, 10);
    EXPECT_NEAR(canvas.GetTrasnformIndex(3), 1, 1e-6) << "the x axis points down";
    // Without this the scales below would be read from a turned matrix.
    canvas.Restore();
    canvas.Scale(2, 3);
    EXPECT_EQ(canvas.GetTrasnformIndex(0), 2);
    EXPECT_EQ(canvas.GetTrasnformIndex(4), 3);
}

TEST_F(SkiaCanvasTest, BringsThePaintUpToDate) {
    attribute.SetAlpha(128);
    attribute.SetFlag(Attribute::ITALIC, true);
    attribute.SetTextSkewX(0.5f);
    stroke.SetWidth(7);
    stroke.SetCap(StrokeType::SQUARE_CAP);
    stroke.SetJoin(StrokeType::BEVEL_JOIN);
    attribute.SetStroke(&stroke);
    page.Update();
    const SkPaint& paint = attribute.GetSkPaint();
    EXPECT_EQ(paint.getAlpha(), 128u);
    // The italic flag decides the slant here, not the 0.5 set above.
    EXPECT_EQ(paint.getTextSkewX(), -0.25f);
    EXPECT_EQ(paint.getStrokeWidth(), 7);
    EXPECT_EQ(paint.getStrokeCap(), SkPaint::kSquare_Cap);
    EXPECT_EQ(paint.getStrokeJoin(), SkPaint::kBevel_Join);

    attribute.SetStroke(nullptr);
    // The factor applies to the paint alone: 128 * 0.5 = 64, while the attribute's own alpha stays
    // 128, as the copy below shows.
    attribute.UpdatePaint(0.5f);
    EXPECT_EQ(paint.getAlpha(), 64u);
    // Without a stroke the paint goes back to plain defaults instead of keeping the 7 and the
    // square cap.
    EXPECT_EQ(paint.getStrokeWidth(), 0);
    EXPECT_EQ(paint.getStrokeCap(), SkPaint::kButt_Cap);
    EXPECT_EQ(paint.getStrokeMiter(), 4);

    // The caller owns the copy.
    const std::unique_ptr<Attribute> copy(canvas.CloneAttribute());
    EXPECT_EQ(copy->GetAlpha(), 128);
    EXPECT_TRUE(copy->HasFlag(Attribute::ITALIC));
}

TEST_F(SkiaCanvasTest, DrawsShapes) {
    EXPECT_EQ(Draw([&] { canvas.DrawCircle(50, 50, 0); }), Rect());
    EXPECT_EQ(Draw([&] { canvas.FillCircle(50, 50, 10); }), Rect(40, 40, 20, 20));
    EXPECT_EQ(Draw([&] { canvas.FillRoundRect(10, 10, 30, 20, 5, 5); }), Rect(10, 10, 30, 20));
    EXPECT_EQ(page.GetColor(10, 10), WHITE) << "the corner is round";
    EXPECT_EQ(page.GetColor(25, 20), BLACK);
    EXPECT_EQ(Draw([&] { canvas.DrawRect(10, 10, 30, 20); }), Rect()) << "there is no stroke";

    // In this mode the plain rectangle is still filled, but the rounded one draws nothing.
    attribute.SetDrawingMode(Attribute::DIRECT);
    EXPECT_EQ(Draw([&] { canvas.FillRect(10, 10, 30, 20); }), Rect(10, 10, 30, 20));
    EXPECT_EQ(Draw([&] { canvas.FillRoundRect(10, 10, 30, 20, 5, 5); }), Rect());
    attribute.SetDrawingMode(Attribute::AS_PATH);

    attribute.SetPatternStyle(qro_common::PatternImageValue::DK_HORZ);
    attribute.SetColor(0xFFFF0000);
    attribute.SetSecondColor(0xFF0000FF);
    // The bounds don't matter here; the call is made for the pixels it leaves on the page.
    Draw([&] { canvas.FillRect(0, 0, 16, 16); });
    EXPECT_EQ(page.GetColor(3, 0), 0xFFFF0000);
    // Row 2 shows the second colour, and row 8 is the first row of the next tile.
    EXPECT_EQ(page.GetColor(3, 2), 0xFF0000FF);
    EXPECT_EQ(page.GetColor(3, 8), 0xFFFF0000) << "the tile repeats";
}

TEST_F(SkiaCanvasTest, DrawsRectanglesWithTheirLineTypes) {
    attribute.SetStroke(&stroke);
    // Without smoothing, edges fall on whole pixels and the bounds can be compared exactly.
    attribute.SetAntiAlias(false);
    stroke.SetWidth(6);
    const auto drawType = [&](StrokeType::TYPE dashType) {
        stroke.SetDashType(dashType);
        const Rect ink = Draw([&] { canvas.DrawRect(20, 20, 100, 50); });
        // Compound lines are drawn with other widths, so the paint and the stroke must have their
        // own values back afterwards.
        EXPECT_EQ(attribute.GetSkPaint().getStrokeWidth(), 6);
        EXPECT_EQ(attribute.GetSkPaint().getStyle(), SkPaint::kFill_Style);
        EXPECT_EQ(stroke.GetWidth(), 6);
        return ink;
    };
    // The stroke is centred on the edge: 3 pixels outside each side give 20 - 3 = 17 and 100 + 6 =
    // 106.
    EXPECT_EQ(drawType(StrokeType::SOLID), Rect(17, 17, 106, 56));
    EXPECT_EQ(drawType(StrokeType::NO_LINE), Rect());
    EXPECT_EQ(drawType(StrokeType::THIN_THICK).width, 105) << "the outer line is thin";
    // The outline is 2 * (100 + 50) = 300 long, so more than 750 pixels means that well over a
    // third of the 6 pixels of width are inked.
    EXPECT_GT(page.CountInk(), 3 * 250);
    EXPECT_GT(drawType(StrokeType::THICK_THIN).width, 104);
    EXPECT_NEAR(drawType(StrokeType::DOUBLE).width, 104, 1);
}

TEST_F(SkiaCanvasTest, DrawsLines) {
    attribute.SetStroke(&stroke);
    attribute.SetAntiAlias(false);
    const auto drawType = [&](StrokeType::TYPE type, float width) {
        stroke.SetType(type);
        stroke.SetWidth(width);
        return Draw([&] { canvas.DrawLine(10, 50, 110, 50); });
    };
    EXPECT_EQ(drawType(StrokeType::SOLID, 2), Rect(10, 49, 100, 2));
    EXPECT_EQ(drawType(StrokeType::NO_LINE, 2), Rect());
    // A heavy line is drawn at one and a half times its width, 4 * 1.5 = 6, but the paint reads 4
    // again afterwards.
    EXPECT_EQ(drawType(StrokeType::HEAVY_SOLID, 4), Rect(10, 47, 100, 6));
    EXPECT_EQ(attribute.GetSkPaint().getStrokeWidth(), 4);
    EXPECT_LT(drawType(StrokeType::DASH, 2).width, 101);
    // The page still holds the dashed line of the Draw before.
    EXPECT_EQ(page.GetColor(15, 50), BLACK);
    EXPECT_EQ(page.GetColor(20, 50), WHITE) << "between two dashes";

    stroke.SetWidth(6);
    drawType(StrokeType::DOUBLE, 6);
    // The 6 pixels reach from 47 to 53, with a line at each side and a gap in the middle.
    EXPECT_EQ(page.GetColor(60, 48), BLACK);
    EXPECT_EQ(page.GetColor(60, 50), WHITE) << "between two parallel lines";
    EXPECT_EQ(page.GetColor(60, 52), BLACK);
}

TEST_F(SkiaCanvasTest, DrawsWavesFromTiles) {
    test_support::StartTestFonts();
    // The fixture's page was made before the fonts were started, so the wave gets a page of its
    // own.
    TestPage sheet(200, 100);
    attribute.SetStroke(&stroke);
    stroke.SetType(StrokeType::WAVE);
    // The other canvas borrows this attribute together with its stroke.
    sheet.GetCanvas().SetAttribute(&attribute);
    sheet.GetCanvas().DrawLine(10, 50, 105, 50);
    const Rect wave = sheet.GetInk();
    EXPECT_NEAR(wave.x, 10, 1);
    // The wave has to stop at the end of the line even if that falls inside a tile.
    EXPECT_NEAR(wave.x + wave.width, 105, 1);
    EXPECT_GT(wave.height, 2);

    // Lengths come from files.
    sheet.GetCanvas().DrawLine(10, 80, 3e9f, 80);
    EXPECT_EQ(sheet.GetInk().width, 190);
}

TEST_F(SkiaCanvasTest, DrawsArrowHeads) {
    attribute.SetStroke(&stroke);
    attribute.SetPaintStyle(Attribute::STROKE);
    attribute.SetAntiAlias(false);
    stroke.SetWidth(10);
    EXPECT_EQ(canvas.GetArrowRadius(), 54);
    stroke.SetWidth(100);
    // The radius doesn't grow in step with the stroke: ten times the width gives only two and a
    // half times the radius.
    EXPECT_EQ(canvas.GetArrowRadius(), 135);
    stroke.SetWidth(10);
    // From here four units make one pixel, so the widths and radii above shrink to a quarter on
    // the page.
    canvas.Scale(0.25f, 0.25f);

    const auto drawPath = [&](const qro_ni::SkiaPath& path) {
        const Rect ink = Draw([&] { canvas.DrawPath(&path); });
        // Drawing heads must leave the transformation and the clip alone. In scaled units the page
        // measures 200 / 0.25 = 800 by 400.
        EXPECT_EQ(canvas.GetTrasnformIndex(0), 0.25f);
        Rect clip;
        EXPECT_TRUE(canvas.GetClipBounds(clip));
        EXPECT_EQ(clip, Rect(0, 0, 800, 400));
        return ink;
    };
    qro_ni::SkiaPath line;
    line.MoveTo(100, 200);
    line.LineTo(500, 200);
    // A stroke of 10 units is 2.5 pixels high.
    EXPECT_NEAR(drawPath(line).height, 3, 1);

    stroke.GetEndArrow().head = StrokeType::TRIANGLE_ARROW;
    const Rect arrow = drawPath(line);
    // The radius counts to both sides of the line: 2 * 54 / 4 = 27 pixels.
    EXPECT_NEAR(arrow.height, 2 * 54 / 4.0, 2) << "as high as its head";
    EXPECT_NEAR(arrow.x + arrow.width, 125, 1) << "the tip is the end of the line";
    EXPECT_EQ(page.GetColor(124, 48), WHITE) << "the line doesn't stick out beside the tip";

    // A curve that is shorter than its head.
    qro_ni::SkiaPath curve;
    curve.MoveTo(100, 200);
    // From 100 to 130 the curve is only 30 units long, less than the radius of 54.
    curve.CubicTo(110, 200, 120, 200, 130, 200);
    // The triangle at the end is still set, so this short curve carries two heads.
    stroke.GetStartArrow().head = StrokeType::OVAL_ARROW;
    EXPECT_GT(drawPath(curve).height, 2 * 54 / 4);

    qro_ni::SkiaPath dot;
    dot.MoveTo(100, 200);
    // The curve stays on one point and gives the head at the start no direction; nothing is drawn
    // then, not even the line that follows.
    dot.CubicTo(100, 200, 100, 200, 100, 200);
    dot.LineTo(500, 200);
    EXPECT_EQ(drawPath(dot), Rect());
}

TEST_F(SkiaCanvasTest, DrawsBitmaps) {
    EXPECT_FALSE(canvas.DrawBitmap(nullptr, 0, 0, Canvas::DEFAULT_COLORS));
    EXPECT_FALSE(canvas.DrawBitmapRect(nullptr, nullptr, Rect()));

    TestPage picture(10, 10);
    picture.GetCanvas().FillRect(4, 4, 2, 2);
    // Blank pixels don't count as ink, so the bounds are those of the small square, moved by (20,
    // 30).
    EXPECT_EQ(Draw([&] { canvas.DrawBitmap(picture.GetBitmap(), 20, 30, Canvas::DEFAULT_COLORS); }),
              Rect(24, 34, 2, 2));
    // The edges 4.7 and 6.1 become 4 and 6, as do 4.2 and 6.1: exactly the inked square, which
    // then fills the whole target.
    const Rect source(4.7f, 4.2f, 1.4f, 1.9f);
    EXPECT_EQ(Draw([&] {
                  canvas.DrawBitmapRect(picture.GetBitmap(), &source, {50, 10, 20, 30});
              }),
              Rect(50, 10, 20, 30))
        << "the edges of the source are truncated to whole pixels";
}

TEST_F(SkiaCanvasTest, MultipliesColorsByAlpha) {
    uint32_t pixels[] = {0x00FF8040, 0x80FF8040};
    // The bitmap works directly on the array, 8 bytes to a row, so the array has to outlive it.
    const std::unique_ptr<Bitmap> bitmap(qro_graphics::BitmapFactory::instance->Create(
        pixels, 2, 1, qro_graphics::BitmapType::ARGB_8888, 8));
    // The conversion happens in place and returns the same bitmap.
    EXPECT_EQ(&canvas.ConvertBitmapToMultiplyColorBitmap(*bitmap, true), bitmap.get());
    EXPECT_EQ(pixels[0], 0u);
    // With an alpha of 80 each colour is about halved: FF becomes 80, 80 becomes 40 and 40 becomes
    // 20.
    EXPECT_EQ(pixels[1], 0x80804020);
    // The first call has overwritten the pixel, and multiplying twice would darken it again.
    pixels[1] = 0x80FF8040;
    canvas.ConvertBitmapToMultiplyColorBitmap(*bitmap, false);
    // Passing false multiplies as before but also swaps the outer two colours.
    EXPECT_EQ(pixels[1], 0x80204080);
}

// Text needs the fonts before the canvas is made.
class SkiaCanvasTextTest : public SkiaCanvasTest {
protected:
    // Runs before the first fixture object exists, and so before its page and canvas.
    static void SetUpTestSuite() { test_support::StartTestFonts(); }

    SkiaCanvasTextTest() {
        attribute.SetTextEncoding(Attribute::UTF32);
        attribute.SetFontSize(30);
        UseFont("Liberation Sans");
    }
    void UseFont(const char* name) {
        attribute.SetFontIndex(qro_common::FontManager::instance->Register(name));
    }
    Rect DrawChar(char32_t character) {
        return Draw([&] { canvas.DrawChar(character, 50, 60); });
    }
};

TEST_F(SkiaCanvasTextTest, DrawsCharactersOfOtherFonts) {
    const Rect letter = DrawChar(U'H');
    EXPECT_NEAR(letter.height, 30 * 0.7f, 2);
    EXPECT_NEAR(letter.y + letter.height, 60, 1) << "it stands on the baseline";

    const int font = attribute.GetFontIndex();
    const SkTypeface* typeface = attribute.GetSkPaint().getTypeface();
    // Liberation Sans lacks this character, so another font has to supply it, close to a full
    // square of 30.
    const Rect han = DrawChar(U'漢');
    EXPECT_GT(han.width, 24);
    EXPECT_GT(page.CountInk(), 200) << "a real character is no empty box";
    // The other font is used for one character only; the index, the typeface and the scale have to
    // be back afterwards.
    EXPECT_EQ(attribute.GetFontIndex(), font);
    EXPECT_EQ(attribute.GetSkPaint().getTypeface(), typeface);
    EXPECT_EQ(attribute.GetSkPaint().getTextScaleX(), 1);

    // A combining mark has no width to compare.
    attribute.SetTextScaleX(0.5f);
    DrawChar(U'\u0BCD');
    DrawChar(U'\u3099');
    // What matters for the two marks is that the scale set above survives, whatever they draw.
    EXPECT_EQ(attribute.GetSkPaint().getTextScaleX(), 0.5f);
}

TEST_F(SkiaCanvasTextTest, DrawsTheSameTextInAllForms) {
    // The first form serves as the measure for the others: the same bounds and the same number of
    // inked pixels.
    const Rect word = Draw([&] { canvas.DrawString(U"né 😀", 4, 10, 60, true); });
    EXPECT_GT(word.width, 30);
    const int ink = page.CountInk();
    const auto expectSame = [&](auto draw) {
        EXPECT_EQ(Draw(draw), word);
        EXPECT_EQ(page.CountInk(), ink);
    };
    const std::string narrow = "né 😀";
    // The same four characters take 5 units in UTF-16, where the emoji is a pair, and 1 + 2 + 1 +
    // 4 = 8 bytes in UTF-8.
    const int bytes = static_cast<int>(narrow.size());
    for (const bool whole : {false, true}) {
        expectSame([&] { canvas.DrawString(U"né 😀", 4, 10, 60, whole); });
        expectSame([&] { canvas.DrawString(u"né 😀", 5, 10, 60, whole); });
        expectSame([&] { canvas.DrawString(u"--né 😀", 2, 5, 10, 60, whole); });
        expectSame([&] { canvas.DrawString(narrow, bytes, 10, 60, whole); });
        // Offset and length count characters here: the two skipped ones take three bytes, and the
        // four drawn ones take eight.
        expectSame([&] { canvas.DrawString("é-né 😀--", 2, 4, 10, 60, whole); });
        // A length beyond the end of the text stops at the end.
        expectSame([&] { canvas.DrawString("né 😀", 0, 100, 10, 60, whole); });
    }
    EXPECT_EQ(Draw([&] { canvas.DrawSimpleString(U"abc", 0, 10, 60); }), Rect());
}

TEST_F(SkiaCanvasTextTest, AddsEffects) {
    const Rect plain = DrawChar(U'I');
    const int ink = page.CountInk();
    const auto drawWith = [&](Attribute::Flag effect) {
        // This replaces the flags, so the effects don't add up from call to call.
        attribute.SetFlags(effect);
        return DrawChar(U'I');
    };
    const Rect shadow = drawWith(Attribute::SHADOW);
    EXPECT_EQ(shadow.x, plain.x);
    EXPECT_EQ(shadow.width, plain.width + 2);
    EXPECT_EQ(drawWith(Attribute::EMBOSS).width, plain.width + 1);
    // Engraving adds its extra pixel on the left, embossing on the right.
    EXPECT_EQ(drawWith(Attribute::ENGRAVE).x, plain.x - 1);
    drawWith(Attribute::OUTLINE);
    const int middle = static_cast<int>(plain.x + plain.width / 2);
    // Row 50 lies inside the letter, which stands on 60 and is about 21 pixels high.
    EXPECT_EQ(page.GetColor(middle, 50), WHITE) << "only the outline is drawn";
    EXPECT_GT(page.CountInk(), ink / 4);

    attribute.SetFlags(0);
    attribute.SetFontSize(60);
    Draw([&] {
        // The black ground makes the white inside of the letter visible.
        canvas.FillRect(0, 0, 200, 100);
        canvas.DrawSimpleStringPath("I", 50, 60);
    });
    // The stem's middle lies at about 0.14 of the font size: 60 * 0.14 = 8.4, cut to 8, gives x =
    // 58.
    const int stem = 50 + static_cast<int>(60 * 0.14f);
    EXPECT_EQ(page.GetColor(stem, 40), WHITE) << "hollow text is white inside";
    EXPECT_EQ(attribute.GetSkPaint().getStyle(), SkPaint::kFill_Style);
}

TEST_F(SkiaCanvasTextTest, LeansOnlyUprightFaces) {
    // The style reaches the paint at once, with no update in between. A real italic face must not
    // be slanted a second time.
    attribute.SetFontStyle(attribute.GetFontIndex(), false, true);
    EXPECT_EQ(attribute.GetSkPaint().getTextSkewX(), 0) << "the font has an italic face";
    // That of the stand-in, while its character is drawn.
    EXPECT_GT(DrawChar(U'漢').width, 24);
    EXPECT_EQ(attribute.GetSkPaint().getTextSkewX(), 0);

    // This font has no italic face, so the paint slants the upright one instead.
    attribute.SetFontStyle(qro_common::FontManager::instance->GetFontIndex("Noto Sans CJK JP"),
                           false, true);
    EXPECT_EQ(attribute.GetSkPaint().getTextSkewX(), -0.25f);
}

}  // namespace
