/*
 * Checks what the import of .doc files makes of the tables beside the text: styles, fonts, lists,
 * picture bullets, document settings and data kept as raw bytes. The Make functions build these
 * tables, SetTable puts them into a TestDocFile, and MakeStreams turns that into streams, which
 * some tests patch before they are read. Write creates a session with an empty document and Import
 * fills it; Open does both, and a test that must prepare the document calls them separately.
 * Results are looked up through the managers of document_, which belongs to the latest session.
 */
#include <gtest/gtest.h>

#include "base/io/ByteWriter.h"
#include "common/JCValue.h"
#include "ctrl/filter/FilterProgress.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestDocFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/DopFlags.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/records/Ffn.h"
#include "write/filter/doc/records/GrpPrlAndIstd.h"
#include "write/filter/doc/records/LFO.h"
#include "write/filter/doc/records/LFOData.h"
#include "write/filter/doc/records/LSTF.h"
#include "write/filter/doc/records/STD.h"
#include "write/filter/doc/records/Stshi.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {
namespace {

using qro_base::ByteWriter;
using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using qro_write::NumberingRef;
using qro_write::Style;
using test_support::TestCompoundFile;
using test_support::TestDocFile;
using test_support::TestFilterSession;

using Bytes = std::vector<uint8_t>;

// TestStyle uses this sti unless a style names another, as sti 0 does for the standard paragraph
// style.
constexpr uint16_t USER_STYLE = 0xFFE;
constexpr uint16_t NO_STYLE = StdfBase::NO_STYLE;

Bytes MakeList(std::initializer_list<std::pair<Sprm, int>> properties) {
    PrlWriter list;
    for (const auto& [sprm, value] : properties)
        list.Add(sprm, value);
    return list.TakeBytes();
}

// The index of the style comes first, low byte first, then the properties. Without properties,
// style 2 gives the two bytes {2, 0} that StylesReferToEachOther passes directly.
Bytes MakeParagraphList(uint16_t istd, std::initializer_list<std::pair<Sprm, int>> properties) {
    ByteWriter list;
    GrpPrlAndIstd{istd, MakeList(properties)}.Write(list);
    return list.TakeBytes();
}

// One style of the sheet; its place in the vector is the index by which base, next, link and the
// paragraphs refer to it. Designated initializers have to name the fields in the order in which
// they are declared here.
struct TestStyle {
    uint16_t sti = USER_STYLE;
    uint32_t stk = StdfBase::STK_PARAGRAPH;
    std::u16string name;
    uint16_t base = NO_STYLE;
    uint16_t next = NO_STYLE;
    uint16_t link = 0;
    // The order depends on the kind of style. A paragraph style has its paragraph properties, led
    // by its own index, and then its run properties; a table style has its run properties in the
    // third list.
    std::vector<Bytes> lists;
};

// A style without a name is an empty place.
Bytes MakeStyleSheet(const std::vector<TestStyle>& styles) {
    ByteWriter out;
    // The size of the header counts the two bytes of ftcBi that follow the Stshif.
    out.WriteUInt16(Stshif::SIZE + 2);
    Stshif header;
    // Font numbers are places in the font table. In StylesReferToEachOther, 1 is "Times New Roman"
    // there, while the 7 of ftcBi lies beyond its two fonts, so the font for CS is expected to be
    // -1.
    header.ftcOther = 1;
    const uint16_t ftcBi = 7;
    out.Write(header, ftcBi);
    for (const TestStyle& style : styles) {
        STD definition;
        // The kind of a style shares a word with its base, so each Set fills in its own bits of
        // the word and the two calls on stkAndBase add up.
        StdfBase::STI.Set(definition.stdf.base.sti, style.sti);
        StdfBase::STK.Set(definition.stdf.base.stkAndBase, style.stk);
        StdfBase::ISTD_BASE.Set(definition.stdf.base.stkAndBase, style.base);
        StdfBase::ISTD_NEXT.Set(definition.stdf.base.cupxAndNext, style.next);
        StdfPost2000::ISTD_LINK.Set(definition.stdf.post2000.link, style.link);
        definition.name.text = style.name;
        definition.properties = style.lists;
        ByteWriter record;
        record.Write(definition);
        // An empty place is a size of 0 with no bytes after it. It has to be written all the same,
        // or the styles behind it would move up and references to them would miss.
        const size_t size = style.name.empty() ? 0 : record.GetPosition();
        out.WriteUInt16(static_cast<uint16_t>(size));
        out.WriteBytes(record.GetBytes().first(size));
    }
    return out.TakeBytes();
}

// The number of fonts comes first, then a 0 for the extra data of each entry, then the records.
// The place of a name in the vector is its font number.
Bytes MakeFontTable(const std::vector<std::string>& names) {
    ByteWriter out;
    out.WriteUInt16(static_cast<uint16_t>(names.size()));
    out.WriteUInt16(0);
    for (const std::string& name : names)
        out.Write(static_cast<const Ffn&>(Ffn::FromFontInfo({}, name)));
    return out.TakeBytes();
}

// 0xFFFF at the start says that the characters have two bytes. The number of strings and a 0 for
// extra data follow, and each string is led by its length in characters, not bytes, so "Chapters"
// has 8.
Bytes MakeStringTable(const std::vector<std::u16string>& texts) {
    ByteWriter out;
    out.WriteUInt16(0xFFFF);
    out.WriteUInt16(static_cast<uint16_t>(texts.size()));
    out.WriteUInt16(0);
    for (const std::u16string& text : texts) {
        out.WriteUInt16(static_cast<uint16_t>(text.size()));
        out.WriteText(text);
    }
    return out.TakeBytes();
}

// A character in the text whose code is a level from 0 to 8 stands for the number of that level.
// The text {2, ')'} is therefore read as "%3)", where levels count from one.
LVL MakeLevel(uint8_t nfc, std::u16string text, int start = 1) {
    LVL level;
    level.nfc = nfc;
    level.iStartAt = start;
    level.xst.text = std::move(text);
    return level;
}

class DocTables : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // A session with an empty document, into which Import reads the file.
    void Write(const TestCompoundFile::Streams& streams) {
        session_ = std::make_unique<TestFilterSession>(
            folder_.Write("file.doc", TestCompoundFile::Make(streams)));
        // The pointer goes into the new session, so what was taken from an earlier document must
        // not be used after this.
        document_ = &session_->document;
    }
    void Import() {
        DocImportFilter filter;
        EXPECT_EQ(session_->Import(filter), qro_filter::IFilterListener::SUCCESS);
    }
    void Open(const TestCompoundFile::Streams& streams) {
        Write(streams);
        Import();
    }

