/*
 * Runs the editor's picture commands on a document with two pictures and a plain shape:
 * recolouring, styles, cropping, replacing and compressing. Both pictures start with one shared
 * image format and so with one image, which lets the tests see whether a change to one leaks into
 * the other. The first picture is selected unless a test selects something else. Results are read
 * back through the shape's current format index, since an edit gives the shape another format and
 * leaves the shared one alone.
 */
#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeFormats.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"

using namespace qro_write_ctrl;
using qro_drawing::ImageFormat;
using qro_drawing::PixelSize;
using qro_drawing::readPictureFile;
using qro_drawing::Shape;

namespace {

// A bitmap file whose right half is blue and whose left half is red.
std::string makePicture(int width, int height) {
    // Rows of a bitmap file are padded to a multiple of 4 bytes: a width of 10 needs 30 bytes and
    // takes 32.
    const int rowBytes = (width * 3 + 3) / 4 * 4;
    std::string file = {'B', 'M', 0, 0, 0, 0, 0, 0, 0, 0, 54, 0, 0, 0, 40, 0, 0, 0};
    // Width and height take four bytes each, the lowest first.
    for (const int value : {width, height})
        for (int shift = 0; shift < 32; shift += 8)
            file += static_cast<char>(value >> shift);
    // One plane and 24 bits per pixel. The resize fills the rest of the 54 header bytes with
    // zeros.
    file += {1, 0, 24};
    file.resize(54);
    for (int row = 0; row < height; ++row) {
        // The bytes of a pixel are blue, green and red in this order, so 0, 0, FF is red.
        for (int x = 0; x < width; ++x)
            file += x < width / 2 ? std::string{0, 0, '\xFF'} : std::string{'\xFF', 0, 0};
        file.resize(54 + static_cast<size_t>(rowBytes) * (static_cast<size_t>(row) + 1));
    }
    return file;
}

class PictureActionsTest : public testing::Test {
protected:
    // Two copies of one picture, a large and a small one.
    PictureActionsTest() {
        const std::string path = folder.Write("picture.bmp", makePicture(600, 400));
        ImageFormat format;
        format.SetImageIndex(GetDrawings().GetImageManager().AddImage(readPictureFile(path)));
        const int index = GetDrawings().GetFormatManager().GetImageFormats().Register(format);
        document.builder.BeginParagraph();
        // 3000 by 2000 and 900 by 600, both in the proportions of the 600 by 400 pixels.
        for (const float width : {3000.0f, 900.0f}) {
            auto& shape = document.builder.AddShape(width, width * 2 / 3);
            shape.SetShapeType(qro_drawing::ShapeValue::PICTURE_FRAME);
            shape.SetImageFormatIndex(index);
            pictures.push_back(&shape);
        }
        plain = &document.builder.AddShape(500, 500);
        document.builder.EndParagraph();
        document.Open();
        Select({pictures[0]});
    }

    // Shapes are selected through their anchors in the main story, which are found by shape id.
    void Select(const std::vector<Shape*>& shapes) {
        std::vector<qro_write::ShapeNode*> anchors;
        for (const Shape* shape : shapes)
            anchors.push_back(
                document.session.GetDocument()->GetMainStory()->FindShapeNode(shape->GetShapeId()));
        selectShapes(document.session, anchors);
    }
    qro_write::DrawingGroupContainer& GetDrawings() {
        return document.session.GetDocument()->GetDrawingGroupContainer();
    }
    // Looks the format up anew by the shape's present index, as an edit may have given it another
    // one.
    ImageFormat GetFormat(int index) {
        return *GetDrawings().GetFormatManager().GetImageFormats().Get(
            pictures[index]->GetImageFormatIndex());
    }
    // The size of the stored image in pixels, not that of the shape on the page.
    PixelSize GetSize(int index) {
        return *getPictureSize(
            *GetDrawings().GetImageManager().GetImage(GetFormat(index).GetImageIndex()));
    }

