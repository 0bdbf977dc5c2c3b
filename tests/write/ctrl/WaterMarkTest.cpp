/*
 * Runs the water mark commands on an edited document and looks at the headers afterwards. A water
 * mark is a shape anchored in a header story, so the tests find it through findWaterMark and
 * follow the anchor's id to the shape. They cover which sections' headers receive one, that a new
 * one replaces the old, and what happens to caret and selection. The document must be built before
 * Open, and the selection set before a command runs, because it decides which sections are
 * reached.
 */
#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/ShapeFormats.h"
#include "support/EditedDocument.h"
#include "support/SmallPicture.h"
#include "support/TemporaryFolder.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/WaterMarks.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;
using qro_drawing::ImageFormat;
using qro_write::SectionProperties;

namespace {

class WaterMarkTest : public testing::Test {
protected:
    // The second section shows the letterhead of the first one.
    void AddSections() {
        // The story has to exist first, because the section refers to it by id. The second section
        // gets default properties, where the header id is -1, and so falls back on the one before.
        letterhead = document.builder.AddStory(qro_text::NODE_HEADER, u"letterhead").GetId();
        SectionProperties section;
        section.SetDefaultHeader(letterhead);
        document.builder.SetSectionProperties(section);
        document.builder.AddParagraph(u"first");
        document.builder.BeginSection(SectionProperties());
        document.builder.AddParagraph(u"second");
    }
    const SectionProperties& GetSection(int index) {
        return *static_cast<const qro_write::SectionNode*>(
                    document.session.GetDocument()->GetMainStory()->GetRootNode()->GetChildNode(
                        index))
                    ->GetSectionProperties();
    }
    // The anchor is a node in the header, while the shape itself is kept in the document's drawing
    // container. Gives null when the header has no water mark.
    const qro_drawing::Shape* Find(int storyId) {
        const qro_write::Document& model = *document.session.GetDocument();
        const qro_write::ShapeNode* anchor = findWaterMark(model, storyId);
        return anchor ? model.GetDrawingGroupContainer().FindShape(anchor->GetShapeId()) : nullptr;
    }
    bool InsertText(const char* text) {
        return document.RunReversibly(ActionId::INSERT_TEXT_WATER_MARK, std::string(text),
                                      std::string("Carlito"), -1, 0xFF0000, true, true);
    }

