/*
 * Runs the editing actions that move, resize, turn, align, restack, group and release shapes, and
 * checks what the document and its pages show afterwards. A test first fills the document through
 * edited.builder, then calls Open, selects shapes by way of their anchors and runs an action by
 * its ActionId. Results are read back from three sides: the laid-out page as ShapeInfo, the shapes
 * and anchors in the model, and the selection. Shapes are mostly remembered by id, because an id
 * still finds its shape after grouping and releasing, while the anchor in the text comes and goes.
 */
#include <gtest/gtest.h>

#include <climits>
#include <cmath>
#include <functional>
#include <string>
#include <vector>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "support/EditedDocument.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/ShapeStacking.h"
#include "write/ctrl/editing/shapes/ChangeShapeBounds.h"
#include "write/ctrl/editing/shapes/ChangeShapePosition.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

using qro_drawing::Shape;
using qro_graphics::Rect;
using qro_write::AnchorValue;
using qro_write::ShapeNode;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

// Whatever isn't passed keeps the default of ShapePosition, so a test that needs an alignment, a
// lock or a distance sets it on the result before adding the shape.
ShapePosition makePosition(ShapePositionValue::WrapType type, float x, float y, int z = 0) {
    ShapePosition position;
    position.SetWrapType(type);
    position.SetXOffset(x);
    position.SetYOffset(y);
    position.SetZOrder(z);
    return position;
}

// GoogleTest builds a new fixture for each test, so no document, selection or undo entry is
// carried from one test to the next.
class ShapeArrangementTest : public testing::Test {
protected:
    // With an outline, so that the pages show it.
    Shape& AddShape(float width, float height, const ShapePosition* position = nullptr) {
        // Without a position the shape stands in the line like a character. With one it floats at
        // its offsets.
        Shape& shape = edited.builder.AddShape(width, height, position);
        shape.SetLineFormatIndex(GetDrawings().GetDefaultLineFormatIndex());
        return shape;
    }
    // The size is fixed at 1000 by 600, and later tests count on it: page.width - 1000 is the
    // place at the right edge, and two such shapes at 1000 and 3000 make a group 3000 wide.
    Shape& AddFloating(float x, float y, int z = 0) {
        const ShapePosition position = makePosition(ShapePositionValue::IN_FRONT_OF_TEXT, x, y, z);
        return AddShape(1000, 600, &position);
    }

    qro_write::DrawingGroupContainer& GetDrawings() {
        return edited.session.GetDocument()->GetDrawingGroupContainer();
    }
    // The shape must have a node of its own in the main story. Members of a group have none, since
    // one node then stands for the whole group. The node is looked up again at each call, as
    // grouping and undo change the nodes.
    ShapeNode& GetAnchor(int shapeId) {
        return *edited.session.GetDocument()->GetMainStory()->FindShapeNode(shapeId);
    }
    // A larger value than before means that the anchor has moved to later text.
    int GetOffset(int shapeId) { return qro_text::NodeUtils::GetAbsStart(GetAnchor(shapeId)); }
    // Replaces the ids by their anchors in the same order. The actions take no shape as an
    // argument but work on this selection, so it has to be made first.
    void Select(const std::vector<int>& shapeIds) {
        std::vector<ShapeNode*> anchors;
        for (int shapeId : shapeIds)
            anchors.push_back(&GetAnchor(shapeId));
        selectShapes(edited.session, anchors);
    }
    // A shape that isn't shown fails the test without ending it, as the fatal assertions of
    // GoogleTest can't stand in a function that returns a value. The caller then goes on with an
    // empty ShapeInfo.
    ShapeInfo GetShown(int shapeId) {
        const auto shown = findShownShape(
            edited.session, getShapeRange(*edited.session.GetDocument(), GetAnchor(shapeId)));
        EXPECT_TRUE(shown) << "shape " << shapeId;
        return shown ? shown->info : ShapeInfo();
    }
    // In the same coordinates as the bounds from GetShown, so the two can be subtracted from each
    // other. Only the first page is looked at.
    Rect GetPageBounds() {
        const PageLayout& page = *edited.session.GetDocumentView()->GetPageFlowLayout()->GetPage(0);
        return {page.GetX(), page.GetY(), page.GetWidth(), page.GetHeight()};
    }
    // What the host sends when the user has dragged a shape.
    bool Drag(const ShapeInfo& before, const ShapeInfo& after, unsigned int phase = DROPPED,
              bool significant = true, unsigned int request = SHAPE_BOUNDS) {
        // The request is handed over by address, and as a parameter it lives until Run returns.
        // SHAPE_BOUNDS asks for a new frame, INLINE_POSITION for another place between the
        // characters.
        return edited.Run(ActionId::CHANGE_SHAPE_BOUNDS, phase, &before, &after, false, false,
                          significant, &request);
    }
    // Stands for a finished gesture: the phase is DROPPED and the change is significant.
    bool DragReversibly(const ShapeInfo& before, const ShapeInfo& after,
                        unsigned int request = SHAPE_BOUNDS) {
        return edited.RunReversibly(ActionId::CHANGE_SHAPE_BOUNDS, DROPPED, &before, &after, false,
                                    false, true, &request);
    }

