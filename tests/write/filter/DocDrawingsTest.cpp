/*
 * Builds small binary Word documents in memory, imports them and checks the shapes that come out.
 * A test fills two things side by side: the text with its position tables in file_, and the
 * drawing records in drawings_. Character 8 in the text marks a floating shape, a position table
 * ties that character to a shape number, and the drawing records describe the shape with that
 * number. Open() joins both with the Data stream, so it has to come after all writing. The checks
 * then go from a story to its shape nodes, from a node to its shape, and from a shape to the story
 * of its text.
 */
#include "write/filter/doc/read/DocDrawings.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "base/io/ByteWriter.h"
#include "common/shapes/LineFormat.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/OfficeArtRecord.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeFormats.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestDocFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/nodes/TextBoxNode.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/records/FTXBXS.h"
#include "write/filter/doc/records/PICF.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {
namespace {

using namespace qro_drawing;
using qro_base::ByteWriter;
using qro_drawing_filter::OfficeArtAnchor;
using qro_graphics::Rect;
using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;
using test_support::TestDocFile;
using Bytes = TestDocFile::Bytes;
using Id = qro_drawing_filter::OfficeArtId;
using Properties = qro_drawing_filter::OfficeArtProperties;
using Record = qro_drawing_filter::OfficeArtRecord;
using Scope = qro_drawing_filter::OfficeArtRecordScope;

constexpr uint32_t GROUP = 1;
// The number of the first shape in a test. Further shapes add to it, and the same number must
// stand in the position table and in the drawing records, since it is the only link between them.
constexpr int32_t SHAPE = 1025;

// Those of a character that stands for a shape, or for the picture at an offset of the Data stream.
Bytes MakeProperties(std::optional<int> picture = std::nullopt) {
    PrlWriter list;
    list.Add(sprmCFSpec, 1);
    // An optional rather than a special number, because 0 is a valid offset: the header test
    // stores its picture at the very start of the Data stream.
    if (picture)
        list.Add(sprmCPicLocation, *picture);
    return list.TakeBytes();
}
const Bytes SPECIAL = MakeProperties();

// Appends one shape: a header with number and flags, the property list, then one record of four
// bytes for each pair in numbers. The type is a rectangle even for groups, which differ only by
// the GROUP flag and by being the first shape in their group container.
void WriteShape(ByteWriter& out, int32_t id, const Properties& properties, uint32_t flags = 0,
                std::initializer_list<std::pair<Record::Type, int32_t>> numbers = {}) {
    const Scope shape(out, Record::SP_CONTAINER);
    {
        // The inner block ends the header record before the properties begin, so that they become
        // its neighbours inside the shape and not a part of it.
        const Scope header(out, Record::FSP, 2, ShapeValue::RECT);
        out.Write(id, flags);
    }
    properties.Write(Record::FOPT, out);
    for (const auto& [type, number] : numbers) {
        const Scope record(out, type, 0);
        out.WriteInt32(number);
    }
}

// Lays out a position table: first the positions, then the entries. There is normally one more
// position than entries, because entry i covers the text from position i to position i + 1. For
// example, {0, 5, 6} with two entries covers the characters 0 to 4 and 5.
template <typename Entry>
Bytes MakeTable(std::initializer_list<int32_t> positions, const std::vector<Entry>& entries) {
    ByteWriter out;
    for (const int32_t position : positions)
        out.WriteInt32(position);
    for (const Entry& entry : entries)
        out.Write(entry);
    return out.TakeBytes();
}

// Packs the wrapping and placement bits of an anchor. By the expectations below, wrap types 0 and
// 2 import as square wrapping, while 3 lets the text ignore the shape, which then lies in front of
// the text, or behind it with belowText.
uint16_t MakeFlags(int wrapType, bool belowText = false, bool locked = false) {
    uint16_t flags = 0;
    SPA::WR.Set(flags, static_cast<uint32_t>(wrapType));
    SPA::BELOW_TEXT.Set(flags, belowText);
    SPA::ANCHOR_LOCK.Set(flags, locked);
    return flags;
}

class DocDrawingsTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // The container for the whole file has to stand first. The tests append a byte that names the
    // part of the document and then the container with the shapes of that part.
    DocDrawingsTest() { const Scope group(drawings_, Record::DGG_CONTAINER); }

