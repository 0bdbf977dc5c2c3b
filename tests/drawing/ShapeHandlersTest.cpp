/*
 * Feeds small packages and hand-made attributes to the DrawingML handlers and checks what they
 * leave in a shared context. The handlers put their shapes in the drawing container set on them
 * and note in two maps what has become of a part: a diagram part leads to a shape id, a picture
 * part to an index in the image manager. The keys of both maps lack the word/ folder of the part
 * name.
 */
#include <gtest/gtest.h>

#include "base/xml/XMLSource.h"
#include "drawing/filter/drawingml/DrawingFileHandler.h"
#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/filter/drawingml/ImageFileHandler.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "support/TestPackage.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using namespace qro_drawing_filter;

// drawingML takes the other three members as arguments, so it has to be declared after them:
// members are built in the order of declaration.
struct Drawings {
    qro_write::DrawingGroupContainer group;
    std::map<std::u16string, int> images;
    std::map<std::u16string, int> diagrams;
    DrawingMLFilterContext drawingML{group, images, diagrams};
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
    // Both dsp:sp elements count, also the second one, which is empty.
    EXPECT_EQ(shape->AsGroupShape()->GetChildCount(), 2);

    // The text refers to the diagram by the part with its data.
    DrawingMLHandler handler(drawings.drawingML);
    // The map knows the diagram as drawing1.xml, while relIds leads through rId5 to data1.xml. The
    // handler has to get from one name to the other and make the existing group current instead of
    // a new shape.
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
    // Save puts the open shape away, so that nothing is current until the inner push. Restore
    // brings it back, whatever the inner push and pop have left.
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

TEST(ImageFileHandlerTest, KeepsEqualPicturesOnce) {
    const std::string png("\x89PNG\r\n\x1a\n....", 12);
    const test_support::TestPackage package(
        {{"word/media/image1.png", png}, {"word/media/image2.png", png}});
    Drawings drawings;
    for (const char* part : {"word/media/image1.png", "word/media/image2.png"})
        ImageFileHandler(package.Get(), part, drawings.drawingML).Handle();
    // Two part names but one stored image: equal bytes give the second part the index of the
    // first.
    EXPECT_EQ(drawings.images,
              (std::map<std::u16string, int>{{u"media/image1.png", 0}, {u"media/image2.png", 0}}));
    EXPECT_EQ(drawings.group.GetImageManager().GetImage(0)->GetSize(), png.size());
}

}  // namespace
