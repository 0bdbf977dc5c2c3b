#include <gtest/gtest.h>

#include <cstring>
#include <thread>

#include "common/renderer/Stroke.h"
#include "fonts/FontManager.h"
#include "platform/graphics/SkiaPath.h"
#include "support/TestFonts.h"
#include "support/TestPage.h"

namespace {

using qro_renderer::Attribute;
using qro_renderer::StrokeType;

// The screen, the drawing cache and a PDF file are drawn at the same time, and share paths, fonts,
// dashes and tiles.
TEST(SkiaCanvasThreads, DrawSideBySide) {
    test_support::StartTestFonts();
    qro_ni::SkiaPath shared;
    shared.AddRect(20, 150, 60, 40, qro_graphics::PathType::CLOCKWISE);

    const auto draw = [&](test_support::TestPage& page) {
        qro_renderer::Canvas& canvas = page.GetCanvas();
        Attribute& attribute = page.GetAttribute();
        qro_renderer::Stroke stroke;
        attribute.SetStroke(&stroke);
        for (int type = StrokeType::WORDS; type <= StrokeType::HEAVY_WAVE; ++type) {
            stroke.SetType(static_cast<StrokeType::TYPE>(type));
            stroke.SetWidth(static_cast<float>(type % 5 + 1));
            page.Update();
            canvas.DrawLine(10, static_cast<float>(4 * type), 190, static_cast<float>(4 * type));
        }
        for (const char* font : {"Liberation Serif", "Not Installed", "Noto Sans CJK JP"}) {
            attribute.SetFontStyle(qro_common::FontManager::instance->Register(font), true, true);
            page.Update();
            for (float x = 10; x < 180; x += 15)
                canvas.DrawChar(U'漢', x, 100);
        }
        attribute.SetPatternStyle(5);
        page.Update();
        canvas.DrawPath(&shared);
        EXPECT_TRUE(shared.IsContains(30, 160, qro_graphics::PathType::EVEN_ODD));
        attribute.SetStroke(nullptr);
    };
    std::vector<std::unique_ptr<test_support::TestPage>> pages;
    for (int i = 0; i < 6; ++i)
        pages.push_back(std::make_unique<test_support::TestPage>(200, 200));
    std::vector<std::thread> threads;
    for (const auto& page : pages)
        threads.emplace_back([&] { draw(*page); });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_GT(pages[0]->CountInk(), 1000);
    for (const auto& page : pages)
        EXPECT_EQ(std::memcmp(page->GetBitmap()->GetPixels(), pages[0]->GetBitmap()->GetPixels(),
                              200 * 200 * 4),
                  0);
}

}  // namespace