    // Copies drawings_ into the table, so records written afterwards would not reach the file.
    // Besides importing, it checks the node tree of each story, which lets every test also notice
    // a damaged tree.
    void Open(const ByteWriter& data = {}) {
        file_.SetTable(FIB::DGG_INFO, {drawings_.GetBytes().begin(), drawings_.GetBytes().end()});
        auto streams = file_.MakeStreams();
        streams["Data"] = {data.GetBytes().begin(), data.GetBytes().end()};
        session_ = std::make_unique<test_support::TestFilterSession>(
            folder_.Write("a.doc", test_support::TestCompoundFile::Make(streams)));
        DocImportFilter filter;
        ASSERT_EQ(session_->Import(filter), 0);
        for (const auto& [id, story] : session_->document.GetStories())
            EXPECT_EQ(test_support::FindBrokenNode(*story), "") << id;
    }
    // The shapes in a story, in the order of its text.
    std::vector<const qro_write::ShapeNode*> GetNodes(const qro_write::Story& story) const {
        // Collects the nodes by their offset in the text, so the indexes in the tests follow the
        // anchor characters and not the order of the drawing records.
        std::vector<const qro_write::ShapeNode*> nodes;
        const qro_text::CompositeNode& root = *story.GetRootNode();
        for (int offset = 0; offset < static_cast<int>(root.GetSize()); ++offset) {
            if (const auto* node = root.GetChildNode(offset, qro_text::NODE_SHAPE))
                nodes.push_back(static_cast<const qro_write::ShapeNode*>(node));
        }
        return nodes;
    }
    Shape& GetShape(const qro_write::ShapeNode& node) const {
        // Dereferences the result at once, so the node must refer to a shape that exists in the
        // document.
        return *session_->document.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    }
    // Gives an empty string for a shape without a text box, so a comparison with an empty text
    // also covers shapes that got none.
    std::u16string GetText(const Shape& shape) const {
        const auto* box = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
        std::u16string text;
        uint64_t remaining = UINT64_MAX;
        if (box)
            session_->document.GetStory(box->GetStoryId())
                ->GetRootNode()
                ->FillContents(text, 0, remaining);
        return text;
    }

    test_support::TemporaryFolder folder_;
    TestDocFile file_;
    ByteWriter drawings_;
    // Declared last and thus destroyed first, while the folder with the opened file still exists.
    std::unique_ptr<test_support::TestFilterSession> session_;
};

TEST_F(DocDrawingsTest, AnchorsFloatingShapesWhereTheTableSays) {
    file_.AddBytes("one").AddBytes("\x08", SPECIAL).AddBytes("two");
    file_.AddBytes("\x08\x08\x08", SPECIAL).AddBytes("\r").EndParagraph();
    // "one" fills the positions 0 to 2, so the first anchor is at 3. "two" fills 4 to 6 and the
    // other anchors follow at 7, 8 and 9. The final 10 only closes the last entry.
    file_.SetTable(
        FIB::PLC_SPA_MOM,
        MakeTable<SPA>({3, 7, 8, 9, 10}, {{SHAPE, 100, 200, 500, 400, MakeFlags(3, true, true)},
                                          {SHAPE + 1, 100, 200, 500, 400, MakeFlags(2)},
                                          {SHAPE + 2, 0, 0, 300, 300, MakeFlags(3)},
                                          {SHAPE + 4, 0, 0, 300, 300, MakeFlags(0)}}));
    drawings_.WriteUInt8(OfficeArtAnchor::MAIN);
    {
        const Scope drawing(drawings_, Record::DG_CONTAINER);
        Properties turned;
        turned.SetFixed(Id::ROTATION, 90);
        // The table knows better than the shape at which place it stands.
        WriteShape(drawings_, SHAPE + 1, turned, 0, {{Record::CLIENT_ANCHOR, 0}});
        Properties centred;
        centred.Set(Id::POSH, OfficeArtAnchor::CENTER);
        WriteShape(drawings_, SHAPE, centred, 0, {{Record::CLIENT_ANCHOR, 0}});
        // Only the table says that this one is anchored.
        WriteShape(drawings_, SHAPE + 2, {});
        // This shape has an anchor record but no entry in the table, so it gets no node: five
        // shapes are written and four nodes are expected.
        WriteShape(drawings_, SHAPE + 3, {}, 0, {{Record::CLIENT_ANCHOR, 99}});
        WriteShape(drawings_, SHAPE + 4, {});
    }
    Open();

    const auto nodes = GetNodes(*session_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 4u);
    const ShapePosition& centred = nodes[0]->GetShapePosition();
    // The centring from the shape's properties replaces the horizontal offset of 100 from the
    // table, while the vertical offset of 200 stays.
    EXPECT_EQ(centred.GetXAlignment(), AnchorValue::X_CENTER);
    EXPECT_EQ(centred.GetXOffset(), 0);
    EXPECT_EQ(centred.GetYOffset(), 200);
    EXPECT_EQ(centred.GetWrapType(), ShapePositionValue::BEHIND_TEXT);
    EXPECT_EQ(centred.GetDistanceLeft(), 0);
    EXPECT_EQ(GetShape(*nodes[0]).GetClientBounds()->GetWidth(), 400);

    const ShapePosition& turned = nodes[1]->GetShapePosition();
    // The box in the table is 400 wide and 200 high with its middle at (300, 300). For a quarter
    // turn the sides are swapped around that middle, which gives a width of 200, a left edge at
    // 300 - 100 = 200 and a top edge at 300 - 200 = 100.
    EXPECT_EQ(turned.GetXOffset(), 200);
    EXPECT_EQ(turned.GetYOffset(), 100);
    EXPECT_EQ(turned.GetWrapType(), ShapePositionValue::SQUARE);
    // Neither shape sets a distance in its properties. The one with square wrapping reports 180,
    // the one behind the text 0.
    EXPECT_EQ(turned.GetDistanceLeft(), 180);
    EXPECT_EQ(GetShape(*nodes[1]).GetClientBounds()->GetWidth(), 200);
    // The first shape of the file lies below the others.
    EXPECT_LT(turned.GetZOrder(), centred.GetZOrder());
    EXPECT_EQ(nodes[2]->GetShapePosition().GetWrapType(), ShapePositionValue::IN_FRONT_OF_TEXT);
    // Text flows around a shape whose anchor says nothing of it.
    EXPECT_EQ(nodes[3]->GetShapePosition().GetWrapType(), ShapePositionValue::SQUARE);
}

