/*
 * Saves documents as DOC through DocExporter and checks what arrives in the file. A test fills the
 * session's document with the builder, saves it, and then either takes the raw streams and tables
 * of the compound file apart or imports the file into a new session and compares the models. The
 * session is also the listener of the export, so it keeps the status and steps the filter reports.
 * The helpers for tables and texts look at saved.doc, so a test that uses them must have saved
 * under that name. One test needs no file and feeds TextPositions directly.
 */
#include "write/filter/doc/write/DocExporter.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

#include "base/io/ByteReader.h"
#include "fonts/FontManager.h"
#include "olefs/FileOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/DocumentContent.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/records/Ffn.h"
#include "write/filter/doc/write/TextPositions.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/Tabs.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/Style.h"

namespace {

using qro_filter::IFilterListener;
using qro_write_filter::DocExporter;
using qro_write_filter::FIB;
using test_support::DocumentBuilder;
using test_support::TemporaryFolder;
using test_support::TestCompoundFile;
using test_support::TestFilterSession;

using Bytes = std::vector<uint8_t>;

class DocExport : public testing::Test {
protected:
    // Runs once before the first test of the suite, while folder, session and builder are made
    // anew for every test.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    int Save(const std::string& name = "saved.doc") { return Save(session_, name); }
    // Returns the status that the listener was told, not the result of DoFilter, and checks on the
    // way that the filter ended exactly once and that both agree. The list of ends is cleared
    // first so that one session can be saved several times; the steps are left alone and would add
    // up.
    int Save(TestFilterSession& session, const std::string& name) {
        session.ends.clear();
        DocExporter filter;
        filter.Init(&session, nullptr, folder_.GetPath(name), &session);
        const bool saved = filter.DoFilter();
        EXPECT_EQ(session.ends.size(), 1u);
        EXPECT_EQ(saved, session.ends[0] == IFilterListener::SUCCESS);
        return session.ends[0];
    }
    // The file is read into a session of its own, so nothing that a test finds there can stem from
    // the document that was saved. The caller has to hold the session for as long as it uses
    // references into its document.
    std::unique_ptr<TestFilterSession> Open(const std::string& name = "saved.doc") {
        auto opened = std::make_unique<TestFilterSession>(folder_.GetPath(name), folder_.GetPath());
        qro_write_filter::DocImportFilter filter;
        EXPECT_EQ(opened->Import(filter), IFilterListener::SUCCESS);
        return opened;
    }

    // A stream of a saved file; nothing when there is none.
    Bytes ReadStream(const std::string& stream, const std::string& name = "saved.doc") {
        qro_olefs::FileOleSource source(folder_.GetPath(name));
        qro_olefs::OleFileSystem file(&source);
        // The root is only asked when the compound file could be read, so a broken file gives the
        // same empty result as a stream that isn't there.
        const qro_olefs::StreamEntry* entry =
            file.isValid ? file.root->FindStream(stream) : nullptr;
        return entry ? entry->ReadAll(file) : Bytes();
    }
    // Cuts a table out of the table stream. The main stream holds pairs of start and size, four
    // bytes each, from byte 154 on, so the pair with number 2 is at 154 + 8 * 2 = 170. A table
    // that isn't there has the size 0 and comes back empty.
    Bytes ReadTable(FIB::PAIR pair) {
        constexpr size_t PAIRS = 154;
        const Bytes main = ReadStream("WordDocument");
        qro_base::ByteReader in(main);
        in.Seek(PAIRS + 8u * static_cast<size_t>(pair));
        const uint32_t start = in.ReadUInt32();
        const uint32_t size = in.ReadUInt32();
        const Bytes tables = ReadStream("1Table");
        EXPECT_LE(start + size, tables.size());
        return {tables.begin() + start, tables.begin() + start + size};
    }
    // The characters of all parts, and the length of each part.
    std::u16string ReadText(std::vector<uint32_t>* lengths = nullptr) {
        // The text is in one block of the main stream, whose first byte and end are told at 24 and
        // 28. These two count bytes, while the lengths of the parts count characters of two bytes,
        // which is why the difference is halved below.
        const Bytes main = ReadStream("WordDocument");
        qro_base::ByteReader in(main);
        in.Seek(24);
        const uint32_t start = in.ReadUInt32();
        const uint32_t end = in.ReadUInt32();
        // The places follow each other in steps of four, except that 88 is left out. The lengths
        // are appended, so a caller has to pass an empty vector.
        for (const size_t place : {76, 80, 84, 92, 96, 100, 104}) {
            in.Seek(place);
            const uint32_t length = in.ReadUInt32();
            if (lengths)
                lengths->push_back(length);
        }
        in.Seek(start);
        return std::u16string(in.ReadText((end - start) / 2));
    }

