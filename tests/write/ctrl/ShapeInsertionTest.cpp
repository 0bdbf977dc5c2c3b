/*
 * Inserts shapes, charts, pictures, ink and text boxes into small documents, and selects, removes,
 * copies and pastes them. ShapeDocument builds the text, opens it and looks up what the tests
 * compare: anchors, their shapes, the texts in them and the selection. A test places the caret or
 * selects shapes, runs an action and then checks the model, the selection or the returned value.
 * Positions count characters, and an anchor takes up one, so each insertion moves what follows it.
 * Floating shapes are anchored at the start of the paragraph with the caret, inline ones at the
 * caret itself.
 */
#include <gtest/gtest.h>

#include "base/ScopedValue.h"
#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/ChartManager.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "platform/NativeMemoryChecker.h"
#include "support/EditedDocument.h"
#include "support/SmallPicture.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/queries/PointQueries.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/fields/FieldType.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;
using qro_ctrl::EventCode;
using qro_drawing::ShapeValue;
using qro_write::ShapePositionValue;

namespace {

// The arrows travel in the two highest bits of the shape type. This one is the sign bit, so a type
// that carries it is a negative int.
constexpr int START_ARROW = 1 << 31;
constexpr int END_ARROW = 1 << 30;

struct ShapeDocument : test_support::EditedDocument {
    // Two paragraphs, "one" and "two".
    void OpenText() {
        // The end of a paragraph counts as a character: "one" takes 0 to 2, its end is 3, and
        // "two" starts at 4.
        builder.AddParagraph(u"one");
        builder.AddParagraph(u"two");
        Open();
    }
    // "a", three floating shapes below each other, "b".
    void OpenShapes() {
        builder.BeginParagraph();
        builder.AddText(u"a");
        for (int index = 0; index < 3; ++index) {
            // The shapes are 500 high and 1000 apart, so they don't overlap and a point hits one
            // of them at most. In the text, "a" is at 0, the anchors are at 1 to 3 and "b" is at
            // 4.
            qro_write::ShapePosition position;
            position.SetWrapType(ShapePositionValue::IN_FRONT_OF_TEXT);
            position.SetYOffset(static_cast<float>(1000 * index));
            position.SetZOrder(index);
            builder.AddShape(500, 500, &position);
        }
        builder.AddText(u"b");
        builder.EndParagraph();
        Open();
    }