// Some files store the box around the turned text, which is a square then.
TEST_F(DocDrawingsTest, FitsSlantedTextIntoItsBox) {
    // Only a slant of 45 degrees to either side in a square box is to be fitted. The third case
    // has another angle and the fourth a box of 1000 by 400, so both must keep the stored size.
    const struct {
        float rotation;
        int32_t height;
        bool isFitted;
    } cases[] = {{315, 1000, true}, {45, 1000, true}, {30, 1000, false}, {315, 400, false}};
    std::vector<SPA> places;
    drawings_.WriteUInt8(OfficeArtAnchor::MAIN);
    {
        const Scope drawing(drawings_, Record::DG_CONTAINER);
        for (const auto& test : cases) {
            // Taken before the entry is added, so the numbers run from SHAPE upwards in the order
            // of the cases, and nodes[i] belongs to cases[i].
            const int32_t id = SHAPE + static_cast<int32_t>(places.size());
            places.push_back({id, 200, 100, 1200, 100 + test.height, MakeFlags(3)});
            Properties letters;
            letters.SetFixed(Id::ROTATION, test.rotation);
            letters.SetText(Id::GTEXT_UNICODE, u"CONFIDENTIAL");
            // The case with 45 degrees names no font, so fitting must also work without one.
            if (test.rotation != 45)
                letters.SetText(Id::GTEXT_FONT, u"Liberation Sans");
            letters.SetFixed(Id::GTEXT_SIZE, 1);
            WriteShape(drawings_, id, letters);
        }
    }
    file_.AddBytes("\x08\x08\x08\x08", SPECIAL).AddBytes("\r").EndParagraph();
    file_.SetTable(FIB::PLC_SPA_MOM, MakeTable<SPA>({0, 1, 2, 3, 4}, places));
    Open();

    const auto nodes = GetNodes(*session_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), std::size(cases));
    for (size_t i = 0; i < nodes.size(); ++i) {
        SCOPED_TRACE(i);
        const Rect bounds = GetShape(*nodes[i]).GetBounds();
        if (!cases[i].isFitted) {
            EXPECT_EQ(bounds, Rect(0, 0, 1000, static_cast<float>(cases[i].height)));
            continue;
        }
        // A box of width w and height h turned by 45 degrees needs a square with the side (w + h)
        // / √2. For a side of 1000, w + h is about 1414.
        EXPECT_NEAR(bounds.width + bounds.height, 1414, 1);
        // The sum alone would also allow a square, so the proportions are checked too. The range
        // is wide because they depend on the font: with a sum of 1414 the height lies between
        // about 94 and 202.
        EXPECT_GT(bounds.width, bounds.height * 6);
        EXPECT_LT(bounds.width, bounds.height * 14);
        // The middle stays where it is.
        const ShapePosition& position = nodes[i]->GetShapePosition();
        // The stored box begins at (200, 100) and measures 1000 on both sides, so its middle is
        // (700, 600). The offset must move when the size changes, or the text would slip away from
        // its place.
        EXPECT_NEAR(position.GetXOffset() + bounds.width / 2, 700, 1);
        EXPECT_NEAR(position.GetYOffset() + bounds.height / 2, 600, 1);
    }
}

