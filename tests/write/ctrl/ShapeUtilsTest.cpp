/*
 * Checks three helpers on model objects built by hand, without a session: whether a shape shows
 * text, whether it has a bevel, and how floating shapes are sorted by z-order. The first two are
 * asked again after each change to the same objects, so every step shows which property tips the
 * answer.
 */
#include "write/ctrl/story/ShapeUtils.h"

#include <gtest/gtest.h>

#include <vector>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;

namespace {

TEST(ShapeUtilsTest, TellsWhichShapesShowText) {
    // The children are handed to the group and not deleted here.
    auto* plain = new qro_drawing::AutoShape;
    auto* text = new qro_drawing::AutoShape;
    qro_drawing::GroupShape group;
    group.AddChild(plain);
    EXPECT_FALSE(HasTextbox(&group));
    group.AddChild(text);
    text->SetClientTextbox(new qro_write::WriteTextBox(3));
    EXPECT_TRUE(HasTextbox(&group));
    EXPECT_FALSE(HasTextbox(plain));
    // A link to a previous text box is enough without a box of its own, and 0 is a valid link.
    plain->SetPreviousLinkedTextBox(0);
    EXPECT_TRUE(HasTextbox(plain));
}

TEST(ShapeUtilsTest, TellsWhichShapesHaveABevel) {
    qro_write::Document document;
    auto& formats = document.GetDrawingGroupContainer().GetFormatManager().GetSp3dFormats();
    qro_drawing::AutoShape shape;
    EXPECT_FALSE(IsBevel(document, nullptr));
    EXPECT_FALSE(IsBevel(document, &shape));
    qro_common::Sp3dFormat format;
    // Depth alone is no bevel.
    format.SetShapeDepth(5);
    shape.SetSp3dFormatIndex(formats.Register(format));
    EXPECT_FALSE(IsBevel(document, &shape));
    // A style of 0 counts, so what matters is that a style is set, not that it differs from zero.
    format.SetBottomBevelStyle(qro_common::Sp3DValue::BevelStyle(0));
    shape.SetSp3dFormatIndex(formats.Register(format));
    EXPECT_TRUE(IsBevel(document, &shape));
}

TEST(ShapeUtilsTest, OrdersFloatingShapesAsTheyAreStacked) {
    // Filled completely before the layouts are made from its elements, as growing the vector may
    // move them.
    std::vector<qro_write::ShapeNode> nodes;
    for (const int z : {7, -2, 7, 3}) {
        qro_write::ShapePosition position;
        position.SetZOrder(z);
        nodes.emplace_back(0, -1, &position);
    }
    FloatingShapeLayout a(nodes[0], nullptr);
    FloatingShapeLayout b(nodes[1], nullptr);
    FloatingShapeLayout c(nodes[2], nullptr);
    FloatingShapeLayout d(nodes[3], nullptr);
    // The list already holds d, which must not appear twice. The order is -2, 3, 7, 7, and the
    // equal ones, a and c, keep the order in which they were passed.
    std::vector<FloatingShapeLayout*> ordered{&d};
    fillZOrderedFloatingLayoutList(std::vector{&a, &b, &c, &d}, ordered);
    EXPECT_EQ(ordered, (std::vector{&b, &d, &a, &c}));
}

}  // namespace