    // The order of these members matters: the session takes its paths from the folder, and the
    // builder writes into the document of the session. Members are made in the order of their
    // declaration and destroyed the other way round.
    TemporaryFolder folder_;
    TestFilterSession session_{folder_.GetPath("open.txt"), folder_.GetPath()};
    DocumentBuilder builder_{session_.document};
};

// Main text, footnotes, headers and comments follow each other in this order, whatever the order
// in which they were built. In the main text \2 stands for the footnote, \5 for the comment and \f
// for the end of the first section.
TEST_F(DocExport, WritesTheTextsOfAllPartsOneBehindTheOther) {
    builder_.BeginParagraph();
    builder_.AddText(u"one\ttwo");
    builder_.AddFootnote(u"note");
    builder_.AddText(u"three");
    builder_.AddComment(u"remark", 5);
    builder_.EndParagraph();
    qro_write::SectionProperties properties;
    const qro_write::Story& typed = builder_.AddStory(qro_text::NODE_HEADER, u"head");
    // The text of this header is expected in the file although its node is marked as a dummy when
    // the section gets it.
    static_cast<qro_write::HeaderNode*>(typed.GetRootNode())->SetDummy(true);  // until then
    properties.SetDefaultHeader(typed.GetId());
    builder_.BeginSection(properties);
    builder_.AddParagraph(u"last");

    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    std::vector<uint32_t> lengths;
    EXPECT_EQ(ReadText(&lengths),
              u"one\ttwo\2three\5\r\flast\r"
              u"note\r\r"
              u"head\r\r\r"
              u"remark\r\r"
              u"\r");
    // The main text has 21 characters with its marks, and every other part that isn't empty counts
    // one more \r behind its last text: "note\r" and \r make 6. The lengths add up to 42, but the
    // text has 43 characters, as the very last \r belongs to no part.
    EXPECT_EQ(lengths, (std::vector<uint32_t>{21, 6, 7, 8, 0, 0, 0}));
    // Separators of notes, then six texts a section.
    Bytes ends;
    // Counted from zero, texts 0 to 5 are the separators, 6 to 11 belong to the first section and
    // 12 to 17 to the second. Value 13 is 0 and value 14 is 6, so text 13 is "head\r\r", the
    // second of the six texts of its section, and all others are empty.
    for (const uint8_t end : {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6, 6, 6, 6, 6, 6})
        ends.insert(ends.end(), {end, 0, 0, 0});
    EXPECT_EQ(ReadTable(FIB::PLCF_HDD), ends);
    const auto opened = Open();
    // Behind these seven characters comes the reference to the note, whose form in the model is of
    // no interest here.
    EXPECT_EQ(opened->GetBodyText().substr(0, 7), u"one\ttwo");
    std::u16string header;
    for (const qro_write::Story* story : opened->document.GetOriginalStories()) {
        // Set again for every story, so that no header is cut because of what another one has used
        // up.
        uint64_t remaining = UINT64_MAX;
        if (story->GetType() == qro_text::NODE_HEADER)
            story->GetRootNode()->FillContents(header, 0, remaining);
    }
    EXPECT_EQ(header, u"head\n");
    // The import above reported to another session, so these are the steps of the save alone.
    EXPECT_EQ(session_.steps, (std::vector{10, 20, 30, 40, 50, 60, 70, 80, 90, 100}));
}

// Other programs forget headers at a section that begins within a page. One with pages of another
// size can't.
TEST_F(DocExport, PagesBehindPartsOfPagesHaveTheirOwnHeaders) {
    using qro_write::SectionProperties;
    SectionProperties first;
    first.SetDefaultHeader(builder_.AddStory(qro_text::NODE_HEADER, u"head").GetId());
    first.SetDefaultFooter(builder_.AddStory(qro_text::NODE_FOOTER, u"foot").GetId());
    builder_.BeginSection(first);
    builder_.AddParagraph(u"a");
    // These sections name no headers and so go on with those of the section before. By the rule
    // above, the odd page gets copies because it follows continuous sections, while the next page
    // behind it follows a section that began a page itself and needs none.
    for (const int type : {SectionProperties::NEXT_PAGE, SectionProperties::CONTINUOUS,
                           SectionProperties::CONTINUOUS, SectionProperties::ODD_PAGE,
                           SectionProperties::NEXT_PAGE}) {
        SectionProperties next;
        next.SetSectionType(type);
        builder_.BeginSection(next);
        builder_.AddParagraph(u"b");
    }
    // Both sections are continuous, but the second has pages twice as wide. It has to begin a new
    // page behind a section that began within one, so it gets copies as well.
    for (const int width : {first.GetPageWidth(), 2 * first.GetPageWidth()}) {
        SectionProperties next;
        next.SetSectionType(SectionProperties::CONTINUOUS);
        next.SetPageWidth(width);
        builder_.BeginSection(next);
        builder_.AddParagraph(u"c");
    }
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    const std::u16string text = ReadText();
    // The body has no letter but a, b and c, so the first h begins the headers. Three pairs are
    // expected: those of the first section, of the odd page and of the wide one. The last two \r
    // end the part and the whole text.
    EXPECT_EQ(text.substr(text.find(u'h')),
              u"head\r\rfoot\r\rhead\r\rfoot\r\rhead\r\rfoot\r\r\r\r");
}

// Only cells and rows of the outer table end with \a. The text is made of "a\a", "b\r", "c\r" for
// the inner cell, \r for the inner row, \a for the empty paragraph that ends the outer cell behind
// the inner table, \a for the outer row, and the \r of the last paragraph.
TEST_F(DocExport, EndsCellsRowsAndTextsAsTheFormatWants) {
    builder_.BeginTable();
    builder_.BeginRow();
    builder_.AddCell(u"a");
    builder_.BeginCell();
    builder_.AddParagraph(u"b");
    builder_.BeginTable();
    builder_.BeginRow();
    builder_.AddCell(u"c");
    builder_.EndRow();
    builder_.EndTable();
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    EXPECT_EQ(ReadText(), u"a\ab\rc\r\r\a\a\r");
    // Each of the seven marks comes back as one line end, whether it closed a paragraph, a cell or
    // a row.
    EXPECT_EQ(Open()->GetBodyText(), u"a\nb\nc\n\n\n\n\n");
}

// Its style would count it.
TEST_F(DocExport, CellsRefuseTheNumbersOfTheirStyle) {
    qro_text::ParagraphFormat listed;
    listed.SetNumberingRefIndex(builder_.AddNumberingRef(builder_.AddList({{}}), 0));
    qro_text::ParagraphFormat item;
    item.SetStyleIndex(
        builder_.AddStyle(qro_write::Style::PARAGRAPH, u"Item", -1, {.paragraph = listed}));
    // The paragraph in the cell has the same style but brings a reference of its own that names no
    // list. Leaving the index unset would mean that the numbers of the style apply.
    qro_text::ParagraphFormat unlisted = item;
    unlisted.SetNumberingRefIndex(
        session_.document.GetNumberingManager().GetNumberingRefs().Register({-1, -1, true}));
    qro_write::TableFormat table;
    table.SetStyleIndex(builder_.AddStyle(qro_write::Style::TABLE, u"Grid"));
    builder_.AddParagraph(u"one", builder_.Add(item));
    builder_.BeginTable(builder_.Add(table), {2000});
    builder_.BeginRow();
    builder_.BeginCell();
    builder_.AddParagraph(u"cell", builder_.Add(unlisted));
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"two", builder_.Add(item));
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    std::string listedTexts;
    // The session from Open lives until the end of this statement. The string stream has its own
    // copy of the description, so the loop can go on without the document.
    std::istringstream lines(test_support::DescribeContent(Open()->document));
    for (std::string line; std::getline(lines, line);) {
        // The text of a paragraph stands behind the last '>' of its line. Collecting the texts in
        // order shows a cell that is counted as well as a paragraph that lost its number.
        if (line.find(" listed ") != std::string::npos)
            listedTexts += line.substr(line.rfind('>') + 1) + ' ';
    }
    EXPECT_EQ(listedTexts, "one two ");
}