// A text is named by a number whose upper 16 bits count the texts from one and whose lower 16 bits
// tell the place in a chain of boxes. So 0x10000 is the start of "box", 0x20000 that of "member",
// and 0x30001 a later box for "nowhere".
TEST_F(DocDrawingsTest, GivesTextsToTheShapesThatNameThem) {
    file_.AddBytes("\x08\x08", SPECIAL).AddBytes("\r").EndParagraph();
    file_.BeginPart(FIB::TEXT_BOXES);
    file_.AddBytes("box\r\rmember\r\rnowhere\r\r\r").EndParagraph();
    // The texts take 5, 8 and 9 characters with their two paragraph marks, hence the limits 5, 13
    // and 22. The last entry covers the single mark at the end.
    file_.SetTable(FIB::PLCFTXBX_TXT,
                   MakeTable<FTXBXS>({0, 5, 13, 22, 23}, std::vector<FTXBXS>(4)));
    file_.SetTable(FIB::PLC_SPA_MOM, MakeTable<SPA>({0, 1, 2}, {{SHAPE, 0, 0, 100, 100, 0},
                                                                {SHAPE + 1, 0, 0, 100, 100, 0}}));
    drawings_.WriteUInt8(OfficeArtAnchor::MAIN);
    {
        const Scope drawing(drawings_, Record::DG_CONTAINER);
        WriteShape(drawings_, SHAPE, {}, 0, {{Record::CLIENT_TEXTBOX, 0x10000}});
        // Stays open until the end of the block, so the shapes from here on belong to the group.
        // The shape before it stands alone in the drawing.
        const Scope group(drawings_, Record::SPGR_CONTAINER);
        WriteShape(drawings_, SHAPE + 1, {}, GROUP);
        // Shows the same text, and the next one names its text in its properties only.
        WriteShape(drawings_, SHAPE + 2, {}, 0, {{Record::CLIENT_TEXTBOX, 0x10000}});
        Properties member;
        member.Set(Id::L_TXID, 0x20000);
        WriteShape(drawings_, SHAPE + 3, member);
        // A further box of a chain.
        WriteShape(drawings_, SHAPE + 4, {}, 0, {{Record::CLIENT_TEXTBOX, 0x30001}});
    }
    Open();

    const auto nodes = GetNodes(*session_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 2u);
    EXPECT_EQ(GetText(GetShape(*nodes[0])), u"box\n");
    const GroupShape& group = *GetShape(*nodes[1]).AsGroupShape();
    ASSERT_EQ(group.GetChildCount(), 3);
    EXPECT_EQ(GetText(*group.GetChild(0)), u"box\n");
    EXPECT_EQ(GetText(*group.GetChild(1)), u"member\n");
    // The later box of a chain stays empty, and no story is made for its text, as the list of
    // anchors below shows.
    EXPECT_EQ(GetText(*group.GetChild(2)), u"");

    std::vector<const qro_write::ShapeNode*> anchors;
    for (const auto& [id, story] : session_->document.GetStories()) {
        if (story->GetType() == qro_text::NODE_TEXTBOX)
            anchors.push_back(
                static_cast<const qro_text::TextBoxNode*>(story->GetRootNode())->GetShapeNode());
    }
    // Three stories for two texts: "box" is shown twice and needs a story for each shape. Members
    // of a group have no node of their own, so their stories refer to the node of the group.
    EXPECT_EQ(anchors, (std::vector{nodes[0], nodes[1], nodes[1]}));
}