    test_support::EditedDocument edited;
};

// Compares the upper left corner only, to within one unit, so callers may leave the size of the
// rectangle at zero.
void expectPlace(const Rect& place, float x, float y, const std::string& what = "") {
    EXPECT_NEAR(place.x, x, 1) << what;
    EXPECT_NEAR(place.y, y, 1) << what;
}

// Each shape has its own paragraph and is dropped lower down. An unlocked anchor is expected to
// move on to later text, a locked one to stay, and in both cases the shape must stand exactly
// where it was let go.
TEST_F(ShapeArrangementTest, DraggedShapesStandWhereTheyAreDropped) {
    struct Case {
        const char* name;
        std::function<void(ShapePosition&)> prepare;
        // Whether the offset of the anchor must have grown after the drop.
        bool anchorFollows;
    };
    const std::vector<Case> cases{
        {"plain", [](ShapePosition&) {}, true},
        {"centred", [](ShapePosition& position) { position.SetXAlignment(AnchorValue::X_CENTER); },
         true},
        {"locked", [](ShapePosition& position) { position.SetLocked(true); }, false},
        {"locked and aligned",
         [](ShapePosition& position) {
             // Both directions are held by an alignment here, so the drop has to replace both of
             // them by offsets while the anchor keeps its paragraph.
             position.SetLocked(true);
             position.SetXAlignment(AnchorValue::X_RIGHT);
             position.SetVerticalRelativeFrom(AnchorValue::PAGE);
             position.SetYAlignment(AnchorValue::Y_TOP);
         },
         false},
    };
    std::vector<int> shapes;
    for (const Case& item : cases) {
        edited.builder.BeginParagraph();
        edited.builder.AddText(u"first");
        ShapePosition position = makePosition(ShapePositionValue::SQUARE, 300, 0);
        item.prepare(position);
        shapes.push_back(AddShape(800, 300, &position).GetShapeId());
        edited.builder.EndParagraph();
        // Gives the dropped shape later paragraphs to be anchored in.
        for (int count = 0; count < 3; ++count)
            edited.builder.AddParagraph(u"behind it");
    }
    edited.Open();
    for (size_t index = 0; index < cases.size(); ++index) {
        const int id = shapes[index];
        Select({id});
        const ShapeInfo before = GetShown(id);
        ShapeInfo after = before;
        // A move in both directions: an alignment that stayed in force would pull the shape back
        // to its old place and miss the expected corner.
        after.bounds.x += 700;
        after.bounds.y += 640;
        const int offset = GetOffset(id);
        EXPECT_TRUE(DragReversibly(before, after)) << cases[index].name;
        expectPlace(GetShown(id).bounds, after.bounds.x, after.bounds.y, cases[index].name);
        // The offset was taken before the drag. In the locked cases it only has to be no greater
        // than that.
        EXPECT_EQ(GetOffset(id) > offset, cases[index].anchorFollows) << cases[index].name;
    }
}

