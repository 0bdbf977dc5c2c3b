/*
 * Checks how a paint turns encoded bytes into glyphs, measures and outlines them, and how
 * typefaces are loaded from font files and map between characters and glyphs. The paint tests
 * share a fixture that sets up a regular face at size 100 before each test; settings made inside a
 * test stay on the paint for its later expectations. The typeface tests work without a paint, and
 * the last of them compares against HarfBuzz, which opens the same font file by itself. The fonts
 * have to be installed below the folder in kFonts.
 */
#include <gtest/gtest.h>
#include <hb.h>

#include <string>
#include <vector>

#include "platform/standin/skia/SkPaint.h"
#include "platform/standin/skia/SkPath.h"

namespace {

const std::string kFonts = "/usr/share/fonts/";

// The index picks a face within a collection; files with a single face use 0.
SkRefPtr<SkTypeface> face(const std::string& file, int index = 0) {
    return SkRefPtr<SkTypeface>::Adopt(SkTypeface::CreateFromFile((kFonts + file).c_str(), index));
}

class SkPaintTest : public testing::Test {
protected:
    void SetUp() override {
        // The temporary reference ends with this statement, so the paint has to hold one of its
        // own.
        paint_.setTypeface(face("truetype/liberation/LiberationSans-Regular.ttf").get());
        // A fatal failure in SetUp keeps the test body from running without a font.
        ASSERT_NE(paint_.getTypeface(), nullptr);
        paint_.setTextSize(100);
    }

    // The length counts bytes in every encoding, and the encoding stays set on the paint
    // afterwards.
    std::u32string charactersOf(const void* text, size_t length, SkPaint::TextEncoding encoding) {
        paint_.setTextEncoding(encoding);
        SkGlyphRun run;
        paint_.addGlyphs(text, length, 0, 0, &run);
        return run.text;
    }

