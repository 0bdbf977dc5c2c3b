/*
 * Builds small .doc files in memory, imports them and compares the resulting document with the
 * text, sections, fields, objects and bookmarks that the bytes describe. Text runs and hand-made
 * position tables go into a TestDocFile, whose streams become a compound file on disk that the
 * import filter reads into a fresh session. The tests then look at the node tree and managers of
 * that session. Positions in the tables are character counts within a part or the whole file, so a
 * change to a test string means counting them anew. The last test drives the story reader
 * directly, because it asks where file positions went.
 */
#include "write/filter/doc/read/DocStoryReader.h"

#include <gtest/gtest.h>

#include <array>
#include <memory>

#include "base/io/ByteWriter.h"
#include "common/OleData.h"
#include "ctrl/filter/FilterProgress.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/OfficeArtRecord.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeFormats.h"
#include "olefs/BufferOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StorageEntry.h"
#include "olefs/StreamEntry.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestDocFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/records/FBKF.h"
#include "write/filter/doc/records/FTXBXS.h"
#include "write/filter/doc/records/SPA.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BinDataNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/SymbolNode.h"

namespace qro_write_filter {
namespace {

using qro_base::ByteWriter;
using qro_write::Field;
using qro_write::SectionProperties;
using test_support::TestDocFile;
using test_support::TestFilterSession;

using Bytes = TestDocFile::Bytes;

// One formatting instruction: the code of a property and its operand. The value is wide enough for
// unsigned 32-bit operands such as that of sprmCSymbol.
struct Property {
    Sprm sprm;
    int64_t value;
};

// Encodes the properties in the order given. The bytes are copied because the writer that owns
// them ends with this function.
Bytes List(std::initializer_list<Property> properties) {
    PrlWriter list;
    for (const auto& [sprm, value] : properties)
        list.Add(sprm, value);
    return {list.GetBytes().begin(), list.GetBytes().end()};
}

// That of a paragraph begins with its style.
Bytes ParagraphList(std::initializer_list<Property> properties) {
    Bytes list = List(properties);
    // Two zero bytes name style 0. Without them the first two bytes of the properties would be
    // read as the style.
    list.insert(list.begin(), {0, 0});
    return list;
}

// A run with this property is marked as deleted, so its characters count in file positions but are
// normally absent from the imported text.
const Bytes DELETED = List({{sprmCFRMarkDel, 1}});
// Marks a run whose control characters have a special meaning, such as 0x13, 0x14 and 0x15 for the
// begin, separator and end of a field.
const Bytes SPECIAL = List({{sprmCFSpec, 1}});

// Lays out a table as the file format has it: first the positions, then the records without gaps.
// There is usually one position more than records, as record i covers the range from position i to
// position i + 1. The types of the arguments decide how many bytes each takes, so constants need
// their exact width.
template <typename... Records>
Bytes MakeTable(std::initializer_list<int32_t> positions, const Records&... records) {
    ByteWriter out;
    for (const int32_t position : positions)
        out.WriteInt32(position);
    // Some tables consist of positions alone, such as PLCFFND_TXT, and then there is nothing to
    // hand to Write.
    if constexpr (sizeof...(records) > 0)
        out.Write(records...);
    return out.TakeBytes();
}

// Holds the session of the file opened last. A test may call Open several times, and each call
// replaces the session, so pointers taken from the earlier document must not be used afterwards.
class DocStories : public testing::Test {
protected:
    // Runs once before the first test of this suite, not before each one.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    void Open(const TestDocFile& file, const Bytes& data = {}) {
        auto streams = file.MakeStreams();
        // The Data stream is added just for tests that give bytes for it, so the others import a
        // file without one.
        if (!data.empty())
            streams["Data"] = {data.begin(), data.end()};
        Open(test_support::TestCompoundFile::Make(streams));
    }
    // Both other ways to open a file end here. The bytes go to disk first because the session
    // imports from a path.
    void Open(const std::string& bytes) {
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.doc", bytes));
        DocImportFilter filter;
        ASSERT_EQ(session_->Import(filter), 0);
        // Each import is also checked for the structure of its node trees, in headers and text
        // boxes as well as the body, so a test on text alone still notices a damaged tree.
        for (const auto& [id, story] : session_->document.GetStories())
            EXPECT_EQ(test_support::FindBrokenNode(*story), "") << id;
    }
    // One stream of each object, which has a number.
    struct ObjectStream {
        int number;
        std::string name;
        std::string bytes;
    };
    // Builds the compound file by hand, since objects need nested storages: an object with number
    // 77 and stream "Workbook" ends up as ObjectPool/_77/Workbook, beside the streams of the
    // document itself.
    void OpenWithObjects(const TestDocFile& file, const std::vector<ObjectStream>& objects) {
        qro_olefs::BufferOleSource source;
        qro_olefs::OleFileSystem compound(&source);
        qro_olefs::StorageEntry& root = *compound.CreateRootStorage();
        const auto add = [&](qro_olefs::StorageEntry& parent, const std::string& name,
                             const std::string& bytes) {
            // The output stream is owned here and closed before the next entry is made.
            const std::unique_ptr<qro_olefs::OleOutputStream> out(
                compound.CreateStreamEntry(parent, name)->CreateOutputStream(compound));
            out->Write(bytes.data(), bytes.size());
            out->Close();
        };
        for (const auto& [name, bytes] : file.MakeStreams())
            add(root, name, bytes);
        qro_olefs::StorageEntry& pool = *compound.CreateStorageEntry(root, "ObjectPool");
        for (const auto& [number, name, bytes] : objects)
            add(*compound.CreateStorageEntry(pool, '_' + std::to_string(number)), name, bytes);
        // Saving writes the file system into the buffer of the source, so the bytes are fetched
        // after it.
        ASSERT_TRUE(compound.Save());
        Open(std::string(source.GetBytes().begin(), source.GetBytes().end()));
    }
    qro_write::Story& GetBody() const { return *session_->document.GetMainStory(); }
    // The cast relies on the children of the root being sections. Tests that use a later index
    // check the number of sections first.
    const qro_write::SectionNode& GetSection(int index) const {
        return static_cast<const qro_write::SectionNode&>(
            *GetBody().GetRootNode()->GetChildNode(index));
    }
    const qro_text::ParagraphNode& GetParagraph() const {
        return static_cast<const qro_text::ParagraphNode&>(*GetSection(0).GetChildNode(0));
    }
    std::u16string GetText(int storyId) const {
        std::u16string text;
        // The largest possible limit, so that the text of the story isn't cut off.
        uint64_t remaining = UINT64_MAX;
        session_->document.GetStory(storyId)->GetRootNode()->FillContents(text, 0, remaining);
        return text;
    }

