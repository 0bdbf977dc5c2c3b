/*
 * Converts small word-processing documents to PDF and checks that no word is lost on the way. The
 * helpers put XML together from strings, a Document gathers it with the expected number of pages,
 * and MakeParts turns that into the parts of a package. Expect runs the converter, has pdftotext
 * list the words with their boxes and compares those inside the page with those that were written.
 * Words are a lowercase letter with a number, so one pattern reads both sides.
 */
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "base/Log.h"
#include "host/Converter.h"
#include "support/CommandOutput.h"
#include "support/TemporaryFolder.h"
#include "support/TestFonts.h"
#include "support/TestPackage.h"

namespace {

using test_support::GetCommandOutput;

constexpr const char* NAMESPACES =
    "xmlns:w=\"http://schemas.openxmlformats.org/wordprocessingml/2006/main\" "
    "xmlns:r=\"http://schemas.openxmlformats.org/officeDocument/2006/relationships\"";
constexpr const char* KINDS =
    "http://schemas.openxmlformats.org/officeDocument/2006/relationships/";
constexpr const char* TYPES = "application/vnd.openxmlformats-officedocument.wordprocessingml.";

// Closes the text element and opens another one, so it can stand in the middle of a Paragraph's
// text. NOTE works the same way, and its id 1 is the one that MakeParts gives to the note.
constexpr const char* TAB = "</w:t><w:tab/><w:t>";
constexpr const char* NOTE = "</w:t><w:footnoteReference w:id=\"1\"/><w:t>";
constexpr const char* DROP_CAP =
    "<w:framePr w:dropCap=\"drop\" w:lines=\"3\" w:wrap=\"around\" w:vAnchor=\"text\" "
    "w:hAnchor=\"text\"/>";
constexpr const char* WIDE_FRAME =
    "<w:framePr w:w=\"31680\" w:x=\"5000\" w:wrap=\"around\" w:vAnchor=\"text\"/>";
constexpr const char* FRAME_WITHOUT_WIDTH =
    "<w:framePr w:w=\"-1\" w:wrap=\"around\" w:vAnchor=\"page\" w:y=\"2000\"/>";
constexpr const char* BREAK_BEFORE = "<w:pageBreakBefore/>";
constexpr const char* FLOATS =
    "<w:tblpPr w:vertAnchor=\"text\" w:tblpY=\"1\" w:leftFromText=\"140\" "
    "w:rightFromText=\"140\"/>";
// A square page of 500 points, as 10000 twentieths, with margins of 72. That leaves 7120
// twentieths, or 356 points, for the text in both directions. SIDE in Expect and the page counts
// depend on these numbers.
constexpr const char* PAGE =
    "<w:pgSz w:w=\"10000\" w:h=\"10000\"/><w:pgMar w:top=\"1440\" w:right=\"1440\" "
    "w:bottom=\"1440\" w:left=\"1440\" w:header=\"700\" w:footer=\"700\"/>";
constexpr const char* TWO_COLUMNS = "<w:cols w:num=\"2\" w:space=\"708\"/>";

// Words that stand nowhere else: w0 w1 w2 ...
std::string Words(char name, int count, int first = 0) {
    // Words('t', 3, 5) gives "t5 t6 t7". The name has to be a lowercase letter to match the
    // pattern in FindWords. Two copies of a word count as one, since words are compared as sets.
    std::string words;
    for (int index = first; index < first + count; ++index)
        words += (index > first ? " " : "") + (name + std::to_string(index));
    return words;
}

// The text goes in without escaping, which lets TAB and NOTE bring elements of their own.
std::string Paragraph(const std::string& text, const std::string& format = "") {
    return "<w:p><w:pPr>" + format + "</w:pPr><w:r><w:t xml:space=\"preserve\">" + text +
           "</w:t></w:r></w:p>";
}

std::string TextBox(const std::string& style, const std::string& text) {
    return "<w:p><w:r><w:pict><v:rect xmlns:v=\"urn:schemas-microsoft-com:vml\" style=\"" + style +
           "\"><v:textbox><w:txbxContent>" + Paragraph(text) +
           "</w:txbxContent></v:textbox></v:rect></w:pict></w:r></w:p>";
}

std::string Lines(char name, int count, const std::string& format = "") {
    std::string lines;
    for (int index = 0; index < count; ++index)
        lines += Paragraph(Words(name, 1, index), format);
    return lines;
}

std::string Cell(const std::string& content, const std::string& format = "") {
    return "<w:tc><w:tcPr><w:tcW w:w=\"2000\" w:type=\"dxa\"/>" + format + "</w:tcPr>" + content +
           "</w:tc>";
}

std::string Row(const std::string& cells, const std::string& format = "") {
    return "<w:tr><w:trPr>" + format + "</w:trPr>" + cells + "</w:tr>";
}

std::string Table(const std::string& rows, const std::string& format = "") {
    return "<w:tbl><w:tblPr>" + format +
           "<w:tblLayout w:type=\"fixed\"/></w:tblPr><w:tblGrid><w:gridCol w:w=\"2000\"/>"
           "<w:gridCol w:w=\"2000\"/></w:tblGrid>" +
           rows + "</w:tbl>";
}

std::string Rows(char name, int count) {
    std::string rows;
    for (int index = 0; index < count; ++index)
        rows += Row(Cell(Paragraph(Words(name, 1, index))));
    return rows;
}

// The first column of the table is one cell with an upright label.
std::string LabelledRows(const std::string& direction) {
    std::string rows;
    for (int index = 0; index < 40; ++index) {
        // The first row starts the vertical merge and the other 39 continue it with an empty
        // paragraph. The table is expected to take two pages, so the merged cell goes across the
        // break.
        const std::string merge = index == 0 ? " w:val=\"restart\"" : "";
        rows += Row(Cell(index == 0 ? Paragraph(Words('l', 4)) : "<w:p/>",
                         "<w:vMerge" + merge + "/><w:textDirection w:val=\"" + direction + "\"/>") +
                    Cell(Paragraph(Words('t', 1, index))));
    }
    return rows;
}

// Belongs in the properties of a paragraph, which it makes the last one of its section. A section
// states its own page, hence PAGE again; the last section gets its properties from MakeParts.
std::string EndSection(const std::string& properties) {
    return "<w:sectPr>" + std::string(PAGE) + properties + "</w:sectPr>";
}

// Body, header, footer and note are XML. An empty header, footer or note leaves its part out of
// the package, and section adds properties to the last section. The page count has to be met
// exactly.
struct Document {
    const char* name;
    int pageCount;
    std::string body;
    std::string section = "";
    std::string header = "";
    std::string footer = "";
    std::string note = "";
};

test_support::TestPackage::Parts MakeParts(const Document& document) {
    std::string references;
    std::string types;
    std::string relationships;
    test_support::TestPackage::Parts parts;
    // The name serves as file name, relationship id, relationship type and content type at once.
    // The main document alone has a different content type, "document.main".
    const auto add = [&](const std::string& name, const std::string& element,
                         const std::string& content) {
        parts["word/" + name + ".xml"] =
            "<w:" + element + " " + NAMESPACES + ">" + content + "</w:" + element + ">";
        types += "<Override PartName=\"/word/" + name + ".xml\" ContentType=\"" + TYPES +
                 (name == "document" ? "document.main" : name) + "+xml\"/>";
        relationships += "<Relationship Id=\"" + name + "\" Type=\"" + KINDS + name +
                         "\" Target=\"" + name + ".xml\"/>";
    };
    if (!document.header.empty()) {
        add("header", "hdr", document.header);
        references += "<w:headerReference w:type=\"default\" r:id=\"header\"/>";
    }
    if (!document.footer.empty()) {
        add("footer", "ftr", document.footer);
        references += "<w:footerReference w:type=\"default\" r:id=\"footer\"/>";
    }
    if (!document.note.empty())
        add("footnotes", "footnotes", "<w:footnote w:id=\"1\">" + document.note + "</w:footnote>");
    // Text of 11 points (22 half points) in single lines without space between paragraphs. The
    // expected page counts rest on these defaults.
    add("styles", "styles",
        "<w:docDefaults><w:rPrDefault><w:rPr><w:sz "
        "w:val=\"22\"/></w:rPr></w:rPrDefault><w:pPrDefault><w:pPr><w:spacing w:after=\"0\" "
        "w:line=\"240\" "
        "w:lineRule=\"auto\"/></w:pPr></w:pPrDefault></w:docDefaults>");
    // Written before the document is added, as add also appends a relationship and the document
    // would then refer to itself. The content types follow later because they have to list the
    // document as well.
    parts["word/_rels/document.xml.rels"] = "<Relationships>" + relationships + "</Relationships>";
    add("document", "document",
        "<w:body>" + document.body + "<w:sectPr>" + references + PAGE + document.section +
            "</w:sectPr></w:body>");
    parts["[Content_Types].xml"] = "<Types>" + types + "</Types>";
    parts["_rels/.rels"] = std::string("<Relationships><Relationship Id=\"r1\" Type=\"") + KINDS +
                           "officeDocument\" Target=\"word/document.xml\"/></Relationships>";
    return parts;
}

std::set<std::string> FindWords(const std::string& text) {
    static const std::regex WORD("\\b[a-z][0-9]+\\b");
    return {std::sregex_token_iterator(text.begin(), text.end(), WORD),
            std::sregex_token_iterator()};
}

// Those that a document writes into its texts.
std::set<std::string> FindWords(const Document& document) {
    // A space or the closing bracket has to follow the tag name, which keeps out w:tab, w:tbl and
    // w:tc. The match still begins with the tag and its attributes, so the text is taken from
    // behind the first closing bracket. The added space keeps a0 and b0 apart where a tab stood
    // between them.
    static const std::regex TEXT("<w:t[ >][^<]*");
    std::string texts;
    for (const std::string& part :
         {document.body, document.header, document.footer, document.note}) {
        for (std::sregex_iterator text(part.begin(), part.end(), TEXT), end; text != end; ++text)
            texts += text->str().substr(text->str().find('>') + 1) + " ";
    }
    return FindWords(texts);
}

class WordsOnPagesTest : public testing::Test {
protected:
    WordsOnPagesTest() {
        // Set before the fonts start, so that caches that follow this variable are in the test's
        // own folder from the beginning.
        setenv("XDG_CACHE_HOME", folder_.GetPath("cache").c_str(), 1);
        test_support::StartTestFonts();
        qro_base::SetLogging(false);
    }
    ~WordsOnPagesTest() override {
        qro_base::SetLogging(true);
        unsetenv("XDG_CACHE_HOME");
    }

