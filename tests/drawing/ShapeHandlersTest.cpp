#include <gtest/gtest.h>

#include "base/xml/XMLSource.h"
#include "drawing/filter/drawingml/DrawingFileHandler.h"
#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/filter/drawingml/ImageFileHandler.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "support/TestPackage.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using namespace qro_drawing_filter;

struct Drawings {
    qro_write::DrawingGroupContainer group;
    std::map<std::u16string, int> images;
    std::map<std::u16string, int> diagrams;
    DrawingMLFilterContext drawingML{group, images, diagrams};
    VMLFilterContext vml{group, images};
};

TEST(DrawingFileHandlerTest, MakesOneGroupOfADiagram) {
    const test_support::TestPackage package({
        {"word/diagrams/drawing1.xml",
         "<dsp:drawing><dsp:spTree><dsp:sp><dsp:txBody><a:p/></dsp:txBody></dsp:sp><dsp:sp/>"
         "</dsp:spTree></dsp:drawing>"},
    });
    Drawings drawings;
    qro_xml::XMLSource source(package.Get(), "word/diagrams/drawing1.xml");
    DrawingFileHandler reader(package.Get(), source, drawings.drawingML);
    reader.SetDrawingContainer(drawings.group.GetDrawingContainer(0));
    reader.Handle();

    ASSERT_TRUE(drawings.diagrams.contains(u"diagrams/drawing1.xml"));
    qro_drawing::Shape* shape =
        drawings.group.FindShape(drawings.diagrams[u"diagrams/drawing1.xml"]);
    ASSERT_TRUE(shape && shape->AsGroupShape());
    EXPECT_EQ(shape->AsGroupShape()->GetChildCount(), 2);

    // The text refers to the diagram by the part with its data.
    DrawingMLHandler handler(drawings.drawingML);
    DrawingMLHandler::Relationships relationships{{u"rId5", u"diagrams/data1.xml"}};
    handler.SetRelationships(&relationships);
    handler.SetDrawingContainer(drawings.group.GetDrawingContainer(0));
    qro_xml::XMLAttribute data;
    data.localName = u"dm";
    data.value = u"rId5";
    qro_xml::XMLAttributes attributes{&data};
    handler.StartElement(u"relIds", attributes);
    EXPECT_EQ(handler.GetCurrentShape(), shape);
}

TEST(OpenShapesTest, AreSetAsideForInnerOnes) {
    Drawings drawings;
    DrawingMLHandler handler(drawings.drawingML);
    handler.PushShape(false);
    EXPECT_FALSE(handler.GetCurrentShape()) << "there is no container yet";
    handler.SetDrawingContainer(drawings.group.GetDrawingContainer(0));

    handler.PushShape(false);
    const qro_drawing::Shape* outer = handler.GetCurrentShape();
    handler.Save();
    EXPECT_FALSE(handler.GetCurrentShape());
    handler.PushShape(false);
    handler.PoPShape();
    EXPECT_NE(handler.GetCurrentShape(), outer);
    handler.Restore();
    EXPECT_EQ(handler.GetCurrentShape(), outer);
    handler.PoPShape();
    EXPECT_EQ(handler.GetCurrentShape(), outer) << "a finished shape is still the current one";
}

TEST(VMLHandlerTest, MakesShapesAndReadsColors) {
    Drawings drawings;
    VMLLayoutHandler layoutHandler(drawings.vml);
    VMLHandler handler(drawings.vml, layoutHandler);
    handler.SetDrawingContainer(drawings.group.GetDrawingContainer(0));
    qro_xml::XMLAttribute id;
    id.localName = u"id";
    id.value = u"box1";
    qro_xml::XMLAttribute style;
    style.localName = u"style";
    style.value = u"mso-fit-shape-to-text:t;mso-next-textbox:#box2";
    qro_xml::XMLAttributes identified{&id};
    qro_xml::XMLAttributes styled{&style};
    qro_xml::XMLAttributes plain;
    std::u16string none;

    handler.StartGroup(none, none, plain);
    handler.StartShape(none, none, identified);
    handler.StartTextBox(none, none, styled);
    handler.EndShape(none, none);
    handler.EndGroup(none, none);
    ASSERT_TRUE(handler.GetCurrentShape());
    EXPECT_TRUE(handler.GetCurrentShape()->AsGroupShape());
    EXPECT_EQ(handler.GetShapesById().at(u"box1")->GetParent(), handler.GetCurrentShape());
    EXPECT_EQ(handler.GetNextTextBoxes().at(u"box2"), handler.GetShapesById().at(u"box1"));
    handler.TopShape();
    EXPECT_FALSE(handler.GetCurrentShape());

    const std::pair<const char16_t*, uint32_t> colors[] = {
        {u"#00FF00", 0x00FF00}, {u"#0f8 [3204]", 0x00FF88}, {u"navy", 0x000080}, {u"", 0}};
    for (const auto& [text, rgb] : colors) {
        const auto color = handler.HandleRgbColor(text);
        EXPECT_EQ(color.red << 16 | color.green << 8 | color.blue, static_cast<int>(rgb));
    }
}

TEST(ImageFileHandlerTest, KeepsEqualPicturesOnce) {
    const std::string png("\x89PNG\r\n\x1a\n....", 12);
    const test_support::TestPackage package(
        {{"word/media/image1.png", png}, {"word/media/image2.png", png}});
    Drawings drawings;
    for (const char* part : {"word/media/image1.png", "word/media/image2.png"})
        ImageFileHandler(package.Get(), part, drawings.drawingML).Handle();
    EXPECT_EQ(drawings.images,
              (std::map<std::u16string, int>{{u"media/image1.png", 0}, {u"media/image2.png", 0}}));
    EXPECT_EQ(drawings.group.GetImageManager().GetImage(0)->GetSize(), png.size());
}

}  // namespace