    // Declared before the session, so it is destroyed after it and the file's folder outlives the
    // session that reads from it.
    test_support::TemporaryFolder folder_;
    std::unique_ptr<TestFilterSession> session_;
};

// Lists the direct children in order, which shows how the characters were split into nodes.
std::vector<int> GetTypes(const qro_text::ParagraphNode& paragraph) {
    std::vector<int> types;
    for (int index = 0; index < paragraph.GetChildCount(); ++index)
        types.push_back(paragraph.GetChildNode(index)->GetNodeType());
    return types;
}

TEST_F(DocStories, GivesParagraphsTheFormatsOfTheirMarks) {
    TestDocFile file;
    // A line break ends this piece, not a paragraph mark, so its alignment has no paragraph to
    // apply to. The text goes on in the same paragraph.
    file.AddBytes("a\tb\x0B").EndParagraph(ParagraphList({{sprmPJc80, 1}}));
    // The mark is a run of its own: its bold belongs to the paragraph's own run format and not to
    // the text before it.
    file.AddBytes("c\x0C\x0E\x1F").AddBytes("\r", List({{sprmCFBold, 1}}));
    file.EndParagraph(ParagraphList({{sprmPFKeep, 1}}));
    Open(file);
    using namespace qro_text;
    EXPECT_EQ(GetTypes(GetParagraph()),
              (std::vector<int>{NODE_TEXT, NODE_TAB, NODE_TEXT, NODE_LINE_BREAK, NODE_TEXT,
                                NODE_PAGE_BREAK, NODE_COLUMN_BREAK, NODE_SOFT_HYPHEN,
                                NODE_PARAGRAPH_BREAK}));
    const qro_write::FormatManager& formats = session_->document.GetFormatManager();
    const ParagraphFormat& format =
        *formats.GetParagraphFormats().Get(GetParagraph().GetFormatIndex());
    // Keeping lines together comes from the properties that cover the mark, while the alignment
    // given for the first piece has left no trace.
    EXPECT_FALSE(format.HasLogicalAlign());
    EXPECT_TRUE(format.GetKeepLines());
    EXPECT_TRUE(formats.GetRunFormats().Get(format.GetRunIndex())->GetBold());
}

TEST_F(DocStories, TakesOutDeletedText) {
    // Each case tells which characters survive. Paragraph and field marks are the hard ones, as
    // dropping one of them can join paragraphs or leave a field with half of its marks. A begin
    // that stays keeps its separator and end even when these are deleted, while a deleted begin
    // takes the later marks with it and leaves the result "1" as plain text.
    const struct {
        const char* what;
        TestDocFile file;
        std::u16string text;
    } cases[] = {
        {"a mark joins paragraphs",
         TestDocFile().AddBytes("a").AddBytes("b\r", DELETED).AddBytes("c\r"), u"ac\n"},
        {"the last mark stays", TestDocFile().AddBytes("a").AddBytes("\r", DELETED), u"a\n"},
        {"no text enters a table",
         TestDocFile()
             .AddBytes("a")
             .AddBytes("\r", DELETED)
             .EndParagraph()
             .AddBytes("b\r")
             .EndParagraph(ParagraphList({{sprmPFInTable, 1}}))
             .AddBytes("c\r")
             .EndParagraph(),
         u"a\nb\nc\n"},
        {"a field that began before",
         TestDocFile()
             .AddBytes("\x13", SPECIAL)
             .AddBytes("PAGE")
             .AddBytes("x\x14y\x15", DELETED)
             .AddBytes("z\r"),
         u"\u0013PAGE\u0014\u0015z\n"},
        {"a field that ends behind",
         TestDocFile()
             .AddBytes("\x13PAGE", DELETED)
             .AddBytes("\x14", SPECIAL)
             .AddBytes("1")
             .AddBytes("\x15", SPECIAL)
             .AddBytes("z\r"),
         u"1z\n"},
    };
    for (const auto& [what, file, text] : cases) {
        Open(file);
        EXPECT_EQ(session_->GetBodyText(), text) << what;
    }
}

TEST_F(DocStories, ReadsSectionsWithTheirHeaders) {
    TestDocFile file;
    // The characters stand at 0 to 5. The form feed at 1 lies inside the first section and becomes
    // a page break, the one at 3 is the last character of that section and ends its paragraph.
    file.AddBytes("a\fb\fc\r").EndParagraph();
    file.BeginPart(FIB::HEADERS);
    // Each header text is followed by one more paragraph mark, which isn't part of it: "head" with
    // its two marks fills positions 2 to 7 and is imported with a single line end.
    file.AddBytes("s\rhead\r\rfoot\r\r\r\r").EndParagraph();
    // The properties of the first section stand behind all text.
    file.BeginPart(FIB::HEADER_TEXT_BOXES);
    // The offset in the file is the size of the header block plus the characters written so far,
    // which works as each takes one byte here. It must be taken before the properties are added.
    const auto offset =
        static_cast<uint32_t>(FIB::SIZE) + static_cast<uint32_t>(file.GetPosition());
    const Bytes properties = List({{sprmSYaPage, 5000}});
    // The list is preceded by its size in two bytes, low byte first. The high byte is fixed at
    // zero, so the list must stay below 256 bytes.
    file.AddBytes(std::string{static_cast<char>(properties.size()), 0} +
                  std::string(properties.begin(), properties.end()));

    constexpr uint16_t UNUSED = 0;
    // Each section record takes 12 bytes: 2 unused, 4 for the offset of the properties, 6 unused.
    // The offset UINT32_MAX says that the section has no properties. The last position lies far
    // behind the text, which the reader has to bear.
    file.SetTable(FIB::PLCF_SED, MakeTable({0, 4, 1000}, UNUSED, offset, UNUSED, UNUSED, UNUSED,  //
                                           UNUSED, UINT32_MAX, UNUSED, UNUSED, UNUSED));
    // The six ranges of a section are even header, default header, even footer, default footer,
    // first header and first footer. For the first section the second range is 2 to 8, "head", and
    // the sixth is 8 to 14, "foot".
    file.SetTable(FIB::PLCF_HDD, MakeTable({0,  2,  2,  2,  2,  2,   // the separators of notes
                                            2,  2,  8,  8,  8,  8,   // the first section
                                            14, 14, 15, 15, 15, 15,  // the second one
                                            15, 16}));
    Open(file);

    ASSERT_EQ(GetBody().GetRootNode()->GetChildCount(), 2);
    EXPECT_EQ(session_->GetBodyText(), u"a\vb\nc\n");
    const SectionProperties& first = *GetSection(0).GetSectionProperties();
    const SectionProperties& second = *GetSection(1).GetSectionProperties();
    EXPECT_EQ(first.GetPageHeight(), 5000);
    EXPECT_NE(second.GetPageHeight(), 5000);
    ASSERT_GE(first.GetDefaultHeader(), 0);
    ASSERT_GE(first.GetFirstFooter(), 0);
    EXPECT_EQ(GetText(first.GetDefaultHeader()), u"head\n");
    EXPECT_EQ(GetText(first.GetFirstFooter()), u"foot\n");
    // An empty range gives no story, and neither does the default header of the second section,
    // whose range 14 to 15 has nothing but a paragraph mark.
    for (const int story :
         {first.GetEvenHeader(), first.GetEvenFooter(), first.GetDefaultFooter(),
          first.GetFirstHeader(), second.GetEvenHeader(), second.GetDefaultHeader(),
          second.GetEvenFooter(), second.GetDefaultFooter(), second.GetFirstHeader(),
          second.GetFirstFooter()})
        EXPECT_EQ(story, -1);
}

// Some programs give all headers to a first section without text.
TEST_F(DocStories, GoesOnWithHeadersOfEmptySections) {
    TestDocFile file;
    file.AddBytes("a\fb\r").EndParagraph();
    file.BeginPart(FIB::HEADERS);
    file.AddBytes("head\r\rfoot\r\rown\r\r\r").EndParagraph();
    constexpr uint16_t UNUSED = 0;
    // The first range, 0 to 0, is a section without text. It creates no section node, so three
    // records lead to two sections.
    file.SetTable(FIB::PLCF_SED, MakeTable({0, 0, 2, 1000}, UNUSED, UINT32_MAX, UNUSED, UNUSED,
                                           UNUSED, UNUSED, UINT32_MAX, UNUSED, UNUSED, UNUSED,
                                           UNUSED, UINT32_MAX, UNUSED, UNUSED, UNUSED));
    // The empty section has "head" at 0 to 6 as default header and "foot" at 6 to 12 as default
    // footer. The next one has just a default footer of its own, "own" at 12 to 17.
    file.SetTable(FIB::PLCF_HDD, MakeTable({0,  0,  0,  0,  0,  0,   // the separators of notes
                                            0,  0,  6,  6,  12, 12,  // the empty section
                                            12, 12, 12, 12, 17, 17,  // the first one with text
                                            17, 17, 17, 17, 17, 17,  // the second one
                                            17, 18}));
    Open(file);
    ASSERT_EQ(GetBody().GetRootNode()->GetChildCount(), 2);
    const SectionProperties& first = *GetSection(0).GetSectionProperties();
    // The header of the empty section passes to the first section with text, but its footer "foot"
    // gives way to the section's own. The section after that takes over nothing.
    EXPECT_EQ(GetText(first.GetDefaultHeader()), u"head\n");
    EXPECT_EQ(GetText(first.GetDefaultFooter()), u"own\n");
    EXPECT_EQ(GetSection(1).GetSectionProperties()->GetDefaultHeader(), -1);
}

// The first field runs over two paragraphs and holds another, whose marks only the table knows. An
// end too many and a field that never ends follow.
TEST_F(DocStories, ReadsFields) {
    TestDocFile file;
    // The outer field begins at 0, has its separator at 8 and goes on past the paragraph mark at
    // 10.
    file.AddBytes("\x13", SPECIAL).AddBytes(" REF a ").AddBytes("\x14", SPECIAL).AddBytes("x\r");
    // The inner field stands at 11 to 20 without the special property, so its marks are known from
    // the table alone. Of the two ends that follow, the one at 21 closes the outer field and the
    // one at 22 has no field left and is dropped.
    file.AddBytes("\x13 PAGE \x14_\x15").AddBytes("\x15\x15", SPECIAL).AddBytes("y");
    file.AddBytes("\x13", SPECIAL).AddBytes("DATE\r");
    // A begin record carries the type of the field and an end record its flags. The last position,
    // 40, is merely the closing one and lies behind the text.
    file.SetTable(FIB::PLCF_FLD_MOM,
                  MakeTable({0, 8, 11, 18, 20, 21, 40}, Fld{Fld::BEGIN, 3},
                            Fld{Fld::SEPARATOR, 255}, Fld{Fld::BEGIN, 33}, Fld{Fld::SEPARATOR, 255},
                            Fld{Fld::END, 0xC0}, Fld{Fld::END, 0xB0}));
    Open(file);
    EXPECT_EQ(session_->GetBodyText(),
              u"\u0013 REF a \u0014x\n\u0013 PAGE \u0014_\u0015\u0015y\u0013DATE\n");
    const auto& fields = GetBody().GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 3);
    // Fields are listed in the order of their begins, so the outer one comes first although it
    // ends last.
    EXPECT_EQ(fields[0]->GetBeginPos(), 0);
    EXPECT_EQ(fields[0]->GetEndPos(), 21);
    // The end at 21 has 0xB0, in which 0x10 means locked and 0x20 a private result. The 0xC0 of
    // the inner field has neither bit.
    EXPECT_EQ(fields[0]->GetFlags(), Field::FLAG_LOCKED | Field::FLAG_PRIVATE_RESULT);
    EXPECT_EQ(fields[1]->GetEndPos(), 20);
    EXPECT_EQ(fields[1]->GetFlags(), 0);
    // The field without an end stays in the list, and its begin stays in the text.
    EXPECT_EQ(fields[2]->GetEndPos(), -1);
}

