/*
 * Collects the XML of a word-processing document in strings, and packs it into a zip file together
 * with fixed parts for styles, numbering and the footer. Calls append to the body in the order
 * they are made, while footnotes, comments and pictures are kept apart until Write() puts them
 * into parts of their own. One running number picks the words, makes the ids and decides where
 * headings fall. No clock or random source is used, so the same calls give the same text. Write()
 * leaves the object as it is, so more can be added afterwards.
 */
#pragma once

#include <string>
#include <vector>

#include "base/zip/ZipEntryOutputStream.h"

namespace bench {

// Writes DOCX files of any length that are built as office programs build them: styles, several
// runs a paragraph, page numbers in the footer, tables with a heading row and a table style, notes,
// comments and references to other pages.
class GeneratedDocument {
public:
    // Reads count_ without advancing it, so a heading from AddParagraph() has the same first four
    // words as the paragraph below it, and two headings in a row read alike.
    void AddHeading() {
        body_ += R"(<w:p w:rsidR="00A77B3E"><w:pPr><w:pStyle w:val="Heading1"/></w:pPr>)" +
                 Run("", MakeText(count_, 4)) + "</w:p>";
    }

    // 17 of them fill two pages.
    void AddParagraph() {
        // True at 0, 20, 40 and so on, so a document that begins with a paragraph begins with a
        // heading. Notes, comments and page references advance count_ too, and one that takes
        // number 20 leaves no heading there.
        if (count_ % 20 == 0)
            AddHeading();
        // Taken after the heading, which has to see the same number.
        const int number = count_++;
        // Four runs with 88 words in all. Their seeds differ by one, so that each run begins three
        // places further in the word list.
        body_ += R"(<w:p w:rsidR="00A77B3E" w:rsidRDefault="00A77B3E"><w:pPr><w:jc w:val="both"/>)"
                 R"(</w:pPr>)" +
                 Run("", MakeText(number, 40)) + Run("<w:i/>", MakeText(number + 1, 8)) +
                 Run("", MakeText(number + 2, 30)) +
                 Run(R"(<w:b/><w:color w:val="1F4E79"/>)", MakeText(number + 3, 10)) + "</w:p>";
    }