    // Looks a style up by its name; builtIn picks between a built-in style and one of the user
    // that share a name. A missing style fails the test but gives an empty one back, so that the
    // checks after it can still run. The result is a reference to the manager's own style where
    // there is one, which is why tests can compare addresses.
    const Style& GetStyle(std::u16string_view name, bool builtIn = false) {
        const qro_write::StyleManager& styles = document_->GetStyleManager();
        const Style* style = styles.GetStyle(styles.FindStyleByName(name, builtIn));
        EXPECT_NE(style, nullptr);
        static const Style MISSING;
        return style ? *style : MISSING;
    }
    const Style* GetStyle(int index) { return document_->GetStyleManager().GetStyle(index); }
    const qro_text::RunFormat& GetRunFormat(const Style& style) {
        return *document_->GetFormatManager().GetRunFormats().Get(style.GetRunFormatIndex());
    }
    // Gives the numbering reference of a paragraph format, or (-7, -7) where the format has none.
    // The import itself uses -1 for a missing list or level, so another number is needed to tell
    // the two apart.
    NumberingRef GetNumbering(int paragraphFormat) {
        const int index = document_->GetFormatManager()
                              .GetParagraphFormats()
                              .Get(paragraphFormat)
                              ->GetNumberingRefIndex();
        return index < 0 ? NumberingRef(-7, -7)
                         : *document_->GetNumberingManager().GetNumberingRefs().Get(index);
    }
    std::vector<NumberingRef> GetParagraphNumberings() {
        std::vector<NumberingRef> numberings;
        // Goes through the first section and takes the format index of each child for that of a
        // paragraph, so it suits files without tables.
        const auto& section = static_cast<const qro_text::CompositeNode&>(
            *document_->GetMainStory()->GetRootNode()->GetChildNode(0));
        for (int i = 0; i < section.GetChildCount(); ++i)
            numberings.push_back(GetNumbering(section.GetChildNode(i)->GetFormatIndex()));
        return numberings;
    }

    // The folder is declared before the session and so outlives it; document_ points into the
    // session and owns nothing.
    test_support::TemporaryFolder folder_;
    std::unique_ptr<TestFilterSession> session_;
    qro_write::Document* document_ = nullptr;
};

