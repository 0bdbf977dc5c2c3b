#include <memory>

#include <gtest/gtest.h>

#include "drawing/model/geometry/Argument.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/geometry/GeometryProperties.h"

using namespace qro_drawing;

namespace {

// Counts what is alive, so that a test sees whether owners delete and copy.
struct Counted {
    Counted() { ++alive; }
    // The Clone methods below use the copy constructors. Without this one, copies would lower the
    // counter at their end but not raise it at their start.
    Counted(const Counted&) { ++alive; }
    ~Counted() { --alive; }
    // One number for all derived types together, since it belongs to Counted itself.
    static inline int alive = 0;
};

struct Site final : Argument, Counted {
    Site* Clone() const override { return new Site(*this); }
    Type GetType() const override { return VALUE; }
    // Ignores its context, so a test may pass nullptr and recognise the part by the 7.
    float GetResult(const GeometryContext*, bool) const override { return 7; }
};

struct Textbox final : ClientTextbox, Counted {
    Textbox* Clone() const override { return new Textbox(*this); }
};

struct Bounds final : ClientBounds, Counted {
    // The result has the derived type, and the caller owns it.
    Bounds* Clone() const override { return new Bounds(*this); }
    float GetX() const override { return 1; }
    float GetY() const override { return 2; }
    float GetWidth() const override { return 3; }
    float GetHeight() const override { return 4; }
};

struct Data final : ClientData, Counted {
    Data* Clone() const override { return new Data(*this); }
};

// Returns a shape that the caller has to hand to a group or delete.
AutoShape* NewShape(int id) {
    auto* shape = new AutoShape;
    shape->SetShapeId(id);
    return shape;
}

}  // namespace

TEST(ShapeTest, NewAutoShapeHasNothingAndAllowsAllButArrows) {
    const AutoShape shape;
    EXPECT_TRUE(shape.IsRotateOK() && shape.IsFillOK() && shape.IsStrokeOK() && shape.IsShadowOK());
    EXPECT_FALSE(shape.IsArrowOK() || shape.IsAdjustable() || shape.IsVML());
    EXPECT_EQ(shape.GetShapeType(), ShapeValue::CUSTOM);
    EXPECT_EQ(shape.GetGeometry(), nullptr);
    EXPECT_EQ(shape.GetAdjustValue(), nullptr);
    // -1 stands for no format or no linked text box, because 0 is a valid index.
    for (const int index :
         {shape.GetFillFormatIndex(), shape.GetLineFormatIndex(), shape.GetOuterShadowFormatIndex(),
          shape.GetInnerShadowFormatIndex(), shape.GetReflectionFormatIndex(),
          shape.GetGlowFormatIndex(), shape.GetSoftEdgeFormatIndex(), shape.GetScene3dFormatIndex(),
          shape.GetSp3dFormatIndex(), shape.GetImageFormatIndex(), shape.GetTextFormatIndex(),
          shape.GetGeoTextFormatIndex(), shape.GetInkFormatIndex(),
          shape.GetPreviousLinkedTextBox(), shape.GetNextLinkedTextBox()})
        EXPECT_EQ(index, -1);
    EXPECT_EQ(shape.AsAutoShape(), &shape);
    EXPECT_EQ(shape.AsGroupShape(), nullptr);
}

TEST(ShapeTest, CopyHasPartsOfItsOwn) {
    ASSERT_EQ(Counted::alive, 0);
    {
        auto source = std::make_unique<AutoShape>();
        source->SetShapeId(5);
        source->SetMask(9);
        source->SetRotation(45);
        source->SetBounds({1, 2, 30, 40});
        source->SetFlipVertical(true);
        source->SetTextFormatIndex(3);
        source->SetFillOK(false);
        // The geometry is the exception among the parts: it is a shared_ptr, and a copy of the
        // shape points to the same object.
        source->SetGeometry(std::make_shared<GeometryProperties>());
        // The shape takes over both the vector and the objects its pointers refer to.
        source->SetConnectLocations(new std::vector<Argument*>{new Site, new Site});
        source->SetConnectAngles(new std::vector<int>{0, 90});
        source->SetWrapPolygonVertices(
            new std::vector<qro_graphics::Point*>{new qro_graphics::Point(6, 7)});
        source->SetWrapDistance(new qro_graphics::Insets(1, 2, 3, 4));
        source->SetClientBounds(new Bounds);
        source->SetClientTextbox(new Textbox);
        source->SetClientData(new Data);
        source->SetShapeStyle(new ShapeStyle);
        source->GetShapeStyle()->SetFillReference(2);
        source->SetAdjustValue(new AdjustValue);
        source->GetAdjustValue()->AddValue(10800);
        // Two Sites, a Textbox, a Bounds and a Data make 5. The copy needs as many again, hence 10
        // below.
        EXPECT_EQ(Counted::alive, 5);

        const std::unique_ptr<AutoShape> copy(source->Clone());
        EXPECT_EQ(Counted::alive, 10);
        EXPECT_EQ(copy->GetGeometry(), source->GetGeometry());
        // Adding to the copy must leave the source with its one value, while the copy ends up with
        // 10800 and 1.
        copy->GetAdjustValue()->AddValue(1);
        EXPECT_EQ(source->GetAdjustValue()->GetValueCount(), 1);
        // The source goes before the copy is read, so a pointer they wrongly shared would now be
        // dangling.
        source.reset();

        EXPECT_EQ(copy->GetShapeId(), 5);
        EXPECT_EQ(copy->GetMask(), 9u);
        EXPECT_EQ(copy->GetRotation(), 45);
        EXPECT_EQ(copy->GetBounds(), ShapeBounds(1, 2, 30, 40));
        EXPECT_TRUE(copy->GetFlipVertical());
        EXPECT_EQ(copy->GetTextFormatIndex(), 3);
        EXPECT_FALSE(copy->IsFillOK());
        ASSERT_EQ(copy->GetConnectLocationCount(), 2);
        EXPECT_EQ(copy->GetConnectLocation(1)->GetResult(nullptr, true), 7);
        EXPECT_EQ(copy->GetConnectAngles(), (std::vector<int>{0, 90}));
        // The vertices went in as pointers but are compared here as points.
        EXPECT_EQ(copy->GetWrapPolygonVertices(), (std::vector<qro_graphics::Point>{{6, 7}}));
        EXPECT_EQ(*copy->GetWrapDistance(), qro_graphics::Insets(1, 2, 3, 4));
        EXPECT_EQ(copy->GetClientBounds()->GetHeight(), 4);
        EXPECT_EQ(copy->GetShapeStyle()->GetFillReference(), 2);
        EXPECT_EQ(copy->GetAdjustValue()->GetValues(), (std::vector<int>{10800, 1}));
    }
    // The copy is gone too, so both sets of parts have been deleted exactly once.
    EXPECT_EQ(Counted::alive, 0);
}

