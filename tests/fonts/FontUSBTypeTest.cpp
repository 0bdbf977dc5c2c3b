/*
 * Looks up code points in FontUSBType and checks the subset, the block within it and the block's
 * bounds. The first test takes code points with a subset, many of them at the edge of a block, the
 * second takes some that have none.
 */
#include "fonts/FontUSBType.h"

#include <gtest/gtest.h>

using qro_common::FontUSBType;

namespace {

TEST(FontUSBType, FindsSubsetAndBlock) {
    struct Case {
        unsigned int codePoint;
        int subset;
        int blockIndex;
        int first;
        int last;
        int blockCount;
    };
    // A block index of -1 with a count of 0 means that the subset isn't divided into blocks.
    // Otherwise the index counts from 0: 0x750 lies in the second of 7 blocks.
    const Case cases[] = {
        {0x41, 0, -1, 0, 0x7F, 0},
        {0xE9, 1, -1, 0x80, 0xFF, 0},
        {0x750, 13, 1, 0x750, 0x77F, 7},
        {0xA97C, 56, 0, 0xA960, 0xA97C, 3},
        {0xAC00, 56, 1, 0xAC00, 0xD7AF, 3},
        {0xD7FB, 56, 2, 0xD7B0, 0xD7FB, 3},
        {0xD800, 57, -1, 0xD800, 0xDFFF, 0},
        {0x20000, 59, 5, 0x20000, 0x2A6DF, 14},
        {0x1F02F, 122, 1, 0x1F000, 0x1F02F, 2},
        {0xABC0, 124, 1, 0xABC0, 0xABFF, 2},
        {0x1FAFF, 127, 0, 0x1F0A0, 0x1FAFF, 95},
        {0xAA60, 74, 2, 0xAA60, 0xAA7F, 3},
        {0xE0100, 91, 1, 0xE0100, 0xE01EF, 2},
        {0xFF000, 90, 0, 0xFF000, 0xFFFFD, 2},
        {0x10FFFD, 90, 1, 0x100000, 0x10FFFD, 2},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.codePoint);
        FontUSBType::CodePointUSBInfo info;
        FontUSBType::GetCodePointUSBInfo(expected.codePoint, info);
        EXPECT_EQ(info.subset, expected.subset);
        EXPECT_EQ(info.blockIndex, expected.blockIndex);
        EXPECT_EQ(info.first, expected.first);
        EXPECT_EQ(info.last, expected.last);
        EXPECT_EQ(info.blockCount, expected.blockCount);
    }
}

TEST(FontUSBType, LeavesTheBlockAloneWithoutASubset) {
    for (const unsigned int codePoint :
         {0x2FE0u, 0xA97Du, 0xD7FCu, 0x1FC00u, 0xF0000u, 0x10FFFEu, 0xFFFFFFFFu}) {
        SCOPED_TRACE(codePoint);
        FontUSBType::CodePointUSBInfo info;
        // A value to recognise: without a subset the lookup sets subset to NONE and must leave
        // first at 5. 0xA97D, for example, is one past the block ending at 0xA97C.
        info.first = 5;
        FontUSBType::GetCodePointUSBInfo(codePoint, info);
        EXPECT_EQ(info.subset, FontUSBType::NONE);
        EXPECT_EQ(info.first, 5);
    }
}

}  // namespace
