/*
 * These tests follow bitmaps through the states of a DrawingCacheManager, which keeps them by
 * shape and type. Create starts a bitmap, SetCache stores it and Done makes it valid, while
 * Invalidate may come at any point between. The last two tests check which bitmaps go when the
 * memory is short, within one manager and among several through SpareMemory.
 */
#include "drawing/ctrl/render/DrawingCacheManager.h"

#include <gtest/gtest.h>

#include "base/environment/SpareMemory.h"
#include "common/graphics/Bitmap.h"

namespace {

using Manager = qro_drawing_ctrl::DrawingCacheManager;

// Claims to be large without taking the memory.
class LargeBitmap : public qro_graphics::Bitmap {
public:
    // A row of 2^18 pixels with 4 bytes each is 2^20 bytes, so the height is the size in
    // megabytes. There is memory for one pixel only, so nobody may draw with it.
    explicit LargeBitmap(unsigned int megabytes) {
        AttachPixels(&pixel_, false, 1 << 18, megabytes, 1 << 20,
                     qro_graphics::BitmapType::ARGB_8888);
    }
    unsigned int* CreatePatternBitmapByGif() override { return nullptr; }

private:
    unsigned int pixel_ = 0;
};

class DrawingCacheManagerTest : public testing::Test {
protected:
    // False when the cache doesn't take the bitmap.
    bool Store(int shapeId, Manager::Type type, unsigned int megabytes) {
        // The manager owns the bitmap only if it takes it. After a refusal the unique_ptr still
        // deletes it, and after success it must let go.
        auto bitmap = std::make_unique<LargeBitmap>(megabytes);
        if (!manager_.SetCache(shapeId, type, bitmap.get(), nullptr))
            return false;
        static_cast<void>(bitmap.release());
        return true;
    }
    // The three calls in the order that the manager needs, which ends with a valid bitmap.
    void Build(int shapeId, Manager::Type type, unsigned int megabytes) {
        manager_.Create(shapeId, type);
        EXPECT_TRUE(Store(shapeId, type, megabytes));
        manager_.Done(shapeId, type);
    }

    Manager manager_;
};

TEST_F(DrawingCacheManagerTest, FollowsABitmapFromItsStartToItsEnd) {
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::NONE);
    EXPECT_EQ(manager_.GetCache(1, Manager::IMAGE), nullptr);
    // Without Create before it, a bitmap isn't taken.
    EXPECT_FALSE(Store(1, Manager::IMAGE, 1));
    manager_.Create(1, Manager::IMAGE);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::BUILDING);
    EXPECT_EQ(manager_.GetStatus(1, Manager::FOREGROUND), Manager::NONE);
    EXPECT_TRUE(Store(1, Manager::IMAGE, 1));
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::STORED);
    manager_.Done(1, Manager::IMAGE);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::VALID);
    // A valid bitmap is neither replaced nor started again; it has to be invalidated first.
    EXPECT_FALSE(Store(1, Manager::IMAGE, 1));
    manager_.Create(1, Manager::IMAGE);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::VALID);

    // False, since no bitmap was being built at that moment. The next test gets true for one that
    // was.
    EXPECT_FALSE(manager_.Invalidate(1, Manager::IMAGE, false));
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::INVALID);
    EXPECT_NE(manager_.GetCache(1, Manager::IMAGE)->bitmap, nullptr);  // shown until the next
    manager_.Create(1, Manager::IMAGE);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::BUILDING);
    manager_.Delete(1, Manager::IMAGE);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::NONE);
}

// What is made from a picture that is outdated already is outdated, too.
TEST_F(DrawingCacheManagerTest, MakesABitmapAgainThatChangedMeanwhile) {
    manager_.Create(1, Manager::IMAGE);
    EXPECT_TRUE(manager_.Invalidate(1, Manager::IMAGE, false));
    EXPECT_TRUE(manager_.Invalidate(1, Manager::REFLECTION, true));
    EXPECT_TRUE(Store(1, Manager::IMAGE, 1));
    // The change came between Create and Done, so Done leads to INVALID and not to VALID. The
    // reflection goes the same way, though Create was not called for it.
    for (const Manager::Type type : {Manager::IMAGE, Manager::REFLECTION}) {
        EXPECT_EQ(manager_.GetStatus(1, type), Manager::OUTDATED);
        manager_.Done(1, type);
        EXPECT_EQ(manager_.GetStatus(1, type), Manager::INVALID);
    }
    // A shape that the manager doesn't know yet gets the state INVALID, but as nothing is being
    // built the answer is false.
    EXPECT_FALSE(manager_.Invalidate(2, Manager::IMAGE, false));
    EXPECT_EQ(manager_.GetStatus(2, Manager::IMAGE), Manager::INVALID);
}

// Two bitmaps of 90 MB fit, but a third would make 270 and one has to go. AdjustPriority marks the
// foreground of shape 1 as used lately, so shape 2 goes although it was built later.
TEST_F(DrawingCacheManagerTest, DropsWhatWasNotUsedForLong) {
    Build(1, Manager::IMAGE, 300);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::VALID);  // the last one stays
    Build(1, Manager::FOREGROUND, 90);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::NONE);
    Build(2, Manager::IMAGE, 90);
    manager_.AdjustPriority(1, Manager::FOREGROUND);
    Build(3, Manager::IMAGE, 90);
    EXPECT_EQ(manager_.GetStatus(1, Manager::FOREGROUND), Manager::VALID);
    EXPECT_EQ(manager_.GetStatus(2, Manager::IMAGE), Manager::NONE);
    EXPECT_EQ(manager_.GetStatus(3, Manager::IMAGE), Manager::VALID);
}

// The order of the builds sets the scene: manager_ is used last, which makes the other one the
// hidden one, and shape 2 is the latest in manager_. UNUSED takes only from the hidden manager,
// ALL also the older bitmap of manager_, and a further ALL finds nothing to take.
TEST_F(DrawingCacheManagerTest, GivesMemoryBackFromHiddenDocumentsFirst) {
    using qro_base::SpareMemory;
    const auto build = [](Manager& manager, int shapeId) {
        manager.Create(shapeId, Manager::IMAGE);
        // Create came just before, so the manager takes the bitmap and nothing is left to delete
        // here.
        manager.SetCache(shapeId, Manager::IMAGE, new LargeBitmap(30), nullptr);
        manager.Done(shapeId, Manager::IMAGE);
    };
    Manager hidden;
    build(manager_, 1);
    build(hidden, 1);
    build(manager_, 2);
    EXPECT_TRUE(SpareMemory::TakeBack(SpareMemory::UNUSED));
    EXPECT_EQ(hidden.GetStatus(1, Manager::IMAGE), Manager::NONE);
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::VALID);
    EXPECT_TRUE(SpareMemory::TakeBack(SpareMemory::ALL));
    EXPECT_EQ(manager_.GetStatus(1, Manager::IMAGE), Manager::NONE);
    EXPECT_EQ(manager_.GetStatus(2, Manager::IMAGE), Manager::VALID) << "it is on the screen";
    EXPECT_FALSE(SpareMemory::TakeBack(SpareMemory::ALL));
}

}  // namespace