// Bullets are boxes elsewhere when their font isn't known to hold symbols.
TEST_F(DocExport, MarksSymbolFonts) {
    qro_common::FontManager& manager = *qro_common::FontManager::instance;
    qro_text::RunFonts fonts;
    fonts.SetAscii(manager.Register("Wingdings"));
    qro_text::RunFormat format;
    format.SetRunFontsIndex(session_.document.GetFormatManager().GetRunFonts().Register(fonts));
    builder_.AddParagraph(u"\xF0B7", -1, builder_.Add(format));
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    const Bytes table = ReadTable(FIB::STTBF_FFN);
    qro_base::ByteReader in(table);
    // The entries of the fonts begin behind a head of four bytes and are read until one can't be
    // had any more.
    in.Skip(4);
    std::map<std::u16string, int> sets;
    for (qro_write_filter::Ffn font; font.Read(in);)
        sets[font.name] = font.chs;
    // 2 is the character set that Windows uses for symbols. A font that is missing from the table
    // fails here too, since the map then gives 0.
    EXPECT_EQ(sets[u"Wingdings"], 2);
}

// A row of the file has 63 cells at most, so the cells from the 63rd on become paragraphs of one
// cell. Counted from zero, cell 61 is '~' (0x41 + 61 = 0x7E) and still ends with its own \a, while
// 62, 63 and 64 (0x7F to 0x81) share the last one.
TEST_F(DocExport, JoinsCellsThatAreTooMany) {
    builder_.BeginTable();
    builder_.BeginRow();
    for (int cell = 0; cell < 65; ++cell)
        builder_.AddCell(std::u16string(1, static_cast<char16_t>(u'A' + cell)));
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"end");
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    const std::u16string text = ReadText();
    // 63 cells and the end of the row. The letters begin at 'A', so none of them can be taken for
    // a mark.
    EXPECT_EQ(std::ranges::count(text, u'\a'), 63 + 1);
    EXPECT_TRUE(text.ends_with(u"~\a\x7F\r\x80\r\x81\a\aend\r"));
}