    // Without an id this is the main story. The list is in the order of the text, not of
    // insertion, and the reference shows later changes. A test that needs the old anchors after an
    // edit has to copy it.
    const std::vector<qro_write::ShapeNode*>& GetAnchors(int storyId = -1) {
        return session.GetDocument()->GetStory(storyId)->GetShapeNodeList();
    }
    // Only for anchors of an AutoShape. For a group, AsGroupShape has to be used on the anchored
    // shape instead.
    qro_drawing::AutoShape& GetShape(const qro_write::ShapeNode& anchor) {
        return *getAnchoredShape(*session.GetDocument(), anchor)->AsAutoShape();
    }
    // The cast relies on the text boxes of a text document being WriteTextBox objects. A shape
    // without text gives -1.
    int GetTextId(const qro_drawing::Shape& shape) {
        const auto* text = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
        return text ? text->GetStoryId() : -1;
    }
    qro_drawing::FormatManager& GetFormats() {
        return session.GetDocument()->GetDrawingGroupContainer().GetFormatManager();
    }
    int GetStart(const qro_write::ShapeNode& anchor) {
        return qro_write::NodeUtils::GetAbsStart(anchor);
    }
    // Goes through the collected events and compares their values exactly. Events taken here are
    // gone for a later call, so check for one event per action.
    bool WasTold(int code, float a, float b) {
        for (const test_support::HostEvent& event : interface.notifier.Take()) {
            if (event.code == code && event.a == a && event.b == b)
                return true;
        }
        return false;
    }
    // Keeps the order in which the selection lists its anchors. The tests compare whole vectors,
    // so that order matters to them.
    std::vector<int> GetSelectedIds() {
        std::vector<int> ids;
        for (const qro_write::ShapeNode* anchor : getSelectedAnchors(session))
            ids.push_back(anchor->GetShapeId());
        return ids;
    }
};

TEST(ShapeInsertionTest, InsertsShapesAtTheCaret) {
    const struct {
        const char* name;
        int type;
        int offset;  // where it is anchored
        int wrap;
        int startArrow, endArrow;
    } cases[] = {
        {"a rectangle", ShapeValue::RECT, 4, ShapePositionValue::SQUARE, 0, 0},
        {"a line with an arrow at its start", ShapeValue::LINE | START_ARROW, 4,
         ShapePositionValue::SQUARE, qro_common::LineValue::ARROW_HEAD_TRIANGLE, 0},
        {"a line with two arrows", ShapeValue::LINE | START_ARROW | END_ARROW, 4,
         ShapePositionValue::SQUARE, qro_common::LineValue::ARROW_HEAD_TRIANGLE,
         qro_common::LineValue::ARROW_HEAD_TRIANGLE},
        {"a chart", ShapeValue::HOST_CONTROL, 5, ShapePositionValue::INLINE, 0, 0},
    };
    using qro_drawing_ctrl::ChartManager;
    ChartManager charts;
    // Charts need a ChartManager to be registered. The previous one comes back at the end of the
    // test, and as this object is destroyed before charts, the static pointer never outlives the
    // local manager.
    const qro_base::ScopedValue host(ChartManager::instance, &charts);
    for (const auto& [name, type, offset, wrap, startArrow, endArrow] : cases) {
        SCOPED_TRACE(name);
        ShapeDocument document;
        document.OpenText();
        // The caret stands after the "t" of "two". A floating shape moves to the start of the
        // paragraph, at 4, while the inline chart stays at 5.
        document.Select(5, 5);
        // Throws away the events from opening and selecting, so that the check below only sees
        // those of the insertion.
        document.interface.notifier.Take();
        ASSERT_TRUE(document.Run(ActionId::INSERT_AUTO_SHAPE, type, 7));
        ASSERT_EQ(document.GetAnchors().size(), 1u);
        const qro_write::ShapeNode& anchor = *document.GetAnchors().front();
        const qro_drawing::AutoShape& shape = document.GetShape(anchor);
        EXPECT_EQ(document.GetStart(anchor), offset);
        EXPECT_EQ(anchor.GetShapePosition().GetWrapType(), wrap);
        EXPECT_EQ(document.GetSelectedIds(), std::vector{anchor.GetShapeId()});
        EXPECT_TRUE(document.WasTold(EventCode::SHAPE_INSERTED, 0,
                                     static_cast<float>(anchor.GetShapeId())));
        EXPECT_GT(shape.GetBounds().width, 0);
        // A shape without a line format has no arrows to look at.
        if (shape.GetLineFormatIndex() >= 0) {
            const auto& line =
                *document.GetFormats().GetLineFormats().Get(shape.GetLineFormatIndex());
            EXPECT_EQ(line.GetStartArrowHead(), startArrow);
            EXPECT_EQ(line.GetEndArrowHead(), endArrow);
        }
        // The checks above look at the result of a single plain run. It is taken back so that the
        // same insertion can be tried again with undo and redo.
        document.Run(ActionId::UNDO, 1, true);
        EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, type, 7));
    }
    ShapeDocument document;
    document.OpenText();
    // A type that names no shape is refused and leaves the document alone.
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, 250, 0));
    ChartManager::instance = nullptr;
    EXPECT_FALSE(
        document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, int{ShapeValue::HOST_CONTROL}, 7))
        << "nobody would draw it";
}

TEST(ShapeInsertionTest, PutsTheSecondShapeBesideTheFirst) {
    ShapeDocument document;
    document.OpenText();
    document.Select(1, 1);
    // The braces turn the constant into a plain int value for the action.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, int{ShapeValue::RECT}, 0));
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, int{ShapeValue::ELLIPSE}, 0));
    ASSERT_EQ(document.GetAnchors().size(), 2u);
    // Both shapes are anchored at the start of the same paragraph, and the newer one goes in front
    // of the older. So the first entry of the list is the second shape.
    const auto& second = document.GetAnchors()[0]->GetShapePosition();
    const auto& first = document.GetAnchors()[1]->GetShapePosition();
    EXPECT_EQ(second.GetXOffset(), first.GetXOffset() + 250);
    EXPECT_EQ(second.GetYOffset(), first.GetYOffset() + 250);
    EXPECT_GT(second.GetZOrder(), first.GetZOrder());
}