// A shape that text flows around is held within the page, however far it is dragged.
TEST_F(ShapeArrangementTest, WrappedShapesStayOnTheirPage) {
    edited.builder.BeginParagraph();
    const ShapePosition position = makePosition(ShapePositionValue::SQUARE, 0, 0);
    const int id = AddShape(2000, 400, &position).GetShapeId();
    edited.builder.EndParagraph();
    edited.Open();
    Select({id});
    const Rect page = GetPageBounds();
    const ShapeInfo before = GetShown(id);
    ShapeInfo after = before;
    // Far beyond any page. The shape is 2000 wide, so the furthest it can go is 2000 left of the
    // right edge.
    after.bounds.x += 100000;
    EXPECT_TRUE(Drag(before, after));
    // With its outline.
    EXPECT_NEAR(GetShown(id).bounds.x, page.x + page.width - 2000, 10);
    // The second drag starts from the place where the first one ended, not from the one that was
    // asked for.
    const ShapeInfo atEdge = GetShown(id);
    after.bounds.x = -100000;
    EXPECT_TRUE(Drag(atEdge, after));
    EXPECT_NEAR(GetShown(id).bounds.x, page.x, 10);
}

// A gesture arrives as several actions, here three while dragging and one on dropping, yet it must
// leave a single undo entry.
TEST_F(ShapeArrangementTest, OneUndoTakesAGestureBack) {
    edited.builder.BeginParagraph();
    const int id = AddFloating(0, 0).GetShapeId();
    edited.builder.EndParagraph();
    edited.Open();
    Select({id});
    const std::string opened = edited.Describe();
    ShapeInfo shown = GetShown(id);
    for (int step = 0; step < 4; ++step) {
        ShapeInfo next = shown;
        next.bounds.x += 50;
        next.bounds.width += 30;
        // Each step starts from the result of the last one. After four steps the shape is 200
        // further right and 120 wider. Only the first step is marked as significant.
        EXPECT_TRUE(Drag(shown, next, step < 3 ? DRAGGING : DROPPED, step == 0));
        shown = next;
    }
    // A step that changes nothing is refused, and the count below shows that it adds no undo entry
    // either.
    EXPECT_FALSE(Drag(shown, shown, DRAGGING));
    EXPECT_EQ(edited.interface.GetActionContext(0)
                  ->GetDocumentSession(edited.session.GetDocumentId())
                  ->GetUndoManager()
                  .GetUndoCount(),
              1);
    EXPECT_TRUE(edited.Run(ActionId::UNDO, 1, true));
    // Compares the whole description, so a leftover of any of the four steps would show.
    EXPECT_EQ(edited.Describe(), opened);
}

// The shape starts with two settings that work out its size: it fits itself to its text, and its
// width is a share of what it stands in. A size given by the user has to win over both.
TEST_F(ShapeArrangementTest, ResizedShapesKeepTheirSize) {
    edited.builder.BeginParagraph();
    Shape& shape = AddShape(1000, 600);
    edited.builder.EndParagraph();
    qro_drawing::TextFormat text;
    text.SetFitShapeToText(true);
    auto& texts = GetDrawings().GetFormatManager().GetTextFormats();
    shape.SetTextFormatIndex(texts.Register(text));
    // Half of what it stands in.
    auto& client = static_cast<qro_write::WriteShapeBounds&>(*shape.GetClientBounds());
    client.SetBounds({0, 0, 0.5f, 600});
    // Makes the 0.5 above a share instead of a length.
    client.SetWidthRelative(true);
    qro_drawing::ImageFormat image;
    auto& images = GetDrawings().GetFormatManager().GetImageFormats();
    shape.SetImageFormatIndex(images.Register(image));
    edited.Open();

    Select({shape.GetShapeId()});
    const ShapeInfo before = GetShown(shape.GetShapeId());
    ShapeInfo after = before;
    after.bounds.width = 1500;
    // The values run from the top to the left, the bottom and the right, so 0.2 is cut from the
    // left, as the check further down expects.
    after.crop = {0.1f, 0.2f, 0, 0};
    EXPECT_TRUE(DragReversibly(before, after));
    EXPECT_EQ(GetShown(shape.GetShapeId()).bounds.width, 1500);
    // Read through the index the shape has now, which needn't be the one registered above. Had the
    // setting stayed on, the next layout could size the shape by its text again.
    EXPECT_FALSE(texts.Get(shape.GetTextFormatIndex())->GetFitShapeToText());
    EXPECT_EQ(images.Get(shape.GetImageFormatIndex())->GetCrop().left, 0.2f);
    // A frame without any width is refused, although the crop is still a valid one.
    after.bounds.width = 0;
    EXPECT_FALSE(DragReversibly(GetShown(shape.GetShapeId()), after));
}