// Equations aren't drawn, but these hold a word with its reading above it.
TEST_F(DocStories, ShowsWordsWithReadingAids) {
    TestDocFile file;
    for (const char* equation : {"EQ \\o\\ad(\\s\\up 9(above),word)", "EQ \\f(1,2)"})
        file.AddBytes("\x13", SPECIAL).AddBytes(equation).AddBytes("\x15", SPECIAL);
    file.AddBytes("\r");
    // The first equation has 29 characters between its begin at 0 and its end at 30, so the second
    // begins at 31.
    file.SetTable(FIB::PLCF_FLD_MOM,
                  MakeTable({0, 31, 50}, Fld{Fld::BEGIN, 49}, Fld{Fld::BEGIN, 49}));
    Open(file);
    // The first field gains a separator and the base word as its result. The fraction has no such
    // word and stays without a result.
    EXPECT_EQ(session_->GetBodyText(),
              u"\u0013EQ \\o\\ad(\\s\\up 9(above),word)\u0014word\u0015"
              u"\u0013EQ \\f(1,2)\u0015\n");
}

// The storage of the object has the number that the separator names.
TEST_F(DocStories, ReadsEmbeddedObjects) {
    // For an object the picture location isn't an offset but the number of its storage, here
    // "_77".
    const Bytes separator =
        List({{sprmCPicLocation, 77}, {sprmCFOle2, 1}, {sprmCFObj, 1}, {sprmCFSpec, 1}});
    TestDocFile file;
    // Both fields have the same instruction and the same separator, so nothing but the type in the
    // table tells them apart. Each takes 24 characters, which puts the second begin at 24.
    for (int field = 0; field < 2; ++field) {
        file.AddBytes("\x13", SPECIAL).AddBytes(" EMBED Excel.Sheet.8 ");
        file.AddBytes("\x14", separator).AddBytes("\x15", SPECIAL);
    }
    file.AddBytes("\r");
    // The other one is a link.
    file.SetTable(FIB::PLCF_FLD_MOM,
                  MakeTable({0, 24, 50}, Fld{Fld::BEGIN, 58}, Fld{Fld::BEGIN, 56}));

    OpenWithObjects(file, {{77, "Workbook", "cells"}});

    const auto& fields = GetBody().GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 2);
    const auto* object = static_cast<qro_common::OleData*>(fields[0]->GetData(Field::EMBED));
    ASSERT_NE(object, nullptr);
    EXPECT_FALSE(object->GetData().empty());
    EXPECT_EQ(object->GetProgId(), u"Excel.Sheet.8");
    EXPECT_EQ(object->GetKind(), qro_common::getOleProgId("Excel.Sheet.8"));
    // The link gets no object even though its separator names a storage that exists.
    EXPECT_EQ(fields[1]->GetData(Field::EMBED), nullptr);
}

