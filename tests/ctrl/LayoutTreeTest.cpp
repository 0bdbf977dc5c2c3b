/*
 * Builds small layout trees and checks how a composite treats its children: which child answers a
 * query, how bounds and sizes add up, who owns a child and where a scanner finds it. Leaf plays a
 * piece of text and Box the container around it. A box deletes the children it still holds, so the
 * tests take over only the leaves they clear. The last test copies a tree into LightCopiedLayout
 * and destroys the source.
 */
#include "ctrl/layout/CompositeLayout.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "ctrl/layout/LayoutScanner.h"
#include "ctrl/layout/LightCopiedLayout.h"
#include "ctrl/layout/M2VParam.h"
#include "ctrl/layout/V2MParam.h"

namespace {

using qro_ctrl::AbstractLayout;
using qro_ctrl::CompositeLayout;
using qro_ctrl::LayoutScanner;
using qro_ctrl::LightCopiedLayout;
using qro_ctrl::M2VParam;
using qro_ctrl::V2MParam;
using qro_graphics::Rect;

// Writes its own start into a query, so a test can read off which leaf was reached. ModelToView
// uses the negative value, which can't be confused with the offset that went in.
class Leaf : public AbstractLayout {
public:
    Leaf(int pos, int size, const Rect& bounds) : pos_(pos), size_(size) { SetBounds(bounds); }

    Leaf* Clone() const override { return new Leaf(*this); }
    int GetPos() const override { return pos_; }
    int GetSize() const override { return size_; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::TEXT; }
    const char* GetName() const override { return "Leaf"; }
    // The answer to a query is the position at which the leaf starts.
    void ModelToView(M2VParam& param) override { param.offset = -pos_; }
    void ViewToModel(V2MParam& param) override { param.zoom = static_cast<float>(pos_); }

private:
    int pos_;
    int size_;
};

class Box : public CompositeLayout {
public:
    explicit Box(bool stacked = true) : CompositeLayout(2), stacked_(stacked) {}