// Some programs store a shape of headers once for all sections.
TEST_F(DocDrawingsTest, CopiesShapesWithSeveralPlaces) {
    file_.AddBytes("\x08\x08\x08", SPECIAL).AddBytes("\r").EndParagraph();
    file_.BeginPart(FIB::TEXT_BOXES);
    file_.AddBytes("box\r\r\r").EndParagraph();
    file_.SetTable(FIB::PLCFTXBX_TXT, MakeTable<FTXBXS>({0, 5, 6}, std::vector<FTXBXS>(2)));
    // Three anchors name the same shape number, though the drawing holds the group only once.
    file_.SetTable(FIB::PLC_SPA_MOM,
                   MakeTable<SPA>({0, 1, 2, 3}, {{SHAPE, 50, 0, 150, 100, MakeFlags(3)},
                                                 {SHAPE, 50, 0, 150, 100, MakeFlags(3)},
                                                 {SHAPE, 50, 0, 150, 100, MakeFlags(3)}}));
    drawings_.WriteUInt8(OfficeArtAnchor::MAIN);
    {
        const Scope drawing(drawings_, Record::DG_CONTAINER);
        const Scope group(drawings_, Record::SPGR_CONTAINER);
        WriteShape(drawings_, SHAPE, {}, GROUP);
        WriteShape(drawings_, SHAPE + 1, {}, 0, {{Record::CLIENT_TEXTBOX, 0x10000}});
    }
    Open();

    const auto nodes = GetNodes(*session_->document.GetMainStory());
    ASSERT_EQ(nodes.size(), 3u);
    // Sets drop duplicates, so their sizes show whether the copies share anything. Three groups
    // with one member each must give six shape numbers and three stories.
    std::set<int> ids;
    std::set<int> texts;
    for (const qro_write::ShapeNode* node : nodes) {
        EXPECT_EQ(node->GetShapePosition().GetXOffset(), 50);
        EXPECT_EQ(node->GetShapePosition().GetWrapType(), ShapePositionValue::IN_FRONT_OF_TEXT);
        const Shape& group = GetShape(*node);
        EXPECT_EQ(group.GetClientBounds()->GetWidth(), 100);
        ASSERT_TRUE(group.AsGroupShape());
        const Shape& member = *group.AsGroupShape()->GetChild(0);
        EXPECT_EQ(GetText(member), u"box\n");
        ids.insert({group.GetShapeId(), member.GetShapeId()});
        texts.insert(
            static_cast<const qro_write::WriteTextBox*>(member.GetClientTextbox())->GetStoryId());
    }
    EXPECT_EQ(ids.size(), 6u);
    EXPECT_EQ(texts.size(), 3u);
}

// Copies of a long text could fill the memory.
TEST_F(DocDrawingsTest, LimitsTheCopiesOfTexts) {
    constexpr int LENGTH = 40'000;
    constexpr int COUNT = 30;
    file_.AddBytes(std::string(COUNT, '\x08'), SPECIAL).AddBytes("\r").EndParagraph();
    file_.BeginPart(FIB::TEXT_BOXES);
    file_.AddBytes(std::string(LENGTH, 'x') + "\r\r\r").EndParagraph();
    file_.SetTable(FIB::PLCFTXBX_TXT,
                   MakeTable<FTXBXS>({0, LENGTH + 2, LENGTH + 3}, std::vector<FTXBXS>(2)));
    ByteWriter places;
    // Includes COUNT itself, since the table needs 31 positions for 30 entries. The positions must
    // be complete before the loop below appends the first entry.
    for (int32_t position = 0; position <= COUNT; ++position)
        places.WriteInt32(position);
    drawings_.WriteUInt8(OfficeArtAnchor::MAIN);
    {
        const Scope drawing(drawings_, Record::DG_CONTAINER);
        for (int32_t id = SHAPE; id < SHAPE + COUNT; ++id) {
            WriteShape(drawings_, id, {}, 0, {{Record::CLIENT_TEXTBOX, 0x10000}});
            const SPA place{id, 0, 0, 100, 100, 0};
            places.Write(place);
        }
    }
    file_.SetTable(FIB::PLC_SPA_MOM, places.TakeBytes());
    Open();

    const auto nodes = GetNodes(*session_->document.GetMainStory());
    // The limit concerns the texts alone: shapes beyond it keep their nodes and merely have no
    // text box.
    EXPECT_EQ(nodes.size(), size_t{COUNT});
    const auto textCount = std::ranges::count_if(
        nodes, [&](const auto* node) { return GetShape(*node).GetClientTextbox() != nullptr; });
    // The bounds leave the exact limit open. They demand that more than ten shapes get the text
    // and that at least one does not.
    EXPECT_GT(textCount, 10);
    EXPECT_LT(textCount, COUNT);
}

