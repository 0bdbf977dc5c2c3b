/*
 * Measures characters with real test fonts and checks the pools in which the results are kept. A
 * set of run fonts and a size are turned into an index by GetRunFontsSizeIndex, the index leads to
 * a RunFontsSize, and that names entries in the shared FontSizeStorage. RunFontsMeasureInfo does
 * the measuring and leaves the widths in that storage, from where the overloads without it can
 * read them. So a character has to be measured once before a plain lookup finds it. The last test
 * does this from two threads at once.
 */
#include <gtest/gtest.h>

#include <thread>

#include "base/characters/CharacterType.h"
#include "fonts/Font.h"
#include "fonts/FontManager.h"
#include "fonts/metrics/FontMetrics.h"
#include "support/TestFonts.h"
#include "text/TextUtils.h"
#include "text/formats/RunFonts.h"
#include "text/measure/FontSizeStorage.h"
#include "text/measure/RunFontsMeasureInfo.h"
#include "text/measure/RunFontsSizeStorage.h"
#include "text/shaping/CharInfo.h"

using namespace qro_text_ctrl;
using qro_base::CharacterType;
using qro_common::FontManager;
using qro_text::RunFonts;

namespace {

// Widths come out in twentieths of a point: at size 12 the letter A measures 240 * 1366 / 2048,
// about 160.1, in Liberation Sans and about 144.0 in Liberation Mono.
constexpr float SANS_A = 1366 / 2048.0f;  // Liberation Sans, as a fraction of the size
constexpr float MONO = 1229 / 2048.0f;    // Liberation Mono
// Lies above 0xFFFF, so it doesn't fit one UTF-16 unit.
constexpr unsigned int GRINNING_FACE = 0x1F600;

// Runs in Liberation Sans, with Liberation Mono for the high-ANSI characters.
class TextMeasureTest : public testing::Test {
protected:
    // The fonts are started first because the manager is used right afterwards. The set of fonts
    // registered here is the first in its pool, and GetIndex relies on that by passing index 0.
    void SetUp() override {
        test_support::StartTestFonts();
        FontManager& fonts = *FontManager::instance;
        sans_ = fonts.Register("Liberation Sans");
        mono_ = fonts.Register("Liberation Mono");
        runFonts_.Register(RunFonts(sans_, sans_, mono_, sans_, 0, 0));
    }

    int GetIndex(float size, bool bold = false) {
        return TextUtils::GetRunFontsSizeIndex(runFontsSizes_, fontSizes_, runFonts_, 0, size, bold,
                                               false);
    }

    int sans_ = -1;
    int mono_ = -1;
    qro_common::Storage<RunFonts> runFonts_;
    qro_renderer::FontSizeStorage fontSizes_;
    RunFontsSizeStorage runFontsSizes_;
};

// Hands out the same metrics whatever font index is set, so a difference between two fonts can't
// come from their files. The pointer leads to the member, and a change to it counts from the next
// Measure.
class FixedMeasurer : public FontMeasurer {
public:
    const qro_common::FontMetrics* ResolveFontMetrics() override { return &metrics; }
    qro_common::FontMetrics metrics;
};

}  // namespace

TEST_F(TextMeasureTest, InternsTheFontsOfRuns) {
    const int index = GetIndex(12);
    EXPECT_EQ(GetIndex(12), index);
    // Three of the four fonts are the same, so a set takes two entries, one for Sans and one for
    // Mono. Bold needs two of its own, which makes four below.
    EXPECT_EQ(fontSizes_.GetSize(), 2);
    EXPECT_NE(GetIndex(12, true), index);
    EXPECT_EQ(fontSizes_.GetSize(), 4);
    EXPECT_EQ(runFontsSizes_.Get(index).GetAsciiSize(), runFontsSizes_.Get(index).GetCsSize());
    // The pool holds a single set of fonts, so index 7 is out of range and must throw rather than
    // fall back to another set.
    EXPECT_THROW(
        TextUtils::GetRunFontsSizeIndex(runFontsSizes_, fontSizes_, runFonts_, 7, 12, false, false),
        std::out_of_range);
}