    // Each of these adds a paragraph with one of what it names.
    void AddNote() {
        // Ids begin at 1. The id is fixed here because AddAnnotated() advances count_, and the
        // note and its reference must carry the same one.
        const std::string id = std::to_string(count_ + 1);
        notes_ += R"(<w:footnote w:id=")" + id + R"("><w:p>)" + Run("", MakeText(count_, 12)) +
                  "</w:p></w:footnote>";
        // A footnote reference is a single mark and not a range, so nothing goes before the italic
        // words.
        AddAnnotated("", R"(<w:r><w:footnoteReference w:id=")" + id + R"("/></w:r>)");
    }
    void AddComment() {
        // The whole attribute with its leading space, such as ' w:id="3"', to be pasted into four
        // elements: the comment, both ends of its range and the reference.
        const std::string id = R"( w:id=")" + std::to_string(count_) + '"';
        comments_ += "<w:comment" + id + R"( w:author="A"><w:p>)" + Run("", MakeText(count_, 6)) +
                     "</w:p></w:comment>";
        // The range encloses the italic run, and the reference mark follows its end.
        AddAnnotated("<w:commentRangeStart" + id + "/>",
                     "<w:commentRangeEnd" + id + "/><w:r><w:commentReference" + id + "/></w:r>");
    }
    // Puts a bookmark around the italic words, and behind them a field with the page of a bookmark
    // that has half the number: 10 makes place10 and refers to place5. Half is never more than the
    // number itself, so no reference points forward. The 1 in the field is its stored result,
    // which stands until a program updates the field.
    void AddPageReference() {
        const std::string number = std::to_string(count_);
        const std::string id = R"( w:id=")" + number + '"';
        AddAnnotated("<w:bookmarkStart" + id + R"( w:name="place)" + number + R"("/>)",
                     "<w:bookmarkEnd" + id + R"(/><w:fldSimple w:instr=" PAGEREF place)" +
                         std::to_string(count_ / 2) +
                         R"( \h "><w:r><w:t>1</w:t></w:r></w:fldSimple>)");
    }

    // Paragraphs or tables as they stand in a file.
    void AddXml(const std::string& xml) { body_ += xml; }

    // Any kind of picture, as wide as the text.
    void AddPicture(const std::string& file) {
        // Added before it is counted, so the first picture is number 1. Write() counts index + 1
        // in the same way, and the relationship id "picture1" must agree in both places.
        pictures_.push_back(file);
        const std::string number = std::to_string(pictures_.size());
        // Sizes are in EMU, 635 to a twip: 5700000 are 8976 twips, just within the 9026 between
        // the margins. The box is 4:3 for any picture, so one of another shape is stretched. The
        // prefixes wp, a and pic are declared here because DOCUMENT_BEGIN has just w and r.
        body_ += R"(<w:p><w:r><w:drawing><wp:inline xmlns:wp="http://schemas.openxmlformats.org/)"
                 R"(drawingml/2006/wordprocessingDrawing"><wp:extent cx="5700000" cy="4275000"/>)"
                 R"(<wp:docPr id=")" +
                 number +
                 R"(" name="p"/><a:graphic xmlns:a="http://schemas.openxmlformats.org/drawingml/)"
                 R"(2006/main"><a:graphicData uri="http://schemas.openxmlformats.org/drawingml/)"
                 R"(2006/picture"><pic:pic xmlns:pic="http://schemas.openxmlformats.org/drawingml/)"
                 R"(2006/picture"><pic:nvPicPr><pic:cNvPr id="1" name="p"/><pic:cNvPicPr/>)"
                 R"(</pic:nvPicPr><pic:blipFill><a:blip r:embed="picture)" +
                 number +
                 R"("/><a:stretch><a:fillRect/></a:stretch></pic:blipFill><pic:spPr><a:xfrm>)"
                 R"(<a:off x="0" y="0"/><a:ext cx="5700000" cy="4275000"/></a:xfrm>)"
                 R"(<a:prstGeom prst="rect"><a:avLst/></a:prstGeom></pic:spPr></pic:pic>)"
                 R"(</a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>)";
    }

    // Leaves count_ alone: the words depend on row and column, so two tables of the same size are
    // equal. Zero rows give a table with a grid and no rows.
    void AddTable(int rowCount) {
        // The cell width of 1800 below is 9000 / 5, as BeginTable() works it out for the grid.
        // Whoever changes one must change the other.
        constexpr int COLUMNS = 5;
        BeginTable(COLUMNS);
        for (int row = 0; row < rowCount; ++row) {
            // The first row is marked as a heading, which is repeated on each page the table
            // reaches.
            body_ += row == 0 ? "<w:tr><w:trPr><w:tblHeader/></w:trPr>" : "<w:tr>";
            for (int column = 0; column < COLUMNS; ++column) {
                // Columns grow from two words to six, so cells in a row can differ in height.
                body_ += R"(<w:tc><w:tcPr><w:tcW w:w="1800" w:type="dxa"/></w:tcPr><w:p>)" +
                         Run(row == 0 ? "<w:b/>" : "", MakeText(row + column, 2 + column)) +
                         "</w:p></w:tc>";
            }
            body_ += "</w:tr>";
        }
        // The empty paragraph keeps this table apart from one that may follow; word processors
        // join tables that touch.
        body_ += "</w:tbl><w:p/>";
    }

    // Each row is an item of a list, with a note and a page reference in every tenth.
    void AddNumberedTable(int rowCount) {
        BeginTable(2);
        for (int row = 0; row < rowCount; ++row) {
            // Refers to list 1 in NUMBERING. All tables made here share it, so a second one goes
            // on counting where the first ended.
            body_ += R"(<w:tr><w:tc><w:p><w:pPr><w:numPr><w:ilvl w:val="0"/><w:numId w:val="1"/>)"
                     "</w:numPr></w:pPr>" +
                     Run("", MakeText(row, 5)) + "</w:p></w:tc><w:tc>";
            // Rows 0, 10, 20 and so on. Both calls append to body_ while the cell is open, so
            // their two paragraphs land inside it, and count_ moves on by two.
            if (row % 10 == 0) {
                AddNote();
                AddPageReference();
            } else {
                body_ += "<w:p>" + Run("", MakeText(row, 9)) + "</w:p>";
            }
            body_ += "</w:tc></w:tr>";
        }
        body_ += "</w:tbl><w:p/>";
    }

    // Answers false at the first part that fails, and leaves the rest unwritten.
    bool Write(const std::string& path) const {
        qro_base::ZipEntryOutputStream package(path.c_str());
        // A copy that is still open at its end: the pictures are added to it, and the closing tag
        // comes when the part is written.
        std::string relations = DOCUMENT_RELATIONS;
        for (size_t index = 0; index < pictures_.size(); ++index) {
            const std::string number = std::to_string(index + 1);
            // Ends in .png whatever the format of the bytes, since that is the one picture
            // extension CONTENT_TYPES declares. The name is relative to word/, as the target of a
            // relationship is.
            const std::string name = "media/image" + number + ".png";
            if (!AddPart(package, ("word/" + name).c_str(), pictures_[index]))
                return false;
            relations += R"(<Relationship Id="picture)" + number +
                         R"(" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
                         R"(relationships/image" Target=")" +
                         name + R"("/>)";
        }
        // The chain stops at the first failure, so Close() is reached just when all parts are in,
        // and its own result counts as well.
        return AddPart(package, "[Content_Types].xml", CONTENT_TYPES) &&
               AddPart(package, "_rels/.rels", PACKAGE_RELATIONS) &&
               AddPart(package, "word/_rels/document.xml.rels", relations + "</Relationships>") &&
               AddPart(package, "word/styles.xml", STYLES) &&
               AddPart(package, "word/numbering.xml", NUMBERING) &&
               AddPart(package, "word/footer1.xml", FOOTER) &&
               AddPart(package, "word/footnotes.xml",
                       "<w:footnotes" + std::string(NAMESPACE) + notes_ + "</w:footnotes>") &&
               AddPart(package, "word/comments.xml",
                       "<w:comments" + std::string(NAMESPACE) + comments_ + "</w:comments>") &&
               AddPart(package, "word/document.xml", DOCUMENT_BEGIN + body_ + DOCUMENT_END) &&
               package.Close();
    }