// Notes can only be referred to from the main text, and text can't have marks of its own.
TEST_F(DocExport, MovesMarksToWhereTheyAreKnown) {
    builder_.BeginParagraph();
    // The character 1 has a meaning in the file, as the fields of forms show, so typed text gets a
    // space in its place. It is replaced and not dropped, which keeps the offsets behind it.
    builder_.AddText(u"a\1z");
    qro_write::Note& outer = builder_.AddFootnote(u"outer");
    builder_.AddText(u"b");
    builder_.EndParagraph();
    // Goes on in the story of the outer note, behind the paragraph that AddFootnote made, which is
    // why "outer" and "x" are two paragraphs of one note.
    builder_.BeginStory(*session_.document.GetStory(outer.GetId()));
    builder_.BeginParagraph();
    builder_.AddText(u"x");
    builder_.AddFootnote(u"inner").GetNoteRefNode()->SetCustomMark(true);
    // A reference without a note leaves nothing in the file, neither a mark nor the text "gone".
    builder_.AddFootnote(u"gone").GetNoteRefNode()->SetNote(nullptr);
    builder_.EndParagraph();
    builder_.EndStory();
    builder_.BeginParagraph();
    builder_.AddFootnote(u"own mark").GetNoteRefNode()->SetCustomMark(true);
    builder_.AddText(u"*");
    builder_.EndParagraph();
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    // The reference to the inner note moves behind that of the outer one and becomes an automatic
    // mark, though it had a custom one in the note. In the main text a custom mark is kept: the
    // file has the typed * and no \2. The notes stand in the order of their references.
    EXPECT_EQ(ReadText(),
              u"a z\2\2b\r*\r"
              u"outer\rx\rinner\rown mark\r\r\r");
}

// What shows the state of a box or a list in the text is no text of the file.
TEST_F(DocExport, WritesTheStateOfFormsAsData) {
    const std::vector<std::pair<std::string, std::u16string>> none;
    // An element is told by its depth, its name and its attributes. The elements of depth 1 belong
    // to the one of depth 0 before them.
    const qro_write::FormElement box = {0, "checkBox", none};
    const qro_write::FormElement off = {1, "default", {{"val", u"0"}}};
    const qro_write::FormElement on = {1, "default", {{"val", u"1"}}};
    const qro_write::FormElement list = {0, "ddList", none};
    const qro_write::FormElement red = {1, "listEntry", {{"val", u"red"}}};
    const qro_write::FormElement blue = {1, "listEntry", {{"val", u"blue"}}};
    // A box follows "checked" when there is one, and else "default"; "checked" without a value
    // means yes. A list takes "result" before "default", and the number counts its entries from
    // zero, so 1 is blue.
    const struct {
        qro_write::FormData form;
        std::u16string instruction;
        std::u16string state;
    } cases[] = {
        {{box, off}, u" FORMCHECKBOX ", u"☐"},
        {{box, on}, u" FORMCHECKBOX ", u"☒"},
        {{{0, "name", {{"val", u"Agree"}}}, box, off, {1, "checked", none}},
         u" FORMCHECKBOX ",
         u"☒"},
        {{box, off, {1, "checked", {{"val", u"0"}}}}, u" FORMCHECKBOX ", u"☐"},
        {{list, {1, "result", {{"val", u"1"}}}, off, red, blue}, u" FORMDROPDOWN ", u"blue"},
        {{{0, "helpText", {{"val", u"Choose"}}}, list, on, red, blue}, u" FORMDROPDOWN ", u"blue"},
    };
    std::u16string expected;
    std::u16string shown;
    for (const auto& [form, instruction, state] : cases) {
        builder_.BeginParagraph();
        builder_.BeginField().SetFormData(form);
        builder_.AddText(instruction);
        builder_.SeparateField();
        builder_.AddText(state);
        builder_.EndField();
        builder_.EndParagraph();
        // In the file the state between \x14 and \x15 is gone and \1 before \x14 stands for the
        // data. The import makes the state again from that data, so the text that is read has it
        // where the builder put it.
        expected += u"\x13" + instruction + u"\1\x14\x15\r";
        shown += u"\x13" + instruction + u"\1\x14" + state + u"\x15\n";
    }
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    EXPECT_EQ(ReadText(), expected);
    EXPECT_EQ(Open()->GetBodyText(), shown);
}

// Copies in other formats need them, too: a list without its entries shows nothing elsewhere.
TEST_F(DocExport, GivesTheDataOfFormsBack) {
    const auto value = [](int depth, const char* name, const char16_t* text) {
        return qro_write::FormElement{depth, name, {{"val", text}}};
    };
    const qro_write::FormElement enabled = {0, "enabled", {}};
    const qro_write::FormElement help = {0, "helpText", {{"type", u"text"}, {"val", u"Choose"}}};
    // The comparison is exact, so each form lists its elements in the order, with the depths and
    // with the values in which the import gives them back. That includes values such as 0 for
    // calcOnExit.
    const qro_write::FormData forms[] = {
        {value(0, "name", u"A"),
         enabled,
         value(0, "calcOnExit", u"1"),
         help,
         {0, "ddList", {}},
         value(1, "result", u"1"),
         value(1, "default", u"0"),
         value(1, "listEntry", u"red"),
         value(1, "listEntry", u"blue")},
        {enabled,
         value(0, "calcOnExit", u"0"),
         value(0, "exitMacro", u"Go"),
         {0, "checkBox", {}},
         value(1, "size", u"20"),
         value(1, "default", u"1"),
         value(1, "checked", u"0")},
        {enabled,
         value(0, "calcOnExit", u"0"),
         {0, "textInput", {}},
         value(1, "type", u"number"),
         value(1, "default", u"7"),
         value(1, "maxLength", u"9"),
         value(1, "format", u"0.00")},
    };
    builder_.BeginParagraph();
    for (const qro_write::FormData& form : forms) {
        builder_.BeginField().SetFormData(form);
        // All three fields have the same instruction, so it can't tell the import which kind of
        // form it is; the data has to.
        builder_.AddText(u" FORM ");
        builder_.SeparateField();
        builder_.EndField();
    }
    builder_.EndParagraph();
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    const auto copy = Open();
    const auto& fields = copy->document.GetMainStory()->GetFieldManager().GetAllFields();
    // Stops the test when fields are missing, as the loop below takes one field for each form.
    ASSERT_EQ(fields.size(), std::size(forms));
    for (size_t index = 0; index < std::size(forms); ++index)
        EXPECT_EQ(fields[index]->GetFormData(), forms[index]) << index;
}

