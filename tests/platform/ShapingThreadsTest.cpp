/*
 * Shapes the same words in four threads at once, each with its own builder, and expects every
 * thread to get the same glyphs as the first. The threads share the font manager's fonts, and the
 * global cache is emptied before they start.
 */
#include <gtest/gtest.h>

#include <thread>

#include "fonts/FontManager.h"
#include "platform/shaping/BidiParagraphBuilder.h"
#include "platform/shaping/ComplexScriptCacheManager.h"
#include "support/TestFonts.h"
#include "text/shaping/BidiParagraphInfo.h"

namespace qro_ni {
namespace {

// Pages are laid out and drawn at the same time.
TEST(ShapingThreadsTest, ShareFontsAndResults) {
    test_support::StartTestFonts();
    // Runs left by other tests in this process could otherwise answer for the threads.
    ComplexScriptCacheManager::GetInstance().Clear();
    const int font = qro_common::FontManager::instance->GetFontIndex("Noto Sans Arabic");
    const auto shapeWords = [font] {
        BidiParagraphBuilder builder;
        std::vector<int> glyphs;
        // 36 letters in words of three characters give 108 glyphs, hence the check for more than
        // 100.
        for (char16_t letter = 0x0627; letter < 0x064B; ++letter) {
            qro_text_ctrl::ParagraphInfo text;
            text.AddChar(letter, font, false, false);
            text.AddChar(0x0628);
            text.AddChar(letter, font, true, false);
            qro_text_ctrl::BidiParagraphInfo result;
            builder.Build(result, text, true);
            for (const auto& record : result.GetReshapeInfos())
                glyphs.push_back(record.glyph);
        }
        return glyphs;
    };
    std::vector<std::vector<int>> results(4);
    std::vector<std::thread> threads;
    // The vector has its full size before any thread starts, and each thread writes only its own
    // element, so no lock is needed.
    for (std::vector<int>& result : results)
        threads.emplace_back([&] { result = shapeWords(); });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_GT(results.front().size(), 100);
    for (const std::vector<int>& result : results)
        EXPECT_EQ(result, results.front());
}

}  // namespace
}  // namespace qro_ni
