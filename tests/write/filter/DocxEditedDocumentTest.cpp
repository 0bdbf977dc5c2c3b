/*
 * Edits a document through the commands of the editor, saves it as DOCX, imports the file and
 * compares the two documents. The tests run their actions on the fixture's document and then call
 * ExpectToSurvive, which may be repeated after further edits. Shapes are compared as sorted lines
 * of text from DescribeShapes, fields as the texts of DescribeFields, and the body character by
 * character.
 */
#include <algorithm>
#include <cmath>

#include <gtest/gtest.h>

#include "ctrl/filter/ExportFilter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "support/EditedDocument.h"
#include "support/FieldTexts.h"
#include "support/SmallPicture.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;

namespace {

// Builds one line from the size, the turn and the kind of a shape, and calls itself for the
// children of a group, which come in brackets. Lengths are rounded to whole numbers, so 99.6 and
// 100.2 both read 100 and small differences after a save don't count. Whatever isn't a group has
// to be an AutoShape.
std::string DescribeShape(const qro_write::Document& document, const qro_drawing::Shape& shape) {
    const auto round = [](float length) { return std::to_string(std::lround(length)); };
    std::string text = round(shape.GetBounds().width) + "x" + round(shape.GetBounds().height) +
                       " turned " + round(shape.GetRotation());
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            text += " (" + DescribeShape(document, *group->GetChild(index)) + ")";
        return "group " + text;
    }
    const qro_drawing::AutoShape& autoShape = *shape.AsAutoShape();
    text += autoShape.GetWatermark() ? " watermark" : "";
    text += autoShape.HasImageFormatIndex() ? " picture" : "";
    if (const auto* box = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox())) {
        std::u16string inside;
        uint64_t remaining = UINT64_MAX;
        document.GetStory(box->GetStoryId())->GetRootNode()->FillContents(inside, 0, remaining);
        text += " with " + std::to_string(inside.size()) + " characters";
    }
    // In files a text box is a rectangle with a text.
    const int type = autoShape.GetShapeType();
    return std::to_string(type == qro_drawing::ShapeValue::TEXT_BOX ? +qro_drawing::ShapeValue::RECT
                                                                    : type) +
           " " + text;
}

// The anchored shapes of all stories, whose ids don't outlast a save.
std::vector<std::string> DescribeShapes(const qro_write::Document& document) {
    std::vector<std::string> shapes;
    for (const auto& [id, story] : document.GetStories()) {
        if (story->GetCopiedInstance())
            continue;
        for (const qro_write::ShapeNode* anchor : story->GetShapeNodeList()) {
            shapes.push_back(std::to_string(story->GetType()) + ": wrapped " +
                             std::to_string(anchor->GetShapePosition().GetWrapType()) + ", " +
                             DescribeShape(document, *document.GetDrawingGroupContainer().FindShape(
                                                         anchor->GetShapeId())));
        }
    }
    // The order of the stories may differ after a save, so only sorting makes the two lists
    // comparable. Equal shapes stay as equal lines, so a lost duplicate still shows.
    std::ranges::sort(shapes);
    return shapes;
}

class DocxEditedDocument : public testing::Test {
protected:
    // The caret ends up inside the second paragraph: "one" and its end take 0 to 3, "two" starts
    // at 4, so 5 lies behind the "t".
    DocxEditedDocument() {
        edited.builder.AddParagraph(u"one");
        edited.builder.AddParagraph(u"two");
        edited.Open();
        edited.Select(5, 5);
    }