    test_support::EditedDocument document;
    int letterhead = -1;
};

TEST_F(WaterMarkTest, StandsBehindTheHeadersThatPagesShow) {
    AddSections();
    document.Open();
    // Position 8 is in the second section, which has no default header of its own. The water mark
    // has to reach the inherited letterhead without giving that section a copy.
    document.Select(8, 8);
    EXPECT_TRUE(InsertText("DRAFT"));
    ASSERT_TRUE(Find(letterhead));
    EXPECT_EQ(GetSection(1).GetDefaultHeader(), -1);  // still the letterhead
    // The second section does have a header for its first page now, and that one carries the mark
    // too.
    EXPECT_TRUE(Find(GetSection(1).GetFirstHeader()));
    EXPECT_EQ(Find(letterhead)->GetBounds().width, 9360);
    EXPECT_EQ(Find(letterhead)->GetRotation(), 315);

    // Another one takes its place, wherever it was.
    document.Select(0, 0);
    EXPECT_TRUE(document.Run(ActionId::INSERT_TEXT_WATER_MARK, std::string("COPY"),
                             std::string("Carlito"), 36, 0xFF0000, false, false));
    // The letterhead has ten letters and a paragraph mark, which makes 11, and the anchor adds
    // one. A size of 12 shows that the first water mark is gone, as two anchors would make 13.
    EXPECT_EQ(document.GetText(letterhead).size(), std::string("x").size() + 11);
    EXPECT_GT(Find(letterhead)->GetBounds().width, 720);
    // Without further arguments this command removes the water mark. The second run returns false
    // because there is none left to remove.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_WATER_MARK));
    EXPECT_FALSE(Find(letterhead));
    EXPECT_FALSE(document.Run(ActionId::CHANGE_WATER_MARK));
}

TEST_F(WaterMarkTest, ReachesAllSelectedSections) {
    std::vector<int> headers;
    for (const int type : {SectionProperties::NEXT_PAGE, SectionProperties::NEXT_PAGE,
                           SectionProperties::CONTINUOUS}) {
        SectionProperties section;
        section.SetSectionType(type);
        headers.push_back(document.builder.AddStory(qro_text::NODE_HEADER, u"head").GetId());
        section.SetDefaultHeader(headers.back());
        // The builder already stands in a first section, so that one gets its properties directly
        // and the later ones are begun.
        if (headers.size() == 1)
            document.builder.SetSectionProperties(section);
        else
            document.builder.BeginSection(section);
        document.builder.AddParagraph(u"text");
    }
    document.Open();
    // Tells for each header, in the order of the sections, whether it has a water mark.
    const auto findMarked = [&] {
        std::vector<bool> marked;
        for (const int header : headers)
            marked.push_back(Find(header) != nullptr);
        return marked;
    };
    using Marked = std::vector<bool>;
    const int size =
        static_cast<int>(document.session.GetDocument()->GetMainStory()->GetRootNode()->GetSize());
    document.Select(0, size);
    EXPECT_TRUE(InsertText("DRAFT"));
    EXPECT_EQ(findMarked(), (Marked{true, true, true}));
    document.Select(0, 0);
    // Inserting at a caret marks the first section and also clears the other two, so the marks
    // from the earlier selection do not linger.
    EXPECT_TRUE(InsertText("DRAFT"));
    EXPECT_EQ(findMarked(), (Marked{true, false, false}));
    // The page of the caret shows the header of the section that it begins with.
    document.Select(size - 2, size - 2);
    // The caret is in the third section, which continues on the page where the second one stands.
    // That page shows the second section's header, so both are marked, and the first loses its
    // mark.
    EXPECT_TRUE(InsertText("DRAFT"));
    EXPECT_EQ(findMarked(), (Marked{false, true, true}));
}

TEST_F(WaterMarkTest, StandsBelowTheTableOfAHeader) {
    qro_write::Story& header = document.builder.AddStory(qro_text::NODE_HEADER, u"below");
    SectionProperties section;
    section.SetDefaultHeader(header.GetId());
    document.builder.SetSectionProperties(section);
    document.builder.AddParagraph(u"text");
    document.Open();
    document.Select(0, 0, header.GetId());
    ASSERT_TRUE(document.Run(ActionId::INSERT_TABLE, 1, 1));
    const auto getCaret = [&] { return document.session.GetSelection().GetFocusRange()->GetLow(); };
    const int caret = getCaret();
    // The first round inserts a water mark and the second replaces it. In both there must be one
    // anchor, outside the table's cell, and the caret must not shift when anchors come and go.
    for (int count = 0; count < 2; ++count) {
        EXPECT_TRUE(InsertText("DRAFT"));
        EXPECT_EQ(header.GetShapeNodeList().size(), 1u);
        EXPECT_FALSE(GetNode(header, qro_text::NODE_CELL,
                             qro_text::NodeUtils::GetAbsStart(*header.GetShapeNodeList()[0]),
                             false));
        EXPECT_EQ(getCaret(), caret);
    }
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_WATER_MARK));
    EXPECT_TRUE(header.GetShapeNodeList().empty());
    EXPECT_EQ(getCaret(), caret);
}

// Other programs put them into any paragraph.
TEST_F(WaterMarkTest, IsFoundAnywhereInAHeader) {
    AddSections();
    document.builder.BeginStory(*document.session.GetDocument()->GetStory(letterhead));
    document.builder.BeginParagraph();
    const qro_write::ShapePosition behind = [] {
        qro_write::ShapePosition position;
        position.SetWrapType(qro_write::ShapePositionValue::BEHIND_TEXT);
        return position;
    }();
    // The flag is what makes this shape a water mark. It sits in a second paragraph of the
    // letterhead, so looking at the first paragraph alone would miss it and leave two shapes after
    // the insertion.
    document.builder.AddShape(500, 500, &behind).SetWatermark(true);
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.Open();
    document.Select(0, 0);
    EXPECT_TRUE(InsertText("DRAFT"));
    EXPECT_EQ(document.session.GetDocument()->GetStory(letterhead)->GetShapeNodeList().size(), 1u);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_WATER_MARK));
    EXPECT_FALSE(Find(letterhead));
}