    SkPaint paint_;
};

TEST_F(SkPaintTest, TakesWholeCharactersUpToTheLength) {
    const auto utf8 = SkPaint::kUTF8_TextEncoding;
    const auto utf16 = SkPaint::kUTF16_TextEncoding;
    const auto utf32 = SkPaint::kUTF32_TextEncoding;
    const char32_t wide[] = {U'x', U'y'};
    EXPECT_EQ(charactersOf(wide, 1, utf32), U"x");
    // A started group of four bytes counts as a character: 1 or 2 bytes reach x, 5 bytes reach y.
    EXPECT_EQ(charactersOf(wide, 2, utf32), U"x");
    EXPECT_EQ(charactersOf(wide, 5, utf32), U"xy");
    EXPECT_EQ(charactersOf(wide, 4, utf8), U"x") << "zeros draw nothing";

    const char16_t pair[] = {0xD83D, 0xDE00, u'z'};
    EXPECT_EQ(charactersOf(pair, 6, utf16), U"\U0001F600z");
    // Two bytes hold only the first half of the surrogate pair, which still gives one character.
    EXPECT_EQ(charactersOf(pair, 2, utf16).size(), 1u) << "never reads beyond the length";

    EXPECT_EQ(charactersOf("a\xC3\xA9\xF0\x9F\x98\x80", 7, utf8), U"a\u00E9\U0001F600");
    EXPECT_EQ(charactersOf("\xC3", 1, utf8), U"\u00C3") << "a broken byte stands for itself";
    EXPECT_EQ(charactersOf(nullptr, 4, utf8), U"");
}

TEST_F(SkPaintTest, MeasuresWithScaleButWithoutEffects) {
    // An "a" of this face is 1139 of 2048 units wide, an "i" 455.
    const float a = 100 * 1139 / 2048.0f;
    const float i = 100 * 455 / 2048.0f;
    EXPECT_FLOAT_EQ(paint_.measureText("ai", 2), a + i);
    // Only the scale may change the widths, so 55.6 becomes 27.8 in spite of the bold and slanted
    // settings.
    paint_.setTextScaleX(0.5f);
    paint_.setFakeBoldText(true);
    paint_.setTextSkewX(-0.25f);
    float widths[2] = {};
    EXPECT_EQ(paint_.getTextWidths("ai", 2, widths), 2);
    EXPECT_FLOAT_EQ(widths[0], a / 2);
    EXPECT_FLOAT_EQ(widths[1], i / 2);

    SkPaint::FontMetrics metrics;
    EXPECT_NEAR(paint_.getFontMetrics(&metrics), 115, 0.1);
    // Ascents are negative because y grows downwards. The 115 above also includes a gap of about
    // 3.3 besides 90.5 + 21.2.
    EXPECT_NEAR(metrics.ascent, -90.5, 0.1);
    EXPECT_NEAR(metrics.descent, 21.2, 0.1);
    EXPECT_LT(metrics.top, metrics.ascent);
    EXPECT_NEAR(paint_.getFontMetrics(nullptr, 10), 11.5, 0.01);
}

TEST_F(SkPaintTest, OutlinesStandOnTheBaselineAndLeanRight) {
    SkPath upright;
    paint_.getTextPath("I", 1, 10, 200, &upright);
    EXPECT_NEAR(upright.getBounds().bottom, 200, 0.01);
    EXPECT_NEAR(upright.getBounds().top, 200 - 68.8, 0.1);
    // Points move right by a quarter of their height above the baseline: the top at 68.8 moves by
    // 17.2, the foot not at all.
    paint_.setTextSkewX(-0.25f);
    SkPath leaning;
    paint_.getTextPath("I", 1, 10, 200, &leaning);
    EXPECT_FLOAT_EQ(leaning.getBounds().left, upright.getBounds().left);
    EXPECT_NEAR(leaning.getBounds().right, upright.getBounds().right + 68.8 / 4, 0.1);
}

TEST_F(SkPaintTest, BoldFacesAreNotMadeBolder) {
    paint_.setFakeBoldText(true);
    EXPECT_GT(paint_.fakeBoldWidth(), 0);
    // The bold setting is still on; only the face has changed.
    paint_.setTypeface(face("truetype/liberation/LiberationSans-Bold.ttf").get());
    EXPECT_EQ(paint_.fakeBoldWidth(), 0);
}

TEST(SkTypefaceTest, LoadsFacesOfCollectionsAndRefusesTheRest) {
    const SkRefPtr<SkTypeface> first = face("opentype/noto/NotoSansCJK-Regular.ttc", 0);
    const SkRefPtr<SkTypeface> third = face("opentype/noto/NotoSansCJK-Regular.ttc", 2);
    ASSERT_TRUE(first && third);
    // The Japanese and the Chinese face draw this character differently.
    EXPECT_NE(first->glyphOf(U'\u76F4'), third->glyphOf(U'\u76F4'));
    EXPECT_EQ(
        SkTypeface::CreateFromFile((kFonts + "opentype/noto/NotoSansCJK-Regular.ttc").c_str(), 99),
        nullptr);
    EXPECT_EQ(SkTypeface::CreateFromFile("/etc/passwd"), nullptr);
    EXPECT_EQ(SkTypeface::CreateFromFile("/no/such/file"), nullptr);
    EXPECT_EQ(SkTypeface::CreateFromFile(nullptr), nullptr);
}

/// The texts of the glyphs that a text is shaped into.
std::vector<std::u32string> shapedTexts(const std::string& file, const char* text) {
    const SkRefPtr<SkTypeface> typeface = face(file);
    hb_blob_t* blob = hb_blob_create_from_file((kFonts + file).c_str());
    hb_face_t* shape = hb_face_create(blob, 0);
    hb_font_t* font = hb_font_create(shape);
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text, -1, 0, -1);
    // Shaping needs the script and direction, which are guessed here from the text.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font, buffer, nullptr, 0);
    unsigned count = 0;
    // After shaping, codepoint holds a glyph index of the font. The array belongs to the buffer,
    // so it is read before the buffer is destroyed.
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    std::vector<std::u32string> texts;
    for (unsigned i = 0; i < count; ++i) {
        texts.push_back(typeface->textOf(glyphs[i].codepoint));
    }
    hb_buffer_destroy(buffer);
    hb_font_destroy(font);
    hb_face_destroy(shape);
    hb_blob_destroy(blob);
    return texts;
}

TEST(SkTypefaceTest, TellsWhatShapedGlyphsStandFor) {
    using Texts = std::vector<std::u32string>;
    EXPECT_EQ(shapedTexts("truetype/crosextra/Carlito-Regular.ttf", "office"),
              (Texts{U"o", U"ffi", U"c", U"e"}));
    EXPECT_EQ(shapedTexts("truetype/noto/NotoSansDevanagari-Regular.ttf", "क्षत्र"),
              (Texts{U"क्ष", U"त्र"}));
    // From the left: meem, lam and alef in one, seen.
    EXPECT_EQ(shapedTexts("truetype/noto/NotoSansArabic-Regular.ttf", "سلام"),
              (Texts{U"\u0645", U"\uFEFB", U"\u0633"}));
}

}  // namespace