TEST(ShapeInsertionTest, LetsTheUserTypeIntoANewTextBox) {
    ShapeDocument document;
    document.OpenText();
    document.Select(1, 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, int{ShapeValue::TEXT_BOX}, 0));
    const int text = document.GetTextId(document.GetShape(*document.GetAnchors().front()));
    // The text id is -1 if the box got no text, and the rest of the test would make no sense then.
    ASSERT_GE(text, 0);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->storyId, text);
    // Replaces an empty range at the start of the box. The box already has the end of its
    // paragraph, hence the line break in the result.
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"typed"), 5, 0,
                                       false, false, false));
    EXPECT_EQ(document.GetText(text), "typed\n");
}

TEST(ShapeInsertionTest, InsertsPicturesInLineWithTheText) {
    const test_support::TemporaryFolder folder;
    const std::string path = folder.Write("picture.bmp", test_support::MakeSmallPicture());
    ShapeDocument document;
    document.OpenText();
    document.Select(4, 6);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_PICTURE, path, 2000, 1000));
    // The range from 4 to 6 was selected. The picture goes to its end and the selected letters
    // stay; had they been replaced, it would be at 4.
    EXPECT_EQ(document.GetStart(*document.GetAnchors().front()), 6);
    document.Select(0, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_PICTURE, path, 500, 500));
    const auto& anchors = document.GetAnchors();
    // The same file inserted twice shares one image format, although the two pictures differ in
    // size.
    EXPECT_EQ(document.GetShape(*anchors[0]).GetImageFormatIndex(),
              document.GetShape(*anchors[1]).GetImageFormatIndex());

    // Other programs don't know all kinds that this one can read.
    const std::string rare = folder.Write("picture.wbmp", std::string("\0\0\x8\x1\xAA", 5));
    // The picture is converted to PNG on the way in. Its length is given with the bytes above
    // because they start with zeros, where a string made from a plain literal would end.
    EXPECT_TRUE(document.Run(ActionId::INSERT_PICTURE, rare, 500, 500));
    const auto& pictures = document.session.GetDocument()->GetDrawingGroupContainer();
    // An inserted picture is selected, which is how the test finds it. The way to its data leads
    // from the shape to the image format and from there to the image.
    const int format =
        document.GetShape(*getSelectedAnchors(document.session).front()).GetImageFormatIndex();
    EXPECT_EQ(pictures.GetImageManager()
                  .GetImage(document.GetFormats().GetImageFormats().Get(format)->GetImageIndex())
                  ->GetKind(),
              qro_graphics::ImageFormat::PNG);

    // The text of a box decides how wide a picture in it is.
    document.Select(0, 0);
    EXPECT_TRUE(document.Run(ActionId::INSERT_AUTO_SHAPE, int{ShapeValue::TEXT_BOX}, 0));
    const auto& box = document.GetShape(*document.GetAnchors().front());
    // The insets lie between the border of the box and its text, so they count against the room
    // for a picture.
    const auto insets =
        document.GetFormats().GetTextFormats().Get(box.GetTextFormatIndex())->GetInsets();
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_PICTURE, path, 2000, 1000));
    const auto& inner = *document.GetAnchors(document.GetTextId(box)).front();
    const float width = box.GetBounds().width - insets.left - insets.right;
    EXPECT_EQ(document.GetShape(inner).GetBounds().width, width);
    // The requested size was 2000 by 1000. When the width shrinks to fit, the height follows at
    // the same ratio of 2 to 1.
    EXPECT_EQ(document.GetShape(inner).GetBounds().height, width / 2);

    // A folder, a negative width and a file whose content is no picture are refused. For the last
    // one the name ends in .png, so the name alone doesn't count.
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_PICTURE, folder.GetPath(), 500, 500));
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_PICTURE, path, -1, 500));
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_PICTURE,
                                        folder.Write("text.png", "no picture"), 500, 500));
}

// A phone has them for a page, but not for as many pixels as the page has twips.
TEST(ShapeInsertionTest, InsertsPicturesAsLargeAsThePage) {
    class MemoryOfAPhone : public qro_base::IMemoryChecker {
        // One pixel for each twip of the page would be 12240 * 15840, about 194 million, which is
        // beyond this limit even at one byte per pixel.
        bool CanAlloc(size_t bytes) override { return bytes < 50'000'000; }
    };
    const test_support::TemporaryFolder folder;
    ShapeDocument document;
    document.OpenText();
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    environment.SetMemoryChecker(new MemoryOfAPhone);
    EXPECT_TRUE(document.Run(ActionId::INSERT_PICTURE,
                             folder.Write("picture.bmp", test_support::MakeSmallPicture()), 12240,
                             15840));
    // The environment is shared by the whole process, so later tests would run with the small
    // limit if it stayed. An ASSERT above would leave the test before this line; EXPECT doesn't.
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker);
}