    // Each word has to stand on the paper.
    void Expect(const Document& document) {
        SCOPED_TRACE(document.name);
        const test_support::TestPackage package(MakeParts(document));
        const std::string pdf = folder_.GetPath("out.pdf");
        qro_host::Arguments arguments;
        arguments.input = package.GetPath();
        arguments.outputs = {pdf};
        // ASSERT leaves this method but not the loop in the test, so the next document is still
        // tried. Going on could read the out.pdf of the document before.
        ASSERT_EQ(qro_host::Converter(arguments, folder_.GetPath()).Run(), qro_host::DONE);

        static const std::regex PLACE(
            "<word xMin=\"([-0-9.]+)\" yMin=\"([-0-9.]+)\" xMax=\"([-0-9.]+)\" "
            "yMax=\"([-0-9.]+)\">([^<]*)");
        constexpr double SIDE = 500;
        const std::string places = GetCommandOutput("pdftotext -bbox " + pdf + " -");
        std::string shown;
        for (std::sregex_iterator word(places.begin(), places.end(), PLACE), end; word != end;
             ++word) {
            const auto get = [&word](int index) { return std::stod(word->str(index)); };
            // A word that sticks out of the page counts as lost: an xMax of 512 fails the third
            // condition. The boxes are in points, like SIDE.
            if (get(1) >= 0 && get(2) >= 0 && get(3) <= SIDE && get(4) <= SIDE)
                shown += word->str(5) + " ";
        }
        // As these are sets, a header repeated on five pages makes no difference, but a word that
        // wasn't written does.
        EXPECT_EQ(FindWords(shown), FindWords(document));
        int pageCount = 0;
        for (size_t at = 0; (at = places.find("<page ", at)) != std::string::npos; ++at)
            ++pageCount;
        EXPECT_EQ(pageCount, document.pageCount);
    }

private:
    const test_support::TemporaryFolder folder_;
};

TEST_F(WordsOnPagesTest, LoseNothingInLines) {
    // Positions count from the left margin in twentieths of a point. The text is 7120 wide and the
    // paper ends at 8560, so 7500 lies in the right margin and 9026 beyond the paper.
    const auto tab = [](const std::string& alignment, int position) {
        return "<w:tabs><w:tab w:val=\"" + alignment + "\" w:pos=\"" + std::to_string(position) +
               "\"/></w:tabs>";
    };
    const std::string box =
        "<w:pBdr><w:bottom w:val=\"single\" w:sz=\"8\" w:space=\"4\"/></w:pBdr>";
    std::string headings;
    for (int index = 0; index < 40; ++index)
        headings += Paragraph(Words('h', 1, index), box) + Paragraph(Words('b', 1, index));
    const Document documents[] = {
        {"a right stop beyond the margin", 1,
         Paragraph("a0" + (TAB + Words('b', 2)), tab("right", 9026))},
        {"a left stop beyond the margin", 1,
         Paragraph("a0" + (TAB + Words('b', 40)), tab("left", 7500))},
        {"a stop beside a table", 1,
         Table(Rows('l', 3), FLOATS) + Paragraph("a0" + (TAB + Words('b', 2)), tab("right", 6800))},
        {"boxes at the end of the page", 4, headings},
    };
    for (const Document& document : documents)
        Expect(document);
}

TEST_F(WordsOnPagesTest, LoseNothingInTables) {
    const std::string atLeast =
        "<w:spacing w:before=\"480\" w:line=\"600\" w:lineRule=\"atLeast\"/>";
    const std::string space = "<w:spacing w:before=\"480\" w:after=\"480\"/>";
    const std::string bottom = "<w:vAlign w:val=\"bottom\"/>";
    std::string crossingRows;  // by another line each time
    for (int count = 1; count < 20; ++count) {
        // Between 11 and 29 lines stand above the row, so it meets the end of the page at a
        // different height in each round. The b word carries the number of the round, so it is
        // missed even if a single row loses its bottom cell. The breaks ask for 19 pages; the
        // expected 31 mean that the rounds need 12 more.
        crossingRows += Paragraph("", BREAK_BEFORE) + Lines('a', count + 10) +
                        Table(Row(Cell(Lines('t', 3) + Paragraph("", space)) +
                                  Cell(Paragraph(Words('b', 1, count)), bottom)));
    }
    // Some of these ask for what can't be done, such as a row of a twentieth of a point around a
    // word, or 60 lines in a row that may not be split. The long word in the narrow column has to
    // come out in one piece, as t12 and 345 wouldn't match t12345. A header of 24 lines on three
    // pages would make 122 lines with the 50 rows. At 11 points each they need 1342 points, and
    // three pages have 1068, so the header can't be repeated on each.
    const Document documents[] = {
        {"a row lower than its text", 1,
         Table(Row(Cell(Paragraph("t0")), "<w:trHeight w:val=\"1\" w:hRule=\"exact\"/>"))},
        {"high lines", 2, Paragraph("a0") + Table(Row(Cell(Paragraph(Words('t', 60), atLeast))))},
        {"space at the end of a row", 31, crossingRows},
        {"a merge without its beginning", 4,
         Table(Row(Cell("<w:p/>", "<w:vMerge/>")) + Row(Cell(Lines('t', 60)), "<w:cantSplit/>")) +
             Paragraph("a0")},
        {"an upright label", 2, Table(LabelledRows("btLr"))},
        {"another one", 2, Table(LabelledRows("tbRl"))},
        {"a column narrower than its words", 1,
         "<w:tbl><w:tblPr/><w:tblGrid><w:gridCol w:w=\"100\"/><w:gridCol "
         "w:w=\"5000\"/></w:tblGrid>" +
             Row("<w:tc>" + Paragraph("t1234567890") + "</w:tc><w:tc>" + Paragraph("t0") +
                 "</w:tc>") +
             "</w:tbl>"},
        {"a drop cap", 1, Table(Row(Cell(Paragraph("q0", DROP_CAP) + Paragraph(Words('t', 20)))))},
        {"a header higher than half the page", 3,
         Table(Row(Cell(Lines('h', 24)), "<w:tblHeader/>") + Rows('t', 50))},
    };
    for (const Document& document : documents)
        Expect(document);
}

TEST_F(WordsOnPagesTest, LoseNothingBesideTheText) {
    // The fields after the body are section, header, footer and note. A header of 22 lines leaves
    // so little room that 30 lines take five pages, six on average, and the note of 400 words has
    // to go on to a second page. Sizes such as -1 or 99999 points may neither lose words nor
    // change the page count. The continuous type belongs to the last section, which thus begins on
    // the page where EndSection closed the one before.
    const Document documents[] = {
        {"a table that moves to the next column", 1,
         Lines('a', 27) + Table(Rows('l', 6), FLOATS) + Paragraph(Words('b', 40)), TWO_COLUMNS},
        {"two tables longer than a column", 3,
         Table(Rows('l', 50), FLOATS) + Paragraph("a0") + Table(Rows('m', 50), FLOATS) +
             Paragraph("b0"),
         TWO_COLUMNS},
        {"a drop cap before a break", 2,
         Paragraph("a0") + Paragraph("q0", DROP_CAP) + Paragraph(Words('b', 30), BREAK_BEFORE)},
        {"a drop cap without text", 1, Paragraph("a0") + Paragraph("q0", DROP_CAP)},
        {"a header higher than half the page", 5, Lines('a', 30), "", Lines('h', 22)},
        {"tables that begin a header and a footer", 1, Paragraph("a0"), "",
         Table(Rows('h', 1), FLOATS) + Paragraph("g0"),
         Table(Rows('f', 1), FLOATS) + Paragraph("e0")},
        {"a long note of a row", 2,
         Table(Row(Cell(Paragraph(Words('t', 1) + " " + NOTE + " " + Words('t', 19, 1))))), "", "",
         "", Paragraph(Words('n', 400))},
        {"a table wider than the paper", 1,
         "<w:tbl><w:tblPr/><w:tblGrid><w:gridCol w:w=\"15000\"/><w:gridCol w:w=\"15000\"/>"
         "<w:gridCol w:w=\"3000\"/></w:tblGrid>" +
             Row(Cell(Lines('l', 1)) + Cell(Lines('m', 1)) + Cell(Lines('r', 1))) + "</w:tbl>"},
        {"frames of absurd widths", 1,
         Paragraph(Words('f', 60), WIDE_FRAME) + Paragraph("a0") +
             Paragraph(Words('g', 60), FRAME_WITHOUT_WIDTH) + Paragraph(Words('b', 60))},
        {"a text box larger than any paper", 3,
         Paragraph("a0") +
             "<w:p><w:r><w:pict><v:rect xmlns:v=\"urn:schemas-microsoft-com:vml\" "
             "style=\"position:absolute;width:99999pt;height:99999pt\"><v:textbox "
             "inset=\"99999pt,99999pt\"><w:txbxContent>" +
             Paragraph(Words('t', 60)) +
             "</w:txbxContent></v:textbox></v:rect></w:pict></w:r></w:p>" + Paragraph("b0")},
        {"text boxes without a size", 1,
         Paragraph("a0") + TextBox("position:absolute", "t0") +
             TextBox("position:absolute;margin-left:60pt;width:100pt;height:0", "u0") +
             TextBox("width:-5pt;height:20pt", "v0") + Paragraph("b0")},
        {"a section behind a title with a note", 1,
         Paragraph(std::string("a0 ") + NOTE, EndSection("")) + Lines('b', 30),
         "<w:type w:val=\"continuous\"/>" + std::string(TWO_COLUMNS), "", "",
         Paragraph(Words('n', 30))},
        {"a section behind columns with a note", 1,
         Lines('a', 8) + Paragraph(std::string("b0 ") + NOTE, EndSection(TWO_COLUMNS)) +
             Lines('c', 8),
         "<w:type w:val=\"continuous\"/>", "", "", Paragraph(Words('n', 30))},
        {"a table beside notes", 1,
         Table(Rows('l', 12), FLOATS) + Paragraph(std::string("a0 ") + NOTE), "", "", "",
         Paragraph(Words('n', 30))},
    };
    for (const Document& document : documents)
        Expect(document);
}

}  // namespace
