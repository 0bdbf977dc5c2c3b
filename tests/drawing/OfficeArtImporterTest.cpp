/*
 * Builds Office drawing records in memory, imports them and checks the shapes that come out,
 * together with their formats, geometry, links and placement. The fixture is also the importer's
 * client: during an import it is told the background colour and where each shape stands, and it
 * keeps both so that a test can look shapes up by their id in the file. Most tests fill a property
 * table and pass it to ReadShape, which wraps it in a minimal drawing, while tests about several
 * shapes, nesting or damage write the records themselves. All imports of a test go into the same
 * drawing containers, so shapes add up there while the maps keep the latest one for an id. The
 * last tests leave the importer aside and check only the property table.
 */
#include "drawing/filter/officeart/read/OfficeArtImporter.h"

#include <gtest/gtest.h>

#include "drawing/filter/officeart/BlipStore.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeFormats.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/VMLPathReader.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using namespace qro_common;
using namespace qro_drawing;
using namespace qro_drawing_filter;
using namespace std::string_literals;
using qro_base::ByteWriter;
using qro_graphics::Insets;
using qro_graphics::Point;
using Id = OfficeArtId;
using Properties = OfficeArtProperties;
using Record = OfficeArtRecord;
using Scope = OfficeArtRecordScope;

// From the flags of the records.
constexpr uint32_t GROUP = 0x1;
// Holds the bit of GROUP as well, since the topmost shape of a drawing is written as a group. It
// gives no shape of its own in the document.
constexpr uint32_t PATRIARCH = 0x5;
constexpr uint32_t FLIP_HORIZONTAL = 0x40;
constexpr uint32_t BACKGROUND = 0x400;

// Puts red into the highest byte, whereas the file keeps it in the lowest. A property of 0x030201
// is therefore expected as 0x010203.
int ToHex(const Color& color) {
    const ColorValue::Rgb rgb = color.GetRGB(nullptr, nullptr);
    return rgb.red << 16 | rgb.green << 8 | rgb.blue;
}

// Pictures whose indices are a hundred above their numbers.
class TestBlips final : public BlipStore {
public:
    int GetImage(int number) const override {
        // Only 1 to 9 are known, so blip 4 gives image 104, and 0 or 10 gives -1 for no image.
        return number > 0 && number < 10 ? number + 100 : -1;
    }
    PatternImageValue::STYLE GetPattern(int number) const override {
        return number == 1 ? PatternImageValue::WEAVE : PatternImageValue::NONE;
    }
    void Read(const Record& container) override { size = container.data.size(); }
    // The 55 lies outside the range of GetImage, so a test can tell that a picture came from the
    // entry behind an inline shape and not from the store.
    int ReadInline(const Record& entry) override { return entry.type == Record::FBSE ? 55 : -1; }

    size_t size = 0;
};

// What WriteShape writes for one shape. The tests use designated initializers, which must follow
// the order of declaration, so moving a field breaks them.
struct ShapeRecord {
    uint16_t type = ShapeValue::RECT;
    int32_t id = 0;
    uint32_t flags = 0;
    Properties properties = {};
    std::vector<int32_t> space = {};   // of a group
    std::vector<int32_t> bounds = {};  // in a group
    // A negative value writes no anchor record, as 0 is an index that a group in the tests uses.
    int32_t anchor = -1;
    uint32_t textBox = 0;
};

// Writes a record made of nothing but 32-bit numbers. An empty list writes no record at all, which
// is how a shape goes without a group space or child bounds.
void WriteNumbers(ByteWriter& writer, Record::Type type, const std::vector<int32_t>& numbers) {
    if (numbers.empty())
        return;
    const Scope record(writer, type, 0);
    for (const int32_t number : numbers)
        writer.WriteInt32(number);
}

void WriteShape(ByteWriter& writer, const ShapeRecord& shape) {
    const Scope container(writer, Record::SP_CONTAINER);
    WriteNumbers(writer, Record::FSPGR, shape.space);
    {
        // The inner braces end this record before the properties are written, otherwise they would
        // become part of its content. The type of the shape has no field of its own: it travels in
        // the header of the record, next to the version 2.
        const Scope header(writer, Record::FSP, 2, shape.type);
        writer.WriteInt32(shape.id);
        writer.WriteUInt32(shape.flags);
    }
    shape.properties.Write(Record::FOPT, writer);
    WriteNumbers(writer, Record::CHILD_ANCHOR, shape.bounds);
    if (shape.anchor >= 0)
        WriteNumbers(writer, Record::CLIENT_ANCHOR, {shape.anchor});
    if (shape.textBox > 0)
        WriteNumbers(writer, Record::CLIENT_TEXTBOX, {static_cast<int32_t>(shape.textBox)});
}

// Builds the data of an array property: a header of six bytes with the count twice and the element
// size, then the numbers in two or four bytes each. Eight numbers with two per element give a
// count of 4. The element size is written as given and not checked against the numbers, because
// one test needs a special value there.
std::vector<uint8_t> MakeArray(uint16_t elementSize, const std::vector<int32_t>& numbers,
                               size_t numberSize, size_t numbersPerElement) {
    ByteWriter writer;
    const auto count = static_cast<uint16_t>(numbers.size() / numbersPerElement);
    writer.WriteUInt16(count);
    writer.WriteUInt16(count);
    writer.WriteUInt16(elementSize);
    for (const int32_t number : numbers) {
        if (numberSize == 2)
            writer.WriteUInt16(static_cast<uint16_t>(number));
        else
            writer.WriteInt32(number);
    }
    return writer.TakeBytes();
}