TEST_F(DocTables, StylesReferToEachOther) {
    TestDocFile file;
    // The paragraph is in style 2, "Child".
    file.AddBytes("text\r").EndParagraph({2, 0});
    file.SetTable(FIB::STTBF_FFN, MakeFontTable({"Arial", "Times New Roman"}));
    // The places matter here: 0 Standard, 1 empty, 2 Child, 3 and 6 Parent, 4 Child Char, 5 and 7
    // Loop, 8 Astray, 9 the odd name. Several references lead astray on purpose: Child is followed
    // by 12, which does not exist, Child Char and Astray are based on a style of the other kind,
    // and the first Loop is based on itself.
    file.SetTable(FIB::STSHF,
                  MakeStyleSheet({
                      {.sti = 0, .name = u"Standard", .next = 0},
                      {},
                      {.name = u"Child,Alias",
                       .base = 3,
                       .next = 12,
                       .link = 4,
                       .lists = {MakeParagraphList(2, {}), MakeList({{sprmCFDStrike, 0x80}})}},
                      {.name = u"Parent",
                       .base = 0,
                       .next = 2,
                       .lists = {MakeParagraphList(3, {}), MakeList({{sprmCFDStrike, 1}})}},
                      {.stk = StdfBase::STK_CHARACTER, .name = u"Child Char", .base = 3, .link = 2},
                      {.name = u"Loop", .base = 5},
                      {.stk = StdfBase::STK_CHARACTER, .name = u"Parent"},
                      {.name = u"Loop", .base = 0},
                      {.name = u"Astray", .base = 6},
                      {.name = u"Odd\2name", .base = 0},
                  }));
    Write(file.MakeStreams());
    // Stands for a style that the document has before the import. It is installed and has a run
    // format, so the checks below can see that both are gone once the file's style 0 has taken its
    // place under the same index.
    Style normal(Style::PARAGRAPH);
    normal.SetName(u"Normal");
    normal.SetStyleId(u"normal");
    normal.SetBuiltIn(true);
    normal.SetInstalled(true);
    normal.SetDefault(true);
    normal.SetRunFormatIndex(document_->GetFormatManager().GetRunFormats().Register({}));
    const int normalIndex = document_->GetStyleManager().AddStyle(normal);
    // A built-in style with the name of one in the file. The link from Child must still lead to
    // the style that came from the file, which GetStyle finds with builtIn off.
    Style namesake(Style::CHARACTER);
    namesake.SetName(u"Child Char");
    namesake.SetStyleId(u"Child Char");
    namesake.SetBuiltIn(true);
    namesake.SetInstalled(true);
    document_->GetStyleManager().AddStyle(namesake);
    Import();

    // The file's own contents in the place of ours.
    const Style& newNormal = *GetStyle(normalIndex);
    // The file calls it "Standard", but sti 0 makes it the built-in style, which keeps its name
    // and id.
    EXPECT_EQ(newNormal.GetName(), u"Normal");
    EXPECT_EQ(newNormal.GetStyleId(), u"normal");
    EXPECT_FALSE(newNormal.GetInstalled() || newNormal.HasRunFormatIndex());
    EXPECT_EQ(newNormal.GetNextStyleIndex(), normalIndex);

    const Style& child = GetStyle(u"Child");
    EXPECT_EQ(child.GetStyleId(), u"2");
    // The name in the file is "Child,Alias": what follows the comma becomes an alias.
    EXPECT_EQ(child.GetAliases(), u"Alias");
    EXPECT_EQ(GetStyle(document_->GetStyleManager().FindLinkedStyle(child)),
              &GetStyle(u"Child Char"));
    EXPECT_EQ(child.GetNextStyleIndex(), -1);
    EXPECT_EQ(GetStyle(child.GetBasedOnStyleIndex()), &GetStyle(u"Parent"));
    // Child has the value 0x80 for double strike, which means as in the style below. Parent has 1,
    // so the result is true.
    EXPECT_TRUE(GetRunFormat(child).GetDoubleStrike());
    EXPECT_EQ(GetStyle(u"Parent").GetBasedOnStyleIndex(), normalIndex);
    // A base of the wrong kind is dropped. The character style is left with none, while the
    // paragraph style Astray falls back to Normal.
    EXPECT_EQ(GetStyle(u"Child Char").GetBasedOnStyleIndex(), -1);
    EXPECT_EQ(GetStyle(u"Loop").GetBasedOnStyleIndex(), -1);
    EXPECT_EQ(GetStyle(u"Astray").GetBasedOnStyleIndex(), normalIndex);
    // The name "Parent" was taken by style 3, so the later style goes by its index as a name.
    EXPECT_EQ(GetStyle(u"6").GetType(), Style::CHARACTER);
    // The control character in the name has become a space.
    EXPECT_EQ(GetStyle(u"Odd name").GetBasedOnStyleIndex(), normalIndex);

    const auto& section = static_cast<const qro_text::CompositeNode&>(
        *document_->GetMainStory()->GetRootNode()->GetChildNode(0));
    const int format = section.GetChildNode(0)->GetFormatIndex();
    const int styleIndex =
        document_->GetFormatManager().GetParagraphFormats().Get(format)->GetStyleIndex();
    EXPECT_EQ(GetStyle(styleIndex), &child);

    const qro_text::RunFonts& fonts =
        *document_->GetFormatManager().GetRunFonts().Get(document_->GetDefaultRunFontsIndex());
    const qro_common::FontManager& manager = *qro_common::FontManager::instance;
    EXPECT_EQ(fonts.GetFont(qro_text::RunFonts::ASCII), manager.GetFontIndex("Arial"));
    EXPECT_EQ(fonts.GetFont(qro_text::RunFonts::H_ANSI), manager.GetFontIndex("Times New Roman"));
    EXPECT_EQ(fonts.GetFont(qro_text::RunFonts::CS), -1);
    EXPECT_EQ(document_->GetFonts().at(manager.GetFontIndex("Arial")), "Arial");
}

// Their ends may also say "as in the style", or the opposite of it.
TEST_F(DocTables, RowsAreHiddenLikeTheirEnds) {
    constexpr int AS_IN_STYLE = 0x80;
    constexpr int OPPOSITE = 0x81;
    // The vanish value stands on the row's end mark, and style 0 says nothing of it, so its
    // opposite is hidden. Style 2 takes 1 from style 1, on which it is based: 0x80 gives hidden
    // and 0x81 gives not hidden.
    const struct {
        uint16_t style;
        std::optional<int> vanish;
        int hidden;  // -1 where nothing is said
    } rows[] = {{0, {}, -1},          {0, 1, 1},        {0, 0, 0},       {0, OPPOSITE, 1},
                {2, AS_IN_STYLE, 1}, {2, OPPOSITE, 0}, {2, 0, 0}};
    TestDocFile file;
    for (const auto& row : rows) {
        file.AddBytes("a\a").EndParagraph(MakeParagraphList(0, {{sprmPFInTable, 1}}));
        // The properties belong to the mark that ends the row, not to the cell before it. Where
        // vanish is empty the mark gets none, which has to differ from an explicit 0 in the
        // result.
        file.AddBytes("\a", row.vanish ? MakeList({{sprmCFVanish, *row.vanish}}) : Bytes());
        file.EndParagraph(MakeParagraphList(row.style, {{sprmPFInTable, 1}, {sprmPFTtp, 1}}));
    }
    file.AddBytes("end\r").EndParagraph();
    file.SetTable(FIB::STSHF,
                  MakeStyleSheet({{.sti = 0, .name = u"Normal", .next = 0},
                                  {.name = u"Hidden",
                                   .next = 1,
                                   .lists = {MakeParagraphList(1, {}),
                                             MakeList({{sprmCFVanish, 1}})}},
                                  {.name = u"Child", .base = 1, .next = 2}}));
    Open(file.MakeStreams());
    const auto& section = static_cast<const qro_text::CompositeNode&>(
        *document_->GetMainStory()->GetRootNode()->GetChildNode(0));
    const auto& table = static_cast<const qro_text::CompositeNode&>(*section.GetChildNode(0));
    // The loop below reads rows by the index of the table's children, so the test stops here if
    // the numbers differ.
    ASSERT_EQ(table.GetChildCount(), static_cast<int>(std::size(rows)));
    for (int index = 0; index < table.GetChildCount(); ++index) {
        const qro_write::RowFormat& format = *document_->GetFormatManager().GetRowFormats().Get(
            table.GetChildNode(index)->GetFormatIndex());
        // HasHidden comes first, so that a row about which nothing is said gives -1 and not the 0
        // of a row that is expressly shown.
        EXPECT_EQ(format.HasHidden() ? format.GetHidden() : -1, rows[index].hidden) << index;
    }
}