// A floating picture names a text box, which holds the field with its object.
TEST_F(DocStories, ReadsEmbeddedObjectsWithFloatingPictures) {
    using Record = qro_drawing_filter::OfficeArtRecord;
    using Scope = qro_drawing_filter::OfficeArtRecordScope;
    using Id = qro_drawing_filter::OfficeArtId;
    constexpr int32_t SHAPE = 1025;
    const Bytes number = List({{sprmCPicLocation, 77}, {sprmCFOle2, 1}, {sprmCFSpec, 1}});
    TestDocFile file;
    // The three characters 0x08 at positions 1 to 3 are the anchors of floating shapes, which the
    // anchor table below ties to shape numbers.
    file.AddBytes("a").AddBytes("\x08\x08\x08", SPECIAL).AddBytes("\r").EndParagraph();
    file.BeginPart(FIB::TEXT_BOXES);
    // The instruction has 24 characters, so the separator stands at 25 and the end at 26. These
    // positions count from the start of the text box part, not of the file.
    file.AddBytes("\x13", SPECIAL).AddBytes(" EMBED Excel.Sheet.8 \\s ");
    file.AddBytes("\x14", number).AddBytes("\x15", SPECIAL);
    file.AddBytes("\r\rno object\r\r\r").EndParagraph();
    file.SetTable(FIB::PLCF_FLD_TXBX, MakeTable({0, 25, 26, 40}, Fld{Fld::BEGIN, 58},
                                                Fld{Fld::SEPARATOR, 255}, Fld{Fld::END, 0x80}));
    // The first box covers 0 to 29 with the field, the second 29 to 40 with plain text, and the
    // third is the mark that closes the part.
    file.SetTable(FIB::PLCFTXBX_TXT, MakeTable({0, 29, 40, 41}, FTXBXS(), FTXBXS(), FTXBXS()));
    file.SetTable(FIB::PLC_SPA_MOM,
                  MakeTable({1, 2, 3, 4}, SPA{SHAPE, 0, 0, 200, 100},
                            SPA{SHAPE + 1, 0, 0, 200, 100}, SPA{SHAPE + 2, 0, 0, 200, 100}));
    // A record ends with the block of its scope, so the blocks give the nesting. This one is
    // closed at once and stays empty.
    ByteWriter drawings;
    { const Scope group(drawings, Record::DGG_CONTAINER); }
    drawings.WriteUInt8(qro_drawing_filter::OfficeArtAnchor::MAIN);
    {
        const Scope drawing(drawings, Record::DG_CONTAINER);
        // The shapes are numbered 1025, 1026 and 1027 in the order of the anchors. A shape with a
        // different number would not be found from its anchor.
        int32_t id = SHAPE;
        // The upper 16 bits name the text box, counted from one. Box 1 holds the object, box 2 has
        // no field, and box 9 doesn't exist, so the last two shapes stay ordinary pictures.
        for (const int32_t text : {0x10000, 0x20000, 0x90000}) {
            const Scope shape(drawings, Record::SP_CONTAINER);
            {
                // The inner block ends the shape header before its properties begin, as both are
                // records side by side within the container.
                const Scope header(drawings, Record::FSP, 2,
                                   qro_drawing::ShapeValue::PICTURE_FRAME);
                drawings.WriteInt32(id++);
                drawings.WriteUInt32(0);
            }
            qro_drawing_filter::OfficeArtProperties properties;
            properties.Set(Id::PICTURE_ID, text);
            properties.Write(Record::FOPT, drawings);
        }
    }
    file.SetTable(FIB::DGG_INFO, drawings.TakeBytes());
    OpenWithObjects(file, {{77, "Workbook", "cells"}});

    // The first anchor is replaced by the whole field, with the picture as its result. The other
    // two become picture characters without a field.
    EXPECT_EQ(session_->GetBodyText(),
              u"a\u0013 EMBED Excel.Sheet.8 \\s \u0014\u0001\u0015\u0001\u0001\n");
    const auto& fields = GetBody().GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 1);
    EXPECT_EQ(fields[0]->GetToldType(), Field::EMBED);
    const auto* object = static_cast<qro_common::OleData*>(fields[0]->GetData(Field::EMBED));
    ASSERT_NE(object, nullptr);
    EXPECT_FALSE(object->GetData().empty());
    EXPECT_EQ(object->GetKind(), qro_common::getOleProgId("Excel.Sheet.8"));
    // Object and picture refer to each other: the object has the number of the shape, and the
    // shape is flagged as that of an object.
    const qro_drawing::Shape* picture =
        session_->document.GetDrawingGroupContainer().FindShape(object->GetShapeId());
    ASSERT_NE(picture, nullptr);
    EXPECT_TRUE(picture->GetOleObject());
    // The text box was only there to hold the object.
    EXPECT_EQ(session_->document.GetStories().size(), 1);
}

