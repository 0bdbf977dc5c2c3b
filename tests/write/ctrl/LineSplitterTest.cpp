/*
 * Checks how a line of text is divided into free blocks around floating objects. The helper class
 * builds shape layouts from plain rectangles, puts them on the splitter's stack of lists, and asks
 * for one fixed line. The answer has three forms: null when nothing stands beside the line, a list
 * of blocks when there is room, and an empty list with a distance in moveDown when the line must
 * go further down. Other tests cover the column indent, the lowest edge of text and objects, and
 * the removal of objects from lists.
 */
#include "write/ctrl/layout/floating/LineSplitter.h"

#include <vector>

#include <gtest/gtest.h>

#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;
using qro_graphics::Rect;
using qro_write::ShapePositionValue;

namespace {

using Blocks = std::vector<Rect>;
using Value = ShapePositionValue;

// The defaults describe a square object with text on both sides, so a test names only what
// differs.
struct Object {
    Rect bounds;
    Value::WrapText sides = Value::BOTH_SIDES;
    Value::WrapType type = Value::SQUARE;
};

// A splitter that knows some objects. They keep text 180 twips away at their sides.
class Splitter {
public:
    // The list holds bare pointers, so the nodes and layouts are kept alive in the two vectors.
    // The scope then makes this list the splitter's top one.
    explicit Splitter(const std::vector<Object>& objects) {
        auto list = std::make_unique<LineSplitter::FloatingLayoutList>();
        for (const Object& object : objects) {
            qro_write::ShapePosition position;
            position.SetWrapType(object.type);
            position.SetWrapText(object.sides);
            position.SetVerticalRelativeFrom(qro_write::AnchorValue::PAGE);
            nodes_.push_back(std::make_unique<qro_write::ShapeNode>(0, 1, &position));
            layouts_.push_back(std::make_unique<FloatingShapeLayout>(*nodes_.back(), nullptr));
            layouts_.back()->SetBounds(object.bounds);
            list->push_back(layouts_.back().get());
        }
        scope_ = std::make_unique<LineSplitter::ListScope>(&splitter, std::move(list));
    }

    // A line from 0 to 9359, at 1000 to 1276.
    std::unique_ptr<Blocks> Split(float left = 0, bool probe = false) {
        // Reset before each call, so a distance left from an earlier split can't pass for a new
        // one.
        moveDown = 0;
        return splitter.SplitVertically(1000, left, 1000, 9359, 1276, anchor, probe, moveDown);
    }

    LineSplitter splitter;
    AnchorInfo anchor;
    float moveDown = 0;

private:
    std::vector<std::unique_ptr<qro_write::ShapeNode>> nodes_;
    std::vector<std::unique_ptr<FloatingShapeLayout>> layouts_;
    // Declared last and therefore destroyed first, while the splitter and the layouts that it
    // refers to still exist.
    std::unique_ptr<LineSplitter::ListScope> scope_;
};

}  // namespace