// DOCX files have them as XML.
TEST_F(DocExport, KeepsWhatPeopleAndCompaniesSayAboutTheFile) {
    const std::string id = R"(<property fmtid="{D5CDD505-2E9C-101B-9397-08002B2CF9AE}" pid=)";
    // One property for each of five types, with an escaped character, letters beyond ASCII, a
    // negative number, a fraction and a time. The numbers of the properties run from 2 without a
    // gap, as they are expected back.
    const std::string values =
        id + R"("2" name="Réf"><vt:lpwstr>A &amp; B</vt:lpwstr></property>)" + id +
        R"("3" name="b"><vt:i4>-7</vt:i4></property>)" +  //
        id + R"("4" name="c"><vt:bool>true</vt:bool></property>)" + id +
        R"("5" name="d"><vt:r8>1.5</vt:r8></property>)" +  //
        id + R"("6" name="e"><vt:filetime>2024-05-06T07:08:09Z</vt:filetime>)" + "</property>";
    auto parts = std::make_shared<qro_write::KeptParts>();
    parts->customProperties = "<Properties>" + id +
                              R"("2" name="odd"><vt:blob>AA==</vt:blob></property>)" + values +
                              "</Properties>";
    session_.document.GetDocProperties().SetKeptParts(parts);
    session_.document.GetSummaryProperties().SetManager(u"Zoë");
    builder_.AddParagraph(u"a");
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);

    const auto opened = Open();
    EXPECT_EQ(opened->document.GetSummaryProperties().GetManager(), u"Zoë");
    const auto kept = opened->document.GetDocProperties().GetKeptParts();
    ASSERT_TRUE(kept);
    // The search begins with the bare end of a tag, because the start tag of the root may carry
    // attributes that don't matter here. The five properties must stand together and end the list.
    EXPECT_NE(kept->customProperties.find(">" + values + "</Properties>"), std::string::npos)
        << kept->customProperties;
}

// So many runs don't fit into one page of properties, so this checks how the pages are chained.
// The letter in the middle is bold, which keeps neighbours from becoming one run. With the
// paragraph mark that makes four runs a paragraph, 4 * 400 = 1600, and 400 entries for the
// paragraphs.
TEST_F(DocExport, KeepsFormatsOfThousandsOfRuns) {
    qro_text::RunFormat format;
    for (int paragraph = 0; paragraph < 400; ++paragraph) {
        builder_.BeginParagraph();
        for (const char16_t letter : {u'a', u'b', u'c'}) {
            format.SetSize(static_cast<float>(8 + paragraph % 50));
            format.SetBold(letter == u'b');
            builder_.AddText({&letter, 1}, builder_.Add(format));
        }
        builder_.EndParagraph();
    }
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);

    // Pages follow each other without a gap from the text's start to its end.
    const Bytes main = ReadStream("WordDocument");
    for (const auto& [pair, count] :
         {std::pair(FIB::PLCF_BTE_CHPX, 1600), std::pair(FIB::PLCF_BTE_PAPX, 400)}) {
        const Bytes table = ReadTable(pair);
        // The table has one more offset than it has pages, and then the number of each page, all
        // of four bytes. For three pages that is 16 + 12 = 28 bytes, and (28 - 4) / 8 gives the 3
        // back.
        const size_t pages = (table.size() - 4) / 8;
        qro_base::ByteReader starts(table);
        qro_base::ByteReader numbers = starts.GetPart(4 * (pages + 1), 4 * pages);
        int entries = 0;
        // The text begins right behind the FIB. From here on this is the place where the next run
        // has to begin, also across pages.
        uint32_t end = FIB::SIZE;
        for (size_t i = 0; i < pages; ++i) {
            EXPECT_EQ(starts.ReadUInt32(), end);
            qro_base::ByteReader page(main);
            // Pages are 512 bytes long and are found by their number, counted from the start of
            // the main stream.
            page = page.GetPart(512 * numbers.ReadUInt32(), 512);
            // The last byte of a page tells its number of runs. The page begins with the offset of
            // its first run, followed by the end of each run.
            page.Seek(511);
            const int runs = page.ReadUInt8();
            page.Seek(0);
            EXPECT_EQ(page.ReadUInt32(), end);
            for (int run = 0; run < runs; ++run) {
                const uint32_t next = page.ReadUInt32();
                // A run without any text would repeat an offset, so the ends have to grow.
                EXPECT_GT(next, end);
                end = next;
            }
            entries += runs;
        }
        // Characters take two bytes. 400 paragraphs of three letters and a mark have 1600
        // characters, so the last run ends 3200 bytes behind the FIB.
        EXPECT_EQ(end, FIB::SIZE + 2 * ReadText().size());
        EXPECT_EQ(entries, count);
    }
}

