/*
 * Checks that ByteReader gets back what ByteWriter has written, and how it behaves when the bytes
 * run out. Records take part through their own Read and Write methods, which pass on their fields
 * in order. A read beyond the end yields zero, a shorter result or the old value, never bytes from
 * outside.
 */
#include "base/io/ByteReader.h"

#include <gtest/gtest.h>

#include <vector>

#include "base/io/ByteWriter.h"

namespace qro_base {
namespace {

// Both methods must name the fields in the same order. The defaults aren't zero, so a field that a
// read has left alone can be told from one that was set to zero.
struct Pair {
    uint16_t first = 7;
    int32_t second = 8;

    void Read(ByteReader& in) { in.Read(first, second); }
    void Write(ByteWriter& out) const { out.Write(first, second); }
};

TEST(ByteReaderTest, ReadsWhatTheWriterWrote) {
    const Pair pair = {0xFFFE, -2};
    const std::array<uint16_t, 2> numbers = {0x1234, 0x8000};
    ByteWriter out;
    // Holds the place of the length, which is known only at the end: 4 + 6 for the pair + 4 for
    // the numbers + 4 for the text + 1 = 19.
    out.WriteUInt32(0);
    out.Write(pair, numbers);
    out.WriteText(u"aé");
    out.WriteZeros(1);
    out.SetUInt32(0, static_cast<uint32_t>(out.GetPosition()));

    // Numbers lie with their low byte first and without padding: -2 follows the two bytes of the
    // first field directly as FE FF FF FF.
    const std::vector<uint8_t> expected = {19,   0,    0,    0,    0xFE, 0xFF, 0xFE,
                                           0xFF, 0xFF, 0xFF, 0x34, 0x12, 0x00, 0x80,
                                           'a',  0,    0xE9, 0,    0};
    EXPECT_EQ(std::vector<uint8_t>(out.GetBytes().begin(), out.GetBytes().end()), expected);

    ByteReader in(out.GetBytes());
    Pair readPair;
    std::array<uint16_t, 2> readNumbers = {};
    EXPECT_EQ(in.ReadUInt32(), 19u);
    EXPECT_TRUE(in.Read(readPair, readNumbers));
    EXPECT_EQ(readPair.first, 0xFFFE);
    EXPECT_EQ(readPair.second, -2);
    EXPECT_EQ(readNumbers, numbers);
    EXPECT_EQ(in.ReadText(2), u"aé");
    EXPECT_EQ(in.GetLeft(), 1u);
    EXPECT_TRUE(in.IsIntact());
}

TEST(ByteReaderTest, CutRecordsKeepTheirDefaults) {
    const std::vector<uint8_t> bytes = {1, 0, 2, 3};
    ByteReader in(bytes);
    Pair pair;
    uint8_t behind = 9;
    // The last two bytes are half a number; they must not become the field behind it.
    EXPECT_FALSE(in.Read(pair, behind));
    EXPECT_EQ(pair.first, 1);
    EXPECT_EQ(pair.second, 8);
    EXPECT_EQ(behind, 9);
    EXPECT_FALSE(in.IsIntact());
}

TEST(ByteReaderTest, PartsEndWhereTheBytesEnd) {
    const std::vector<uint8_t> bytes = {1, 2, 3, 4, 5, 6};
    ByteReader in(bytes);
    // ReadPart moves the outer reader on by two bytes, so its next byte is 3. The part can't see
    // that byte, and four bytes don't fit into its two.
    ByteReader part = in.ReadPart(2);
    EXPECT_EQ(part.ReadUInt32(), 0u);
    EXPECT_EQ(in.ReadUInt8(), 3);
    EXPECT_EQ(in.GetPart(4, 2).ReadUInt16(), 0x0605);
    EXPECT_EQ(in.GetPart(4, 3).GetSize(), 0u);
    // The sum of this offset and size wraps around to 1, so a plain comparison of the sum with the
    // size would let it through.
    EXPECT_EQ(in.GetPart(SIZE_MAX, 2).GetSize(), 0u);
    // Two of the three bytes left make one character; the odd byte is used up as well.
    EXPECT_EQ(in.ReadText(SIZE_MAX), u"\x0504");
    EXPECT_TRUE(in.IsAtEnd());
    EXPECT_FALSE(in.Seek(7));
    EXPECT_TRUE(in.Seek(5));
    EXPECT_EQ(in.ReadBytes(SIZE_MAX).size(), 1u);
    EXPECT_FALSE(in.Skip(1));
}

}  // namespace
}  // namespace qro_base