TEST_F(DocTables, TableStylesHaveFormatsForRegions) {
    PrlWriter bold;
    bold.Add(sprmCFBold, 1);
    PrlWriter list;
    // The condition 0x0001 is the first row. The bold text is wrapped in a run property, so it
    // goes into the third list of the table style.
    list.AddConditional(sprmCCnf, 0x0001, bold);
    const Bytes regions = list.TakeBytes();
    TestDocFile file;
    file.AddBytes("text\r").SetTable(
        FIB::STSHF,
        MakeStyleSheet({{.stk = StdfBase::STK_TABLE, .name = u"Bold", .lists = {{}, {}, regions}},
                        {.stk = StdfBase::STK_TABLE, .name = u"Plain"}}));
    Open(file.MakeStreams());
    const qro_write::StyleManager& styles = document_->GetStyleManager();
    ASSERT_TRUE(GetStyle(u"Bold").HasTableStyleOverridesIndex());
    EXPECT_FALSE(GetStyle(u"Plain").HasTableStyleOverridesIndex());
    const qro_write::TableStyleOverrides& overrides =
        *styles.GetTableStyleOverrideSets().Get(GetStyle(u"Bold").GetTableStyleOverridesIndex());
    const int first = overrides.GetTableStyleOverride(qro_write::TableStyleOverride::FIRST_ROW);
    ASSERT_GE(first, 0);
    EXPECT_GE(styles.GetTableStyleOverrides().Get(first)->GetRunFormatIndex(), 0);
    // A region without properties of its own has no override, even though the style has a set of
    // them.
    EXPECT_EQ(overrides.GetTableStyleOverride(qro_write::TableStyleOverride::LAST_ROW), -1);
}

// Two definitions: nine levels, the second one for the style with istd 1, and a single level. Of
// the lists, the second one of the first definition starts again at 4, and the third is a bullet.
TestDocFile::Bytes MakeDefinitions() {
    ByteWriter out;
    out.WriteUInt16(2);
    LSTF multilevel;
    multilevel.lsid = 77;
    multilevel.tplc.value = 5;
    // Filled with NO_STYLE, since a 0 would tie each level to the style with index 0.
    multilevel.rgistdPara.fill(LSTF::NO_STYLE);
    multilevel.rgistdPara[1] = 1;
    LSTF simple;
    simple.lsid = -3;
    simple.rgistdPara.fill(LSTF::NO_STYLE);
    // This flag tells the reader how many levels to expect: one for this definition, nine for the
    // other.
    LSTF::SIMPLE_LIST.Set(simple.flags, 1);
    // The headers stand together at the front. The levels of the first definition follow them,
    // then those of the second, with nothing in between to mark where one ends.
    out.Write(multilevel, simple);
    for (int level = 0; level < 9; ++level) {
        // Each level starts at its own number, so that a mix-up of levels shows up in GetStart.
        // Level 3 has the format 255, which is read as no number.
        LVL record = MakeLevel(level == 3 ? 255 : 0, {static_cast<char16_t>(level), u')'}, level);
        if (level == 2) {
            LVL::NO_RESTART.Set(record.flags, 1);
            LVL::JC.Set(record.flags, 2);
            record.ilvlRestartLim = 1;
            record.ixchFollow = 1;
        }
        out.Write(record);
    }
    const LVL single = MakeLevel(2, {0, u'.'});
    out.Write(single);
    return out.TakeBytes();
}

// Writes four lists: their number, the four headers and then the changes of levels for each. A
// header finds its definition by lsid, so the first two share one, and 1234 belongs to none. The
// clfolvl of a header has to agree with the number of levels in its data, or the reader loses its
// place in what follows.
Bytes MakeLists() {
    LFO headers[4];
    headers[0].lsid = headers[1].lsid = 77;
    headers[2].lsid = -3;
    headers[3].lsid = 1234;
    headers[1].clfolvl = 2;
    headers[2].clfolvl = 1;
    LFOData data[4];
    data[1].levels.resize(2);
    LFOLVL::ILVL.Set(data[1].levels[0].flags, 1);
    LFOLVL::START_AT.Set(data[1].levels[0].flags, 1);
    data[1].levels[0].iStartAt = 4;
    // There are nine levels, so a change for level 12 has no place to go and must not disturb the
    // change for level 1.
    LFOLVL::ILVL.Set(data[1].levels[1].flags, 12);
    LFOLVL::START_AT.Set(data[1].levels[1].flags, 1);
    // ILVL is left alone, so this change is for level 0. It brings a whole level record, and the
    // start of 6 comes from there.
    LFOLVL::START_AT.Set(data[2].levels.emplace_back().flags, 1);
    data[2].levels[0].lvl = MakeLevel(23, u"\uF0B7", 6);
    ByteWriter out;
    out.WriteUInt32(4);
    for (const LFO& header : headers)
        out.Write(header);
    for (const LFOData& changes : data)
        out.Write(changes);
    return out.TakeBytes();
}

