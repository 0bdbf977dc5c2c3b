/*
 * Checks which Unicode subsets a Sig reports, asking a clone so that copying is tested too.
 */
#include "fonts/Sig.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

TEST(Sig, AnswersUnicodeSubsets) {
    const qro_common::Sig sig({0xE10002FF, 0x4000ACFF, 0x00000009, 0}, {0x0000019F, 0});
    const std::unique_ptr<qro_common::Sig> copy(sig.Clone());
    std::vector<int> subsets;
    // Bit n is bit n % 32 of word n / 32: bit 30 of the second word gives 62. -1 and 128 lie
    // outside and must answer no.
    for (int bit = -1; bit <= 128; ++bit) {
        if (copy->HasUnicodeSubset(bit))
            subsets.push_back(bit);
    }
    EXPECT_EQ(subsets, (std::vector<int>{0,  1,  2,  3,  4,  5,  6,  7,  9,  24, 29, 30, 31, 32, 33,
                                         34, 35, 36, 37, 38, 39, 42, 43, 45, 47, 62, 64, 67}));
}
