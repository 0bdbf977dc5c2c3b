/*
 * Draws one sheet with text, paths, a gradient, a clipped bitmap and a rotated box through the
 * Skia replacement, once into a bitmap and once into a PDF. The bitmap is saved as PNG, decoded
 * again and checked at a few pixels. The PDF is read by pdfinfo and pdftotext, which shows whether
 * its pages have the right size and its text can still be found. Each PDF test draws on a device
 * first, appends it to the document as a page, and looks at the result only after finish.
 */
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <string>

#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkDashPathEffect.h"
#include "platform/standin/skia/SkGradientShader.h"
#include "platform/standin/skia/SkImageDecoder.h"
#include "platform/standin/skia/SkImageEncoder.h"
#include "platform/standin/skia/SkPDFDocument.h"
#include "platform/standin/skia/SkStream.h"
#include "support/CommandOutput.h"

namespace {

using test_support::GetCommandOutput;

const std::string kFonts = "/usr/share/fonts/";

// Adopt takes over the reference that CreateFromFile hands out, so the face is released with the
// pointer. The index chooses one face of a collection such as a .ttc file.
SkRefPtr<SkTypeface> loadFace(const std::string& file, int index = 0) {
    return SkRefPtr<SkTypeface>::Adopt(SkTypeface::CreateFromFile((kFonts + file).c_str(), index));
}

/// One character a call, as the engine draws.
float drawCharacters(SkCanvas& canvas, const std::u32string& text, float x, float y,
                     const SkPaint& paint) {
    for (const char32_t& character : text) {
        canvas.drawText(&character, 2, x, y, paint);
        // Moves on by the measured width of each character alone, so there is no kerning, and
        // joined scripts must arrive already shaped.
        x += paint.measureText(&character, 2);
    }
    return x;
}

// Squares of 8 pixels, blue where the sum of column and row is even: pixel (36, 36) lies in column
// 4 and row 4, and 8 is even.
SkBitmap checkerboard() {
    SkBitmap bitmap;
    bitmap.setConfig(SkBitmap::kARGB_8888_Config, 64, 64);
    EXPECT_TRUE(bitmap.allocPixels());
    for (int y = 0; y < 64; ++y) {
        for (int x = 0; x < 64; ++x) {
            bitmap.setPixel(x, y,
                            SkPreMultiplyColor((x / 8 + y / 8) % 2 ? 0xFFD02020 : 0xFF2040C0));
        }
    }
    return bitmap;
}

// Shared by the PNG and PDF tests, whose expected pixels and words depend on the coordinates, the
// colours and the order of drawing here.
void drawSheet(SkCanvas& canvas) {
    canvas.drawColor(0xFFFFFFFF);

    SkPaint text;
    text.setAntiAlias(true);
    text.setTextEncoding(SkPaint::kUTF32_TextEncoding);
    text.setStyle(SkPaint::kStrokeAndFill_Style);
    text.setTextSize(24);
    // The pointer returned by loadFace dies at the end of this statement; the face lives on
    // through the reference that the paint holds.
    text.setTypeface(loadFace("truetype/liberation/LiberationSerif-Regular.ttf").get());
    drawCharacters(canvas, U"Quiet words, drawn finely", 20, 40, text);
    text.setTypeface(loadFace("opentype/noto/NotoSansCJK-Regular.ttc", 2).get());
    drawCharacters(canvas, U"文字排版很清楚", 20, 76, text);

    // Shaped letters come as glyph numbers, in the order in which they stand on the page.
    const SkRefPtr<SkTypeface> arabic = loadFace("truetype/noto/NotoNaskhArabic-Regular.ttf");
    text.setTypeface(arabic.get());
    text.setTextEncoding(SkPaint::kGlyphID_TextEncoding);
    std::u32string shaped;
    // From left to right this is the last letter, the joined pair in the middle and the first
    // letter, because Arabic is read from the right.
    for (const char32_t form : {U'\uFEE1', U'\uFEFC', U'\uFEB3'}) {
        // Glyph numbers mean something only in the face they come from, so this face has to be the
        // one set in the paint.
        shaped += arabic->glyphOf(form);
    }
    drawCharacters(canvas, shaped, 220, 76, text);
    // The next words are characters again and would otherwise be taken for glyph numbers.
    text.setTextEncoding(SkPaint::kUTF32_TextEncoding);

    text.setTypeface(loadFace("truetype/liberation/LiberationSans-Regular.ttf").get());
    text.setFakeBoldText(true);
    // As y grows downwards, a negative skew leans the letters to the right.
    text.setTextSkewX(-0.25f);
    text.setColor(0xFF205090);
    drawCharacters(canvas, U"Leaning and heavy", 20, 108, text);

    SkPath wave;
    wave.moveTo(20, 140);
    wave.cubicTo(120, 90, 180, 190, 300, 140);
    SkPaint pen;
    pen.setAntiAlias(true);
    pen.setStyle(SkPaint::kStroke_Style);
    pen.setStrokeWidth(4);
    pen.setColor(0xFF107040);
    // Dashes of 14 with gaps of 6, starting at the beginning of the first dash.
    const float intervals[] = {14, 6};
    pen.setPathEffect(SkRefPtr<SkPathEffect>::Adopt(new SkDashPathEffect(intervals, 2, 0)).get());
    canvas.drawPath(wave, pen);

    // The colours run from the left edge of the rectangle below to its right edge; equal y values
    // make the gradient horizontal.
    const SkPoint ends[] = {{20, 0}, {140, 0}};
    const SkColor colors[] = {0xFFFFC000, 0xFFC00060};
    SkPaint fill;
    fill.setAntiAlias(true);
    fill.setShader(
        SkRefPtr<SkShader>::Adopt(
            SkGradientShader::CreateLinear(ends, colors, nullptr, 2, SkShader::kClamp_TileMode))
            .get());
    canvas.drawRoundRect({20, 170, 140, 250}, 16, 16, fill);

    // The clip must end with this block, or the box at x = 300 would be cut away: the circle
    // reaches only from 164 to 236.
    canvas.save();
    SkPath circle;
    circle.addCircle(200, 210, 36);
    canvas.clipPath(circle);
    canvas.drawBitmapRect(checkerboard(), nullptr, {160, 170, 240, 250});
    canvas.restore();

    canvas.save();
    canvas.translate(300, 210);
    canvas.rotate(30);
    SkPaint box;
    box.setAntiAlias(true);
    box.setColor(0x802060A0);
    canvas.drawRect({-30, -20, 30, 20}, box);
    canvas.restore();
}

/// The same sheet on a screen and on paper.
class DrawingShow : public testing::Test {
protected:
    void SetUp() override {
        // A folder of the caller's choice keeps the pictures for a look at them.
        if (const char* kept = getenv("SHOW_FOLDER")) {
            folder_ = kept;
            keeps_ = true;
            return;
        }
        std::string name = testing::TempDir() + "drawing-XXXXXX";
        // Replaces the six X in place, hence the writable buffer.
        ASSERT_NE(mkdtemp(name.data()), nullptr);
        folder_ = name;
    }
    void TearDown() override {
        // A folder chosen by the caller may hold other files and must not be deleted.
        if (!keeps_) {
            std::filesystem::remove_all(folder_);
        }
    }
    std::string path(const std::string& name) const { return folder_ / name; }

