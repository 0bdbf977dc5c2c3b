/*
 * Exercises Storage, which gives equal records one index and keeps that index valid while the pool
 * grows. Record counts its live instances, so a test can close the pool's scope and see whether
 * everything it owned was freed.
 */
#include "common/Storage.h"

#include "base/Clonable.h"

#include <gtest/gtest.h>

namespace {

class Record : public qro_base::Clonable {
public:
    explicit Record(int value) : value(value) { ++alive; }
    // Copies have to be counted by hand, because the destructor counts down for clones too.
    Record(const Record& other) : Clonable(other), value(other.value) { ++alive; }
    ~Record() override { --alive; }

    Record* Clone() const override { return new Record(*this); }
    bool operator<(const Record& other) const { return value < other.value; }

    int value;
    static inline std::atomic<int> alive = 0;
};

using Pool = qro_common::Storage<Record>;

TEST(StorageTest, equalRecordsShareAnIndexThatStaysValid) {
    {
        Pool pool;
        constexpr int COUNT = 1000;  // several blocks
        // 7 and 1000 share no factor, so i * 7 % 1000 yields each value from 0 to 999 once, but
        // out of order: 0, 7, 14 and so on.
        for (int i = 0; i < COUNT; ++i)
            EXPECT_EQ(pool.Register(Record(i * 7 % COUNT)), i);
        EXPECT_EQ(pool.GetSize(), COUNT);
        for (int i = 0; i < COUNT; ++i) {
            EXPECT_EQ(pool.Get(i)->value, i * 7 % COUNT);
            EXPECT_EQ(pool.Register(*pool.Get(i)), i);
        }
        EXPECT_EQ(pool.GetSize(), COUNT);
        EXPECT_EQ(pool.Find(Record(7)), 1);
        EXPECT_EQ(pool.Find(Record(COUNT)), -1);
        EXPECT_THROW(pool.Get(-1), std::out_of_range);
        EXPECT_THROW(pool.Get(COUNT), std::out_of_range);
    }
    EXPECT_EQ(Record::alive, 0);
}

TEST(StorageTest, initAdoptsAListAndFreesWhatItDoesNotKeep) {
    {
        Pool pool;
        pool.Register(Record(5));
        auto* kept = const_cast<Record*>(pool.Get(pool.Register(Record(1))));
        auto* list = new std::vector<Record*>{kept, nullptr, new Record(1), new Record(2)};
        pool.Init(list);
        // Record 5 is gone; the kept 1, the new 1 and the new 2 remain. kept already belonged to
        // the pool and moves over instead of being freed.
        EXPECT_EQ(Record::alive, 3);
        EXPECT_EQ(pool.GetSize(), 4);
        EXPECT_EQ(pool.Get(1), nullptr);
        // Of two equal records the lower index answers.
        EXPECT_EQ(pool.Register(Record(1)), 0);
        EXPECT_EQ(pool.Register(Record(2)), 3);
        EXPECT_EQ(pool.Register(Record(5)), 4);

        pool.Init(list);  // the same list again changes nothing
        EXPECT_EQ(pool.GetSize(), 5);
        EXPECT_EQ(pool.Register(Record(5)), 4);

        pool.Init(new std::vector<Record*>);
        EXPECT_EQ(Record::alive, 0);
        EXPECT_EQ(pool.Register(Record(2)), 0);
    }
    EXPECT_EQ(Record::alive, 0);
}

TEST(StorageTest, replaceChangesTheKeyAndKeepsTheOldRecordForItsReaders) {
    Pool pool;
    for (int i = 0; i < 4; ++i)
        pool.Register(Record(i));
    const Record* old = pool.Get(1);
    pool.Replace(1, Record(3));
    EXPECT_EQ(old->value, 1);
    EXPECT_EQ(pool.Get(1)->value, 3);
    // Indices 1 and 3 now both hold 3, and the lower one answers until index 1 changes again.
    EXPECT_EQ(pool.Register(Record(3)), 1);
    EXPECT_EQ(pool.Register(Record(1)), 4);
    pool.Replace(1, Record(9));
    EXPECT_EQ(pool.Register(Record(3)), 3);
    EXPECT_THROW(pool.Replace(5, Record(0)), std::out_of_range);
}

}  // namespace