TEST_F(WaterMarkTest, GoesWithTheCaretInItsText) {
    AddSections();
    document.Open();
    document.Select(0, 0, letterhead);
    // Looks the node up anew each time, since the insertion in between replaces it.
    const auto selectWaterMark = [&] {
        selectShapes(document.session,
                     {document.session.GetDocument()->GetStory(letterhead)->GetShapeNodeList()[0]});
    };
    EXPECT_TRUE(InsertText("DRAFT"));
    selectWaterMark();
    EXPECT_TRUE(InsertText("COPY"));
    // The shape that was selected has been replaced, so the selection must turn back into one of
    // text instead of pointing at a node that is gone.
    EXPECT_EQ(document.session.GetSelection().GetType(), WriteSelection::TEXT);
    selectWaterMark();
    EXPECT_TRUE(document.Run(ActionId::ADD_TEXT_IN_SHAPE));
    // The caret is now in the shape's own story. That text disappears with the water mark, so the
    // caret has to return to the header that held the anchor.
    ASSERT_NE(document.session.GetSelection().GetFocusRange()->storyId, letterhead);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_WATER_MARK));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->storyId, letterhead);
}

TEST_F(WaterMarkTest, ShowsAPictureAndChangesItsLook) {
    AddSections();
    document.Open();
    document.Select(0, 0);
    const test_support::TemporaryFolder folder;
    // A file with the name of a picture but the content of a text. The command must find this out
    // before it removes the old water mark.
    const std::string noPicture = folder.Write("no.png", "text");
    EXPECT_TRUE(InsertText("DRAFT"));
    EXPECT_FALSE(document.Run(ActionId::INSERT_PICTURE_WATER_MARK, 0, true, false, noPicture));
    EXPECT_TRUE(Find(letterhead));  // nothing was taken away for it

    EXPECT_TRUE(
        document.RunReversibly(ActionId::INSERT_PICTURE_WATER_MARK, 0, true, false,
                               folder.Write("picture.bmp", test_support::MakeSmallPicture())));
    // Returns a copy of the format, looked up afresh on each call, because a change of look may
    // give the shape another format index.
    const auto getFormat = [&] {
        const auto& pools =
            document.session.GetDocument()->GetDrawingGroupContainer().GetFormatManager();
        return *pools.GetImageFormats().Get(Find(letterhead)->GetImageFormatIndex());
    };
    // The page width less a margin on both sides, 11906 - 3402 = 8504. The picture is fitted to it
    // and is a quarter as high, 2126.
    const float textWidth = 11906 - 1701 * 2;
    EXPECT_EQ(Find(letterhead)->GetBounds().width, textWidth);
    EXPECT_EQ(Find(letterhead)->GetBounds().height, textWidth / 4);
    EXPECT_EQ(getFormat().GetLuminanceBrightness(), 0.7f);

    const int picture = getFormat().GetImageIndex();
    // No file is named this time, so the picture in place is kept, as its unchanged index shows,
    // and size and effect alone are changed.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_PICTURE_WATER_MARK, 1000, false, true));
    EXPECT_EQ(getFormat().GetEffectKind(), ImageFormat::NONE);
    EXPECT_EQ(getFormat().GetImageIndex(), picture);
    EXPECT_LT(Find(letterhead)->GetBounds().width, textWidth);
    // The same values once more change nothing, and the command reports that by returning false.
    EXPECT_FALSE(document.Run(ActionId::INSERT_PICTURE_WATER_MARK, 1000, false, true));
}

}  // namespace
