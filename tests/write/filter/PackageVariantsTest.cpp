/*
 * Imports whole packages whose parts are named, typed or linked in unusual ways and checks that no
 * content gets lost. Small helpers build the XML of content types, relationships, bodies, headers
 * and footnotes; Read imports the package through DocxImportFilter and flattens the document into
 * one string. The tests compare that string or count words in it, so its order matters: the
 * stories with their shapes, then the pictures, then the title. The platform and the fonts must be
 * started before the first import, which the fixture does.
 */
#include <gtest/gtest.h>

#include "common/OleData.h"
#include "ctrl/filter/IFilterListener.h"
#include "drawing/model/ImageManager.h"
#include "fonts/FontManager.h"
#include "openxml/PackageParts.h"
#include "platform/StartUp.h"
#include "support/StoryPart.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "support/TestPackage.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

using test_support::StoryPart;
using Parts = test_support::TestPackage::Parts;

constexpr const char* MAIN_TYPE =
    "application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml";
// Relationships appends the bare kind, such as "header", to get the full type.
constexpr const char* KINDS =
    "http://schemas.openxmlformats.org/officeDocument/2006/relationships/";

std::string Override(const std::string& part, const std::string& type = MAIN_TYPE) {
    return "<Override PartName=\"" + part + "\" ContentType=\"" + type + "\"/>";
}

std::string Types(const std::string& types) {
    return "<Types>" + types + "</Types>";
}

// One relationship for each kind and target, with the kind as its id.
std::string Relationships(const std::map<std::string, std::string>& targets) {
    // A map holds each kind once, so a package built this way cannot link two headers from the
    // same part.
    std::string text = "<Relationships>";
    for (const auto& [kind, target] : targets) {
        text += "<Relationship Id=\"" + kind + "\" Type=\"" + KINDS + kind + "\" Target=\"" +
                target + "\"/>";
    }
    return text + "</Relationships>";
}

std::string Paragraph(const std::string& text) {
    return "<w:p><w:r><w:t>" + text + "</w:t></w:r></w:p>";
}

// The reference uses the id "header", which is what Relationships writes for a target of that
// kind. In cases without such a relationship the reference leads nowhere, and the text must still
// come through.
std::string Body(const std::string& text) {
    return StoryPart::Wrap("w:document", "<w:body>" + Paragraph(text) +
                                             "<w:sectPr><w:headerReference r:id=\"header\"/>"
                                             "</w:sectPr></w:body>");
}

std::string Header(const std::string& text) {
    return StoryPart::Wrap("w:hdr", Paragraph(text));
}

// The id 2 has to match the w:footnoteReference in the case that uses this.
std::string Footnote(const std::string& text) {
    return StoryPart::Wrap("w:footnotes",
                           "<w:footnote w:id=\"2\">" + Paragraph(text) + "</w:footnote>");
}

// All that a package gives: its texts, the number of pictures and of shapes, and the title.
std::u16string Read(const Parts& parts) {
    const test_support::TestPackage package(parts);
    test_support::TestFilterSession session(package.GetPath());
    qro_write_filter::DocxImportFilter filter;
    // A failed import gives a word that no case expects, so it shows up as a plain mismatch.
    if (session.Import(filter) != qro_filter::IFilterListener::SUCCESS)
        return u"refused";
    std::u16string text;
    // Stories come in the order of the container, which puts headers and footnotes before the body
    // in the expected strings. The shapes of a story follow its text.
    for (const auto& [id, story] : session.document.GetStories()) {
        text += StoryPart::GetText(*story);
        for (size_t i = 0; i < story->GetShapeNodeList().size(); ++i)
            text += u"shape\n";
    }
    // Counts pictures without decoding them, so the cases get by with a few bytes that merely
    // start like a PNG.
    for (int i = session.document.GetDrawingGroupContainer().GetImageManager().GetImageCount(); i;
         --i) {
        text += u"picture\n";
    }
    return text + session.document.GetSummaryProperties().GetTitle();
}

class PackageVariantsTest : public testing::Test {
protected:
    // Runs once for the whole suite, before its first test.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }
};

