// The records that the data files of the font cache hold.

#include "base/io/MemoryInputStream.h"
#include "base/io/MemoryOutputStream.h"
#include "fonts/DefaultFontInfo.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/KerningInfo.h"
#include "fonts/metrics/MultiCharMetricsRange.h"
#include "fonts/metrics/SingleCharMetricsRange.h"

#include <gtest/gtest.h>

using namespace qro_common;

namespace {

// Returns exactly the bytes the record wrote: the buffer starts at 64 KiB and is cut to the
// position the stream reached. A failed Write is reported but doesn't stop the test.
template <typename Record>
std::string Store(const Record& record) {
    std::string bytes(1 << 16, '\0');
    qro_base::MemoryOutputStream stream(bytes.data(), static_cast<unsigned int>(bytes.size()));
    EXPECT_TRUE(record.Write(stream));
    bytes.resize(stream.Tell());
    return bytes;
}

// The input ends where the string ends, so a shortened string acts like a truncated file.
template <typename Record>
bool Load(Record& record, const std::string& bytes) {
    qro_base::MemoryInputStream stream(bytes.data(), bytes.size());
    return record.Read(stream);
}

// Takes ints because a value above 127, such as 0xE8, would be a narrowing error in a list of
// signed chars.
std::string Bytes(std::initializer_list<int> values) {
    return {values.begin(), values.end()};
}

// A font with a single, a zipped and a multi-block range.
void FillMetrics(CharMetricsInfo& info) {
    // The widths from 0x41 on differ (600, 601, 602) while those from 0x410 on are equal, which
    // decides what zipping does to them. The step of 2 leaves 0x411 and 0x413 as gaps inside the
    // range.
    for (int i = 0; i < 3; ++i) {
        info.SetCharMetrics(0x41 + i, CharMetrics(static_cast<unsigned short>(600 + i)));
        info.SetCharMetrics(0x410 + 2 * i, CharMetrics(1000));
    }
    info.SetCharMetrics(0xE9, CharMetrics(65535));
    info.SetCharMetrics(0x1F600, CharMetrics(1200));
}

TEST(FontData, CharMetricsSurviveStoringAndZipping) {
    CharMetricsInfo made;
    FillMetrics(made);
    CharMetricsInfo zipped;
    FillMetrics(zipped);
    zipped.ZipCharMetricsRanges();
    // Subset 9 holds the characters from 0x410 on in several blocks. Its block 0 gets zipped
    // because the widths are equal, while subset 0 keeps its differing widths one by one.
    auto* cyrillic = dynamic_cast<MultiCharMetricsRange*>(zipped.GetCharMetricsRange(9));
    ASSERT_TRUE(cyrillic);
    EXPECT_EQ(cyrillic->GetCharMetricsRange(0)->GetType(), CharMetricsRange::ZIPPED);
    EXPECT_EQ(zipped.GetCharMetricsRange(0)->GetType(), CharMetricsRange::SINGLE);

    for (const CharMetricsInfo* source : {&made, &zipped}) {
        const std::string bytes = Store(*source);
        CharMetricsInfo read;
        ASSERT_TRUE(Load(read, bytes));
        EXPECT_EQ(read.GetCharMetrics(0x42), CharMetrics(601));
        EXPECT_EQ(read.GetCharMetrics(0xE9), CharMetrics(65535));
        EXPECT_EQ(read.GetCharMetrics(0x412), CharMetrics(1000));
        EXPECT_EQ(read.GetCharMetrics(0x1F600), CharMetrics(1200));
        EXPECT_TRUE(read.IsVisibleChar(0x414));
        EXPECT_FALSE(read.IsVisibleChar(0x411));
        EXPECT_FALSE(read.IsVisibleChar(0x500));  // another block of the same subset
        EXPECT_FALSE(read.GetCharMetrics(0xD800));
        EXPECT_FALSE(read.GetCharMetrics(0x800));
        EXPECT_EQ(Store(read), bytes);
    }
}

TEST(FontData, RangesHaveTheirStoredForm) {
    SingleCharMetricsRange single(0x41, 0x43);
    single.Set(0x42, CharMetrics(1000));
    single.Set(0x44, CharMetrics(1));  // outside, ignored
    // Kind 1, first 0x41, last 0x43, a count of 1, then the offset 0x42 - 0x41 = 1 and the width
    // 1000 as 0xE8, 3. Numbers are little-endian, characters in four bytes and the rest in two.
    EXPECT_EQ(Store(single), Bytes({1, 0x41, 0, 0, 0, 0x43, 0, 0, 0, 1, 0, 1, 0, 0xE8, 3}));
    EXPECT_FALSE(single.CheckZipCharMetrics());

    CharMetricsInfo info;
    for (unsigned int character : {0x41, 0x42, 0x43})
        info.SetCharMetrics(character, CharMetrics(1000));
    info.ZipCharMetricsRanges();
    // The zipped form spans the whole block from 0 to 0x7F, with one bit per character and one
    // shared width. Byte 8 of the bitmap stands for 0x40 to 0x47, so 0x0E sets bits 1 to 3, which
    // are 0x41 to 0x43.
    EXPECT_EQ(Store(*info.GetCharMetricsRange(0)), Bytes({3, 0, 0, 0, 0, 0x7F, 0, 0, 0}) +
                                                       std::string(8, '\0') + '\x0E' +
                                                       std::string(7, '\0') + Bytes({0xE8, 3}));

    MultiCharMetricsRange multi(3);
    multi.SetCharMetricsRange(2, new SingleCharMetricsRange(0xD7B0, 0xD7FB));
    // Kind 2, three blocks, one of them present, its index 2, then the kind of the nested range.
    EXPECT_EQ(Store(multi).substr(0, 5), Bytes({2, 3, 1, 2, 1}));
}

// A file may have been cut short at any place, or hold anything.
TEST(FontData, DamagedDataIsRefused) {
    CharMetricsInfo metrics;
    FillMetrics(metrics);
    metrics.ZipCharMetricsRanges();
    DefaultFontInfo defaults;
    defaults.SetFontIndex(0x41, 3);
    defaults.SetFontIndex(0x500, 4);
    KerningInfo kerning;
    kerning.Register('A', 'V', -80);

    const auto expectNoPrefixLoads = [](const auto& record) {
        const std::string bytes = Store(record);
        for (size_t length = 0; length < bytes.size(); ++length) {
            // The parameter is a const reference, so its type must be stripped before a record can
            // be filled. A new record for each length keeps earlier reads out of the result.
            std::remove_cvref_t<decltype(record)> read;
            EXPECT_FALSE(Load(read, bytes.substr(0, length))) << length;
        }
    };
    expectNoPrefixLoads(metrics);
    expectNoPrefixLoads(defaults);
    expectNoPrefixLoads(kerning);

    // The padding supplies further bytes, so that a refusal comes from the impossible values and
    // not from the end of the data.
    const std::string rest(200, '\0');
    const std::string impossible[] = {
        Bytes({1, 0x43, 0, 0, 0, 0x41, 0, 0, 0, 0, 0}),        // last before first
        Bytes({1, 0, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0x7F, 0, 0}),  // two thousand million characters
        Bytes({1, 0, 0, 0, 0, 1, 0, 0, 0, 1, 0, 2, 0, 9, 9}),  // an offset behind the block
        Bytes({2, 1, 1, 1, 1}),                                // a block behind the last
        Bytes({3, 0, 0, 0, 0x80, 0, 0, 0, 0}),
    };
    for (const std::string& start : impossible) {
        SCOPED_TRACE(&start - impossible);
        CharMetricsInfo read;
        EXPECT_FALSE(Load(read, start + rest));
        EXPECT_FALSE(read.IsVisibleChar(0));
    }
}

TEST(FontData, EmptyAndUnknownSubsetsReadAsEmpty) {
    CharMetricsInfo read;
    // Zeros alone are refused, although the next input passes with the same 128 subsets: one of
    // the unknown kind 9, one range and 126 empty ones.
    EXPECT_FALSE(Load(read, std::string(128, '\0')));
    EXPECT_TRUE(
        Load(read, '\x09' + Store(SingleCharMetricsRange(0x80, 0xFF)) + std::string(126, '\0')));
    // An unknown kind takes up just its own byte, so reading goes on correctly with subset 1.
    EXPECT_FALSE(read.GetCharMetricsRange(0));
    EXPECT_TRUE(read.GetCharMetricsRange(1));
}

TEST(FontData, KerningKeepsTheFirstDelta) {
    KerningInfo kerning;
    EXPECT_EQ(kerning.Register('A', 'V', -80), 0);
    // The return value is 0 both times, so it doesn't tell that the second delta was dropped.
    EXPECT_EQ(kerning.Register('A', 'V', -40), 0);
    EXPECT_EQ(kerning.GetDelta('A', 'V'), -80);
    EXPECT_EQ(kerning.GetDelta('V', 'A'), 0);

    KerningInfo other;
    other.Register('T', 'o', -1);
    other.Register('A', 'V', 7);
    const std::string bytes = Store(other);
    // A four-byte count, then two four-byte characters and a two-byte delta for a pair; -1 is
    // stored as 255, 255. The pair registered first comes first, though 'A' sorts before 'T'.
    EXPECT_EQ(bytes.substr(0, 14), Bytes({2, 0, 0, 0, 'T', 0, 0, 0, 'o', 0, 0, 0, 255, 255}));
    // Reading adds to what the record holds: the known pair keeps -80 instead of 7, so there are
    // two pairs and not three.
    EXPECT_TRUE(Load(kerning, bytes));
    EXPECT_EQ(kerning.GetSize(), 2);
    EXPECT_EQ(kerning.GetDelta('A', 'V'), -80);
    EXPECT_EQ(kerning.GetDelta('T', 'o'), -1);
}

TEST(FontData, DefaultFontsAnswerTheLastFontThatWasSet) {
    DefaultFontInfo defaults;
    defaults.SetFontIndex(0x41, 3);
    defaults.SetFontIndex(0x41, 5);
    // An index of -1 doesn't erase the 5 set before it.
    defaults.SetFontIndex(0x41, -1);
    // Index 300 needs more than one byte in the file.
    defaults.SetFontIndex(0xD7FB, 300);
    // Neither 0xD800 nor 0x2FE0 keeps a font; both answer -1 below.
    defaults.SetFontIndex(0xD800, 6);
    defaults.SetFontIndex(0x2FE0, 6);
    const std::string bytes = Store(defaults);
    DefaultFontInfo read;
    ASSERT_TRUE(Load(read, bytes));
    EXPECT_EQ(Store(read), bytes);
    const std::pair<unsigned int, int> expected[] = {
        {0x41, 5}, {0x42, -1}, {0xE9, -1}, {0xD7FB, 300}, {0xAC00, -1}, {0xD800, -1}, {0x2FE0, -1}};
    for (const auto& [codePoint, font] : expected)
        EXPECT_EQ(read.GetFontIndex(codePoint), font) << codePoint;
}

}  // namespace