// The line reads "ab", the picture, "cdef", a field that holds the object as its result, and "gh".
// A shape in a line has no offsets to change, so dropping it means moving it to another gap in the
// text.
TEST_F(ShapeArrangementTest, InlineShapesAreDroppedBetweenCharacters) {
    edited.builder.BeginParagraph();
    edited.builder.AddText(u"ab");
    const int picture = AddShape(300, 200).GetShapeId();
    edited.builder.AddText(u"cdef");
    edited.builder.BeginField();
    edited.builder.AddText(u" EMBED ");
    edited.builder.SeparateField();
    Shape& object = AddShape(300, 200);
    object.SetOleObject(true);
    edited.builder.EndField();
    edited.builder.AddText(u"gh");
    edited.builder.EndParagraph();
    edited.Open();
    // Takes the present place of the shape each time, so x is the way from there and not from
    // where the shape was built.
    const auto drop = [&](int id, float x) {
        Select({id});
        const ShapeInfo before = GetShown(id);
        ShapeInfo after = before;
        after.bounds.x += x;
        return DragReversibly(before, after, INLINE_POSITION);
    };
    // Five units don't reach another gap, so there is nothing to change.
    EXPECT_FALSE(drop(picture, 5));
    EXPECT_TRUE(drop(picture, 500));
    // The picture was built at offset 2, behind "ab". An offset above 3 means that it has passed
    // at least "c" and "d".
    EXPECT_GT(GetOffset(picture), 3);
    // The selection has to move along with the picture, or the next action would start from its
    // old place.
    EXPECT_EQ(edited.session.GetSelection().GetFocusRange()->GetLow(), GetOffset(picture));
    // On its own right half, then in front of all.
    EXPECT_FALSE(drop(object.GetShapeId(), 250));
    EXPECT_TRUE(drop(object.GetShapeId(), -5000));
    // The object takes its whole field with it: the mark that begins the field is now at 0 and its
    // instruction at 1. Moving the object alone would leave the instruction behind the other text.
    EXPECT_EQ(edited.GetText().find(" EMBED "), 1u);
}

// One action carries the angle and the mirroring together, and both must reach the model.
TEST_F(ShapeArrangementTest, RotatesAndFlips) {
    edited.builder.BeginParagraph();
    Shape& shape = AddFloating(500, 500);
    edited.builder.EndParagraph();
    edited.Open();
    Select({shape.GetShapeId()});
    const ShapeInfo before = GetShown(shape.GetShapeId());
    ShapeInfo after = before;
    after.rotation = 45;
    after.flippedHorizontally = true;
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_ROTATION, DROPPED, &before, &after,
                                     false, false, true));
    EXPECT_EQ(shape.GetRotation(), 45);
    EXPECT_TRUE(shape.GetFlipHorizontal());
    // No shape has this id, so the action must refuse it even though a shape is selected.
    after.id = -1;
    EXPECT_FALSE(
        edited.Run(ActionId::CHANGE_SHAPE_ROTATION, DROPPED, &before, &after, false, false, true));
}

