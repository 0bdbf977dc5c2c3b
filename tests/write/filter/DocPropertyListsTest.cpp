/*
 * Round-trips lists of coded properties, each a two-byte code followed by its operand, between
 * PrlWriter and PrlReader. Several tests compare the written bytes with literals, so a mistake
 * made alike in writing and reading still shows, while others feed handmade or shortened bytes to
 * the reader alone. ReadAll turns a list into ReadPrl values that can be compared and printed. The
 * operand for tabs is also written and read on its own, outside a list.
 */
#include <gtest/gtest.h>

#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/COLORREF.h"
#include "write/filter/doc/records/CSSA.h"
#include "write/filter/doc/records/GrpPrlAndIstd.h"
#include "write/filter/doc/records/PChgTabsOperand.h"

namespace qro_write_filter {
namespace {

using qro_base::ByteReader;
using qro_base::ByteWriter;
using qro_write::Tab;
using qro_write::Tabs;
using qro_write::TabValue;
using Bytes = std::vector<uint8_t>;

// Owns a copy of the operand, because ReadAll hands these out after its reader is gone. Equality
// takes in the code and the bytes in their order.
struct ReadPrl {
    int sprm;
    Bytes operand;

    bool operator==(const ReadPrl&) const = default;
};

// gtest prints failed comparisons through this. The loop widens each byte to int, since a uint8_t
// would come out as a character, and the stream goes back to decimal for whatever is printed next.
std::ostream& operator<<(std::ostream& out, const ReadPrl& prl) {
    out << std::hex << prl.sprm << ":";
    for (const int byte : prl.operand)
        out << ' ' << byte;
    return out << std::dec;
}

// Reads until ReadNext() has nothing more to give. A list that is cut off ends the same way, so
// the result then holds what came before the break.
std::vector<ReadPrl> ReadAll(const Bytes& bytes) {
    std::vector<ReadPrl> read;
    for (PrlReader list{ByteReader(bytes)}; std::optional<Prl> prl = list.ReadNext();) {
        const std::span<const uint8_t> operand = prl->operand.ReadBytes(prl->operand.GetLeft());
        read.push_back({prl->sprm, Bytes(operand.begin(), operand.end())});
    }
    return read;
}

Tabs MakeTabs(std::initializer_list<Tab> stops) {
    Tabs tabs;
    tabs.Reset();
    for (const Tab& stop : stops)
        tabs.AddTab(stop);
    return tabs;
}

TEST(DocPropertyListsTest, WritesOperandsOfEverySizeAndReadsThem) {
    PrlWriter list;
    list.Add(sprmCFBold, 0x81);
    // In sixteen bits -20 is 0xFFEC, which is written low byte first as EC FF.
    list.Add(sprmCDxaSpace, -20);
    list.Add(sprmCPicLocation, 0x12345678);
    // Three bytes without a length before them: 02, then 720 = 0x02D0 as D0 02.
    EXPECT_TRUE(list.AddRecord(sprmSDxaColWidth, uint8_t{2}, int16_t{720}));
    // This operand has a length byte, 6, in front: two bytes for the cells, one for the side, one
    // for the unit, and 108 = 0x6C in two bytes.
    EXPECT_TRUE(list.AddRecord(sprmTCellPadding, CSSA{{1, 3}, CSSA::LEFT, CSSA::FTS_DXA, 108}));
    // The length of this code takes two bytes and counts one more than the operand holds: three
    // bytes give 04 00, and the empty operand on the next line gives 01 00.
    EXPECT_TRUE(list.AddRecord(sprmTDefTable, std::array<uint8_t, 3>{0, 0x10, 0}));
    EXPECT_TRUE(list.AddRecord(sprmTDefTable));
    // The inner list takes three bytes, 36 08 01. With the two bytes of the condition before it,
    // the outer operand is 5 long.
    PrlWriter conditional;
    conditional.Add(sprmCFItalic, 1);
    EXPECT_TRUE(list.AddConditional(sprmCCnf, 0x0001, conditional));

    const Bytes bytes = list.TakeBytes();
    EXPECT_EQ(bytes,
              (Bytes{0x35, 0x08, 0x81,                    // one byte
                     0x40, 0x88, 0xEC, 0xFF,              // two
                     0x03, 0x6A, 0x78, 0x56, 0x34, 0x12,  // four
                     0x03, 0xF2, 0x02, 0xD0, 0x02,        // three
                     0x32, 0xD6, 0x06, 0x01, 0x03, 0x02, 0x03, 0x6C, 0x00, 0x08, 0xD6, 0x04,
                     0x00, 0x00, 0x10, 0x00,  // counts one more
                     0x08, 0xD6, 0x01, 0x00, 0x85, 0xCA, 0x05, 0x01, 0x00, 0x36, 0x08, 0x01}));
    EXPECT_EQ(ReadAll(bytes), (std::vector<ReadPrl>{
                                  {sprmCFBold, {0x81}},
                                  {sprmCDxaSpace, {0xEC, 0xFF}},
                                  {sprmCPicLocation, {0x78, 0x56, 0x34, 0x12}},
                                  {sprmSDxaColWidth, {0x02, 0xD0, 0x02}},
                                  {sprmTCellPadding, {0x01, 0x03, 0x02, 0x03, 0x6C, 0x00}},
                                  {sprmTDefTable, {0x00, 0x10, 0x00}},
                                  {sprmTDefTable, {}},
                                  {sprmCCnf, {0x01, 0x00, 0x36, 0x08, 0x01}},
                              }));
}

TEST(DocPropertyListsTest, KeepsRecordsInARow) {
    const std::vector<COLORREF> colors = {{1, 2, 3, 0}, {}, {4, 5, 6, 0}};
    PrlWriter list;
    ASSERT_TRUE(list.AddList(sprmTBrcTopCv, colors));
    PrlReader whole{ByteReader(list.GetBytes())};
    EXPECT_EQ(whole.ReadNext()->GetList<COLORREF>(), colors);
    // A colour takes four bytes, so the 11 bytes that are left of 12 hold two whole colours, and
    // the broken third is dropped.
    PrlReader cut{ByteReader(list.GetBytes().first(list.GetSize() - 1))};
    EXPECT_EQ(cut.ReadNext()->GetList<COLORREF>().size(), 2u);
    // 64 colours make 256 bytes, one more than a length byte can tell.
    EXPECT_FALSE(list.AddList(sprmTBrcTopCv, std::vector<COLORREF>(64)));
}

TEST(DocPropertyListsTest, RefusesWhatAnOperandCannotHold) {
    PrlWriter list;
    EXPECT_FALSE(list.AddRecord(sprmPDcs, uint32_t{1}));
    EXPECT_FALSE(list.AddRecord(sprmTCellBrcType, std::array<uint8_t, 256>{}));
    // A refused record must leave nothing behind, not even its code, or the reader would lose its
    // place in the list.
    EXPECT_TRUE(list.IsEmpty());
    // The same 256 bytes are accepted here, because the length of this code has two bytes.
    EXPECT_TRUE(list.AddRecord(sprmTDefTable, std::array<uint8_t, 256>{}));
}

TEST(DocPropertyListsTest, StopsWhereAListIsCutOff) {
    const ReadPrl bold = {sprmCFBold, {1}};
    EXPECT_EQ(ReadAll({}), std::vector<ReadPrl>());
    // A byte of padding, a code without its operand, half an operand, and a missing length.
    EXPECT_EQ(ReadAll({0x35, 0x08, 1, 0}), std::vector{bold});
    EXPECT_EQ(ReadAll({0x35, 0x08, 1, 0x36, 0x08}), std::vector{bold});
    EXPECT_EQ(ReadAll({0x35, 0x08, 1, 0x40, 0x88, 0xEC}), std::vector{bold});
    EXPECT_EQ(ReadAll({0x35, 0x08, 1, 0x08, 0xD6, 0x04}), std::vector{bold});
    // The cells that are there aren't lost with those that aren't.
    EXPECT_EQ(ReadAll({0x08, 0xD6, 0xFF, 0xFF, 7}), (std::vector<ReadPrl>{{sprmTDefTable, {7}}}));
    // An empty operand has the length 1, so 0 is less than any right value. It must be read as
    // empty and not wrap around to a huge size; the bold after it shows that the reader keeps its
    // place.
    EXPECT_EQ(ReadAll({0x08, 0xD6, 0x00, 0x00, 0x35, 0x08, 1}),
              (std::vector<ReadPrl>{{sprmTDefTable, {}}, bold}));
}

TEST(DocPropertyListsTest, KeepsTabsThroughTheirOperand) {
    const Tabs tabs = MakeTabs({{TabValue::LEFT, 720, TabValue::NONE},
                                {TabValue::CLEAR, 1440, TabValue::NONE},
                                {TabValue::DECIMAL, -300, TabValue::MIDDLE_DOT},
                                {TabValue::NUMBER, 2000, TabValue::UNDERSCORE}});
    PrlWriter list;
    ASSERT_TRUE(list.AddRecord(sprmPChgTabsPapx, PChgTabsPapxOperand{tabs}));
    // One deleted tab, 1440 = 0x05A0, then three added ones sorted by position: -300, 720 and
    // 2000. One byte for each added tab follows, with the alignment in the low three bits and the
    // leader above them.
    EXPECT_EQ(ReadAll(list.TakeBytes()),
              (std::vector<ReadPrl>{{sprmPChgTabsPapx,
                                     {1, 0xA0, 0x05, 3, 0xD4, 0xFE, 0xD0, 0x02, 0xD0, 0x07,
                                      3 | 5 << 3, 0, 6 | 3 << 3}}}));

    ByteWriter out;
    PChgTabsPapxOperand{tabs}.Write(out);
    ByteReader in(out.GetBytes());
    PChgTabsPapxOperand operand;
    operand.Read(in);
    EXPECT_EQ(operand.tabs, tabs);

    // This form of the operand has a second number for each deleted tab, so it is read back by its
    // own type.
    PrlWriter ofLevel;
    ASSERT_TRUE(ofLevel.AddRecord(sprmPChgTabs, PChgTabsOperand{tabs}));
    PrlReader reader{ByteReader(ofLevel.GetBytes())};
    EXPECT_EQ(reader.ReadNext()->Get<PChgTabsOperand>().tabs, tabs);
    EXPECT_FALSE(reader.ReadNext());
}

TEST(DocPropertyListsTest, WritesAsManyTabsAsFit) {
    Tabs tabs;
    tabs.Reset();
    for (int i = 1; i <= 100; i++) {
        tabs.AddTab({TabValue::CLEAR, i * 100, TabValue::NONE});
        tabs.AddTab({TabValue::RIGHT, i * 100 + 50, TabValue::NONE});
    }
    PrlWriter list;
    ASSERT_TRUE(list.AddRecord(sprmPChgTabsPapx, PChgTabsPapxOperand{tabs}));
    PrlReader reader{ByteReader(list.GetBytes())};
    const Tabs read = reader.ReadNext()->Get<PChgTabsPapxOperand>().tabs;
    // 64 deleted and 30 added tabs are kept of 100 each. They take 1 + 64 * 2 + 1 + 30 * 3 = 220
    // bytes, which a length byte can still tell.
    EXPECT_EQ(read.GetTabCount(), 64 + 30);
    EXPECT_EQ(read.GetTab(1), Tab(TabValue::RIGHT, 150, TabValue::NONE));
}

// A length of 255 stands for whatever the numbers of tabs need.
TEST(DocPropertyListsTest, MeasuresTabChangesByTheirTabs) {
    // The operand really takes 1 + 4 * deleted + 1 + 3 bytes, so 9 or 245. Both are short of 255,
    // and a reader that believed the length would swallow the property after it.
    for (const int deleted : {1, 60}) {
        ByteWriter out;
        out.WriteUInt16(sprmPChgTabs);
        out.WriteUInt8(255);
        out.WriteUInt8(static_cast<uint8_t>(deleted));
        for (int i = 0; i < deleted; i++)
            out.WriteInt16(static_cast<int16_t>(100 * i));
        for (int i = 0; i < deleted; i++)
            out.WriteInt16(25);
        out.WriteBytes(Bytes{1, 0xD0, 0x02, 0x01});
        // Stands right behind the operand, so it is only found if the size was worked out
        // correctly.
        out.WriteBytes(Bytes{0x05, 0x24, 0x01});

        PrlReader list{ByteReader(out.GetBytes())};
        const Tabs tabs = list.ReadNext()->Get<PChgTabsOperand>().tabs;
        EXPECT_EQ(tabs.GetTabCount(), deleted + 1);
        EXPECT_TRUE(std::find(tabs.begin(), tabs.end(),
                              Tab(TabValue::CENTER, 720, TabValue::NONE)) != tabs.end());
        EXPECT_EQ(list.ReadNext()->sprm, sprmPFKeep);
    }
}

TEST(DocPropertyListsTest, MovesLongListsToTheDataStream) {
    ByteWriter data;
    // Something is in the stream already, so the position that the paragraph remembers can't be a
    // 0 that came about by chance.
    data.WriteZeros(16);
    GrpPrlAndIstd paragraph = {7, Bytes(600, 0x24)};
    paragraph.MoveToDataStream(data);

    EXPECT_EQ(data.GetPosition(), 16u + 602);
    EXPECT_EQ(ByteReader(data.GetBytes()).GetPart(16, 2).ReadUInt16(), 600);
    ByteWriter out;
    out.Write(paragraph);
    // The style number 7 stays with the paragraph. Its list shrinks to one property, whose operand
    // is the position 16 in four bytes; the 600 bytes there have their length in two bytes before
    // them.
    const Bytes expected = {7, 0, 0x46, 0x66, 16, 0, 0, 0};
    EXPECT_EQ(out.TakeBytes(), expected);
}

}  // namespace
}  // namespace qro_write_filter
