/*
 * Checks that packers return complete zlib streams when several are in use at once, and after
 * another was dropped unfinished.
 */
#include "platform/standin/skia/SkPdfPacker.h"

#include <gtest/gtest.h>
#include <zlib.h>

namespace {

std::string unpack(const std::string& packed) {
    // Unpacked data must fit into this space, or uncompress reports an error.
    std::string bytes(100'000, '\0');
    uLongf size = bytes.size();
    EXPECT_EQ(uncompress(reinterpret_cast<Bytef*>(bytes.data()), &size,
                         reinterpret_cast<const Bytef*>(packed.data()), packed.size()),
              Z_OK);
    bytes.resize(size);
    return bytes;
}

// A packer goes on with the stream of the one before, which may have been given up half way.
TEST(SkPdfPackerTest, StartsAfresh) {
    std::string noise;
    // The unsigned product wraps around, giving repeatable bytes that hardly compress.
    for (unsigned value = 1; noise.size() < 50'000; value = value * 1664525 + 1013904223)
        noise += static_cast<char>(value >> 24);
    // This packer is destroyed without finish, leaving its stream half way.
    SkPdfPacker().add(noise);
    for (int round = 0; round < 2; ++round) {
        SkPdfPacker colors(SkPdfPacker::kPicture), alphas, third;
        colors.add("red");
        alphas.add(noise);
        colors.add(" and blue");
        third.add("third");
        EXPECT_EQ(unpack(colors.finish()), "red and blue");
        EXPECT_EQ(unpack(alphas.finish()), noise);
        EXPECT_EQ(unpack(third.finish()), "third");
    }
}

}  // namespace
