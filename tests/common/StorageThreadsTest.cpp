/*
 * Four threads register the same 2000 numbers while index 0 is replaced over and over. Wrong reads
 * are counted in an atomic and checked after the joins.
 */
#include "common/Storage.h"

#include "base/Clonable.h"

#include <gtest/gtest.h>

#include <thread>

namespace {

struct Number : qro_base::Clonable {
    explicit Number(int value) : value(value) {}
    Number* Clone() const override { return new Number(*this); }
    bool operator<(const Number& other) const { return value < other.value; }
    int value;
};

TEST(StorageThreadsTest, registerReplaceAndReadTogether) {
    qro_common::Storage<Number> pool;
    constexpr int VALUES = 2000;
    pool.Register(Number(-1));
    const Number* first = pool.Get(0);
    std::atomic<int> wrong = 0;
    std::vector<std::thread> threads;
    for (int t = 0; t < 4; ++t) {
        threads.emplace_back([&pool, &wrong, t] {
            for (int i = 0; i < VALUES; ++i) {
                // Two threads count up and two count down, so they reach the same values from both
                // ends.
                const int value = t % 2 ? i : VALUES - 1 - i;
                wrong += pool.Get(pool.Register(Number(value)))->value != value;
                // Replacements stay negative and never match a registered value, so the final size
                // is 2000 + 1.
                if (i % 100 == 0)
                    pool.Replace(0, Number(-1 - i));
                wrong += pool.Get(0)->value >= 0;
            }
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(wrong, 0);
    EXPECT_EQ(pool.GetSize(), VALUES + 1);
    EXPECT_EQ(first->value, -1);
}

}  // namespace