// Those of old programs stand with the objects.
TEST_F(DocStories, ReadsPicturesOfEmbeddedObjects) {
    // The kind of the picture, its size in hundredths of a millimetre, and a handle.
    const std::string size("\x08\0\xEC\x09\xF6\x04\0\0", 8);
    // The lengths are given explicitly because a string made from a literal would otherwise stop
    // at the first zero byte.
    const std::string metafile = std::string("\x01\0\x09\0\0\x03", 6) + std::string(20, '\0');
    // The first object has a picture that can be read, the second has a size but content that
    // can't be used, and the third has no picture stream.
    const std::vector<ObjectStream> objects = {
        {1, "\3META", size + metafile},
        {2, "\3PICT", size + "of another program"},
        {3, "Native", "not seen"},
    };
    TestDocFile file;
    std::vector<int32_t> places;
    for (const ObjectStream& object : objects) {
        const Bytes number =
            List({{sprmCPicLocation, object.number}, {sprmCFOle2, 1}, {sprmCFSpec, 1}});
        // Noted before the field is written, so the table below gets the true position of each
        // begin without counting by hand.
        places.push_back(file.GetPosition());
        file.AddBytes("\x13", SPECIAL).AddBytes("EMBED Equation.2");
        file.AddBytes("\x14\x01", number).AddBytes("\x15", SPECIAL);
    }
    file.AddBytes("\r");
    const Fld embedded{Fld::BEGIN, 58};
    file.SetTable(FIB::PLCF_FLD_MOM,
                  MakeTable({places[0], places[1], places[2], 100}, embedded, embedded, embedded));
    OpenWithObjects(file, objects);

    // Where the object has a picture, the character 0x01 stands for it. The third field loses that
    // character and keeps an empty result.
    EXPECT_EQ(session_->GetBodyText(),
              u"\u0013EMBED Equation.2\u0014\u0001\u0015\u0013EMBED Equation.2\u0014\u0001\u0015"
              u"\u0013EMBED Equation.2\u0014\u0015\n");
    const qro_write::DrawingGroupContainer& drawings =
        session_->document.GetDrawingGroupContainer();
    const auto& fields = GetBody().GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 3);
    EXPECT_EQ(fields[0]->GetToldType(), Field::EMBED);
    for (const int index : {0, 1}) {
        const auto* object =
            static_cast<qro_common::OleData*>(fields[index]->GetData(Field::EMBED));
        ASSERT_NE(object, nullptr);
        qro_drawing::Shape* picture = drawings.FindShape(object->GetShapeId());
        ASSERT_NE(picture, nullptr);
        // The width is 0x09EC, that is 2540 hundredths of a millimetre or one inch, which gives
        // 1440 twips. The height 0x04F6 is 1270, half of that, and gives 720. The size holds even
        // for the picture whose content can't be read.
        EXPECT_EQ(qro_graphics::Rect(picture->GetBounds()), qro_graphics::Rect(0, 0, 1440, 720));
        const auto* format = qro_drawing::ShapeFormats(*picture, drawings.GetFormatManager())
                                 .Get<qro_drawing::ImageFormat>();
        const auto* image =
            format ? drawings.GetImageManager().GetImage(format->GetImageIndex()) : nullptr;
        // The image is the stream without its first eight bytes. The second shape has no image
        // data, yet it exists with its size.
        EXPECT_EQ(image ? std::string(image->GetData(), image->GetSize()) : "",
                  index == 0 ? metafile : "");
    }
}