    test_support::TemporaryFolder folder;
    test_support::EditedDocument document;
    std::vector<Shape*> pictures;
    Shape* plain;
};

TEST_F(PictureActionsTest, RecolorPictures) {
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_IMAGE_EFFECTS_GRAYSCALE));
    // The effect is already set, so there is nothing to do and the command returns false.
    EXPECT_FALSE(document.Run(ActionId::CHANGE_IMAGE_EFFECTS_GRAYSCALE));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_IMAGE_EFFECTS_LUMINANCE, 0.2f, 0.1f));
    // Brightness joins the grayscale effect and doesn't replace it.
    EXPECT_EQ(GetFormat(0).GetEffectKind(), ImageFormat::GRAYSCALE);
    EXPECT_EQ(GetFormat(0).GetBrightness(), 0.2f);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_IMAGE_EFFECTS_BI_LEVEL, 0.4f));
    EXPECT_TRUE(document.interface.ChangeImageEffectsSepia(0, document.session.GetDocumentId()));
    EXPECT_EQ(GetFormat(0).GetDuotoneColors().size(), 2u);
    EXPECT_TRUE(document.RunReversibly(ActionId::CLEAR_IMAGE_EFFECTS));
    EXPECT_FALSE(document.Run(ActionId::CLEAR_IMAGE_EFFECTS));
    EXPECT_EQ(GetFormat(0).GetEffectKind(), ImageFormat::NONE);
    // The second picture started with the same format, so it would show an effect that was written
    // into the shared one.
    EXPECT_FALSE(GetFormat(1).HasEffectKind());

    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_IMAGE_STYLE, 21));
    EXPECT_TRUE(pictures[0]->HasSoftEdgeFormatIndex() && pictures[0]->HasReflectionFormatIndex());
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_IMAGE_STYLE, 6));
    // A style replaces the one before it: the soft edge of style 21 is gone.
    EXPECT_TRUE(pictures[0]->HasLineFormatIndex() && !pictures[0]->HasSoftEdgeFormatIndex());
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_IMAGE_STYLE, 0));
    EXPECT_FALSE(document.Run(ActionId::CHANGE_IMAGE_STYLE, 23));
}

// A shape that isn't a picture would be saved as one, without its text.
TEST_F(PictureActionsTest, LeaveOtherShapesAlone) {
    Select({plain});
    EXPECT_FALSE(document.Run(ActionId::CHANGE_IMAGE_EFFECTS_GRAYSCALE));
    EXPECT_FALSE(
        document.Run(ActionId::CHANGE_IMAGE_SOURCE_RECTANGLE, 0.1f, 0.1f, 0.1f, 0.1f, false));
    EXPECT_EQ(plain->GetImageFormatIndex(), -1);
}

TEST_F(PictureActionsTest, CropPictures) {
    const auto crop = [&](float side, bool dragging) {
        return document.Run(ActionId::CHANGE_IMAGE_SOURCE_RECTANGLE, side, 0.0f, 0.0f, 0.0f,
                            dragging);
    };
    EXPECT_TRUE(crop(0.25f, false));
    EXPECT_EQ(GetFormat(0).GetCrop().top, 0.25f);
    // While dragging, the crop is applied although the command returns false.
    EXPECT_FALSE(crop(0.5f, true));
    EXPECT_EQ(GetFormat(0).GetCrop().top, 0.5f);
    // One undo goes from 0.5 past 0.25 back to 0, so both crops make up a single step and nothing
    // is left to undo.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(GetFormat(0).GetCrop().top, 0);
    EXPECT_FALSE(document.session.GetUndoManager().CanUndo());
}

TEST_F(PictureActionsTest, ReplacePictures) {
    const std::string other = folder.Write("other.bmp", makePicture(10, 5));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PICTURE, other));
    EXPECT_EQ(GetSize(0).width, 10);
    Select({plain});
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_IMAGE,
                                       folder.Write("large.bmp", makePicture(1024, 1024))));
    const auto& fill =
        *GetDrawings().GetFormatManager().GetFillFormats().Get(plain->GetFillFormatIndex());
    // A fill image of 1024 by 1024 pixels is stored with a width of 512.
    EXPECT_EQ(getPictureSize(*GetDrawings().GetImageManager().GetImage(fill.GetImageId()))->width,
              512);

    // No file, a folder, and a file whose content isn't a picture.
    for (const std::string& path : {folder.GetPath("missing.png"), folder.GetPath(),
                                    folder.Write("text.png", "no picture")}) {
        EXPECT_FALSE(document.Run(ActionId::CHANGE_PICTURE, path));
        EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_FILL_IMAGE, path));
    }

    // A saved chart has no room for a picture.
    plain->AsAutoShape()->SetShapeType(qro_drawing::ShapeValue::HOST_CONTROL);
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_PICTURE, other));
}

