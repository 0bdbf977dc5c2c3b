/*
 * Saves drawings in the binary OfficeArt format, reads them into a second document and compares
 * what arrives. The fixture plays both clients: the exporter asks it for anchors and drawn
 * pictures, and the importer hands it the shapes it reads with their anchors. A test adds shapes
 * to document_, gives them formats with Set, calls SaveAndOpen once and then looks at copy_
 * through Get, GetShape and GetPicture, by the place at which a shape was read.
 * WritesPicturesOfLines goes around SaveAndOpen and passes single pictures through the inline
 * calls.
 */
#include "drawing/filter/officeart/write/OfficeArtExporter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

#include "common/colors/ThemeManager.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/Path.h"
#include "drawing/filter/DrawnOutline.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/read/BlipStoreReader.h"
#include "drawing/filter/officeart/read/OfficeArtImporter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeFormats.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "platform/StartUp.h"
#include "support/TestOutputStream.h"
#include "text/formats/TextDirectionValue.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"

namespace {

using namespace qro_common;
using namespace qro_drawing;
using namespace qro_drawing_filter;
using qro_base::ByteReader;
using qro_base::ByteWriter;
using qro_graphics::Bitmap;
using qro_graphics::Insets;
using Record = OfficeArtRecord;
using ImageFile = qro_graphics::ImageFormat;

constexpr ColorValue::Rgb RED(255, 0, 0);
constexpr ColorValue::Rgb GREEN(0, 255, 0);
constexpr ColorValue::Rgb BLUE(0, 0, 255);

// The kind is JPEG whatever the bytes are. Tests that want a picture to be kept start it with FF
// D8 FF, as JPEG files do; the bytes "unknown" serve as a picture that does not reach the file.
std::unique_ptr<Image> MakeImage(std::string_view bytes) {
    auto data = std::make_unique<char[]>(bytes.size());
    std::ranges::copy(bytes, data.get());
    return std::make_unique<Image>(data.release(), bytes.size(), ImageFile::JPEG, nullptr);
}

// Packs 8 bits for each channel, so RED becomes 0xFF0000. Alpha is left out and has to be checked
// apart.
int ToHex(const Color& color) {
    const ColorValue::Rgb rgb = color.GetRGB(nullptr, nullptr);
    return rgb.red << 16 | rgb.green << 8 | rgb.blue;
}

// Writes shapes, and reads them again into another document.
class OfficeArtExporterTest : public testing::Test,
                              public IOfficeArtClientExporter,
                              public IOfficeArtClientImporter {
protected:
    static void SetUpTestSuite() { qro_ni::StartUp(); }

    // The subscript adds a default anchor for a shape that no test has prepared, so a test sets
    // only what should differ.
    OfficeArtAnchor GetAnchor(const Shape& shape) override { return written_[&shape]; }
    // Notes which shape was drawn and returns a bitmap of 7 x 7, a size by which a test can tell a
    // drawn picture from a stored one.
    std::unique_ptr<Bitmap> Draw(Shape& picture) override {
        drawn_.insert(&picture);
        return std::unique_ptr<Bitmap>(qro_graphics::BitmapFactory::instance->Create(
            7, 7, qro_graphics::BitmapType::ARGB_8888));
    }
    void HandleBackgroundColor(uint32_t color) override { pageColor_ = color; }
    // Shapes and anchors are appended together, so one index fits both lists. Top-level shapes get
    // the 1000 x 500 that Add gives to the sources; members of groups keep the bounds that were
    // read, which the group tests then check.
    void Anchor(Shape& shape, const OfficeArtAnchor& anchor) override {
        if (!shape.GetParent())
            shape.SetSize(1000, 500);
        shapes_.push_back(&shape);
        anchors_.push_back(anchor);
    }

    AutoShape& Add(ShapeValue::ShapeType type, bool vml = true) {
        auto* const shape = new AutoShape(type, vml, false);
        shape->SetSize(1000, 500);
        Add(*shape);
        return *shape;
    }
    // Puts a shape into the document under the next id and onto the list that SaveAndOpen hands to
    // the exporter. Members of groups do not come here: they get their ids by hand and are reached
    // through their group.
    void Add(Shape& shape) {
        IDrawingContainer& container = *document_.GetDrawingContainer(0);
        shape.SetShapeId(container.IncreaseLastShapeId());
        container.AddShape(&shape, nullptr);
        floating_.push_back(&shape);
    }
    // The number is an index into the pictures of document_; the copy may number the same picture
    // differently.
    AutoShape& AddPicture(int image) {
        AutoShape& frame = Add(ShapeValue::PICTURE_FRAME);
        ImageFormat format;
        format.SetImageIndex(image);
        Set(frame, format);
        return frame;
    }
    // Formats are registered with the format manager of document_, while Get looks them up in that
    // of copy_, so Set is for sources and Get for shapes that were read.
    template <typename Format>
    void Set(Shape& shape, const Format& format) {
        ShapeFormats(shape, document_.GetFormatManager()).Set(format);
    }
    // A missing shape throws in at(), but the format is dereferenced without a check. Where it may
    // be absent, ask the shape first, for example with HasImageFormatIndex.
    template <typename Format>
    const Format& Get(size_t index) {
        return *ShapeFormats(*shapes_.at(index), copy_.GetFormatManager()).Get<Format>();
    }
    AutoShape& GetShape(size_t index) { return *shapes_.at(index)->AsAutoShape(); }
    // Follows the index in the shape's image format to the pictures of copy_. The format has to
    // exist; the picture may be null.
    const Image* GetPicture(size_t index) {
        return copy_.GetImageManager().GetImage(Get<ImageFormat>(index).GetImageIndex());
    }

    // The first shape that was added comes back as the first one.
    void SaveAndOpen() {
        // Only the main drawing is set here. A test that wants shapes in the headers calls
        // SetShapes itself beforehand.
        exporter_.SetShapes(OfficeArtAnchor::MAIN, floating_);
        test_support::TestOutputStream pictures("text");
        // ASSERT ends only this function, so after a failed export the test itself goes on with
        // empty lists.
        ASSERT_TRUE(exporter_.Export(drawings_, pictures));
        // Shapes and pictures travel in separate streams. The reader fetches picture bytes by
        // offset and length through this function, which refers to the local stream and is
        // therefore valid only until SaveAndOpen returns.
        BlipStoreReader blips(copy_.GetImageManager(), [&](uint64_t offset, size_t length) {
            const std::string bytes = pictures.GetBytes().substr(offset, length);
            return std::vector<uint8_t>(bytes.begin(), bytes.end());
        });
        OfficeArtImporter(copy_, blips, *this).Import(drawings_.GetBytes());
    }

    // This one is written and copy_ is filled by reading. With two containers, a value that was
    // lost on the way cannot be found in the source by accident.
    qro_write::DrawingGroupContainer document_;
    qro_write::DrawingGroupContainer copy_;
    ThemeManager themes_;
    std::vector<Shape*> floating_;
    std::map<const Shape*, OfficeArtAnchor> written_;
    // Takes references to the members above, which therefore have to stay declared before it.
    OfficeArtExporter exporter_{document_, themes_, *this};
    ByteWriter drawings_;

    std::vector<Shape*> shapes_;
    std::vector<OfficeArtAnchor> anchors_;
    std::set<const Shape*> drawn_;
    uint32_t pageColor_ = 0;
};

TEST_F(OfficeArtExporterTest, KeepsLinesFillsAndShadows) {
    AutoShape& plain = Add(ShapeValue::ELLIPSE);
    FillFormat fill;
    Color halfRed = RED;
    halfRed.SetAlpha(0.5f);
    fill.SetColor(halfRed);
    Set(plain, fill);
    LineFormat line;
    line.GetFillFormat().SetColor(GREEN);
    line.SetWidth(60);
    line.SetDashStyle(LineValue::DASH_LG_DASH);
    line.SetCompoundStyle(LineValue::COMPOUND_DBL);
    line.SetCapStyle(LineValue::CAP_SQ);
    line.SetJoinStyle(LineValue::JOIN_ROUND);
    line.SetStartArrowHead(LineValue::ARROW_HEAD_TRIANGLE);
    line.SetEndArrowHead(LineValue::ARROW_HEAD_ARROW);
    line.SetEndArrowWidth(LineValue::ARROW_WIDTH_LG);
    Set(plain, line);
    // Distances are in EMU and directions in 60000ths of a degree: 50800 is 4 points, and 45
    // degrees are 2700000.
    OuterShadowFormat shadow;
    shadow.SetColor(BLUE);
    shadow.SetDistance(50800);
    shadow.SetDirection(45 * 60000);
    shadow.SetAlignment(RectAlignmentValue::BR);
    shadow.SetXScale(1.5f);
    Set(plain, shadow);

    AutoShape& styled = Add(ShapeValue::RECT);
    // The shape gets no fill or line of its own. Its style refers to a fill in blue, which has to
    // come back as an ordinary blue fill, while the line, for which no reference is set, has to
    // come back as not drawn.
    auto* const style = new ShapeStyle;
    style->SetFillReference(1);
    style->SetFillReferenceColor(BLUE);
    styled.SetShapeStyle(style);

    AutoShape& woven = Add(ShapeValue::RECT);
    PatternFill pattern;
    pattern.SetStyle(PatternImageValue::WEAVE);
    pattern.SetForeColor(RED);
    pattern.SetBackColor(BLUE);
    FillFormat patternFill;
    patternFill.SetFillType(FillFormat::PATTERN);
    patternFill.SetPatternFill(pattern);
    Set(woven, patternFill);

    SaveAndOpen();
    ASSERT_EQ(shapes_.size(), 3u);
    EXPECT_EQ(GetShape(0).GetShapeType(), ShapeValue::ELLIPSE);
    EXPECT_EQ(ToHex(Get<FillFormat>(0).GetColor()), 0xFF0000);
    EXPECT_EQ(Get<FillFormat>(0).GetColor().GetAlpha(), 0.5f);
    const LineFormat& read = Get<LineFormat>(0);
    EXPECT_EQ(ToHex(read.GetFillFormat().GetColor()), 0x00FF00);
    EXPECT_EQ(read.GetWidth(), 60);
    EXPECT_EQ(read.GetDashStyle(), LineValue::DASH_LG_DASH);
    EXPECT_EQ(read.GetCompoundStyle(), LineValue::COMPOUND_DBL);
    EXPECT_EQ(read.GetCapStyle(), LineValue::CAP_SQ);
    EXPECT_EQ(read.GetJoinStyle(), LineValue::JOIN_ROUND);
    EXPECT_EQ(read.GetStartArrowHead(), LineValue::ARROW_HEAD_TRIANGLE);
    EXPECT_EQ(read.GetEndArrowHead(), LineValue::ARROW_HEAD_ARROW);
    EXPECT_EQ(read.GetEndArrowWidth(), LineValue::ARROW_WIDTH_LG);
    const OuterShadowFormat& cast = Get<OuterShadowFormat>(0);
    EXPECT_EQ(ToHex(cast.GetColor()), 0x0000FF);
    // One twip, 635 EMU, is accepted as a difference in the distance, while direction and scale
    // have to be exact.
    EXPECT_NEAR(static_cast<double>(cast.GetDistance()), 50800, 635);
    EXPECT_EQ(cast.GetDirection(), 45 * 60000);
    EXPECT_EQ(cast.GetAlignment(), RectAlignmentValue::BR);
    EXPECT_EQ(cast.GetXScale(), 1.5f);

    EXPECT_EQ(ToHex(Get<FillFormat>(1).GetColor()), 0x0000FF);
    EXPECT_TRUE(Get<FillFormat>(1).GetFilled());
    EXPECT_FALSE(Get<LineFormat>(1).GetFillFormat().GetFilled());

    const PatternFill& readPattern = *Get<FillFormat>(2).GetPatternFill();
    EXPECT_EQ(readPattern.GetStyle(), PatternImageValue::WEAVE);
    EXPECT_EQ(ToHex(readPattern.GetForeColor()), 0xFF0000);
    EXPECT_EQ(ToHex(readPattern.GetBackColor()), 0x0000FF);
}

TEST_F(OfficeArtExporterTest, KeepsGradients) {
    // The insets of the fill rectangle count in 100000ths, so ALL is a whole side, and four halves
    // shrink the rectangle to the centre.
    constexpr float ALL = 100000;
    const struct {
        GradientFillValue::GradientType type;
        int degrees;
        std::vector<GradientStop> stops;
        Insets rect;
    } gradients[] = {
        {GradientFillValue::LINEAR, 0, {{RED, 0}, {BLUE, 1}}, {}},
        {GradientFillValue::LINEAR, 30, {{RED, 0}, {BLUE, 1}}, {}},
        {GradientFillValue::LINEAR, 90, {{RED, 0}, {GREEN, 0.25f}, {BLUE, 1}}, {}},
        {GradientFillValue::LINEAR, 270, {{RED, 0}, {BLUE, 1}}, {}},
        {GradientFillValue::RECT, 0, {{RED, 0}, {BLUE, 1}}, {ALL / 2, ALL / 2, ALL / 2, ALL / 2}},
        {GradientFillValue::CIRCLE, 0, {{RED, 0}, {BLUE, 1}}, {ALL, 0, 0, ALL}},
    };
    for (const auto& expected : gradients) {
        GradientFill gradient;
        gradient.SetGradientType(expected.type);
        // Angles go in as 60000ths of a degree, 30 degrees as 1800000, and the same number is
        // expected back.
        gradient.SetAngle(expected.degrees * 60000);
        gradient.SetGradientStops(expected.stops);
        gradient.SetFillToRect(expected.rect);
        FillFormat fill;
        fill.SetFillType(FillFormat::GRADIENT);
        fill.SetGradientFill(gradient);
        Set(Add(ShapeValue::RECT), fill);
    }
    SaveAndOpen();
    for (size_t i = 0; i < std::size(gradients); ++i) {
        SCOPED_TRACE(i);
        const auto& expected = gradients[i];
        // ASSERT, because a fill of another type might have no gradient to dereference.
        ASSERT_EQ(Get<FillFormat>(i).GetFillType(), FillFormat::GRADIENT);
        const GradientFill& gradient = *Get<FillFormat>(i).GetGradientFill();
        ASSERT_EQ(gradient.GetGradientStops().size(), expected.stops.size());
        for (size_t k = 0; k < expected.stops.size(); ++k) {
            const GradientStop& stop = gradient.GetGradientStops()[k];
            EXPECT_EQ(ToHex(stop.GetColor()), ToHex(expected.stops[k].GetColor()));
            // Positions can be compared exactly, because 0, 0.25 and 1 have exact binary forms.
            EXPECT_EQ(stop.GetPosition(), expected.stops[k].GetPosition());
        }
        if (expected.type == GradientFillValue::LINEAR) {
            EXPECT_EQ(gradient.GetAngle(), expected.degrees * 60000);
        } else {
            // RECT and CIRCLE both come back as RECT; what tells them apart afterwards is the
            // rectangle toward which the colours run.
            EXPECT_EQ(gradient.GetGradientType(), GradientFillValue::RECT);
            EXPECT_EQ(gradient.GetFillToRect(), expected.rect);
        }
    }
}

TEST_F(OfficeArtExporterTest, KeepsPicturesAndNamesThemRightly) {
    const std::string cat = "\xFF\xD8\xFF cat";
    const std::string dog = "\xFF\xD8\xFF dog";
    ImageManager& images = document_.GetImageManager();
    // This image takes the first index in the document, but its bytes do not reach the file. The
    // pictures after it show whether their references still lead to the right bytes when the
    // numbers have shifted.
    const int missing = images.AddImage(MakeImage("unknown"));
    const int first = images.AddImage(MakeImage(cat));
    const int second = images.AddImage(MakeImage(dog));
    AddPicture(missing);
    AddPicture(first);
    AutoShape& edited = AddPicture(second);
    ImageFormat format;
    format.SetImageIndex(second);
    format.SetCrop({0, 0.25f, 0.125f, 0});
    format.SetEffectKind(ImageFormat::LUMINANCE);
    format.SetLuminanceBrightness(0.5f);
    format.SetLuminanceContrast(-0.5f);
    Set(edited, format);
    // The cast creates a temporary string that lives until the end of the statement, so its
    // address is valid for this call only.
    ShapeDescription::Set(edited, nullptr, &(const std::u16string&)u"A dog");
    // A picture with a glow is stored as the bitmap that Draw returns. That drawing already shows
    // the rotation, so the copy stands at 0 degrees, while the source must keep its 30.
    AutoShape& glowing = AddPicture(first);
    Set(glowing, GlowFormat());
    glowing.SetRotation(30);
    AutoShape& papered = Add(ShapeValue::RECT);
    ImageFormat paper;
    paper.SetImageIndex(second);
    ImageFill picture;
    picture.SetMode(ImageFill::TILE);
    // The fill refers to its picture through the index of a registered image format, so the
    // registration has to come before the fill is set.
    picture.SetImageFormatIndex(document_.GetFormatManager().GetImageFormats().Register(paper));
    FillFormat fill;
    fill.SetFillType(FillFormat::PICTURE);
    fill.SetImageFill(picture);
    Set(papered, fill);
    // On a shape with a picture fill, the shadow has to come back as a shadow and must not cause
    // the shape to be drawn.
    Set(papered, OuterShadowFormat());

    SaveAndOpen();
    // A missing picture becomes the word "none", so a comparison fails with a readable message
    // instead of reading through null.
    const auto getBytes = [](const Image* image) {
        return image ? std::string(image->GetData(), image->GetSize()) : "none";
    };
    EXPECT_FALSE(GetShape(0).HasImageFormatIndex());
    EXPECT_EQ(getBytes(GetPicture(1)), cat);
    EXPECT_EQ(getBytes(GetPicture(2)), dog);
    const ImageFormat& read = Get<ImageFormat>(2);
    EXPECT_EQ(read.GetCrop(), Insets(0, 0.25f, 0.125f, 0));
    EXPECT_EQ(read.GetLuminanceBrightness(), 0.5f);
    EXPECT_EQ(read.GetLuminanceContrast(), -0.5f);
    EXPECT_EQ(ShapeDescription::Get(GetShape(2)).text, u"A dog");

    // Stored as it is seen, and no other shape with it.
    EXPECT_EQ(drawn_, std::set<const Shape*>{&glowing});
    EXPECT_EQ(getPictureSize(*GetPicture(3))->width, 7);
    EXPECT_EQ(GetShape(3).GetRotation(), 0);
    EXPECT_EQ(glowing.GetRotation(), 30);

    const FillFormat& readFill = Get<FillFormat>(4);
    EXPECT_EQ(readFill.GetImageFill()->GetMode(), ImageFill::TILE);
    EXPECT_EQ(getBytes(copy_.GetImageManager().GetImage(readFill.GetImageId())), dog);
    EXPECT_TRUE(GetShape(4).HasOuterShadowFormatIndex());
}

// A user's adjustment stands beside the effect, but the file has one place for both.
TEST_F(OfficeArtExporterTest, KeepsHowPicturesAreAdjusted) {
    const int image = document_.GetImageManager().AddImage(MakeImage("\xFF\xD8\xFF cat"));
    // The first two fields describe the effect of the source; seen is the brightness expected
    // after reading, when effect and adjustment are one.
    struct Case {
        ImageFormat::EffectKind effect;
        float effectBrightness;
        float seen;
    };
    // The user's 0.25 is added to what the effect has: 0.25 + 0.25 = 0.5 for the second case, 0 +
    // 0.25 for the others.
    constexpr Case CASES[] = {{ImageFormat::NONE, 0, 0.25f},
                              {ImageFormat::LUMINANCE, 0.25f, 0.5f},
                              {ImageFormat::GRAYSCALE, 0, 0.25f},
                              {ImageFormat::BI_LEVEL, 0, 0.25f}};
    for (const Case& test : CASES) {
        ImageFormat format;
        format.SetImageIndex(image);
        format.SetEffectKind(test.effect);
        format.SetLuminanceBrightness(test.effectBrightness);
        format.SetBrightness(0.25f);
        format.SetContrast(-0.5f);
        Set(AddPicture(image), format);
    }
    SaveAndOpen();
    for (size_t index = 0; index < std::size(CASES); ++index) {
        const ImageFormat& read = Get<ImageFormat>(index);
        // After reading, the sum stands in the effect itself for LUMINANCE, and in the picture's
        // own brightness and contrast for GRAYSCALE and BI_LEVEL.
        const bool isLuminance = read.GetEffectKind() == ImageFormat::LUMINANCE;
        EXPECT_EQ(isLuminance ? read.GetLuminanceBrightness() : read.GetBrightness(),
                  CASES[index].seen)
            << index;
        EXPECT_EQ(isLuminance ? read.GetLuminanceContrast() : read.GetContrast(), -0.5f) << index;
        // A picture that had no effect comes back with LUMINANCE, which then carries the user's
        // adjustment; other effects stay what they were.
        EXPECT_EQ(read.GetEffectKind(), CASES[index].effect == ImageFormat::NONE
                                            ? ImageFormat::LUMINANCE
                                            : CASES[index].effect);
    }
}

// Drawn ones would lose pixels, and their shadow could never be taken off again.
TEST_F(OfficeArtExporterTest, KeepsPicturesWithShadows) {
    const std::string cat = "\xFF\xD8\xFF cat";
    OuterShadowFormat shadow;
    shadow.SetColor(BLUE);
    shadow.SetBlurRadius(50800);
    Set(AddPicture(document_.GetImageManager().AddImage(MakeImage(cat))), shadow);
    SaveAndOpen();
    // Unlike the glow in KeepsPicturesAndNamesThemRightly, a shadow does not lead to a drawn
    // picture: the bytes arrive unchanged, and the shadow stays a format of its own.
    EXPECT_TRUE(drawn_.empty());
    ASSERT_TRUE(GetPicture(0));
    EXPECT_EQ(std::string(GetPicture(0)->GetData(), GetPicture(0)->GetSize()), cat);
    EXPECT_EQ(ToHex(Get<OuterShadowFormat>(0).GetColor()), 0x0000FF);
    EXPECT_EQ(Get<OuterShadowFormat>(0).GetBlurRadius(), 50800);
}

// Other programs look there, and would let the shape cover the text.
TEST_F(OfficeArtExporterTest, SaysInTheFirstTableThatAShapeIsBehindTheText) {
    // Two equal shapes, of which one is behind the text, so the count at the end also catches a
    // flag that is set for both.
    written_[&Add(ShapeValue::HEART)].isBehindText = true;
    Add(ShapeValue::HEART);
    SaveAndOpen();
    std::vector<bool> behind;
    // Walks down through the containers and notes the flag for each FOPT table it meets; other
    // records are passed over. The std::function gives the lambda a name by which it can call
    // itself.
    const std::function<void(const Record&)> collect = [&](const Record& record) {
        if (record.type == Record::FOPT) {
            OfficeArtProperties properties;
            properties.Read(record);
            behind.push_back(properties.IsOn(officeart_flags::BEHIND_DOCUMENT));
        } else if (record.version == Record::CONTAINER_VERSION) {
            for (const Record& child : record.GetChildren())
                collect(child);
        }
    };
    ByteReader reader(drawings_.GetBytes());
    // The stream is a row of top records with one byte between them. A rest no longer than a
    // header cannot hold another record with content, so the loop ends there.
    while (reader.GetLeft() > Record::HEADER_SIZE) {
        const std::optional<Record> record = Record::Read(reader);
        collect(*record);
        reader.Skip(1);  // the label of the drawing that follows
    }
    EXPECT_EQ(std::ranges::count(behind, true), 1);
}

// The lines and curves that a shape draws, where it measures 1000 each way.
std::vector<qro_graphics::Point> GetPoints(const AutoShape& shape) {
    // The optional is read without a check, so only shapes with an outline may come here.
    const std::optional<DrawnOutline> outline = DrawOutline(shape);
    std::vector<qro_graphics::Point> points;
    for (const DrawnFigure& figure : outline->figures) {
        // Curves are broken into lines, so the comparison covers their course and not just their
        // ends.
        const std::unique_ptr<qro_graphics::Path> lines(figure.path->CopyFlatten());
        // Scaling takes out the size of the coordinate space: 10800 in a space of 21600 becomes
        // 500, as does 500 in a space of 1000.
        for (const qro_graphics::Point& point : lines->GetPoints())
            points.emplace_back(point.x / outline->space.width * 1000,
                                point.y / outline->space.height * 1000);
    }
    return points;
}

TEST_F(OfficeArtExporterTest, KeepsWhatOutlinesDraw) {
    // The last field is the type expected after reading. CUSTOM means that the preset's name is
    // given up and its outline is kept instead; the points are compared in either case.
    const struct {
        ShapeValue::ShapeType type;
        bool vml;
        ShapeValue::ShapeType stored;
    } cases[] = {
        {ShapeValue::PIE, false, ShapeValue::CUSTOM},
        {ShapeValue::CLOUD, false, ShapeValue::CUSTOM},
        {ShapeValue::FRAME, false, ShapeValue::CUSTOM},
        {ShapeValue::ARC, false, ShapeValue::CUSTOM},
        {ShapeValue::ROUND_RECT, false, ShapeValue::ROUND_RECT},
        {ShapeValue::CHEVRON, true, ShapeValue::CHEVRON},
        {ShapeValue::TEXT_BOX, false, ShapeValue::TEXT_BOX},
    };
    for (const auto& shape : cases)
        Add(shape.type, shape.vml);
    SaveAndOpen();
    for (size_t i = 0; i < std::size(cases); ++i) {
        SCOPED_TRACE(cases[i].type);
        EXPECT_EQ(GetShape(i).GetShapeType(), cases[i].stored);
        // The sources stand in floating_ in the order in which they were added, so one index means
        // the same shape on both sides.
        const auto expected = GetPoints(*floating_[i]->AsAutoShape());
        const auto read = GetPoints(GetShape(i));
        // ASSERT, because the loop below uses one index for both lists.
        ASSERT_EQ(read.size(), expected.size());
        for (size_t k = 0; k < read.size(); ++k) {
            // A tolerance of 1 is a thousandth of the shape's size.
            EXPECT_NEAR(read[k].x, expected[k].x, 1);
            EXPECT_NEAR(read[k].y, expected[k].y, 1);
        }
    }
}

TEST_F(OfficeArtExporterTest, KeepsLinks) {
    // One link of each form: a web address, a mail address, a place in the document, a relative
    // path and none at all, for which the tooltip has to stay empty too.
    const std::u16string links[] = {u"http://a.org/b?c=d#e", u"mailto:a@b.org", u"#place",
                                    u"../other.doc", u""};
    for (const std::u16string& link : links)
        ShapeDescription::SetLink(Add(ShapeValue::RECT), link, link.empty() ? u"" : u"go there");
    SaveAndOpen();
    for (size_t i = 0; i < std::size(links); ++i) {
        const ShapeDescription& description = ShapeDescription::Get(GetShape(i));
        EXPECT_EQ(description.link, links[i]);
        EXPECT_EQ(description.tooltip, links[i].empty() ? u"" : u"go there");
    }
}

TEST_F(OfficeArtExporterTest, KeepsTexts) {
    AutoShape& box = Add(ShapeValue::TEXT_BOX);
    AutoShape& next = Add(ShapeValue::TEXT_BOX);
    // Boxes are chained by shape id. The copy may give other ids, so the check below compares with
    // the id that the second box has there, not with this one.
    box.SetNextLinkedTextBox(next.GetShapeId());
    // This number has to arrive unchanged in two places, in the anchor and as the text id of the
    // TextFormat.
    written_[&box].textBox = 0x30000;
    written_[&next].textBox = 0x30001;
    TextFormat text;
    text.SetInsets({1, 2, 3, 4});
    text.SetAnchor(TextValue::ANCHOR_BOTTOM);
    text.SetTextFlow(qro_text::TextDirectionValue::TB_RL);
    text.SetFitShapeToText(true);
    Set(box, text);

    // The words, font size and spacing of such a shape are in its GeoTextFormat and not in a
    // TextFormat, while the watermark flag belongs to the shape itself.
    AutoShape& wordArt = Add(ShapeValue::TEXT_PLAIN_TEXT);
    wordArt.SetWatermark(true);
    GeoTextFormat letters;
    letters.SetText(u"Draft");
    letters.SetFontSize(720);
    letters.SetSpacing(1.5f);
    Set(wordArt, letters);

    SaveAndOpen();
    EXPECT_EQ(anchors_[0].textBox, 0x30000u);
    EXPECT_EQ(GetShape(0).GetNextLinkedTextBox(), GetShape(1).GetShapeId());
    const TextFormat& read = Get<TextFormat>(0);
    EXPECT_EQ(read.GetTextId(), 0x30000);
    EXPECT_EQ(read.GetInsets(), Insets(1, 2, 3, 4));
    EXPECT_EQ(read.GetAnchor(), TextValue::ANCHOR_BOTTOM);
    EXPECT_EQ(read.GetTextFlow(), qro_text::TextDirectionValue::TB_RL);
    EXPECT_TRUE(read.GetFitShapeToText());
    EXPECT_TRUE(GetShape(2).GetWatermark());
    EXPECT_EQ(GetShape(2).GetShapeType(), ShapeValue::TEXT_PLAIN_TEXT);
    EXPECT_EQ(Get<GeoTextFormat>(2).GetText(), u"Draft");
    EXPECT_EQ(Get<GeoTextFormat>(2).GetFontSize(), 720);
    EXPECT_EQ(Get<GeoTextFormat>(2).GetSpacing(), 1.5f);
}

// Some programs don't turn text with its shape.
TEST_F(OfficeArtExporterTest, KeepsTextsThatLieOnTheirSides) {
    using enum qro_text::TextDirectionValue::DIRECTION;
    // A quarter turn of the shape moves into the flow of its text: LR_TB at 90 degrees becomes
    // TB_RL at 0, and LR_TB at 270 becomes BT_LR. The insets move on by one place, from {1, 2, 3,
    // 4} to {2, 3, 4, 1} for 90 degrees and to {4, 1, 2, 3} for 270, so that each stays at its
    // side of the text. Where no such flow exists, rotation, flow and insets all stay as they
    // were.
    const struct {
        ShapeValue::ShapeType type;
        float rotation;
        int flow;
        float storedRotation;
        int storedFlow;
        Insets insets;
    } cases[] = {
        {ShapeValue::RECT, 90, LR_TB, 0, TB_RL, {2, 3, 4, 1}},
        {ShapeValue::TEXT_BOX, 270, LR_TB, 0, BT_LR, {4, 1, 2, 3}},
        {ShapeValue::RECT, 90, BT_LR, 0, LR_TB, {2, 3, 4, 1}},
        // Upside down, askew, and not the same when it is turned.
        {ShapeValue::RECT, 90, TB_RL, 90, TB_RL, {1, 2, 3, 4}},
        {ShapeValue::RECT, 80, LR_TB, 80, LR_TB, {1, 2, 3, 4}},
        {ShapeValue::ELLIPSE, 90, LR_TB, 90, LR_TB, {1, 2, 3, 4}},
    };
    for (const auto& test : cases) {
        AutoShape& box = Add(test.type, false);
        box.SetRotation(test.rotation);
        box.SetClientTextbox(new qro_write::WriteTextBox(1));
        TextFormat text;
        // The text turns with its shape, which the cases rely on. The flag has to survive even
        // where the rotation is gone.
        text.SetUpright(false);
        text.SetTextFlow(static_cast<uint8_t>(test.flow));
        text.SetInsets({1, 2, 3, 4});
        Set(box, text);
    }
    SaveAndOpen();
    for (size_t i = 0; i < std::size(cases); ++i) {
        SCOPED_TRACE(i);
        EXPECT_EQ(GetShape(i).GetRotation(), cases[i].storedRotation);
        EXPECT_EQ(Get<TextFormat>(i).GetTextFlow(), cases[i].storedFlow);
        EXPECT_EQ(Get<TextFormat>(i).GetInsets(), cases[i].insets);
        EXPECT_FALSE(Get<TextFormat>(i).GetUpright());
    }
}

TEST_F(OfficeArtExporterTest, KeepsMembersOfGroupsInTheirPlaces) {
    // A space so small that whole numbers would lose what is in it.
    auto* const group = new GroupShape;
    group->SetSize(1000, 500);
    // The members count in a space of 4 x 2 that starts at (1, 1) and fills 1000 x 500, so one
    // unit is 250. The rectangle at (1.5, 1.5) with 2 x 1 is therefore expected at (125, 125) with
    // 500 x 250.
    group->SetChildBounds({1, 1, 4, 2});
    auto* const turned = new AutoShape(ShapeValue::RECT, true, false);
    turned->SetBounds({1.5f, 1.5f, 2, 1});
    turned->SetRotation(90);
    auto* const inner = new GroupShape;
    inner->SetBounds({3, 1, 2, 1});
    // This space covers the 500 x 250 that the inner group has after reading, so the ellipse at x
    // = 50, 50 wide and 20 high, becomes x = 250, 250 wide and 50 high.
    inner->SetChildBounds({0, 0, 100, 100});
    // A diagram comes back with one shape more, its frame, so four shapes become five.
    inner->SetDiagram(true);
    auto* const mirrored = new AutoShape(ShapeValue::ELLIPSE, true, false);
    mirrored->SetBounds({50, 0, 50, 20});
    mirrored->SetFlipHorizontal(true);
    mirrored->SetRotation(30);
    int id = 1000;
    // Members do not pass through Add and get their ids here. The element type is written out
    // because the pointers are of two types, from which none could be deduced.
    for (Shape* shape : std::initializer_list<Shape*>{turned, inner, mirrored})
        shape->SetShapeId(++id);
    inner->AddChild(mirrored);
    group->AddChild(turned);
    group->AddChild(inner);
    Add(*group);

    SaveAndOpen();
    // They are expected in this order: the group, the turned rectangle, the inner group, its frame
    // and the ellipse.
    ASSERT_EQ(shapes_.size(), 5u);
    const auto expectBounds = [&](size_t index, const ShapeBounds& expected) {
        const ShapeBounds& bounds = shapes_[index]->GetBounds();
        EXPECT_NEAR(bounds.x, expected.x, 0.5) << index;
        EXPECT_NEAR(bounds.y, expected.y, 0.5) << index;
        EXPECT_NEAR(bounds.width, expected.width, 0.5) << index;
        EXPECT_NEAR(bounds.height, expected.height, 0.5) << index;
    };
    expectBounds(1, {125, 125, 500, 250});
    expectBounds(2, {500, 0, 500, 250});
    // A diagram keeps its frame, which nobody sees.
    expectBounds(3, {0, 0, 500, 250});
    EXPECT_FALSE(Get<FillFormat>(3).GetFilled());
    EXPECT_FALSE(Get<LineFormat>(3).GetFillFormat().GetFilled());
    expectBounds(4, {250, 0, 250, 50});
    EXPECT_EQ(shapes_[4]->GetParent(), shapes_[2]);
    EXPECT_EQ(shapes_[1]->GetRotation(), 90);
    EXPECT_EQ(shapes_[4]->GetRotation(), 30);
    EXPECT_TRUE(shapes_[4]->GetFlipHorizontal());
}

// The group draws its members twice as wide, also those that are turned.
TEST_F(OfficeArtExporterTest, KeepsFormsInStretchedGroups) {
    auto* const group = new GroupShape;
    group->SetSize(1000, 500);
    // 100 units become 1000 across and 500 down. The arrow is therefore expected at x = 20 * 10 =
    // 200 and y = 40 * 5 = 200, with 40 * 10 = 400 by 20 * 5 = 100. The factors apply to its own
    // width and height in spite of the rotation.
    group->SetChildBounds({100, 100, 100, 100});
    auto* const arrow = new AutoShape(ShapeValue::ARROW, false, false);
    arrow->SetShapeId(1001);
    arrow->SetBounds({120, 140, 40, 20});
    arrow->SetRotation(90);
    group->AddChild(arrow);
    Add(*group);
    // An arrow that has the drawn size from the start. The member measures 2 to 1 in its group but
    // 4 to 1 as drawn, so equal adjust values show that they were worked out for the drawn form.
    auto& same = *new AutoShape(ShapeValue::ARROW, false, false);
    same.SetSize(400, 100);
    Add(same);
    SaveAndOpen();
    ASSERT_EQ(shapes_.size(), 3u);
    const ShapeBounds& bounds = shapes_[1]->GetBounds();
    EXPECT_NEAR(bounds.x, 200, 0.5);
    EXPECT_NEAR(bounds.y, 200, 0.5);
    EXPECT_NEAR(bounds.width, 400, 0.5);
    EXPECT_NEAR(bounds.height, 100, 0.5);
    EXPECT_EQ(GetShape(1).GetAdjustValue()->GetValues(), GetShape(2).GetAdjustValue()->GetValues());
}

TEST_F(OfficeArtExporterTest, KeepsWhereShapesStand) {
    OfficeArtAnchor anchor;
    anchor.index = 5;
    anchor.horizontalAlignment = OfficeArtAnchor::CENTER;
    anchor.verticalRelation = OfficeArtAnchor::PAGE;
    anchor.wrapDistance = {10, 20, 30, 180};
    anchor.wrapPolygon = {{0, 0}, {21600, 0}, {0, 21600}};
    anchor.isHidden = anchor.isBehindText = anchor.isPseudoInline = true;
    anchor.allowsOverlap = anchor.isLaidOutInCell = false;
    written_[&Add(ShapeValue::RECT)] = anchor;
    // Keeps the default anchor, to show that the settings of the first shape do not pass to its
    // neighbour.
    Add(ShapeValue::RECT);
    exporter_.SetPageColor(BLUE);
    SaveAndOpen();
    const OfficeArtAnchor& read = anchors_[0];
    EXPECT_EQ(read.index, 5);
    // The exporter knows the id under which it wrote a shape, so the expected value is asked from
    // it and not from the source.
    EXPECT_EQ(read.shapeId, exporter_.GetShapeId(*floating_[0]));
    EXPECT_EQ(read.horizontalAlignment, OfficeArtAnchor::CENTER);
    EXPECT_EQ(read.verticalRelation, OfficeArtAnchor::PAGE);
    EXPECT_EQ(read.wrapDistance, anchor.wrapDistance);
    EXPECT_EQ(read.wrapPolygon, anchor.wrapPolygon);
    EXPECT_TRUE(read.isHidden && read.isBehindText && read.isPseudoInline);
    EXPECT_FALSE(read.allowsOverlap || read.isLaidOutInCell);
    EXPECT_EQ(anchors_[1].wrapDistance, OfficeArtAnchor().wrapDistance);
    EXPECT_TRUE(anchors_[1].allowsOverlap);
    EXPECT_EQ(pageColor_, 0x0000FFu);
    EXPECT_EQ(read.shapeId, 1026) << "other programs look for the page's colour at 1025";
}

TEST_F(OfficeArtExporterTest, GivesEachShapeAnIdOfItsDrawing) {
    // Ids come in clusters of 1024, each of which belongs to one drawing. 2500 shapes with their
    // top group and the background make 2502 ids and need three clusters; the headers need a
    // fourth.
    constexpr int COUNT = 2500;
    for (int i = 0; i < COUNT; ++i)
        Add(ShapeValue::RECT);
    AutoShape header(ShapeValue::RECT, true, false);
    // This shape is in no container and is passed as a plain pointer, so it has to live until
    // SaveAndOpen is done.
    exporter_.SetShapes(OfficeArtAnchor::HEADERS, {&header});
    SaveAndOpen();
    ASSERT_EQ(anchors_.size(), COUNT + 1u);

    ByteReader reader(drawings_.GetBytes());
    // The first record holds what the drawings share, and its first child is the table of clusters
    // that is read here.
    const std::vector<Record> group = Record::Read(reader)->GetChildren();
    ByteReader counts(group.at(0).data);
    const int32_t end = counts.ReadInt32();
    EXPECT_EQ(counts.ReadUInt32(), 5u) << "one more than there are clusters";
    // 2500 shapes, one in the headers, two top groups and the background make 2504.
    EXPECT_EQ(counts.ReadInt32(), COUNT + 4) << "with the top groups and the background";
    EXPECT_EQ(counts.ReadInt32(), 2);
    // Cluster numbers start at 1, so the empty entry at 0 lets id / 1024 serve as the index.
    std::vector<std::pair<uint32_t, int32_t>> clusters(1);  // the drawing, and its ids
    while (!counts.IsAtEnd()) {
        const uint32_t drawing = counts.ReadUInt32();
        clusters.emplace_back(drawing, counts.ReadInt32());
    }
    std::set<int32_t> ids;
    for (const OfficeArtAnchor& anchor : anchors_) {
        // Id 1026, for example, is in cluster 1 at place 2, which has to be below the number of
        // ids used there. The table counts drawings from 1, the anchors count them from 0.
        const auto& [drawing, count] = clusters.at(static_cast<size_t>(anchor.shapeId) / 1024);
        EXPECT_EQ(drawing, anchor.drawing + 1u);
        EXPECT_LT(anchor.shapeId % 1024, count);
        EXPECT_LT(anchor.shapeId, end);
        ids.insert(anchor.shapeId);
    }
    // A set drops duplicates, so equal sizes mean that no id was given twice.
    EXPECT_EQ(ids.size(), anchors_.size());
}

TEST_F(OfficeArtExporterTest, WritesPicturesOfLines) {
    const std::string cat = "\xFF\xD8\xFF cat";
    AutoShape& frame = AddPicture(document_.GetImageManager().AddImage(MakeImage(cat)));
    LineFormat line;
    line.GetFillFormat().SetColor(RED);
    Set(frame, line);
    FillFormat fill;
    fill.SetColor(GREEN);
    Set(frame, fill);
    // There is no function for a separate picture stream here, so the bytes of an inline picture
    // have to come with the picture itself.
    BlipStoreReader blips(copy_.GetImageManager(), nullptr);
    OfficeArtImporter importer(copy_, blips, *this);
    AutoShape& broken = AddPicture(document_.GetImageManager().AddImage(MakeImage("unknown")));
    // A frame with a picture, one whose bytes do not reach the file and one without an image. The
    // last two still have to come back as shapes, only without a picture.
    for (AutoShape* source : {&frame, &broken, &Add(ShapeValue::PICTURE_FRAME)}) {
        ByteWriter writer;
        exporter_.ExportInline(*source, exporter_.IsDrawnPicture(*source), writer);
        Shape* const read = importer.ImportInline(writer.GetBytes(), *copy_.GetDrawingContainer(0));
        ASSERT_TRUE(read);
        // Entered by hand, so that Get, GetShape and GetPicture find the shape by its index.
        shapes_.push_back(read);
    }
    ASSERT_TRUE(GetPicture(0));
    EXPECT_EQ(std::string(GetPicture(0)->GetData(), GetPicture(0)->GetSize()), cat);
    EXPECT_EQ(ToHex(Get<FillFormat>(0).GetColor()), 0x00FF00);
    // The colour of the line arrives, yet the line itself counts as not drawn.
    EXPECT_EQ(ToHex(Get<LineFormat>(0).GetFillFormat().GetColor()), 0xFF0000);
    EXPECT_FALSE(Get<LineFormat>(0).GetFillFormat().GetFilled()) << "the border of its character";
    EXPECT_FALSE(GetShape(1).HasImageFormatIndex());
    EXPECT_FALSE(GetShape(2).HasImageFormatIndex());
}

}  // namespace