class OfficeArtImporterTest : public testing::Test, public IOfficeArtClientImporter {
protected:
    void HandleBackgroundColor(uint32_t color) override { backgroundColor_ = color; }
    // Called for the children of groups too, but only shapes without a parent get a size here, as
    // the document would give it. Children are scaled into the 1000 by 500 of their group, so the
    // bounds expected in the tests depend on these two numbers.
    void Anchor(Shape& shape, const OfficeArtAnchor& anchor) override {
        anchors_[anchor.shapeId] = anchor;
        shapes_[anchor.shapeId] = &shape;
        if (!shape.GetParent())
            shape.SetSize(1000, 500);
    }

    void Import(ByteWriter& drawings) {
        // Each call makes a new importer but passes the same containers, so nothing but the
        // document itself carries over from one import to the next.
        OfficeArtImporter(drawings_, blips_, *this).Import(drawings.GetBytes());
    }
    // One shape in the text.
    AutoShape& ReadShape(ShapeRecord shape) {
        // Any id set by the caller is replaced, because the shape is looked up under 1 at the end.
        // A later call puts its own shape into that place of the map.
        shape.id = 1;
        ByteWriter writer;
        { const Scope group(writer, Record::DGG_CONTAINER); }
        // This byte stands between the drawing group and each drawing and tells which one follows:
        // 0 for the main text, 1 for the headers.
        writer.WriteUInt8(0);
        {
            const Scope drawing(writer, Record::DG_CONTAINER);
            WriteShape(writer, shape);
        }
        Import(writer);
        // Throws if the importer never reported the shape, which fails the test. The shape must
        // not be a group, since the result of the conversion is dereferenced.
        return *shapes_.at(1)->AsAutoShape();
    }
    AutoShape& ReadShape(uint16_t type, const Properties& properties) {
        ShapeRecord shape;
        shape.type = type;
        shape.properties = properties;
        return ReadShape(shape);
    }
    template <typename Format>
    const Format* Get(Shape& shape) {
        // Looks the format up through the manager of the document that was imported into. The
        // result may be null, as the shadow test checks before using it.
        return ShapeFormats(shape, drawings_.GetFormatManager()).Get<Format>();
    }

    qro_write::DrawingGroupContainer drawings_;
    TestBlips blips_;
    std::map<int32_t, OfficeArtAnchor> anchors_;
    std::map<int32_t, Shape*> shapes_;
    uint32_t backgroundColor_ = 0;
};

// Covers the whole way of an import: defaults of the drawing group, two drawings, a nested group,
// a background and shapes that must not appear.
TEST_F(OfficeArtImporterTest, ReadsTheShapesOfBothDrawings) {
    ByteWriter writer;
    {
        const Scope group(writer, Record::DGG_CONTAINER);
        {
            const Scope store(writer, Record::B_STORE_CONTAINER);
            writer.WriteZeros(5);
        }
        Properties defaults;
        defaults.SetEmu(Id::LINE_WIDTH, 30);
        defaults.Set(Id::FILL_COLOR, 0x08000004);
        // Neither this flag nor the next reaches the shapes: picture frame 7 stays without a fill
        // and the ellipse keeps its line. The line width set above does reach them.
        defaults.SetFlag(officeart_flags::FILLED, true);
        defaults.SetFlag(officeart_flags::LINE, false);
        defaults.Write(Record::FOPT, writer);
    }
    Properties turned;
    turned.SetFixed(Id::ROTATION, -90);
    writer.WriteUInt8(0);
    {
        const Scope drawing(writer, Record::DG_CONTAINER);
        const Scope top(writer, Record::SPGR_CONTAINER);
        // The patriarch is left out of the result, and the shapes beside it become the top level
        // of the drawing.
        WriteShape(writer, {.id = 1, .flags = PATRIARCH, .space = {0, 0, 0, 0}});
        WriteShape(writer, {.type = ShapeValue::ELLIPSE,
                            .id = 2,
                            .flags = FLIP_HORIZONTAL,
                            .anchor = 3,
                            .textBox = 0x20000});
        {
            const Scope group(writer, Record::SPGR_CONTAINER);
            WriteShape(
                writer,
                {.type = 0, .id = 3, .flags = GROUP, .space = {100, 7, 300, 7}, .anchor = 0});
            WriteShape(writer, {.id = 4, .bounds = {150, 10, 250, 30}});
            WriteShape(writer, {.id = 5, .properties = turned, .bounds = {100, 0, 120, 50}});
        }
        // A shape of this type is dropped even though it has an anchor. That leaves two shapes at
        // the top of this drawing, the ellipse and the group, and five reported in all: 2, 3, 4, 5
        // and 7.
        WriteShape(writer, {.type = ShapeValue::SNIP1_RECT, .id = 6, .anchor = 4});
    }
    writer.WriteUInt8(1);
    {
        const Scope drawing(writer, Record::DG_CONTAINER);
        WriteShape(writer, {.type = ShapeValue::PICTURE_FRAME, .id = 7, .anchor = 5});
        Properties blue;
        blue.Set(Id::FILL_COLOR, 0xFF0102);
        // The background only hands its fill colour to the client and adds no shape, so the second
        // container holds just the picture frame.
        WriteShape(writer, {.id = 8, .flags = BACKGROUND, .properties = blue});
    }
    Import(writer);

    EXPECT_EQ(blips_.size, 5u);
    EXPECT_EQ(backgroundColor_, 0x0201FFu);
    ASSERT_EQ(shapes_.size(), 5u);
    EXPECT_EQ(drawings_.GetDrawingContainer(0)->GetSize(), 2);
    EXPECT_EQ(drawings_.GetDrawingContainer(1)->GetSize(), 1);
    EXPECT_EQ(anchors_.at(7).drawing, OfficeArtAnchor::HEADERS);
    EXPECT_FALSE(Get<FillFormat>(*shapes_.at(7))->GetFilled());
    EXPECT_EQ(drawings_.FindShape(shapes_.at(7)->GetShapeId()), shapes_.at(7));

    AutoShape& ellipse = *shapes_.at(2)->AsAutoShape();
    EXPECT_EQ(ellipse.GetShapeType(), ShapeValue::ELLIPSE);
    EXPECT_TRUE(ellipse.GetFlipHorizontal());
    EXPECT_TRUE(ellipse.IsVML());
    EXPECT_EQ(anchors_.at(2).index, 3);
    EXPECT_EQ(anchors_.at(2).textBox, 0x20000u);
    EXPECT_EQ(Get<LineFormat>(ellipse)->GetWidth(), 30) << "of the drawing group";
    EXPECT_TRUE(Get<LineFormat>(ellipse)->GetFillFormat().GetFilled());
    EXPECT_EQ(ToHex(Get<FillFormat>(ellipse)->GetColor()), 0xFFFFFF)
        << "files don't hold the scheme of this colour";

    // The group gets its size from the document, and has no extent along the y axis.
    EXPECT_EQ(shapes_.at(4)->GetParent(), shapes_.at(3));
    // The group spans 100 to 300 along x and is 1000 wide, a factor of 5: the left edge is (150 -
    // 100) * 5 = 250 and the width 100 * 5 = 500. Along y it spans 7 to 7, which can't be divided
    // by, so 10 and 20 stay as they are.
    EXPECT_EQ(shapes_.at(4)->GetBounds(), ShapeBounds(250, 10, 500, 20));
    EXPECT_EQ(shapes_.at(5)->GetRotation(), 270);
    // Scaling gives 0, 0 with a size of 100 by 50. As the shape is turned by a quarter, its sides
    // are swapped around the centre at 50, 25, which gives a size of 50 by 100 starting at 25,
    // -25.
    EXPECT_EQ(shapes_.at(5)->GetBounds(), ShapeBounds(25, -25, 50, 100));
    // A child of a group is reported as well, but without an index, since it has no anchor of its
    // own in the text.
    EXPECT_FALSE(anchors_.at(4).index);
}

