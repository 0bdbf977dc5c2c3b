/*
 * Draws pages and single shapes into memory and checks the colours at chosen places or the extent
 * of all that was drawn. The fixture puts one shape at a known place on a white page. The tests
 * register formats with the document's FormatManager, give the shape their indexes, lay the
 * document out and draw it. Layouts are kept by the view, so several tests drop them before
 * drawing a changed shape again. The last tests go past the page: they fill the drawing cache from
 * its thread, or have BitmapBuilder turn the shape into a picture.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <functional>

#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/render/DrawingCacheManager.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/VMLPathReader.h"
#include "support/DrawnPage.h"
#include "support/SmallPage.h"
#include "write/ctrl/render/BitmapBuilder.h"
#include "write/ctrl/render/DrawingCacheRequester.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/ShapePosition.h"

namespace {

using namespace qro_write_ctrl;
using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_drawing::AutoShape;
using qro_drawing::ImageFormat;
using qro_drawing::ShapeValue;

// Alpha is in the highest byte, followed by red, green and blue.
constexpr unsigned int WHITE = 0xFFFFFFFF;
constexpr unsigned int RED = 0xFFFF0000;
constexpr unsigned int GREEN = 0xFF00FF00;
constexpr unsigned int BLUE = 0xFF0000FF;
constexpr unsigned int MARKED = 0;  // neither white nor the fill
// Lengths in the document are in twips, of which an inch has 1440.
constexpr float INCH = 1440;

// A picture file of eight pixels side by side: four red ones and four blue ones.
std::vector<unsigned char> MakePicture() {
    std::vector<unsigned char> file = {'B', 'M', 78, 0, 0, 0, 0, 0, 0, 0, 54, 0, 0, 0, 40,
                                       0,   0,   0,  8, 0, 0, 0, 1, 0, 0, 0,  1, 0, 24};
    // Fills the rest of the header with zeros. The pixels follow at byte 54.
    file.resize(54);
    // The format stores blue first, so 0, 0, 255 is a red pixel. Eight pixels of three bytes make
    // 24, a multiple of four, so the row needs no padding.
    for (int x = 0; x < 8; ++x)
        file.insert(file.end(), {static_cast<unsigned char>(x < 4 ? 0 : 255), 0,
                                 static_cast<unsigned char>(x < 4 ? 255 : 0)});
    return file;
}

// A shape of two by one inches, one inch from the corner of the page.
class ShapeDrawingTest : public testing::Test {
protected:
    // Offsets count from the page and not from the margins or the paragraph, which lets GetColor
    // work out places without asking the layout. The white background is what untouched places
    // show.
    ShapeDrawingTest() {
        qro_write::ShapePosition position;
        position.SetWrapType(qro_write::ShapePositionValue::IN_FRONT_OF_TEXT);
        position.SetHorizontalRelativeFrom(qro_write::AnchorValue::PAGE);
        position.SetVerticalRelativeFrom(qro_write::AnchorValue::PAGE);
        position.SetXOffset(INCH);
        position.SetYOffset(INCH);
        layout_.session.GetDocumentView()->SetDocumentViewBgColor(WHITE);
        layout_.builder.BeginParagraph();
        shape_ = &layout_.builder.AddShape(2 * INCH, INCH, &position);
        layout_.builder.EndParagraph();
    }

    // The shape stores just the index of a format. A new fill is therefore registered first, and
    // earlier ones stay as they are.
    void SetFill(const FillFormat& fill) {
        shape_->SetFillFormatIndex(formats_.GetFillFormats().Register(fill));
    }
    static FillFormat MakeSolid(ColorValue::Rgb color) {
        FillFormat fill;
        fill.SetFillType(FillFormat::SOLID);
        fill.SetColor(color);
        return fill;
    }
    // Returns the index of an image format, which holds the crop and points to the image by an
    // index of its own. The crop is in parts of the picture, from the top to the left, the bottom
    // and the right.
    int AddPicture(std::vector<unsigned char> file, const qro_graphics::Insets& crop = {}) {
        // The buffer is handed on to the Image and isn't freed here.
        auto* data = new char[file.size()];
        std::memcpy(data, file.data(), file.size());
        int index = -1;
        auto* image =
            new qro_drawing::Image(data, file.size(), qro_graphics::ImageFormat::NONE, nullptr);
        // If this returns true, the image wasn't taken over and has to be deleted here. The index
        // is used in both cases.
        if (container_.GetImageManager().AddImage(image, index))
            delete image;
        ImageFormat format;
        format.SetImageIndex(index);
        format.SetCrop(crop);
        return formats_.GetImageFormats().Register(format);
    }

    // The size is held by the shape and by its bounds in the document. Both are set, so that they
    // don't contradict each other.
    void Resize(float width, float height) {
        shape_->SetSize(width, height);
        static_cast<qro_write::WriteShapeBounds*>(shape_->GetClientBounds())
            ->SetBounds({0, 0, width, height});
    }

    // The colour at a place of the shape's frame, as a part of its sides.
    unsigned int GetColor(const test_support::TestPage& page, float x, float y) const {
        // The frame begins one inch from the corner and is two inches wide, so x = 0.5 is 2 inches
        // from the left and y = 0.5 is 1.5 inches from the top. Values below 0 or above 1 lie
        // beside the shape.
        const float pixels = qro_base::Environment::GetInstance()->GetScreenResolution();
        return page.GetColor(static_cast<int>((1 + 2 * x) * pixels),
                             static_cast<int>((1 + y) * pixels));
    }

    test_support::TestLayout layout_;
    // These two refer into layout_ and have to be declared after it, as members are initialized in
    // the order of their declaration.
    qro_write::DrawingGroupContainer& container_ =
        layout_.session.GetDocument()->GetDrawingGroupContainer();
    qro_drawing::FormatManager& formats_ = container_.GetFormatManager();
    AutoShape* shape_ = nullptr;
};

// The cases are steps of one long story: each changes the shape that the one before has left, so
// they can't be reordered or run alone.
TEST_F(ShapeDrawingTest, ShapesShowTheirFormatsOnThePage) {
    const auto turn = [&](float rotation, bool flip) {
        shape_->SetRotation(rotation);
        shape_->SetFlipHorizontal(flip);
    };
    const auto addGradient = [&](int angle, bool turnsWithShape) {
        FillFormat fill;
        fill.SetFillType(FillFormat::GRADIENT);
        qro_common::GradientFill gradient;
        // The stops aren't listed by position. The colour runs from red at 0 to blue at 0.5 and
        // stays blue from there, so pure blue is found only in the second half.
        gradient.SetGradientStops(std::vector<qro_common::GradientStop>{
            {ColorValue::Rgb(0, 0, 255), 0.5f},  // a hard edge
            {ColorValue::Rgb(0, 0, 255), 1},
            {ColorValue::Rgb(255, 0, 0), 0},
        });
        // Angles are stored in 60000ths of a degree, so 90 becomes 5400000.
        gradient.SetAngle(angle * 60000);
        gradient.SetRotateWithShape(turnsWithShape);
        fill.SetGradientFill(gradient);
        SetFill(fill);
    };
    // The fill reaches its picture through an image format, and the crop belongs to that format
    // and not to the fill.
    const auto fillWithPicture = [&](qro_common::ImageFill::Mode mode,
                                     const qro_graphics::Insets& crop) {
        qro_common::ImageFill picture;
        picture.SetMode(mode);
        picture.SetImageFormatIndex(AddPicture(MakePicture(), crop));
        FillFormat fill;
        fill.SetFillType(FillFormat::PICTURE);
        fill.SetImageFill(picture);
        SetFill(fill);
    };
    // A place in the frame and the colour expected there. MARKED stands for any colour but white
    // and green.
    struct Spot {
        float x;
        float y;
        unsigned int color;
    };
    const struct {
        const char* name;
        std::function<void()> prepare;
        std::vector<Spot> spots;
    } cases[] = {
        {"nothing said", [] {}, {{0.5f, 0.5f, WHITE}}},
        {"a fill",
         [&] {
             // Two places just inside opposite corners and two just outside the sides, so a frame
             // that is a little too large or too small would fail.
             SetFill(MakeSolid({0, 255, 0}));
         },
         {{0.02f, 0.04f, GREEN},
          {0.98f, 0.96f, GREEN},
          {-0.02f, 0.5f, WHITE},
          {1.02f, 0.5f, WHITE}}},
        {"a line over it",
         [&] {
             qro_common::LineFormat line;
             // A fifth of an inch, half of it on each side of the edge. It reaches 0.1 inch out,
             // so y = -0.07 is on the line and y = -0.15 beyond it.
             line.SetWidth(INCH / 5);
             line.GetFillFormat() = MakeSolid({255, 0, 0});
             shape_->SetLineFormatIndex(formats_.GetLineFormats().Register(line));
         },
         {{0.5f, 0.5f, GREEN},
          {0.5f, -0.07f, RED},
          {0.5f, 0.07f, RED},
          {-0.03f, 0.5f, RED},
          {0.5f, -0.15f, WHITE}}},
        {"a quarter turn",
         [&] {
             // An index of -1 takes the line away. Turned about its middle, the shape is one inch
             // wide and two high: it covers y from -0.5 to 1.5, while x = 0.1 is now beside it.
             shape_->SetLineFormatIndex(-1);
             turn(90, false);
         },
         {{0.5f, -0.4f, GREEN}, {0.5f, 1.4f, GREEN}, {0.1f, 0.5f, WHITE}}},
        {"a picture, cut on both sides",
         [&] {
             turn(0, false);
             // A quarter off each side leaves the four middle pixels, two red and two blue,
             // stretched over the frame.
             shape_->SetImageFormatIndex(AddPicture(MakePicture(), {0, 0.25f, 0, 0.25f}));
         },
         {{0.1f, 0.5f, RED}, {0.9f, 0.5f, BLUE}}},
        {"the same in the mirror", [&] { turn(0, true); }, {{0.1f, 0.5f, BLUE}, {0.9f, 0.5f, RED}}},
        {"all of the picture cut away",
         [&] {
             // Two halves leave nothing of the picture, so the green fill beneath shows instead.
             shape_->SetImageFormatIndex(AddPicture(MakePicture(), {0, 0.5f, 0, 0.5f}));
         },
         {{0.1f, 0.5f, GREEN}, {0.5f, 0.5f, GREEN}}},
        {"a file that is no picture",
         [&] {
             turn(0, false);
             // A file that can't be read leaves a mark on the upper edge and the fill in the
             // middle. The next case, with a format that names no image, has a mark in the middle
             // as well.
             shape_->SetImageFormatIndex(AddPicture({'B', 'M', 1, 2, 3}));
         },
         {{0.5f, 0, MARKED}, {0.5f, 0.5f, GREEN}}},
        {"no picture",
         [&] { shape_->SetImageFormatIndex(formats_.GetImageFormats().Register({})); },
         {{0.5f, 0, MARKED}, {0.5f, 0.5f, MARKED}, {0.5f, 0.25f, GREEN}}},
        {"a gradient downwards",
         [&] {
             // The picture would hide the fill, so it is removed first. At 90 degrees the gradient
             // runs downwards and ends in blue at the bottom. The two cases after this one turn
             // the shape by 180 degrees, which brings the blue to the top only if the gradient
             // turns along.
             shape_->SetImageFormatIndex(-1);
             addGradient(90, true);
         },
         {{0.5f, 0.9f, BLUE}, {0.05f, 0.9f, BLUE}}},
        {"that turns with the shape", [&] { turn(180, false); }, {{0.5f, 0.1f, BLUE}}},
        {"or doesn't", [&] { addGradient(90, false); }, {{0.5f, 0.9f, BLUE}}},
        {"an outline within an outline",
         [&] {
             SetFill(MakeSolid({0, 255, 0}));
             shape_->SetShapeType(ShapeValue::CUSTOM);
             shape_->InitGeometryProperties(true, false);
             // Both squares run in the same direction. The inner one is a hole only if places
             // enclosed twice count as outside, which the white middle shows.
             for (auto& path : qro_drawing::VMLPathReader::ParsePath(
                      u"m0,0l100,0,100,100,0,100xm25,25l75,25,75,75,25,75xe")) {
                 // Maps 0 to 100 onto the frame, so the hole reaches from 0.25 to 0.75. The
                 // geometry then takes over the released path.
                 path->SetCoordinateSpace(new qro_drawing::CoordinateSpace(0, 0, 100, 100));
                 shape_->GetGeometry()->SetShapePath(path.release());
             }
         },
         {{0.1f, 0.5f, GREEN}, {0.5f, 0.5f, WHITE}}},
        {"a stretched picture as fill",
         [&] {
             turn(0, false);
             // Back to a plain rectangle without the custom path, or the hole would stay in the
             // cases that follow.
             shape_->SetShapeType(ShapeValue::RECT);
             shape_->InitGeometryProperties(true, false);
             fillWithPicture(qro_common::ImageFill::STRETCH, {});
         },
         {{0.05f, 0.5f, RED}, {0.95f, 0.5f, BLUE}, {0.05f, 0.05f, RED}}},
        {"cut on the left",
         [&] {
             // Only the four blue pixels are left, and they are stretched over the whole frame.
             fillWithPicture(qro_common::ImageFill::STRETCH, {0, 0.5f, 0, 0});
         },
         {{0.05f, 0.5f, BLUE}, {0.95f, 0.5f, BLUE}}},
        {"with a margin on the left",
         [&] {
             // A negative crop adds room. At -1 it is as wide as the picture itself, so the left
             // half of the frame stays empty and the picture is squeezed into the right half, red
             // from 0.5 and blue towards 1.
             fillWithPicture(qro_common::ImageFill::STRETCH, {0, -1, 0, 0});
         },
         {{0.05f, 0.5f, WHITE}, {0.45f, 0.5f, WHITE}, {0.55f, 0.5f, RED}, {0.95f, 0.5f, BLUE}}},
        {"all of it cut away",
         [&] {
             // With nothing left of the picture there is no fill at all, and the page shows
             // through.
             fillWithPicture(qro_common::ImageFill::STRETCH, {0, 0.5f, 0, 0.5f});
         },
         {{0.05f, 0.5f, WHITE}, {0.95f, 0.5f, WHITE}}},
        {"repeated without its right half",
         [&] {
             // The tile consists of the four red pixels alone, so no blue may appear wherever the
             // tiles meet.
             fillWithPicture(qro_common::ImageFill::TILE, {0, 0, 0, 0.5f});
         },
         {{0.05f, 0.5f, RED}, {0.33f, 0.5f, RED}, {0.52f, 0.5f, RED}, {0.95f, 0.5f, RED}}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        test.prepare();
        // Shape and page layouts still carry the formats of the last case. Both are dropped, so
        // that Layout builds them anew.
        layout_.session.GetDocumentView()->GetShapeLayouts().RemoveAll();
        layout_.session.GetDocumentView()->SetPageFlowLayout(nullptr);
        layout_.Layout();
        const test_support::TestPage page = test_support::DrawPage(layout_, 0);
        for (const Spot& spot : test.spots) {
            const unsigned int color = GetColor(page, spot.x, spot.y);
            // Any colour other than white or green counts as MARKED, but only where the case
            // expects a mark. Elsewhere the exact colour is compared.
            const unsigned int shown = color == WHITE || color == GREEN ? color : MARKED;
            EXPECT_EQ(spot.color == MARKED ? shown : color, spot.color) << spot.x << ", " << spot.y;
        }
    }
}

TEST_F(ShapeDrawingTest, TextStandsInItsShape) {
    layout_.builder.AddTextBox(*shape_, u"MMM MMM");
    // Lays the document out afresh and returns the extent of all that was drawn, in inches. The
    // shape has neither fill nor line here, so that is its text.
    const auto getInk = [&] {
        layout_.session.GetDocumentView()->GetShapeLayouts().RemoveAll();
        layout_.session.GetDocumentView()->SetPageFlowLayout(nullptr);
        layout_.Layout();
        const float pixels = qro_base::Environment::GetInstance()->GetScreenResolution();
        const qro_graphics::Rect ink = test_support::DrawPage(layout_, 0).GetInk();
        return qro_graphics::Rect(ink.x / pixels, ink.y / pixels, ink.width / pixels,
                                  ink.height / pixels);
    };
    const qro_graphics::Rect level = getInk();
    EXPECT_NEAR(level.x, 1, 0.05f);
    EXPECT_NEAR(level.y, 1, 0.1f);
    EXPECT_GT(level.width, 3 * level.height);

    // About its middle at 2 by 1.5 inches, the frame now reaches from 1.5 to 2.5 across and from
    // 0.5 to 2.5 down, which is where the limits below come from.
    shape_->SetRotation(90);
    // A copy of the text format as the text box got it. Each call of setText starts from it again,
    // so the two options don't add up from call to call.
    const auto own = *formats_.GetTextFormats().Get(shape_->GetTextFormatIndex());
    const auto setText = [&](bool upright, bool fits) {
        auto format = own;
        format.SetUpright(upright);
        format.SetFitShapeToText(fits);
        shape_->SetTextFormatIndex(formats_.GetTextFormats().Register(format));
    };
    setText(false, false);
    const qro_graphics::Rect turned = getInk();
    // The line of text runs downwards now, so what was its height is its width.
    EXPECT_NEAR(turned.width, level.height, 0.03f);
    EXPECT_NEAR(turned.x + turned.width, 2.5f, 0.1f) << "the upper side is on the right now";
    EXPECT_NEAR(turned.y, 0.5f, 0.05f);
    layout_.session.GetSelection().SetFocusedTextBox(shape_->GetShapeId());
    EXPECT_EQ(getInk(), turned) << "only the screen shows the text upright while it is edited";
    layout_.session.GetSelection().SetFocusedTextBox(-1);

    setText(true, false);
    const qro_graphics::Rect upright = getInk();
    // Upright text begins at the upper left corner of the turned frame, at 1.5 by 0.5 inches.
    EXPECT_NEAR(upright.x, 1.5f, 0.05f);
    EXPECT_NEAR(upright.y, 0.5f, 0.1f);
    EXPECT_GT(upright.width, upright.height);

    // A shape that fits itself to its text grows downwards.
    shape_->SetRotation(0);
    // A tenth of an inch is too low for the text, so the shape has to grow to hold it.
    Resize(INCH / 2, INCH / 10);
    setText(false, true);
    EXPECT_GT(getInk().height, 0.25f);
    // Looked up after getInk, which has dropped the former layouts. The greater height is read
    // from the layout, while the model was given a tenth of an inch.
    const auto* grown = static_cast<const qro_drawing_ctrl::ShapeLayout*>(
        layout_.session.GetDocumentView()->GetShapeLayouts().Find(shape_));
    EXPECT_GT(grown->GetHeight(), INCH / 4);
}

// Half of the line stands outside of the text, which ends at the edge of the cell.
TEST_F(ShapeDrawingTest, PicturesInCellsKeepTheirLines) {
    constexpr float ZOOM = 4;
    test_support::DocumentBuilder& builder = layout_.builder;
    builder.BeginTable();
    builder.BeginRow();
    builder.BeginCell();
    builder.BeginParagraph();
    AutoShape& picture = builder.AddShape(INCH, INCH);
    builder.EndParagraph();
    builder.EndCell();
    builder.EndRow();
    builder.EndTable();
    qro_common::LineFormat line;
    // With 40 twips, 20 of them, or 1/72 of an inch, stand outside the picture. The zoom makes
    // that part large enough to be seen in whole pixels.
    line.SetWidth(INCH / 36);
    line.GetFillFormat() = MakeSolid({255, 0, 0});
    picture.SetLineFormatIndex(formats_.GetLineFormats().Register(line));

    const auto getInk = [&](ShapeValue::ShapeType type) {
        picture.SetShapeType(type);
        layout_.Layout();
        return test_support::DrawPage(layout_, 0, ZOOM).GetInk();
    };
    const qro_graphics::Rect plain = getInk(ShapeValue::RECT);
    // The picture is one inch high, so anything above that comes from the outer half of the line.
    EXPECT_GT(plain.height, ZOOM * qro_base::Environment::GetInstance()->GetScreenResolution());
    EXPECT_EQ(getInk(ShapeValue::PICTURE_FRAME), plain);
}

// Whole ones would cover the text of the lines before.
TEST_F(ShapeDrawingTest, LinesOfExactHeightCutShapes) {
    test_support::DocumentBuilder& builder = layout_.builder;
    // An empty line an inch high gives the shape room to reach upwards. If it weren't cut, its ink
    // would be about four times as high as its own line.
    builder.AddParagraph(u"", builder.Add(test_support::MakeExactLines(INCH)));
    builder.BeginParagraph(builder.Add(test_support::MakeExactLines(INCH / 4)));
    AutoShape& shape = builder.AddShape(INCH, INCH);
    builder.EndParagraph();
    shape.SetFillFormatIndex(formats_.GetFillFormats().Register(MakeSolid({255, 0, 0})));
    const int lineHeight = qro_base::Environment::GetInstance()->GetScreenResolution() / 4;
    for (const ShapeValue::ShapeType type : {ShapeValue::RECT, ShapeValue::PICTURE_FRAME}) {
        shape.SetShapeType(type);
        layout_.Layout();
        const qro_graphics::Rect ink = test_support::DrawPage(layout_, 0).GetInk();
        EXPECT_GT(ink.height, lineHeight / 2);
        // One pixel more is allowed for rounding at the edges. The check before it makes sure that
        // the shape hasn't vanished altogether.
        EXPECT_LE(ink.height, lineHeight + 1);
    }
}

TEST_F(ShapeDrawingTest, ViewsShowPicturesOnceTheyAreReady) {
    using Manager = qro_drawing_ctrl::DrawingCacheManager;
    // There is no fill behind the picture, so the page stays white until the picture is ready.
    shape_->SetImageFormatIndex(AddPicture(MakePicture()));
    layout_.Layout();
    // Draws as a view does, with what is in the cache at that moment. ShowPage sets up the
    // context, so the mode is changed after it and the size of the page is read from the result.
    const auto draw = [&] {
        WriteRenderContext context;
        test_support::ShowPage(layout_, 0, 1, context);
        context.renderMode = 0;
        test_support::TestPage page(static_cast<unsigned int>(context.viewWidth),
                                    static_cast<unsigned int>(context.viewHeight));
        test_support::DrawPage(layout_, context, page.GetCanvas());
        return GetColor(page, 0.1f, 0.5f);
    };
    EXPECT_EQ(draw(), WHITE);
    DrawingCacheRequester& requester = layout_.session.GetDrawingCacheRequester();
    requester.PushShapeLayout(layout_.session.GetDocumentView()->GetShapeLayouts(), shape_);
    requester.CreateDrawingCacheThread();
    // The cache is filled on another thread. The status and the second drawing are only certain
    // once that thread is done.
    layout_.session.WaitForWorkers(WriteDocumentSession::DRAWING_CACHE);
    const Manager& cache = layout_.session.GetDocumentView()->GetDrawingCacheManager();
    EXPECT_EQ(cache.GetStatus(shape_->GetShapeId(), Manager::IMAGE), Manager::VALID);
    EXPECT_EQ(cache.GetStatus(shape_->GetShapeId(), Manager::REFLECTION), Manager::VALID)
        << "what the shape doesn't have isn't asked for again";
    EXPECT_EQ(draw(), RED);
}

TEST_F(ShapeDrawingTest, ASingleShapeBecomesAPicture) {
    SetFill(MakeSolid({255, 0, 0}));
    const float pixels = qro_base::Environment::GetInstance()->GetScreenResolution();
    BitmapBuilder builder;
    const auto create = [&](bool limit) {
        // The caller owns the bitmap.
        return std::unique_ptr<qro_graphics::Bitmap>(
            builder.CreateBitmap(layout_.session, shape_, limit));
    };
    auto bitmap = create(true);
    ASSERT_TRUE(bitmap);
    EXPECT_EQ(bitmap->GetWidth(), static_cast<unsigned int>(2 * pixels));
    EXPECT_EQ(bitmap->GetHeight(), static_cast<unsigned int>(pixels));
    // The bytes of the bitmap run red, green, blue and alpha. Read as one little-endian number, a
    // red pixel has red in the lowest byte, unlike RED above.
    EXPECT_EQ(*static_cast<const unsigned int*>(bitmap->GetPixels()), 0xFF0000FF);

    // Nothing is cut off where the shape ends within a pixel.
    Resize(1.5f * INCH / pixels, 2.2f * INCH / pixels);
    layout_.session.GetDocumentView()->GetShapeLayouts().RemoveAll();
    bitmap = create(true);
    ASSERT_TRUE(bitmap);
    EXPECT_EQ(bitmap->GetWidth(), 2u);
    EXPECT_EQ(bitmap->GetHeight(), 3u);

    // Too large for the memory of a phone, unless it is made smaller.
    Resize(1000 * INCH, 1000 * INCH);
    layout_.session.GetDocumentView()->GetShapeLayouts().RemoveAll();
    EXPECT_FALSE(create(false));
    bitmap = create(true);
    ASSERT_TRUE(bitmap);
    // With the limit the picture is scaled down to at most 65536 pixels in all, where without it
    // none is made.
    EXPECT_LE(bitmap->GetWidth() * bitmap->GetHeight(), 65536u);
    EXPECT_FALSE(builder.CreateBitmap(layout_.session, nullptr, true));
}

TEST_F(ShapeDrawingTest, PrintedPicturesAreAsFineAsAsked) {
    SetFill(MakeSolid({255, 0, 0}));
    BitmapBuilder builder;
    const auto getWidth = [&](float resolution) {
        const std::unique_ptr<qro_graphics::Bitmap> bitmap(
            builder.CreatePrintBitmap(layout_.session, shape_, resolution));
        // A bitmap that couldn't be made counts as 0 wide and fails the checks below.
        return bitmap ? bitmap->GetWidth() : 0;
    };
    EXPECT_EQ(getWidth(300), 600u);
    // As many as there is room for.
    EXPECT_NEAR(getWidth(100000), std::sqrt(2 * 8700000), 2);
}

TEST_F(ShapeDrawingTest, EffectsReachBeyondTheFrame) {
    SetFill(MakeSolid({255, 0, 0}));
    qro_common::GlowFormat glow;
    // In EMU, 12700 to a point. Ten points are 200 twips on each side, so the extent must be wider
    // than the two inches by more than 300.
    glow.SetRadius(127000);  // ten points
    shape_->SetGlowFormatIndex(formats_.GetGlowFormats().Register(glow));
    // Passed to GetExtentBounds in place of the shape's own position. The extent is therefore
    // expected around these offsets and not one inch from the corner.
    qro_write::ShapePosition position;
    position.SetXOffset(3968);
    position.SetYOffset(5102);
    const qro_graphics::Rect bounds =
        BitmapBuilder().GetExtentBounds(layout_.session, shape_, &position, -1);
    EXPECT_GT(bounds.width, 2 * INCH + 300);
    // As far on each side.
    EXPECT_NEAR(bounds.x + bounds.width / 2, 3968 + INCH, 1);
    EXPECT_NEAR(bounds.y + bounds.height / 2, 5102 + INCH / 2, 1);
}

}  // namespace
