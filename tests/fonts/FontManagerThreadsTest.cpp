#include "fonts/FontManager.h"

#include <thread>

#include <gtest/gtest.h>

#include "support/TestFonts.h"

using qro_common::FontManager;

namespace {

TEST(FontManagerThreads, MeasureAndRegisterTogether) {
    test_support::StartTestFonts();
    FontManager& manager = *FontManager::instance;
    const char* fonts[] = {"Liberation Sans", "Calibri", "Noto Sans CJK KR", "Missing"};
    const auto measureAll = [&] {
        std::vector<float> widths;
        for (const char* name : fonts) {
            const int font = manager.Register(name);
            for (unsigned int character = 32; character < 0x3100; character += 7) {
                int shownIn = font;
                unsigned int shown = character;
                manager.ConfirmVisibleChar(shownIn, shown, false, false);
                widths.push_back(manager.GetCharAdvanceRatio(font, character, true, false));
                widths.push_back(manager.GetCharAdvanceRatio(shownIn, shown, false, false));
            }
        }
        return widths;
    };

    std::vector<std::vector<float>> results(4);
    std::vector<std::thread> threads;
    for (size_t i = 0; i < results.size(); ++i)
        threads.emplace_back([&, i] { results[i] = measureAll(); });
    for (int i = 0; i < 200; ++i) {
        manager.Register("Foo " + std::to_string(i));
        if (i % 50 == 0)
            manager.ClearCacheInfo();
    }
    for (std::thread& thread : threads)
        thread.join();
    for (const auto& widths : results)
        EXPECT_EQ(widths, measureAll());
}

}  // namespace
