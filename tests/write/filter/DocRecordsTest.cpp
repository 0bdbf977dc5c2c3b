/*
 * Reads and writes the binary records of the .doc format one at a time, without a whole document.
 * The helpers at the top fill a buffer with a known pattern, read a record from it and write the
 * record again, so that the output shows which bytes it kept. The tests behind them check where
 * single fields stand, and what becomes of counts, offsets and names that don't fit, or of input
 * that ends early. The calendar factory in the environment outlives a test, so the test of dates
 * sets one again at its end.
 */
#include <gtest/gtest.h>

#include <array>
#include <cstring>
#include <vector>

#include "base/environment/Environment.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "base/io/MemoryInputStream.h"
#include "fonts/FontInfo.h"
#include "fonts/Panose.h"
#include "platform/icu/ICUCalendarFactory.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/records/ATNBE.h"
#include "write/filter/doc/records/ATRDPost10.h"
#include "write/filter/doc/records/ATRDPre10.h"
#include "write/filter/doc/records/Dop.h"
#include "write/filter/doc/records/FBKF.h"
#include "write/filter/doc/records/FTXBXS.h"
#include "write/filter/doc/records/Ffn.h"
#include "write/filter/doc/records/Fld.h"
#include "write/filter/doc/records/LFO.h"
#include "write/filter/doc/records/LFOData.h"
#include "write/filter/doc/records/LSTF.h"
#include "write/filter/doc/records/LVL.h"
#include "write/filter/doc/records/Lstsf.h"
#include "write/filter/doc/records/PICF.h"
#include "write/filter/doc/records/PcdWithPrm.h"
#include "write/filter/doc/records/SPA.h"
#include "write/filter/doc/records/STD.h"
#include "write/filter/doc/records/Stshi.h"
#include "write/filter/doc/records/Tbkd.h"
#include "write/model/styles/Style.h"

