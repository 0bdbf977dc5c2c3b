/*
 * Checks how shape ids are dealt out to the drawings of a document. Ids come in clusters of 1024:
 * cluster n holds the ids from n * 1024 to n * 1024 + 1023 and belongs to one drawing, while a
 * drawing can own several clusters. The next id follows from the number of ids used in a cluster
 * of the drawing. The fixture gives clusters 1, 2 and 3 to a_, b_ and c_ and uses up one id in
 * each.
 */
#include <climits>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/ShapeIdManager.h"
#include "support/TestDrawing.h"

using qro_drawing::ShapeIdManager;

class ShapeIdManagerTest : public testing::Test {
protected:
    // Three drawings, as a document has them.
    void SetUp() override {
        for (TestDrawing* drawing : {&a_, &b_, &c_}) {
            ids_.SetDrawingContainer(ids_.GetLastClusterNumber(), drawing);
            ids_.IncreaseLastShapeId(drawing);
        }
    }

    ShapeIdManager ids_;
    TestDrawing a_, b_, c_;
};

TEST_F(ShapeIdManagerTest, EachDrawingHasIdsOfItsOwn) {
    EXPECT_EQ(ids_.GetDrawingContainer(1), &a_);
    EXPECT_EQ(ids_.GetDrawingContainer(2), &b_);
    EXPECT_EQ(ids_.GetDrawingContainer(3), &c_);
    EXPECT_EQ(ids_.GetDrawingContainer(4), nullptr);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&b_), 2049);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&b_), 2050);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&a_), 1025);
    EXPECT_EQ(ids_.GetLastShapeId(&b_), 2050);
    EXPECT_EQ(ids_.GetLastShapeId(nullptr), -1);
    // 5 / 1024 is 0, but clusters start at 1, so the result is raised to 1. 2047 is the last id of
    // cluster 1.
    EXPECT_EQ(ids_.GetClusterNumber(5), 1);
    EXPECT_EQ(ids_.GetClusterNumber(2047), 1);
    EXPECT_EQ(ids_.GetClusterNumber(2048), 2);
}

TEST_F(ShapeIdManagerTest, FullClusterIsFollowedByANewOne) {
    for (int id = 1025; id < 2048; ++id)
        ASSERT_EQ(ids_.IncreaseLastShapeId(&a_), id);
    // Cluster 4 is the next free number. Its first id handed out is 4097, yet the count is 2, so
    // 4096 is counted as used.
    EXPECT_EQ(ids_.IncreaseLastShapeId(&a_), 4 * 1024 + 1);
    EXPECT_EQ(ids_.GetShapeIdCount(4), 2);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&a_), 4 * 1024 + 2);
    EXPECT_EQ(ids_.GetClusterNumbers(&a_), (std::vector<int>{1, 4}));
}

TEST_F(ShapeIdManagerTest, IdsStayUniqueWhenAnEarlierClusterHasRoom) {
    // A file may say that the drawing has two clusters and that both have room.
    EXPECT_EQ(ids_.SetDrawingContainer(4, &a_), 4);
    // With 1023 ids used, 1024 to 2046, one is left: 2047. After it both clusters are full and a_
    // gets cluster 5.
    ids_.SetShapeIdCount(1, 1023);
    ids_.SetShapeIdCount(4, 1024);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&a_), 2047);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&a_), 5 * 1024 + 1);

    // Or that the first is full and the second is not begun.
    ids_.SetShapeIdCount(2, 1024);
    EXPECT_EQ(ids_.SetDrawingContainer(6, &b_), 6);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&b_), 6 * 1024 + 1);
}

TEST_F(ShapeIdManagerTest, ClustersAreNeverTakenFromAnotherDrawing) {
    TestDrawing d;
    EXPECT_EQ(ids_.SetDrawingContainer(1, nullptr), -1);
    // The wanted cluster 1 is a_'s, so d gets a new one at the end. Further down, 99 lies past the
    // end and gives 5, the next number, without a gap.
    EXPECT_EQ(ids_.SetDrawingContainer(1, &d), 4);
    EXPECT_EQ(ids_.GetDrawingContainer(1), &a_);
    EXPECT_EQ(ids_.SetDrawingContainer(99, &d), 5);
    EXPECT_EQ(ids_.SetDrawingContainer(-5, &a_), 1);
    EXPECT_EQ(ids_.GetLastClusterNumber(&d), 5);
    TestDrawing none;
    EXPECT_EQ(ids_.GetLastClusterNumber(&none), -1);
    EXPECT_EQ(ids_.GetClusterNumbers(nullptr), std::vector<int>{-1});

    // Released clusters keep their ids in use.
    ids_.IncreaseLastShapeId(&a_);
    ids_.Remove(&a_);
    EXPECT_EQ(ids_.GetDrawingContainer(1), nullptr);
    EXPECT_EQ(ids_.SetDrawingContainer(1, &none), 1);
    // a_ had used 1024 and 1025, so the new owner goes on at 1026.
    EXPECT_EQ(ids_.IncreaseLastShapeId(&none), 1026);
}

TEST_F(ShapeIdManagerTest, CountsForSavingFollowTheOwners) {
    qro_drawing::AutoShape shape;
    a_.AddShape(&shape, nullptr);
    EXPECT_EQ(ids_.SetDrawingContainer(4, &a_), 4);
    // Clusters 1 and 4 with one shape each, 2 and 3 with none.
    EXPECT_EQ(ids_.GetSavedShapeCount(), 6);
    EXPECT_EQ(ids_.CalculateDrawingContainerIndex(0), 0);
    EXPECT_EQ(ids_.CalculateDrawingContainerIndex(1), 1);
    EXPECT_EQ(ids_.CalculateDrawingContainerIndex(3), 3);
    EXPECT_EQ(ids_.CalculateDrawingContainerIndex(5), 4);
    ids_.Remove(&a_);
    // An owned cluster adds one to the number of its shapes: 2 + 1 + 1 + 2 = 6 before. Without a_,
    // clusters 1 and 4 add nothing, which leaves 1 + 1.
    EXPECT_EQ(ids_.GetSavedShapeCount(), 2);
}

TEST_F(ShapeIdManagerTest, ImpossibleCountsOfAFileLeaveRoomForIds) {
    ids_.SetShapeIdCount(INT_MAX, 5);
    ids_.SetShapeIdCount(-1, 5);
    EXPECT_EQ(ids_.GetLastClusterNumber(), 3);
    // A count above 1024 is taken as a full cluster, so the next id comes from a new one.
    ids_.SetShapeIdCount(3, INT_MAX);
    EXPECT_EQ(ids_.IncreaseLastShapeId(&c_), 4 * 1024 + 1);
    ids_.SetShapeIdCount(1, -7);
    EXPECT_EQ(ids_.GetLastShapeId(&a_), -1);
}