// A form keeps the state of a check box in the Data stream, and the text has nothing for it.
TEST_F(DocStories, ShowsCheckBoxes) {
    constexpr uint16_t HEADER_SIZE = 68;
    constexpr int CHECK_BOX = 1;
    constexpr int AS_DEFAULT = 25;
    // The default counts just for state 25: the first case has the default 1 but state 0 and is
    // shown empty. The last case isn't a check box, so nothing is added to the text.
    const struct {
        int type;
        int state;
        uint16_t standard;
        std::u16string shown;
    } cases[] = {
        {CHECK_BOX, 0, 1, u"\u0014\u2610"},
        {CHECK_BOX, 1, 0, u"\u0014\u2612"},
        {CHECK_BOX, AS_DEFAULT, 1, u"\u0014\u2612"},
        {0, 1, 1, u""},
    };
    for (const auto& [type, state, standard, shown] : cases) {
        // Behind the 68 bytes of the header come 18 more: 4 for UINT32_MAX, 2 for the flags, 4 for
        // the size of the text, 6 for the name with its length and closing zero, and 2 for the
        // default.
        constexpr uint32_t SIZE = HEADER_SIZE + 18;
        constexpr std::array<uint8_t, HEADER_SIZE - 6> REST_OF_HEADER = {};
        // The type takes the lowest two bits and the state follows: a check box with state 25
        // gives 1 | 100, which is 101.
        const auto flags = static_cast<uint16_t>(type | state << 2);
        // Behind the flags the size of a text, the name "n" and the default state.
        const Bytes data =
            MakeTable({0}, SIZE, HEADER_SIZE, REST_OF_HEADER, UINT32_MAX, flags, uint32_t{0},
                      uint16_t{1}, uint16_t{'n'}, uint16_t{0}, standard);

        TestDocFile file;
        file.AddBytes("\x13", SPECIAL).AddBytes(" FORMCHECKBOX ");
        file.AddBytes("\x01", List({{sprmCPicLocation, 4}, {sprmCFData, 1}, {sprmCFSpec, 1}}));
        file.AddBytes("\x15", SPECIAL).AddBytes("\r");
        Open(file, data);
        EXPECT_EQ(session_->GetBodyText(), u"\u0013 FORMCHECKBOX \u0001" + shown + u"\u0015\n");
        const auto& node = *GetParagraph().GetChildNode(2);
        ASSERT_EQ(node.GetNodeType(), qro_text::NODE_BINDATA);
        // The node keeps the block without the four bytes of its size, so 82 of 86 bytes.
        EXPECT_EQ(static_cast<const qro_write::BinDataNode&>(node).GetLength(), SIZE - 4);
    }
}