TEST(ShapeInsertionTest, FitsPicturesIntoCells) {
    const test_support::TemporaryFolder folder;
    const std::string path = folder.Write("picture.bmp", test_support::MakeSmallPicture());
    ShapeDocument document;
    qro_text::ParagraphFormat hanging;
    hanging.SetLeft(400);
    hanging.SetHanging(300);
    // The second column is 222 wide. With margins of 108 on both sides, 6 are left in it.
    document.builder.BeginTable(-1, {2000, 222});
    document.builder.BeginRow();
    document.builder.BeginCell();
    document.builder.AddParagraph(u"a", document.builder.Add(hanging));
    document.builder.EndCell();
    document.builder.AddCell(u"");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"below");
    document.Open();
    const auto getInserted = [&] {
        return document.GetShape(*getSelectedAnchors(document.session).front()).GetBounds();
    };
    const float cellWidth = 2000 - 2 * 108 - 400;
    document.Select(1, 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_PICTURE, path, 6000, 3000));
    EXPECT_NEAR(getInserted().width, cellWidth, 1);
    EXPECT_EQ(getInserted().height, getInserted().width / 2);
    // Narrower than the cell, so the size stays as requested.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_PICTURE, path, 1000, 500));
    EXPECT_EQ(getInserted().width, 1000);
    // Looked up now because the pictures inserted so far have moved the text. Before "below" come
    // the end of the empty second cell and the end of the row, so two back is the caret in that
    // cell.
    const int narrow = document.GetText().find("below") - 2;
    document.Select(narrow, narrow);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_PICTURE, path, 1000, 500));
    // Shrinking to the 6 that are left would make the picture invisible, so it keeps its size.
    EXPECT_EQ(getInserted().width, 1000);
    document.Select(1, 1);
    // An embedded file is shown by a picture, which has to fit into the cell like any other.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FIELD_EMBED,
                                       static_cast<int>(qro_write::FieldType::EMBED), false,
                                       folder.Write("sheet.xlsx", "data"), 0, path, 6000, 3000));
    EXPECT_NEAR(getInserted().width, cellWidth, 1);
}

TEST(ShapeInsertionTest, TakesBackABatchOfRemovalsAtOnce) {
    ShapeDocument document;
    document.OpenShapes();
    const std::string before = document.Describe();
    // A copy, as the list of the document shrinks with each removal.
    const auto anchors = document.GetAnchors();
    // The number passed along counts down to 1, which closes the batch: 3, 2, 1. The three
    // removals then form a single step for undo.
    for (int count = 3; count > 0; --count) {
        const int id = anchors[static_cast<size_t>(count) - 1]->GetShapeId();
        EXPECT_TRUE(document.Run(ActionId::REMOVE_SHAPE, 0, id, count, false));
    }
    EXPECT_EQ(document.GetText(), "ab\n");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 0, true));
    EXPECT_EQ(document.Describe(), before);
    EXPECT_TRUE(document.Run(ActionId::REDO, 1, true));
    EXPECT_EQ(document.GetText(), "ab\n");

    // What comes after another edit is a step of its own, whatever a batch has left open.
    document.Run(ActionId::UNDO, 0, true);
    const auto& again = document.GetAnchors();
    // Announces three removals but sends only one, so the batch stays open when the next edit
    // comes.
    EXPECT_TRUE(document.Run(ActionId::REMOVE_SHAPE, 0, again[0]->GetShapeId(), 3, false));
    document.Select(0, 0);
    EXPECT_TRUE(document.Run(ActionId::INSERT_AUTO_SHAPE, int{ShapeValue::RECT}, 0));
    // The list is a reference, so its first entry is now the rectangle that was just inserted at
    // the start.
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_SHAPE, 0, again[0]->GetShapeId(), 1, true));
    // No shape has the id 99.
    EXPECT_FALSE(document.RunReversibly(ActionId::REMOVE_SHAPE, 0, 99, 1, true));
}