TEST_F(TextMeasureTest, MeasuresEachCharacterWithItsFont) {
    const RunFontsSize& sizes = runFontsSizes_.Get(GetIndex(12));
    RunFontsMeasureInfo info;
    info.SetRunFontsSize(fontSizes_, sizes);

    // The type of a character picks the font, not its code: the same A is about 160.1 wide as a
    // basic or East Asian character and about 144.0 as type 3 or Latin, which use the high-ANSI
    // font.
    const struct {
        int charType;
        float ratio;
    } cases[] = {{CharacterType::TYPE_BASIC, SANS_A},
                 {CharacterType::TYPE_EAST_ASIAN, SANS_A},
                 {3, MONO},
                 {CharacterType::TYPE_LATIN, MONO}};
    for (const auto& c : cases) {
        // This overload measures, and the one below reads what it stored, so the two calls can't
        // change places.
        EXPECT_NEAR(TextUtils::GetCharacterWidth(info, fontSizes_, c.charType, u'A'), c.ratio * 240,
                    0.01);
        CharInfo character;
        character.code = 'A';
        character.charType = c.charType;
        EXPECT_NEAR(TextUtils::GetCharacterWidth(sizes, fontSizes_, character), c.ratio * 240,
                    0.01);
    }

    CharInfo face;
    face.code = GRINNING_FACE;
    // Nothing has measured this character yet, so the lookup answers 0. The measurement in the
    // next step fills the storage, and the same lookup then gives the width.
    EXPECT_EQ(TextUtils::GetCharacterWidth(sizes, fontSizes_, face), 0);
    const float width = TextUtils::GetCharacterWidth(info, fontSizes_, face);
    EXPECT_GT(width, 0);
    EXPECT_EQ(TextUtils::GetCharacterWidth(sizes, fontSizes_, face), width);
    // The code points share their lower half.
    EXPECT_EQ(TextUtils::GetCharacterWidth(sizes, fontSizes_, face.charType, 0xF600), 0);
}

TEST_F(TextMeasureTest, WidensEastAsianLines) {
    const int cjk = FontManager::instance->GetFontIndex("Noto Sans CJK JP");
    // Without a font that is marked as CJK the second half would repeat the first, so the test
    // stops here instead.
    ASSERT_GE(cjk, 0);
    ASSERT_TRUE(FontManager::instance->GetFont(cjk)->cjk);
    FixedMeasurer measurer;
    measurer.metrics.ascent = 800;
    measurer.metrics.descent = -200;
    measurer.metrics.lineGap = 50;
    measurer.metrics.unitsPerEm = 1000;
    measurer.SetSize(200);

    measurer.SetFontIndex(sans_);
    measurer.Measure();
    // At size 200 the metrics scale to an ascent of 160, a descent of 40 and a gap of 10. The gap
    // goes on top of the ascent, hence 170.
    EXPECT_FLOAT_EQ(measurer.GetAscent(), 170);
    EXPECT_FLOAT_EQ(measurer.GetDescent(), 40);
    EXPECT_FLOAT_EQ(measurer.GetLeading(), 10);
    measurer.SetFontIndex(cjk);
    measurer.Measure();
    // For a CJK font the leading becomes 30 and is added above and below: 160 + 30 and 40 + 30.
    EXPECT_FLOAT_EQ(measurer.GetAscent(), 190);
    EXPECT_FLOAT_EQ(measurer.GetDescent(), 70);
    EXPECT_FLOAT_EQ(measurer.GetLeading(), 30);

    // Bitmap fonts have no em.
    measurer.metrics.unitsPerEm = 0;
    // Dividing by an em of 0 gives no usable number. Measuring again must also replace the 190 and
    // 70 from before.
    measurer.Measure();
    EXPECT_EQ(measurer.GetAscent(), 0);
    EXPECT_EQ(measurer.GetDescent(), 0);
}

// Background layout measures while the page is drawn.
TEST_F(TextMeasureTest, LayoutAndDrawingShareTheStorages) {
    // Both threads register the same 39 sizes and keep a reference into the pool while the other
    // may be adding to it. The references must therefore stay valid as the pool grows, and equal
    // sizes must end up in one entry whoever comes first. The measure info is local, so it isn't
    // shared.
    const auto measure = [this] {
        RunFontsMeasureInfo info;
        for (int size = 1; size < 40; ++size) {
            const int index = GetIndex(static_cast<float>(size));
            const RunFontsSize& sizes = runFontsSizes_.Get(index);
            info.SetRunFontsSize(fontSizes_, sizes);
            runFontsSizes_.AddRunFontsMetrics(index, info.GetRunFontsMetrics());
            for (char16_t c = u'A'; c <= u'Z'; ++c) {
                const float width = TextUtils::GetCharacterWidth(info, fontSizes_, 0, c);
                EXPECT_EQ(TextUtils::GetCharacterWidth(sizes, fontSizes_, 0, c), width);
            }
        }
    };
    std::thread layout(measure);
    measure();
    // Waits for the other thread before counting. A size registered twice would make more than 39
    // entries, and index 39, one past the last, has no metrics.
    layout.join();
    EXPECT_EQ(runFontsSizes_.GetSize(), 39);
    EXPECT_GT(runFontsSizes_.GetRunFontsMetrics(38)->ascii.ascent, 0);
    EXPECT_EQ(runFontsSizes_.GetRunFontsMetrics(39), nullptr);
}
