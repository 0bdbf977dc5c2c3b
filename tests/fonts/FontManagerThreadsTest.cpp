/*
 * Uses the shared FontManager from several threads at once and compares what they measured with a
 * pass made when the threads are done. The first test mixes measuring with registering names and
 * clearing the cache, the second calls Initialize again while a reader thread and older pointers
 * still use resolved fonts. Both work on the one FontManager::instance, so StartTestFonts has to
 * come first.
 */
#include "fonts/FontManager.h"

#include <atomic>
#include <string>
#include <thread>

#include <gtest/gtest.h>

#include "fonts/FontInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "support/TestFonts.h"

using qro_common::FontManager;

namespace {

TEST(FontManagerThreads, MeasureAndRegisterTogether) {
    test_support::StartTestFonts();
    FontManager& manager = *FontManager::instance;
    const char* fonts[] = {"Liberation Sans", "Calibri", "Noto Sans CJK KR", "Missing"};
    // Each call fills a vector of its own, so four threads can run this closure together and share
    // nothing but the manager. One call gives 4 fonts × 1788 characters × 2 widths = 14304 values.
    const auto measureAll = [&] {
        std::vector<float> widths;
        for (const char* name : fonts) {
            const int font = manager.Register(name);
            for (unsigned int character = 32; character < 0x3100; character += 7) {
                // ConfirmVisibleChar may replace both the font and the character, so it gets
                // copies and the pair asked for can still be measured beside them.
                int shownIn = font;
                unsigned int shown = character;
                manager.ConfirmVisibleChar(shownIn, shown, false, false);
                widths.push_back(manager.GetCharAdvanceRatio(font, character, true, false));
                widths.push_back(manager.GetCharAdvanceRatio(shownIn, shown, false, false));
            }
        }
        return widths;
    };

    // Sized before the threads start: each one assigns its own element and the vector never moves,
    // so no lock is needed.
    std::vector<std::vector<float>> results(4);
    std::vector<std::thread> threads;
    for (size_t i = 0; i < results.size(); ++i)
        threads.emplace_back([&, i] { results[i] = measureAll(); });
    for (int i = 0; i < 200; ++i) {
        manager.Register("Foo " + std::to_string(i));
        // Clears at 0, 50, 100 and 150, while the threads may be measuring.
        if (i % 50 == 0)
            manager.ClearCacheInfo();
    }
    for (std::thread& thread : threads)
        thread.join();
    for (const auto& widths : results)
        EXPECT_EQ(widths, measureAll());
}

// A font is installed while documents are laid out.
TEST(FontManagerThreads, StartsAgainWhileOthersMeasure) {
    test_support::StartTestFonts();
    FontManager& manager = *FontManager::instance;
    const int sans = manager.GetFontIndex("Liberation Sans");
    const int missing = manager.Register("Missing again");
    const float width = manager.GetCharAdvanceRatio(sans, 'A', false, false);
    const auto measure = [&](int font) {
        const qro_common::FontInfo* shown = manager.ResolveSystemFontInfo(font, false, false);
        const qro_common::FontMetrics* metrics = manager.ResolveFontMetrics(font);
        const std::string& name = manager.GetLocaleFontName(font);
        // Reads through the pointers when it is called, not when it is made. A closure made before
        // Initialize therefore shows whether the old objects still live.
        return [shown, metrics, &name] {
            return *shown->filePath + ' ' + std::to_string(metrics->ascent) + ' ' + name;
        };
    };

    std::atomic<bool> isOver = false;
    std::thread reader([&] {
        while (!isOver) {
            for (const int font : {sans, missing}) {
                EXPECT_NE(measure(font)(), "");
                EXPECT_EQ(manager.GetCharAdvanceRatio(sans, 'A', false, false), width);
                EXPECT_GE(manager.GetDefaultFontIndexByCharType(0), -1);
            }
        }
    });
    for (int start = 0; start < 5; ++start) {
        const auto held = measure(sans);
        const auto heldMissing = measure(missing);
        const std::string before = held() + heldMissing();
        EXPECT_TRUE(manager.Initialize(false));
        EXPECT_EQ(held() + heldMissing(), before);
    }
    // The reader leaves its loop only through this flag, and it must be joined before
    // ForgetOldFonts, since it works with resolved pointers in each round.
    isOver = true;
    reader.join();
    manager.ForgetOldFonts();
    EXPECT_EQ(manager.GetCharAdvanceRatio(sans, 'A', false, false), width);
}

}  // namespace