TEST(ShapeInsertionTest, SelectsShapesOnThePage) {
    ShapeDocument document;
    document.OpenShapes();
    std::vector<int> ids;
    std::vector<qro_graphics::Rect> places;
    for (qro_write::ShapeNode* anchor : document.GetAnchors()) {
        // The bounds on the page are known for selected shapes, so each one is selected in turn to
        // learn where to tap. The last one stays selected, which is why the test puts the caret
        // back into the text below.
        selectShapes(document.session, {anchor});
        const auto info = getSelectedShapeInfo(document.session);
        ASSERT_TRUE(info);
        ids.push_back(info->id);
        places.push_back(info->bounds);
    }
    // Taps the middle of a shape. With multiple, a tap adds a shape to the selection or takes it
    // out again.
    const auto tap = [&](size_t shape, bool multiple) {
        return document.Run(ActionId::SELECT_SHAPE, places[shape].x + places[shape].width / 2,
                            places[shape].y + places[shape].height / 2, multiple);
    };
    document.Select(0, 0);
    EXPECT_FALSE(document.Run(ActionId::SELECT_SHAPE, 1.0f, 1.0f, false));
    EXPECT_TRUE(tap(0, false));
    EXPECT_EQ(document.GetSelectedIds(), std::vector{ids[0]});
    EXPECT_TRUE(tap(1, true));
    EXPECT_EQ(document.GetSelectedIds(), (std::vector{ids[0], ids[1]}));
    EXPECT_TRUE(tap(0, true));
    EXPECT_EQ(document.GetSelectedIds(), std::vector{ids[1]});
    EXPECT_TRUE(tap(1, true));
    // With the last shape taken out, the selection falls back to the text instead of staying an
    // empty set of shapes.
    EXPECT_EQ(document.session.GetSelection().GetType(), WriteSelection::TEXT);

    const float bottom = places[1].y + 1;
    // Starts inside the first shape and ends just below the upper edge of the second. Touching a
    // shape is enough to select it; the third one is too far down.
    EXPECT_TRUE(document.Run(ActionId::SELECT_INTERSECTED_SHAPES, places[0].x + 1, places[0].y + 1,
                             5.0f, bottom - places[0].y));
    EXPECT_EQ(document.GetSelectedIds(), (std::vector{ids[0], ids[1]}));
    // Nothing lies in this area, but the action still returns true because it ends the selection
    // of the two shapes.
    EXPECT_TRUE(document.Run(ActionId::SELECT_INTERSECTED_SHAPES, 1.0f, 1.0f, 2.0f, 2.0f));
    EXPECT_EQ(document.session.GetSelection().GetType(), WriteSelection::TEXT);
}

// A box is added as a whole, also while the caret stands in its text.
TEST(ShapeInsertionTest, SelectsTheTextBoxWithTheCaret) {
    ShapeDocument document;
    qro_write::ShapePosition position;
    position.SetWrapType(ShapePositionValue::IN_FRONT_OF_TEXT);
    document.builder.BeginParagraph();
    qro_drawing::Shape& shape = document.builder.AddShape(3000, 3000, &position);
    document.builder.EndParagraph();
    const int text = document.builder.AddTextBox(shape, u"some text").GetId();
    document.Open();
    // Selected only to learn the place of the box on the page. The caret then goes into its text,
    // which is the state to be tested.
    selectShapes(document.session, document.GetAnchors());
    const auto info = getSelectedShapeInfo(document.session);
    ASSERT_TRUE(info);
    putCaret(document.session, text, 2);
    EXPECT_TRUE(document.Run(ActionId::SELECT_SHAPE, info->bounds.x + 5, info->bounds.y + 5, true));
    EXPECT_EQ(document.GetSelectedIds(), std::vector{shape.GetShapeId()});
}