TEST_F(OfficeArtImporterTest, LinksTextBoxesWhateverTheirOrder) {
    // Pairs of a box and the one its text runs on to. Box 2 names 5 before that has been read and
    // box 3 names one already read, so links can't depend on the order. Once 3 leads to 2 and 2 to
    // 5, the link from 5 to 3 would close a circle, and 6 comes too late for 5.
    constexpr int32_t NEXT[][2] = {{1, 1}, {2, 5}, {3, 2}, {4, 99}, {5, 3}, {6, 5}};
    ByteWriter writer;
    { const Scope group(writer, Record::DGG_CONTAINER); }
    writer.WriteUInt8(0);
    {
        const Scope drawing(writer, Record::DG_CONTAINER);
        for (const auto& [id, next] : NEXT) {
            Properties properties;
            properties.Set(Id::HSP_NEXT, next);
            WriteShape(writer, {.type = ShapeValue::TEXT_BOX, .id = id, .properties = properties});
        }
    }
    Import(writer);
    // Turns a link back into an id of the file by comparing pointers, because the link holds the
    // id that the document gave to the shape. Gives 0 if there is no next box.
    const auto getNext = [&](int32_t id) {
        const Shape* next = drawings_.FindShape(shapes_.at(id)->GetNextLinkedTextBox());
        for (const auto& [nextId, shape] : shapes_) {
            if (shape == next)
                return nextId;
        }
        return 0;
    };
    EXPECT_EQ(getNext(3), 2);
    EXPECT_EQ(getNext(2), 5);
    EXPECT_EQ(shapes_.at(5)->GetPreviousLinkedTextBox(), shapes_.at(2)->GetShapeId());
    for (const int32_t id : {1, 4, 5, 6})
        EXPECT_EQ(getNext(id), 0) << "itself, nothing, a circle and a box that is taken: " << id;
}