TEST(ShapeTest, SettersReplaceWhatTheShapeOwns) {
    AutoShape shape;
    shape.SetClientTextbox(new Textbox);
    shape.SetClientTextbox(new Textbox);
    // The second text box replaces the first, which has to be deleted at that moment.
    EXPECT_EQ(Counted::alive, 1);
    // Setting the part that is already there must not delete it, or the shape would keep a dead
    // pointer.
    shape.SetClientTextbox(shape.GetClientTextbox());
    EXPECT_EQ(Counted::alive, 1);
    shape.SetClientTextbox(nullptr);
    shape.SetConnectLocations(new std::vector<Argument*>{new Site});
    // Clearing the list has to delete the Site in it as well as the vector.
    shape.SetConnectLocations(nullptr);
    EXPECT_EQ(Counted::alive, 0);
    EXPECT_EQ(shape.GetClientTextbox(), nullptr);
}

TEST(GroupShapeTest, KeepsChildrenInOrder) {
    GroupShape group;
    // The id 5 occurs twice on purpose, to show which child a removal by id takes.
    for (const int id : {4, 5, 5, 6})
        group.AddChild(NewShape(id));
    EXPECT_EQ(group.GetChild(-1), nullptr);
    EXPECT_EQ(group.GetChild(4), nullptr);
    EXPECT_EQ(group.RemoveChild(9), nullptr);

    // This is the later shape with id 5. Removing by id takes the first match, at index 1, and the
    // later one moves up into its place.
    Shape* second = group.GetChild(2);
    const std::unique_ptr<Shape> removed(group.RemoveChild(5));
    ASSERT_EQ(group.GetChildCount(), 3);
    EXPECT_EQ(group.GetChild(1), second);
    // Removal hands the shape to the caller but leaves its parent pointer and grouped flag as they
    // were, so neither tells whether it is still in the group.
    EXPECT_EQ(removed->GetParent(), &group);
    EXPECT_TRUE(removed->GetGrouped());

    // The former children stay alive and are the caller's.
    const std::unique_ptr<Shape> first(group.GetChild(0));
    const std::unique_ptr<Shape> last(group.GetChild(2));
    // The new list replaces the old one without deleting anything; otherwise the unique_ptrs above
    // would delete first and last again, and second would be lost although it stays. The ids left
    // are 4 and 6, which add up to 10.
    group.SetChildren({second});
    ASSERT_EQ(group.GetChildCount(), 1);
    EXPECT_EQ(group.GetChild(0), second);
    EXPECT_EQ(first->GetShapeId() + last->GetShapeId(), 10);
}

TEST(GroupShapeTest, CanWhatAnyShapeInItCan) {
    GroupShape group;
    EXPECT_FALSE(group.IsRotateOK() || group.IsArrowOK() || group.IsFillOK() ||
                 group.IsStrokeOK() || group.IsShadowOK() || group.IsAdjustable());
    auto* inner = new GroupShape;
    // The empty group comes first and can do nothing, so the search has to go on past it.
    group.AddChild(new GroupShape);
    group.AddChild(inner);
    auto* line = new AutoShape;
    line->SetArrowOK(true);
    line->SetFillOK(false);
    inner->AddChild(line);
    // The answer comes from two levels down, through the inner group. Filling stays impossible, as
    // the one real shape forbids it.
    EXPECT_TRUE(group.IsArrowOK());
    EXPECT_FALSE(group.IsFillOK());
}

TEST(GroupShapeTest, CopyHasCopiesOfAllShapes) {
    auto source = std::make_unique<GroupShape>();
    source->SetChildBounds({0, 0, 100, 200});
    auto* inner = new GroupShape;
    inner->AddChild(NewShape(3));
    source->AddChild(inner);
    source->AddChild(NewShape(4));

    const std::unique_ptr<GroupShape> copy(source->Clone());
    // With the source gone, parent pointers that still led to it would be dangling. Cloning
    // therefore has to set them anew at each level: the inner copy points to the outer copy, and
    // its child to the inner copy.
    source.reset();
    ASSERT_EQ(copy->GetChildCount(), 2);
    EXPECT_EQ(copy->GetChildBounds().height, 200);
    GroupShape* innerCopy = copy->GetChild(0)->AsGroupShape();
    ASSERT_NE(innerCopy, nullptr);
    EXPECT_EQ(innerCopy->GetParent(), copy.get());
    EXPECT_EQ(innerCopy->GetChild(0)->GetParent(), innerCopy);
    EXPECT_EQ(innerCopy->GetChild(0)->GetShapeId(), 3);
    EXPECT_TRUE(copy->GetChild(1)->GetGrouped());
}