    std::filesystem::path folder_;
    bool keeps_ = false;
};

TEST_F(DrawingShow, DrawsIntoPng) {
    SkBitmap page;
    page.setConfig(SkBitmap::kARGB_8888_Config, 360, 270);
    ASSERT_TRUE(page.allocPixels());
    SkCanvas canvas(page);
    drawSheet(canvas);

    const std::unique_ptr<SkImageEncoder> encoder(
        SkImageEncoder::Create(SkImageEncoder::kPNG_Type));
    ASSERT_TRUE(encoder->encodeFile(path("sheet.png").c_str(), page, 100));
    SkBitmap read;
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    ASSERT_TRUE(SkImageDecoder::DecodeFile(path("sheet.png").c_str(), &read, SkBitmap::kNo_Config,
                                           SkImageDecoder::kDecodePixels_Mode, &format));
    EXPECT_EQ(format, SkImageDecoder::kPNG_Format);
    EXPECT_EQ(read.getPixel(2, 2), 0xFFFFFFFF);
    // This point is 35 pixels left of and above the centre of the circle, a distance of about 49
    // against a radius of 36.
    EXPECT_EQ(read.getPixel(165, 175), 0xFFFFFFFF) << "outside the round clip";
    // The board is drawn 80 pixels wide from 64, so point 45 inside it falls on source pixel 36,
    // in a blue square.
    EXPECT_EQ(read.getPixel(205, 215), SkPreMultiplyColor(0xFF2040C0)) << "inside it";
    // The centre of the box stays in place when it is rotated. Alpha 0x80 on white turns red 0x20
    // into 0x8F, green 0x60 into 0xAF and blue 0xA0 into 0xCF; a stored pixel has blue in the
    // higher byte and red in the lowest.
    EXPECT_EQ(read.getPixel(300, 210), 0xFFCFAF8F) << "half-transparent blue on white";
}

TEST_F(DrawingShow, WritesPdfWithTextAndPageSizes) {
    SkFILEWStream stream(path("sheet.pdf").c_str());
    ASSERT_TRUE(stream.isValid());
    SkPDFDocument document(&stream);
    for (const SkISize size : {SkISize{360, 270}, SkISize{595, 842}}) {
        const auto device =
            SkRefPtr<SkPDFDevice>::Adopt(new SkPDFDevice(size, size, SkCanvas().getTotalMatrix()));
        SkCanvas canvas(device.get());
        drawSheet(canvas);
        document.appendPage(device.get());
    }
    ASSERT_TRUE(document.finish());

    const std::string info = GetCommandOutput("pdfinfo -l 2 " + path("sheet.pdf"));
    EXPECT_NE(info.find("Page    1 size:  360 x 270 pts"), std::string::npos) << info;
    EXPECT_NE(info.find("Page    2 size:  595 x 842 pts"), std::string::npos) << info;
    // Reads the second page only, so that each line of the sheet occurs once.
    const std::string text = GetCommandOutput("pdftotext -f 2 " + path("sheet.pdf") + " -");
    const size_t latin = text.find("Quiet words, drawn finely");
    const size_t chinese = text.find("文字排版很清楚");
    const size_t heavy = text.find("Leaning and heavy");
    EXPECT_LT(latin, chinese) << text;
    EXPECT_LT(chinese, heavy) << text;
    // npos is the largest possible value, so with the two comparisons above this one check proves
    // that all three lines were found.
    EXPECT_NE(heavy, std::string::npos) << text;
    // The letters come back in reading order, the reverse of drawing, and the joined pair in its
    // isolated form U+FEFB instead of the final form U+FEFC.
    EXPECT_NE(text.find("س\uFEFBم"), std::string::npos) << text;
}

TEST_F(DrawingShow, FindsHollowLettersInPdf) {
    SkFILEWStream stream(path("hollow.pdf").c_str());
    const SkISize paper{360, 270};
    const auto device = SkRefPtr<SkPDFDevice>::Adopt(new SkPDFDevice(paper, paper, SkMatrix()));
    SkCanvas canvas(device.get());
    SkPaint text;
    text.setTypeface(loadFace("truetype/liberation/LiberationSans-Regular.ttf").get());
    text.setTextSize(40);
    // Outlined letters must remain text in the file, just like filled ones, and not become mere
    // paths.
    for (const SkPaint::Style style : {SkPaint::kStroke_Style, SkPaint::kFill_Style}) {
        text.setStyle(style);
        canvas.drawText("Words", 5, 20, style == SkPaint::kStroke_Style ? 60 : 160, text);
    }
    SkPDFDocument document(&stream);
    document.appendPage(device.get());
    ASSERT_TRUE(document.finish());
    EXPECT_EQ(GetCommandOutput("pdftotext " + path("hollow.pdf") + " -"), "Words\nWords\n\n\f");
}

TEST(PdfText, OfAnySizeLeavesTheFileWhole) {
    const SkISize paper{360, 270};
    // PDF numbers have no exponents, so sizes such as 1e-6 or 1e30 cannot be written in the short
    // form that C would print. Each size gets its own document, so that a failure names it.
    for (const float size : {1e-6f, 0.01f, 9999.f, 40000.f, 1e9f, 1e30f}) {
        const auto device = SkRefPtr<SkPDFDevice>::Adopt(new SkPDFDevice(paper, paper, SkMatrix()));
        SkCanvas canvas(device.get());
        SkPaint text;
        text.setTypeface(loadFace("truetype/liberation/LiberationSans-Regular.ttf").get());
        text.setTextSize(size);
        canvas.drawText("odd", 3, 20, 40, text);
        SkDynamicMemoryWStream stream;
        SkPDFDocument document(&stream);
        document.appendPage(device.get());
        EXPECT_TRUE(document.finish()) << size;
    }
}

}  // namespace
