/*
 * Checks the answers that queries give about selected shapes: their gradients, picture effects,
 * crops and bevels, the watermark of the page and an embedded object. The fixture builds a
 * paragraph with two shapes, opens the document and selects both. The tests then change formats in
 * the model or run editing actions, and ask again. std::nullopt is the answer where the shapes
 * differ or nothing fits. The OLE test builds a document of its own, since its field is put
 * together before Open.
 */
#include <gtest/gtest.h>

#include "common/OleData.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "ctrl/shapes/ShapeUIUtil.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ShapeFormats.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/queries/SelectedOleData.h"
#include "write/ctrl/queries/ShapeFormatQueries.h"
#include "write/ctrl/queries/WaterMarkQueries.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"

using namespace qro_common;
using namespace qro_write_ctrl;
using qro_drawing::ImageFormat;
using qro_drawing::Shape;

namespace {

class ShapeQueriesTest : public testing::Test {
protected:
    ShapeQueriesTest() {
        document.builder.BeginParagraph();
        for (Shape*& shape : shapes)
            shape = &document.builder.AddShape(1000, 1000);
        document.builder.EndParagraph();
        document.Open();
        Select({shapes[0], shapes[1]});
    }

    // Finds the anchors by shape id, because selectShapes takes nodes of the main story and not
    // the shapes themselves. The new selection replaces the old one, so an action run afterwards
    // changes just these shapes.
    void Select(const std::vector<Shape*>& selected) {
        std::vector<qro_write::ShapeNode*> anchors;
        for (const Shape* shape : selected)
            anchors.push_back(
                document.session.GetDocument()->GetMainStory()->FindShapeNode(shape->GetShapeId()));
        selectShapes(document.session, anchors);
    }
    qro_drawing::ShapeFormats GetFormats(int index) {
        return {*shapes[index],
                document.session.GetDocument()->GetDrawingGroupContainer().GetFormatManager()};
    }
    // Gradients made here share the stops of entry 0, so that they differ in type, angle and
    // fillTo alone. Without fillTo the insets keep their defaults, which fit no direction of the
    // gallery when the type is RECT.
    void SetGradient(int index, GradientFillValue::GradientType type, int angle,
                     const qro_graphics::Insets& fillTo = {}) {
        GetFormats(index).Modify<FillFormat>([&](FillFormat& fill) {
            GradientFill gradient;
            gradient.SetGradientType(type);
            gradient.SetAngle(angle);
            gradient.SetFillToRect(fillTo);
            gradient.SetGradientStops(*qro_ctrl::ShapeUIUtil::GetGradientStops(0));
            fill.SetFillType(FillFormat::GRADIENT);
            fill.SetGradientFill(gradient);
        });
    }
    template <typename Change>
    void SetPicture(int index, const Change& change) {
        // The image index comes first, so that the shape has a picture by the time the change is
        // applied to the same format.
        GetFormats(index).Modify<ImageFormat>([&](ImageFormat& picture) {
            picture.SetImageIndex(0);
            change(picture);
        });
    }