// Only some characters of special runs stand for something else. Data without a place, or with a
// length that isn't there, are none.
TEST_F(DocStories, KeepsTheTextOfSpecialRuns) {
    // A 64-bit constant, since shifting 0xF04A by 16 bits would not fit into a signed 32-bit
    // integer.
    constexpr int64_t SMILEY = 0xF04A;
    const Bytes symbol = List({{sprmCFSpec, 1}, {sprmCSymbol, SMILEY << 16}});
    TestDocFile file;
    // In the first run "(" is ordinary text, as the run names no symbol. In the second it stands
    // for the symbol, while "b" beside it stays a letter. The control characters have nothing to
    // refer to and vanish.
    file.AddBytes("a(\x01\x02\x05\x08\x0F", SPECIAL).AddBytes("b(", symbol);
    file.AddBytes("\x01", List({{sprmCPicLocation, 2}, {sprmCFData, 1}, {sprmCFSpec, 1}}));
    file.AddBytes("c\r", SPECIAL);
    // At offset 2 the size reads as 0x7FFFFFFF, though the stream has just nine bytes. The reader
    // must notice this before it takes the data.
    Open(file, {0, 0, 255, 255, 255, 127, 1, 2, 3});
    EXPECT_EQ(session_->GetBodyText(), u"a(b(c\n");
    // The symbol is the second child because "a(" and "b" form one text node, even though they
    // come from different runs.
    const auto& node = *GetParagraph().GetChildNode(1);
    ASSERT_EQ(node.GetNodeType(), qro_text::NODE_SYMBOL);
    EXPECT_EQ(static_cast<const qro_write::SymbolNode&>(node).GetCharacter(), SMILEY);
}