// ALIGN_SHAPE moves a shape by its offsets and is checked by the place on the page. The positions
// with text wrapping are checked by the alignments they leave in the model.
TEST_F(ShapeArrangementTest, AlignsOnThePageAndBetweenTheMargins) {
    edited.builder.BeginParagraph();
    const int id = AddFloating(300, 300).GetShapeId();
    edited.builder.EndParagraph();
    edited.Open();
    Select({id});
    const Rect page = GetPageBounds();
    // The values the action takes for what to align to.
    constexpr int ON_PAGE = 3;
    constexpr int BETWEEN_MARGINS = 1;
    // Returns the place as seen from the corner of the page, so that 0 is the left or upper edge
    // wherever the layout puts the page.
    const auto align = [&](ShapeAlignment alignment, int relativeTo) {
        EXPECT_TRUE(
            edited.RunReversibly(ActionId::ALIGN_SHAPE, static_cast<int>(alignment), relativeTo));
        Rect place = GetShown(id).bounds;
        place.x -= page.x;
        place.y -= page.y;
        return place;
    };
    // Its outline reaches beyond the shape.
    constexpr float OUTLINE = 30;
    EXPECT_NEAR(align(ShapeAlignment::LEFT, ON_PAGE).x, 0, OUTLINE);
    // The outline is equally wide on both sides and cancels out in the middle, so a single unit of
    // tolerance is enough here, unlike at the edges.
    EXPECT_NEAR(align(ShapeAlignment::CENTER, ON_PAGE).x, (page.width - 1000) / 2, 1);
    EXPECT_NEAR(align(ShapeAlignment::RIGHT, ON_PAGE).x, page.width - 1000, OUTLINE);
    EXPECT_NEAR(align(ShapeAlignment::BOTTOM, ON_PAGE).y, page.height - 600, OUTLINE);
    EXPECT_NEAR(align(ShapeAlignment::MIDDLE, ON_PAGE).y, (page.height - 600) / 2, 1);
    EXPECT_NEAR(align(ShapeAlignment::TOP, ON_PAGE).y, 0, OUTLINE);
    // Further in than the outline could explain, so the shape can't have been aligned to the page
    // by mistake.
    EXPECT_GT(align(ShapeAlignment::LEFT, BETWEEN_MARGINS).x, OUTLINE);

    EXPECT_TRUE(edited.RunReversibly(ActionId::POSITION_SHAPE_WITH_TEXT_WRAPPING,
                                     static_cast<int>(ShapeAlignment::RIGHT),
                                     static_cast<int>(ShapeAlignment::BOTTOM)));
    // Fetched after the action, so that it is the position of the present anchor. The shape was
    // built in front of the text and must now have text flowing around it.
    const ShapePosition& position = GetAnchor(id).GetShapePosition();
    EXPECT_EQ(position.GetXAlignment(), AnchorValue::X_RIGHT);
    EXPECT_EQ(position.GetYAlignment(), AnchorValue::Y_BOTTOM);
    EXPECT_EQ(position.GetWrapType(), ShapePositionValue::SQUARE);
    EXPECT_TRUE(edited.RunReversibly(ActionId::DISTRIBUTE_SHAPE, 0));
}

// The paragraph above and the text before the shape keep it away from the corner of the page.
// Offsets left at zero would therefore be noticed when it begins to float.
TEST_F(ShapeArrangementTest, AShapeThatLeavesItsLineStaysWhereItWas) {
    edited.builder.AddParagraph(u"above");
    edited.builder.BeginParagraph();
    edited.builder.AddText(u"some text");
    const int id = AddShape(1000, 600).GetShapeId();
    const int other = AddShape(1000, 600).GetShapeId();
    edited.builder.EndParagraph();
    edited.Open();
    Select({id});
    const Rect before = GetShown(id).bounds;
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_WRAP_TYPE,
                                     static_cast<int>(ShapePositionValue::IN_FRONT_OF_TEXT)));
    expectPlace(GetShown(id).bounds, before.x, before.y);
    // The shape has this type already, so there is nothing to do.
    EXPECT_FALSE(edited.Run(ActionId::CHANGE_SHAPE_WRAP_TYPE,
                            static_cast<int>(ShapePositionValue::IN_FRONT_OF_TEXT)));
    EXPECT_FALSE(edited.Run(ActionId::CHANGE_SHAPE_WRAP_TYPE, 7));
    // One of the two floats and the other is in the line. The action refuses more than one shape.
    Select({id, other});
    EXPECT_FALSE(edited.Run(ActionId::CHANGE_SHAPE_WRAP_TYPE, 0));
    Select({id});
    // Type 0 puts the shape back into its line, where it must find its first place again.
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_WRAP_TYPE, 0));
    expectPlace(GetShown(id).bounds, before.x, before.y);
}

