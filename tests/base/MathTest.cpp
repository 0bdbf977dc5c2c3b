/*
 * Checks rounding and conversions that clamp, angles in degrees, and the MD4 digest. Results are
 * compared exactly, also for floating-point numbers, so a change in the order of the calculation
 * may show up here. The digest must not depend on how a message is divided among the calls of
 * MD4Update.
 */
#include "base/MD4.h"
#include "base/MathUtil.h"
#include "base/Saturate.h"

#include <gtest/gtest.h>

#include <cmath>
#include <string>

namespace {

using qro_base::MathUtil;

TEST(MathUtilTest, roundsAndClamps) {
    EXPECT_EQ(MathUtil::Round(2.5), 3);
    // Halves are rounded away from zero on both sides.
    EXPECT_EQ(MathUtil::Round(-2.5), -3);
    EXPECT_EQ(MathUtil::Round(2.4999), 2);
    // This is the largest double below one half. Adding 0.5 to it gives exactly 1.0 in double
    // arithmetic, hence 1 and not 0.
    EXPECT_EQ(MathUtil::Round(0.49999999999999994), 1);
    // Values beyond the range of int32_t end at its limits, and NaN becomes 0.
    EXPECT_EQ(MathUtil::Round(1e10), 2147483647);
    EXPECT_EQ(MathUtil::Round(std::nan("")), 0);
    EXPECT_EQ(MathUtil::Ceil(1.2), 2);
    EXPECT_EQ(MathUtil::Ceil(-1.2), -1);
    EXPECT_EQ(MathUtil::Floor(-1.2), -2);
    EXPECT_EQ(MathUtil::Floor(-1e10), std::numeric_limits<int32_t>::min());

    EXPECT_EQ(qro_base::SaturateCast<uint8_t>(300.0f), 255);
    EXPECT_EQ(qro_base::SaturateCast<uint8_t>(-0.5f), 0);
    EXPECT_EQ(qro_base::SaturateCast<int32_t>(2147483648.0f), 2147483647);
    EXPECT_EQ(qro_base::SaturateCast<int64_t>(9.3e18), std::numeric_limits<int64_t>::max());
}

TEST(MathUtilTest, anglesOfVectors) {
    // The results run from -90 to 270 and not from 0 to 360: (1, -1) gives -45, while (0, -5)
    // gives 270. The zero vector counts as pointing upwards.
    const float cases[][3] = {{1, 1, 45}, {-1, 1, 135}, {-1, -1, 225}, {1, -1, -45}, {0, 0, 90},
                              {0, 5, 90}, {0, -5, 270}, {3, 0, 0},     {-3, 0, 180}};
    for (const auto& [x, y, angle] : cases)
        EXPECT_EQ(MathUtil::ArcTan(x, y), angle) << x << ' ' << y;
}

TEST(MathUtilTest, foldsAngles) {
    // Angles are folded into the range from 0 up to but not including 360: -450.5 + 720 = 269.5.
    // For -0.000001 the sum with 360 rounds to 360 as a float, so it has to become 0.
    const std::pair<float, float> cases[] = {
        {370, 10},       {360, 0},  {720, 0},  {725.25f, 5.25f},     {-90, 270},
        {-450.5f, 269.5f}, {-360, 0}, {-720, 0}, {-0.000001f, 0.0f}, {359.9f, 359.9f}};
    for (const auto& [degree, folded] : cases)
        EXPECT_EQ(MathUtil::GetNormalizedDegree(degree), folded) << degree;
    // Negative zero keeps its sign, which EXPECT_EQ can't show because both zeros are equal.
    EXPECT_TRUE(std::signbit(MathUtil::GetNormalizedDegree(-0.0f)));
    EXPECT_TRUE(std::isnan(MathUtil::GetNormalizedDegree(std::nanf(""))));
}

// Feeds the message in pieces of the given size, the last one shorter if need be, and returns the
// digest as hexadecimal text. An empty message makes no call of MD4Update at all.
std::string digestOf(const std::string& message, size_t piece) {
    MD4_CTX context;
    MD4Init(&context);
    for (size_t at = 0; at < message.size(); at += piece) {
        const std::string part = message.substr(at, piece);
        MD4Update(&context, reinterpret_cast<const unsigned char*>(part.data()),
                  static_cast<unsigned int>(part.size()));
    }
    unsigned char digest[16];
    MD4Final(digest, &context);
    // MD4Final must wipe the state after it has written the digest.
    for (const uint32_t word : context.state)
        EXPECT_EQ(word, 0u);
    std::string text;
    char hex[3];
    for (const unsigned char byte : digest) {
        std::snprintf(hex, sizeof(hex), "%02x", byte);
        text += hex;
    }
    return text;
}

// The test suite of RFC 1320.
TEST(MD4Test, digestsInAnyPieces) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "31d6cfe0d16ae931b73c59d7e0c089c0"},
        {"a", "bde52cb31de33e46245e05fbdbd6fb24"},
        {"abc", "a448017aaf21d8525fc10ae87aa6729d"},
        {"message digest", "d9130a8164549fe818874806e1c7014b"},
        {"abcdefghijklmnopqrstuvwxyz", "d79e1c308aa5bbcdeea8ed63df412da9"},
        {"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789",
         "043f8582f241db351ce627e153e7f0e4"},
        {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
         "e33b4ddc9c38f2199c3e7b164fcc0536"},
    };
    for (const auto& [message, digest] : cases) {
        // Blocks have 64 bytes: 1 and 7 fill them bit by bit, 64 fits exactly, and 100 passes even
        // the longest message, which has 80 characters, in one call.
        for (const size_t piece : {1, 7, 64, 100})
            EXPECT_EQ(digestOf(message, piece), digest) << message;
    }
}

}  // namespace