TEST_F(OfficeArtImporterTest, ReadsLinesAndPlainFills) {
    Properties properties;
    properties.Set(Id::FILL_COLOR, 0x030201);
    properties.SetFixed(Id::FILL_OPACITY, 0.5f);
    properties.Set(Id::LINE_COLOR, 0x0000FF);
    properties.SetEmu(Id::LINE_WIDTH, 60);
    properties.Set(Id::LINE_STYLE, LineValue::COMPOUND_TRI);
    // No dash style has this number, so the line must come out solid. The arrowhead 6 and the
    // arrow width -1 below are outside their ranges too and fall back to no head and medium width.
    properties.Set(Id::LINE_DASHING, 99);
    properties.Set(Id::LINE_START_ARROWHEAD, 1);
    properties.Set(Id::LINE_END_ARROWHEAD, 6);
    properties.Set(Id::LINE_END_ARROW_WIDTH, -1);
    AutoShape& shape = ReadShape(ShapeValue::RECT, properties);
    const FillFormat& fill = *Get<FillFormat>(shape);
    EXPECT_EQ(ToHex(fill.GetColor()), 0x010203);
    EXPECT_EQ(fill.GetColor().GetAlpha(), 0.5f);
    const LineFormat& line = *Get<LineFormat>(shape);
    EXPECT_EQ(ToHex(line.GetFillFormat().GetColor()), 0xFF0000);
    EXPECT_EQ(line.GetWidth(), 60);
    EXPECT_EQ(line.GetCompoundStyle(), LineValue::COMPOUND_TRI);
    EXPECT_EQ(line.GetDashStyle(), LineValue::DASH_SOLID);
    // No join was set, so this is the default for imported lines.
    EXPECT_EQ(line.GetJoinStyle(), LineValue::JOIN_MITER);
    EXPECT_EQ(line.GetStartArrowHead(), LineValue::ARROW_HEAD_TRIANGLE);
    EXPECT_EQ(line.GetEndArrowHead(), LineValue::ARROW_HEAD_NONE);
    EXPECT_EQ(line.GetEndArrowWidth(), LineValue::ARROW_WIDTH_MED);

    const struct {
        uint16_t type;
        bool filled;
        bool stroked;
    } types[] = {{ShapeValue::PICTURE_FRAME, false, false},
                 {ShapeValue::ARC, false, true},
                 {ShapeValue::BRACE_PAIR, false, true},
                 {ShapeValue::TEXT_BOX, true, true}};
    // Without flags of its own, the type of a shape decides whether it is filled and stroked.
    for (const auto& expected : types) {
        SCOPED_TRACE(expected.type);
        AutoShape& plain = ReadShape(expected.type, {});
        EXPECT_EQ(Get<FillFormat>(plain)->GetFilled(), expected.filled);
        EXPECT_EQ(Get<LineFormat>(plain)->GetFillFormat().GetFilled(), expected.stroked);
    }
    // Flags of the shape itself win over what its type suggests, so even a picture frame gets a
    // fill and a line.
    Properties painted;
    painted.SetFlag(officeart_flags::FILLED, true);
    painted.SetFlag(officeart_flags::LINE, true);
    AutoShape& frame = ReadShape(ShapeValue::PICTURE_FRAME, painted);
    EXPECT_TRUE(Get<FillFormat>(frame)->GetFilled());
    EXPECT_TRUE(Get<LineFormat>(frame)->GetFillFormat().GetFilled());
}

TEST_F(OfficeArtImporterTest, ReadsGradientsPicturesAndPatterns) {
    // Written as ToHex returns them. The properties below hold the same two colours with their
    // bytes the other way round, so the fill colour 0xFF0000 is FORE.
    constexpr int FORE = 0x0000FF;
    constexpr int BACK = 0xFF0000;
    // A focus of 50 puts one colour in the middle and gives three stops, while 0 and 100 give two.
    // Where both ends could be swapped, the expected angle and the order of the colours belong
    // together: changing one alone would describe another gradient.
    const struct {
        int type;
        float angle;
        int focus;
        std::vector<int> colors;
        GradientFillValue::GradientType kind;
        int degrees;
    } gradients[] = {
        {4, 0, 100, {FORE, BACK}, GradientFillValue::LINEAR, 90},
        {7, 0, 50, {FORE, BACK, FORE}, GradientFillValue::LINEAR, 90},
        {4, -90, 50, {BACK, FORE, BACK}, GradientFillValue::LINEAR, 0},
        {4, -135, 0, {FORE, BACK}, GradientFillValue::LINEAR, 225},
        {4, -300, 100, {FORE, BACK}, GradientFillValue::LINEAR, 210},
        // Between the usual directions, it runs on from one to the next.
        {4, 100, 0, {FORE, BACK}, GradientFillValue::LINEAR, 170},
        {4, 210, 0, {FORE, BACK}, GradientFillValue::LINEAR, 60},
        {5, 0, 0, {FORE, BACK}, GradientFillValue::RECT, 270},
    };
    Properties colors;
    colors.Set(Id::FILL_COLOR, 0xFF0000);
    colors.Set(Id::FILL_BACK_COLOR, 0x0000FF);
    for (const auto& expected : gradients) {
        SCOPED_TRACE(expected.angle);
        Properties properties = colors;
        properties.Set(Id::FILL_TYPE, expected.type);
        properties.SetFixed(Id::FILL_ANGLE, expected.angle);
        properties.Set(Id::FILL_FOCUS, expected.focus);
        properties.SetFixed(Id::FILL_TO_LEFT, 1);
        properties.SetFixed(Id::FILL_TO_RIGHT, 1);
        AutoShape& shape = ReadShape(ShapeValue::RECT, properties);
        const FillFormat& fill = *Get<FillFormat>(shape);
        ASSERT_EQ(fill.GetFillType(), FillFormat::GRADIENT);
        const GradientFill& gradient = *fill.GetGradientFill();
        std::vector<int> stops;
        for (const GradientStop& stop : gradient.GetGradientStops())
            stops.push_back(ToHex(stop.GetColor()));
        EXPECT_EQ(stops, expected.colors);
        EXPECT_EQ(gradient.GetGradientType(), expected.kind);
        // Angles are kept in 60000ths of a degree, so 90 degrees are 5400000.
        EXPECT_EQ(gradient.GetAngle(), expected.degrees * 60000);
        if (expected.kind == GradientFillValue::RECT)
            EXPECT_EQ(gradient.GetFillToRect(), Insets(0, 100000, 100000, 0));
    }
    Properties rainbow = colors;
    rainbow.Set(Id::FILL_TYPE, 4);
    // Each element is a colour and a position in 16.16 fixed point, so 0x8000 is 0.5 and 0x10000
    // is 1. These stops replace the two plain colours that are set as well.
    rainbow.SetData(Id::FILL_SHADE_COLORS,
                    MakeArray(8, {0xFF0000, 0, 0x00FF00, 0x8000, 0x0000FF, 0x10000}, 4, 2));
    const auto& stops = Get<FillFormat>(ReadShape(ShapeValue::RECT, rainbow))
                            ->GetGradientFill()
                            ->GetGradientStops();
    ASSERT_EQ(stops.size(), 3u);
    EXPECT_EQ(ToHex(stops[1].GetColor()), 0x00FF00);
    EXPECT_EQ(stops[1].GetPosition(), 0.5f);

    for (const auto& [type, mode] : {std::pair(2, ImageFill::TILE), {3, ImageFill::STRETCH}}) {
        Properties picture;
        picture.Set(Id::FILL_TYPE, type);
        picture.SetBlip(Id::FILL_BLIP, 4);
        const FillFormat& fill = *Get<FillFormat>(ReadShape(ShapeValue::RECT, picture));
        EXPECT_EQ(fill.GetFillType(), FillFormat::PICTURE);
        EXPECT_EQ(fill.GetImageFill()->GetMode(), mode);
        // The blip number 4 went through TestBlips, which adds a hundred.
        EXPECT_EQ(fill.GetImageId(), 104);
    }
    Properties pattern = colors;
    pattern.Set(Id::FILL_TYPE, 1);
    pattern.SetBlip(Id::FILL_BLIP, 1);
    const FillFormat& woven = *Get<FillFormat>(ReadShape(ShapeValue::RECT, pattern));
    EXPECT_EQ(woven.GetPatternFill()->GetStyle(), PatternImageValue::WEAVE);
    EXPECT_EQ(ToHex(woven.GetPatternFill()->GetBackColor()), BACK);
}