TEST(LineSplitterTest, LeavesTextTheFreeBlocks) {
    // Covers 3000 to 4999. With 180 twips kept free, text may run up to 2820 and again from 5179,
    // which leaves 9359 - 5179 = 4180 on the right. That is more than 2820, so LARGEST picks the
    // right side. In the narrow case, the gap of 300 - 180 = 120 is dropped.
    const Rect middle(3000, 900, 2000, 1000);
    const auto block = [](float x, float width) { return Rect(x, 1000, width, 276); };
    const struct {
        const char* name;
        std::vector<Object> objects;
        Blocks blocks;
    } cases[] = {
        {"both sides", {{middle}}, {block(0, 2820), block(5179, 4180)}},
        {"left", {{middle, Value::LEFT}}, {block(0, 2820)}},
        {"right", {{middle, Value::RIGHT}}, {block(5179, 4180)}},
        {"largest", {{middle, Value::LARGEST}}, {block(5179, 4180)}},
        {"through",
         {{middle, Value::BOTH_SIDES, Value::THROUGH}},
         {block(0, 2820), block(5179, 4180)}},
        {"narrow gap on the left", {{Rect(300, 900, 2000, 1000)}}, {block(2479, 6880)}},
        {"in the order of their places, not in that of their anchors",
         {{Rect(6000, 900, 1000, 1000)}, {Rect(2000, 900, 1000, 1000)}},
         {block(0, 1820), block(3179, 2641), block(7179, 2180)}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        const auto blocks = Splitter(test.objects).Split();
        ASSERT_TRUE(blocks);
        EXPECT_EQ(*blocks, test.blocks);
    }
}

TEST(LineSplitterTest, TellsLinesThatNothingStandsBeside) {
    // Null says that the line is undisturbed, which differs from an empty list. The last object
    // begins at 9600, and even its distance of 180 only reaches back to 9420, beyond the line's
    // end at 9359.
    EXPECT_FALSE(Splitter({}).Split());
    EXPECT_FALSE(Splitter({{Rect(3000, 1300, 2000, 1000)}}).Split());  // below
    EXPECT_FALSE(Splitter({{Rect(9600, 900, 2000, 1000)}}).Split());   // further right
}

TEST(LineSplitterTest, MovesLinesWithoutRoomBelowTheObjects) {
    // From 900 to 1899, which is 900 below the line's upper edge.
    Splitter wide({{Rect(0, 900, 9400, 1000)}});
    auto blocks = wide.Split();
    ASSERT_TRUE(blocks);
    EXPECT_TRUE(blocks->empty());
    EXPECT_EQ(wide.moveDown, 900);

    // There would be room at both sides, but TOP_AND_BOTTOM lets no text stand beside the object.
    Splitter beside({{Rect(3000, 900, 2000, 1000), Value::BOTH_SIDES, Value::TOP_AND_BOTTOM}});
    blocks = beside.Split();
    ASSERT_TRUE(blocks);
    EXPECT_TRUE(blocks->empty());
    EXPECT_EQ(beside.moveDown, 900);

    // The wider object begins left of the line, and ends further down.
    for (const Rect& wrapped : {Rect(-100, 900, 2000, 3000), Rect(7000, 900, 2000, 3000)}) {
        Splitter between(
            {{wrapped}, {Rect(3000, 900, 2000, 1000), Value::BOTH_SIDES, Value::TOP_AND_BOTTOM}});
        blocks = between.Split();
        ASSERT_TRUE(blocks);
        EXPECT_TRUE(blocks->empty());
        // The wrapped object reaches down to 3900, yet the line moves only 900, past the other
        // one. There it has room beside the wrapped object.
        EXPECT_EQ(between.moveDown, 900);
    }

    Splitter clearing({{Rect(3000, 900, 2000, 1000)}});
    // With probe set, the line moves below an object that would otherwise leave it two blocks.
    blocks = clearing.Split(0, true);
    ASSERT_TRUE(blocks);
    EXPECT_TRUE(blocks->empty());
    EXPECT_EQ(clearing.moveDown, 900);
}

// Tall pictures in the columns beside that of the line.
TEST(LineSplitterTest, IgnoresObjectsOfOtherColumns) {
    // One object ends left of 0 and the other begins right of 9359. Either would push the line
    // down much further than 900 if it counted, as both are 4000 high.
    const Object left{Rect(-6000, 900, 5000, 4000), Value::BOTH_SIDES, Value::TOP_AND_BOTTOM};
    const Object right{Rect(10000, 900, 5000, 4000), Value::BOTH_SIDES, Value::TOP_AND_BOTTOM};

    Splitter below({left, {Rect(0, 900, 9400, 1000)}, right});
    auto blocks = below.Split();
    ASSERT_TRUE(blocks);
    EXPECT_TRUE(blocks->empty());
    EXPECT_EQ(below.moveDown, 900);

    blocks = Splitter({left, {Rect(0, 900, 2000, 1000)}, right}).Split();
    ASSERT_TRUE(blocks);
    // The object in the line's own column ends at 1999, so text begins at 1999 + 180 = 2179 and
    // has 7180 left.
    EXPECT_EQ(*blocks, Blocks{Rect(2179, 1000, 7180, 276)});
}

TEST(LineSplitterTest, TellsWhereTextBeginsBesideAnObjectInTheColumn) {
    Splitter splitter({{Rect(100, 900, 900, 1000)}});
    splitter.anchor.originX = 500;
    splitter.anchor.columnX = 550.5f;
    splitter.Split(1500);
    // Text may begin at 100 + 900 - 1 + 180 = 1179. The column lies 50.5 from the origin, of which
    // 50 is taken off, so the indent is a whole number.
    EXPECT_EQ(splitter.anchor.columnIndent, 1179 - 50);
}

TEST(LineSplitterTest, TellsWhereTextAndTheObjectsBesideItEnd) {
    // The first stands below the second, which stands beside the text.
    const Splitter splitter({{Rect(5000, 1900, 2000, 600)},
                             {Rect(3000, 900, 4000, 1000)},
                             {Rect(0, 2700, 9000, 100)},
                             {Rect(9600, 900, 500, 4000)}});
    // The search has to chain objects whatever their order in the list. The second one lowers the
    // edge from 1276 to 1900, where the first begins, and that one lowers it to 2500. The third
    // begins at 2700, too low to be reached, and the fourth stands right of the range.
    EXPECT_EQ(splitter.splitter.GetLowestEdge(0, 9359, 1276), 2500);
    // Nothing beside the text lies between 0 and 2000, so the text's own edge is returned.
    EXPECT_EQ(splitter.splitter.GetLowestEdge(0, 2000, 1276), 1276);
}

TEST(LineSplitterTest, ForgetsObjectsAndLists) {
    Splitter splitter({{Rect(3000, 900, 2000, 1000)}});
    FloatingLayout* object = splitter.splitter.TopFloatingLayoutList()->front();
    FloatingShapeLayout touching(static_cast<FloatingShapeLayout*>(object)->GetShapeNode(),
                                 nullptr);
    // Begins at 5000, exactly where the object's 3000 + 2000 ends, and still counts as
    // intersecting.
    touching.SetBounds({5000, 900, 10, 10});
    EXPECT_TRUE(splitter.splitter.IsIntersects(touching));
    {
        // A null list on top hides the objects of the list below, so the same line is now
        // undisturbed.
        const LineSplitter::ListScope cell(&splitter.splitter, nullptr);
        EXPECT_FALSE(splitter.splitter.TopFloatingLayoutList());
        EXPECT_FALSE(splitter.Split());
        // The removal must reach the lists under the top one too. The list is checked once the
        // scope has ended and it is on top again.
        splitter.splitter.RemoveFloatingLayout(*object);
    }
    EXPECT_TRUE(splitter.splitter.TopFloatingLayoutList()->empty());
    EXPECT_FALSE(splitter.splitter.IsIntersects(touching));
}