private:
    // Writes one entry of the zip file from start to end; an entry has to be closed before the
    // next one begins. Length comes from size(), so pictures may contain zero bytes.
    static bool AddPart(qro_base::ZipEntryOutputStream& package, const char* name,
                        const std::string& content) {
        return package.PutNextEntry(qro_base::ZipEntry(name)) &&
               package.Write(content.data(), content.size()) && package.CloseEntry();
    }

    // Leaves the table open: the caller adds the rows and the closing tag. There must be at least
    // one column, as the width is divided by their number: 5 give 1800 each, 2 give 4500.
    void BeginTable(int columnCount) {
        const std::string width = std::to_string(9000 / columnCount);
        body_ += R"(<w:tbl><w:tblPr><w:tblStyle w:val="TableGrid"/><w:tblW w:w="9000" )"
                 R"(w:type="dxa"/><w:tblLook w:val="04A0"/></w:tblPr><w:tblGrid>)";
        for (int column = 0; column < columnCount; ++column)
            body_ += R"(<w:gridCol w:w=")" + width + R"("/>)";
        body_ += "</w:tblGrid>";
    }

    // Adds 20 plain words, 4 in italics between the two pieces of XML, and 20 more. Callers must
    // take their ids from count_ before this call, since it moves the number on and so keeps the
    // next ids different.
    void AddAnnotated(const std::string& before, const std::string& behind) {
        const int number = count_++;
        body_ += "<w:p>" + Run("", MakeText(number, 20)) + before +
                 Run("<w:i/>", MakeText(number + 1, 4)) + behind +
                 Run("", MakeText(number + 2, 20)) + "</w:p>";
    }

    // The same seed gives the same words, and seeds that differ by 19 do too, as the list has 19
    // words.
    static std::string MakeText(int seed, int wordCount) {
        static const char* const WORDS[] = {
            "the",    "quick",   "brown", "fox",  "jumps", "over", "a",   "lazy", "dog",    "while",
            "nobody", "watches", "it",    "from", "far",   "away", "and", "then", "returns"};
        std::string text;
        // Steps of 7 visit all 19 words before one returns, and word / 5 moves the pattern on by
        // one place after every fifth word. Seed 0 gives places 0, 7, 14, 2, 9 and then 17: "the
        // lazy far brown while then". Each word ends with a space, so runs don't grow together.
        for (int word = 0; word < wordCount; ++word)
            text += std::string(WORDS[(word * 7 + seed * 3 + word / 5) % std::size(WORDS)]) + ' ';
        return text;
    }

    // The text goes in as it is, so it must not contain & or <. Properties have to come before the
    // text in a run, and are left out when there are none. Without "preserve" a reader may drop
    // the space at the end of the text.
    static std::string Run(const std::string& format, const std::string& text) {
        return "<w:r>" + (format.empty() ? "" : "<w:rPr>" + format + "</w:rPr>") +
               R"(<w:t xml:space="preserve">)" + text + "</w:t></w:r>";
    }

    // A new part in Write() needs an override here, unless its extension has a default as rels and
    // png have.
    static constexpr char CONTENT_TYPES[] =
        R"(<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">)"
        R"(<Default Extension="rels" )"
        R"(ContentType="application/vnd.openxmlformats-package.relationships+xml"/>)"
        R"(<Default Extension="png" ContentType="image/png"/>)"
        R"(<Override PartName="/word/document.xml" ContentType="application/vnd.)"
        R"(openxmlformats-officedocument.wordprocessingml.document.main+xml"/>)"
        R"(<Override PartName="/word/styles.xml" ContentType="application/vnd.)"
        R"(openxmlformats-officedocument.wordprocessingml.styles+xml"/>)"
        R"(<Override PartName="/word/numbering.xml" ContentType="application/vnd.)"
        R"(openxmlformats-officedocument.wordprocessingml.numbering+xml"/>)"
        R"(<Override PartName="/word/footer1.xml" ContentType="application/vnd.)"
        R"(openxmlformats-officedocument.wordprocessingml.footer+xml"/>)"
        R"(<Override PartName="/word/footnotes.xml" ContentType="application/vnd.)"
        R"(openxmlformats-officedocument.wordprocessingml.footnotes+xml"/>)"
        R"(<Override PartName="/word/comments.xml" ContentType="application/vnd.)"
        R"(openxmlformats-officedocument.wordprocessingml.comments+xml"/></Types>)";
    static constexpr char PACKAGE_RELATIONS[] =
        R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)"
        R"(<Relationship Id="rId1" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
        R"(relationships/officeDocument" Target="word/document.xml"/></Relationships>)";
    // Has no closing tag, because Write() appends the pictures. DOCUMENT_END names the footer as
    // rId2, so that id must stay.
    static constexpr char DOCUMENT_RELATIONS[] =
        R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)"
        R"(<Relationship Id="rId1" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
        R"(relationships/styles" Target="styles.xml"/>)"
        R"(<Relationship Id="rId2" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
        R"(relationships/footer" Target="footer1.xml"/>)"
        R"(<Relationship Id="rId3" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
        R"(relationships/footnotes" Target="footnotes.xml"/>)"
        R"(<Relationship Id="rId4" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
        R"(relationships/comments" Target="comments.xml"/>)"
        R"(<Relationship Id="rId5" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
        R"(relationships/numbering" Target="numbering.xml"/>)";
    // Begins with a space and ends with the bracket, so it completes a start tag such as
    // "<w:footnotes".
    static constexpr char NAMESPACE[] =
        R"( xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">)";
    // AddHeading() and BeginTable() use the ids Heading1 and TableGrid. Font sizes are in half
    // points, so 22 means 11 points. The outline level 0 is what lets a table of contents find the
    // headings.
    static constexpr char STYLES[] =
        R"(<w:styles xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">)"
        R"(<w:docDefaults><w:rPrDefault><w:rPr><w:rFonts w:ascii="Calibri" w:hAnsi="Calibri"/>)"
        R"(<w:sz w:val="22"/></w:rPr></w:rPrDefault><w:pPrDefault><w:pPr>)"
        R"(<w:spacing w:after="160" w:line="259" w:lineRule="auto"/></w:pPr></w:pPrDefault>)"
        R"(</w:docDefaults><w:style w:type="paragraph" w:default="1" w:styleId="Normal">)"
        R"(<w:name w:val="Normal"/></w:style>)"
        R"(<w:style w:type="paragraph" w:styleId="Heading1"><w:name w:val="heading 1"/>)"
        R"(<w:basedOn w:val="Normal"/><w:next w:val="Normal"/><w:pPr><w:keepNext/>)"
        R"(<w:spacing w:before="240" w:after="0"/><w:outlineLvl w:val="0"/></w:pPr><w:rPr>)"
        R"(<w:color w:val="2F5496"/><w:sz w:val="32"/></w:rPr></w:style>)"
        R"(<w:style w:type="table" w:default="1" w:styleId="TableNormal">)"
        R"(<w:name w:val="Normal Table"/><w:tblPr><w:tblCellMar><w:left w:w="108" w:type="dxa"/>)"
        R"(<w:right w:w="108" w:type="dxa"/></w:tblCellMar></w:tblPr></w:style>)"
        R"(<w:style w:type="table" w:styleId="TableGrid"><w:name w:val="Table Grid"/>)"
        R"(<w:basedOn w:val="TableNormal"/><w:pPr><w:spacing w:after="0"/></w:pPr><w:tblPr>)"
        R"(<w:tblBorders><w:top w:val="single" w:sz="4"/><w:left w:val="single" w:sz="4"/>)"
        R"(<w:bottom w:val="single" w:sz="4"/><w:right w:val="single" w:sz="4"/>)"
        R"(<w:insideH w:val="single" w:sz="4"/><w:insideV w:val="single" w:sz="4"/>)"
        R"(</w:tblBorders></w:tblPr></w:style></w:styles>)";
    // A single decimal list, "1.", "2." and so on, with one level. Paragraphs refer to the w:num
    // element and not to the abstract one.
    static constexpr char NUMBERING[] =
        R"(<w:numbering xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">)"
        R"(<w:abstractNum w:abstractNumId="0"><w:lvl w:ilvl="0"><w:start w:val="1"/>)"
        R"(<w:numFmt w:val="decimal"/><w:lvlText w:val="%1."/></w:lvl></w:abstractNum>)"
        R"(<w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num></w:numbering>)";
    static constexpr char FOOTER[] =
        R"(<w:ftr xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"><w:p>)"
        R"(<w:pPr><w:jc w:val="center"/></w:pPr><w:fldSimple w:instr=" PAGE "><w:r><w:t>1</w:t>)"
        R"(</w:r></w:fldSimple></w:p></w:ftr>)";
    // XML given to AddXml() can use the prefixes w and r, and must declare others itself.
    static constexpr char DOCUMENT_BEGIN[] =
        R"(<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" )"
        R"(xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships"><w:body>)";
    // The section properties must be the last child of the body. The page is A4 in twips with
    // margins of an inch, which leaves 11906 - 2 * 1440 = 9026 for text, so tables of 9000 fit.
    static constexpr char DOCUMENT_END[] =
        R"(<w:sectPr><w:footerReference w:type="default" r:id="rId2"/>)"
        R"(<w:pgSz w:w="11906" w:h="16838"/><w:pgMar w:top="1440" w:right="1440" )"
        R"(w:bottom="1440" w:left="1440" w:header="708" w:footer="708" w:gutter="0"/></w:sectPr>)"
        R"(</w:body></w:document>)";

    // The number of the next paragraph. AddParagraph() and AddAnnotated() advance it; ids and
    // words come from it.
    int count_ = 0;
    std::string body_;
    // Finished footnote elements without their root, which Write() puts around them.
    std::string notes_;
    std::string comments_;
    // The bytes of the files, in the order of their numbers: index 0 becomes image1.
    std::vector<std::string> pictures_;
};

}  // namespace bench
