/*
 * Drives a gap buffer through growth, packing and random edits. The first two tests pin exact
 * capacities, while the last one makes the same edits to a plain string and compares the two after
 * each step.
 */
#include "common/GapBuffer.h"

#include <gtest/gtest.h>

#include <random>
#include <string>

using qro_common::GapBuffer;

namespace {

std::u16string ToString(const GapBuffer<char16_t>& buffer) {
    std::u16string text(buffer.Size(), u'\0');
    buffer.CopyTo(0, buffer.Size(), text.data());
    return text;
}

void Fill(GapBuffer<char16_t>& buffer, int count) {
    for (int i = 0; i < count; ++i)
        buffer.Append(static_cast<char16_t>(u'a' + i));
}

TEST(GapBufferTest, GrowsByItsIncrement) {
    GapBuffer<char16_t> single(2);
    Fill(single, 3);
    // Growth adds the new items and one increment to the old capacity: 2 + 1 + 2 = 5 here, and 2 +
    // 5 + 2 = 9 for the bulk insert.
    EXPECT_EQ(single.Capacity(), 5);
    EXPECT_EQ(single.GapSize(), 2);

    GapBuffer<char16_t> bulk(2);
    bulk.InsertItems(u"abcde", 5);
    EXPECT_EQ(bulk.Capacity(), 9);
    EXPECT_EQ(ToString(bulk), u"abcde");

    GapBuffer<char16_t> empty;
    empty.Insert(0, u'x');
    EXPECT_EQ(ToString(empty), u"x");
}

TEST(GapBufferTest, PacksOnlyALargeGap) {
    struct {
        int count;
        unsigned int spare;
        int capacity;
        // A spare of 0 keeps the increment of 10. A gap of 2 stays with increments 10 and 7, but 5
        // free of 10 and 2 free of 3 repack to count plus increment: 5 + 10 = 15, 8 + 3 = 11.
        unsigned int increment;
    } const cases[] = {{8, 0, 10, 10}, {5, 0, 15, 10}, {8, 7, 10, 7}, {8, 3, 11, 3}};
    for (const auto& test : cases) {
        GapBuffer<char16_t> buffer(10);
        Fill(buffer, test.count);
        const std::u16string text = ToString(buffer);
        buffer.Pack(test.spare);
        EXPECT_EQ(buffer.Capacity(), test.capacity) << test.count << ' ' << test.spare;
        EXPECT_EQ(buffer.GetIncrement(), test.increment);
        EXPECT_EQ(ToString(buffer), text);
    }
}

TEST(GapBufferTest, RandomEditsEqualAString) {
    std::mt19937 random(7);
    const auto pick = [&random](int high) {
        return std::uniform_int_distribution<int>(0, high)(random);
    };
    GapBuffer<char16_t> buffer(3);
    std::u16string text;
    for (int step = 0; step < 20000; ++step) {
        const int size = static_cast<int>(text.size());
        const int at = pick(size);
        // The position may equal the size, which tests the end, and the count stops at what is
        // left after it.
        const int count = pick(size - at);
        switch (pick(5)) {
        case 0: {
            GapBuffer<char16_t> copy(buffer);
            copy.SetPoint(at);
            // Below 200 items the insert at most doubles the text. From there on an empty source
            // must add nothing, whatever range is asked for.
            copy.InsertItems(size < 200 ? buffer : GapBuffer<char16_t>(), at, count);
            if (size < 200)
                text.insert(at, text.substr(at, count));
            buffer = copy;
            break;
        }
        case 1:
            buffer.Remove(at, count);
            text.erase(at, count);
            break;
        case 2:
            buffer.Pack(pick(6));
            break;
        default:
            buffer.Insert(at, static_cast<char16_t>(u'a' + step % 26));
            text.insert(at, 1, static_cast<char16_t>(u'a' + step % 26));
        }
        ASSERT_EQ(ToString(buffer), text) << step;
        // After a removal the position can lie beyond the text, so the modulus brings it back into
        // range.
        if (!text.empty())
            ASSERT_EQ(buffer[at % text.size()], text[at % text.size()]);
    }
}

} // namespace
