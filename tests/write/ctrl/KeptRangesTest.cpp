/*
 * Opens small DOCX files, edits them through actions, saves them and compares the XML, to see that
 * content controls, permissions and field data survive where they should. The functions at the top
 * write the XML, and OpenBody packs it into a file and imports it. Then a test selects, types,
 * copies or undoes, and Save exports the document and returns its body as text. Positions in the
 * tests count letters and paragraph ends; the controls themselves take none.
 */
#include <gtest/gtest.h>

#include "ctrl/filter/ExportFilter.h"
#include "openxml/OpenXMLImportUtils.h"
#include "support/EditedDocument.h"
#include "support/StoryPart.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestPackage.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/clipboard/SubDocument.h"
#include "write/ctrl/queries/AnnotationQueries.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/Story.h"

using namespace qro_write_ctrl;

namespace {

// The text goes in as it is, so special characters have to be escaped by the caller.
std::string Text(const std::string& text) {
    return "<w:r><w:t>" + text + "</w:t></w:r>";
}

// Without content it writes a single tag, "<w:p/>" instead of "<w:p></w:p>". The tests compare
// strings, so this has to match what the export writes. The name is repeated in the end tag and
// can't carry attributes.
std::string Element(const std::string& name, const std::string& content) {
    return "<" + name + (content.empty() ? "/>" : ">" + content + "</" + name + ">");
}

// Properties are wrapped even if empty, while empty content becomes "<w:sdtContent/>".
std::string Control(const std::string& properties, const std::string& content) {
    return "<w:sdt><w:sdtPr>" + properties + "</w:sdtPr>" + Element("w:sdtContent", content) +
           "</w:sdt>";
}

std::string Paragraph(const std::string& content) {
    return Element("w:p", content);
}

// The search goes on at the start of the replacement, not behind it. So the replacement must not
// contain the old text, and the old text must not be empty, or the loop would not end.
void replaceAll(std::string& text, const std::string& old, const std::string& replacement) {
    for (size_t start = 0; (start = text.find(old, start)) != text.npos;)
        text.replace(start, old.size(), replacement);
}

// What programs know about stretches of a DOCX file, while somebody edits it.
struct KeptRanges : test_support::EditedDocument {
    // Meant to be called once, on a new document, before any edit or Save. The namespaces are put
    // right behind "<w:body", so they have to begin with a blank.
    void OpenBody(const std::string& content, const std::string& namespaces = {},
                  const std::string& settings = {}) {
        // The import fills the main story, so the node that a new document has must go first. It
        // is deleted while the root still lists it, then the list is emptied.
        qro_text::CompositeNode& root = *session.GetDocument()->GetMainStory()->GetRootNode();
        delete root.GetChildNode(0);
        root.EmptyChildren();
        const test_support::TestPackage package({
            {"word/document.xml",
             test_support::StoryPart::Wrap("w:document",
                                           "<w:body" + namespaces + ">" + content + "</w:body>")},
            {"word/settings.xml", test_support::StoryPart::Wrap("w:settings", settings)},
            {"word/_rels/document.xml.rels",
             "<Relationships><Relationship Id=\"s\" Type=\"http://schemas.openxmlformats.org/"
             "officeDocument/2006/relationships/settings\" Target=\"settings.xml\"/>"
             "</Relationships>"},
            {"[Content_Types].xml",
             "<Types><Override PartName=\"/word/document.xml\" ContentType=\"application/"
             "vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml\"/></Types>"},
        });
        session.SetStoragePath(folder.GetPath());
        session.SetFilePath(package.GetPath());
        qro_write_filter::DocxImportFilter import;
        import.Init(&session, nullptr, nullptr);
        // ASSERT_TRUE leaves this method but not the test that called it. After a failed import
        // the document is not opened, and the checks that follow in the test fail as well.
        ASSERT_TRUE(import.DoFilter());
        Open();
    }