TEST_F(OfficeArtImporterTest, ReadsShadowsInColoursOfTheFill) {
    Properties properties;
    // Red is the lowest byte, 0xC8.
    properties.Set(Id::FILL_COLOR, 0x6496C8);  // 200, 150, 100
    // With 0x10000000 set, the lowest byte names the colour to start from, the next one what to do
    // and the third the number to do it with. 0x80 is 128, so 200 * 128 / 255 gives 100, or 0x64.
    // Adding 100 to 200 stops at 255. With 0x96, or 150, the channels 200 and 150 reach the limit
    // and become 255, and 100 becomes 0.
    const struct {
        int32_t color;
        int expected;
    } colors[] = {
        {0x123456, 0x563412},
        {0x10000000 | 0xF0 | 0x100 | 0x800000, 0x644B32},  // half as light
        {0x10000000 | 0xF0 | 0x300 | 0x640000, 0xFFFAC8},  // 100 more
        {0x10000000 | 0xF0 | 0x600 | 0x960000, 0xFFFF00},
        {0x10000000 | 0x05 | 0x200 | 0x000000, 0xFFFFFF},  // the desktop's, as light as can be
    };
    properties.SetFlag(officeart_flags::SHADOW, true);
    for (const auto& [color, expected] : colors) {
        properties.Set(Id::SHADOW_COLOR, color);
        const auto* shadow = Get<OuterShadowFormat>(ReadShape(ShapeValue::RECT, properties));
        ASSERT_TRUE(shadow);
        EXPECT_EQ(ToHex(shadow->GetColor()), expected);
        EXPECT_EQ(shadow->GetDirection(), 45 * 60000) << "it doesn't hide under its shape";
        // No offset was set, so the default of 25400 EMU to the right and down applies, whose
        // diagonal is 25400 * 1.4142 = 35921.
        EXPECT_EQ(shadow->GetDistance(), 35921);
        EXPECT_EQ(shadow->GetAlignment(), RectAlignmentValue::CTR);
    }
    properties.SetFlag(officeart_flags::SHADOW, false);
    EXPECT_FALSE(ReadShape(ShapeValue::RECT, properties).HasOuterShadowFormatIndex());
}