// Every case stacks shapes at given heights, runs one command on some of them and reads the new
// order as a row of digits.
TEST_F(ShapeArrangementTest, RestacksShapes) {
    struct Case {
        const char* name;
        std::vector<int> heights;
        // Positions in heights, not ids of shapes.
        std::vector<size_t> selected;
        // 0 is one step forward, 1 to the front, 2 one step backward and 3 to the back.
        int command;
        std::string expected;  // from the lowest one; empty when refused
    };
    // In the first case shapes 0 and 2 go above 1 and 3 and keep their own order, which gives 1,
    // 3, 0, 2. With equal heights the order in the text decides. At INT_MAX nothing higher is
    // left, so coming to the front can't be done by adding one.
    const std::vector<Case> cases{
        {"to the front", {1, 2, 3, 4}, {0, 2}, 1, "1302"},
        {"at equal heights", {0, 0, 0}, {0}, 1, "120"},
        {"to the back", {1, 2, 3, 4}, {1, 3}, 3, "1302"},
        {"forward", {1, 2, 3, 4}, {1}, 0, "0213"},
        {"backward", {1, 2, 3, 4}, {1}, 2, "1023"},
        {"forward as the highest two", {1, 2, 3}, {1, 2}, 0, ""},
        {"at the greatest height", {INT_MAX, INT_MAX}, {0}, 1, "10"},
        {"by an unknown command", {1, 2}, {0}, 4, ""},
    };
    for (const Case& item : cases) {
        SCOPED_TRACE(item.name);
        // A document of its own for each case, as the shapes of earlier cases would take part in
        // the stacking.
        test_support::EditedDocument document;
        document.builder.BeginParagraph();
        document.builder.AddText(u"text");
        document.builder.AddShape(100, 100);  // in line, below all others
        std::vector<int> ids;
        for (int height : item.heights) {
            const ShapePosition position =
                makePosition(ShapePositionValue::IN_FRONT_OF_TEXT, 0, 0, height);
            ids.push_back(document.builder.AddShape(1000, 600, &position).GetShapeId());
        }
        document.builder.EndParagraph();
        document.Open();
        const qro_write::Story& story = *document.session.GetDocument()->GetMainStory();
        std::vector<ShapeNode*> anchors;
        for (size_t index : item.selected)
            anchors.push_back(story.FindShapeNode(ids[index]));
        selectShapes(document.session, anchors);
        // A case without an expected order is one that the action must refuse.
        EXPECT_EQ(document.RunReversibly(ActionId::CHANGE_SHAPE_Z_INDEX, item.command),
                  !item.expected.empty());
        std::string order;
        for (const ShapeNode* anchor : GetStackedShapes(story)) {
            // The shape in the line isn't among the ids and is skipped. The others add their
            // index, which stays a single digit as no case has more than four shapes.
            const auto found = std::ranges::find(ids, anchor->GetShapeId());
            if (found != ids.end())
                order += std::to_string(found - ids.begin());
        }
        if (!item.expected.empty())
            EXPECT_EQ(order, item.expected);
    }
}

// Brings together a floating shape, one in the line and a box with text from another paragraph.
// Neither grouping nor releasing may move any of them on the page.
TEST_F(ShapeArrangementTest, GroupsAndUngroupsInPlace) {
    edited.builder.AddParagraph(u"above");
    edited.builder.BeginParagraph();
    edited.builder.AddText(u"some text");
    std::vector<int> ids{AddFloating(200, 300, 5).GetShapeId(), AddShape(500, 200).GetShapeId()};
    edited.builder.EndParagraph();
    edited.builder.BeginParagraph();
    Shape& box = AddFloating(1500, 900, 3);
    ids.push_back(box.GetShapeId());
    edited.builder.EndParagraph();
    const int text = edited.builder.AddTextBox(box, u"in the box").GetId();
    edited.Open();
    std::vector<Rect> before;
    for (int id : ids)
        before.push_back(GetShown(id).bounds);

    Select({ids[0]});
    // One shape alone makes no group.
    EXPECT_FALSE(edited.RunReversibly(ActionId::CHANGE_SHAPE_GROUPING));
    Select(ids);
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_GROUPING));
    // The action selects the new group, which is how its id is found.
    const int groupId = edited.session.GetSelection().GetFocusRange()->shapeId;
    const auto* group = GetDrawings().FindShape(groupId)->AsGroupShape();
    ASSERT_TRUE(group);
    ASSERT_EQ(group->GetChildCount(), 3);
    // Children are kept from the lowest to the highest, and this shape had the greatest height, 5
    // against 3.
    EXPECT_EQ(group->GetChild(2)->GetShapeId(), ids[0]);  // the highest one
    // The three anchors have given way to the one of the group.
    EXPECT_EQ(edited.session.GetDocument()->GetMainStory()->GetShapeNodeList().size(), 1u);
    const Rect corner = GetShown(groupId).bounds;
    for (size_t index = 0; index < ids.size(); ++index) {
        // The frame of a child counts from the corner of the group, so the place on the page is
        // the sum of the two.
        const Rect& place = GetDrawings().FindShape(ids[index])->GetBounds();
        expectPlace({corner.x + place.x, corner.y + place.y, 0, 0}, before[index].x,
                    before[index].y, "in the group");
    }

    // Needs no new selection, as the group is still the selected shape.
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_UNGROUPING));
    for (size_t index = 0; index < ids.size(); ++index)
        expectPlace(GetShown(ids[index]).bounds, before[index].x, before[index].y, "released");
    EXPECT_EQ(edited.session.GetSelection().GetSelectedShapes().size(), 3u);
    // The released shapes are selected now and none of them is a group.
    EXPECT_FALSE(edited.RunReversibly(ActionId::CHANGE_SHAPE_UNGROUPING));
    // The text of the box has to outlive the moves of its shape into the group and out again.
    EXPECT_TRUE(edited.session.GetDocument()->GetStory(text));
}