    test_support::EditedDocument document;
    // Has to stay below document: members are initialized in the order of their declaration, and
    // this one refers into it.
    WriteDocumentSession& session = document.session;
    Shape* shapes[2];
};

TEST_F(ShapeQueriesTest, FindGradientsInTheGallery) {
    const int id = shapes[0]->GetShapeId();
    EXPECT_EQ(getGradientType(session, id, false), std::nullopt);
    SetGradient(0, GradientFillValue::LINEAR, 5400000);
    SetGradient(1, GradientFillValue::LINEAR, 5400000);
    // An angle of 5400000 is found as direction 2 of the linear gradients. SetGradient writes the
    // fill alone, so the same question with true as its last argument has no answer.
    EXPECT_EQ(getGradientDirection(session, id, false), 2);
    EXPECT_EQ(getGradientDirection(session, id, true), std::nullopt);
    EXPECT_EQ(getCommonGradientDirection(session, GradientFillValue::LINEAR, false), 2);
    EXPECT_EQ(getCommonGradientDirection(session, -1, false), std::nullopt);
    // 1800000 is no angle of the gallery, so the direction is unknown although the shape has a
    // linear gradient. The other shape still has 5400000, hence no common angle either.
    SetGradient(0, GradientFillValue::LINEAR, 1800000);
    EXPECT_EQ(getGradientDirection(session, id, false), std::nullopt);
    EXPECT_EQ(getCommonGradientAngle(session, false), std::nullopt);
    // For RECT the direction comes from the rectangle to fill, not from the angle: 50000 on each
    // side is direction 2. One shape is now linear and the other isn't, which leaves no common
    // type.
    SetGradient(1, GradientFillValue::RECT, 0, {50000, 50000, 50000, 50000});
    EXPECT_EQ(getGradientDirection(session, shapes[1]->GetShapeId(), false), 2);
    EXPECT_EQ(getCommonGradientType(session, false), std::nullopt);
}

TEST_F(ShapeQueriesTest, TellWhatPicturesHaveInCommon) {
    EXPECT_EQ(getCommonBrightness(session), std::nullopt);
    SetPicture(0, [](ImageFormat& picture) { picture.SetLuminanceBrightness(0.2f); });
    SetPicture(1, [](ImageFormat& picture) { picture.SetCrop({0, 0.5f, 0, 0}); });
    // The second picture sets no brightness and is passed over, so the 0.2 of the first one counts
    // for both. Neither sets a contrast, which gives 0 and not std::nullopt.
    EXPECT_EQ(getCommonBrightness(session), 0.2f);
    EXPECT_EQ(getCommonContrast(session), 0);
    // The second number of the crop is the left side. There the pictures have 0 and 0.5 and
    // disagree, while both have 0 at the top.
    EXPECT_EQ(getCommonCrop(session, static_cast<int>(CropSide::LEFT)), std::nullopt);
    EXPECT_EQ(getCommonCrop(session, static_cast<int>(CropSide::TOP)), 0);
    EXPECT_EQ(getCommonCrop(session, 4), std::nullopt);
    // A picture that says nothing counts only in front.
    SetPicture(0, [](ImageFormat& picture) { picture.ClearLuminanceBrightness(); });
    SetPicture(1, [](ImageFormat& picture) { picture.SetBrightness(0.2f); });
    EXPECT_EQ(getCommonBrightness(session), std::nullopt);
    EXPECT_FALSE(hasNoPictureEffect(session));

    ASSERT_TRUE(document.interface.ChangeImageEffectsSepia(0, session.GetDocumentId()));
    // Sepia is told apart from the indexed duotones: it has no index to report, whereas choosing
    // duotone 9 gives 9 back.
    EXPECT_TRUE(isSepia(session));
    EXPECT_EQ(getCommonDuotone(session), std::nullopt);
    ASSERT_TRUE(document.interface.ChangeImageEffectsDuotoneByIndex(0, session.GetDocumentId(), 9));
    EXPECT_EQ(getCommonDuotone(session), 9);
    ASSERT_TRUE(document.interface.ChangeImageEffectsGrayscale(0, session.GetDocumentId()));
    EXPECT_TRUE(hasPictureEffect(session, ImageFormat::GRAYSCALE));
    // A range of text takes the place of the selected shapes. Their pictures are still gray, but
    // the query looks at selected shapes only.
    document.Select(0, 1);
    EXPECT_FALSE(hasPictureEffect(session, ImageFormat::GRAYSCALE));
}

TEST_F(ShapeQueriesTest, TellTheBevelsOfAllShapes) {
    EXPECT_FALSE(has3DShape(session));
    ASSERT_TRUE(document.interface.ChangeShapeTopBevelByIndex(0, session.GetDocumentId(), 7));
    // True asks for the top bevel, false for the bottom one, which the action leaves at 0.
    EXPECT_EQ(getCommonBevel(session, true), 7);
    EXPECT_EQ(getCommonBevel(session, false), 0);
    // Clearing the bevel of one shape makes the tops differ. One shape with a bevel is still
    // enough for has3DShape.
    Select({shapes[1]});
    ASSERT_TRUE(document.Run(ActionId::CLEAR_SHAPE_BEVEL));
    Select({shapes[0], shapes[1]});
    EXPECT_EQ(getCommonBevel(session, true), std::nullopt);
    EXPECT_TRUE(has3DShape(session));
}

TEST_F(ShapeQueriesTest, DrawGradientsOfTheGallery) {
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(20, 20, qro_graphics::BitmapType::ARGB_8888));
    const std::unique_ptr<qro_renderer::Canvas> canvas(
        qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
    const auto draw = [&](int direction) {
        return drawShapeGradient(session, shapes[0]->GetShapeId(), false, direction, *canvas, 20,
                                 20);
    };
    // Pixels take four bytes, and rows are GetRowBytes() apart. With rows of 80 bytes, the pixel
    // at (3, 15) starts at 15 * 80 + 3 * 4 = 1212. The tests compare black with white, so one
    // color byte tells them apart.
    const auto getRed = [&](int x, int y) {
        return static_cast<const unsigned char*>(
            bitmap->GetPixels())[y * bitmap->GetRowBytes() + x * 4];
    };
    EXPECT_FALSE(draw(-1));
    // Black, then white near the end, and black again.
    SetGradient(0, GradientFillValue::LINEAR, 0);
    // -1 draws the gradient that the shape has, here from left to right; without a gradient it
    // draws nothing and returns false. Direction 2 turns it to run downwards. The two points
    // mirror each other, so the turn swaps dark and light.
    EXPECT_TRUE(draw(-1));
    EXPECT_LT(getRed(3, 15), 60);
    EXPECT_GT(getRed(15, 3), 200);
    EXPECT_TRUE(draw(2));
    EXPECT_GT(getRed(3, 15), 200);
    EXPECT_LT(getRed(15, 3), 60);
    // Direction 2 moves the center of the gradient to the middle of the bitmap for this drawing
    // alone. The shape keeps its own rectangle, as the last query shows.
    SetGradient(0, GradientFillValue::RECT, 0);
    EXPECT_TRUE(draw(2));
    EXPECT_LT(getRed(10, 10), 60);
    EXPECT_GT(getRed(2, 10), 200);
    EXPECT_EQ(getGradientDirection(session, shapes[0]->GetShapeId(), false), std::nullopt);
}

TEST_F(ShapeQueriesTest, DescribeTheWatermarkOfThePage) {
    EXPECT_FALSE(getWaterMarkInfo(session));
    document.Select(0, 0);
    ASSERT_TRUE(document.Run(ActionId::INSERT_TEXT_WATER_MARK, std::string("DRAFT"),
                             std::string("Carlito"), 40, 0x102030, true, false));
    const std::optional<WaterMarkInfo> info = getWaterMarkInfo(session);
    ASSERT_TRUE(info);
    EXPECT_EQ(info->text, u"DRAFT");
    EXPECT_EQ(info->fontName, u"Carlito");
    EXPECT_EQ(info->fontSize, 40);
    // The three bytes of the color come back in reverse order, followed by FF: 0x102030 becomes
    // 0x302010FF.
    EXPECT_EQ(info->fontColor, 0x302010FFu);
    EXPECT_TRUE(info->isTransient && !info->isRotate && !info->isPicture);
}

TEST(SelectedOleDataTest, WriteTheObjectBesideThePath) {
    test_support::EditedDocument document;
    const test_support::TemporaryFolder folder;
    document.builder.BeginParagraph();
    qro_write::Field& field = document.builder.BeginField();
    document.builder.AddText(u" EMBED ");
    document.builder.SeparateField();
    Shape& shape = document.builder.AddShape(1000, 1000);
    document.builder.EndField();
    document.builder.EndParagraph();
    shape.SetOleObject(true);
    // The shape id ties the data to the shape inside the field. The loop below changes the data
    // through this pointer, so it relies on the field holding this very object.
    auto* data = new OleData;
    data->SetShapeId(shape.GetShapeId());
    data->SetKind(OLE_PROG_ID::EXCEL_SHEET_12);
    data->SetData({'s', 'h', 'e', 'e', 't'});
    field.SetData(qro_write::Field::EMBED, data);
    document.Open();

    // The range lies in the field, but no shape is selected, so nothing is written.
    document.Select(0, 5);
    EXPECT_FALSE(writeSelectedOleData(document.session, folder.GetPath("object")));
    selectShapes(
        document.session,
        {document.session.GetDocument()->GetMainStory()->FindShapeNode(shape.GetShapeId())});
    // The path is given without an extension. The function derives one from the kind of object,
    // appends it to the path and returns it without the dot.
    EXPECT_EQ(writeSelectedOleData(document.session, folder.GetPath("object")), u"xlsx");
    EXPECT_EQ(folder.Read("object.xlsx"), "sheet");
    EXPECT_FALSE(writeSelectedOleData(document.session, folder.GetPath("missing/object")));

    // Names in documents don't lead to other folders.
    for (const std::string name : {"x./../../stolen.a", "x.\n", "x."}) {
        // The first of the 14 zeros ends the name. The last five bytes are a little-endian length
        // of 1 and the single byte of content. The zeros are built as strings because a literal
        // would end at the first one.
        const std::string packed = std::string(6, '\0') + name + std::string(14, '\0') + '\x01' +
                                   std::string(3, '\0') + "!";
        const std::string file =
            test_support::TestCompoundFile::Make({{"\x01Ole10Native", packed}});
        data->SetKind(OLE_PROG_ID::PACKAGE);
        data->SetData({file.begin(), file.end()});
        const auto extension = writeSelectedOleData(document.session, folder.GetPath("packed"));
        // Refusing the name is fine, and so is the plain "a" behind its last dot. Were the text
        // behind the first dot appended instead, "packed./../../stolen.a" would end up beside the
        // folder, which is where the check after the loop looks.
        EXPECT_TRUE(!extension || extension == u"a") << name;
    }
    EXPECT_FALSE(std::filesystem::exists(folder.GetPath() + "/../stolen.a"));
}

}  // namespace