TEST(ShapeInsertionTest, MakesShapesOfInk) {
    ShapeDocument document;
    document.OpenText();
    // A stroke has its bounds, a path, a fill, a line colour and a line width, with null for a
    // part that it lacks. The colour -65536 is 0xFFFF0000 as 32 bits, which the check of the line
    // below expects. The other stroke has a fill but no line.
    const std::string stroke = "100,100,50,50 m0,0c0,0,21600,0,21600,21600 null -65536 2";
    const std::string other = "200,100,50,50 m0,0l21600,21600x -16777216 null";
    // The second line holds the bounds of the whole drawing: from 100 to 250, which spans both
    // strokes.
    const auto insert = [&](const std::string& strokes) {
        return document.RunReversibly(ActionId::INSERT_SCRIBBLE_SHAPE, 1500.0f, 1500.0f,
                                      "ink\n100,100,150,50\n" + strokes, 0, false);
    };
    EXPECT_FALSE(insert(""));
    // A stroke that ends after its path is incomplete, and nothing is inserted.
    EXPECT_FALSE(insert("100,100,50,50 m0,0"));
    ASSERT_TRUE(insert(stroke));
    const auto& shape = document.GetShape(*document.GetAnchors().front());
    // A single stroke becomes a plain shape without a group, and its null fill leaves it without a
    // fill format.
    EXPECT_EQ(shape.GetFillFormatIndex(), -1);
    const auto& line = *document.GetFormats().GetLineFormats().Get(shape.GetLineFormatIndex());
    EXPECT_EQ(line.GetFillFormat().GetColor().GetARGB(nullptr, nullptr).ToArgb32(), 0xFFFF0000);

    document.Run(ActionId::UNDO, 1, true);
    // Two strokes make a group. The line break after the last one doesn't count as another stroke.
    ASSERT_TRUE(insert(stroke + "\n" + other + "\n"));
    const int id = document.GetAnchors().front()->GetShapeId();
    const auto* group =
        getAnchoredShape(*document.session.GetDocument(), *document.GetAnchors().front())
            ->AsGroupShape();
    ASSERT_TRUE(group);
    ASSERT_EQ(group->GetChildCount(), 2);
    EXPECT_EQ(group->GetChildBounds().width, group->GetBounds().width);
    // The second stroke starts 100 to the right in a drawing 150 wide, which is two thirds of the
    // width.
    EXPECT_EQ(group->GetChild(1)->GetBounds().x, group->GetBounds().width * 2 / 3);
    // Removing the group by its id takes both strokes with it.
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_SCRIBBLE_SHAPE, 0, id, 1, false));
    EXPECT_TRUE(document.GetAnchors().empty());

    // Saving finds a shape by its id alone, wherever the selection was.
    document.Select(0, 0, document.builder.AddStory(qro_text::NODE_HEADER, u"header").GetId());
    // The caret stands in the header, but the anchor is looked up in the main story below, so that
    // is where the ink has to go.
    ASSERT_TRUE(insert(stroke));
    EXPECT_TRUE(document.session.GetDocument()->GetDrawingGroupContainer().FindShape(
        document.GetAnchors().front()->GetShapeId()));
}

TEST(ShapeInsertionTest, GivesShapesAText) {
    ShapeDocument document;
    document.OpenShapes();
    qro_write::ShapeNode& anchor = *document.GetAnchors()[1];
    selectShapes(document.session, {&anchor});
    // Editing needs a text that is already there, while adding needs a shape without one. So
    // exactly one of the two actions works for this shape at a time.
    EXPECT_FALSE(document.Run(ActionId::EDIT_TEXT_IN_SHAPE));
    EXPECT_TRUE(document.RunReversibly(ActionId::ADD_TEXT_IN_SHAPE));
    const int text = document.GetTextId(document.GetShape(anchor));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->storyId, text);
    EXPECT_EQ(document.session.GetSelection().GetFocusedTextBox(), anchor.GetShapeId());

    selectShapes(document.session, {&anchor});
    EXPECT_FALSE(document.RunReversibly(ActionId::ADD_TEXT_IN_SHAPE));
    // The refused action left the existing text in place instead of putting a new one there.
    EXPECT_EQ(document.GetTextId(document.GetShape(anchor)), text);
    EXPECT_TRUE(document.Run(ActionId::EDIT_TEXT_IN_SHAPE));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->storyId, text);
}

// Other programs lose texts that stand in each other, or can't open the file at all.
TEST(ShapeInsertionTest, TextsOfBoxesAndCommentsHoldNoOtherTexts) {
    ShapeDocument document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"one");
    const int comment = document.builder.AddComment(u"remark", 3).GetId();
    auto& shape = document.builder.AddShape(3000, 2000);
    document.builder.EndParagraph();
    const int box = document.builder.AddTextBox(shape, u"boxed").GetId();
    document.Open();
    document.Select(0, 0, box);
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, +ShapeValue::TEXT_BOX, 0));
    // A star can stand in the text of a box as long as it has no text of its own. Adding one to it
    // later is refused as well.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, +ShapeValue::STAR, 0));
    selectShapes(document.session, {document.GetAnchors(box)[0]});
    EXPECT_FALSE(document.RunReversibly(ActionId::ADD_TEXT_IN_SHAPE));
    // Comments are stricter: they take no shape, with or without a text.
    for (const int type : {ShapeValue::TEXT_BOX, ShapeValue::STAR}) {
        document.Select(0, 0, comment);
        EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_AUTO_SHAPE, type, 0));
    }
}