    // Exports the edited document and imports the file into a second session. A failed ASSERT
    // leaves only this method, so the calling test goes on.
    void ExpectToSurvive() {
        qro_write::Document& before = *edited.session.GetDocument();
        const std::string path = folder.GetPath("saved.docx");
        test_support::TestFilterSession saved(path, folder.GetPath());
        edited.session.SetStoragePath(folder.GetPath());
        const std::unique_ptr<qro_filter::ExportFilter> filter(
            qro_write_filter::WriteExportFilterFactory().Create(
                qro_write_filter::WriteExportFilterFactory::DOCX));
        filter->Init(&edited.session, nullptr, path, &saved);
        ASSERT_TRUE(filter->DoFilter());
        // The export has reported its end to this session, which is its listener. Without
        // clearing, that end would still stand in front of the one from the import.
        saved.ends.clear();
        qro_write_filter::DocxImportFilter import;
        ASSERT_EQ(saved.Import(import), qro_filter::IFilterListener::SUCCESS);
        EXPECT_EQ(DescribeShapes(saved.document), DescribeShapes(before));
        EXPECT_EQ(test_support::DescribeFields(*saved.document.GetMainStory()),
                  test_support::DescribeFields(*before.GetMainStory()));
        std::u16string text;
        uint64_t remaining = UINT64_MAX;
        before.GetMainStory()->GetRootNode()->FillContents(text, 0, remaining);
        EXPECT_EQ(saved.GetBodyText(), text);
    }

    test_support::TemporaryFolder folder;
    test_support::EditedDocument edited;
};

TEST_F(DocxEditedDocument, KeepsInsertedShapes) {
    using qro_drawing::ShapeValue;
    const std::string ink =
        "100,100,50,50 m0,0c0,0,21600,0,21600,21600 null 65535 2\n"
        "200,100,50,50 m0,0l21600,21600x 255 null\n";
    const std::string picture = folder.Write("picture.bmp", test_support::MakeSmallPicture());
    EXPECT_TRUE(edited.Run(ActionId::INSERT_PICTURE, picture, 2000, 1000));
    edited.Select(0, 0);
    EXPECT_TRUE(edited.Run(ActionId::INSERT_SCRIBBLE_SHAPE, 1500.0f, 1500.0f,
                           "ink\n100,100,150,50\n" + ink, 0, false));
    for (const int type : {ShapeValue::RECT, ShapeValue::LINE, ShapeValue::STAR, ShapeValue::ARROW,
                           ShapeValue::TEXT_BOX}) {
        // Each further shape goes to the start of the text, whatever the insertion before has left
        // selected.
        edited.Select(0, 0);
        EXPECT_TRUE(edited.Run(ActionId::INSERT_AUTO_SHAPE, type, 0)) << type;
    }
    ExpectToSurvive();

    // Inline shapes stay out of the group; the others are collected first and then selected
    // together. The second check takes DescribeShape through its branch for groups.
    std::vector<qro_write::ShapeNode*> anchors;
    for (qro_write::ShapeNode* anchor :
         edited.session.GetDocument()->GetMainStory()->GetShapeNodeList()) {
        if (anchor->GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE)
            anchors.push_back(anchor);
    }
    selectShapes(edited.session, anchors);
    EXPECT_TRUE(edited.Run(ActionId::CHANGE_SHAPE_GROUPING));
    ExpectToSurvive();
}

// The second mark goes into the document that already got the first and was saved once.
// DescribeShapes looks beyond the main story, so a mark can be found in other stories too.
TEST_F(DocxEditedDocument, KeepsInsertedWaterMarks) {
    EXPECT_TRUE(edited.Run(ActionId::INSERT_TEXT_WATER_MARK, std::string("DRAFT"),
                           std::string("Carlito"), -1, 0xFF0000, true, true));
    ExpectToSurvive();
    EXPECT_TRUE(edited.Run(ActionId::INSERT_PICTURE_WATER_MARK, 0, true, false,
                           folder.Write("picture.bmp", test_support::MakeSmallPicture())));
    ExpectToSurvive();
}

TEST_F(DocxEditedDocument, KeepsInsertedFields) {
    EXPECT_TRUE(edited.Run(ActionId::INSERT_FIELD_DATE_TIME, int(FieldType::CREATEDATE), false,
                           std::u16string(u"yyyy")));
    // The address and the text hold quotation marks, an ampersand and angle brackets, which have a
    // meaning of their own in field codes or in XML and must come back as they were.
    EXPECT_TRUE(edited.Run(ActionId::INSERT_HYPERLINK, false, false,
                           std::u16string(u"http://example.org/?a=\"b\"&c"), std::u16string(),
                           std::u16string(u"a <link>")));
    edited.Select(0, 0);
    EXPECT_TRUE(edited.Run(ActionId::INSERT_FIELD_TOC, int(FieldType::TOC), false, true, true, 3,
                           false, 1));
    ExpectToSurvive();
}

}  // namespace