// An entry says where an offset of the model went, and offsets behind it count on from there up to
// the next entry. So 9 is 133 + 3 = 136, but 12 stays at 137, since 15 is there too, and 17 is 137
// + 2 = 139.
TEST_F(DocExport, FindsTextWhereverItWent) {
    const qro_write::Story& body = *session_.document.GetMainStory();
    const qro_text::Node& root = *body.GetRootNode();
    qro_write_filter::TextPositions positions;
    positions.AddStory(body, 100);
    positions.AddOffset(5, 105);
    // The character at 5 became 28, those from 10 to 14 none.
    positions.AddOffset(6, 133);
    positions.AddOffset(10, 137);
    positions.AddOffset(15, 137);
    // Another copy of the text doesn't count.
    positions.AddStory(body, 500);
    positions.AddOffset(2, 900);
    for (const auto& [offset, position] :
         {std::pair(0, 100u), {5, 105u}, {6, 133u}, {9, 136u}, {12, 137u}, {15, 137u}, {17, 139u}})
        EXPECT_EQ(positions.Find(root, offset), position) << offset;
    // A node of a story that was never added has no position, which is told apart from the
    // position 0.
    EXPECT_EQ(positions.Find(*builder_.AddStory(qro_text::NODE_HEADER, u"").GetRootNode(), 0),
              std::nullopt);
    EXPECT_EQ(positions.GetStories(), std::vector{&body});
}

// Space between paragraphs adds up where a document doesn't say otherwise, but not in DOC files.
TEST_F(DocExport, KeepsTheSpaceBetweenParagraphs) {
    // The test is about a document that says nothing about this, so that has to be true before the
    // save.
    ASSERT_FALSE(session_.document.GetDocProperties().GetCompatibilityProperties());
    builder_.AddParagraph(u"text");
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    const auto opened = Open();
    const auto* options = opened->document.GetDocProperties().GetCompatibilityProperties();
    ASSERT_TRUE(options);
    EXPECT_TRUE(options->GetDoNotUseHTMLParagraphAutoSpacing());
    EXPECT_TRUE(options->GetAdjustLineHeightInTable());
    EXPECT_FALSE(options->GetSpaceForUL());
}

// The format has no tabs to the end of a line, only stops.
TEST_F(DocExport, SetsStopsForTabsToTheEndOfTheLine) {
    using qro_write::Tab;
    using qro_write::TabValue;
    qro_write::FormatManager& formats = session_.document.GetFormatManager();
    qro_write::Tabs stops;
    // Width less margins is 10000 - 1000 - 2000 = 7000, which is where the stop for the end of the
    // line has to go.
    stops.Reset();
    stops.AddTab(Tab(TabValue::CENTER, 3000, TabValue::NONE));
    qro_text::ParagraphFormat format;
    format.SetTabsIndex(formats.GetTabs().Register(stops));
    qro_write::SectionProperties section;
    section.SetPageWidth(10000);
    section.SetLeftMargin(1000);
    section.SetRightMargin(2000);
    builder_.BeginSection(section);
    qro_text::ParagraphNode& paragraph = builder_.BeginParagraph(builder_.Add(format));
    builder_.AddText(u"left\tright");
    builder_.EndParagraph();
    // The text was split at the tab, so the paragraph has "left", the tab and "right" as its
    // children. The target is set on the node before the save.
    auto* tab = static_cast<qro_text::TabNode*>(paragraph.GetChildNode(1));
    ASSERT_EQ(tab->GetNodeType(), qro_text::NODE_TAB);
    tab->SetTarget(qro_text::TabNode::LINE_END);
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);

    const auto opened = Open();
    const qro_text::Node* last = opened->document.GetMainStory()->GetRootNode();
    // Follows the last child down to the last paragraph, so it makes no difference how many
    // sections come before it.
    while (last->GetNodeType() != qro_text::NODE_PARAGRAPH) {
        const auto& parent = static_cast<const qro_text::CompositeNode&>(*last);
        last = parent.GetChildNode(parent.GetChildCount() - 1);
    }
    const qro_write::FormatManager& read = opened->document.GetFormatManager();
    const qro_write::Tabs& tabs =
        *read.GetTabs().Get(read.GetParagraphFormats().Get(last->GetFormatIndex())->GetTabsIndex());
    // The centred stop at 3000 has to be cleared, or the tab could end there before it reaches the
    // right stop at 7000.
    EXPECT_EQ(std::vector(tabs.begin(), tabs.end()),
              (std::vector{Tab(TabValue::CLEAR, 3000, TabValue::NONE),
                           Tab(TabValue::RIGHT, 7000, TabValue::NONE)}));
}