// The text must not run on beneath them.
TEST_F(ShapeArrangementTest, TextFlowsAroundGroupsAsAroundTheirFirstShape) {
    // One shape in the line and two with text on their left side only, 300 away from it. The group
    // is made once from the two and once with the shape in the line.
    edited.builder.BeginParagraph();
    std::vector<int> ids{AddShape(500, 200).GetShapeId()};
    for (const float x : {2000.0f, 3500.0f}) {
        ShapePosition position = makePosition(ShapePositionValue::SQUARE, x, 100);
        position.SetWrapText(ShapePositionValue::LEFT);
        position.SetDistanceLeft(300);
        ids.push_back(AddShape(1000, 600, &position).GetShapeId());
    }
    // Enough text to run on beside the shapes and below them.
    for (int count = 0; count < 100; ++count)
        edited.builder.AddText(u"some text ");
    edited.builder.EndParagraph();
    edited.Open();
    for (const bool isInline : {false, true}) {
        // In the first round this is also the corner of the group, as the third shape stands
        // further right at the same height.
        const Rect before = GetShown(ids[1]).bounds;
        Select(isInline ? std::vector{ids[0], ids[1]} : std::vector{ids[1], ids[2]});
        EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_GROUPING));
        const int group = edited.session.GetSelection().GetFocusRange()->shapeId;
        const ShapePosition& position = GetAnchor(group).GetShapePosition();
        EXPECT_EQ(position.GetWrapType(),
                  isInline ? ShapePositionValue::IN_FRONT_OF_TEXT : ShapePositionValue::SQUARE);
        if (!isInline) {
            EXPECT_EQ(position.GetWrapText(), ShapePositionValue::LEFT);
            EXPECT_EQ(position.GetDistanceLeft(), 300);
            expectPlace(GetShown(group).bounds, before.x, before.y);
        }
        // Gives the single shapes back, so that the second round can use them and their ids.
        EXPECT_TRUE(edited.Run(ActionId::UNDO, 1, true));
    }
}

TEST_F(ShapeArrangementTest, GroupsNothingOfTwoPages) {
    // Both paragraphs begin a page, so two shapes with the same offsets stand on different pages.
    // A group has one anchor and one frame, which couldn't hold both.
    qro_text::ParagraphFormat newPage;
    newPage.SetPageBreakBefore(true);
    std::vector<int> ids;
    for (int page = 0; page < 2; ++page) {
        edited.builder.BeginParagraph(edited.builder.Add(newPage));
        ids.push_back(AddFloating(200, 300).GetShapeId());
        edited.builder.EndParagraph();
    }
    edited.Open();
    Select(ids);
    EXPECT_FALSE(edited.RunReversibly(ActionId::CHANGE_SHAPE_GROUPING));
}