TEST_F(OfficeArtImporterTest, ReadsPicturesAndTexts) {
    Properties picture;
    picture.SetBlip(Id::PIB, 3);
    picture.SetFixed(Id::CROP_FROM_LEFT, 0.25f);
    picture.SetFixed(Id::PICTURE_CONTRAST, 0.5f);
    picture.SetText(Id::WZ_NAME, u"WordPictureWatermark1");
    picture.SetText(Id::WZ_DESCRIPTION, u"A cat");
    picture.SetFlag(officeart_flags::LOCK_ASPECT_RATIO, true);
    AutoShape& frame = ReadShape(ShapeValue::PICTURE_FRAME, picture);
    const ImageFormat& image = *Get<ImageFormat>(frame);
    EXPECT_EQ(image.GetImageIndex(), 103);
    EXPECT_EQ(image.GetCrop(), Insets(0, 0.25f, 0, 0));
    EXPECT_EQ(image.GetEffectKind(), ImageFormat::LUMINANCE);
    // A contrast of 1 changes nothing in the file, whereas the format has 0 for that, so 0.5
    // becomes -0.5.
    EXPECT_EQ(image.GetLuminanceContrast(), -0.5f);
    // Only the name of the shape tells that it is a watermark.
    EXPECT_TRUE(frame.GetWatermark());
    EXPECT_TRUE(frame.GetLockAspectRatio());
    EXPECT_EQ(ShapeDescription::Get(frame).text, u"A cat");

    Properties text;
    text.SetEmu(Id::DX_TEXT_LEFT, 10);
    text.Set(Id::ANCHOR_TEXT, TextValue::ANCHOR_MIDDLE_CENTERED);
    text.Set(Id::TXFL_TEXT_FLOW, 3);
    text.SetFlag(officeart_flags::FIT_SHAPE_TO_TEXT, true);
    const TextFormat& format = *Get<TextFormat>(ReadShape(ShapeValue::TEXT_BOX, text));
    // The order is top, left, bottom, right. Only the left one was set, the others are the
    // defaults in twips: 72 above and below, 144 at the right.
    EXPECT_EQ(format.GetInsets(), Insets(72, 10, 72, 144));
    // The file joins vertical and horizontal centring in one value, of which the anchor keeps the
    // vertical part.
    EXPECT_EQ(format.GetAnchor(), TextValue::ANCHOR_MIDDLE);
    EXPECT_EQ(format.GetTextFlow(), 1);
    EXPECT_TRUE(format.GetFitShapeToText());

    // Starts from the picture's properties on purpose: the type is a text shape, so the picture in
    // them must be ignored, as the last check shows.
    Properties wordArt = picture;
    wordArt.SetText(Id::GTEXT_UNICODE, u"Hello");
    wordArt.SetFixed(Id::GTEXT_SIZE, 36);
    wordArt.SetFixed(Id::GTEXT_SPACING, 1.5f);
    wordArt.SetFlag(officeart_flags::GTEXT_SHRINK_FIT, true);
    AutoShape& shape = ReadShape(ShapeValue::TEXT_PLAIN_TEXT, wordArt);
    const GeoTextFormat& geoText = *Get<GeoTextFormat>(shape);
    EXPECT_EQ(geoText.GetText(), u"Hello");
    // The size is kept in twentieths of a point: 36 * 20 = 720.
    EXPECT_EQ(geoText.GetFontSize(), 720);
    EXPECT_EQ(geoText.GetSpacing(), 1.5f);
    EXPECT_TRUE(geoText.GetTrimmed());
    EXPECT_FALSE(shape.HasImageFormatIndex());
}

// As other programs write them.
TEST_F(OfficeArtImporterTest, ReadsLinks) {
    // These literals need their s suffix, as a plain string would end at its first zero byte.
    const std::string head =
        "\xD0\xC9\xEA\x79\xF9\xBA\xCE\x11\x8C\x82\0\xAA\0\x4B\xA9\x0B\2\0\0\0"s;
    const std::string url = "\xE0\xC9\xEA\x79\xF9\xBA\xCE\x11\x8C\x82\0\xAA\0\x4B\xA9\x0B"s;
    const std::string file = "\3\3\0\0\0\0\0\0\xC0\0\0\0\0\0\0\x46"s;
    // Link data and the address expected from it. In the first damaged case the length reaches far
    // past the end, so only the one whole UTF-16 unit is kept and the odd byte behind it dropped.
    // Data that lacks its first byte, or is empty, gives an empty link. Some literals are split
    // because a hex escape would swallow a following letter such as a.
    const struct {
        std::string data;
        std::u16string link;
    } cases[] = {
        // The place stands in the address as well.
        {head + "\x0B\0\0\0"s + url + "\x0A\0\0\0a\0:\0#\0b\0\0\0\2\0\0\0b\0\0\0"s, u"a:#b"},
        // What is shown and where, then a place only.
        {head + "\x98\0\0\0\2\0\0\0x\0\0\0\2\0\0\0y\0\0\0\3\0\0\0_\0T\0\0\0"s, u"#_T"},
        {head + "\1\1\0\0\2\0\0\0a\0\0\0"s, u"a"},
        {head + "\1\0\0\0"s + file + "\1\0\4\0\0\0a.b\0"s + std::string(28, '\0'), u"../a.b"},
        {head + "\1\0\0\0"s + file + "\0\0\2\0\0\0?\0"s + std::string(24, '\0') +
             "\x08\0\0\0\2\0\0\0\3\0\x42\x6C"s,
         u"\u6C42"},
        // Damaged ones.
        {head + "\1\0\0\0"s + url + "\xFF\xFF\xFF\xFF"s + "a\0b"s, u"a"},
        {head.substr(1), u""},
        {"", u""},
    };
    for (const auto& test : cases) {
        Properties properties;
        properties.SetData(Id::PIHL_SHAPE, {test.data.begin(), test.data.end()});
        EXPECT_EQ(ShapeDescription::Get(ReadShape(ShapeValue::RECT, properties)).link, test.link);
    }
}

// As a text of commands with their numbers.
std::string GetCommands(const AutoShape& shape) {
    std::string text;
    const ShapePath& path = *shape.GetGeometry()->GetShapePath(0);
    for (int i = 0; i < path.GetSegmentCount(); ++i) {
        const Segment& command = *path.GetSegment(i);
        for (const char16_t letter : VMLPathReader::GetCommand(command.GetType()))
            text += static_cast<char>(letter);
        for (int k = 0; k < command.GetArgumentCount(); ++k)
            text += (k > 0 ? "," : "") +
                    std::to_string(static_cast<const Value*>(command.GetArgument(k))->GetValue());
        text += ' ';
    }
    return text;
}