TEST_F(DocExport, KeepsSettings) {
    qro_write::DocProperties& settings = session_.document.GetDocProperties();
    settings.SetTrackRevisions(true);
    settings.SetEvenAndOddHeaders(true);
    settings.SetDefaultTabStop(777);
    settings.SetZoomPercent(150.7f);
    settings.SetWriteProtectionPassword(u"dove");
    qro_write::CompatibilityProperties options;
    options.SetNoColumnBalance(true);
    options.SetNoLeading(true);
    options.SetAlignTablesRowByRow(true);
    settings.SetCompatibilityProperties(options);
    settings.SetEndnoteFormat(session_.document.GetNoteManager().AddNoteFormat(
        {4, qro_write::NoteFormat::SECTION_END, qro_write::NoteFormat::EACH_SECTION, 1}));
    builder_.AddParagraph(u"text");
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);

    const auto opened = Open();
    const qro_write::DocProperties& read = opened->document.GetDocProperties();
    EXPECT_TRUE(read.GetTrackRevisions());
    EXPECT_TRUE(read.GetEvenAndOddHeaders());
    EXPECT_EQ(read.GetDefaultTabStop(), 777);
    // The file keeps whole percents, and 150.7 is cut, not rounded up to 151.
    EXPECT_EQ(read.GetZoomPercent(), 150);
    EXPECT_EQ(read.GetWriteProtectionPassword(), u"dove");
    ASSERT_TRUE(read.GetCompatibilityProperties());
    EXPECT_TRUE(read.GetCompatibilityProperties()->GetNoColumnBalance());
    EXPECT_TRUE(read.GetCompatibilityProperties()->GetNoLeading());
    EXPECT_TRUE(read.GetCompatibilityProperties()->GetAlignTablesRowByRow());
    // This option was never set, so it shows that the others don't switch on their neighbours.
    EXPECT_FALSE(read.GetCompatibilityProperties()->GetGrowAutofit());
    const qro_write::NoteFormat* endnotes =
        opened->document.GetNoteManager().GetNoteFormat(read.GetEndnoteFormat());
    ASSERT_TRUE(endnotes);
    EXPECT_EQ(*endnotes, qro_write::NoteFormat(4, qro_write::NoteFormat::SECTION_END,
                                               qro_write::NoteFormat::EACH_SECTION, 1));

    // Each version of the format reads another copy of the options.
    const Bytes dop = ReadTable(FIB::DOP);
    EXPECT_EQ(dop.size(), 594u);
    // The two bytes at 8 appear again at 84, and the four that begin at 84 appear again at 508.
    // Changing one of the copies without the others would make programs of different versions
    // disagree.
    EXPECT_TRUE(std::equal(&dop[8], &dop[10], &dop[84]));
    EXPECT_TRUE(std::equal(&dop[84], &dop[88], &dop[508]));

    // A password that was taken away isn't kept with the strings that came with the file.
    opened->document.GetDocProperties().SetWriteProtectionPassword({});
    EXPECT_EQ(Save(*opened, "saved.doc"), IFilterListener::SUCCESS);
    EXPECT_EQ(Open()->document.GetDocProperties().GetWriteProtectionPassword(), u"");
    // A head of 6 bytes and 18 strings, which take 2 bytes each for their length when they are
    // empty: 42 bytes. A password that was left behind would make the table longer.
    EXPECT_EQ(ReadTable(FIB::STTBF_ASSOC).size(), 6u + 2 * 18);

    // White words may stand on dark pages.
    opened->document.SetBackgroundColor(qro_common::ColorValue::Rgb(0, 0, 128));
    opened->document.GetDocProperties().SetDisplayBackgroundShape(true);
    EXPECT_EQ(Save(*opened, "saved.doc"), IFilterListener::SUCCESS);
    EXPECT_TRUE(Open()->document.GetDocProperties().GetDisplayBackgroundShape());
}

// A save that fails must leave what was there before. The open password is reason enough to
// refuse, and the old file keeps its content.
TEST_F(DocExport, WritesNothingThatItCantKeep) {
    builder_.AddParagraph(u"text");
    folder_.Write("saved.doc", "old");
    session_.document.GetDocProperties().SetOpenPassword(u"secret");
    EXPECT_EQ(Save(), IFilterListener::BAD_CONTENT);
    EXPECT_EQ(folder_.Read("saved.doc"), "old");

    // The password is taken away again so that the folder that doesn't exist is the only reason
    // for the next failure.
    session_.document.GetDocProperties().SetOpenPassword({});
    EXPECT_EQ(Save("missing/saved.doc"), IFilterListener::BAD_CONTENT);
    // A failed save doesn't count as one, so the document has no time of its last save.
    EXPECT_EQ(session_.document.GetSummaryProperties().GetLastSaved(), 0);
}

