/*
 * Checks a hash map that has strings of narrow or UTF-16 characters as keys. The constructor picks
 * a prime number of buckets, a lookup records whether it has found its key, and GetNodes hands out
 * the nodes as an array. Keys may be empty or contain zeros.
 */
#include "base/AKHashMap.h"

#include <gtest/gtest.h>

namespace {

using namespace std::literals;
using qro_base::AKHashMap;

TEST(AKHashMapTest, BucketCountIsTheNextPrime) {
    const std::pair<unsigned int, unsigned int> sizes[] = {
        {10, 11}, {12, 13}, {25, 29}, {49, 53}, {121, 127}, {200, 211}, {1000, 1009}};
    for (auto [size, buckets] : sizes) {
        EXPECT_EQ((AKHashMap<char, int>(size).GetBucketCount()), buckets);
    }
    testing::internal::CaptureStderr();
    // A refused map must still take calls: Insert stores nothing, and lookups and GetNodes give
    // null.
    AKHashMap<char, int> refused(9);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "AKHashMap Size is too small.\n");
    refused.Insert("a", 1);
    EXPECT_EQ(refused.FindNode("a"), nullptr);
    EXPECT_EQ(refused.GetNodes(), nullptr);
}

TEST(AKHashMapTest, TellsKeysApartByLengthAndEveryCharacter) {
    AKHashMap<char16_t, int> map(11);
    // The sv suffix keeps all three characters of the key with a zero inside. The two keys of
    // twelve characters differ only in the last one.
    const std::u16string_view keys[] = {u"",           u"ab",           u"abc",
                                        u"a\0b"sv,     u"abcdefghijkl", u"abcdefghijkm",
                                        u"\xFF21\x4E00"};
    int id = 0;
    for (auto key : keys) {
        map.Insert(key, id++);
    }
    EXPECT_EQ(map.GetCount(), std::size(keys));
    id = 0;
    for (auto key : keys) {
        EXPECT_EQ(map.GetValue(key), id++);
        EXPECT_TRUE(map.IsFound());
    }
    // A missing key gives 0, which is also the value of the empty key; only IsFound tells the two
    // apart.
    EXPECT_EQ(map.GetValue(u"a"), 0);
    EXPECT_FALSE(map.IsFound());

    map.Insert(u"abc", 9);
    EXPECT_EQ(map.GetCount(), std::size(keys));
    EXPECT_EQ(map.GetValue(u"abcdef", 3), 9);
}

TEST(AKHashMapTest, ListsABucketNewestFirst) {
    AKHashMap<char, int> map(11, 1); // one hashed byte: these keys share a bucket
    // The last literal is split because "\xE9a" would be read as one longer hexadecimal escape.
    for (const char* key : {"\xE9t\xE9", "\xE9", "\xE9" "a"}) {
        // The count before each insertion serves as value, so the keys get 0, 1 and 2.
        map.Insert(key, static_cast<int>(map.GetCount()));
    }
    map.Insert("\xE9", 7); // keeps its place
    const std::unique_ptr<AKHashMap<char, int>::Node*[]> nodes(map.GetNodes());
    EXPECT_EQ(nodes[0]->value, 2);
    EXPECT_EQ(nodes[1]->value, 7);
    EXPECT_STREQ(nodes[2]->key, "\xE9t\xE9");
}

} // namespace