    // Replaces the letters from start to end, which is exclusive. An empty text deletes, and equal
    // positions insert.
    bool Type(int start, int end, const std::u16string& text) {
        Select(start, end);
        return Run(ActionId::REPLACE_TEXT, start, end, text, static_cast<int>(text.size()), 0,
                   false, true);
    }
    // A letter at a time.
    void TypeOn(int position, const std::u16string& text) {
        // Each letter is an action of its own, right behind the one before. This shows whether the
        // next letter still lands on the same side of the edge of a control, which a single
        // insertion would not.
        for (const char16_t letter : text) {
            EXPECT_TRUE(Type(position, position, {letter}));
            ++position;
        }
    }
    void Undo() { EXPECT_TRUE(Run(ActionId::UNDO, 1, true)); }

    // The body as it is saved, without its last section.
    std::string Save(WriteDocumentSession& saved) {
        // Takes the session as a parameter so that a document made from the clipboard can be saved
        // as well. Every call writes to the same path, so what is wanted from a file has to be
        // read before the next one.
        const std::unique_ptr<qro_filter::ExportFilter> filter(
            qro_write_filter::WriteExportFilterFactory().Create(
                qro_write_filter::WriteExportFilterFactory::DOCX));
        const std::string path = folder.GetPath("saved.docx");
        filter->Init(&saved, nullptr, path, nullptr);
        EXPECT_TRUE(filter->DoFilter());
        qro_base::ZipFile package(path.c_str(), true);
        const std::vector<uint8_t> bytes =
            qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package, "word/document.xml");
        const std::vector<uint8_t> settings =
            qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package, "word/settings.xml");
        savedSettings.assign(settings.begin(), settings.end());
        const std::string text(bytes.begin(), bytes.end());
        // Skips the 8 letters of the tag. The end is searched from behind, as a section that ends
        // within the body has a sectPr of its own in a paragraph.
        const size_t start = text.find("<w:body>") + 8;
        std::string body = text.substr(start, text.rfind("<w:sectPr>") - start);
        // Typed text has formats of its own that say nothing.
        for (const char* format : {"<w:rPr/>", "<w:tcPr/>", "</w:t></w:r><w:r><w:t>",
                                   "<w:pPr><w:rPr><w:rtl w:val=\"0\"/></w:rPr></w:pPr>"})
            replaceAll(body, format, "");
        // The order of the removals counts: two runs can be joined only after the empty "<w:rPr/>"
        // between them is gone. Then "a" and a "b" typed behind it are saved as one run "ab", and
        // the tests needn't care how the text was typed.
        return body;
    }
    std::string Save() { return Save(session); }

    test_support::TemporaryFolder folder;
    // The settings part from the latest Save; empty before the first.
    std::string savedSettings;
};

// Two sorts of controls: one with just a tag, and one with a name, a negative id and "<w:text/>",
// which makes it a control for plain text.
const std::string TAG = R"(<w:tag w:val="t"/>)";
const std::string NAME = R"(<w:alias w:val="Name"/><w:id w:val="-7"/><w:text/>)";