// What the host saves in between, and what becomes of the file, makes no difference.
TEST_F(DocExport, KeepsOtherEntriesOfTheOpenedFile) {
    constexpr int VARIABLES_SLOT = 105;
    Bytes variables = {1, 2, 3};
    builder_.AddParagraph(u"text");
    session_.PutData(VARIABLES_SLOT, &variables);
    EXPECT_EQ(Save("first.doc"), IFilterListener::SUCCESS);
    const auto getText = [&](const char* stream) {
        const Bytes bytes = ReadStream(stream, "first.doc");
        return std::string(bytes.begin(), bytes.end());
    };
    // The streams of a real save are packed again together with one that the export doesn't know.
    // As the variables are in the table stream, own.doc has them as well.
    TestCompoundFile::Streams streams = {{"WordDocument", getText("WordDocument")},
                                         {"1Table", getText("1Table")},
                                         {"Macros", "macro"}};
    folder_.Write("own.doc", TestCompoundFile::Make(streams));
    streams.erase("Macros");
    streams["Foreign"] = "foreign";
    folder_.Write("other.doc", TestCompoundFile::Make(streams));

    const auto opened = Open("own.doc");
    // The path now names another file and the opened one is deleted, so the other entries can't be
    // fetched from either when the document is saved.
    opened->SetFilePath(folder_.GetPath("copy.docx"));
    std::filesystem::remove(folder_.GetPath("own.doc"));
    // The same session is saved three times: over a file with a foreign entry, under the name of
    // the deleted file, and under a new name. The entries must not be used up by the first save,
    // and what a replaced file contained must not get in.
    for (const char* name : {"other.doc", "own.doc", "saved.doc"}) {
        EXPECT_EQ(Save(*opened, name), IFilterListener::SUCCESS);
        EXPECT_EQ(ReadStream("Macros", name), (Bytes{'m', 'a', 'c', 'r', 'o'})) << name;
        EXPECT_TRUE(ReadStream("Foreign", name).empty());
        EXPECT_EQ(Open(name)->GetBodyText(), u"text\n");
    }
    // Reads saved.doc, the last of the three, so the variables have come through one import and
    // all of the saves.
    EXPECT_EQ(ReadTable(FIB::STW_USER), variables);
}

// Other programs let people fill in the fields of a form only while it is locked.
TEST_F(DocExport, KeepsTheLocksOfForms) {
    constexpr size_t FLAGS = 6;
    constexpr size_t HASH = 78;
    using qro_write::KeptRange;
    // The lock is a single bit in the byte behind the first of the flags.
    const auto isLocked = [&] { return (ReadTable(FIB::DOP)[FLAGS + 1] & 2) != 0; };
    const auto getSections = [](const qro_write::Document& document) {
        std::vector<bool> locked;
        const auto& body = *document.GetOriginalStories().front()->GetRootNode();
        for (int i = 0; i < body.GetChildCount(); ++i)
            locked.push_back(static_cast<const qro_write::SectionNode*>(body.GetChildNode(i))
                                 ->GetSectionProperties()
                                 ->GetProtected());
        return locked;
    };
    qro_write::SectionProperties section;
    section.SetProtected(true);
    // Changes the section that is already there; the second one, which isn't protected, is begun
    // below.
    builder_.SetSectionProperties(section);
    builder_.AddParagraph(u"form");
    section.SetProtected(false);
    builder_.BeginSection(section);
    builder_.AddParagraph(u"free");

    qro_write::DocProperties& settings = session_.document.GetDocProperties();
    const auto protect = [&](std::u16string kind, std::u16string enforcement) {
        settings.SetKeptSettings(
            {{0, "documentProtection", {{"edit", kind}, {"enforcement", enforcement}}}});
    };
    // Just the forms that are really enforced lock the file. The case that locks comes last,
    // because the file it leaves is the one that is opened next.
    for (const auto& [kind, enforcement] :
         {std::pair(u"forms", u"0"), {u"comments", u"1"}, {u"forms", u"true"}}) {
        protect(kind, enforcement);
        EXPECT_EQ(Save(), IFilterListener::SUCCESS);
        EXPECT_EQ(isLocked(), enforcement == std::u16string(u"true"));
    }
    const auto opened = Open();
    const qro_write::KeptElements& kept = opened->document.GetDocProperties().GetKeptSettings();
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0].attributes[0].second, u"forms");
    EXPECT_EQ(getSections(opened->document), getSections(session_.document));

    // The password is still the maker's.
    qro_write::DocumentProtection protection;
    protection.SetHash(0x89ABCDEF);
    opened->document.GetDocProperties().SetDocumentProtection(protection);
    EXPECT_EQ(Save(*opened, "saved.doc"), IFilterListener::SUCCESS);
    // Opens the file and saves it once more, so the hash has to be read as well as written. The
    // bytes below are 0x89ABCDEF with the lowest byte first.
    EXPECT_EQ(Save(*Open(), "saved.doc"), IFilterListener::SUCCESS);
    const Bytes dop = ReadTable(FIB::DOP);
    EXPECT_EQ(Bytes(&dop[HASH], &dop[HASH + 4]), (Bytes{0xEF, 0xCD, 0xAB, 0x89}));

    // Nobody could fill in what has become text.
    KeptRange control;
    control.kind = KeptRange::TEXT_CONTROL;
    // The first document still asks for locked forms, so the control is the only reason why this
    // save leaves the lock out.
    builder_.AddBookmark(u"x", 0, 2).SetKept(std::make_shared<const KeptRange>(control));
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    EXPECT_FALSE(isLocked());
}

}  // namespace