// Makes a file in which paragraphs and styles refer to lists in different ways; three tests share
// it. In sprmPIlfo, lists count from one, so 1 is the first list of MakeLists, 0 takes a paragraph
// out of its list, and 9 is more than there are.
TestDocFile MakeFileWithLists() {
    TestDocFile file;
    const auto addParagraph = [&](std::initializer_list<std::pair<Sprm, int>> properties) {
        file.AddBytes("text\r").EndParagraph(MakeParagraphList(0, properties));
    };
    addParagraph({});
    addParagraph({{sprmPIlvl, 2}, {sprmPIlfo, 1}});
    addParagraph({{sprmPIlfo, 3}});
    addParagraph({{sprmPIlfo, 0}});
    addParagraph({{sprmPIlvl, 1}});
    addParagraph({{sprmPIlvl, 1}, {sprmPIlfo, 9}});
    file.SetTable(
        FIB::STSHF,
        MakeStyleSheet(
            {{.sti = 0, .name = u"Normal"},
             {.name = u"Numbered", .lists = {MakeParagraphList(1, {{sprmPIlfo, 2}})}},
             {.name = u"Removed", .base = 1, .lists = {MakeParagraphList(2, {{sprmPIlfo, 0}})}},
             {.sti = 107, .stk = StdfBase::STK_LIST, .name = u"No List"},
             {.stk = StdfBase::STK_LIST, .name = u"Steps"},
             {.name = u"Deeper", .base = 1, .lists = {MakeParagraphList(5, {{sprmPIlvl, 2}})}},
             {.name = u"Other",
              .lists = {MakeParagraphList(6, {{sprmPIlvl, 3}, {sprmPIlfo, 1}})}}}));
    // The last of the three numbers is the count of the pairs behind them, each a definition and a
    // style: definition 0 with style 4, "Steps", and definition 1 with style 3, "No List".
    // ListsHaveTheirLevels expects a style link from the first and none from the second.
    ByteWriter listStyles;
    for (const uint32_t value : {0u, 6u, 2u})
        listStyles.WriteUInt32(value);
    for (const uint16_t value : {0, 4, 1, 3})
        listStyles.WriteUInt16(value);
    file.SetTable(FIB::RG_DOFR, listStyles.TakeBytes());
    file.SetTable(FIB::PLF_LST, MakeDefinitions());
    file.SetTable(FIB::PLF_LFO, MakeLists());
    file.SetTable(FIB::STTB_LIST_NAMES, MakeStringTable({u"Chapters"}));
    return file;
}

TEST_F(DocTables, ListsHaveTheirLevels) {
    TestCompoundFile::Streams streams = MakeFileWithLists().MakeStreams();
    // The length only counts the headers of the definitions.
    constexpr size_t LENGTH = 154 + 8 * FIB::PLF_LST + 4;
    // The pairs of offset and length begin at 154 and take 8 bytes each, with the length in the
    // second 4. The number of definitions takes 2 bytes, to which the two headers are added; the
    // sum has to fit into a single char. The levels behind the headers must be found even so.
    streams["WordDocument"].replace(LENGTH, 4, {2 + 2 * LSTF::SIZE, 0, 0, 0});
    Open(streams);

    const qro_write::NumberingManager& numbering = document_->GetNumberingManager();
    ASSERT_EQ(numbering.GetNumberingInstances().GetSize(), 4);
    // Both helpers return copies, so a result does not depend on the manager afterwards.
    const auto getList = [&](int index) { return *numbering.GetNumberingInstances().Get(index); };
    const auto getFormat = [&](int index) { return *numbering.GetNumberingFormats().Get(index); };

    ASSERT_EQ(getList(0).GetDefinitionIndex(), getList(1).GetDefinitionIndex());
    const NumberingDef& definition =
        *numbering.GetNumberingDefs().Get(getList(0).GetDefinitionIndex());
    EXPECT_EQ(definition.GetMultiLevelType(), NumberingDef::MULTILEVEL);
    EXPECT_EQ(definition.GetName(), u"Chapters");
    EXPECT_EQ(GetStyle(definition.GetStyleLink()), &GetStyle(u"Steps"));
    EXPECT_EQ(numbering.GetDefIndexFromTplc(5), getList(0).GetDefinitionIndex());
    EXPECT_EQ(GetStyle(getFormat(definition.GetLevel(1)).GetStyleIndex()), &GetStyle(u"Numbered"));
    const NumberingFormat third = getFormat(definition.GetLevel(2));
    // Level 2 is the one that MakeDefinitions sets apart: aligned to the right, followed by a
    // space and with a restart limit of 1. Level 8 has no such limit and gets its own number, 8.
    EXPECT_EQ(third.GetLevelText(), u"%3)");
    EXPECT_EQ(third.GetStart(), 2);
    EXPECT_EQ(third.GetRestartLimit(), 1);
    EXPECT_EQ(third.GetJustification(), qro_common::JCValue::RIGHT);
    EXPECT_EQ(third.GetSuffix(), NumberingFormat::SUFFIX_SPACE);
    EXPECT_EQ(getFormat(definition.GetLevel(3)).GetNumberFormat(), NumberingFormat::FORMAT_NONE);
    EXPECT_EQ(getFormat(definition.GetLevel(8)).GetRestartLimit(), 8);

    EXPECT_EQ(getList(1).GetStartOverride(1), 4);
    EXPECT_EQ(getList(1).GetStartOverride(0), std::nullopt);
    const NumberingDef& simple = *numbering.GetNumberingDefs().Get(getList(2).GetDefinitionIndex());
    EXPECT_EQ(simple.GetMultiLevelType(), NumberingDef::SINGLE_LEVEL);
    EXPECT_EQ(simple.GetLevel(1), -1);
    EXPECT_EQ(simple.GetStyleLink(), -1);
    // The bullet comes from the change in the list, not from the definition, whose only level has
    // a number and a full stop.
    EXPECT_EQ(getFormat(getList(2).GetLevelOverride(0)).GetLevelText(), u"\uF0B7");
    EXPECT_EQ(getList(2).GetStartOverride(0), 6);
    EXPECT_EQ(getList(3).GetDefinitionIndex(), -1);
}

