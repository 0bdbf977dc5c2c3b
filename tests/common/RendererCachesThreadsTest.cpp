/*
 * Four threads ask the shared caches for the same 200 tiles and 200 dash effects, and each notes
 * the pointers it gets. Equal lists mean that the threads share one object per key, whichever of
 * them came first.
 */
#include "common/renderer/DashEffectUtil.h"
#include "common/renderer/PatternImageManager.h"
#include "support/TestGraphics.h"

#include <gtest/gtest.h>

#include <thread>

using namespace qro_renderer;

namespace {

TEST(RendererCachesThreads, GiveEveryThreadTheSameTiles) {
    const TestGraphics graphics;
    constexpr int KEYS = 200;
    std::vector<std::vector<const void*>> seen(4);
    std::vector<std::thread> threads;
    for (std::vector<const void*>& found : seen) {
        // Each thread appends to a list of its own, so no lock is needed; seen keeps its four
        // elements, so the references stay valid.
        threads.emplace_back([&found] {
            for (int i = 0; i < KEYS; ++i) {
                found.push_back(PatternImageManager::GetInstance().Get(
                    qro_common::PatternImageValue::WAVE, 0xFF000000, 0xAA000000 + i));
                found.push_back(DashEffectUtil::GetInstance().GetPathEffect(
                    StrokeType::DASH, StrokeType::BUTT_CAP, StrokeType::MITER_JOIN, 100.0f + i));
            }
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    for (const std::vector<const void*>& found : seen)
        EXPECT_EQ(found, seen[0]);
}

}  // namespace