TEST(KeptRangesTest, StandWhereTheyStoodInTheFile) {
    // Two cells in each row, to go with the two columns of the grid below.
    const std::string cell = "<w:tc>" + Paragraph(Text("x")) + "</w:tc>";
    const std::string row = "<w:tr>" + cell + cell + "</w:tr>";
    const auto table = [](const std::string& rows) {
        return "<w:tbl><w:tblPr/><w:tblGrid><w:gridCol w:w=\"4252\"/><w:gridCol w:w=\"4252\"/>"
               "</w:tblGrid>" +
               rows + "</w:tbl>";
    };
    // The same element can stand around runs, paragraphs, a table, rows, a single cell or what is
    // in a cell, and inside another control. Two of them are empty at the edges of a paragraph,
    // and the last case has a permission that begins and ends between runs. Each body must come
    // back letter by letter.
    const std::string cases[] = {
        Paragraph(Text("a") + Control(TAG, Text("b") + Control(NAME, Text("c"))) + Text("d")),
        Paragraph(Control(TAG, "") + Text("a") + Control(NAME, "")),
        Control(TAG, Paragraph(Text("a")) + Paragraph("")) + Paragraph(Text("b")),
        Control(TAG, Control(NAME, Paragraph(Control(TAG, Text("a"))))),
        Control(TAG, table(row)) + Paragraph(Text("b")),
        table(row + Control(TAG, row + row) + row) + Paragraph(""),
        table("<w:tr>" + cell + Control(TAG, cell) + "</w:tr>") + Paragraph(""),
        table("<w:tr><w:tc>" + Control(TAG, Paragraph(Text("a"))) + "</w:tc>" + cell + "</w:tr>") +
            Paragraph(""),
        "<w:p>" + Text("a") + R"(<w:permStart w:id="1" w:edGrp="everyone"/>)" + Text("b") +
            R"(<w:permEnd w:id="1"/>)" + Text("c") + "</w:p>",
    };
    for (const std::string& body : cases) {
        KeptRanges document;
        document.OpenBody(body);
        std::string saved = document.Save();
        // Formats that all tables get.
        const size_t start = saved.find("<w:tblPr>");
        // The 10 is the length of the end tag. Each case has one table at most, so one replacement
        // is enough.
        if (start != saved.npos)
            saved.replace(start, saved.find("</w:tblPr>") + 10 - start, "<w:tblPr/>");
        EXPECT_EQ(saved, body);
        // However the ranges are held in the document, they must not turn up in a list of
        // bookmarks.
        EXPECT_TRUE(getBookmarkNames(document.session, false, true).empty());
    }
}