TEST_F(DocTables, ParagraphsAndStylesAreInTheirLists) {
    Open(MakeFileWithLists().MakeStreams());
    // In the order of the paragraphs: no numbering, list 0 at level 2, list 2 without a level,
    // taken out of its list, level 1 without a list, and level 1 with list 9, which does not exist
    // and is dropped while the level stays.
    EXPECT_EQ(GetParagraphNumberings(),
              (std::vector{NumberingRef(-7, -7), NumberingRef(0, 2), NumberingRef(2, -1),
                           NumberingRef(-1, -1, true), NumberingRef(-1, 1), NumberingRef(-1, 1)}));
    // The style names the second list but no level. The level comes from the definition, which
    // ties its level 1 to the style with index 1.
    EXPECT_EQ(GetNumbering(GetStyle(u"Numbered").GetParagraphFormatIndex()), NumberingRef(1, 1));
    EXPECT_EQ(GetNumbering(GetStyle(u"Removed").GetParagraphFormatIndex()),
              NumberingRef(-1, -1, true));
    // The list is that of the style below.
    EXPECT_EQ(GetNumbering(GetStyle(u"Deeper").GetParagraphFormatIndex()), NumberingRef(-1, 2));
    EXPECT_EQ(GetNumbering(GetStyle(u"Other").GetParagraphFormatIndex()), NumberingRef(0, 3));
}

// The pictures stand under a bookmark; a character between them is gone.
TEST_F(DocTables, ListsFindTheirPictureBullets) {
    // In the file the characters stand as a0 b1 c2 x3 d4 e5, with x deleted. The bookmark runs
    // from 2 to before 5 and holds c, x and d, which are the pictures 0, 1 and 2.
    constexpr int START = 2;
    TestDocFile file;
    file.AddBytes("ab").AddBytes("c").AddBytes("x", MakeList({{sprmCFRMarkDel, 1}}));
    file.AddBytes("d").AddBytes("e\r").EndParagraph();
    ByteWriter starts;
    // The starts are one position more than there are bookmarks, the last being the end of the
    // text, and then a record for each bookmark. Its 0 is the place of the matching end; the ends
    // below have no records.
    starts.WriteInt32(START);
    starts.WriteInt32(file.GetPosition());
    starts.WriteUInt32(0);
    ByteWriter ends;
    ends.WriteInt32(START + 3);
    ends.WriteInt32(file.GetPosition());
    file.SetTable(FIB::STTBF_BKMK, MakeStringTable({u"_PictureBullets"}));
    file.SetTable(FIB::PLCF_BKF, starts.TakeBytes());
    file.SetTable(FIB::PLCF_BKL, ends.TakeBytes());
    Write(file.MakeStreams());

    // The steps of the import are done by hand, because the shapes have to be put in between
    // reading the body and collecting the bullets. The bookmarks are read before the body.
    DocReader reader(session_->GetFilePath(), "");
    ASSERT_EQ(reader.ReadDoc(), 0);
    const qro_filter::FilterProgress progress(*session_, nullptr,
                                              qro_filter::IFilterListener::IMPORT);
    DocImportContext context(*session_, progress, reader);
    context.bookmarks.Read(reader);
    DocStoryReader body(context, *document_->GetMainStory());
    ASSERT_TRUE(body.Read(0, file.GetPosition()));
    EXPECT_EQ(session_->GetBodyText(), u"abcde\n");

    qro_write::NumberingManager& numbering = document_->GetNumberingManager();
    // One level for each picture number, including 1, whose character is gone, and 3, which lies
    // beyond the bookmark. Neither may get a bullet.
    for (const int picture : {0, 1, 2, 3}) {
        NumberingFormat level;
        level.SetPictureBulletId(picture);
        numbering.GetNumberingFormats().Register(level);
    }
    // Shapes 102 to 104 in the place of c, d and e.
    const qro_text::CompositeNode& root = *document_->GetMainStory()->GetRootNode();
    auto& paragraph =
        static_cast<qro_text::ParagraphNode&>(*root.GetChildNode(0, qro_text::NODE_PARAGRAPH));
    for (const int offset : {2, 3, 4}) {
        // Cutting before and after the character leaves it in a run of its own, which can be
        // replaced whole. ReplaceChild hands back the old run, so it is deleted here. The offsets
        // of later characters hold because the shape takes the room of one character.
        qro_text::NodeUtils::SplitParagraphRun(paragraph, offset, nullptr);
        qro_text::NodeUtils::SplitParagraphRun(paragraph, offset + 1, nullptr);
        const int index = paragraph.GetChildIndex(offset);
        delete paragraph.ReplaceChild(index, new qro_write::ShapeNode(-1, 100 + offset, nullptr));
    }
    context.lists.AddPictureBullets(context, body);
    // Picture 1 is missing but still counts, so d is picture 2. In the document it stands at
    // offset 3, which makes its shape 103.
    EXPECT_EQ(numbering.GetPictureBullets(), (std::map<unsigned int, int>{{0, 102}, {2, 103}}));
}