// Ends stand in the order of their positions, and starts name them.
TEST_F(DocStories, ReadsBookmarks) {
    TestDocFile file;
    // The body takes positions 0 to 10 and the footnotes 11 to 16. Bookmark positions count
    // through both.
    file.AddBytes("0123456789\r").EndParagraph();
    file.BeginPart(FIB::FOOTNOTES);
    file.AddBytes("note\r\r").EndParagraph();
    // The low byte is the first column, 1. The high byte without its top bit is 3, one behind the
    // last column, so that one is 2. The top bit says that columns are given at all.
    constexpr uint16_t COLUMNS_1_TO_2 = 0x8301;
    // The first number of each record is an index into the table of ends. A starts at 0 and names
    // end 2, which is position 8. B and C name different ends that both lie at 4, and C is
    // therefore empty. F names end 99, which the table lacks.
    file.SetTable(FIB::PLCF_BKF,
                  MakeTable({0, 2, 4, 9, 12, 5, 17}, FBKF{2, 0}, FBKF{0, COLUMNS_1_TO_2},
                            FBKF{1, 0}, FBKF{4, 0}, FBKF{3, 0}, FBKF{99, 0}));
    file.SetTable(FIB::PLCF_BKL, MakeTable({4, 4, 8, 14, 15, 17}));
    // The table of names begins with 0xFFFF, which announces 16-bit characters, then the count and
    // the size of extra data. It has no positions, hence the empty list.
    Bytes names = MakeTable({}, uint16_t{UINT16_MAX}, uint16_t{6}, uint16_t{0});
    for (const uint8_t name : std::string_view("ABCDEF"))
        names.insert(names.end(), {1, 0, name, 0});
    // Names belong to starts by their order, so the first name is that of the first start.
    file.SetTable(FIB::STTBF_BKMK, names);
    file.SetTable(FIB::PLCFFND_REF, MakeTable({1, 17}, uint16_t{1}));
    file.SetTable(FIB::PLCFFND_TXT, MakeTable({0, 5, 6}));
    Open(file);

    const struct {
        std::u16string_view name;
        int start;
        int end;
        int firstColumn;
        int lastColumn;
    } cases[] = {{u"A", 0, 8, -1, -1}, {u"B", 2, 4, 1, 2}, {u"C", 4, 4, -1, -1}};
    const qro_write::BookmarkManager* bookmarks = GetBody().GetBookmarkManager();
    ASSERT_NE(bookmarks, nullptr);
    for (const auto& [name, start, end, firstColumn, lastColumn] : cases) {
        const qro_write::Bookmark* bookmark = bookmarks->Find(name);
        ASSERT_NE(bookmark, nullptr);
        EXPECT_EQ(bookmark->GetRange().GetStart(), start);
        EXPECT_EQ(bookmark->GetRange().GetEnd(), end);
        EXPECT_EQ(bookmark->GetFirstColumn(), firstColumn);
        EXPECT_EQ(bookmark->GetLastColumn(), lastColumn);
    }
    // One ends in another story, one has no end.
    EXPECT_EQ(bookmarks->Find(u"D"), nullptr);
    EXPECT_EQ(bookmarks->Find(u"F"), nullptr);
}

// Bookmarks and comments are told by positions of the file, which has characters that the document
// lacks.
TEST(DocStoryReader, KnowsWhereCharactersHaveGone) {
    TestDocFile file;
    // In the file "ab" is at 0, the deleted "cd" at 2, "ef" at 4, the special character at 6, the
    // deleted "g" and its mark at 7 and 8, and "h" at 9.
    file.AddBytes("ab").AddBytes("cd", DELETED).AddBytes("ef").AddBytes("\x04", SPECIAL);
    file.AddBytes("g\r", DELETED).AddBytes("h\ri\r");
    const test_support::TemporaryFolder folder;
    qro_ni::StartUp();
    TestFilterSession session(folder.Write("a.doc", file.Make()));
    DocReader reader(session.GetFilePath(), "");
    // The file is read before the context is built on the reader. Session, progress and reader are
    // declared first and so outlive the context and the story reader that use them.
    ASSERT_EQ(reader.ReadDoc(), 0);
    const qro_filter::FilterProgress progress(session, nullptr,
                                              qro_filter::IFilterListener::IMPORT);
    DocImportContext context(session, progress, reader);
    DocStoryReader body(context, *session.document.GetMainStory());
    // The position after the last piece is the length of the body, 13 characters, as no other part
    // has been begun.
    ASSERT_TRUE(body.Read(0, file.GetPosition()));
    ASSERT_EQ(session.GetBodyText(), u"abefh\ni\n");

    // A position inside left-out text moves to the next character that was kept. For 5 to 9 the
    // start becomes 3 and the end 4, which leaves "f". For 2 to 4 both become 2, an empty range
    // that is still found.
    const struct {
        int start;
        int end;
        std::u16string text;
    } cases[] = {
        {0, 2, u"ab"}, {1, 5, u"be"},   {2, 4, u""},      {3, 7, u"ef"},
        {5, 9, u"f"},  {8, 11, u"h\n"}, {9, 12, u"h\ni"}, {11, 13, u"i\n"},
    };
    for (const auto& [start, end, text] : cases) {
        const auto place = body.FindRange(start, end).Locate();
        ASSERT_TRUE(place) << start;
        EXPECT_EQ(session.GetBodyText().substr(static_cast<size_t>(place->first),
                                               static_cast<size_t>(place->second - place->first)),
                  text)
            << start;
    }
}

}  // namespace
}  // namespace qro_write_filter
