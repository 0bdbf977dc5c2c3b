/*
 * Draws the same text in eight threads, each onto its own bitmap and its own PDF page, with one
 * typeface object shared by all. Once the threads are joined, every result is compared with that
 * of the first, so a glyph spoiled by another thread shows up as a difference.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <thread>
#include <vector>

#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkPDFDocument.h"
#include "platform/standin/skia/SkStream.h"

namespace {

// Pages are drawn side by side with the same typefaces.
TEST(SkDrawingThreads, ShareATypeface) {
    const auto face = SkRefPtr<SkTypeface>::Adopt(SkTypeface::CreateFromFile(
        "/usr/share/fonts/truetype/liberation/LiberationSerif-Regular.ttf"));
    ASSERT_TRUE(face);
    const auto draw = [&](SkCanvas& canvas) {
        SkPaint paint;
        paint.setAntiAlias(true);
        paint.setTypeface(face.get());
        // The sizes 8 to 39 put the baselines at 40 to 195, which stays within the page height of
        // 200.
        for (int size = 8; size < 40; ++size) {
            paint.setTextSize(static_cast<float>(size));
            canvas.drawText("The quick brown fox", 19, 4, static_cast<float>(size * 5), paint);
        }
    };
    constexpr size_t kThreads = 8;
    std::vector<SkBitmap> pages(kThreads);
    std::vector<SkDynamicMemoryWStream> files(kThreads);
    std::vector<std::thread> threads;
    // Both vectors already have their full size, so the elements don't move, and thread i touches
    // only number i.
    for (size_t i = 0; i < kThreads; ++i) {
        pages[i].setConfig(SkBitmap::kARGB_8888_Config, 300, 200);
        ASSERT_TRUE(pages[i].allocPixels());
        // The index is copied, because the loop changes it while the thread runs.
        threads.emplace_back([&, i] {
            SkCanvas canvas(pages[i]);
            draw(canvas);
            const auto device =
                SkRefPtr<SkPDFDevice>::Adopt(new SkPDFDevice({300, 200}, {300, 200}, SkMatrix()));
            SkCanvas paper(device.get());
            draw(paper);
            SkPDFDocument document(&files[i]);
            document.appendPage(device.get());
            EXPECT_TRUE(document.finish());
        });
    }
    for (std::thread& thread : threads) {
        thread.join();
    }
    // Bitmaps must agree byte for byte; for the PDF files only the length is compared.
    for (size_t i = 1; i < kThreads; ++i) {
        EXPECT_EQ(std::memcmp(pages[i].getPixels(), pages[0].getPixels(), pages[0].getSize()), 0);
        EXPECT_EQ(files[i].getSize(), files[0].getSize());
    }
}

}  // namespace
