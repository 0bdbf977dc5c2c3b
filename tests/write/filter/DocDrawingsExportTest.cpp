/*
 * Builds documents with shapes in memory, saves them in the binary format, imports the file again
 * and compares what came back. builder_ fills session_, SaveAndOpen exports it to saved.doc and
 * puts the imported copy into opened_, and the checks read opened_ through GetNodes, GetShape and
 * GetText. Shapes are reached through their nodes in the text of a story, so the order there links
 * input and result. Two tests also look into the saved file itself. Where the format can't hold
 * something, the expected values show what takes its place.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <memory>
#include <string>
#include <utility>

#include "common/OleData.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "ctrl/IBitmapBuilder.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeStyle.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/TextRange.h"
#include "write/filter/doc/records/FTXBXS.h"
#include "write/filter/doc/records/PICF.h"
#include "write/filter/doc/write/DocExporter.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {
namespace {

using qro_drawing::Shape;
using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;
using test_support::TestFilterSession;

// Draws every shape as a small bitmap, with some room around it.
class TestBitmaps final : public qro_filter::IBitmapBuilder {
public:
    qro_graphics::Bitmap* CreateBitmap(qro_filter::DocumentSession&, Shape*, bool) override {
        // The pixels have nothing to do with the size of the shape. The size that a drawn shape
        // gets in the document is tested through GetExtentBounds instead.
        return qro_graphics::BitmapFactory::instance->Create(4, 3,
                                                             qro_graphics::BitmapType::ARGB_8888);
    }
    qro_graphics::Bitmap* CreateBitmap(qro_filter::DocumentSession& session, Shape* shape, int,
                                       bool limit) override {
        return CreateBitmap(session, shape, limit);
    }
    qro_graphics::Rect GetExtentBounds(qro_filter::DocumentSession&, Shape* shape, ShapePosition*,
                                       int) override {
        // The added 100 makes the drawn extent differ from the bounds: a shape of 2000 by 1000
        // gives 2100 by 1100. That way a test can tell which of the two the export used.
        return {0, 0, shape->GetBounds().width + 100, shape->GetBounds().height + 100};
    }
    qro_graphics::Insets GetLayoutExtent(qro_filter::DocumentSession&, Shape*, int) override {
        return {};
    }
};

// Shapes, saved and opened again.
class DocDrawingsExport : public testing::Test {
protected:
    // Runs once, before the fixture of the first test is built, so the platform and the fonts are
    // ready when session_ is made.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // The exporter owns the bitmaps.
    void SaveAndOpen(TestBitmaps* bitmaps = nullptr) {
        // The name is the same for each call, so a second call in one test writes over the first
        // file and replaces opened_. session_ stays the source and can be changed and saved again.
        const std::string path = folder_.GetPath("saved.doc");
        DocExporter exporter;
        exporter.Init(&session_, bitmaps, path, &session_);
        ASSERT_TRUE(exporter.DoFilter());
        opened_ = std::make_unique<TestFilterSession>(path, folder_.GetPath());
        DocImportFilter filter;
        ASSERT_EQ(opened_->Import(filter), 0);
    }
    // Those of a story of the opened document, in the order of the text.
    const std::vector<qro_write::ShapeNode*>& GetNodes(const qro_write::Story& story) const {
        return story.GetShapeNodeList();
    }
    Shape& GetShape(const qro_write::ShapeNode& node) const {
        // The node holds only the number of its shape. The result is dereferenced at once, so the
        // shape must exist in the opened document.
        return *opened_->document.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    }
    std::u16string GetText(const Shape& shape) const {
        // The box holds only the id of a story, and the words stand in that story. A shape without
        // a box gives an empty string, which some tests use to show that no text came along.
        const auto* box = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
        std::u16string text;
        uint64_t remaining = UINT64_MAX;
        if (box)
            opened_->document.GetStory(box->GetStoryId())
                ->GetRootNode()
                ->FillContents(text, 0, remaining);
        return text;
    }

    // The format of paragraphs in a list whose bullet is this picture.
    int AddListOf(int picture) {
        // Formats refer to each other by index, so the chain is built from the inside out: level,
        // definition, instance, reference and at last the paragraph format. Each registration
        // returns the index that the next step needs. Only level 0 is defined, and the reference
        // names this level.
        qro_write::NumberingManager& lists = session_.document.GetNumberingManager();
        qro_text::NumberingFormat level;
        level.SetPictureBulletId(picture);
        level.SetRunFormatIndex(builder_.Add(qro_text::RunFormat()));
        qro_write::NumberingDef definition;
        definition.SetLevel(0, lists.GetNumberingFormats().Register(level));
        const int list = lists.GetNumberingInstances().Register(
            {lists.GetNumberingDefs().Register(definition), lists.IncreaseSerialNumber()});
        qro_text::ParagraphFormat format;
        format.SetNumberingRefIndex(builder_.AddNumberingRef(list, 0));
        return builder_.Add(format);
    }

    // The order matters: session_ takes its paths from folder_, and builder_ works on the document
    // of session_. Destruction runs the other way, so both sessions go before the folder.
    test_support::TemporaryFolder folder_;
    TestFilterSession session_{folder_.GetPath("open.txt"), folder_.GetPath()};
    test_support::DocumentBuilder builder_{session_.document};
    std::unique_ptr<TestFilterSession> opened_;
};

// The first shape in the text lies on top.
TEST_F(DocDrawingsExport, KeepsFloatingShapes) {
    // Three shapes share out the properties to keep: the first has offsets, one of them negative,
    // the second has alignments and other frames to measure from, and the third is locked and may
    // not overlap. Their z-orders fall from 30 to 10 in the order of the text.
    ShapePosition positions[3];
    positions[0].SetWrapType(ShapePositionValue::SQUARE);
    positions[0].SetWrapText(ShapePositionValue::LARGEST);
    positions[0].SetXOffset(1000);
    positions[0].SetYOffset(-300);
    positions[0].SetDistanceLeft(20);
    positions[0].SetZOrder(30);
    positions[1].SetWrapType(ShapePositionValue::BEHIND_TEXT);
    positions[1].SetHorizontalRelativeFrom(AnchorValue::PAGE);
    positions[1].SetVerticalRelativeFrom(AnchorValue::MARGIN);
    positions[1].SetXAlignment(AnchorValue::X_CENTER);
    positions[1].SetYAlignment(AnchorValue::Y_BOTTOM);
    positions[1].SetZOrder(20);
    positions[2].SetWrapType(ShapePositionValue::TOP_AND_BOTTOM);
    positions[2].SetAllowOverlap(false);
    positions[2].SetLocked(true);
    positions[2].SetZOrder(10);
    builder_.BeginParagraph();
    // The text before each shape gives every one its own place, so the nodes come back in the
    // order of the array.
    for (const ShapePosition& position : positions) {
        builder_.AddText(u"text");
        qro_drawing::Shape& shape = builder_.AddShape(2000, 1000, &position);
        // The z-order serves as a name here: 30 marks the first shape, which gets a quarter turn.
        shape.SetRotation(position.GetZOrder() == 30 ? 90 : 0);
        // Only the third shape is locked. It is turned and flipped together, as the angle of 45
        // must also survive with a flip.
        if (position.GetLocked()) {
            shape.SetRotation(45);
            shape.SetFlipHorizontal(true);
        }
    }
    builder_.EndParagraph();
    SaveAndOpen();

    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), std::size(positions));
    for (size_t index = 0; index < nodes.size(); ++index) {
        SCOPED_TRACE(index);
        const ShapePosition& read = nodes[index]->GetShapePosition();
        const ShapePosition& expected = positions[index];
        EXPECT_EQ(read.GetWrapType(), expected.GetWrapType());
        EXPECT_EQ(read.GetWrapText(), expected.GetWrapText());
        EXPECT_EQ(read.GetHorizontalRelativeFrom(), expected.GetHorizontalRelativeFrom());
        EXPECT_EQ(read.GetVerticalRelativeFrom(), expected.GetVerticalRelativeFrom());
        EXPECT_EQ(read.GetXAlignment(), expected.GetXAlignment());
        EXPECT_EQ(read.GetYAlignment(), expected.GetYAlignment());
        EXPECT_EQ(read.GetXOffset(), expected.GetXOffset());
        EXPECT_EQ(read.GetYOffset(), expected.GetYOffset());
        EXPECT_EQ(read.GetAllowOverlap(), expected.GetAllowOverlap());
        EXPECT_EQ(read.GetLocked(), expected.GetLocked());
        // Only the order is kept, not the numbers: 30, 20 and 10 come back as 3, 2 and 1.
        EXPECT_EQ(read.GetZOrder(), 3 - static_cast<int>(index));
        EXPECT_EQ(GetShape(*nodes[index]).GetBounds().width, 2000);
        EXPECT_EQ(GetShape(*nodes[index]).GetBounds().height, 1000);
    }
    // Checked for the first shape alone, as it is the only one for which the test sets a distance.
    EXPECT_EQ(nodes[0]->GetShapePosition().GetDistanceLeft(), 20);
    EXPECT_EQ(GetShape(*nodes[0]).GetRotation(), 90);
    EXPECT_EQ(GetShape(*nodes[2]).GetRotation(), 45);
}

// The file knows lengths only.
TEST_F(DocDrawingsExport, KeepsAddressesOfPictures) {
    ShapePosition position;
    position.SetWrapType(ShapePositionValue::SQUARE);
    builder_.BeginParagraph();
    // One picture floats and the other, without a position, stands in the line. The cast gives
    // both elements of the list the same type, which a bare nullptr wouldn't.
    for (const ShapePosition* place : {&position, static_cast<ShapePosition*>(nullptr)}) {
        Shape& picture = builder_.AddShape(2000, 1000, place);
        picture.AsAutoShape()->SetShapeType(qro_drawing::ShapeValue::PICTURE_FRAME);
        qro_drawing::ShapeDescription::SetSource(picture, u"http://a.b/c.png");
    }
    builder_.EndParagraph();
    SaveAndOpen();
    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 2u);
    for (const qro_write::ShapeNode* node : nodes)
        EXPECT_EQ(qro_drawing::ShapeDescription::Get(GetShape(*node)).source, u"http://a.b/c.png");
}

// Lines have one colour there.
TEST_F(DocDrawingsExport, KeepsAColorOfPaintedLines) {
    using qro_common::ColorValue;
    using qro_common::FillFormat;
    // Red occurs in both paints, green only as the first stop of the gradient. So a gradient that
    // came back with its last colour would be noticed.
    const ColorValue::Rgb red(255, 0, 0);
    const ColorValue::Rgb green(0, 255, 0);
    FillFormat pattern;
    pattern.SetFillType(FillFormat::PATTERN);
    qro_common::PatternFill strokes;
    strokes.SetForeColor(red);
    pattern.SetPatternFill(strokes);
    FillFormat gradient;
    gradient.SetFillType(FillFormat::GRADIENT);
    qro_common::GradientFill stops;
    stops.SetGradientStops({{green, 0}, {red, 1}});
    gradient.SetGradientFill(stops);
    ShapePosition position;
    position.SetWrapType(ShapePositionValue::SQUARE);
    // A shape refers to its line by index, so the format has to be registered in the document
    // before the shape can use it.
    const auto& formats = session_.document.GetDrawingGroupContainer().GetFormatManager();
    builder_.BeginParagraph();
    for (const FillFormat& paint : {pattern, gradient}) {
        qro_common::LineFormat line;
        line.SetFillFormat(paint);
        builder_.AddShape(2000, 1000, &position)
            .SetLineFormatIndex(formats.GetLineFormats().Register(line));
    }
    builder_.EndParagraph();
    SaveAndOpen();

    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 2u);
    // The index belongs to the opened document, so it has to be looked up in the formats of
    // opened_, not in those of session_.
    const auto getColor = [&](const qro_write::ShapeNode& node) {
        return opened_->document.GetDrawingGroupContainer()
            .GetFormatManager()
            .GetLineFormats()
            .Get(GetShape(node).GetLineFormatIndex())
            ->GetFillFormat()
            .GetColor();
    };
    // A pattern leaves the colour of its strokes behind, a gradient the colour of its first stop,
    // at 0.
    EXPECT_EQ(getColor(*nodes[0]), qro_common::Color(red));
    EXPECT_EQ(getColor(*nodes[1]), qro_common::Color(green));
}

// Other programs paint the frame of a picture in a line with the colour of that border.
TEST_F(DocDrawingsExport, GivesBordersOfPicturesTheNearestColor) {
    using qro_common::ColorValue;
    // Each colour stands with the index expected in the file. The second is not quite white but
    // must give the same 8 as white, which shows that the nearest entry is taken and no exact
    // match is needed.
    constexpr std::pair<ColorValue::Rgb, int> CASES[] = {
        {{255, 255, 255}, 8}, {{250, 250, 240}, 8}, {{200, 10, 10}, 6}, {{0, 0, 0}, 1}};
    builder_.BeginParagraph();
    for (const auto& [color, index] : CASES) {
        qro_common::FillFormat paint;
        paint.SetColor(color);
        qro_common::LineFormat line;
        line.SetFillFormat(paint);
        line.SetWidth(60);
        // Without a position the picture stands in the line.
        Shape& picture = builder_.AddShape(2000, 1000);
        picture.AsAutoShape()->SetShapeType(qro_drawing::ShapeValue::PICTURE_FRAME);
        picture.SetLineFormatIndex(session_.document.GetDrawingGroupContainer()
                                       .GetFormatManager()
                                       .GetLineFormats()
                                       .Register(line));
    }
    builder_.EndParagraph();
    SaveAndOpen();

    // The index is read from the bytes of the file, so this must come after SaveAndOpen. Binary
    // mode keeps the bytes as they are on every platform.
    std::ifstream file(folder_.GetPath("saved.doc"), std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(file), {});
    // The length is given because the literal contains zero bytes, at the first of which the
    // string would otherwise end.
    const std::string header("\x44\0\x64\0", 4);  // its size, and that a shape follows
    constexpr size_t COLOR_OF_TOP_BORDER = 44;
    size_t place = 0;
    for (const auto& [color, index] : CASES) {
        // Each search starts one byte behind the last match, so the headers are met one after the
        // other and have to stand in the file in the order of the cases.
        place = bytes.find(header, place + 1);
        // When nothing is found, find gives the largest value of its type, which fails here as
        // well. The check also keeps the read below inside the file.
        ASSERT_LT(place, bytes.size() - PICF::SIZE);
        EXPECT_EQ(bytes[place + COLOR_OF_TOP_BORDER], index);
    }
}

TEST_F(DocDrawingsExport, MeasuresOffsetsInPercent) {
    // The page size is needed because the export turns shares of the page into lengths.
    qro_write::SectionProperties page;
    page.SetPageWidth(10000);
    page.SetPageHeight(20000);
    builder_.SetSectionProperties(page);
    ShapePosition position;
    position.SetWrapType(ShapePositionValue::SQUARE);
    position.SetHorizontalRelativeFrom(AnchorValue::PAGE);
    position.SetVerticalRelativeFrom(AnchorValue::PAGE);
    position.SetXOffsetIsPercentage(true);
    // The value is a fraction and not a number up to 100. A quarter of the width of 10000 gives
    // the 2500 expected below, and a tenth of the height of 20000 gives 2000.
    position.SetXOffset(0.25f);
    position.SetYOffsetIsPercentage(true);
    position.SetYOffset(0.1f);
    builder_.BeginParagraph();
    builder_.AddShape(2000, 1000, &position);
    builder_.EndParagraph();
    SaveAndOpen();
    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 1u);
    EXPECT_EQ(nodes[0]->GetShapePosition().GetXOffset(), 2500);
    EXPECT_EQ(nodes[0]->GetShapePosition().GetYOffset(), 2000);
}

// The file knows no margins to measure from.
TEST_F(DocDrawingsExport, MeasuresMarginsFromThePage) {
    // The four margins all differ, so a mix-up of sides changes the result. The right margin
    // begins at 10000 - 2400 = 7600 and the bottom one at 20000 - 1600 = 18400.
    qro_write::SectionProperties page;
    page.SetPageWidth(10000);
    page.SetPageHeight(20000);
    page.SetLeftMargin(3000);
    page.SetRightMargin(2400);
    page.SetTopMargin(1500);
    page.SetBottomMargin(1600);
    builder_.SetSectionProperties(page);
    // x and y are the offsets expected from the corner of the page. Without alignment the offset
    // is added to the start of the margin: 7600 + 100 = 7700. With alignment the offsets don't
    // count: right in the left margin gives 3000 - 2000 = 1000, and centred in the right one 7600
    // + (2400 - 2000) / 2 = 7800. The last case turns the shape by 90 degrees about its centre, so
    // the centred position stays the same.
    const struct {
        AnchorValue::TYPE horizontal;
        AnchorValue::X_ALIGNMENT xAlignment;
        AnchorValue::TYPE vertical;
        AnchorValue::Y_ALIGNMENT yAlignment;
        float x;
        float y;
        float rotation = 0;
    } cases[] = {
        {AnchorValue::LEFT_MARGIN, AnchorValue::X_NONE, AnchorValue::TOP_MARGIN,
         AnchorValue::Y_NONE, 100, 200},
        {AnchorValue::RIGHT_MARGIN, AnchorValue::X_NONE, AnchorValue::BOTTOM_MARGIN,
         AnchorValue::Y_NONE, 7700, 18600},
        {AnchorValue::LEFT_MARGIN, AnchorValue::X_RIGHT, AnchorValue::TOP_MARGIN,
         AnchorValue::Y_BOTTOM, 1000, 500},
        {AnchorValue::RIGHT_MARGIN, AnchorValue::X_CENTER, AnchorValue::BOTTOM_MARGIN,
         AnchorValue::Y_CENTER, 7800, 18700},
        {AnchorValue::RIGHT_MARGIN, AnchorValue::X_CENTER, AnchorValue::BOTTOM_MARGIN,
         AnchorValue::Y_CENTER, 7800, 18700, 90},
    };
    builder_.BeginParagraph();
    for (const auto& test : cases) {
        ShapePosition position;
        position.SetWrapType(ShapePositionValue::SQUARE);
        position.SetHorizontalRelativeFrom(static_cast<uint8_t>(test.horizontal));
        position.SetVerticalRelativeFrom(static_cast<uint8_t>(test.vertical));
        position.SetXAlignment(static_cast<int8_t>(test.xAlignment));
        position.SetYAlignment(static_cast<int8_t>(test.yAlignment));
        // Set in every case, also in those with an alignment, to show that an alignment wins over
        // the offset.
        position.SetXOffset(100);
        position.SetYOffset(200);
        builder_.AddShape(2000, 1000, &position).SetRotation(test.rotation);
    }
    builder_.EndParagraph();
    SaveAndOpen();
    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), std::size(cases));
    for (size_t index = 0; index < nodes.size(); ++index) {
        SCOPED_TRACE(index);
        const ShapePosition& read = nodes[index]->GetShapePosition();
        // Each shape comes back measured from the page and without alignment, so the offsets alone
        // must describe its place.
        EXPECT_EQ(read.GetHorizontalRelativeFrom(), AnchorValue::PAGE);
        EXPECT_EQ(read.GetVerticalRelativeFrom(), AnchorValue::PAGE);
        EXPECT_EQ(read.GetXAlignment(), AnchorValue::X_NONE);
        EXPECT_EQ(read.GetYAlignment(), AnchorValue::Y_NONE);
        EXPECT_EQ(read.GetXOffset(), cases[index].x);
        EXPECT_EQ(read.GetYOffset(), cases[index].y);
    }
}

// Notes can't hold shapes.
TEST_F(DocDrawingsExport, DrawsShapesInLinesOfNotes) {
    builder_.BeginParagraph();
    // The note brings its own story with the word in it. The shape goes into a further paragraph
    // of that story, not into the body.
    const qro_write::Note& note = builder_.AddFootnote(u"note");
    builder_.EndParagraph();
    builder_.BeginStory(*session_.document.GetStory(note.GetId()));
    builder_.BeginParagraph();
    builder_.AddShape(2000, 1000);
    builder_.EndParagraph();
    builder_.EndStory();
    // The only test here that passes a builder of bitmaps, as its shape has to be drawn.
    SaveAndOpen(new TestBitmaps);
    std::vector<const qro_write::ShapeNode*> nodes;
    // Goes through all stories and counts the nodes together, so the picture must turn up exactly
    // once, wherever the import puts it. GetNodes returns a reference, so both iterators belong to
    // the same list.
    for (const qro_write::Story* story : opened_->document.GetOriginalStories())
        nodes.insert(nodes.end(), GetNodes(*story).begin(), GetNodes(*story).end());
    ASSERT_EQ(nodes.size(), 1u);
    const Shape& picture = GetShape(*nodes[0]);
    // The size is that of the extent from TestBitmaps, 2000 + 100 by 1000 + 100, and not that of
    // the shape.
    EXPECT_EQ(picture.GetBounds().width, 2100);
    EXPECT_EQ(picture.GetBounds().height, 1100);
    EXPECT_TRUE(picture.HasImageFormatIndex());
}

// Other programs look for the object in a text box that its picture names.
TEST_F(DocDrawingsExport, KeepsEmbeddedObjectsWithFloatingPictures) {
    ShapePosition floating;
    floating.SetWrapType(ShapePositionValue::SQUARE);
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    // The test doesn't delete the object after it has handed it to the field.
    auto* object = new qro_common::OleData();
    object->SetData({'P', 'K', 3, 4});
    // The calls must keep this order: begin, the instruction, the separator, the result, the end.
    // The picture stands between separator and end and so is the result of the field.
    builder_.BeginField().SetData(qro_write::Field::EMBED, object);
    builder_.AddText(u" EMBED Excel.Sheet.12 ");
    builder_.SeparateField();
    builder_.AddShape(2000, 1000, &floating).SetShapeType(qro_drawing::ShapeValue::PICTURE_FRAME);
    builder_.EndField();
    builder_.AddText(u"b");
    builder_.EndParagraph();
    builder_.BeginParagraph();
    builder_.AddTextBox(builder_.AddShape(2000, 1000, &floating), u"box");
    builder_.EndParagraph();
    SaveAndOpen();

    // Reads the saved file a second time, without the import, to see the text boxes as the file
    // holds them.
    DocReader reader(folder_.GetPath("saved.doc"), {});
    ASSERT_EQ(reader.ReadDoc(), 0);
    // There are two although the document has only one box with words: the other belongs to the
    // picture of the object. The checks at the end show that the import doesn't turn it into text
    // of that picture.
    EXPECT_EQ(TextRange::ReadAll(reader, FIB::PLCFTXBX_TXT, FIB::TEXT_BOXES, FTXBXS::SIZE).size(),
              2u);
    EXPECT_EQ(opened_->GetBodyText(),
              u"a\u0013 EMBED Excel.Sheet.12 \u0014\u0001\u0015b\n\u0001\n");
    const qro_write::Story& body = *opened_->document.GetMainStory();
    const auto& fields = body.GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 1u);
    const auto* kept =
        static_cast<const qro_common::OleData*>(fields[0]->GetData(qro_write::Field::EMBED));
    ASSERT_NE(kept, nullptr);
    EXPECT_EQ(kept->GetData(), (std::vector<uint8_t>{'P', 'K', 3, 4}));
    const auto& nodes = GetNodes(body);
    ASSERT_EQ(nodes.size(), 2u);
    // The test sets no shape in the object. The import has to connect it with the picture that
    // stands in its field.
    EXPECT_EQ(nodes[0]->GetShapeId(), kept->GetShapeId());
    EXPECT_EQ(nodes[0]->GetShapePosition().GetWrapType(), ShapePositionValue::SQUARE);
    EXPECT_EQ(GetText(GetShape(*nodes[0])), u"");
    EXPECT_EQ(GetText(GetShape(*nodes[1])), u"box\n");
}

TEST_F(DocDrawingsExport, KeepsEmbeddedObjectsInGroups) {
    using qro_drawing::ShapeDescription;
    ShapePosition floating;
    floating.SetWrapType(ShapePositionValue::SQUARE);
    // The builder has no call for groups, so the group is made by hand in this container.
    auto& drawing = *session_.document.GetDrawingGroupContainer().GetDrawingContainer(0);
    builder_.BeginParagraph();
    // Only reserves a place in the text. Its node is pointed at the group further down.
    builder_.AddShape(3000, 1000, &floating);
    builder_.AddTextBox(builder_.AddShape(2000, 1000, &floating), u"box");
    builder_.EndParagraph();
    auto* group = new qro_drawing::GroupShape();
    // The group needs its number before the node can refer to it.
    group->SetShapeId(drawing.IncreaseLastShapeId());
    group->SetSize(3000, 1000);
    drawing.AddShape(group, nullptr);
    // From here on the first node shows the group instead of the shape that the builder made. The
    // text box behind it keeps its own node.
    GetNodes(*session_.document.GetMainStory())[0]->SetShapeId(group->GetShapeId());
    // The number gives each member its place and its data: member 1 stands at 1000 with the bytes
    // 1 and 3, member 2 at 2000 with 2 and 3. So swapped objects would be noticed.
    for (const uint8_t byte : {1, 2}) {
        Shape* member = drawing.Create(qro_drawing::ShapeValue::PICTURE_FRAME, true, false);
        member->SetBounds({byte * 1000.0f, 0, 1000, 1000});
        drawing.AddShape(member, group);
        auto object = std::make_shared<qro_common::OleData>();
        object->SetData({byte, 3});
        object->SetProgId(u"Some.Program");
        ShapeDescription::SetObject(*member, std::move(object));
    }
    // A shape that was ungrouped has no field, either, but gets one.
    builder_.BeginParagraph();
    auto ungrouped = std::make_shared<qro_common::OleData>();
    ungrouped->SetData({3});
    ShapeDescription::SetObject(builder_.AddShape(2000, 1000, &floating), std::move(ungrouped));
    builder_.EndParagraph();
    SaveAndOpen();

    const qro_write::Story& body = *opened_->document.GetMainStory();
    const auto& nodes = GetNodes(body);
    ASSERT_EQ(nodes.size(), 3u);
    EXPECT_EQ(GetText(GetShape(*nodes[1])), u"box\n");
    // The one field belongs to the ungrouped shape. Objects in a group come back on their members
    // and get no field in the text.
    ASSERT_EQ(body.GetFieldManager().GetAllFields().size(), 1u);
    EXPECT_TRUE(body.GetFieldManager().GetAllFields()[0]->GetData(qro_write::Field::EMBED));
    const qro_drawing::GroupShape* opened = GetShape(*nodes[0]).AsGroupShape();
    ASSERT_TRUE(opened);
    ASSERT_EQ(opened->GetChildCount(), 2);
    for (const uint8_t byte : {1, 2}) {
        // Members must keep their order, as the child at 0 is expected to hold the byte 1.
        const Shape& member = *opened->GetChild(byte - 1);
        const auto& object = ShapeDescription::Get(member).object;
        ASSERT_TRUE(object);
        EXPECT_EQ(object->GetData(), (std::vector<uint8_t>{byte, 3}));
        EXPECT_EQ(object->GetProgId(), u"Some.Program");
        // No text may show up in a picture for the sake of its object.
        EXPECT_EQ(GetText(member), u"");
    }
}

TEST_F(DocDrawingsExport, KeepsTextBoxes) {
    ShapePosition floating;
    floating.SetWrapType(ShapePositionValue::SQUARE);
    // Each box gets a paragraph of its own, in whatever story the builder is in at the time. That
    // is why the same helper serves the body and the header.
    const auto add = [&](const std::u16string& text) {
        builder_.BeginParagraph();
        builder_.AddTextBox(builder_.AddShape(2000, 1000, &floating), text);
        builder_.EndParagraph();
    };
    qro_write::SectionProperties properties;
    const qro_write::Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"head");
    properties.SetDefaultHeader(header.GetId());
    builder_.SetSectionProperties(properties);
    add(u"first");
    add(u"second");
    // Moves the builder into the header until EndStory, so the third box doesn't land in the body.
    builder_.BeginStory(header);
    add(u"third");
    builder_.EndStory();
    SaveAndOpen();

    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 2u);
    EXPECT_EQ(GetText(GetShape(*nodes[0])), u"first\n");
    EXPECT_EQ(GetText(GetShape(*nodes[1])), u"second\n");
    // The texts of all headers are joined, so a box that came twice or got lost would change the
    // result.
    std::u16string headerText;
    for (const qro_write::Story* story : opened_->document.GetOriginalStories()) {
        if (story->GetType() != qro_text::NODE_HEADER)
            continue;
        for (const qro_write::ShapeNode* node : GetNodes(*story))
            headerText += GetText(GetShape(*node));
    }
    EXPECT_EQ(headerText, u"third\n");
}

// A section that goes on with a header says nothing. One that comes back to it shows its shapes
// again.
TEST_F(DocDrawingsExport, ShowsShapesOfHeadersInEverySection) {
    ShapePosition floating;
    floating.SetWrapType(ShapePositionValue::SQUARE);
    const qro_write::Story& letterhead = builder_.AddStory(qro_text::NODE_HEADER, u"letter");
    const qro_write::Story& other = builder_.AddStory(qro_text::NODE_HEADER, u"other");
    // Sections refer to a header by the id of its story, so several of them can share one.
    const auto makeSection = [](const qro_write::Story& header) {
        qro_write::SectionProperties properties;
        properties.SetDefaultHeader(header.GetId());
        return properties;
    };
    builder_.SetSectionProperties(makeSection(letterhead));
    builder_.AddParagraph(u"1");
    // Makes four sections with the headers letter, letter, other, letter: the second continues the
    // first, and the fourth comes back after a change.
    for (const qro_write::Story* header : {&letterhead, &other, &letterhead}) {
        builder_.BeginSection(makeSection(*header));
        builder_.AddParagraph(u"2");
    }
    // The box is added once, after the sections are made, and still belongs to each section that
    // names this story.
    builder_.BeginStory(letterhead);
    builder_.BeginParagraph();
    builder_.AddTextBox(builder_.AddShape(2000, 1000, &floating), u"phone");
    builder_.EndParagraph();
    builder_.EndStory();
    SaveAndOpen();

    const qro_text::CompositeNode& root = *opened_->document.GetMainStory()->GetRootNode();
    ASSERT_EQ(root.GetChildCount(), 4);
    std::vector<std::u16string> boxes;
    for (int index = 0; index < root.GetChildCount(); ++index) {
        const int header = static_cast<const qro_write::SectionNode&>(*root.GetChildNode(index))
                               .GetSectionProperties()
                               ->GetDefaultHeader();
        // A negative id means that the section names no header and goes on with the one before.
        // This is noted as its own text to tell it from a header without shapes.
        boxes.emplace_back(header < 0 ? u"as before" : u"");
        if (header < 0)
            continue;
        for (const qro_write::ShapeNode* node : GetNodes(*opened_->document.GetStory(header)))
            boxes.back() += GetText(GetShape(*node));
    }
    // The second section says nothing, the third has a header without a box, and the fourth must
    // show the box again although the document holds it just once.
    EXPECT_EQ(boxes, (std::vector<std::u16string>{u"phone\n", u"as before", u"", u"phone\n"}));
}

// The file doesn't know that text may have the colour of the shape's style.
TEST_F(DocDrawingsExport, KeepsColorsOfTextBoxes) {
    const qro_common::Color white(qro_common::ColorValue::Rgb(255, 255, 255));
    const qro_common::Color red(qro_common::ColorValue::Rgb(255, 0, 0));
    // The style gives text its colour only where the text has none of its own. The first paragraph
    // relies on it, and the second sets red itself.
    qro_drawing::ShapeStyle style;
    style.SetFontReferenceColor(white);
    qro_text::RunFormat own;
    own.SetColor(red);
    builder_.BeginParagraph();
    qro_drawing::AutoShape& shape = builder_.AddShape(2000, 1000);
    shape.SetShapeStyle(new qro_drawing::ShapeStyle(style));
    const qro_write::Story& text = builder_.AddTextBox(shape, u"styled");
    builder_.EndParagraph();
    // Adds a second paragraph to the story of the box, behind "styled".
    builder_.BeginStory(text);
    builder_.AddParagraph(u"own", -1, builder_.Add(own));
    builder_.EndStory();
    SaveAndOpen();

    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_FALSE(nodes.empty());
    const auto* box =
        static_cast<const qro_write::WriteTextBox*>(GetShape(*nodes[0]).GetClientTextbox());
    ASSERT_TRUE(box);
    const auto& root = *opened_->document.GetStory(box->GetStoryId())->GetRootNode();
    // White must now stand in the run itself, as the file can't refer to the style. Red must not
    // be painted over by it.
    for (const auto& [index, color] : {std::pair(0, white), std::pair(1, red)}) {
        const auto& paragraph =
            static_cast<const qro_text::CompositeNode&>(*root.GetChildNode(index));
        const qro_text::RunFormat* run = opened_->document.GetFormatManager().GetRunFormats().Get(
            paragraph.GetChildNode(0)->GetFormatIndex());
        EXPECT_EQ(run->GetColor(), color) << index;
    }
}

// Files hide them in the text.
TEST_F(DocDrawingsExport, KeepsPicturesOfLists) {
    // Any number but 0 will do, to show that the import counts anew from 0.
    constexpr int NUMBER = 5;
    qro_write::DrawingContainer& drawing =
        *session_.document.GetDrawingGroupContainer().GetDrawingContainer(2);
    qro_drawing::AutoShape* picture =
        drawing.Create(qro_drawing::ShapeValue::PICTURE_FRAME, true, false);
    // Puts the picture into the drawing without a node, so at first nothing in the text shows it.
    // Only the map of bullets refers to it.
    drawing.AddShape(picture, nullptr);
    session_.document.GetNumberingManager().GetPictureBullets().emplace(NUMBER,
                                                                        picture->GetShapeId());
    builder_.AddParagraph(u"text", AddListOf(NUMBER));
    SaveAndOpen();

    // The export has put the picture at the start of the text. Its run is hidden, so the reader of
    // the document doesn't see it.
    EXPECT_EQ(opened_->GetBodyText(), u"\1text\n");
    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 1u);
    EXPECT_TRUE(opened_->document.GetFormatManager()
                    .GetRunFormats()
                    .Get(nodes[0]->GetFormatIndex())
                    ->GetVanish());
    EXPECT_EQ(opened_->document.GetNumberingManager().GetPictureBullets(),
              (std::map<unsigned int, int>{{0, nodes[0]->GetShapeId()}}));
}

// What people type before the first letter goes under their bookmark, too.
TEST_F(DocDrawingsExport, FindsPicturesOfListsWhereTheyStand) {
    constexpr std::u16string_view BOOKMARK = u"_PictureBullets";
    // The picture is both a bullet of the list, under the number 0, and a visible part of the text
    // at position 5, behind the five characters of "Dear ".
    builder_.BeginParagraph(AddListOf(0));
    builder_.AddText(u"Dear ");
    qro_drawing::AutoShape& picture = builder_.AddShape(200, 200);
    picture.SetShapeType(qro_drawing::ShapeValue::PICTURE_FRAME);
    builder_.AddText(u"text");
    builder_.EndParagraph();
    session_.document.GetNumberingManager().GetPictureBullets().emplace(0, picture.GetShapeId());
    // A bookmark from 0 to 6 covers the picture at 5, so that one is used and the text stays as it
    // is. With an end of 5 the picture lies outside, and a new one is expected at the start.
    const struct {
        int end;
        std::u16string text;
    } cases[] = {
        {6, u"Dear \1text\n"}, {5, u"\1Dear \1text\n"},  // no picture is left there
    };
    // Both rounds save the same document, and only the bookmark differs.
    for (const auto& [end, text] : cases) {
        builder_.AddBookmark(BOOKMARK, 0, end);
        SaveAndOpen();
        EXPECT_EQ(opened_->GetBodyText(), text);
        const auto& nodes = GetNodes(*opened_->document.GetMainStory());
        ASSERT_FALSE(nodes.empty());
        // In the first round the first node is the picture that was typed, in the second the one
        // that was put in front. In both the bullet must refer to it.
        EXPECT_EQ(opened_->document.GetNumberingManager().GetPictureBullets(),
                  (std::map<unsigned int, int>{{0, nodes[0]->GetShapeId()}}));
    }
}

// A field holds the shape, and a picture that keeps its room in the line.
TEST_F(DocDrawingsExport, WritesShapesInLinesAsFields) {
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    builder_.AddTextBox(builder_.AddShape(2000, 1000), u"inside");
    builder_.AddText(u"b");
    builder_.EndParagraph();
    // Covers the "b" behind the shape, to show that positions move along when the export makes the
    // text longer.
    builder_.AddBookmark(u"behind", 2, 3);
    SaveAndOpen();

    // The one character of the shape becomes a whole field with two shapes as its result. The
    // literal is split because \x15b would be read as a single escape.
    EXPECT_EQ(opened_->GetBodyText(),
              u"a\x13 SHAPE  \\* MERGEFORMAT \x14\1\1\x15"
              u"b\n");
    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 2u);
    // The first node is the shape itself, now floating, with its text. The second is the picture
    // in the line, with the same size, so the lines break as before.
    EXPECT_EQ(nodes[0]->GetShapePosition().GetWrapType(), ShapePositionValue::IN_FRONT_OF_TEXT);
    EXPECT_EQ(GetText(GetShape(*nodes[0])), u"inside\n");
    EXPECT_EQ(nodes[1]->GetShapePosition().GetWrapType(), ShapePositionValue::INLINE);
    EXPECT_EQ(GetShape(*nodes[1]).GetBounds().width, 2000);
    EXPECT_EQ(GetShape(*nodes[1]).GetBounds().height, 1000);
    const qro_write::Bookmark* bookmark =
        opened_->document.GetMainStory()->GetBookmarkManager()->Find(u"behind");
    ASSERT_TRUE(bookmark);
    // The field has 28 characters in place of one: begin, 23 of instruction, separator, two shapes
    // and end. So the start moves from 2 to 2 + 27 = 29.
    EXPECT_EQ(bookmark->GetRange().GetStart(), 29);
    // The document itself keeps its shape.
    EXPECT_EQ(GetNodes(*session_.document.GetMainStory()).size(), 1u);
    EXPECT_EQ(session_.GetBodyText(), u"a\1b\n");
}

// Other programs show the words of a field that stands in another one of its kind.
TEST_F(DocDrawingsExport, KeepsTheFieldThatAShapeInTheLineHas) {
    builder_.BeginParagraph();
    // The field is already of the type that the export would otherwise put around a shape in a
    // line.
    builder_.BeginField().SetType(qro_write::FieldType::SHAPE);
    builder_.AddText(u"SHAPE ");
    builder_.SeparateField();
    builder_.AddTextBox(builder_.AddShape(2000, 1000), u"inside");
    builder_.EndField();
    builder_.EndParagraph();
    SaveAndOpen();

    // No second field appears and the instruction stays as it was typed. The result still grows
    // from one shape to two, as the picture for the line is added in this case, too.
    EXPECT_EQ(opened_->GetBodyText(), u"\x13SHAPE \x14\1\1\x15\n");
    const auto& nodes = GetNodes(*opened_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 2u);
    EXPECT_EQ(GetText(GetShape(*nodes[0])), u"inside\n");
}

}  // namespace
}  // namespace qro_write_filter