TEST_F(DocDrawingsTest, ReadsPicturesAndWatermarksOfHeaders) {
    ByteWriter data;
    PICF picture;
    // The goal is the full size and mx and my scale it in thousandths: 1440 * 500 / 1000 = 720
    // wide and 500 * 1000 / 1000 = 500 high, as the bounds below expect.
    picture.dxaGoal = 1440;
    picture.dyaGoal = 500;
    picture.mx = 500;
    picture.my = 1000;
    constexpr uint8_t DOUBLE_LINE = 3;
    // The width of a border is given in eighths of a point, so 8 is one point, or the 20 twips
    // expected of the line.
    picture.brcTop80 = {8, DOUBLE_LINE, 0, 0};
    data.Write(picture);
    Properties noLine;
    // Turns off the shape's own line, so the line found after the import can only come from the
    // border of the picture.
    noLine.SetFlag(qro_drawing_filter::officeart_flags::LINE, false);
    WriteShape(data, SHAPE, noLine);
    // The record begins with its total size, which is known only after the shape has been written.
    data.SetUInt32(0, static_cast<uint32_t>(data.GetPosition()));

    file_.AddBytes("text\r").EndParagraph();
    file_.BeginPart(FIB::HEADERS);
    file_.AddBytes("\x01", MakeProperties(0)).AddBytes("\x08", SPECIAL);
    file_.AddBytes("\r\r\r").EndParagraph();
    constexpr size_t SECTION_RECORD_SIZE = 12;
    // The section record is needed only as zero bytes. Brc80 serves as a filler here, repeated
    // until the record has its size.
    file_.SetTable(FIB::PLCF_SED,
                   MakeTable<Brc80>({0, 5}, std::vector<Brc80>(SECTION_RECORD_SIZE / Brc80::SIZE)));
    // The second text behind the separators of notes is the header.
    file_.SetTable(FIB::PLCF_HDD, MakeTable<Brc80>({0, 0, 0, 0, 0, 0, 0, 0, 4, 4, 4, 4, 4, 5}, {}));
    // Positions count from the start of the header part, not of the file: the picture is at 0 and
    // the watermark at 1.
    file_.SetTable(FIB::PLC_SPA_HDR,
                   MakeTable<SPA>({1, 2}, {{SHAPE, 0, 0, 100, 100, MakeFlags(3)}}));
    drawings_.WriteUInt8(OfficeArtAnchor::HEADERS);
    {
        const Scope drawing(drawings_, Record::DG_CONTAINER);
        Properties watermark;
        // The shape carries no other sign of being a watermark than this name.
        watermark.SetText(Id::WZ_NAME, u"PowerPlusWaterMarkObject1");
        WriteShape(drawings_, SHAPE, watermark, 0, {{Record::CLIENT_ANCHOR, 0}});
    }
    Open(data);

    const auto& section = static_cast<const qro_write::SectionNode&>(
        *session_->document.GetMainStory()->GetRootNode()->GetChildNode(0));
    const auto nodes =
        GetNodes(*session_->document.GetStory(section.GetSectionProperties()->GetDefaultHeader()));
    ASSERT_EQ(nodes.size(), 2u);
    EXPECT_EQ(nodes[0]->GetShapePosition().GetWrapType(), ShapePositionValue::INLINE);
    Shape& inLine = GetShape(*nodes[0]);
    EXPECT_EQ(Rect(inLine.GetBounds()), Rect(0, 0, 720, 500));
    const qro_write::DrawingGroupContainer& drawings =
        session_->document.GetDrawingGroupContainer();
    const auto* line =
        ShapeFormats(inLine, drawings.GetFormatManager()).Get<qro_common::LineFormat>();
    EXPECT_TRUE(line->GetFillFormat().GetFilled());
    EXPECT_EQ(line->GetWidth(), 20);
    EXPECT_EQ(line->GetCompoundStyle(), qro_common::LineValue::COMPOUND_DBL);

    // The picture and the watermark were both stored with the number SHAPE, yet they must become
    // two separate shapes in the drawing of the headers.
    EXPECT_EQ(drawings.GetDrawingContainer(OfficeArtAnchor::HEADERS)->GetSize(), 2);
    EXPECT_TRUE(GetShape(*nodes[1]).GetWatermark());
    EXPECT_EQ(session_->document.GetWatermarkSections(),
              (std::vector{const_cast<qro_write::SectionNode*>(&section)}));
}

}  // namespace
}  // namespace qro_write_filter
