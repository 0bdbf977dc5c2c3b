/*
 * Lets four threads use one ICUCharsetConverterManager at once and checks that converters they
 * share by name don't mix up their results.
 */
#include "platform/icu/ICUCharsetConverterManager.h"

#include <gtest/gtest.h>

#include <thread>

namespace {

TEST(ICUThreadsTest, sharedConvertersServeEveryThread) {
    qro_ni::ICUCharsetConverterManager manager;
    std::atomic<int> wrong = 0;
    std::vector<std::thread> threads;
    for (int t = 0; t < 4; ++t) {
        threads.emplace_back([&manager, &wrong, t] {
            const std::string name = t % 2 ? "euc-kr" : "Big5";
            const char16_t expected = t % 2 ? u'\uAC00' : u'\u965B';
            for (int i = 0; i < 200; ++i) {
                char16_t text[3] = {};
                // Failures are counted in an atomic. The same two bytes make one character in
                // either encoding, but a different one.
                wrong += manager.Get(name)->ToUTF16("\xB0\xA1", 2, text, 3) != 1;
                wrong += text[0] != expected;
            }
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(wrong, 0);
}

}  // namespace
