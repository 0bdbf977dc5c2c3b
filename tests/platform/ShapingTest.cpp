/*
 * Shapes short Arabic, Devanagari and Thai strings and checks the records that come out for their
 * characters. The fixture keeps one input paragraph, one result and one builder; Build() refills
 * the first two, and Find() and GetGlyphs() then read the result, so they describe the latest
 * Build() only. The last test needs no fonts and works on a cache of its own.
 */
#include <gtest/gtest.h>

#include "fonts/FontManager.h"
#include "platform/shaping/BidiParagraphBuilder.h"
#include "platform/shaping/ComplexScriptCacheManager.h"
#include "support/TestFonts.h"
#include "text/shaping/BidiParagraphInfo.h"

namespace qro_ni {
namespace {

using qro_text_ctrl::BidiParagraphInfo;
using qro_text_ctrl::ParagraphInfo;

class ShapingTest : public testing::Test {
protected:
    void SetUp() override { test_support::StartTestFonts(); }

    // The default of -1 becomes the largest size_t, which no index reaches, so the text then stays
    // in one style. Input and result are cleared on each call, because a test may build several
    // times.
    void Build(std::u16string_view text, bool rightToLeft = false, size_t boldStart = -1) {
        const int font = qro_common::FontManager::instance->GetFontIndex("Noto Sans Arabic");
        info_.Clear();
        for (size_t i = 0; i < text.size(); ++i) {
            if (i == 0 || i == boldStart)
                info_.AddChar(text[i], font, i > 0, false);
            else
                info_.AddChar(text[i]);
        }
        result_.Clear();
        builder_.Build(result_, info_, rightToLeft);
    }

    // The characters before which a flag is set, by number.
    std::vector<uint32_t> Find(bool BidiParagraphInfo::ReshapeInfo::*flag) const {
        std::vector<uint32_t> found;
        for (const auto& record : result_.GetReshapeInfos()) {
            if (record.*flag)
                found.push_back(record.pos);
        }
        return found;
    }

    std::vector<int> GetGlyphs() const {
        std::vector<int> glyphs;
        for (const auto& record : result_.GetReshapeInfos())
            glyphs.push_back(record.glyph);
        return glyphs;
    }

    ParagraphInfo info_;
    BidiParagraphInfo result_;
    BidiParagraphBuilder builder_;
};

TEST_F(ShapingTest, TellsWhereTheCaretMayStand) {
    using Info = BidiParagraphInfo::ReshapeInfo;
    struct Case {
        const char* what;
        std::u16string text;
        std::vector<uint32_t> stops;
        // Not the complement of stops: the second letter of the pair in one glyph has no glyph
        // itself, yet the caret may stand before it.
        std::vector<uint32_t> withoutGlyph;
    };
    for (const Case& c : {
             Case{"a letter with a vowel sign", u"\u0628\u064E\u062A", {0, 2}, {1}},
             {"two letters in one glyph", u"\u0644\u0627", {0, 1}, {1}},
             {"a vowel that stands before its letter", u"\u0915\u093F\u0924", {0, 2}, {1}},
             {"two consonants in one glyph", u"\u0915\u094D\u0937\u0924", {0, 3}, {1, 2}},
         }) {
        SCOPED_TRACE(c.what);
        Build(c.text);
        EXPECT_EQ(Find(&Info::isBoundary), c.stops);
        EXPECT_EQ(Find(&Info::hasNoGlyph), c.withoutGlyph);
    }
}

// Such characters are drawn one by one, in whichever font has them.
TEST_F(ShapingTest, LeavesOutWhatTheFontLacks) {
    Build(u"\u0628\uFDFF\u062A");
    const std::vector<int> glyphs = GetGlyphs();
    ASSERT_EQ(glyphs.size(), 3);
    EXPECT_GT(glyphs[0], 0);
    // -1 marks a character the font can't draw. That differs from one whose glyph was merged into
    // its neighbour's, so hasNoGlyph stays unset here.
    EXPECT_EQ(glyphs[1], -1);
    EXPECT_TRUE(Find(&BidiParagraphInfo::ReshapeInfo::hasNoGlyph).empty());
}

TEST_F(ShapingTest, FindsWordsWithoutSpaces) {
    Build(u"สิทธิต่างมีเหตุผล");
    // The words have 5, 4, 2 and 6 characters, vowel and tone signs included, so the breaks fall
    // before 5, 9 and 11.
    EXPECT_EQ(Find(&BidiParagraphInfo::ReshapeInfo::mayBreakBefore),
              (std::vector<uint32_t>{5, 9, 11}));
}

TEST_F(ShapingTest, JoinsLettersOfDifferentFonts) {
    Build(u"\u0645\u0643\u062A\u0628\u0629");
    const std::vector<int> whole = GetGlyphs();
    Build(u"\u0645\u0643\u062A\u0628\u0629", false, 3);
    const std::vector<int> parts = GetGlyphs();
    ASSERT_EQ(parts.size(), whole.size());
    // Only the three letters before the change of style are compared. The third must keep its
    // joined form although the letter it joins is now in another style.
    EXPECT_TRUE(std::equal(parts.begin(), parts.begin() + 3, whole.begin()));
}

TEST_F(ShapingTest, FollowsTheDirectionOfTheText) {
    struct Case {
        std::u16string text;
        bool rightToLeft;
        bool expected;
    };
    // A letter's own direction wins over the argument; the comma has none, so there the argument
    // decides.
    for (const Case& c : {
             Case{u"\u0628", false, true},
             {u"\u0915", true, false},
             {u"\u060C", true, true},
             {u"\u060C", false, false},
         }) {
        Build(c.text, c.rightToLeft);
        EXPECT_EQ(result_.rightToLeft, c.expected);
    }
}

// What the font itself says, whatever the size.
TEST_F(ShapingTest, MeasuresInHundredthsOfTheFontSize) {
    Build(u"\u0628\u0650");
    const auto& records = result_.GetReshapeInfos();
    ASSERT_EQ(records.size(), 3);
    EXPECT_GT(records[0].xAdvance, 20);
    EXPECT_LT(records[0].xAdvance, 150);
    EXPECT_EQ(records[1].xAdvance, 0);
    EXPECT_LT(records[1].yOffset, 0) << "the vowel sign belongs under the letter";
}

TEST(ComplexScriptCacheTest, KeepsTheNewestRuns) {
    const auto makeKey = [](char16_t c) { return ShapedRunKey{.text = {c}, .length = 1}; };
    const auto run = std::make_shared<const ShapedRun>();
    ComplexScriptCacheManager cache(2000);
    // All the entries share one run, yet the 26 of them must exceed the limit of 2000 together,
    // about 77 each, for the first to be dropped.
    for (char16_t c = u'a'; c <= u'z'; ++c)
        cache.Add(makeKey(c), run);
    EXPECT_EQ(cache.Find(makeKey(u'a')), nullptr);
    EXPECT_EQ(cache.Find(makeKey(u'z')), run);

    // The direction is part of the key, so the same text the other way round must not find this
    // run.
    ShapedRunKey other = makeKey(u'z');
    other.rightToLeft = true;
    EXPECT_EQ(cache.Find(other), nullptr);
    cache.Clear();
    EXPECT_EQ(cache.Find(makeKey(u'z')), nullptr);
}

}  // namespace
}  // namespace qro_ni