TEST(ShapeInsertionTest, PastesTextIntoTheSelectedShape) {
    ShapeDocument document;
    document.OpenShapes();
    const int source = PasteContents::PLAIN_TEXT;
    // The first round gives the shape a text. The second finds one and replaces it as a whole, so
    // nothing of the first two lines is left.
    for (const std::u16string text : {u"first\nline", u"second"}) {
        selectShapes(document.session, {document.GetAnchors()[1]});
        EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source, text,
                                           static_cast<int>(text.size())));
    }
    EXPECT_EQ(document.GetText(document.GetTextId(document.GetShape(*document.GetAnchors()[1]))),
              "second\n");
}

TEST(ShapeInsertionTest, SelectsPastedShapes) {
    ShapeDocument document;
    document.OpenShapes();
    const auto anchors = document.GetAnchors();
    selectShapes(document.session, {anchors[0], anchors[2]});
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    // The action gets the address of this number, so it has to exist for as long as the action
    // runs.
    const int source = PasteContents::COPIED;
    document.Select(4, 4);
    EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source));
    // The three originals and the two copies. The copies float, so they are anchored at the start
    // of the paragraph and come first in the list, although the caret stood before the "b".
    ASSERT_EQ(document.GetAnchors().size(), 5u);
    EXPECT_EQ(document.GetSelectedIds(), (std::vector{document.GetAnchors()[0]->GetShapeId(),
                                                      document.GetAnchors()[1]->GetShapeId()}));
}

// Else one would think that nothing was pasted.
TEST(ShapeInsertionTest, PastedShapesDontHideTheirOriginals) {
    ShapeDocument document;
    document.OpenShapes();
    selectShapes(document.session, {document.GetAnchors()[1]});
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    const int source = PasteContents::COPIED;
    // The original is at 0 across and 1000 down. The first copy moves by 250 both ways, and the
    // second by 500 because the place at 250 is taken.
    for (const float shift : {250, 500}) {
        document.Select(0, 0);
        EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source));
        const qro_write::ShapePosition& position = document.GetAnchors()[0]->GetShapePosition();
        EXPECT_EQ(position.GetXOffset(), shift);
        EXPECT_EQ(position.GetYOffset(), 1000 + shift);
    }
}

// The text belongs to the whole chain.
TEST(ShapeInsertionTest, CopiesLinkedTextBoxes) {
    ShapeDocument document;
    document.builder.BeginParagraph();
    std::vector<qro_drawing::Shape*> boxes;
    for (int index = 0; index < 3; ++index)
        boxes.push_back(&document.builder.AddShape(500, 500));
    document.builder.EndParagraph();
    document.builder.AddTextBox(*boxes[0], u"text");
    // A link is stored at both ends by shape id. Only the first box gets a text, which runs on
    // through the others.
    for (size_t index = 1; index < boxes.size(); ++index) {
        boxes[index]->SetPreviousLinkedTextBox(boxes[index - 1]->GetShapeId());
        boxes[index - 1]->SetNextLinkedTextBox(boxes[index]->GetShapeId());
    }
    document.Open();
    const int source = PasteContents::COPIED;
    for (const int first : {0, 1}) {
        // The anchors are at 0, 1 and 2. The first round copies the whole chain, the second leaves
        // out the box that holds the text.
        document.Select(first, 3);
        EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
        document.Select(3, 3);
        EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source));
        // Pasting at 3 puts the copies right after the three originals, in front of those from the
        // round before, so this is the first new one each time.
        const auto& copy = document.GetShape(*document.GetAnchors()[3]);
        // Without the head of the chain, the copied boxes lose their links and start with an empty
        // text of their own.
        EXPECT_EQ(copy.GetNextLinkedTextBox() >= 0, first == 0);
        EXPECT_EQ(document.GetText(document.GetTextId(copy)), first == 0 ? "text\n" : "\n");
    }
}

}  // namespace