// Takes a table of switches and tries each alone: its bit is set in the record, read into settings
// and written back. The word must come back the same, which also shows that no other switch of the
// table has touched it. For an inverted switch, a set bit must give false.
template <typename Record, typename Word, typename Settings, size_t count>
void ExpectKept(const dop_flags::DopFlag<Record, Word, Settings> (&flags)[count]) {
    for (const auto& flag : flags) {
        Record record;
        record.*flag.word = static_cast<Word>(Word{1} << flag.bit);
        Settings settings;
        dop_flags::ReadFlags(flags, record, settings);
        EXPECT_NE((settings.*flag.get)(), flag.inverted) << flag.bit;
        Record written;
        dop_flags::WriteFlags(flags, settings, written);
        EXPECT_EQ(written.*flag.word, record.*flag.word) << flag.bit;
    }
}

TEST(DopFlagsTest, EachSwitchHasItsBit) {
    ExpectKept(dop_flags::BASE);
    ExpectKept(dop_flags::TYPOGRAPHY);
    ExpectKept(dop_flags::GRID);
    ExpectKept(dop_flags::WORD_97);
    ExpectKept(dop_flags::WORD_2000);
    ExpectKept(dop_flags::WORD_2000_VIEW);
    ExpectKept(dop_flags::WORD_2002);
    ExpectKept(dop_flags::WORD_2003);
    ExpectKept(dop_flags::WORD_2003_VIEW);
    ExpectKept(dop_flags::COPTS60);
    ExpectKept(dop_flags::COPTS80);
    ExpectKept(dop_flags::COPTS);
    ExpectKept(dop_flags::COPTS_2007);
}

TEST_F(DocTables, SettingsFollowTheVersion) {
    Dop dop;
    DopBase& base = dop.dop97.dop95.base;
    // These words pack several values. The low two bits of footnotes say when numbers start again
    // and the rest is the first number, so 1 | 3 << 2 gives 1 and 3. In view, the low three bits
    // are the kind of view and the zoom of 150 stands above them.
    base.flags1 = 1 | 2 << 5;     // different headers, footnotes beneath the text
    base.footnotes = 1 | 3 << 2;  // new numbers in each section, from 3
    base.endnotes = 2 | 5 << 2;
    base.epc = 3;
    base.flags3 = 1 << 6;  // the spelling has been checked
    base.dxaTab = 500;
    base.view = 4 | 150 << 3;
    base.copts60.flags = 1 << 5;
    dop.dop97.nfcEdnRef = 2;
    dop.dop2000.emplace().copts.flags = 1 << 17;
    dop.dop2002.emplace().iFolioPages = 8;
    ByteWriter table;
    table.Write(dop);
    TestDocFile file;
    file.AddBytes("text\r").SetTable(FIB::DOP, table.TakeBytes());

    // The same settings are written for each version, and the version decides how much of them
    // counts. The 8 sheets, for example, appear at 0x010C but not at 0x0100.
    const struct {
        int version;
        bool hasWord2000;
        bool worksAsBefore2007;
        int sheets;
    } cases[] = {{0, false, false, 0},    {0x00C3, true, true, 0}, {0x00D9, true, true, 0},
                 {0x0100, true, true, 0}, {0x010C, true, true, 8}, {0x0112, true, false, 8}};
    for (const auto& [version, hasWord2000, worksAsBefore2007, sheets] : cases) {
        SCOPED_TRACE(version);
        TestCompoundFile::Streams streams = file.MakeStreams();
        constexpr size_t NEW_VERSION = 154 + 8 * 0xB7;
        // The version stands behind 0xB7 pairs. The first two bytes say whether one is given, and
        // the next two hold it with the low byte first, so 0x010C is written as 0C 01. For version
        // 0 they say that there is none.
        streams["WordDocument"].replace(
            NEW_VERSION, 4,
            {static_cast<char>(version != 0), 0, static_cast<char>(version),
             static_cast<char>(version >> 8)});
        Open(streams);
        const qro_write::DocProperties& settings = document_->GetDocProperties();
        EXPECT_TRUE(settings.GetEvenAndOddHeaders());
        EXPECT_FALSE(settings.GetSpellingDirty());
        EXPECT_TRUE(settings.GetGrammarDirty());
        EXPECT_FALSE(settings.GetRemovePersonalInformation());
        EXPECT_EQ(settings.GetDefaultTabStop(), 500);
        EXPECT_EQ(settings.GetView(), qro_write::DocProperties::VIEW_NORMAL);
        EXPECT_EQ(settings.GetZoomPercent(), 150);
        EXPECT_EQ(settings.GetBookFoldPrintingSheets(), sheets);
        const qro_write::NoteManager& notes = document_->GetNoteManager();
        // The arguments are the first number, the position, when numbers start again and the
        // number format. The endnotes have 5, 2 and, from nfcEdnRef, the format 2.
        EXPECT_EQ(*notes.GetNoteFormat(settings.GetFootnoteFormat()),
                  qro_write::NoteFormat(3, qro_write::NoteFormat::BENEATH_TEXT, 1, 0));
        EXPECT_EQ(*notes.GetNoteFormat(settings.GetEndnoteFormat()),
                  qro_write::NoteFormat(5, qro_write::NoteFormat::DOCUMENT_END, 2, 2));
        ASSERT_TRUE(settings.HasCompatibilityProperties());
        const auto& options = *settings.GetCompatibilityProperties();
        EXPECT_TRUE(options.GetNoColumnBalance());
        EXPECT_EQ(options.GetGrowAutofit(), hasWord2000);
        EXPECT_EQ(options.GetDoNotUseHTMLParagraphAutoSpacing(), !hasWord2000);
        EXPECT_EQ(options.GetUseAnsiKerningPairs(), worksAsBefore2007);
    }
}

