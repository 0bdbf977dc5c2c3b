/*
 * Lets four threads fetch the geometries of 346 types at once and checks that they end up with the
 * same shared objects.
 */
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/geometry/GeometryFactory.h"

using namespace qro_drawing;

TEST(GeometryFactoryThreadsTest, GivesAllThreadsTheSameGeometries) {
    constexpr int TYPE_COUNT = 346;
    std::vector<std::vector<std::shared_ptr<GeometryProperties>>> seen(4);
    std::vector<std::thread> threads;
    for (auto& geometries : seen) {
        threads.emplace_back([&geometries] {
            for (int type = 0; type < TYPE_COUNT; ++type)
                geometries.push_back(GeometryFactory::GetInstance()->Get(
                    static_cast<ShapeValue::ShapeType>(type), false));
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    for (size_t i = 1; i < seen.size(); ++i) {
        // Type 0 is the exception: each request gets a geometry of its own, so the comparison
        // starts at type 1.
        EXPECT_NE(seen[i][0], seen[0][0]);
        EXPECT_TRUE(std::equal(seen[i].begin() + 1, seen[i].end(), seen[0].begin() + 1));
    }
}