    Box* Clone() const override { return new Box(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::COLUMN; }
    const char* GetName() const override { return "Box"; }
    bool IsChildrenStacked() override { return stacked_; }

private:
    bool stacked_;
};

// Two lines of text: [5, 10) above [10, 14).
Box makeBox(bool stacked = true) {
    Box box(stacked);
    box.AddChild(new Leaf(5, 5, Rect(0, 0, 100, 20)));
    box.AddChild(new Leaf(10, 4, Rect(0, 20, 80, 30)));
    return box;
}

// Backward binding asks for the character before the offset, forward binding for the one after it.
// In the leaf [5, 10), offset 10 backward means character 9 and is inside, while 10 forward means
// character 10 and is outside. Offset 0 has no character before it, and the first leaf takes it
// all the same.
TEST(LayoutTreeTest, APositionBelongsToTheCharacterThatItBindsTo) {
    Leaf leaf(5, 5, Rect());
    Leaf first(0, 5, Rect());
    const auto contains = [](AbstractLayout& layout, int offset, bool forward) {
        M2VParam param(offset, forward);
        return layout.Contains(param);
    };
    EXPECT_FALSE(contains(leaf, 5, false));
    EXPECT_TRUE(contains(leaf, 5, true));
    EXPECT_TRUE(contains(leaf, 10, false));
    EXPECT_FALSE(contains(leaf, 10, true));
    EXPECT_TRUE(contains(first, 0, false));
}

TEST(LayoutTreeTest, QueriesReachTheChildThatContainsThem) {
    Box box = makeBox();
    EXPECT_EQ(box.GetPos(), 5);
    EXPECT_EQ(box.GetSize(), 9);

    M2VParam before(10, false);
    box.ModelToView(before);
    EXPECT_EQ(before.offset, -5);
    M2VParam behind(10, true);
    box.ModelToView(behind);
    EXPECT_EQ(behind.offset, -10);
    // No child holds character 14, so the query comes back unchanged.
    M2VParam outside(14, true);
    box.ModelToView(outside);
    EXPECT_EQ(outside.offset, 14);

    // y = 20 is the foot of the first leaf and the top of the second; the top edge counts as
    // inside, the foot does not.
    V2MParam edge(0, 20, 1);
    box.ViewToModel(edge);
    EXPECT_EQ(edge.zoom, 10);
    // x = 80 is the right edge of the second leaf and already outside, so zoom keeps its 1.
    V2MParam right(80, 20, 1);
    box.ViewToModel(right);
    EXPECT_EQ(right.zoom, 1);
}

TEST(LayoutTreeTest, ACompositeIsAsLargeAsItsChildren) {
    Box column = makeBox();
    column.UpdateWidth();
    column.UpdateHeight();
    // Stacked children give the largest width, 100, and the summed height, 20 + 30.
    EXPECT_EQ(column.GetBounds(), Rect(0, 0, 100, 50));
    EXPECT_EQ(column.GetContentHeight(), 50);

    Box row = makeBox(false);
    row.UpdateWidth();
    row.UpdateHeight();
    // Side by side it is the reverse: 100 + 80 wide and as high as the taller child.
    EXPECT_EQ(row.GetBounds(), Rect(0, 0, 180, 30));

    row.RemoveAll();
    row.UpdateWidth();
    row.UpdateHeight();
    EXPECT_EQ(row.GetBounds(), Rect());
    EXPECT_EQ(row.GetSize(), 0);
    EXPECT_EQ(row.GetContentHeight(), 0);
}

// AddressSanitizer tells when a child is deleted twice or not at all.
TEST(LayoutTreeTest, ClearedChildrenLiveOnAndRemovedOnesDont) {
    Box box;
    box.SetChild(0, new Leaf(0, 1, Rect()));
    for (int pos = 1; pos < 6; ++pos)
        box.InsertChild(pos, new Leaf(pos, 1, Rect()));
    EXPECT_EQ(box.GetChild(-1), nullptr);
    EXPECT_EQ(box.GetChild(6), nullptr);

    // ClearChild gives the leaf up without deleting it, so this pointer becomes its owner.
    const std::unique_ptr<AbstractLayout> second(box.GetChild(1));
    box.ClearChild(1);
    EXPECT_EQ(second->GetPos(), 1);
    EXPECT_EQ(box.GetChild(1)->GetPos(), 2);

    const std::unique_ptr<AbstractLayout> last(box.GetChild(4));
    box.ClearChildren(4);
    // Index 4 now equals the child count, and clearing from there does nothing.
    box.ClearChildren(4);
    EXPECT_EQ(last->GetPos(), 5);
    EXPECT_EQ(box.GetChildCount(), 4);

    box.SetChild(3, new Leaf(9, 1, Rect()));
    const std::unique_ptr<AbstractLayout> refused(new Leaf(7, 1, Rect()));
    // With four children, index 4 is out of range; the box does not take the leaf, which refused
    // still owns.
    box.SetChild(4, refused.get());
    box.RemoveChild(0);
    box.ReverseChildren();
    EXPECT_EQ(box.GetChild(0)->GetPos(), 9);
    box.RemoveChildren(1);
    EXPECT_EQ(box.GetChildCount(), 1);
    EXPECT_TRUE(box.HasChildLayout());
}

TEST(LayoutTreeTest, AScannerKnowsWhereOnThePageLayoutsLie) {
    class Recorder : public LayoutScanner {
    public:
        // Turns away the second leaf, which starts at 10 and is therefore missing from the log.
        bool Check(AbstractLayout& layout) override { return layout.GetPos() != 10; }
        void ScanStarted(AbstractLayout& layout) override {
            // The base call comes first, because GetTopLayout and the coordinates read below
            // depend on it.
            LayoutScanner::ScanStarted(layout);
            EXPECT_EQ(GetTopLayout(), &layout);
            log += std::string(layout.GetName()) + " " + std::to_string(int(GetLayoutX())) + "," +
                   std::to_string(int(GetLayoutY())) + " ";
        }

        std::string log;
    };

    Box page;
    page.SetBounds(Rect(100, 50, 0, 0));
    auto* column = new Box(makeBox());
    column->SetBounds(Rect(10, 20, 0, 0));
    page.AddChild(column);
    Recorder recorder;
    page.Scan(recorder);
    // Positions add up from the page down: 100 + 10 and 50 + 20 give 110,70, where the first leaf
    // also starts.
    EXPECT_EQ(recorder.log, "Box 100,50 Box 110,70 Leaf 110,70 ");
    EXPECT_EQ(recorder.GetTopLayout(), nullptr);
}

TEST(LayoutTreeTest, ALightCopyOutlivesItsSource) {
    auto page = std::make_unique<Box>();
    page->AddChild(new Box(makeBox()));
    page->AddChild(new Box());
    const auto copy = std::make_unique<LightCopiedLayout>(*page);
    page.reset();
    const std::unique_ptr<LightCopiedLayout> clone(copy->Clone());
    const LightCopiedLayout* line = clone->GetChild(0)->GetChild(1);
    EXPECT_EQ(line->GetPos(), 10);
    EXPECT_EQ(line->GetSize(), 4);
    EXPECT_EQ(line->GetHeight(), 30);
    EXPECT_STREQ(line->GetName(), "Leaf");
    EXPECT_TRUE(clone->HasChild());
    EXPECT_FALSE(clone->GetChild(1)->HasChild());
    EXPECT_EQ(clone->GetChild(2), nullptr);
}

}  // namespace