TEST_F(OfficeArtImporterTest, JoinsTheVerticesOfAShape) {
    // The low bits of a segment count its repeats: 0x0003 draws three lines, and a curve takes
    // three points for each repeat. A count of 0 still moves or draws once. In the last case
    // 0x1FFF asks for far more lines than there are points, so reading stops there and even the
    // end command is left out.
    const struct {
        std::vector<int32_t> vertices;
        std::vector<int32_t> segments;
        std::string commands;
    } cases[] = {
        {{0, 0, 9, 0, 9, 9, 0, 9}, {0x4001, 0x0003, 0x6001, 0x8000}, "m0,0 l9,0 l9,9 l0,9 x e "},
        {{0, 0, 1, 1, 2, 2, 3, 3}, {0x4000, 0xAA00, 0x2001}, "m0,0 nf c1,1,2,2,3,3 "},
        // An arc takes its four points, so that the line behind it has its own.
        {{0, 0, 9, 9, 1, 2, 3, 4, 5, 5}, {0xA604, 0x0000}, "wr0,0,9,9,1,2,3,4 l5,5 "},
        // Hints for editors draw nothing.
        {{1, 1, 2, 2}, {0x4001, 0xAC00, 0x0001}, "m1,1 l2,2 "},
        // Guides aren't known, but have their place.
        {{INT32_MIN + 5, 7, 2, 2}, {0x4001, 0x0001}, "m0,7 l2,2 "},
        {{1, 1}, {0x4001, 0x1FFF, 0x8000}, "m1,1 "},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.commands);
        Properties properties;
        properties.Set(Id::GEO_LEFT, 100);
        properties.Set(Id::GEO_RIGHT, 300);
        properties.SetData(Id::P_VERTICES, MakeArray(8, expected.vertices, 4, 2));
        properties.SetData(Id::P_SEGMENT_INFO, MakeArray(2, expected.segments, 2, 1));
        // Both a shape without a preset and a number with no outline of its own must use the
        // vertices.
        for (const uint16_t type : {0, 100}) {
            AutoShape& shape = ReadShape(type, properties);
            EXPECT_EQ(GetCommands(shape), expected.commands);
            // The width is 300 - 100 = 200. Top and bottom weren't set and keep their defaults of
            // 0 and 21600.
            EXPECT_EQ(shape.GetGeometry()->GetShapePath(0)->GetCoordinateSpace()->GetRect(),
                      qro_graphics::Rect(100, 0, 200, 21600));
        }
    }
    // Without vertices, such a number falls back to a rectangle.
    EXPECT_EQ(ReadShape(100, {}).GetShapeType(), ShapeValue::RECT);

    // The points of a preset outline may have been moved.
    Properties moved;
    moved.SetData(Id::P_VERTICES, MakeArray(8, {1, 2, 3, 4, 5, 6}, 4, 2));
    AutoShape& square = ReadShape(ShapeValue::RECT, moved);
    EXPECT_EQ(square.GetShapeType(), ShapeValue::CUSTOM);
    // Only three points are given, so the fourth corner, 0,21600, comes from the preset rectangle,
    // as do the commands. Since the outline is no longer the preset one, the type becomes custom.
    EXPECT_EQ(GetCommands(square), "m1,2 l3,4,5,6,0,21600 x e ");

    Properties rounded;
    rounded.Set(Id::ADJUST_VALUE, 3600);
    // Adjustments are turned from parts of 21600 into parts of 100000: 3600 / 21600 * 100000 =
    // 16666.67, cut to 16666. A plain rectangle has nothing to adjust and ignores the value.
    EXPECT_EQ(ReadShape(ShapeValue::ROUND_RECT, rounded).GetAdjustValue()->GetValues(),
              std::vector{16666});
    EXPECT_FALSE(ReadShape(ShapeValue::RECT, rounded).GetAdjustValue());
}

TEST_F(OfficeArtImporterTest, TellsTheDocumentWhereShapesStand) {
    Properties properties;
    properties.Set(Id::POSH, OfficeArtAnchor::CENTER);
    properties.Set(Id::POSRELV, OfficeArtAnchor::PAGE);
    properties.SetEmu(Id::DY_WRAP_DIST_TOP, 20);
    properties.SetFlag(officeart_flags::BEHIND_DOCUMENT, true);
    properties.SetFlag(officeart_flags::LAYOUT_IN_CELL, false);
    properties.SetData(Id::P_WRAP_POLYGON_VERTICES, MakeArray(8, {0, 0, 5, 0, 5, 6}, 4, 2));
    ReadShape(ShapeValue::RECT, properties);
    const OfficeArtAnchor& anchor = anchors_.at(1);
    EXPECT_EQ(anchor.horizontalAlignment, OfficeArtAnchor::CENTER);
    EXPECT_EQ(anchor.horizontalRelation, OfficeArtAnchor::TEXT);
    EXPECT_EQ(anchor.verticalRelation, OfficeArtAnchor::PAGE);
    // Only the top was set; 180 twips at the left and right and 0 below are the defaults.
    EXPECT_EQ(anchor.wrapDistance, Insets(20, 180, 0, 180));
    EXPECT_TRUE(anchor.isBehindText);
    EXPECT_FALSE(anchor.isLaidOutInCell);
    EXPECT_TRUE(anchor.allowsOverlap);
    EXPECT_EQ(anchor.wrapPolygon, (std::vector<Point>{{0, 0}, {5, 0}, {5, 6}}));
}

