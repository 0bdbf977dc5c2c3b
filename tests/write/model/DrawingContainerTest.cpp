/*
 * Checks how drawings hand out shape ids and default formats, find and release shapes, and keep
 * their stacking range. A DrawingGroupContainer gives out one DrawingContainer per index. An id is
 * drawn from a container first and the shape is added to it afterwards, from when the group
 * container finds it by that id. A removed shape comes back to the caller, who then has to delete
 * it. The last check is about shape bounds, whose copies drop the link to a position.
 */
#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/ShapePosition.h"

using namespace qro_write;
using qro_drawing::ShapeValue;

namespace {

// The id comes from the container, but the shape isn't added to it, so the caller still has to
// hand the shape to AddShape or to a group.
qro_drawing::Shape* MakeShape(DrawingContainer& container) {
    auto* shape = new qro_drawing::AutoShape;
    shape->SetShapeId(container.IncreaseLastShapeId());
    return shape;
}

TEST(DrawingContainerTest, ShapesAreFoundThroughTheirOwnDrawing) {
    DrawingGroupContainer drawings;
    for (int index = 0; index < 3; ++index) {
        DrawingContainer* container = drawings.GetDrawingContainer(index);
        EXPECT_EQ(container->GetIndex(), index);
        EXPECT_EQ(drawings.GetDrawingContainerIndex(container), index);
        qro_drawing::Shape* shape = MakeShape(*container);
        // Every drawing numbers its shapes from its own block: the first id is 1025 for index 0,
        // 2049 for index 1 and 3073 for index 2.
        EXPECT_EQ(shape->GetShapeId(), (index + 1) * 1024 + 1);
        container->AddShape(shape, nullptr);
        // Adding the same pointer a second time must not list it twice, or the size below would be
        // 2.
        container->AddShape(shape, nullptr);
        EXPECT_EQ(container->GetSize(), 1);
        EXPECT_EQ(drawings.FindShape(shape->GetShapeId()), shape);
    }
    // 2049 was given out by the drawing with index 1, so drawing 0 doesn't know it, although the
    // group container finds it.
    EXPECT_EQ(drawings.GetDrawingContainer(0)->FindShape(2049), nullptr);
    EXPECT_EQ(drawings.FindShape(9999), nullptr);
    EXPECT_EQ(drawings.GetDrawingContainerIndex(nullptr), -1);
}

TEST(DrawingContainerTest, NewShapesLookLikeTheirType) {
    DrawingGroupContainer drawings;
    DrawingContainer& container = *drawings.GetDrawingContainer(0);
    // Without the preset flag a shape stays bare, with no id and both format indexes at -1. A
    // picture frame with the flag gets an id, but still no line or fill.
    const struct {
        ShapeValue::ShapeType type;
        bool preset;
        int line, fill;
    } cases[] = {
        {ShapeValue::RECT, true, drawings.GetDefaultLineFormatIndex(),
         drawings.GetDefaultFillFormatIndex(ShapeValue::RECT)},
        {ShapeValue::ARC, true, drawings.GetDefaultLineFormatIndex(),
         drawings.GetDefaultFillFormatIndex(ShapeValue::ARC)},
        {ShapeValue::PICTURE_FRAME, true, -1, -1},
        {ShapeValue::RECT, false, -1, -1},
    };
    for (const auto& test : cases) {
        const std::unique_ptr<qro_drawing::Shape> shape(
            container.Create(test.type, test.preset, test.preset));
        EXPECT_EQ(shape->GetShapeId() > 0, test.preset);
        EXPECT_EQ(shape->GetLineFormatIndex(), test.line) << test.type;
        EXPECT_EQ(shape->GetFillFormatIndex(), test.fill) << test.type;
    }
    EXPECT_NE(cases[0].fill, cases[1].fill);
    EXPECT_EQ(drawings.GetDefaultFillFormatIndex(ShapeValue::ROUND_RECT), cases[0].fill);
    // RECT and ROUND_RECT share one fill and ARC has another, so asking for the defaults
    // repeatedly leaves just two in the pool.
    EXPECT_EQ(drawings.GetFormatManager().GetFillFormats().GetSize(), 2);
    EXPECT_EQ(drawings.GetDefaultTextFormatIndex(), drawings.GetDefaultTextFormatIndex());
}

TEST(DrawingContainerTest, GroupsBringAndTakeTheirShapes) {
    DrawingGroupContainer drawings;
    DrawingContainer& container = *drawings.GetDrawingContainer(0);
    auto* group = new qro_drawing::GroupShape;
    group->SetShapeId(container.IncreaseLastShapeId());
    group->AddChild(MakeShape(container));
    group->AddChild(MakeShape(container));
    container.AddShape(group, nullptr);
    qro_drawing::Shape* third = MakeShape(container);
    container.AddShape(third, group);
    // The map holds the group, its two children and the third shape, which makes 4, while GetSize
    // counts only what isn't inside a group.
    EXPECT_EQ(container.GetShapeMap().size(), 4u);
    EXPECT_EQ(container.GetSize(), 1);

    const std::unique_ptr<qro_drawing::Shape> removed(container.RemoveShape(third->GetShapeId()));
    EXPECT_EQ(removed.get(), third);
    EXPECT_EQ(group->GetChildCount(), 2);
    // Taking out the group also takes its two remaining children out of the map.
    const std::unique_ptr<qro_drawing::Shape> whole(container.RemoveShape(group->GetShapeId()));
    EXPECT_EQ(whole.get(), group);
    EXPECT_TRUE(container.GetShapeMap().empty());
    EXPECT_EQ(container.GetSize(), 0);
    EXPECT_EQ(container.RemoveShape(1), nullptr);
}

TEST(DrawingContainerTest, TheStackOnlyWidens) {
    DrawingGroupContainer drawings;
    DrawingContainer& container = *drawings.GetDrawingContainer(1);
    EXPECT_EQ(container.DecreaseFirstZIndex(), 251659264 - 1025);
    EXPECT_EQ(container.IncreaseLastZIndex(), 251659264 + 1024);
    // 5 lies below the first z-index and becomes the new first. 100 then lies inside the range and
    // must not raise the first again.
    container.AdjustZIndex(5);
    container.AdjustZIndex(100);
    EXPECT_EQ(container.GetFirstZIndex(), 5);
    EXPECT_EQ(container.GetLastZIndex(), 251659264 + 1024);
}

TEST(WriteShapeBoundsTest, CopiesBelongToNoAnchor) {
    ShapePosition position;
    WriteShapeBounds bounds(qro_graphics::Rect(1, 2, 3, 4), &position);
    bounds.SetWidthRelation(3);
    // The copy keeps the rectangle and the width relation, but its position pointer starts out
    // null instead of pointing to the original's position.
    const std::unique_ptr<WriteShapeBounds> copy(bounds.Clone());
    EXPECT_EQ(copy->GetBounds(), bounds.GetBounds());
    EXPECT_EQ(copy->GetWidthRelation(), 3);
    EXPECT_EQ(copy->GetShapePosition(), nullptr);
}

}  // namespace