TEST_F(DocTables, SpacesKeepTheirWidthOutsideOfEastAsia) {
    ByteWriter table;
    const Dop dop;
    table.Write(dop);
    TestDocFile file;
    file.AddBytes("text\r").SetTable(FIB::DOP, table.TakeBytes());
    TestCompoundFile::Streams streams = file.MakeStreams();
    for (const bool isFarEast : {false, true}) {
        constexpr size_t FLAGS = 11;
        constexpr char FAR_EAST = 0x40;
        char& flags = streams["WordDocument"][FLAGS];
        // The streams are used for both rounds, so the bit is cleared as well as set and the other
        // bits of the byte stay as they are.
        flags = static_cast<char>(isFarEast ? flags | FAR_EAST : flags & ~FAR_EAST);
        Open(streams);
        const auto* options = document_->GetDocProperties().GetCompatibilityProperties();
        ASSERT_TRUE(options);
        EXPECT_EQ(options->GetBalanceSingleByteDoubleByteWidth(), isFarEast);
    }
}

TEST_F(DocTables, KeepsWhatOnlyDocFilesHave) {
    // The password is the string at index 17, so the table needs 18 of them.
    std::vector<std::u16string> texts(18);
    texts[17] = u"secret";
    const Bytes associated = MakeStringTable(texts);
    TestDocFile file;
    file.AddBytes("text\r").SetTable(FIB::STTBF_ASSOC, associated);
    file.SetTable(FIB::CMDS, {1, 2, 3});
    TestCompoundFile::Streams streams = file.MakeStreams();
    Open(streams);
    const auto getTable = [&](int slot) {
        const void* table = session_->GetData(slot);
        // The session hands out untyped pointers, so the cast is right as long as these slots hold
        // a vector of bytes. A slot without data gives an empty one.
        return table ? *static_cast<const Bytes*>(table) : Bytes();
    };
    EXPECT_EQ(getTable(65535), associated);
    EXPECT_EQ(getTable(65537), (Bytes{1, 2, 3}));
    EXPECT_EQ(session_->GetData(65539), nullptr);
    EXPECT_EQ(document_->GetDocProperties().GetWriteProtectionPassword(), u"");

    constexpr size_t FLAGS = 11;
    // The string alone does not make a password: without this bit the one in the first import
    // stayed empty.
    streams["WordDocument"][FLAGS] |= 8;
    Open(streams);
    EXPECT_EQ(document_->GetDocProperties().GetWriteProtectionPassword(), u"secret");
}

// Every byte of every table is wrong once: the text has to stay.
TEST_F(DocTables, DamagedTablesKeepTheText) {
    TestDocFile file = MakeFileWithLists();
    file.SetTable(FIB::STTBF_FFN, MakeFontTable({"Arial", "Times New Roman"}));
    file.SetTable(FIB::STTBF_ASSOC, MakeStringTable({u"a", u"b"}));
    const TestCompoundFile::Streams streams = file.MakeStreams();
    Open(streams);
    // The text of the undamaged file is what each damaged one is compared with.
    const std::u16string text = session_->GetBodyText();

    const auto readPair = [&](FIB::PAIR pair) {
        const std::string& main = streams.at("WordDocument");
        const auto read = [&](size_t offset) {
            // Reads the low two of the four bytes, which is enough while offsets and lengths stay
            // below 65536.
            return static_cast<uint8_t>(main[offset]) | static_cast<uint8_t>(main[offset + 1]) << 8;
        };
        const size_t offset = 154 + 8 * static_cast<size_t>(pair);
        return std::pair(read(offset), read(offset + 4));
    };
    for (const FIB::PAIR pair : {FIB::STTBF_FFN, FIB::STSHF, FIB::PLF_LST, FIB::PLF_LFO,
                                 FIB::STTB_LIST_NAMES, FIB::STTBF_ASSOC}) {
        const auto [start, size] = readPair(pair);
        ASSERT_GT(size, 0);
        for (int offset = 0; offset < size; ++offset) {
            // A fresh copy for each round keeps the damage to one byte. Flipping its bits with
            // 0xFF changes it whatever its value was.
            TestCompoundFile::Streams damaged = streams;
            damaged["1Table"][static_cast<size_t>(start + offset)] ^= '\xFF';
            Open(damaged);
            ASSERT_EQ(session_->GetBodyText(), text) << pair << ' ' << offset;
        }
    }
}

}  // namespace
}  // namespace qro_write_filter