namespace qro_write_filter {
namespace {

using qro_base::ByteReader;
using qro_base::ByteWriter;
using Bytes = std::vector<uint8_t>;

// Bytes that all differ from their neighbours and from zero.
Bytes MakeBytes(size_t size) {
    // The byte at offset i is i + 1 up to offset 254, and then the values start again at 1: offset
    // 10 holds 11 and offset 492 holds 238. The numbers expected in the tests below follow from
    // their offsets in this way.
    Bytes bytes;
    for (size_t i = 0; i < size; i++)
        bytes.push_back(static_cast<uint8_t>(i % 255 + 1));
    return bytes;
}

template <typename Record>
Bytes Write(const Record& record) {
    ByteWriter out;
    record.Write(out);
    return out.TakeBytes();
}

// What a record keeps, over bytes that it shouldn't reach.
template <typename Record>
Bytes ReadAndWrite(const Bytes& bytes) {
    ByteReader in(bytes);
    Record record;
    record.Read(in);
    EXPECT_TRUE(in.IsIntact());
    return Write(record);
}

// An offset from the start of the record and a number of bytes. The range has to lie inside the
// record, as it is filled without a check.
struct Range {
    size_t first;
    size_t size;
};

// The record has this size and gives all of it back, but for the ranges that it writes as zeros.
template <typename Record>
void ExpectKept(size_t size, const std::vector<Range>& skipped = {}) {
    // Names the record in a failure, since the checks of all records fail at the same line.
    SCOPED_TRACE(typeid(Record).name());
    Bytes expected = MakeBytes(size);
    for (const Range& range : skipped)
        std::fill_n(expected.begin() + static_cast<ptrdiff_t>(range.first), range.size, 0);
    // The input has ten bytes more than the record needs. A record that takes some of them in and
    // gives them back has a longer output than expected.
    EXPECT_EQ(ReadAndWrite<Record>(MakeBytes(size + 10)), expected);
}

TEST(DocRecordsTest, RecordsGiveBackTheirBytes) {
    ExpectKept<FBKF>(4);
    ExpectKept<DTTM>(4);
    ExpectKept<ATRDPost10>(18);
    ExpectKept<ATNBE>(10);
    ExpectKept<Tbkd>(6);
    // The bytes 10 to 13 and 18 to 21 come back as zeros, whatever was read there.
    ExpectKept<FTXBXS>(22, {{10, 4}, {18, 4}});
    ExpectKept<SPA>(26, {{22, 4}});
    ExpectKept<Lstsf>(4);
    ExpectKept<LFO>(16, {{4, 8}, {15, 1}});
    ExpectKept<Tplc>(4);
    ExpectKept<LSTF>(28);
    ExpectKept<Stshif>(18);
    ExpectKept<DopBase>(84);
    ExpectKept<Dop95>(88);
    ExpectKept<Dop97>(500);
    // The later blocks are read on their own here, each from the start of the pattern. In a whole
    // Dop they follow one another: 500 + 44 + 50 + 22 + 58 = 674.
    ExpectKept<Dop2000>(44);
    ExpectKept<Dop2002>(50);
    ExpectKept<Dop2003>(22);
    ExpectKept<Dop2007>(58);
}

TEST(DocRecordsTest, FieldsStandAtTheirPlaces) {
    const Bytes bytes = MakeBytes(500);
    // Takes the record by value and hands back the filled copy, so each check starts with a fresh
    // record at offset 0.
    const auto read = [&]<typename Record>(Record record) {
        ByteReader in(bytes);
        record.Read(in);
        return record;
    };
    // Numbers have their low byte first: the flags stand at offset 20, where the pattern has 0x15
    // and 0x16. Shifted right by 9 they give 11, and by 5 they give 0xB0, whose low four bits are
    // 0.
    EXPECT_EQ(read(SPA()).flags, 0x1615);
    EXPECT_EQ(SPA::WR.Get(0x1615), 0u);
    EXPECT_EQ(SPA::WRK.Get(0x1615), 11u);
    EXPECT_EQ(read(FTXBXS()).lid, 0x1211100F);
    EXPECT_EQ(read(LFO()).clfolvl, 13);
    EXPECT_EQ(read(LSTF()).flags, 27);
    EXPECT_EQ(read(DopBase()).dxaTab, 0x0C0B);
    // 0x53 is 83, so the view stands at offset 82 and fills the last two of the 84 bytes.
    EXPECT_EQ(read(DopBase()).view, 0x5453);
    EXPECT_EQ(read(Dop97()).dogrid.xaGrid, 0x9392);
    // The offsets 492 and 493 lie behind the point where the pattern starts again, so 255 comes
    // off both values, which leaves 238 and 239.
    EXPECT_EQ(read(Dop97()).nfcFtnRef, 493 - 255 + ((494 - 255) << 8));
    EXPECT_EQ(read(Dop2000()).copts.flags, 0x100F0E0Du);

    // The upper bits of a field's mark mean nothing.
    const Bytes field = {0x93, 0x25};
    // Of 0x93 only the lowest five bits count, which make 0x13. The second byte comes back whole.
    EXPECT_EQ(ReadAndWrite<Fld>(field), (Bytes{0x13, 0x25}));
    // A table's last text box only closes it.
    ByteReader in(bytes);
    FTXBXS last;
    last.Read(in, true);
    EXPECT_EQ(last.fReusable, 1);
}

TEST(DocRecordsTest, DatesAreExactToTheMinute) {
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    environment.SetCalendarFactory(new qro_ni::ICUCalendarFactory);
    // 2024-02-29 23:59:30, a Thursday.
    const DTTM dttm = DTTM::FromUTCTime(1709251170000);
    // From the lowest bit on, the minute takes 6 bits, the hour 5, the day 5, the month 4, the
    // years since 1900 take 9 and the weekday 3. The 30 seconds have no place, so the time that
    // comes back is 30000 ms earlier.
    EXPECT_EQ(dttm.value, 59u | 23u << 6 | 29u << 11 | 2u << 16 | 124u << 20 | 4u << 29);
    EXPECT_EQ(dttm.GetUTCTime(), 1709251140000);
    // The year 1800.
    EXPECT_EQ(DTTM::FromUTCTime(-5364662400000).value, 0u);

    // Without a factory there is no calendar to turn the parts into a time, and 0 comes back. The
    // environment isn't part of this test alone, so a factory has to be set again, or later tests
    // would run without one.
    environment.SetCalendarFactory(nullptr);
    EXPECT_EQ(dttm.GetUTCTime(), 0);
    environment.SetCalendarFactory(new qro_ni::ICUCalendarFactory);
}

TEST(DocRecordsTest, InitialsHaveNinePlaces) {
    Bytes bytes = MakeBytes(ATRDPre10::SIZE);
    // The count claims 200 characters, far more than the record has places for. Reading has to
    // stop at nine.
    bytes[0] = 200;
    bytes[1] = 0;
    ByteReader in(bytes);
    ATRDPre10 record;
    record.Read(in);
    EXPECT_EQ(record.initials.size(), 9u);
    // Nine characters of two bytes follow the count of two bytes, so the last one stands at 2 + 8
    // * 2 = 18, where the pattern has 0x13 and 0x14.
    EXPECT_EQ(record.initials[8], 0x1413);
    EXPECT_EQ(record.lTagBkmk, 0x1E1D1C1B);

    record.initials = u"Ab";
    const Bytes written = Write(record);
    EXPECT_EQ(written.size(), ATRDPre10::SIZE);
    // Places that aren't used are written as zeros, so the fields behind them keep their offsets
    // for any length.
    EXPECT_EQ(Bytes(written.begin(), written.begin() + 8), (Bytes{2, 0, 'A', 0, 'b', 0, 0, 0}));
    record.initials = u"0123456789";
    // The tenth character is cut off, and the count has to agree with what was written.
    EXPECT_EQ(Write(record)[0], 9);
}

TEST(DocRecordsTest, PiecesKnowTheirBytes) {
    // With bit 30 of fc set, a character has one byte and the offset is half of what the lower
    // bits say: 0x800 / 2 = 0x400, and ten characters end at 0x40A. Without it a character has two
    // bytes, and ten end at 0x800 + 20 = 0x814. Bit 31 changes nothing, and a negative count gives
    // an empty piece. The last end needs more than 32 bits: 0x3FFFFFFF + 2 * 0x7FFFFFFF.
    const struct {
        uint32_t fc;
        int32_t cch;
        uint64_t start;
        uint64_t end;
    } cases[] = {
        {0x40000800, 10, 0x400, 0x40A}, {0xC0000800, 10, 0x400, 0x40A},
        {0x00000800, 10, 0x800, 0x814}, {0x00000800, 0, 0x800, 0x800},
        {0x00000800, -5, 0x800, 0x800}, {0x3FFFFFFF, INT32_MAX, 0x3FFFFFFF, 0x13FFFFFFD},
    };
    for (const auto& [fc, cch, start, end] : cases) {
        SCOPED_TRACE(fc);
        ByteWriter out;
        out.WriteUInt16(0);
        out.WriteUInt32(fc);
        out.WriteUInt16(7);
        ByteReader in(out.GetBytes());
        PcdWithPrm piece;
        piece.Read(in);
        // The record itself doesn't say how many characters it has. The count comes from outside,
        // and can be turned into bytes only after fc has been read.
        piece.SetTextRange(cch);
        EXPECT_EQ(piece.start, start);
        EXPECT_EQ(piece.end, end);
        EXPECT_EQ(piece.prm, 7);
    }
}

TEST(DocRecordsTest, PropertiesFollowTheVersion) {
    const Bytes bytes = MakeBytes(700);
    // The blocks add up: 500 bytes at first, 44 more at 0xD9, 50 at 0x101, 22 at 0x10C and 58 at
    // 0x112. A version in between has the blocks of the one before, as 0x111 shows, and 0x120 has
    // no more than 0x112.
    const struct {
        int version;
        size_t size;
    } cases[] = {{0, 500},     {0xC3, 500},  {0xD9, 544},  {0x101, 594},
                 {0x10C, 616}, {0x111, 616}, {0x112, 674}, {0x120, 674}};
    for (const auto& [version, size] : cases) {
        ByteReader in(bytes);
        Dop dop;
        dop.Read(in, version);
        EXPECT_EQ(Write(dop), MakeBytes(size)) << version;
    }

    // Files of ours end before the blocks that their version has.
    ByteReader cut(std::span(bytes).first(592));
    Dop dop;
    dop.Read(cut, 0x112);
    // The input ends two bytes before 594, where this block would end. The field at offset 586 is
    // still whole, but rsidRoot has only two of its bytes left and becomes 0, not half a number.
    // Blocks that would start behind the end aren't made at all.
    EXPECT_EQ(dop.dop2002->cpMinRmHdrTxbx, 0x504F4E4Du);
    EXPECT_EQ(dop.dop2002->rsidRoot, 0u);
    EXPECT_FALSE(dop.dop2003 || dop.dop2007);
}

TEST(DocRecordsTest, FontsKeepTheirNames) {
    qro_common::FontInfo info;
    info.pitch = qro_common::FontInfo::PITCH_VARIABLE;
    info.characterSet = 129;
    info.familyName = "swiss";
    const Bytes arial = Write(Ffn::FromFontInfo(info, "Arial"));
    // 40 fixed bytes, five characters and their terminator make 52, and two more zero bytes close
    // the record.
    ASSERT_EQ(arial.size(), 54u);
    // 53 is the size without the byte that holds it. 0x26 joins the variable pitch, 2, the bit for
    // TrueType, 4, and the family, 0x20. The bytes 0x90 and 1 are the weight 400, and 129 is the
    // character set.
    EXPECT_EQ(Bytes(arial.begin(), arial.begin() + 6), (Bytes{53, 0x26, 0x90, 1, 129, 0}));
    EXPECT_EQ(Bytes(arial.end() - 6, arial.end()), (Bytes{'l', 0, 0, 0, 0, 0}));

    info.alternativeName = "Gulim";
    const Bytes both = Write(Ffn::FromFontInfo(info, "굴림"));
    // This byte says where the alternative name starts, counted in characters from the start of
    // the name: two characters and a terminator make 3.
    EXPECT_EQ(both[5], 3);
    ByteReader in(both);
    Ffn ffn;
    EXPECT_TRUE(ffn.Read(in));
    EXPECT_TRUE(in.IsAtEnd());
    const std::unique_ptr<qro_common::FontInfo> back = ffn.MakeFontInfo();
    EXPECT_EQ(back->name, "굴림");
    EXPECT_EQ(back->alternativeName, "Gulim");
    EXPECT_EQ(back->familyName, "swiss");
    EXPECT_EQ(back->pitch, info.pitch);
    EXPECT_EQ(back->characterSet, 129);
    EXPECT_FALSE(back->notTrueType);

    // The size is one byte.
    info.alternativeName = std::string(60, 'a');
    // The name is cut to 64 characters, which takes 40 + 65 * 2 = 170 bytes with its terminator.
    // The other name would need 122 more, beyond the 256 bytes that a size byte can tell, so it is
    // left out as a whole.
    const Bytes longNames = Write(Ffn::FromFontInfo(info, std::string(200, 'n')));
    EXPECT_EQ(longNames[0] + 1u, longNames.size());
    ByteReader longIn(longNames);
    // ffn still holds Gulim from the record before, so Read has to clear the alternative name as
    // well.
    EXPECT_TRUE(ffn.Read(longIn));
    EXPECT_EQ(ffn.name, std::u16string(64, u'n'));
    EXPECT_EQ(ffn.alternativeName, u"");
}

// Programs without the font take one as on typewriters when the pitch is unknown.
TEST(DocRecordsTest, FontsHaveAPitch) {
    using qro_common::FontInfo;
    qro_common::Panose monospaced;
    // The fourth Panose digit of a text font is its proportion, and 9 means monospaced.
    monospaced.digits = {2, 0, 0, 9};
    // A pitch that isn't known becomes fixed if the family or the Panose digits say so, and
    // variable otherwise. A known pitch wins: variable stays variable in spite of the family.
    const struct {
        uint8_t pitch;
        std::optional<std::string> family;
        const qro_common::Panose* panose;
        uint8_t written;
    } cases[] = {{FontInfo::PITCH_DEFAULT, {}, nullptr, FontInfo::PITCH_VARIABLE},
                 {FontInfo::PITCH_DEFAULT, "modern", nullptr, FontInfo::PITCH_FIXED},
                 {FontInfo::PITCH_DEFAULT, {}, &monospaced, FontInfo::PITCH_FIXED},
                 {FontInfo::PITCH_VARIABLE, "modern", nullptr, FontInfo::PITCH_VARIABLE}};
    for (const auto& test : cases) {
        FontInfo info;
        info.pitch = test.pitch;
        info.familyName = test.family;
        if (test.panose)
            info.panose = std::make_unique<qro_common::Panose>(*test.panose);
        EXPECT_EQ(Ffn::FromFontInfo(info, "Any").MakeFontInfo()->pitch, test.written);
    }
}

TEST(DocRecordsTest, FontTablesEndAtBadRecords) {
    Bytes bytes = Write(Ffn::FromFontInfo(qro_common::FontInfo(), "Arial"));
    Ffn ffn;
    // An alternative name behind the end isn't one.
    bytes[5] = 40;
    ByteReader in(bytes);
    EXPECT_TRUE(ffn.Read(in));
    EXPECT_EQ(ffn.name, u"Arial");
    EXPECT_EQ(ffn.alternativeName, u"");

    // A size of 39 leaves a record of 40 bytes, which is the fixed part without a name. Read
    // refuses it, but has gone to its end all the same.
    bytes[0] = 39;
    ByteReader nameless(bytes);
    EXPECT_FALSE(ffn.Read(nameless));
    EXPECT_EQ(nameless.GetPosition(), 40u);
    // 20 bytes are fewer than the size byte claims.
    ByteReader cut(std::span(bytes).first(20));
    EXPECT_FALSE(ffn.Read(cut));
}

TEST(DocRecordsTest, LevelTextsNameTheirNumbers) {
    // The characters 0 to 8 stand for the numbers of the nine levels and become %1 to %9, while 9
    // is just a tab. A text that is only a dot gets the number of its own level in front, %3 for
    // the index 2. Some texts are lists of characters, since a literal would end at its first 0.
    const struct {
        std::u16string text;
        std::u16string expected;
    } cases[] = {
        {{0, u'.'}, u"%1."}, {{8, u')', 0}, u"%9)%1"}, {u".", u"%3."}, {u"a.", u"a."}, {{9}, u"\t"},
        {u"", u""},
    };
    for (const auto& [text, expected] : cases) {
        LVL lvl;
        lvl.xst.text = text;
        EXPECT_EQ(lvl.GetLevelText(2), expected);
    }
}

TEST(DocRecordsTest, ListOverridesKeepTheirLevels) {
    LFOData data;
    data.levels.resize(2);
    data.levels[0].iStartAt = 5;
    // The flags claim a format that isn't there. If the bit got into the file, a reader would take
    // what follows for an LVL.
    data.levels[0].flags = 0x13 | LFOLVL::FORMATTING.GetMask();
    LVL& lvl = data.levels[1].lvl.emplace();
    lvl.iStartAt = -1;
    lvl.rgbxchNums = {1, 3};
    lvl.grfhic = 7;
    lvl.grpprlPapx = {1, 2, 3};
    lvl.grpprlChpx = {4, 5};
    lvl.xst.text = {0, u'.', 1};

    const Bytes bytes = Write(data);
    // 4 bytes at the start, two LFOLVL of 8, and the one LVL: its fixed part, 3 + 2 bytes of
    // properties, 2 for the length of the text and three characters of 2.
    EXPECT_EQ(bytes.size(), 4u + 8 + 8 + LVL::LVLF_SIZE + 5 + 2 + 6);
    ByteReader in(bytes);
    LFOData back;
    back.Read(in, 2);
    ASSERT_EQ(back.levels.size(), 2u);
    // No level follows, whatever the flags said.
    EXPECT_EQ(back.levels[0].flags, 0x13u);
    EXPECT_FALSE(back.levels[0].lvl);
    ASSERT_TRUE(back.levels[1].lvl);
    EXPECT_EQ(back.levels[1].lvl->iStartAt, -1);
    EXPECT_EQ(back.levels[1].lvl->grpprlPapx, lvl.grpprlPapx);
    EXPECT_EQ(back.levels[1].lvl->grpprlChpx, lvl.grpprlChpx);
    EXPECT_EQ(back.levels[1].lvl->xst.text, lvl.xst.text);
    EXPECT_EQ(Write(back), bytes);

    // A cut list claims no levels that aren't there.
    ByteReader cut(std::span(bytes).first(14));
    // 200 levels are asked for, but 14 bytes hold only the start, one LFOLVL and two bytes of the
    // next. The list ends there, and the LVL that back had from the read before must be gone.
    back.Read(cut, 200);
    ASSERT_EQ(back.levels.size(), 2u);
    EXPECT_FALSE(back.levels[1].lvl);

    // The size of these properties has one byte, at offset 25, which can't hold 256. They are left
    // out entirely with a size of 0, while the two bytes of grpprlChpx stay.
    lvl.grpprlPapx.resize(256);
    const Bytes tooLong = Write(lvl);
    EXPECT_EQ(tooLong[25], 0);
    EXPECT_EQ(tooLong.size(), LVL::LVLF_SIZE + 2 + 2 + 6);
}

TEST(DocRecordsTest, StyleSheetHeadersMayBeShort) {
    ByteWriter out;
    Stshif stshif;
    stshif.stiMaxWhenSaved = 3;
    out.Write(stshif);
    // Behind the fixed part come ftcBi, 2, the size of an entry, 4, and one entry for each of the
    // three styles that stiMaxWhenSaved counts. The last two bytes belong to no entry.
    const Bytes latent = {2, 0, 4, 0, 0x11, 0, 0, 0, 0x22, 0, 0, 0, 0x33, 0, 0, 0, 0x44, 0};
    out.WriteBytes(latent);

    ByteReader whole(out.GetBytes());
    Stshi header;
    header.Read(whole);
    EXPECT_EQ(header.ftcBi, 2);
    ASSERT_EQ(header.latentStyles.size(), 3u);
    EXPECT_EQ(header.latentStyles[2].flags, 0x33);
    // The latent styles are read but not written, so only the fixed part comes out.
    EXPECT_EQ(Write(header).size(), Stshif::SIZE);

    ByteReader old(out.GetBytes().first(Stshif::SIZE));
    Stshi oldHeader;
    oldHeader.Read(old);
    // Input that ends with the fixed part is no error: ftcBi is 0xFFFF then, and there are no
    // latent styles.
    EXPECT_EQ(oldHeader.ftcBi, 0xFFFF);
    EXPECT_EQ(oldHeader.latentStyles.size(), 0u);
}

TEST(DocRecordsTest, StylesComeBackFromTheirRecords) {
    qro_write::Style style(qro_write::Style::PARAGRAPH);
    style.SetName(u"Own");
    style.SetQuickFormat(true);
    style.SetSemiHidden(true);
    style.SetRevisionSaveId(0x12345678);
    style.SetPriority(99);

    STD std;
    std.stdf = Stdf::FromStyle(style, {.base = 3, .next = 15, .link = 16});
    std.name.text = Xst::FromStyleName(style.GetName(), u"o,w").text;
    std.properties = {{15, 0, 9}, {7, 8}};
    const Bytes bytes = Write(std);
    // 18 fixed bytes, then the name with its 7 characters of 2 bytes and 4 bytes around them, then
    // the two lists with 2 bytes of size each. The first list has an odd length and gets a byte of
    // padding: 2 + 3 + 1 = 6.
    EXPECT_EQ(bytes.size(), 18u + 4 + 14 + 6 + 4);
    // The upper four bits are the lowest of the next style, 15.
    EXPECT_EQ(bytes[4], 0xF2);  // two lists
    EXPECT_EQ(bytes[6], bytes.size());

    ByteReader in(bytes);
    STD back;
    back.Read(in, Stshif());
    EXPECT_EQ(back.properties, std.properties);
    qro_write::Style read;
    back.ApplyTo(read, Stshif());
    EXPECT_EQ(read.GetType(), qro_write::Style::PARAGRAPH);
    // The name and the aliases share one text in the record. Own,o,w is split at the first comma.
    EXPECT_EQ(read.GetName(), u"Own");
    EXPECT_EQ(read.GetUIName(), u"Own");
    EXPECT_EQ(read.GetAliases(), u"o,w");
    EXPECT_EQ(read.GetFlags(), style.GetFlags());
    EXPECT_EQ(read.GetBasedOnStyleIndex(), 3);
    EXPECT_EQ(read.GetNextStyleIndex(), 15);
    EXPECT_EQ(read.GetDocLinkIndex(), 16);
    EXPECT_EQ(read.GetRevisionSaveId(), style.GetRevisionSaveId());
    EXPECT_EQ(read.GetPriority(), 99);

    // A style sheet of Word 97 has the name right behind the shorter fixed part.
    Stshif word97;
    // The header says how long the fixed part of each style is. Read has to go by it: with 18
    // bytes instead of 10 it would look for the name 8 bytes too late.
    word97.cbSTDBaseInFile = 10;
    std.stdf.hasPost2000 = false;
    const Bytes shortBytes = Write(std);
    ByteReader shortIn(shortBytes);
    back.Read(shortIn, word97);
    EXPECT_EQ(back.name.text, u"Own,o,w");
}

TEST(DocRecordsTest, BuiltInStylesHaveOurNames) {
    // Where the sti has a known name, that one replaces the name in the file, so Titre 1 becomes
    // heading 1. 4094 marks a style of the user, which keeps its name. 300 counts as built in too,
    // but no name is known for it, so the one from the file stays.
    const struct {
        uint32_t sti;
        std::u16string name;
        bool builtIn;
        bool isDefault;
    } cases[] = {
        {0, u"Normal", true, true},
        {1, u"heading 1", true, false},
        {65, u"Default Paragraph Font", true, true},
        {4094, u"Titre 1", false, false},
        // Versions after ours know more of them.
        {300, u"Titre 1", true, false},
    };
    Stshif header;
    header.stiMaxWhenSaved = 376;
    for (const auto& [sti, name, builtIn, isDefault] : cases) {
        SCOPED_TRACE(sti);
        STD std;
        StdfBase::STI.Set(std.stdf.base.sti, sti);
        // NO_STYLE says that the style is based on none, and has to come out as -1 and not as an
        // index.
        StdfBase::ISTD_BASE.Set(std.stdf.base.stkAndBase, StdfBase::NO_STYLE);
        std.name.text = u"Titre 1";
        qro_write::Style style;
        std.ApplyTo(style, header);
        EXPECT_EQ(style.GetName(), name);
        EXPECT_EQ(style.GetBuiltIn(), builtIn);
        EXPECT_EQ(style.GetDefault(), isDefault);
        EXPECT_EQ(style.GetBasedOnStyleIndex(), -1);
    }
}

TEST(DocRecordsTest, PicturesKnowTheSizeOfTheirShape) {
    PICF picf;
    picf.lcb = 568;
    picf.dxaGoal = 0xFFFF;
    picf.mx = 1000;
    // lcb includes the header of 68 bytes: 568 - 68 = 500.
    EXPECT_EQ(picf.GetShapeSize(), 500u);
    picf.mm = PICF::MM_SHAPEFILE;
    picf.stPicName = "a.png";
    // A picture of this kind has its name behind the header, a byte of length and five characters:
    // 500 - 6 = 494. The same six bytes make the header 74 bytes long below.
    EXPECT_EQ(picf.GetShapeSize(), 494u);

    const Bytes bytes = Write(picf);
    EXPECT_EQ(bytes.size(), 74u);
    ByteReader in(bytes);
    PICF back;
    back.Read(in);
    EXPECT_TRUE(in.IsAtEnd());
    EXPECT_EQ(back.stPicName, "a.png");
    EXPECT_EQ(back.dxaGoal, 0xFFFF);
    EXPECT_EQ(Write(back), bytes);
    // Here lcb is smaller than the header. The difference would wrap around to a huge size, so it
    // has to be 0.
    back.lcb = 60;
    EXPECT_EQ(back.GetShapeSize(), 0u);
}

// Some programs tell the size of the whole picture, and what is cropped of it.
TEST(DocRecordsTest, MeasuresWhatIsLeftOfCroppedPictures) {
    constexpr size_t CROP = 36;
    PICF picf;
    picf.dxaGoal = 4000;
    picf.dyaGoal = 1600;
    // What is cropped on both sides comes off: 4000 - 1000 - 500 = 2500 and 1600 - 100 - 200 =
    // 1300. Negative values make the picture larger. If nothing were left, the size stays as if
    // there were no crop.
    const struct {
        std::array<int16_t, 4> crop;  // left, top, right, bottom
        int width;
        int height;
    } cases[] = {
        {{0, 0, 0, 0}, 4000, 1600},
        {{1000, 100, 500, 200}, 2500, 1300},
        {{-100, -50, 0, 0}, 4100, 1650},
        {{3000, 0, 1000, 1600}, 4000, 1600},  // nothing would be left
    };
    for (const auto& [crop, width, height] : cases) {
        Bytes header = Write(picf);
        std::memcpy(header.data() + CROP, crop.data(), sizeof crop);
        PICF read;
        ByteReader(header).Read(read);
        EXPECT_EQ(read.dxaGoal, width);
        EXPECT_EQ(read.dyaGoal, height);
    }
}

FIB ReadFIB(Bytes bytes) {
    // The stream reads from bytes, which lives only until the return, so the FIB has to take in
    // all that it needs while it is made. The parameter is a copy, so callers can go on changing
    // their own bytes.
    qro_base::MemoryInputStream in(reinterpret_cast<char*>(bytes.data()),
                                   static_cast<unsigned int>(bytes.size()));
    return FIB(in);
}

TEST(DocRecordsTest, InformationBlocksSayWhereThingsLie) {
    FIB fib;
    fib.SetDefaultInfo();
    fib.SetNewVersion(0x112);
    fib.SetTextLength(FIB::COMMENTS, 0x12345);
    fib.SetPair(FIB::DOP, {1000, 594});
    Bytes bytes = Write(fib);
    ASSERT_EQ(bytes.size(), FIB::SIZE);
    EXPECT_EQ(bytes[10], 0xF8);
    EXPECT_EQ(bytes[11], 0x52);
    EXPECT_EQ(bytes[19], 0x10);
    EXPECT_EQ(bytes[92], 0x45);
    // The pairs start at offset 154 and have 8 bytes each, so the pair 31 stands at 154 + 31 * 8 =
    // 402. 0xE8 is the low byte of 1000.
    EXPECT_EQ(bytes[402], 0xE8);
    EXPECT_EQ(bytes[1618], 5);

    const FIB back = ReadFIB(bytes);
    EXPECT_EQ(back.GetVersion(), 0xC1);
    EXPECT_EQ(back.GetNewVersion(), 0x112);
    EXPECT_EQ(back.GetTableStreamName(), u"1Table");
    EXPECT_EQ(back.GetTextLength(FIB::COMMENTS), 0x12345u);
    EXPECT_EQ(back.GetPair(FIB::DOP), (FIB::Pair{1000, 594}));

    // A shorter list of pairs: what stands behind it is something else.
    bytes[152] = 31;
    // A count of 31 covers the pairs 0 to 30, and DOP is the next one. With 32 it is inside.
    EXPECT_EQ(ReadFIB(bytes).GetPair(FIB::DOP), FIB::Pair());
    bytes[152] = 32;
    EXPECT_EQ(ReadFIB(bytes).GetPair(FIB::DOP), (FIB::Pair{1000, 594}));
    // One that would go on behind the block.
    bytes[153] = 0xFF;
    // The count is 0xFF20 now, which is 65312 pairs. What follows them can't be reached, so there
    // is no new version, and a pair that the block has no room for is empty.
    EXPECT_EQ(ReadFIB(bytes).GetNewVersion(), 0);
    EXPECT_EQ(ReadFIB(bytes).GetPair(static_cast<FIB::PAIR>(5000)), FIB::Pair());
    // The block ends two bytes into the pair of DOP. These two, 0xE8 and 0x03, still give 1000,
    // and what is cut off counts as 0.
    bytes.resize(404);
    EXPECT_EQ(ReadFIB(bytes).GetPair(FIB::DOP), (FIB::Pair{1000, 0}));
}

TEST(DocRecordsTest, DecryptionLeavesTheClearStart) {
    FIB fib = ReadFIB(Bytes(FIB::SIZE, 0x11));
    Bytes decrypted(FIB::SIZE, 0x22);
    qro_base::MemoryInputStream in(reinterpret_cast<char*>(decrypted.data()),
                                   static_cast<unsigned int>(decrypted.size()));
    // The two fill values tell where a byte came from. The first 68 bytes stay as they were read
    // at first, and all behind them comes from the decrypted stream.
    fib.ReadDecrypted(in);
    const Bytes bytes = Write(fib);
    EXPECT_EQ(bytes[67], 0x11);
    EXPECT_EQ(bytes[68], 0x22);
    EXPECT_EQ(bytes.back(), 0x22);
}

}  // namespace
}  // namespace qro_write_filter