TEST_F(ShapeArrangementTest, NotesCountWhereTheirGroupStands) {
    // The first shape is anchored before the note of the text and the box after it, so the note
    // within the box counts as the second one.
    edited.builder.BeginParagraph();
    const int first = AddFloating(200, 300).GetShapeId();
    const qro_write::Note& note = edited.builder.AddFootnote(u"of the text");
    Shape& shape = AddFloating(1500, 900);
    edited.builder.EndParagraph();
    const qro_write::Story& box = edited.builder.AddTextBox(shape, u"");
    edited.builder.BeginStory(box);
    edited.builder.BeginParagraph();
    const qro_write::Note& boxed = edited.builder.AddFootnote(u"of the box");
    edited.builder.EndParagraph();
    edited.builder.EndStory();
    edited.Open();
    const auto getNumbers = [&] { return note.GetNumberText() + boxed.GetNumberText(); };
    EXPECT_EQ(getNumbers(), u"12");

    Select({first, shape.GetShapeId()});
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_GROUPING));
    // The group is anchored where its first shape was, before the note of the text. The box and
    // its note have moved up with it, so that note is now number 1.
    EXPECT_EQ(getNumbers(), u"21");
    EXPECT_TRUE(edited.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(getNumbers(), u"12");
}

TEST_F(ShapeArrangementTest, ReleasedShapesFollowTheGroupsTurnAndScale) {
    edited.builder.BeginParagraph();
    // Together 3000 wide, with a gap of 1000 between them.
    const std::vector<int> ids{AddFloating(1000, 1000).GetShapeId(),
                               AddFloating(3000, 1000).GetShapeId()};
    edited.builder.EndParagraph();
    edited.Open();
    Select(ids);
    EXPECT_TRUE(edited.Run(ActionId::CHANGE_SHAPE_GROUPING));
    const int groupId = edited.session.GetSelection().GetFocusRange()->shapeId;
    const ShapeInfo before = GetShown(groupId);
    ShapeInfo after = before;
    // Twice 3000 is 6000, and each child becomes 2000 wide. The middle of the first one is then
    // 2000 left of the middle of the group.
    after.bounds.width *= 2;
    EXPECT_TRUE(DragReversibly(before, after));
    ShapeInfo turned = after;
    turned.rotation = 90;
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_ROTATION, DROPPED, &after, &turned,
                                     false, false, true));
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_UNGROUPING));
    // The group was 6000 wide and 600 high, so its first shape is the upper one now.
    const float centerX = before.bounds.x + 3000;
    const float centerY = before.bounds.y + 300;
    const Rect first = GetShown(ids[0]).bounds;
    EXPECT_EQ(first.width, 2000);
    // A quarter turn takes the middle of the first shape from the left to 2000 above that of the
    // group. The frame is given as it is before turning, 2000 by 600, so its corner is another
    // 1000 to the left and 300 up.
    expectPlace(first, centerX - 1000, centerY - 2000 - 300);
    EXPECT_EQ(GetDrawings().FindShape(ids[0])->GetRotation(), 90);
}

// The page stays as it is.
TEST_F(ShapeArrangementTest, ReleasedShapesStayMirrored) {
    edited.builder.BeginParagraph();
    const std::vector<int> ids{AddFloating(1000, 1000).GetShapeId(),
                               AddFloating(3000, 1000).GetShapeId()};
    edited.builder.EndParagraph();
    edited.Open();
    // Set in the model before the group is made. Only a turned shape can show whether mirroring
    // also reverses the angle.
    GetDrawings().FindShape(ids[1])->SetRotation(30);
    Select(ids);
    EXPECT_TRUE(edited.Run(ActionId::CHANGE_SHAPE_GROUPING));
    const ShapeInfo before = GetShown(edited.session.GetSelection().GetFocusRange()->shapeId);
    ShapeInfo after = before;
    after.flippedHorizontally = true;
    EXPECT_TRUE(
        edited.Run(ActionId::CHANGE_SHAPE_ROTATION, DROPPED, &before, &after, false, false, true));
    EXPECT_TRUE(edited.RunReversibly(ActionId::CHANGE_SHAPE_UNGROUPING));
    for (const int id : ids) {
        const Shape& shape = *GetDrawings().FindShape(id);
        EXPECT_TRUE(shape.GetFlipHorizontal());
        // A mirrored shape could also be described by a vertical flip and half a turn. This rules
        // that out.
        EXPECT_FALSE(shape.GetFlipVertical());
        // In the mirror 30 degrees become -30. Adding 360 and taking the remainder gives 330
        // whether the model holds -30 or 330, and 0 for the shape that wasn't turned.
        EXPECT_EQ(std::fmod(shape.GetRotation() + 360, 360), id == ids[1] ? 330 : 0);
    }
}

}  // namespace

}  // namespace qro_write_ctrl