TEST_F(PictureActionsTest, CompressPicturesToTheSizeThatIsShown) {
    const int resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // At a resolution of 96, for example, a width of 3000 is shown with 200 pixels.
    const int shown = 3000 * resolution / 1440;
    // If the picture were shown with 600 pixels or more, there would be nothing to shrink and the
    // test would prove nothing.
    ASSERT_LT(shown, 600);
    // Neither cutting nor scaling is asked for.
    EXPECT_FALSE(document.Run(ActionId::COMPRESS_PICTURE, false, false, true));
    Select({plain});
    // Limited to the selection, which holds no picture.
    EXPECT_FALSE(document.Run(ActionId::COMPRESS_PICTURE, false, true, false));

    // They share their pixels, which have to do for the larger one.
    const std::string before = document.Describe();
    // With the last argument true, pictures are compressed without being selected. At a resolution
    // of 96 the small one would need 60 pixels and the large one 200, so the image they share gets
    // 200.
    EXPECT_TRUE(document.Run(ActionId::COMPRESS_PICTURE, false, true, true));
    EXPECT_NEAR(GetSize(0).width, shown, 1);
    EXPECT_EQ(pictures[0]->GetImageFormatIndex(), pictures[1]->GetImageFormatIndex());
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(GetSize(0).width, 600);

    // Pictures that were compressed while the page was small would be blurred ever after.
    document.session.GetDocumentView()->SetZoom(0.25f);
    EXPECT_TRUE(document.Run(ActionId::COMPRESS_PICTURE, false, true, true));
    // The zoom must not count: at a quarter, 200 pixels would become 50.
    EXPECT_NEAR(GetSize(0).width, shown, 1);
}

TEST_F(PictureActionsTest, CutsPicturesOutInTheirOwnPixels) {
    // The same picture as a JPEG, so that the test can tell whether cutting keeps the kind of the
    // image.
    const auto photo =
        qro_drawing::encodePicture(*decodePicture(*readPictureFile(folder.GetPath("picture.bmp"))),
                                   qro_graphics::ImageFormat::JPEG);
    ASSERT_TRUE(photo);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_PICTURE,
                             folder.Write("photo.jpg", {photo->GetData(), photo->GetSize()})));
    // Above the picture, its frame has a margin of half its height.
    EXPECT_TRUE(
        document.Run(ActionId::CHANGE_IMAGE_SOURCE_RECTANGLE, -0.5f, 0.5f, 0.5f, 0.2501f, false));
    const int uncropped = pictures[1]->GetImageFormatIndex();
    EXPECT_TRUE(document.RunReversibly(ActionId::COMPRESS_PICTURE, true, false, true));
    // The second picture has no crop, so cutting leaves it alone.
    EXPECT_EQ(pictures[1]->GetImageFormatIndex(), uncropped);
    // Half is cropped from the left and 0.2501 from the right, which leaves 149.94 of 600 pixels,
    // rounded to 150. Half of the 400 rows go at the bottom, and the negative top adds none.
    EXPECT_EQ(GetSize(0).width, 150);
    EXPECT_EQ(GetSize(0).height, 200);
    // Crops are fractions of the image's size. The margin of 200 pixels was half of the old height
    // of 400 and is once the new height of 200, hence -1.
    EXPECT_EQ(GetFormat(0).GetCrop(), qro_graphics::Insets(-1, 0, 0, 0));
    const qro_drawing::Image& cut =
        *GetDrawings().GetImageManager().GetImage(GetFormat(0).GetImageIndex());
    EXPECT_EQ(cut.GetKind(), qro_graphics::ImageFormat::JPEG);
    const auto pixels = decodePicture(cut);
    // The middle of the first row, at 4 bytes per pixel. The cut begins at column 300, where the
    // blue half starts; cut from the wrong side, it would be red. Byte 0 is red and byte 2 blue,
    // with some room for the loss of JPEG.
    const auto* blue = static_cast<const unsigned char*>(pixels->GetPixels()) + 4 * 75;
    EXPECT_LT(blue[0], 10);
    EXPECT_GT(blue[2], 245);
}

}  // namespace