TEST(KeptRangesTest, HaveOnlyNamesThatSavedFilesDeclare) {
    KeptRanges document;
    // The file calls its namespaces x, f and h. The first two come back as w14 and w15, since the
    // address counts and not the prefix. What belongs to the third is dropped, both the attribute
    // and the element with its content. The quote and the bracket in the path have to stay
    // escaped.
    document.OpenBody(
        Paragraph(Control(R"(<w:dataBinding w:xpath="/a&quot;&lt;" h:storeItemChecksum="x"/>)"
                          R"(<x:checkbox><x:checked x:val="1"/></x:checkbox><h:new><w:b/></h:new>)"
                          R"(<f:repeatingSection/><w:lock w:val="sdtLocked"/>)",
                          Text("a"))),
        R"( xmlns:x="http://schemas.microsoft.com/office/word/2010/wordml")"
        R"( xmlns:f="http://schemas.microsoft.com/office/word/2012/wordml")"
        R"( xmlns:h="http://schemas.microsoft.com/office/word/2020/wordml/sdtdatahash")");
    EXPECT_EQ(document.Save(),
              Paragraph(Control(R"(<w:dataBinding w:xpath="/a&quot;&lt;"/>)"
                                R"(<w14:checkbox><w14:checked w14:val="1"/></w14:checkbox>)"
                                R"(<w15:repeatingSection/><w:lock w:val="sdtLocked"/>)",
                                Text("a"))));
}

// "x" [ "old" ] "y", in which somebody edits.
TEST(KeptRangesTest, HoldWhatIsWrittenIntoThem) {
    // In "xoldy" the control begins at 1 and ends at 4. The paragraph ends at 5.
    const struct {
        const char* name;
        std::string properties;
        std::function<void(KeptRanges&)> edit;
        std::string expected;  // with the properties in place of "#"
    } cases[] = {
        {"a letter inside", TAG, [](KeptRanges& it) { it.Type(2, 2, u"-"); }, "x[o-ld]y"},
        {"text in front and behind", TAG,
         [](KeptRanges& it) {
             // From behind to the front, so that the earlier positions still hold. Text typed at
             // either edge stays outside: ", b" at 4 comes behind the control and "c" at 1 in
             // front of it.
             it.TypeOn(4, u", b");
             it.TypeOn(1, u"c");
             it.TypeOn(0, u"ab");
         },
         "abxc[old], by"},
        {"another text", NAME,
         [](KeptRanges& it) {
             // The whole text is replaced, but the control stays around the "n". Position 2 is now
             // its end, and yet the letters typed there go inside, unlike those at 4 in the case
             // above, because they go on with the new text.
             it.Type(1, 4, u"n");
             it.TypeOn(2, u"ew one");
         },
         "x[new one]y"},
        {"another text in a control of any kind", TAG,
         [](KeptRanges& it) {
             it.Type(1, 4, u"n");
             it.TypeOn(2, u"ew");
         },
         "x[new]y"},
        {"emptied with a key, and filled in", TAG,
         [](KeptRanges& it) {
             // Deletes "d", "l" and "o" one by one, as a key would. The control has to outlive its
             // last letter, so that the text typed at 1 gets into it again.
             for (int end = 4; end > 1; --end)
                 it.Type(end - 1, end, u"");
             it.TypeOn(1, u"new");
         },
         "x[new]y"},
        {"emptied", NAME, [](KeptRanges& it) { it.Type(1, 4, u""); }, "x[]y"},
        {"deleted with more", NAME, [](KeptRanges& it) { it.Type(0, 4, u""); }, "y"},
        {"a new paragraph", TAG, [](KeptRanges& it) { it.Type(2, 2, u"\n"); }, "x[o]|ldy"},
        {"deleted and taken back", TAG,
         [](KeptRanges& it) {
             // Takes all five letters and the control with them; undo has to bring back both.
             it.Type(0, 5, u"");
             it.Undo();
         },
         "x[old]y"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        KeptRanges document;
        // The second paragraph is the same in each case and is cut away before the comparison.
        document.OpenBody(Paragraph(Text("x") + Control(test.properties, Text("old")) + Text("y")) +
                          Paragraph(Text("z")));
        test.edit(document);
        std::string saved = document.Save();
        const auto replace = [&saved](const std::string& old, const std::string& text) {
            replaceAll(saved, old, text);
        };
        // The order counts. The last paragraph goes while its tags are still whole, so no "|" is
        // left behind it. The border between paragraphs becomes "|" before the single tags are
        // removed. A control whose properties changed matches neither pattern, stays as XML and
        // makes the comparison fail.
        replace(Paragraph(Text("z")), "");
        replace("<w:sdt><w:sdtPr>" + test.properties + "</w:sdtPr><w:sdtContent>", "[");
        replace("<w:sdt><w:sdtPr>" + test.properties + "</w:sdtPr><w:sdtContent/></w:sdt>", "[]");
        replace("</w:sdtContent></w:sdt>", "]");
        replace("</w:p><w:p>", "|");
        for (const char* tag : {"<w:p>", "</w:p>", "<w:r>", "</w:r>", "<w:t>", "</w:t>",
                                "<w:t xml:space=\"preserve\">"})
            replace(tag, "");
        EXPECT_EQ(saved, test.expected);
    }
}

// Other programs would put the old words back.
TEST(KeptRangesTest, AreNoPlaceholdersOnceTheirTextHasChanged) {
    // Says that the text is a placeholder and where the real text is stored, in two ways. All
    // three have to go once somebody changes the text, while the tag stays.
    const std::string bound =
        R"(<w:showingPlcHdr/><w:dataBinding w:xpath="/a"/><w15:dataBinding w:xpath="/a"/>)";
    const std::string w15 = R"( xmlns:w15="http://schemas.microsoft.com/office/word/2012/wordml")";
    const std::string tail = Paragraph(Text("z"));
    KeptRanges document;
    document.OpenBody(Paragraph(Control(TAG + bound, Text("ab"))) +
                          Control(TAG + bound, Paragraph(Text("cd"))) + tail,
                      w15);
    // "ab" takes 0 and 1, "cd" 3 and 4, so 6 is in front of the "z". Typing there is outside both
    // controls and must leave their properties alone.
    document.TypeOn(6, u"z");
    EXPECT_EQ(document.Save(), Paragraph(Control(TAG + bound, Text("ab"))) +
                                   Control(TAG + bound, Paragraph(Text("cd"))) +
                                   Paragraph(Text("zz")));
    document.Undo();
    document.Type(1, 1, u"-");
    // The first "-" has moved "cd" to 4 and 5. Position 6 is its end, and the text goes inside
    // because the control holds the whole paragraph.
    document.Type(6, 6, u"-");
    EXPECT_EQ(document.Save(),
              Paragraph(Control(TAG, Text("a-b"))) + Control(TAG, Paragraph(Text("cd-"))) + tail);
    // One undo takes back both letters, and the properties have to return with the words.
    document.Undo();
    EXPECT_EQ(document.Save(), Paragraph(Control(TAG + bound, Text("ab"))) +
                                   Control(TAG + bound, Paragraph(Text("cd"))) + tail);
}

// Whoever collects forms reads the properties.
TEST(KeptRangesTest, SayWhatWasChosen) {
    // 004F is the letter O, so "O" is the sign of an empty box here. The sign of a checked one is
    // not given in the properties and still has to be known.
    const auto box = [](const std::string& state, const std::string& text) {
        return Paragraph(Control("<w14:checkbox><w14:checked w14:val=\"" + state +
                                     "\"/><w14:uncheckedState w14:val=\"004F\"/></w14:checkbox>",
                                 Text(text)));
    };
    // The day is a whole attribute with its leading blank, or empty for a date that has none.
    const auto date = [](const std::string& day, const std::string& text) {
        return Control("<w:date" + day + "><w:dateFormat w:val=\"d.M.\"/></w:date>",
                       Paragraph(Text(text)));
    };
    const std::string old = box("1", "\u2612") + box("0", "O") +
                            date(" w:fullDate=\"2020-01-01T00:00:00Z\"", "1.1.") +
                            Paragraph(Text("z"));
    KeptRanges document;
    document.OpenBody(old, R"( xmlns:w14="http://schemas.microsoft.com/office/word/2010/wordml")");
    EXPECT_EQ(document.Save(), old);
    // Each box is one letter and its paragraph end, so the second is at 2 and the date starts at
    // 4. One letter replaces another each time, and the positions hold. The boxes take their state
    // from the sign. "1.1." becomes "2.1.", which the stored day no longer fits, so that attribute
    // is dropped.
    document.Type(0, 1, u"O");
    document.Type(2, 3, u"\u2612");
    document.Type(4, 5, u"2");
    EXPECT_EQ(document.Save(),
              box("0", "O") + box("1", "\u2612") + date("", "2.1.") + Paragraph(Text("z")));
}

TEST(KeptRangesTest, GoWithCopies) {
    const std::string binding = R"(<w:dataBinding w:xpath="/a"/>)";
    const std::string name = R"(<w:id w:val="7"/>)";
    const std::string original = Paragraph(Control(binding + name, Text("ab")));
    KeptRanges document;
    document.OpenBody(original + Paragraph(Text("z")));
    // Just the "b": a part of the text comes without the control and is pasted as plain text.
    // Position 4 is behind the "z".
    document.Select(1, 2);
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    document.Select(4, 4);
    EXPECT_TRUE(document.Run(ActionId::PASTE_CONTENTS, int(PasteContents::COPIED)));
    EXPECT_EQ(document.Save(), original + Paragraph(Text("zb")));
    document.Undo();

    // The whole text brings the control along. The copy keeps the binding, as it stays in the same
    // document, but gets the id 1, since 7 is taken there.
    document.Select(0, 2);
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    document.Select(4, 4);
    EXPECT_TRUE(document.Run(ActionId::PASTE_CONTENTS, int(PasteContents::COPIED)));
    EXPECT_EQ(
        document.Save(),
        original + Paragraph(Text("z") + Control(binding + R"(<w:id w:val="1"/>)", Text("ab"))));

    // In a document of its own the copy may keep the id 7, but it loses the binding.
    const auto other = makeSubDocument(document.session, *document.session.GetClipContents());
    EXPECT_EQ(document.Save(*other), Paragraph(Control(name, Text("ab"))));
}

// Controls as "[]", tables as "()", rows as "{}", and a comma behind each paragraph.
std::string describeStructure(const std::string& body) {
    // A paragraph gives one comma whether it is a single tag or a pair, so its start tag is not
    // listed.
    constexpr std::pair<std::string_view, char> SIGNS[] = {
        {"<w:sdtContent>", '['}, {"</w:sdtContent>", ']'}, {"<w:tbl>", '('}, {"</w:tbl>", ')'},
        {"<w:tr>", '{'},         {"</w:tr>", '}'},         {"<w:p/>", ','},  {"</w:p>", ','}};
    std::string structure;
    // Takes one tag or one stretch of text in each round. Tags that are not in the list are
    // dropped and text is kept, so "<w:p><w:r><w:t>z</w:t></w:r></w:p>" becomes "z,". The smaller
    // of the two ends covers text that no tag follows.
    for (size_t at = 0, end = 0; at < body.size(); at = end) {
        end = body[at] == '<' ? body.find('>', at) + 1 : std::min(body.find('<', at), body.size());
        const std::string_view part = std::string_view(body).substr(at, end - at);
        const auto sign = std::ranges::find(SIGNS, part, &std::pair<std::string_view, char>::first);
        if (sign != std::end(SIGNS))
            structure += sign->second;
        else if (part.front() != '<')
            structure += part;
    }
    return structure;
}

// Otherwise the new rows would stand behind the table, where no program expects them.
TEST(KeptRangesTest, HoldTheirTablesWhenRowsComeAndGo) {
    const auto row = [](const std::string& first, const std::string& second) {
        return Element("w:tr", Element("w:tc", first) + Element("w:tc", second));
    };
    const auto table = [](const std::string& rows) {
        return "<w:tbl><w:tblGrid><w:gridCol w:w=\"4000\"/><w:gridCol w:w=\"4000\"/></w:tblGrid>" +
               rows + "</w:tbl>";
    };
    const auto line = [](const std::string& text) { return Paragraph(Text(text)); };
    const std::string upper = row(line("a"), line("b"));
    const std::string plain = table(upper + row(line("c"), line("d")));
    // The empty paragraph is there because a cell must not end with a table.
    const std::string nested = table(row(line("n"), line("m"))) + Paragraph("");
    const std::string end = line("z");
    constexpr unsigned int ABOVE = ActionId::INSERT_ROW_ABOVE;
    constexpr unsigned int BELOW = ActionId::INSERT_ROW_BELOW;
    constexpr unsigned int DELETE = ActionId::DELETE_ROW;
    constexpr unsigned int SPLIT = ActionId::SPLIT_CELLS;
    // A new row is "{,,}", two cells with an empty paragraph each. It goes inside a control that
    // holds the table, even if it is added behind the last row, and stays outside one that holds
    // just the row above it. In nested tables the inner control must grow with the inner table and
    // the outer one with the outer.
    const struct {
        std::string body;
        std::vector<std::pair<char, unsigned int>> commands;  // at the letter
        std::string expected;
    } cases[] = {
        {Control(TAG, line("x") + plain + Paragraph("")),
         {{'d', BELOW}},
         "[x,({a,b,}{c,d,}{,,})],"},
        {Control(TAG, line("x") + plain) + end,
         {{'d', BELOW}, {'c', SPLIT}},
         "[x,({a,b,}{c,d,}{,,}{,,})]z,"},
        {Control(TAG, plain) + end, {{'d', BELOW}}, "[({a,b,}{c,d,}{,,})]z,"},
        {Control(TAG, plain) + end, {{'d', SPLIT}}, "[({a,b,}{c,d,}{,,})]z,"},
        {Control(TAG, plain) + end, {{'d', BELOW}, {'a', ABOVE}}, "[({,,}{a,b,}{c,d,}{,,})]z,"},
        {Control(TAG, line("x") + plain) + end,
         {{'d', DELETE}, {'a', BELOW}},
         "[x,({a,b,}{,,})]z,"},
        {Control(TAG, plain) + end, {{'a', DELETE}, {'d', BELOW}}, "[({c,d,}{,,})]z,"},
        {Control(TAG, line("x") + Control(NAME, plain)) + end,
         {{'d', BELOW}},
         "[x,[({a,b,}{c,d,}{,,})]]z,"},
        {Control(TAG, table(upper + row(line("c"), Control(NAME, nested)))) + end,
         {{'m', BELOW}, {'c', BELOW}},
         "[({a,b,}{c,[({n,m,}{,,}),]}{,,})]z,"},
        {Control(TAG, table(row(Control(NAME, nested), line("d")))) + end,
         {{'m', BELOW}, {'d', BELOW}},
         "[({[({n,m,}{,,}),]d,}{,,})]z,"},
        {table(upper + Control(TAG, row(line("c"), line("d")))) + end,
         {{'d', BELOW}},
         "({a,b,}[{c,d,}]{,,})z,"},
        {table(row(Control(TAG, line("a") + line("x")), line("b"))) + end,
         {{'b', BELOW}},
         "({[a,x,]b,}{,,})z,"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.expected);
        KeptRanges document;
        document.OpenBody(test.body);
        for (const auto& [letter, command] : test.commands) {
            // Looked up before each command, since the rows added or deleted before have moved the
            // text. The letter has to be the first of its kind in the document.
            const int caret = static_cast<int>(document.GetText().find(letter));
            document.Select(caret, caret);
            // Splitting takes two numbers more. With these it leaves a further row below the cell,
            // so the table grows at its end as it does with INSERT_ROW_BELOW.
            EXPECT_TRUE(command == SPLIT ? document.Run(command, 1, 2) : document.Run(command));
        }
        EXPECT_EQ(describeStructure(document.Save()), test.expected);
    }
}

// Other programs would drop the words in front of the marks.
TEST(KeptRangesTest, HoldNoPlainTextOnceTheyHaveNotesOrComments) {
    const std::string words = Text("Smith of York");
    // The five bodies differ in what the control holds: runs, one paragraph, a cell, two
    // paragraphs or a table. Two of them say "<w:text/>", which must be gone as soon as there is a
    // mark.
    const std::string inLine = Paragraph(Control(TAG + "<w:text/>", words));
    const std::string around = Control(TAG + "<w:text/>", Paragraph(words));
    const std::string inCell =
        "<w:tbl><w:tr>" + Control(TAG, Element("w:tc", Paragraph(words))) + "</w:tr></w:tbl>";
    const std::string several = Control(TAG, Paragraph(words) + Paragraph(Text("x")));
    const std::string table =
        Control(TAG, "<w:tbl><w:tr>" + Element("w:tc", Paragraph(words)) + "</w:tr></w:tbl>");
    const std::string opened = "<w:sdt><w:sdtPr>" + TAG + "</w:sdtPr><w:sdtContent>";
    // The start of an additional control without properties, inside the paragraph. It is expected
    // where the control of the file stands around whole paragraphs, a cell or a table; one that is
    // within the paragraph already needs none.
    const std::string safe = "<w:p><w:sdt><w:sdtPr/><w:sdtContent>";
    const struct {
        std::string body;
        std::string expected;
    } cases[] = {
        {inLine, "<w:p>" + opened}, {around, opened + safe}, {inCell, safe},
        {several, opened + safe},   {table, safe},
    };
    for (const auto& test : cases) {
        for (const unsigned int command :
             {ActionId::INSERT_COMMENT, ActionId::INSERT_FOOTNOTE, ActionId::INSERT_ENDNOTE}) {
            SCOPED_TRACE(test.body + std::to_string(command));
            KeptRanges document;
            document.OpenBody(test.body + Paragraph(Text("z")));
            // Compared after the undo in place of the body that was opened, because the export
            // adds formats to tables.
            const std::string before = document.Save();
            document.Select(1, 5);
            const std::u16string remark = u"r";
            // The three commands get the same arguments, so that one call serves them all.
            EXPECT_TRUE(document.Run(command, remark, remark, remark));
            const std::string saved = document.Save();
            EXPECT_NE(saved.find(test.expected), saved.npos) << saved;
            EXPECT_EQ(saved.find("<w:text/>"), saved.npos);
            document.Undo();
            EXPECT_EQ(document.Save(), before);
        }
    }
}

// Nobody could fill in a form without its controls.
TEST(KeptRangesTest, LockFormsOnlyAsLongAsAllAreThere) {
    // A control inside a formula, in front of a plain "y". It is not kept as a control, so a form
    // that relies on it can't stay locked.
    const std::string math =
        "<m:oMath>" + Control(TAG, "<m:r><m:t>x</m:t></m:r>") + "<m:r><m:t>y</m:t></m:r></m:oMath>";
    const struct {
        std::string content;
        std::string kind;
        // Whether the protection is still enforced after saving. The file asks for it in each
        // case. Protection against any change needs no controls and stays on even with the
        // formula.
        bool isLocked;
    } cases[] = {
        {Control(TAG, Text("abc")), "forms", true},
        {math, "forms", false},
        {math, "readOnly", true},
    };
    for (const auto& test : cases) {
        KeptRanges document;
        document.OpenBody(Paragraph(test.content) + Paragraph(Text("z")), {},
                          "<w:documentProtection w:edit=\"" + test.kind +
                              "\" w:enforcement=\"1\" w:hash=\"x\"/>");
        // Called for the settings it leaves in savedSettings; the body doesn't matter here.
        document.Save();
        const std::string expected = "<w:documentProtection w:edit=\"" + test.kind +
                                     "\" w:enforcement=\"" + (test.isLocked ? "1" : "0") +
                                     "\" w:hash=\"x\"/>";
        // The hash has to stay even where the protection is switched off.
        EXPECT_NE(document.savedSettings.find(expected), std::string::npos)
            << document.savedSettings;
        // Of "abc" the "c" is left, and the control with it, so the form has to stay locked after
        // an edit as well.
        document.Type(0, 2, u"");
        document.Save();
        if (test.isLocked)
            EXPECT_NE(document.savedSettings.find(expected), std::string::npos);
    }
}

// Such as the records of citations.
TEST(KeptRangesTest, FieldsKeepTheirData) {
    // Stops within the attribute, so that each use adds the type and closes the tag itself.
    const std::string mark = R"(<w:r><w:fldChar w:fldCharType=")";
    const auto begin = [&](const std::string& data) {
        return mark + R"(begin"><w:fldData xml:space="preserve">)" + data +
               "</w:fldData></w:fldChar></w:r>";
    };
    const auto instruction = [](const std::string& text) {
        return "<w:r><w:instrText xml:space=\"preserve\">" + text + "</w:instrText></w:r>";
    };
    // One field inside the instruction of another, each with data of its own. The inner one ends
    // without a result; the outer one shows "(Smith)". The line break within the data has to
    // survive too.
    const std::string field = begin("PEVu\nZE5v") + instruction(" ADDIN EN.CITE ") + begin("QUJD") +
                              instruction(" ADDIN EN.CITE.DATA ") + mark + R"(end"/></w:r>)" +
                              mark + R"(separate"/></w:r>)" + Text("(Smith)") + mark +
                              R"(end"/></w:r>)";
    KeptRanges document;
    document.OpenBody(Paragraph(field) + Paragraph(Text("z")));
    EXPECT_EQ(document.Save(), Paragraph(field) + Paragraph(Text("z")));

    // Behind the field come the end of its paragraph, the "z" and the last paragraph end, three in
    // all. So the selection takes the field alone, and two positions further is behind the "z".
    const int end = static_cast<int>(document.GetText().size()) - 3;
    document.Select(0, end);
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    document.Select(end + 2, end + 2);
    EXPECT_TRUE(document.Run(ActionId::PASTE_CONTENTS, int(PasteContents::COPIED)));
    const std::string saved = document.Save();
    // The search starts behind the first find, so this is the data of the pasted copy.
    EXPECT_NE(saved.find("PEVu\nZE5v", saved.find("PEVu") + 1), saved.npos);
    document.Undo();
    // The data has to come back when a deleted field does.
    document.Type(0, end, u"");
    document.Undo();
    EXPECT_EQ(document.Save(), Paragraph(field) + Paragraph(Text("z")));
}

}  // namespace