// Other programs name and describe the parts of a package in many ways.
TEST_F(PackageVariantsTest, LoseNothing) {
    // Four cases bring their own types instead. One main part lies in the root, one is typed only
    // through its extension, written "XML", and one has a type in other letter case with a charset
    // behind it, in a lower-case [content_types].xml. Where two parts have the main type, the
    // officeDocument relationship of the package decides, so document2.xml is read.
    const std::string usual = Types(Override("/word/document.xml"));
    const std::string body = Body("text");
    // Targets resolve against the folder of the part that holds them: "./media/../media/a.png"
    // leads to word/media/a.png, and "images/a" in a header below word/top leads to
    // word/top/images/a. Names match without regard to case, and whether the escape stands in the
    // part name or in the target: "é" finds "%C3%A9", and "my%20header.xml" finds the name with a
    // space.
    const struct {
        const char* name;
        // With two footnote parts in the package, the one that the relationship names counts,
        // although the other has the usual name.
        Parts parts;
        // Each paragraph ends in a line feed; the title has none. A footnote reference reads as
        // the character 2. In the case of line ends, both character references turn into a space
        // each, and the CR and LF inside CDATA into two, which gives "a b c  d".
        const char16_t* content;
    } cases[] = {
        {"dot segments",
         {{"[Content_Types].xml", usual},
          {"word/document.xml", body},
          {"word/_rels/document.xml.rels",
           Relationships({{"header", "./header1.xml"}, {"image", "./media/../media/a.png"}})},
          {"word/header1.xml", Header("header")},
          {"word/media/a.png", "\x89PNG a"}},
         u"header\ntext\npicture\n"},
        {"letter case",
         {{"[Content_Types].xml", usual},
          {"word/document.xml", body},
          {"word/_rels/document.xml.rels", Relationships({{"header", "Header1.xml"}})},
          {"word/header1.xml", Header("header")}},
         u"header\ntext\n"},
        {"escaped part",
         {{"[Content_Types].xml", usual},
          {"word/document.xml", body},
          {"word/_rels/document.xml.rels", Relationships({{"header", "Kopfzeilé.xml"}})},
          {"word/Kopfzeil%C3%A9.xml", Header("header")}},
         u"header\ntext\n"},
        {"escaped target",
         {{"[Content_Types].xml", usual},
          {"word/document.xml", body},
          {"word/_rels/document.xml.rels", Relationships({{"header", "my%20header.xml"}})},
          {"word/my header.xml", Header("header")}},
         u"header\ntext\n"},
        {"main part outside its folder",
         {{"[Content_Types].xml", Types(Override("/main.xml"))},
          {"main.xml", body},
          {"_rels/main.xml.rels", Relationships({{"header", "/word/header1.xml"}})},
          {"word/header1.xml", Header("header")}},
         u"header\ntext\n"},
        {"picture beside its header",
         {{"[Content_Types].xml", usual},
          {"word/document.xml", body},
          {"word/_rels/document.xml.rels", Relationships({{"header", "top/header1.xml"}})},
          {"word/top/header1.xml", Header("header")},
          {"word/top/_rels/header1.xml.rels", Relationships({{"image", "images/a"}})},
          {"word/top/images/a", "\x89PNG a"}},
         u"header\ntext\npicture\n"},
        {"type of an extension",
         {{"[Content_Types].xml",
           Types("<Default Extension=\"XML\" ContentType=\"" + std::string(MAIN_TYPE) + "\"/>")},
          {"word/document.xml", body}},
         u"text\n"},
        {"type with parameters",
         {{"[content_types].xml",
           Types(Override("/word/document.xml",
                          "Application/vnd.openxmlformats-officedocument.wordprocessingml."
                          "Document.main+xml; charset=utf-8"))},
          {"word/document.xml", body}},
         u"text\n"},
        {"folder with a capital",
         {{"[Content_Types].xml", usual},
          {"Word/document.xml", body},
          {"Word/_rels/document.xml.rels", Relationships({{"header", "header1.xml"}})},
          {"Word/header1.xml", Header("header")}},
         u"header\ntext\n"},
        {"several main parts",
         {{"[Content_Types].xml",
           Types(Override("/word/document.xml") + Override("/word/document2.xml"))},
          {"_rels/.rels", Relationships({{"officeDocument", "word/document2.xml"}})},
          {"word/document.xml", body},
          {"word/document2.xml", Body("newer text")}},
         u"newer text\n"},
        {"an older part beside the one that is named",
         {{"[Content_Types].xml", usual},
          {"word/document.xml",
           StoryPart::Wrap("w:document",
                           "<w:body><w:p><w:r><w:footnoteReference w:id=\"2\"/>"
                           "</w:r></w:p></w:body>")},
          {"word/_rels/document.xml.rels", Relationships({{"footnotes", "footnotes2.xml"}})},
          {"word/footnotes.xml", Footnote("older")},
          {"word/footnotes2.xml", Footnote("newer")}},
         u"newer\n\x2\n"},
        {"line ends as references",
         {{"[Content_Types].xml", usual},
          {"word/document.xml", Body("a&#10;b&#13;<![CDATA[c\r\nd]]>")}},
         u"a b c  d\n"},
        {"properties elsewhere",
         {{"[Content_Types].xml", usual},
          {"_rels/.rels", Relationships({{"core-properties", "/package/services/a.psmdcp"}})},
          {"word/document.xml", body},
          {"package/services/a.psmdcp",
           "<cp:coreProperties><dc:title>Title</dc:title>"
           "</cp:coreProperties>"}},
         u"text\nTitle"},
    };
    // The name tells which case failed, and the others still run.
    for (const auto& [name, parts, content] : cases)
        EXPECT_EQ(Read(parts), content) << name;
}

// Text boxes that nest deeper than any document needs lose their frames, not what stands in them.
TEST_F(PackageVariantsTest, KeepTheContentOfDeepTextBoxes) {
    constexpr int DEPTH = 50;
    std::string start;
    std::string end;
    // All levels are alike, so appending the same end each time closes them in the right order.
    // The empty paragraph put between start and end gives the innermost box some content.
    for (int i = 0; i < DEPTH; ++i) {
        start += "<w:p><w:r><w:t>before</w:t><w:pict><v:rect><v:textbox><w:txbxContent>";
        end += "</w:txbxContent></v:textbox></v:rect></w:pict><w:t>after</w:t></w:r></w:p>";
    }
    const std::u16string text =
        Read({{"[Content_Types].xml", Types(Override("/word/document.xml"))},
              {"word/document.xml",
               StoryPart::Wrap("w:document", "<w:body>" + start + "<w:p/>" + end + "</w:body>")}});
    // Read adds "shape" once for each shape node, so this expects 50 of them as well as the 50
    // texts before and after the boxes, whichever story they end up in.
    for (const std::u16string_view word : {u"before", u"after", u"shape"}) {
        int count = 0;
        // Moving on by one after each hit keeps find from returning the same place again.
        for (size_t at = 0; (at = text.find(word, at)) != text.npos; ++at)
            ++count;
        EXPECT_EQ(count, DEPTH);
    }
}

}  // namespace