TEST_F(OfficeArtImporterTest, ReadsPicturesInLines) {
    // An inline picture is read on its own: the shape comes first and its blip entry right behind
    // it, without a drawing group or a byte for the drawing.
    OfficeArtImporter importer(drawings_, blips_, *this);
    ByteWriter writer;
    WriteShape(writer, {.type = ShapeValue::PICTURE_FRAME, .id = 1, .anchor = 1});
    {
        const Scope entry(writer, Record::FBSE);
        writer.WriteZeros(4);
    }
    Shape* shape = importer.ImportInline(writer.GetBytes(), *drawings_.GetDrawingContainer(1));
    ASSERT_TRUE(shape);
    // No blip number was set in the shape, so the image can only come from the entry behind it.
    EXPECT_EQ(Get<ImageFormat>(*shape)->GetImageIndex(), 55);
    EXPECT_EQ(drawings_.GetDrawingContainer(1)->FindShape(shape->GetShapeId()), shape);
    // The text already says where an inline picture stands, so the client isn't asked to anchor
    // it, although the shape has an anchor record.
    EXPECT_TRUE(anchors_.empty());
    EXPECT_FALSE(importer.ImportInline({}, *drawings_.GetDrawingContainer(0)));
}

TEST_F(OfficeArtImporterTest, SurvivesDamagedDrawings) {
    ByteWriter writer;
    { const Scope group(writer, Record::DGG_CONTAINER); }
    writer.WriteUInt8(0);
    // Far more levels than may be nested, to show that neither the reading nor the resulting
    // groups follow the file down without limit.
    constexpr int DEPTH = 20000;
    const size_t begin = writer.GetPosition();
    // The lengths reach far beyond the end.
    for (int i = 0; i < DEPTH; ++i) {
        // The header is written by hand because Scope would fill in the true length.
        writer.WriteUInt16(0xF);
        writer.WriteUInt16(i == 0 ? Record::DG_CONTAINER : Record::SPGR_CONTAINER);
        writer.WriteUInt32(0xFFFFFFF0);
        if (i > 0)
            WriteShape(writer, {.id = i, .flags = GROUP});
    }
    WriteShape(writer, {.id = DEPTH});
    Import(writer);
    int depth = 0;
    for (const Shape* shape = shapes_.at(DEPTH); shape->GetParent(); shape = shape->GetParent())
        ++depth;
    // The innermost shape isn't lost but ends up in the deepest group allowed.
    EXPECT_EQ(depth, GroupShape::MAX_GROUP_NESTING);

    // Cut anywhere, a drawing gives what is whole.
    const std::span<const uint8_t> bytes = writer.GetBytes();
    // Starts with nothing behind the byte for the drawing and adds one byte at a time, so cuts
    // fall inside headers as well as contents. There is nothing to compare: each import just has
    // to return.
    for (size_t size = begin; size < begin + 200; ++size)
        OfficeArtImporter(drawings_, blips_, *this).Import(bytes.first(size));
}

TEST(OfficeArtPropertiesTest, MergesTables) {
    Properties first;
    first.SetFlag(officeart_flags::HIDDEN, true);
    first.SetFlag(officeart_flags::ALLOW_OVERLAP, true);
    first.Set(Id::LINE_WIDTH, 1);
    first.SetText(Id::WZ_NAME, u"Name");
    Properties second;
    second.SetFlag(officeart_flags::ALLOW_OVERLAP, false);
    second.Set(Id::LINE_WIDTH, 2);
    // Values of the second table win and whatever it doesn't set stays. Flags are merged one by
    // one, so HIDDEN survives although the second table sets another flag.
    first.Merge(second);
    EXPECT_EQ(first.GetFlag(officeart_flags::HIDDEN), true);
    EXPECT_EQ(first.GetFlag(officeart_flags::ALLOW_OVERLAP), false);
    // A flag that neither table sets has no value, which differs from false and lets a default
    // apply.
    EXPECT_EQ(first.GetFlag(officeart_flags::BEHIND_DOCUMENT), std::nullopt);
    EXPECT_EQ(first.Get(Id::LINE_WIDTH), 2);
    EXPECT_EQ(first.GetText(Id::WZ_NAME), u"Name");
}

// Programs leave the header of an array out of its length.
TEST(OfficeArtPropertiesTest, FindsWhatFollowsAnArray) {
    // The element size 0xFFF0 stands for two numbers of two bytes each, so the data takes 6 + 4 *
    // 2 = 14 bytes.
    const std::vector<uint8_t> points = MakeArray(0xFFF0, {0xFFFF, 1, 2, 3}, 2, 2);
    // The lengths are 14 and 8. Both must give the whole array, otherwise the name would be read
    // six bytes too early in the second case.
    for (const size_t length : {points.size(), points.size() - 6}) {
        ByteWriter writer;
        {
            const Scope table(writer, Record::FOPT, 3, 2);
            // The highest bit says that the number after the id is a length, and that the data
            // follows the table in the order of its entries.
            writer.WriteUInt16(0x8000 | static_cast<uint16_t>(Id::P_VERTICES));
            writer.WriteUInt32(static_cast<uint32_t>(length));
            writer.WriteUInt16(0x8000 | static_cast<uint16_t>(Id::WZ_NAME));
            writer.WriteUInt32(6);
            writer.WriteBytes(points);
            // The explicit length of 3 keeps the closing zero, which makes the 6 bytes announced
            // above. The text that is read back comes without it.
            writer.WriteText(std::u16string_view(u"ab\0", 3));
        }
        qro_base::ByteReader reader(writer.GetBytes());
        Properties properties;
        properties.Read(*Record::Read(reader));
        EXPECT_EQ(properties.GetData(Id::P_VERTICES).size(), points.size());
        EXPECT_EQ(properties.GetText(Id::WZ_NAME), u"ab");
    }
}

}  // namespace
