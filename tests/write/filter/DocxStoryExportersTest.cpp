/*
 * Opens small DOCX documents, saves them with the export filter and compares the markup, so
 * reading and writing are tested together. Open and OpenPackage build a package and import it into
 * a new session, a test may then change the document in the model, and Save exports it and opens
 * the result for GetSaved; SaveBody does all of this for a body alone. Save needs a session, and
 * GetSaved reads what the latest Save wrote. Since strings are compared, the expected markup has
 * to follow the order and spelling of the writer. Some tests build their document without a file,
 * for what DOCX can't say.
 */
#include "write/filter/docx/write/DocxStoryExporters.h"

#include <gtest/gtest.h>
#include <memory>

#include "common/JCValue.h"
#include "common/OleData.h"
#include "common/colors/ThemeManager.h"
#include "ctrl/IBitmapBuilder.h"
#include "ctrl/filter/ExportFilter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeDescription.h"
#include "openxml/OpenXMLImportUtils.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/StoryPart.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "support/TestPackage.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/filter/text/TextImportFilter.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocumentSummaryProperties.h"
#include "write/model/styles/StyleManager.h"

namespace {

using qro_filter::IFilterListener;
using qro_write_filter::WriteExportFilterFactory;
using test_support::StoryPart;
using test_support::TestFilterSession;
using test_support::TestPackage;

// Reads documents and saves them again.
class DocxStoryExport : public testing::Test {
protected:
    // Runs once, before the first fixture is made. The platform is started before the fonts.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // The parts are the contents of their root elements, by the names of these.
    void Open(const std::map<std::string, std::string>& parts, bool installStyles = false) {
        // The roots that Open knows, with the names of their parts. names.at throws for another
        // root, so a new kind of part needs an entry here.
        const std::map<std::string, std::string> names = {
            {"w:document", "document"},   {"w:styles", "styles"},     {"w:numbering", "numbering"},
            {"w:footnotes", "footnotes"}, {"w:comments", "comments"}, {"w:hdr", "header1"},
            {"w:ftr", "footer1"},         {"w:settings", "settings"},
        };
        TestPackage::Parts package;
        std::string links;
        for (const auto& [root, content] : parts) {
            const std::string& name = names.at(root);
            package["word/" + name + ".xml"] = StoryPart::Wrap(root, content);
            // The name of a part is also the id of its link, so tests refer to a header by
            // r:id="header1". The type is the name without its digit: "header1" gives "header",
            // while "styles" has no 1, find gives npos and substr keeps all of it.
            links += "<Relationship Id=\"" + name +
                     "\" Type=\"http://schemas.openxmlformats.org/officeDocument/2006/"
                     "relationships/" +
                     name.substr(0, name.find('1')) + "\" Target=\"" + name + ".xml\"/>";
        }
        OpenPackage(std::move(package), links, installStyles);
    }

    // The links are the relationships of the document part.
    void OpenPackage(TestPackage::Parts package, const std::string& links,
                     bool installStyles = false) {
        package["word/_rels/document.xml.rels"] = "<Relationships>" + links + "</Relationships>";
        package["[Content_Types].xml"] =
            "<Types><Override PartName=\"/word/document.xml\" ContentType=\"application/"
            "vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml\"/></Types>";
        // Each call makes a new package and a new session, so a test can open several documents in
        // turn without traces of the one before.
        source_ = std::make_unique<TestPackage>(package);
        session_ = std::make_unique<TestFilterSession>(source_->GetPath(), folder_.GetPath());
        // This has to come before the import, so that the styles of the file meet those that the
        // program installs.
        if (installStyles)
            qro_write_ctrl::InitializeDocument(session_->document);
        qro_write_filter::DocxImportFilter import;
        // A failed ASSERT leaves only this helper. The test goes on with whatever has been read by
        // then, so the first message of a failing test is the one to look at.
        ASSERT_EQ(session_->Import(import), IFilterListener::SUCCESS);
    }

    // The filter owns the builder.
    void Save(qro_filter::IBitmapBuilder* bitmaps = nullptr) {
        const std::unique_ptr<qro_filter::ExportFilter> filter(
            WriteExportFilterFactory().Create(WriteExportFilterFactory::DOCX));
        // Every save writes to the same path. A test that needs an earlier result has to copy its
        // text out before it saves again.
        const std::string path = folder_.GetPath("saved.docx");
        session_->ends.clear();
        filter->Init(session_.get(), bitmaps, path, session_.get());
        ASSERT_TRUE(filter->DoFilter());
        saved_ = std::make_unique<qro_base::ZipFile>(path.c_str(), true);
    }

    // What stands between two texts of a saved part; all of it without them.
    std::string GetSaved(const std::string& part, const std::string& begin = {},
                         const std::string& end = {}) {
        // The document properties lie at the root of the package, the other parts that tests ask
        // for below "word/".
        const std::vector<uint8_t> bytes = qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(
            *saved_, (part.starts_with("docProps") ? "" : "word/") + part + ".xml");
        const std::string text(bytes.begin(), bytes.end());
        // An empty begin is found at 0, so without the two marks the whole part comes back.
        const size_t start = text.find(begin);
        // The answer holds the whole part, so that a failed comparison shows what was written
        // instead of an empty string.
        if (start == std::string::npos)
            return "no " + begin + " in " + text;
        const size_t from = start + begin.size();
        // If the end isn't found, npos - from is still larger than what is left, and substr runs
        // to the end of the part.
        return text.substr(from, end.empty() ? text.npos : text.find(end, from) - from);
    }

    // The body as it is saved, without the properties of its last section.
    std::string SaveBody(const std::string& body) {
        Open({{"w:document", "<w:body>" + body + "</w:body>"}});
        Save();
        const std::string saved = GetSaved("document", "<w:body>", "</w:body>");
        // The last section's properties end the body, so the search starts from behind: a section
        // that ends earlier has its own inside a paragraph, and those must stay. If there is none,
        // rfind gives npos and the body stays whole.
        return saved.substr(0, saved.rfind("<w:sectPr>"));
    }

    // Members are destroyed from the last to the first, so the saved package and the session go
    // before the folder that holds their files. Keep the folder in front.
    test_support::TemporaryFolder folder_;
    std::unique_ptr<TestPackage> source_;
    std::unique_ptr<TestFilterSession> session_;
    std::unique_ptr<qro_base::ZipFile> saved_;
};

// In the order of the standard.
TEST_F(DocxStoryExport, GivesFormatsBack) {
    // Properties that are switched off with "0" stand between ones that are on: off isn't the same
    // as not given, since a style may switch them on, and so they must be written. The font name
    // with "&" checks that attribute values are escaped again.
    const std::string run =
        R"(<w:rFonts w:hint="eastAsia" w:ascii="A &amp; B" w:eastAsiaTheme="minorEastAsia")"
        R"( w:hAnsi="A &amp; B" w:cstheme="majorBidi"/><w:b/><w:bCs w:val="0"/><w:i/><w:iCs/>)"
        R"(<w:caps w:val="0"/><w:smallCaps/><w:strike/><w:dstrike w:val="0"/><w:outline/>)"
        R"(<w:shadow/><w:emboss/><w:imprint/><w:noProof w:val="0"/><w:vanish/><w:webHidden/>)"
        R"(<w:color w:val="0102FF"/><w:spacing w:val="-5"/><w:w w:val="90"/><w:kern w:val="3"/>)"
        R"(<w:position w:val="-5"/><w:sz w:val="21"/><w:szCs w:val="30"/>)"
        R"(<w:highlight w:val="darkGray"/><w:u w:color="FF0000"/><w:effect w:val="lights"/>)"
        R"(<w:bdr w:val="apples" w:sz="20" w:space="1" w:color="auto" w:shadow="1"/>)"
        R"(<w:shd w:val="pct12" w:color="auto" w:fill="00FF00"/><w:fitText w:val="500" w:id="7"/>)"
        R"(<w:vertAlign w:val="superscript"/><w:rtl w:val="0"/><w:em w:val="dot"/>)"
        R"(<w:lang w:val="de-DE" w:eastAsia="x-none" w:bidi="he-IL"/>)"
        R"(<w:eastAsianLayout w:id="3" w:combine="1" w:combineBrackets="round"/><w:specVanish/>)";
    // Measures of both kinds are kept side by side, even where they seem to disagree: the indent
    // has a hanging of 90 twips and a first line of 100 hundredths of a character. Negative
    // positions, a tab at 0 and a border of size 0 must not be taken for values that are missing.
    const std::string paragraph =
        R"(<w:keepNext/><w:keepLines w:val="0"/><w:pageBreakBefore/>)"
        R"(<w:framePr w:dropCap="drop" w:lines="3" w:w="900" w:hAnchor="margin" w:vAnchor="text")"
        R"( w:x="-20" w:y="-40" w:anchorLock="1"/><w:widowControl w:val="0"/>)"
        R"(<w:suppressLineNumbers/><w:pBdr><w:top w:val="double" w:sz="6" w:space="2")"
        R"( w:color="FF0000"/><w:between w:val="single" w:sz="0" w:space="0" w:color="auto"/>)"
        R"(<w:bar w:val="single" w:sz="24" w:space="4" w:color="FF0000"/></w:pBdr><w:shd w:val="clear" w:color="auto" w:fill="EEEEEE"/><w:tabs>)"
        R"(<w:tab w:val="clear" w:pos="-100"/><w:tab w:val="center" w:leader="dot" w:pos="0"/>)"
        R"(</w:tabs><w:suppressAutoHyphens/><w:kinsoku/><w:wordWrap w:val="0"/><w:overflowPunct/>)"
        R"(<w:topLinePunct/><w:autoSpaceDE/><w:autoSpaceDN w:val="0"/><w:bidi/>)"
        R"(<w:adjustRightInd w:val="0"/><w:snapToGrid w:val="0"/><w:spacing w:before="10")"
        R"( w:beforeLines="20" w:beforeAutospacing="0" w:after="30" w:line="300")"
        R"( w:lineRule="exact"/><w:ind w:left="-70" w:right="80" w:hanging="90")"
        R"( w:firstLineChars="100"/><w:contextualSpacing/><w:mirrorIndents w:val="0"/>)"
        R"(<w:suppressOverlap/><w:jc w:val="distribute"/><w:textDirection w:val="tbRl"/>)"
        R"(<w:textAlignment w:val="top"/><w:outlineLvl w:val="2"/>)"
        R"(<w:cnfStyle w:val="000000001000" w:firstRow="0" w:lastRow="0" w:firstColumn="0")"
        R"( w:lastColumn="0" w:oddVBand="0" w:evenVBand="0" w:oddHBand="0" w:evenHBand="0")"
        R"( w:firstRowLastColumn="1" w:firstRowFirstColumn="0" w:lastRowLastColumn="0")"
        R"( w:lastRowFirstColumn="0"/>)";
    // The same run properties are used for the paragraph's mark and for its text, which checks
    // both places with one string.
    const std::string body = "<w:p><w:pPr>" + paragraph + "<w:rPr>" + run +
                             "</w:rPr></w:pPr><w:r><w:rPr>" + run +
                             "</w:rPr><w:t>x</w:t></w:r></w:p>";
    EXPECT_EQ(SaveBody(body), body);
    // The long list above has an underline with a colour but no kind; this is the usual case with
    // a kind alone.
    const std::string underlined =
        R"(<w:p><w:r><w:rPr><w:u w:val="single"/></w:rPr><w:t>x</w:t></w:r></w:p>)";
    EXPECT_EQ(SaveBody(underlined), underlined);
    // A negative first line is a hanging indent: -300 is read and 300 is written, as hanging.
    EXPECT_EQ(SaveBody(R"(<w:p><w:pPr><w:ind w:firstLine="-300"/></w:pPr></w:p>)"),
              R"(<w:p><w:pPr><w:ind w:hanging="300"/></w:pPr></w:p>)");
}

// Text of DOC files can look like its styles say, or the other way round.
TEST_F(DocxStoryExport, SaysWhetherTextLooksUnlikeItsStyles) {
    using qro_text::RunFormat;
    // What is written depends on what the styles say. Inverted bold without a style is bold, so
    // "<w:b/>" is written; with the bold style "c" or "p" it is the opposite, and the toggle is
    // written as "0". Inherited bold with "c" is bold like the style and is written as such.
    const struct {
        std::string paragraphStyle;
        std::string runStyle;
        int bold;
        const char* expected;
    } cases[] = {
        {"", "", RunFormat::TOGGLE_INVERTED, "<w:b/>"},
        {"", R"(<w:rStyle w:val="c"/>)", RunFormat::TOGGLE_INVERTED, R"(<w:b w:val="0"/>)"},
        {"", R"(<w:rStyle w:val="c"/>)", RunFormat::TOGGLE_INHERITED, "<w:b/>"},
        {R"(<w:pPr><w:pStyle w:val="p"/></w:pPr>)", "", RunFormat::TOGGLE_INVERTED,
         R"(<w:b w:val="0"/>)"},
    };
    // The struct of the cases has no name, so the parameter has to be auto.
    const auto makeParagraph = [](const auto& test, const std::string& bold) {
        return "<w:p>" + test.paragraphStyle + "<w:r><w:rPr>" + test.runStyle + bold +
               "</w:rPr><w:t>x</w:t></w:r></w:p>";
    };
    std::string body;
    std::string expected;
    for (const auto& test : cases) {
        // Each run is opened with plain bold, which gives it a format that can be changed below.
        // The two special states are set in the model, as no markup stands for them.
        body += makeParagraph(test, "<w:b/>");
        expected += makeParagraph(test, test.expected);
    }
    Open({{"w:document", "<w:body>" + body + "</w:body>"},
          {"w:styles", R"(<w:style w:type="paragraph" w:styleId="p"><w:name w:val="p"/>)"
                       R"(<w:rPr><w:b/></w:rPr></w:style><w:style w:type="character")"
                       R"( w:styleId="c"><w:name w:val="c"/><w:rPr><w:b/></w:rPr></w:style>)"}});
    auto& formats = session_->document.GetFormatManager().GetRunFormats();
    // The tracer goes through the document in order and isn't set back between cases, so the n-th
    // text node belongs to the n-th case. This needs exactly one text in each paragraph.
    qro_text::NodeTracer nodes(*session_->document.GetMainStory()->GetRootNode());
    for (const auto& test : cases) {
        while (nodes.MoveNext() && nodes.GetNode()->GetNodeType() != qro_text::NODE_TEXT) {
        }
        // The format is copied, changed and registered anew. Changing the shared entry would also
        // change other runs that use it.
        RunFormat format = *formats.Get(nodes.GetNode()->GetFormatIndex());
        format.SetBold(test.bold);
        nodes.GetNode()->SetFormatIndex(formats.Register(format));
    }
    Save();
    EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"), expected);
}

// Old DOC files count from the left of the page.
TEST_F(DocxStoryExport, TurnsSidesOfThePageIntoThoseOfTheText) {
    const std::string direction = R"(<w:style w:type="paragraph" w:styleId="a"><w:name w:val="a"/>)"
                                  R"(<w:pPr><w:bidi/></w:pPr></w:style>)";
    // The model gets 100 at the left of the page, 200 at the right, and an alignment to the right.
    // Text from left to right keeps these. In text from right to left the sides are swapped, so
    // 200 is written as left, 100 as right, and the alignment becomes "left". In the last case
    // only the style gives the direction, so the writer has to look there too.
    const struct {
        std::string properties;
        std::string saved;
    } cases[] = {
        {"<w:keepNext/>", R"(<w:ind w:left="100" w:right="200"/><w:jc w:val="right"/>)"},
        {"<w:bidi/>", R"(<w:ind w:left="200" w:right="100"/><w:jc w:val="left"/>)"},
        {R"(<w:pStyle w:val="a"/>)", R"(<w:ind w:left="200" w:right="100"/><w:jc w:val="left"/>)"},
    };
    for (const auto& [properties, saved] : cases) {
        Open({{"w:document", "<w:body><w:p><w:pPr>" + properties + "</w:pPr></w:p></w:body>"},
              {"w:styles", direction}});
        const auto& root = *session_->document.GetMainStory()->GetRootNode();
        const int index = root.GetChildNode(0, qro_text::NODE_PARAGRAPH)->GetFormatIndex();
        auto& formats = session_->document.GetFormatManager().GetParagraphFormats();
        qro_text::ParagraphFormat format = *formats.Get(index);
        format.SetPhysicalAlign(qro_common::JCValue::RIGHT);
        format.SetPhysicalLeft(100);
        format.SetPhysicalRight(200);
        // The entry is replaced in its place, so the paragraph's index stays right and the node
        // needs no change.
        formats.Replace(index, format);
        Save();
        // The properties that were opened serve as the mark where reading begins, so only what the
        // sides added is compared.
        EXPECT_EQ(GetSaved("document", properties, "</w:pPr>"), saved);
    }
}

TEST_F(DocxStoryExport, GivesTablesBack) {
    // The row has one cell of 1000 and leaves the second column free by gridAfter and wAfter,
    // which add up to the grid of 3000. Its cell holds another table, followed by an empty
    // paragraph, because a cell has to end with a paragraph. The row also has an exception to the
    // alignment of its table.
    const std::string body =
        R"(<w:tbl><w:tblPr><w:tblpPr w:leftFromText="141" w:tblpY="-30" w:vertAnchor="margin")"
        R"( w:horzAnchor="text" w:tblpXSpec="center"/><w:tblOverlap w:val="never"/>)"
        R"(<w:tblW w:w="5000" w:type="pct"/><w:jc w:val="right"/>)"
        R"(<w:tblCellSpacing w:w="20" w:type="dxa"/><w:tblInd w:w="50" w:type="dxa"/>)"
        R"(<w:tblBorders><w:insideV w:val="single" w:sz="4" w:space="0" w:color="auto"/>)"
        R"(</w:tblBorders><w:tblLayout w:type="fixed"/><w:tblCellMar>)"
        R"(<w:left w:w="10" w:type="dxa"/></w:tblCellMar><w:tblLook w:val="04A0" w:firstRow="1")"
        R"( w:lastRow="0" w:firstColumn="1" w:lastColumn="0" w:noHBand="0" w:noVBand="1"/>)"
        R"(</w:tblPr><w:tblGrid><w:gridCol w:w="1000"/><w:gridCol w:w="2000"/></w:tblGrid><w:tr>)"
        R"(<w:tblPrEx><w:jc w:val="center"/></w:tblPrEx><w:trPr><w:gridAfter w:val="1"/>)"
        R"(<w:wAfter w:w="2000" w:type="dxa"/><w:cantSplit w:val="0"/>)"
        R"(<w:trHeight w:val="400" w:hRule="exact"/><w:tblHeader/><w:hidden w:val="0"/></w:trPr>)"
        R"(<w:tc><w:tcPr><w:tcW w:w="1000" w:type="dxa"/><w:vMerge w:val="restart"/><w:tcBorders>)"
        R"(<w:tl2br w:val="nil"/></w:tcBorders><w:noWrap w:val="0"/><w:textDirection)"
        R"( w:val="btLr"/><w:tcFitText w:val="0"/><w:vAlign w:val="bottom"/><w:hideMark/>)"
        R"(</w:tcPr><w:tbl><w:tblPr/><w:tblGrid><w:gridCol w:w="500"/></w:tblGrid><w:tr><w:tc>)"
        R"(<w:tcPr><w:tcW w:w="500" w:type="dxa"/></w:tcPr><w:p/></w:tc></w:tr></w:tbl><w:p/>)"
        R"(</w:tc></w:tr></w:tbl><w:p/>)";
    EXPECT_EQ(SaveBody(body), body);

    // A style that isn't there is no other one, and distances to the text may not be negative.
    const std::string table =
        SaveBody(R"(<w:tbl><w:tblPr><w:tblStyle w:val="none"/><w:tblpPr w:topFromText="-9")"
                 R"( w:tblpX="-9"/></w:tblPr><w:tr><w:tc><w:p/></w:tc></w:tr></w:tbl>)");
    // The table had neither anchor; both are written out, with the values that hold when they are
    // missing. Only the part before the end of the properties is compared, as the grid has been
    // worked out.
    EXPECT_EQ(
        table.substr(0, table.find("</w:tblPr>")),
        R"(<w:tbl><w:tblPr><w:tblpPr w:tblpX="-9" w:vertAnchor="margin" w:horzAnchor="text"/>)");
}

// The caret gets a paragraph behind a table that ends a text.
TEST_F(DocxStoryExport, AddsNoParagraphsBehindTables) {
    const std::string table =
        "<w:tbl><w:tr><w:tc><w:p><w:r><w:t>a</w:t></w:r></w:p></w:tc></w:tr></w:tbl>";
    // A header serves as the text here, since a body ends with its section. The reference uses the
    // id that Open gives to the header.
    const std::string reference =
        "<w:body><w:p/><w:sectPr><w:headerReference w:type=\"default\" r:id=\"header1\"/>"
        "</w:sectPr></w:body>";
    // Nothing, an empty paragraph and one with text follow the table in turn. The empty one is the
    // hard case: it looks like the one that the caret gets, yet it came from the file and must be
    // written.
    for (const char* last : {"", "<w:p/>", "<w:p><w:r><w:t>b</w:t></w:r></w:p>"}) {
        Open({{"w:document", reference}, {"w:hdr", table + last}});
        Save();
        EXPECT_EQ(GetSaved("header1", "</w:tbl>", "</w:hdr>"), last);
    }
    // The same for the body, where the table is the last thing before the section.
    const std::string saved = SaveBody(table);
    EXPECT_EQ(saved.substr(saved.find("</w:tbl>")), "</w:tbl>");
}

TEST_F(DocxStoryExport, GivesSectionsBack) {
    // This is the expected form, with links numbered by the writer. Values such as a page number
    // that starts at 0 or a negative top margin must come back as they are, and columns with
    // widths of their own keep both the common space and that of the first column.
    const std::string first =
        R"(<w:sectPr><w:headerReference w:type="even" r:id="rId1"/>)"
        R"(<w:footerReference w:type="first" r:id="rId2"/>)"
        R"(<w:endnotePr><w:pos w:val="docEnd"/><w:numFmt w:val="decimal"/><w:numStart w:val="3"/></w:endnotePr>)"
        R"(<w:type w:val="oddPage"/><w:pgSz w:w="16838" w:h="11906" w:orient="landscape")"
        R"( w:code="9"/><w:pgMar w:top="-700" w:right="800" w:bottom="900" w:left="1000")"
        R"( w:header="10" w:footer="20" w:gutter="30"/><w:paperSrc w:first="4"/><w:pgBorders)"
        R"( w:display="firstPage" w:offsetFrom="page"><w:top w:val="single" w:sz="4" w:space="24")"
        R"( w:color="auto"/></w:pgBorders><w:lnNumType w:countBy="5" w:restart="continuous"/>)"
        R"(<w:pgNumType w:fmt="lowerRoman" w:start="0" w:chapStyle="1" w:chapSep="colon"/>)"
        R"(<w:cols w:num="2" w:sep="1" w:space="300" w:equalWidth="0"><w:col w:w="4000")"
        R"( w:space="200"/><w:col w:w="5000"/></w:cols><w:vAlign w:val="center"/><w:noEndnote/>)"
        R"(<w:titlePg/><w:textDirection w:val="tbRl"/><w:bidi/><w:rtlGutter/><w:docGrid)"
        R"( w:type="lines" w:linePitch="312" w:charSpace="-1638"/></w:sectPr>)";
    // Open names links after their parts, while the writer numbers them, so the source differs
    // from the expected text in these two ids and in nothing else.
    std::string source = first;
    source.replace(source.find("rId1"), 4, "header1");
    source.replace(source.find("rId2"), 4, "footer1");
    // Section properties inside a paragraph end a section there. The second paragraph belongs to
    // the last section, which isn't compared.
    Open({{"w:document", "<w:body><w:p><w:pPr>" + source + "</w:pPr></w:p><w:p/></w:body>"},
          {"w:hdr", "<w:p><w:r><w:t>even</w:t></w:r></w:p>"},
          {"w:ftr", "<w:p><w:r><w:t>first</w:t></w:r></w:p>"}});
    Save();
    EXPECT_EQ(GetSaved("document", "<w:pPr>", "</w:pPr>"), first);
    // The references must lead to the right texts too, not only have the right kinds.
    EXPECT_EQ(GetSaved("header1", "<w:t>", "</w:t>"), "even");
    EXPECT_EQ(GetSaved("footer1", "<w:t>", "</w:t>"), "first");
}

// Documents without a header are given an empty one, which the user may write into.
TEST_F(DocxStoryExport, KeepsTextOfHeadersThatTheDocumentLacked) {
    Open({{"w:document", "<w:body><w:p/></w:body>"}});
    qro_write::Document& document = session_->document;
    const qro_write::Story& header =
        test_support::DocumentBuilder(document).AddStory(qro_text::NODE_HEADER, u"typed");
    // The mark says that the program added this header by itself. Going by the mark alone, the
    // writer would drop it, so it has to look for text as well.
    static_cast<qro_write::HeaderNode*>(header.GetRootNode())->SetDummy(true);
    qro_write::SectionProperties section;
    section.SetDefaultHeader(header.GetId());
    // The section is given the header by hand, as the opened file has no reference to one.
    static_cast<qro_write::SectionNode*>(document.GetMainStory()->GetRootNode()->GetChildNode(0))
        ->SetSectionProperties(new qro_write::SectionProperties(section));
    Save();
    EXPECT_EQ(GetSaved("header1", "<w:t>", "</w:t>"), "typed");
}

TEST_F(DocxStoryExport, GivesRunsBack) {
    // Blanks at the edge of a text need xml:space, and the writer adds it only there: " <&> 😀" and
    // "IF " have it, other texts don't. The emoji takes two UTF-16 units that have to stay
    // together. Tabs, breaks and symbols each stand in a run of their own, as the writer puts
    // them.
    const std::string body =
        R"(<w:p><w:r><w:t xml:space="preserve"> &lt;&amp;&gt; 😀</w:t></w:r><w:r><w:tab/></w:r>)"
        R"(<w:r><w:ptab w:relativeTo="margin" w:alignment="right" w:leader="dot"/></w:r>)"
        R"(<w:r><w:br w:type="textWrapping" w:clear="all"/></w:r><w:r><w:br w:type="page"/></w:r>)"
        R"(<w:r><w:br w:type="column"/></w:r><w:r><w:softHyphen/></w:r>)"
        R"(<w:r><w:sym w:font="Wingdings" w:char="00FC"/></w:r></w:p>)"
        // The fields of a form. What a check box or a list shows isn't text.
        R"(<w:p><w:r><w:fldChar w:fldCharType="begin"><w:ffData><w:name w:val="A"/><w:checkBox>)"
        R"(<w:sizeAuto/><w:default w:val="0"/><w:checked/></w:checkBox><w:helpText w:type="text")"
        R"( w:val="&lt;"/></w:ffData></w:fldChar></w:r><w:r><w:instrText>FORMCHECKBOX)"
        R"(</w:instrText></w:r><w:r><w:fldChar w:fldCharType="separate"/></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="end"/></w:r></w:p>)"
        R"(<w:p><w:r><w:fldChar w:fldCharType="begin"><w:ffData><w:ddList><w:result w:val="1"/>)"
        R"(<w:listEntry w:val="a"/><w:listEntry w:val="b שלום"/></w:ddList></w:ffData></w:fldChar>)"
        R"(</w:r><w:r><w:instrText>FORMDROPDOWN</w:instrText></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="separate"/></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="end"/></w:r></w:p>)"
        // But somebody may have typed beside it.
        R"(<w:p><w:r><w:fldChar w:fldCharType="begin"><w:ffData><w:checkBox/></w:ffData>)"
        R"(</w:fldChar></w:r><w:r><w:instrText>FORMCHECKBOX</w:instrText></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="separate"/></w:r><w:r><w:t>☐</w:t></w:r><w:r><w:rPr>)"
        R"(<w:b/></w:rPr><w:t>yes</w:t></w:r><w:r><w:fldChar w:fldCharType="end"/></w:r></w:p>)"
        // A field in the instruction of another one, and one without a result.
        R"(<w:p><w:r><w:fldChar w:fldCharType="begin" w:fldLock="1"/></w:r>)"
        R"(<w:r><w:instrText xml:space="preserve">IF </w:instrText></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="begin"/></w:r><w:r><w:instrText>PAGE</w:instrText></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="separate"/></w:r><w:r><w:t>1</w:t></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="end"/></w:r><w:r><w:instrText>=1</w:instrText></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="separate"/></w:r><w:r><w:t>yes</w:t></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="end"/></w:r><w:r><w:fldChar w:fldCharType="begin"/>)"
        R"(</w:r><w:r><w:instrText>XE a</w:instrText></w:r>)"
        R"(<w:r><w:fldChar w:fldCharType="end"/></w:r><w:r><w:t>z</w:t></w:r></w:p>)";
    EXPECT_EQ(SaveBody(body), body);
}

// DOC files tell the kind beside the word, which DOCX files have no place for.
TEST_F(DocxStoryExport, NamesFieldsOfOtherLanguagesInEnglish) {
    using qro_write::FieldType;
    // The word is replaced only if it isn't an English one and the told kind has a word to put
    // there. "NBPAGES" becomes "NUMPAGES" with its blanks and switches kept, also when it is split
    // over two runs, while "PAGE" stays although another kind is told. "DATUM", a bare bookmark
    // name, which is a reference without its word, a quoted text and an add-in stay as they are.
    const struct {
        std::vector<std::string> runs;
        int toldType;
        std::string saved;
    } cases[] = {
        {{" NBPAGES  \\* roman "}, FieldType::NUMPAGES, " NUMPAGES  \\* roman "},
        {{" NBP", "AGES x"}, FieldType::NUMPAGES, " NUMPAGES x"},
        {{"SEITE"}, FieldType::PAGE, "PAGE"},
        {{" PAGE "}, FieldType::NUMPAGES, " PAGE "},
        {{" NONSENSE x"}, FieldType::NONE, " NONSENSE x"},
        {{" DATUM \\@ TT.MM"}, FieldType::DATE, " DATUM \\@ TT.MM"},
        {{" Bookmark "}, FieldType::REF, " Bookmark "},
        {{" ADDIN EN.CITE "}, 11, " ADDIN EN.CITE "},
        {{"&quot;Title&quot;"}, FieldType::TITLE, "&quot;Title&quot;"},
    };
    for (const auto& item : cases) {
        // The field has no result, so the instruction is the only text in the document.
        std::string body = R"(<w:p><w:r><w:fldChar w:fldCharType="begin"/></w:r>)";
        for (const std::string& run : item.runs)
            body += R"(<w:r><w:instrText xml:space="preserve">)" + run + "</w:instrText></w:r>";
        body += R"(<w:r><w:fldChar w:fldCharType="end"/></w:r></w:p>)";
        Open({{"w:document", "<w:body>" + body + "</w:body>"}});
        // The kind is set in the model, on the only field of the document.
        session_->document.GetMainStory()->GetFieldManager().GetAllFields()[0]->SetToldType(
            static_cast<uint8_t>(item.toldType));
        Save();
        const std::string document = GetSaved("document", "<w:body>", "</w:body>");
        std::string saved;
        // Gathers the instruction over all its runs, because a replaced word may have crossed from
        // one to the next. The search goes on behind each start tag, and entities stay as written,
        // so "&quot;" is compared as such.
        for (size_t at = 0; (at = document.find("<w:instrText", at)) != document.npos;) {
            at = document.find('>', at) + 1;
            saved += document.substr(at, document.find('<', at) - at);
        }
        EXPECT_EQ(saved, item.saved);
    }
}

// Some programs give the text of buttons a second time as their result, where people then type.
// Others show that in the instruction.
TEST_F(DocxStoryExport, WordsTypedIntoTheResultsOfButtonsAreText) {
    // These two build the markup: a run, and a field of four marks with an instruction and any
    // runs as its result.
    const auto run = [](const std::string& content) { return "<w:r>" + content + "</w:r>"; };
    const auto field = [&](const std::string& instruction, const std::string& result) {
        return run(R"(<w:fldChar w:fldCharType="begin"/>)") +
               run("<w:instrText>" + instruction + "</w:instrText>") +
               run(R"(<w:fldChar w:fldCharType="separate"/>)") + result +
               run(R"(<w:fldChar w:fldCharType="end"/>)");
    };
    const std::string before = run("<w:t>To</w:t>");
    const std::string after = run("<w:t>.</w:t>");
    // The typed name has a tab in the middle, so the result isn't just one text.
    const std::string name = run("<w:t>Ada</w:t>") + run("<w:tab/>") + run("<w:t>Holm</w:t>");
    const std::string prompt = run("<w:t>[Your name]</w:t>");
    // This closes the paragraph and begins another, so the field's result runs over two
    // paragraphs. It works only because the content is placed between the tags of one paragraph.
    const std::string lines = run("<w:t>Ada</w:t>") + "</w:p><w:p>" + run("<w:t>Holm</w:t>");
    const std::string button = "MACROBUTTON NoMacro [Your name]";
    const std::string link = field("HYPERLINK x", run("<w:t>there</w:t>"));
    // A field stays as long as its result is the prompt or empty, or if the button runs a macro,
    // as "Print" does. With NoMacro and other words in the result, the field goes and the words
    // stay as they were typed, tab and paragraphs included. The last case shows that the rule is
    // for buttons only: an AUTHOR field keeps its changed result.
    const std::pair<std::string, std::string> cases[] = {
        {field(button, prompt), field(button, prompt)},
        {field(button, ""), field(button, "")},
        {field("MACROBUTTON Print [Your name]", name),
         field("MACROBUTTON Print [Your name]", name)},
        {field(button, name), name},
        {field(button, lines), lines},
        // Others show no single character in the place of a prompt either.
        {field("MACROBUTTON NoMacro 2", ""), run("<w:t>2</w:t>")},
        {field("MACROBUTTON Print 2", ""), field("MACROBUTTON Print 2", "")},
        // They would show the link before the words.
        {run(R"(<w:fldChar w:fldCharType="begin"/>)") +
             run("<w:instrText>MACROBUTTON NoMacro see</w:instrText>") + link +
             run("<w:instrText>now</w:instrText>") + run(R"(<w:fldChar w:fldCharType="end"/>)"),
         run("<w:t>see</w:t>") + link + run("<w:t>now</w:t>")},
        {field("AUTHOR x", name), field("AUTHOR x", name)},
    };
    for (const auto& [content, saved] : cases) {
        // Words stand before and behind the field, so a loss or a changed order at its edges would
        // show.
        Open({{"w:document", "<w:body><w:p>" + before + content + after + "</w:p></w:body>"}});
        qro_write::Field& opened =
            *session_->document.GetMainStory()->GetFieldManager().GetAllFields()[0];
        // What the writer does depends on the type in the model, so the type is set here from the
        // instruction. In the case with a link inside, the first field is the button around it.
        opened.SetType(content.find("MACROBUTTON") == content.npos
                           ? qro_write::FieldType::AUTHOR
                           : qro_write::FieldType::MACROBUTTON);
        Save();
        EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"),
                  "<w:p>" + before + saved + after + "</w:p>");
    }
}

// Other programs would show the word from the field's instruction, and once more from its result.
TEST_F(DocxStoryExport, WritesReadingsAboveWordsAsRuby) {
    // The bold format is on the run that begins the field. The ruby has to take it over, as the
    // runs of the instruction have no format.
    const auto field = [](const std::string& instruction, const std::string& result) {
        return R"(<w:p><w:r><w:rPr><w:b/></w:rPr><w:fldChar w:fldCharType="begin"/></w:r><w:r>)"
               R"(<w:instrText>)" +
               instruction + "</w:instrText></w:r>" + result +
               R"(<w:r><w:fldChar w:fldCharType="end"/></w:r><w:r><w:t>z</w:t></w:r></w:p>)";
    };
    const auto ruby = [](const std::string& word) {
        return R"(<w:p><w:r><w:rPr><w:b/></w:rPr><w:ruby><w:rubyPr><w:rubyAlign w:val="left"/>)"
               R"(<w:hps w:val="12"/><w:hpsRaise w:val="18"/><w:hpsBaseText w:val="24"/>)"
               R"(<w:lid w:val="ja-JP"/></w:rubyPr><w:rt><w:r><w:rPr><w:sz w:val="12"/></w:rPr>)"
               R"(<w:t>r</w:t></w:r></w:rt><w:rubyBase>)" +
               word + "</w:rubyBase></w:ruby></w:r><w:r><w:t>z</w:t></w:r></w:p>";
    };
    // "r" is the reading, raised by 9, and "word" the text that it stands above.
    const std::string instruction = R"(EQ \* jc3 \* "Font:A" \* hps12 \o\al(\s\up 9(r),word))";
    const std::string word = "<w:r><w:t>word</w:t></w:r>";
    const std::string edited =
        "<w:r><w:t>new</w:t></w:r><w:r><w:rPr><w:i/></w:rPr><w:t>er</w:t></w:r>";
    // Without a result the base is the word from the instruction. With one, it is the result, with
    // its runs and their formats, since that is where people have typed.
    EXPECT_EQ(SaveBody(field(instruction, "")), ruby(word));
    EXPECT_EQ(SaveBody(field(instruction,
                             R"(<w:r><w:fldChar w:fldCharType="separate"/></w:r>)" + edited)),
              ruby(edited));
    // Opened and saved again, it is the same.
    EXPECT_EQ(SaveBody(ruby(word)), ruby(word));
    // Other equations stay what they are.
    for (const char* equation :
         {R"(EQ \f(1,2))", R"(EQ \o(\s\up 9(a),\s\do 3(b)))", R"(QUOTE \s\up 9(a),b))"})
        EXPECT_EQ(SaveBody(field(equation, "")), field(equation, ""));
}

// Where something starts or ends inside a run, at a paragraph's end, and around a table's row.
TEST_F(DocxStoryExport, GivesBookmarksAndCommentsBack) {
    // The ids are those that the writer gives: the comment has 1 and the bookmarks go on from 2,
    // so the text can be compared as a whole. "b" ends between two paragraphs, "point" starts and
    // ends in the same place, and "row" covers columns and ends behind the row, still inside the
    // table.
    const std::string text =
        R"(<w:p><w:commentRangeStart w:id="1"/><w:r><w:t>a</w:t></w:r>)"
        R"(<w:bookmarkStart w:id="2" w:name="&quot;b&quot;"/><w:r><w:t>b</w:t></w:r>)"
        R"(<w:commentRangeEnd w:id="1"/><w:r><w:t>c</w:t></w:r>)"
        R"(<w:r><w:commentReference w:id="1"/></w:r></w:p><w:bookmarkEnd w:id="2"/>)"
        R"(<w:p><w:bookmarkStart w:id="3" w:name="point"/><w:bookmarkEnd w:id="3"/></w:p>)"
        R"(<w:tbl><w:tblPr/><w:tblGrid><w:gridCol w:w="500"/></w:tblGrid><w:tr><w:tc><w:tcPr>)"
        R"(<w:tcW w:w="500" w:type="dxa"/></w:tcPr><w:p><w:bookmarkStart w:id="4" w:colFirst="0")"
        R"( w:colLast="1" w:name="row"/><w:r><w:t>d</w:t></w:r></w:p></w:tc></w:tr>)"
        R"(<w:bookmarkEnd w:id="4"/></w:tbl><w:p/>)";
    const std::string comment =
        R"(<w:comment w:id="1" w:author="A &amp; B" w:date="2020-01-02T03:04:05Z" w:initials="A">)"
        R"(<w:p><w:r><w:annotationRef/></w:r><w:r><w:t>why?</w:t></w:r></w:p></w:comment>)";
    Open({{"w:document", "<w:body>" + text + "</w:body>"}, {"w:comments", comment}});
    Save();
    EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"), text);
    // The mark is the end of the last namespace declaration in the root's start tag, so everything
    // inside of the root is compared.
    EXPECT_EQ(GetSaved("comments", "wne\">", "</w:comments>"), comment);
}

TEST_F(DocxStoryExport, GivesNotesBack) {
    const std::string text = R"(<w:p><w:r><w:footnoteReference w:customMarkFollows="1" w:id="1"/>)"
                             R"(</w:r><w:r><w:footnoteReference w:id="2"/></w:r></w:p>)";
    // A note begins with the mark of its number in a run of its own.
    const auto makeNote = [](int id, const std::string& note) {
        return "<w:footnote w:id=\"" + std::to_string(id) +
               "\"><w:p><w:r><w:footnoteRef/></w:r><w:r><w:t>" + note +
               "</w:t></w:r></w:p></w:footnote>";
    };
    // The notes lie in the file in the order 2, 1. They are written in the order in which the text
    // refers to them.
    Open({{"w:document", "<w:body>" + text + "</w:body>"},
          {"w:footnotes", makeNote(2, "second") + makeNote(1, "first")}});
    Save();
    EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"), text);
    // Reading begins behind the notes for the separator lines, which the writer puts in front of
    // those of the document.
    EXPECT_EQ(GetSaved("footnotes", "<w:continuationSeparator/></w:r></w:p></w:footnote>",
                       "</w:footnotes>"),
              makeNote(1, "first") + makeNote(2, "second"));
}

// Some programs number a note whose mark isn't in the run of its reference, and show a longer one
// there twice.
TEST_F(DocxStoryExport, WritesTheFirstCharacterOfOwnMarksBesideTheReference) {
    // The run isn't closed here. Each case either closes it first, so that the mark is in a run of
    // its own, or goes on inside of it.
    const std::string reference = R"(<w:r><w:footnoteReference w:customMarkFollows="1" w:id="1"/>)";
    const std::string bookmark = R"(<w:bookmarkStart w:id="2" w:name="b"/>)";
    const std::string rest = R"(<w:bookmarkEnd w:id="2"/><w:r><w:t>c</w:t></w:r>)";
    // One character goes into the run of the reference, and what follows gets its own run: "**a"
    // becomes "*" and "*a". The emoji is one character, though it has four bytes here and two
    // units in the model, and must not be cut. A symbol with its font counts as a character too. A
    // bookmark in between or another format prevents the joining, as it would be lost or would
    // spread to the reference.
    const struct {
        std::string opened;
        std::string saved;
    } cases[] = {
        {"</w:r><w:r><w:t>*</w:t></w:r>", "<w:t>*</w:t></w:r>"},
        {"<w:t>**a</w:t></w:r>", "<w:t>*</w:t></w:r><w:r><w:t>*a</w:t></w:r>"},
        {"<w:t>\xF0\x9F\x98\x80z</w:t></w:r>",
         "<w:t>\xF0\x9F\x98\x80</w:t></w:r><w:r><w:t>z</w:t></w:r>"},
        {R"(</w:r><w:r><w:sym w:font="Symbol" w:char="F02A"/></w:r><w:r><w:t>a</w:t></w:r>)",
         R"(<w:sym w:font="Symbol" w:char="F02A"/></w:r><w:r><w:t>a</w:t></w:r>)"},
        // What lies between them, or differs, keeps them apart.
        {"</w:r>" + bookmark + "<w:r><w:t>*</w:t></w:r>" + rest,
         "</w:r>" + bookmark + "<w:r><w:t>*</w:t></w:r>" + rest},
        {"</w:r><w:r><w:rPr><w:b/></w:rPr><w:t>*</w:t></w:r>",
         "</w:r><w:r><w:rPr><w:b/></w:rPr><w:t>*</w:t></w:r>"},
    };
    const std::string note = R"(<w:footnote w:id="1"><w:p/></w:footnote>)";
    for (const auto& test : cases) {
        const std::string saved = "<w:p>" + reference + test.saved + "</w:p>";
        // The saved form is opened as well, which shows that saving a second time changes nothing.
        for (const std::string& text : {"<w:p>" + reference + test.opened + "</w:p>", saved}) {
            Open({{"w:document", "<w:body>" + text + "</w:body>"}, {"w:footnotes", note}});
            Save();
            EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"), saved);
        }
    }
}

// Other programs would follow the circle without end. All styles look as they did.
TEST_F(DocxStoryExport, BreaksCirclesOfStyles) {
    const std::string right = R"(<w:pPr><w:jc w:val="right"/></w:pPr>)";
    // A style with an empty base gets no basedOn element, which is how the cut ones are expected.
    const auto makeStyle = [](const std::string& id, const std::string& base,
                              const std::string& format = "") {
        return R"(<w:style w:type="paragraph" w:customStyle="1" w:styleId=")" + id +
               R"("><w:name w:val=")" + id + R"("/>)" +
               (base.empty() ? "" : R"(<w:basedOn w:val=")" + base + R"("/>)") + format +
               "</w:style>";
    };
    // "a" is based on "c", "c" on "b" and "b" on "a" again, while "e" is based on itself. Only "b"
    // says that it is aligned to the right, and "a" had this by way of "c". When "a" loses its
    // base, it has to get the alignment itself. "d" stands outside the circle and keeps its base.
    Open({{"w:document", "<w:body><w:p/></w:body>"},
          {"w:styles", makeStyle("a", "c") + makeStyle("b", "a", right) + makeStyle("c", "b") +
                           makeStyle("d", "c") + makeStyle("e", "e")}});
    Save();
    EXPECT_NE(
        GetSaved("styles").find(makeStyle("a", "", right) + makeStyle("b", "a", right) +
                                makeStyle("c", "b") + makeStyle("d", "c") + makeStyle("e", "")),
        std::string::npos)
        << GetSaved("styles");
}

// What a file doesn't hold has no run either, as a reader drops it, and the next copy would differ.
TEST_F(DocxStoryExport, WritesNoEmptyRuns) {
    // Nothing is read from this path; the session only gives a document to build in.
    session_ = std::make_unique<TestFilterSession>(folder_.GetPath("none"), folder_.GetPath());
    test_support::DocumentBuilder builder(session_->document);
    qro_text::RunFormat bold;
    bold.SetBold(true);
    builder.BeginParagraph();
    // XML 1.0 can't hold the characters 1 and 2. The bold text consists of nothing else, so its
    // run has to go with them. In the second text only the character between the letters is
    // dropped.
    builder.AddText(u"\1\2", builder.Add(bold));
    builder.AddText(u"a\2b");
    builder.EndParagraph();
    Save();
    const std::string text = GetSaved("document", "<w:body>", "<w:sectPr>");
    EXPECT_NE(text.find("<w:t>ab</w:t>"), std::string::npos) << text;
    // No other text is bold, so any trace of bold would be from the run that should be gone.
    EXPECT_EQ(text.find("<w:b/>"), std::string::npos) << text;
}

// DOC files hide them in the text, where some programs would show them.
TEST_F(DocxStoryExport, LeavesOutHiddenPicturesOfLists) {
    // This begins inside of a run that the body below opens, and closes it at the end.
    const std::string picture =
        R"(<w:pict><v:rect style="width:10pt;height:10pt"/></w:pict></w:r>)";
    const std::string body =
        SaveBody(R"(<w:p><w:bookmarkStart w:id="0" w:name="_PictureBullets"/><w:r><w:rPr>)"
                 R"(<w:vanish/></w:rPr>)" +
                 picture + R"(<w:bookmarkEnd w:id="0"/><w:r><w:t>text</w:t></w:r></w:p>)");
    // The bookmark goes together with the hidden run inside of it; the text behind stays.
    EXPECT_EQ(body, "<w:p><w:r><w:t>text</w:t></w:r></w:p>");
}

// Styles and lists refer to each other, and nothing in the text needs them.
TEST_F(DocxStoryExport, GivesStylesAndListsBack) {
    // The links go round in several ways: "b" and "c" name each other, "b" is on level 1 of list
    // 1, whose definition names "b" again, and the numbering style "e" uses list 2, whose
    // definition says nothing but "e". So neither part can be read completely without the other.
    const std::string styles =
        R"(<w:docDefaults><w:rPrDefault><w:rPr><w:sz w:val="20"/></w:rPr></w:rPrDefault>)"
        R"(<w:pPrDefault><w:pPr><w:spacing w:after="160"/></w:pPr></w:pPrDefault></w:docDefaults>)"
        R"(<w:latentStyles w:defQFormat="0" w:count="2"><w:lsdException w:name="List"/>)"
        R"(</w:latentStyles>)"
        R"(<w:style w:type="paragraph" w:default="1" w:styleId="a"><w:name w:val="Normal"/>)"
        R"(<w:uiPriority w:val="99"/><w:unhideWhenUsed/><w:qFormat/><w:locked/></w:style><w:style w:type="paragraph" w:customStyle="1" w:styleId="b">)"
        R"(<w:name w:val="Mine"/><w:aliases w:val="x,y"/><w:basedOn w:val="a"/><w:next)"
        R"( w:val="a"/><w:link w:val="c"/><w:hidden/><w:pPr><w:numPr><w:ilvl w:val="1"/><w:numId)"
        R"( w:val="1"/></w:numPr></w:pPr><w:rPr><w:b/></w:rPr></w:style>)"
        R"(<w:style w:type="character" w:customStyle="1" w:styleId="c"><w:name w:val="Mine too"/>)"
        R"(<w:link w:val="b"/></w:style><w:style w:type="table" w:customStyle="1" w:styleId="d">)"
        R"(<w:name w:val="Grid"/><w:tblPr><w:tblStyleRowBandSize w:val="2"/></w:tblPr><w:tcPr>)"
        R"(<w:vAlign w:val="center"/></w:tcPr><w:tblStylePr w:type="firstRow"><w:rPr><w:i/>)"
        R"(</w:rPr><w:trPr><w:tblHeader/></w:trPr></w:tblStylePr></w:style>)"
        R"(<w:style w:type="numbering" w:customStyle="1" w:styleId="e"><w:name w:val="List"/>)"
        R"(<w:pPr><w:numPr><w:ilvl w:val="0"/><w:numId w:val="2"/></w:numPr></w:pPr></w:style>)";
    // Definitions 0 and 1 have levels or a style, 2 is used by list 4 that no text needs, and 3
    // has no list at all; they must all be kept. List 3 shares the first definition and starts
    // again at 5. The ids are the ones the writer gives, counted from 0 for definitions and from 1
    // for lists.
    const std::string lists =
        R"(<w:abstractNum w:abstractNumId="0"><w:nsid w:val="0000ABCD"/><w:multiLevelType)"
        R"( w:val="hybridMultilevel"/><w:tmpl w:val="00000012"/><w:lvl w:ilvl="1")"
        R"( w:tplc="04090019" w:tentative="1"><w:start w:val="1"/><w:numFmt w:val="iroha"/>)"
        R"(<w:lvlRestart w:val="0"/><w:pStyle w:val="b"/><w:isLgl/><w:suff w:val="space"/>)"
        R"(<w:lvlText w:val="%1.&amp;%2"/><w:lvlJc w:val="right"/><w:pPr><w:ind w:left="720"/>)"
        R"(</w:pPr><w:rPr><w:b/></w:rPr></w:lvl></w:abstractNum>)"
        R"(<w:abstractNum w:abstractNumId="1"><w:multiLevelType w:val="multilevel"/>)"
        R"(<w:numStyleLink w:val="e"/></w:abstractNum>)"
        // No text uses these.
        R"(<w:abstractNum w:abstractNumId="2"><w:multiLevelType w:val="singleLevel"/>)"
        R"(<w:name w:val="Spare"/></w:abstractNum><w:abstractNum w:abstractNumId="3">)"
        R"(<w:multiLevelType w:val="singleLevel"/><w:name w:val="Listless"/></w:abstractNum>)"
        R"(<w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>)"
        R"(<w:num w:numId="2"><w:abstractNumId w:val="1"/></w:num>)"
        // It continues the first one.
        R"(<w:num w:numId="3"><w:abstractNumId w:val="0"/><w:lvlOverride w:ilvl="1">)"
        R"(<w:startOverride w:val="5"/></w:lvlOverride></w:num>)"
        R"(<w:num w:numId="4"><w:abstractNumId w:val="2"/></w:num>)";
    // The second paragraph names a list without a level, and it must come back without one, since
    // that isn't the same as level 0. The list 0 of the third takes the paragraph out of any list.
    const std::string text =
        R"(<w:p><w:pPr><w:numPr><w:ilvl w:val="1"/><w:numId w:val="3"/></w:numPr></w:pPr></w:p>)"
        R"(<w:p><w:pPr><w:numPr><w:numId w:val="1"/></w:numPr></w:pPr></w:p>)"
        R"(<w:p><w:pPr><w:numPr><w:ilvl w:val="0"/><w:numId w:val="0"/></w:numPr></w:pPr></w:p>)";
    Open({{"w:document", "<w:body>" + text + "</w:body>"},
          {"w:styles", styles},
          {"w:numbering", lists}});
    Save();
    // The mark ends the root's start tag, so the comparison covers everything in the part, with
    // its order.
    EXPECT_EQ(GetSaved("styles", "/main\">", "</w:styles>"), styles);
    EXPECT_EQ(GetSaved("numbering", "/main\">", "</w:numbering>"), lists);
    EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"), text);
}

// What only other programs show.
TEST_F(DocxStoryExport, KeepsFormsOfDigitsAndNumbers) {
    // These belong to a newer namespace and stand behind the older properties.
    const std::string digits =
        R"(<w:rPr><w:b/><w14:ligatures w14:val="historicalDiscretional"/><w14:numForm)"
        R"( w14:val="oldStyle"/><w14:numSpacing w14:val="tabular"/></w:rPr>)";
    const std::string styles = R"(<w:style w:type="character" w:customStyle="1" w:styleId="c">)"
                               R"(<w:name w:val="Old"/>)" +
                               digits + "</w:style>";
    // Numbers in a format of their own are wrapped in a choice: programs that know "w14" take the
    // custom format, others the decimal one. The two levels get different patterns, so a reader
    // that mixes them up, or keeps only the fallback, is noticed.
    const auto makeLevel = [](const std::string& level, const std::string& numbers) {
        return R"(<w:lvl w:ilvl=")" + level +
               R"("><w:start w:val="1"/><mc:AlternateContent><mc:Choice Requires="w14"><w:numFmt)"
               R"( w:val="custom" w:format=")" +
               numbers +
               R"("/></mc:Choice><mc:Fallback><w:numFmt w:val="decimal"/></mc:Fallback>)"
               R"(</mc:AlternateContent><w:lvlText w:val="Case %1"/><w:lvlJc w:val="left"/></w:lvl>)";
    };
    // The levels differ in nothing else.
    const std::string lists =
        R"(<w:abstractNum w:abstractNumId="0"><w:multiLevelType w:val="multilevel"/>)" +
        makeLevel("0", "001, 002, 003, ...") + makeLevel("1", "\u03B1, \u03B2, \u03B3, ...") +
        R"(</w:abstractNum><w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>)";
    const std::string text = "<w:p><w:r>" + digits + "<w:t>1984</w:t></w:r></w:p>";
    Open({{"w:document", "<w:body>" + text + "</w:body>"},
          {"w:styles", styles},
          {"w:numbering", lists}});
    Save();
    // The style is only looked for, so others may stand beside it.
    EXPECT_NE(GetSaved("styles", "/main\">", "</w:styles>").find(styles), std::string::npos);
    EXPECT_EQ(GetSaved("numbering", "/main\">", "</w:numbering>"), lists);
    EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"), text);
}

// Of the styles that every document has, files get those that something refers to.
TEST_F(DocxStoryExport, LeavesOutWhatNobodyNeeds) {
    // The last argument installs the program's own styles, which are the ones that should mostly
    // be left out.
    Open({{"w:document", R"(<w:body><w:p><w:pPr><w:pStyle w:val="x"/></w:pPr></w:p></w:body>)"},
          {"w:styles", R"(<w:style w:type="paragraph" w:customStyle="1" w:styleId="x">)"
                       R"(<w:name w:val="X"/><w:next w:val="Heading1"/></w:style>)"}},
         true);
    qro_write::StyleManager& styles = session_->document.GetStyleManager();
    const int own = styles.FindStyleByName(u"X", false);
    qro_write::Style style = *styles.GetStyle(own);
    // The file names a style that it doesn't hold, so the reference to the installed heading is
    // made in the model.
    style.SetNextStyleIndex(styles.FindStyleByName(u"heading 1", true));
    styles.SetStyle(own, style);
    Save();
    const std::string saved = GetSaved("styles");
    std::vector<std::string> names;
    for (size_t at = 0; (at = saved.find("<w:name w:val=\"", at)) != saved.npos;) {
        // That is the length of the text searched for, so the position is at the first letter of
        // the name.
        at += 15;
        names.push_back(saved.substr(at, saved.find('"', at) - at));
    }
    // "heading 1" is there only because "X" has it as its next style, and "heading 1 Char" comes
    // with "heading 1". The rest are the defaults for paragraphs, characters and tables. Any other
    // installed style in the list would be one that nothing refers to.
    EXPECT_EQ(names, (std::vector<std::string>{"Normal", "Default Paragraph Font", "heading 1",
                                               "heading 1 Char", "Normal Table", "X"}));
}

// Each program shows such a document in fonts of its own. Headings made here look the same
// everywhere.
TEST_F(DocxStoryExport, GivesNoFontsToDocumentsWithoutAny) {
    Open({{"w:document", "<w:body><w:p><w:r><w:t>a</w:t></w:r></w:p></w:body>"}}, true);
    qro_write::Document& document = session_->document;
    // The document now has a theme in the model, so fonts taken from it would be possible. The
    // checks below make sure that this doesn't reach the file.
    qro_write_ctrl::EnsureTheme(document);
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(document.GetStyleManager().FindStyleByName(u"heading 1", true));
    auto& section = static_cast<qro_write::SectionNode&>(
        *document.GetMainStory()->GetRootNode()->GetChildNode(0));
    // The paragraph takes the heading style, which makes the style one that is needed and so gets
    // written.
    static_cast<qro_text::ParagraphNode&>(*section.GetChildNode(0))
        .SetFormatIndex(document.GetFormatManager().GetParagraphFormats().Register(format));
    Save();
    const std::string styles = GetSaved("styles");
    // Without default fonts in the source, none may be added. The heading is different: its font
    // is written by name instead of by a reference to the theme, as no theme is saved to look it
    // up in.
    EXPECT_EQ(styles.find("docDefaults"), styles.npos) << styles;
    EXPECT_EQ(styles.find("Theme"), styles.npos) << styles;
    EXPECT_NE(styles.find("w:ascii=\"Cambria\""), styles.npos) << styles;
}

// Newer files may have them as drawings.
TEST_F(DocxStoryExport, GivesPictureBulletsBack) {
    // This is the only form that is written. The size is 9 by 8 points.
    const std::string bullet =
        R"(<w:numPicBullet w:numPicBulletId="3"><w:pict><v:shape id="_x0000_i3" o:spt="75")"
        R"( style="width:9.0pt;height:8.0pt" o:bullet="t"><v:imagedata r:id="rId1"/></v:shape>)"
        R"(</w:pict></w:numPicBullet>)";
    // The same bullet as a drawing: 114300 / 12700 = 9 points and 101600 / 12700 = 8 points.
    const std::string drawing =
        R"(<w:numPicBullet w:numPicBulletId="3"><w:drawing><wp:inline>)"
        R"(<wp:extent cx="114300" cy="101600"/><a:graphic><a:graphicData><pic:pic><pic:blipFill>)"
        R"(<a:blip r:embed="rId1"/></pic:blipFill><pic:spPr/></pic:pic></a:graphicData>)"
        R"(</a:graphic></wp:inline></w:drawing></w:numPicBullet>)";
    const std::string list =
        R"(<w:abstractNum w:abstractNumId="0"><w:multiLevelType w:val="singleLevel"/><w:lvl)"
        R"( w:ilvl="0"><w:start w:val="1"/><w:numFmt w:val="bullet"/><w:lvlText w:val="*"/>)"
        R"(<w:lvlPicBulletId w:val="3"/><w:lvlJc w:val="left"/></w:lvl></w:abstractNum>)"
        R"(<w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>)";
    // Both forms have to end as the first one.
    for (const std::string& given : {bullet, drawing}) {
        // The picture is linked from the numbering part, so that part needs links of its own. The
        // types are cut down to their last word, which is enough for the reader.
        OpenPackage(
            {{"word/document.xml", StoryPart::Wrap("w:document", "<w:body><w:p/></w:body>")},
             {"word/numbering.xml", StoryPart::Wrap("w:numbering", given + list)},
             {"word/_rels/numbering.xml.rels",
              R"(<Relationships><Relationship Id="rId1" Type="/image" Target="media/b.tiff"/>)"
              "</Relationships>"},
             {"word/media/b.tiff", "II*"}},
            R"(<Relationship Id="n" Type="/numbering" Target="numbering.xml"/>)");
        Save();
        EXPECT_EQ(GetSaved("numbering", "/main\">", "</w:numbering>"), bullet + list);
        // The writer names pictures by number but keeps their extension.
        EXPECT_TRUE(saved_->GetEntry("word/media/image1.tiff"));
        EXPECT_TRUE(saved_->GetEntry("word/_rels/numbering.xml.rels"));
    }
}

// Some programs refuse a file that refers to what isn't there.
TEST_F(DocxStoryExport, RefersToNoMissingPictures) {
    // No link has the id "none", neither for this bullet nor for the fill of the shape below.
    const std::string bullet =
        R"(<w:numPicBullet w:numPicBulletId="0"><w:drawing><wp:inline><a:graphic><a:graphicData>)"
        R"(<pic:pic><pic:blipFill><a:blip r:embed="none"/></pic:blipFill></pic:pic></a:graphicData>)"
        "</a:graphic></wp:inline></w:drawing></w:numPicBullet>"
        R"(<w:abstractNum w:abstractNumId="0"><w:lvl w:ilvl="0"><w:lvlPicBulletId w:val="0"/></w:lvl>)"
        R"(</w:abstractNum><w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>)";
    const std::string shape =
        R"(<w:body><w:p><w:r><w:drawing><wp:inline><a:graphic><a:graphicData><wps:wsp><wps:spPr>)"
        R"(<a:prstGeom prst="rect"/><a:blipFill><a:blip r:embed="none"/><a:stretch/></a:blipFill>)"
        "</wps:spPr></wps:wsp></a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>"
        "</w:body>";
    OpenPackage({{"word/document.xml", StoryPart::Wrap("w:document", shape)},
                 {"word/numbering.xml", StoryPart::Wrap("w:numbering", bullet)}},
                R"(<Relationship Id="n" Type="/numbering" Target="numbering.xml"/>)");
    Save();
    // The shape has to stay; only the reference to its picture goes.
    EXPECT_NE(GetSaved("document").find("<wps:wsp>"), std::string::npos);
    // The quote makes sure that only attribute values are found, as the ids of the writer begin
    // with "rId".
    EXPECT_EQ(GetSaved("document").find("\"rId"), std::string::npos) << GetSaved("document");
    EXPECT_EQ(GetSaved("numbering").find("\"rId"), std::string::npos) << GetSaved("numbering");
}

// The one that new documents get is written anew, one from a file as it came.
TEST_F(DocxStoryExport, WritesThemes) {
    // The four steps use one document. First it has no theme, then one from the program that isn't
    // written, because the document came from a file.
    Open({{"w:document", "<w:body><w:p/></w:body>"}});
    Save();
    EXPECT_EQ(GetSaved("theme/theme1"), "");

    // Other programs would show the text in its fonts.
    qro_write_ctrl::EnsureTheme(session_->document);
    Save();
    EXPECT_EQ(GetSaved("theme/theme1"), "");

    // Now the document counts as made here, and the theme is written from the program's own
    // tables.
    session_->document.GetSummaryProperties().SetGivenByFile(false);
    Save();
    // These spots are samples from the parts of the theme: colours, fonts and line styles. Each
    // begins right behind a mark, so the order is checked as well.
    EXPECT_EQ(GetSaved("theme/theme1", "<a:clrScheme name=\"Office\">", "<a:lt2>"),
              R"(<a:dk1><a:sysClr val="windowText" lastClr="000000"/></a:dk1>)"
              R"(<a:lt1><a:sysClr val="window" lastClr="FFFFFF"/></a:lt1>)"
              R"(<a:dk2><a:srgbClr val="1F497D"/></a:dk2>)");
    EXPECT_EQ(GetSaved("theme/theme1", "<a:minorFont>", "<a:font script=\"Hang\""),
              R"(<a:latin typeface="Calibri"/><a:ea typeface=""/><a:cs typeface=""/>)"
              R"(<a:font script="Jpan" typeface="ＭＳ 明朝"/>)");
    EXPECT_EQ(
        GetSaved("theme/theme1", "<a:lnStyleLst>", "<a:ln w=\"25400\""),
        R"(<a:ln w="9525" cap="flat" cmpd="sng"><a:solidFill><a:schemeClr val="phClr"><a:shade val="95000"/>)"
        R"(<a:satMod val="105000"/></a:schemeClr></a:solidFill><a:prstDash val="solid"/></a:ln>)");

    // This isn't a usable theme, so the same text can come out only if it is passed on without
    // being read.
    session_->document.GetThemeManager().SetThemePart("<a:theme>as it was</a:theme>");
    Save();
    EXPECT_EQ(GetSaved("theme/theme1"), "<a:theme>as it was</a:theme>");
}

TEST_F(DocxStoryExport, GivesEquationsBack) {
    // A run in an equation can have properties of both kinds, those of mathematics first and then
    // those of text, and may hold a tab in place of letters.
    const std::string body =
        R"(<w:p><w:r><w:t>so</w:t></w:r><m:oMath><m:f><m:fPr/><m:num><m:r><m:rPr><m:sty m:val="p"/>)"
        R"(</m:rPr><w:rPr><w:b/></w:rPr><m:t>a</m:t></m:r></m:num><m:den><m:r>)"
        R"(<w:tab/></m:r></m:den></m:f></m:oMath><w:r><w:t>!</w:t></w:r></w:p>)";
    EXPECT_EQ(SaveBody(body), body);
    // Arguments that a structure must have.
    EXPECT_EQ(SaveBody("<w:p><m:oMath><m:f><m:num/></m:f><m:rad><m:e/></m:rad></m:oMath></w:p>"),
              "<w:p><m:oMath><m:f><m:fPr/><m:num/><m:den/></m:f><m:rad><m:radPr/><m:deg/><m:e/>"
              "</m:rad></m:oMath></w:p>");
}

// With the formats that shapes can have, in the order of the standard.
TEST_F(DocxStoryExport, GivesShapesBack) {
    // Wraps a shape into a drawing of 635000 units each way, which is 50 points at 12700 to a
    // point.
    const auto wrap = [](const std::string& graphic) {
        return R"(<w:p><w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="635000"/>)"
               R"(<a:graphic><a:graphicData>)" +
               graphic + "</a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>";
    };
    // The size has to agree with the extent of the drawing. The angle counts in 60000ths of a
    // degree, so -1800000 is -30 degrees and has to stay negative.
    const std::string place = R"(<a:xfrm rot="-1800000" flipV="1"><a:off x="0" y="0"/>)"
                              R"(<a:ext cx="635000" cy="635000"/></a:xfrm>)";
    // The insets are 0, 0.5, 1 and 0 points. Zeros are written too, because a missing inset
    // doesn't mean 0.
    const std::string text = R"(<wps:bodyPr rot="5400000" vert="vert270" wrap="none" lIns="0")"
                             R"( tIns="6350" rIns="12700" bIns="0" anchor="ctr" upright="1">)"
                             R"(<a:spAutoFit/></wps:bodyPr>)";
    // Each text is in the form that the writer gives. The first has an outline with formulas, and
    // "r", "b", "wd2" and "cd4" have to come back as names, not as numbers worked out from the
    // size. The second keeps references to the theme for what it doesn't say itself. The third is
    // a plain text box, and the last a picture.
    const std::string shapes[] = {
        // A shape of its own: "r" and "b" are one measure in two directions.
        R"(<wps:wsp><wps:cNvSpPr><a:spLocks noChangeAspect="1"/></wps:cNvSpPr><wps:spPr>)" + place +
            R"(<a:custGeom><a:avLst><a:gd name="adj" fmla="val 50"/></a:avLst><a:gdLst>)"
            R"(<a:gd name="fm0" fmla="*/ r adj 100"/><a:gd name="fm1" fmla="+- b 0 7"/></a:gdLst>)"
            R"(<a:rect l="l" t="t" r="fm0" b="fm1"/><a:pathLst><a:path)"
            R"( fill="none"><a:moveTo><a:pt x="0" y="t"/></a:moveTo><a:lnTo>)"
            R"(<a:pt x="fm0" y="fm1"/></a:lnTo><a:arcTo wR="wd2" hR="hd2" stAng="cd4")"
            R"( swAng="-5400000"/><a:quadBezTo><a:pt x="1" y="2"/><a:pt x="3" y="4"/>)"
            R"(</a:quadBezTo><a:close/></a:path></a:pathLst></a:custGeom>)"
            R"(<a:gradFill rotWithShape="0"><a:gsLst><a:gs pos="0"><a:srgbClr val="FF0000">)"
            R"(<a:alpha val="50000"/></a:srgbClr></a:gs><a:gs pos="100000">)"
            R"(<a:schemeClr val="accent2"/></a:gs></a:gsLst><a:path path="circle">)"
            R"(<a:fillToRect l="50000" b="20000"/></a:path></a:gradFill>)"
            R"(<a:ln w="12700" cap="rnd" cmpd="dbl"><a:noFill/><a:prstDash val="lgDash"/>)"
            R"(<a:miter lim="800000"/><a:tailEnd type="oval" w="lg" len="sm"/></a:ln><a:effectLst>)"
            R"(<a:glow rad="63500"><a:srgbClr val="00FF00"/></a:glow><a:softEdge rad="12700"/>)"
            R"(</a:effectLst><a:scene3d><a:camera prst="orthographicFront" fov="100">)"
            R"(<a:rot lat="1" lon="2" rev="3"/></a:camera><a:lightRig rig="threePt" dir="t"/>)"
            R"(</a:scene3d><a:sp3d z="5" prstMaterial="metal"><a:bevelT w="6" h="7")"
            R"( prst="angle"/></a:sp3d></wps:spPr>)" +
            text + "</wps:wsp>",
        // A preset that takes the rest from the theme.
        R"(<wps:wsp><wps:cNvSpPr/><wps:spPr>)" + place +
            R"(<a:prstGeom prst="star5"><a:avLst><a:gd name="adj" fmla="val 1"/>)"
            R"(<a:gd name="hf" fmla="val 2"/><a:gd name="vf" fmla="val 3"/></a:avLst></a:prstGeom>)"
            R"(<a:pattFill prst="wave"><a:fgClr><a:srgbClr val="010203"/></a:fgClr><a:bgClr>)"
            R"(<a:srgbClr val="FFFFFF"/></a:bgClr></a:pattFill><a:ln w="9525"/></wps:spPr>)"
            R"(<wps:style><a:lnRef idx="2"><a:schemeClr val="accent1"/></a:lnRef><a:fillRef)"
            R"( idx="1"><a:schemeClr val="accent1"/></a:fillRef><a:effectRef idx="0">)"
            R"(<a:schemeClr val="accent1"/></a:effectRef><a:fontRef idx="minor">)"
            R"(<a:schemeClr val="lt1"/></a:fontRef></wps:style>)" +
            text + "</wps:wsp>",
        R"(<wps:wsp><wps:cNvSpPr txBox="1"/><wps:spPr>)" + place +
            R"(<a:prstGeom prst="rect"><a:avLst/></a:prstGeom></wps:spPr>)" + text + "</wps:wsp>",
        // A picture that is missing.
        R"(<pic:blipFill><a:blip><a:lum bright="20000" contrast="-30000"/></a:blip>)"
        R"(<a:srcRect l="10000"/><a:stretch><a:fillRect/></a:stretch></pic:blipFill><pic:spPr>)" +
            place + R"(<a:prstGeom prst="ellipse"><a:avLst/></a:prstGeom></pic:spPr></pic:pic>)",
    };
    // The writer puts more around a shape than the source has, so the shape is searched for in the
    // result. The text of the picture leaves out its opening tag, which is added for reading only,
    // as the writer places the picture's names behind that tag.
    for (const std::string& shape : shapes) {
        const bool isPicture = shape.starts_with("<pic:");
        const std::string saved = SaveBody(wrap(isPicture ? "<pic:pic>" + shape : shape));
        EXPECT_NE(saved.find(shape), std::string::npos) << saved;
    }
}

// Programs that don't know such shapes get an older one.
TEST_F(DocxStoryExport, WritesAShapeForAMissingChart) {
    // The link "none" doesn't exist, so there is no chart to show. A shape of the same extent
    // takes its place, written in the newer markup with a rectangle in the older one as the
    // fallback.
    const std::string saved = SaveBody(
        R"(<w:p><w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="635000"/><a:graphic>)"
        R"(<a:graphicData><c:chart xmlns:c="http://schemas.openxmlformats.org/drawingml/2006/chart")"
        R"( r:id="none"/></a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>)");
    EXPECT_NE(saved.find("<mc:Choice Requires=\"wps\">"), saved.npos) << saved;
    EXPECT_NE(saved.find("<mc:Fallback><w:pict><v:rect "), saved.npos) << saved;
}

// A diagram becomes a group with a frame, whose texts have the whole shapes.
TEST_F(DocxStoryExport, WritesDiagramsTheSameEachTime) {
    // The file holds an ordinary group with one triangle that has a text box. What makes it a
    // diagram is set in the model afterwards.
    Open({{"w:document",
           R"(<w:body><w:p><w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="635000"/>)"
           R"(<a:graphic><a:graphicData><wpg:wgp><wpg:grpSpPr><a:xfrm><a:ext cx="635000")"
           R"( cy="635000"/><a:chExt cx="635000" cy="635000"/></a:xfrm></wpg:grpSpPr><wps:wsp>)"
           R"(<wps:spPr><a:xfrm><a:off x="6350" y="6350"/><a:ext cx="317500" cy="317500"/>)"
           R"(</a:xfrm><a:prstGeom prst="triangle"/></wps:spPr><wps:txbx><w:txbxContent><w:p/>)"
           R"(</w:txbxContent></wps:txbx><wps:bodyPr/></wps:wsp></wpg:wgp></a:graphicData>)"
           R"(</a:graphic></wp:inline></w:drawing></w:r></w:p></w:body>)"}});
    auto& drawings = session_->document.GetDrawingGroupContainer();
    const int id = session_->document.GetMainStory()->GetShapeNodeList().at(0)->GetShapeId();
    qro_drawing::GroupShape* diagram = drawings.FindShape(id)->AsGroupShape();
    // Both marks are needed: the group is the diagram, and the text of its child is the diagram's
    // text.
    diagram->SetDiagram(true);
    qro_drawing::TextFormat format;
    format.SetDiagramText(true);
    diagram->GetChild(0)->SetTextFormatIndex(
        drawings.GetFormatManager().GetTextFormats().Register(format));
    Save();
    const std::string first = GetSaved("document");
    // The ids are counted from 1 within the file. If they came from the ids in the model, the
    // second save below could differ.
    EXPECT_NE(first.find("<v:rect id=\"1\""), first.npos) << first;

    // What was saved is read into a new session and saved again. The first text was kept above,
    // because this save writes over the same file.
    session_ =
        std::make_unique<TestFilterSession>(folder_.GetPath("saved.docx"), folder_.GetPath());
    qro_write_filter::DocxImportFilter import;
    ASSERT_EQ(session_->Import(import), IFilterListener::SUCCESS);
    Save();
    EXPECT_EQ(GetSaved("document"), first);
}

// What pictures show, for people who can't see them.
TEST_F(DocxStoryExport, GivesDescriptionsBack) {
    // The same words are expected in two places: as "descr" in the newer markup and as "alt" in
    // the older. The quotes have to be escaped in both.
    const std::string words = R"( descr="A &quot;cat&quot;" title="Cat")";
    // A member of a group has a description of its own, which must not move to the group: there
    // the group's docPr stays without one.
    const std::string member = R"(<wps:wsp><wps:cNvPr id="1" name="a" descr="paw"/></wps:wsp>)";
    // For each drawing, the pieces that the saved body must contain. The last one starts from the
    // older markup, so its "alt" has to turn up as "descr".
    const struct {
        std::string drawing;
        std::vector<std::string> kept;
    } cases[] = {
        {R"(<w:drawing><wp:inline><wp:docPr id="1" name="a")" + words +
             "/><a:graphic><a:graphicData><wps:wsp/></a:graphicData></a:graphic></wp:inline>"
             "</w:drawing>",
         {R"(name="a")" + words + "/>", R"( alt="A &quot;cat&quot;" title="Cat")"}},
        {"<w:drawing><wp:inline><wp:docPr id=\"1\" "
         "name=\"a\"/><a:graphic><a:graphicData><wpg:wgp>" +
             member + "</wpg:wgp></a:graphicData></a:graphic></wp:inline></w:drawing>",
         {R"(<wp:docPr id="1" name="a"/>)", R"( descr="paw"/>)", R"( alt="paw")"}},
        {R"(<w:pict><v:rect alt="tail" style="width:9pt;height:9pt"/></w:pict>)",
         {R"( descr="tail"/>)"}},
    };
    for (const auto& [drawing, kept] : cases) {
        const std::string saved = SaveBody("<w:p><w:r>" + drawing + "</w:r></w:p>");
        for (const std::string& text : kept)
            EXPECT_NE(saved.find(text), saved.npos) << text << "\n" << saved;
    }
    // An embedded object has only the older shape to carry the words. It needs a package with the
    // object's data, so it can't go through SaveBody.
    const std::string object =
        R"(<w:body><w:p><w:r><w:object><v:shape id="s" alt="sheet" title="Sum"/>)"
        R"(<o:OLEObject ShapeID="s" r:id="o"/></w:object></w:r></w:p></w:body>)";
    OpenPackage({{"word/document.xml", StoryPart::Wrap("w:document", object)},
                 {"word/embeddings/o.bin", "object"}},
                R"(<Relationship Id="o" Type="/oleObject" Target="embeddings/o.bin"/>)");
    Save();
    EXPECT_NE(GetSaved("document").find(R"( alt="sheet" title="Sum")"), std::string::npos);
}

TEST_F(DocxStoryExport, GivesLinksOfShapesBack) {
    // Links can stand on a whole drawing, on a member of a group and on an older shape, each in
    // markup of its own. The first two are links of the package, while the last has its target in
    // the attribute itself.
    const std::string drawing =
        R"(<w:body><w:p><w:r><w:drawing><wp:inline><wp:docPr id="1" name="a">)"
        R"(<a:hlinkClick r:id="a" tooltip="Go &amp; see"/></wp:docPr><a:graphic><a:graphicData>)"
        R"(<wpg:wgp><wps:wsp><wps:cNvPr id="1" name="a"><a:hlinkClick r:id="b" tooltip="Stay"/>)"
        R"(</wps:cNvPr></wps:wsp></wpg:wgp></a:graphicData></a:graphic></wp:inline></w:drawing>)"
        R"(<w:pict><v:rect href="#c" style="width:9pt;height:9pt"/></w:pict></w:r></w:p></w:body>)";
    OpenPackage(
        {{"word/document.xml", StoryPart::Wrap("w:document", drawing)}},
        R"(<Relationship Id="a" Type="/hyperlink" Target="http://a.b" TargetMode="External"/>)"
        R"(<Relationship Id="b" Type="/hyperlink" Target="#b" TargetMode="External"/>)");
    Save();
    const std::string saved = GetSaved("document");
    // The writer gives ids of its own to links, so the search begins behind them, with the
    // tooltip. The closing tag shows on which element the link has landed.
    for (const char* text : {R"( tooltip="Go &amp; see"/></wp:docPr>)",
                             R"( tooltip="Stay"/></wps:cNvPr>)", R"( href="#c")"})
        EXPECT_NE(saved.find(text), saved.npos) << text << "\n" << saved;
}

// The picture of an object is a shape like others.
TEST_F(DocxStoryExport, KeepsLooksOfEmbeddedObjects) {
    // The object has a place, a size, an order and a crop on its shape. "32768f" is half of the
    // picture, as such fractions count in 65536ths.
    const std::string object =
        R"(<w:body><w:p><w:r><w:object><v:shape id="s" type="#_x0000_t75" style=")"
        R"(position:absolute;margin-left:100pt;margin-top:60pt;width:80pt;height:40pt;z-index:5")"
        R"( filled="f" stroked="f"><v:imagedata r:id="p" cropright="32768f"/>)"
        R"(<w10:wrap type="square"/></v:shape><o:OLEObject ShapeID="s" r:id="o"/></w:object>)"
        R"(</w:r></w:p></w:body>)";
    OpenPackage({{"word/document.xml", StoryPart::Wrap("w:document", object)},
                 {"word/media/a.tiff", "II*"},
                 {"word/embeddings/o.bin", "object"}},
                R"(<Relationship Id="o" Type="/oleObject" Target="embeddings/o.bin"/>)"
                R"(<Relationship Id="p" Type="/image" Target="media/a.tiff"/>)");
    Save();
    // Only the markup of the object is looked at, so nothing here can come from a drawing
    // elsewhere.
    const std::string saved = GetSaved("document", "<w:object>", "</w:object>");
    // The id of the shape and the one that the object names are both checked, since a program
    // finds the picture of an object by them. The writer gives a new id in place of "s".
    for (const char* part :
         {R"(<v:shape id="_x0000_i1")", R"(ShapeID="_x0000_i1")", "position:absolute",
          "margin-left:100.0pt", "margin-top:60.0pt", "width:80.0pt;height:40.0pt", "z-index:5",
          R"( filled="f")", R"( stroked="f")", R"(cropright="32768f")",
          R"(<w10:wrap type="square"/>)"})
        EXPECT_NE(saved.find(part), saved.npos) << part << "\n" << saved;
    EXPECT_TRUE(saved_->GetEntry("word/media/image1.tiff"));
}

TEST_F(DocxStoryExport, KeepsEmbeddedObjectsInGroups) {
    // The objects are listed in the other order than their shapes: "A" belongs to "t", the last
    // one, and "B" to "s". A reader that pairs them by position would swap them. The second
    // picture has a shape alone, which gets its object below.
    const std::string group =
        R"(<w:body><w:p><w:r><w:pict><v:group style="width:80pt;height:40pt" coordsize="80,40">)"
        R"(<v:rect id="r" style="width:9;height:9"/><v:shape id="s" type="#_x0000_t75" )"
        R"(style="width:9;height:9"/><v:shape id="t" type="#_x0000_t75" style="width:9;height:9"/>)"
        R"(</v:group><o:OLEObject ProgID="A" ShapeID="t" r:id="a"/>)"
        R"(<o:OLEObject ProgID="B" ShapeID="s" r:id="b"/></w:pict><w:pict><v:rect id="u" )"
        R"(style="width:9pt;height:9pt"/></w:pict></w:r></w:p></w:body>)";
    OpenPackage({{"word/document.xml", StoryPart::Wrap("w:document", group)},
                 {"word/embeddings/a.bin", "a"},
                 {"word/embeddings/b.bin", "b"}},
                R"(<Relationship Id="a" Type="/oleObject" Target="embeddings/a.bin"/>)"
                R"(<Relationship Id="b" Type="/oleObject" Target="embeddings/b.bin"/>)");
    // A shape that was ungrouped has no field, either.
    const int ungrouped = session_->document.GetMainStory()->GetShapeNodeList().at(1)->GetShapeId();
    // The shape "u" gets an object without data, set directly on the shape and not by a field.
    qro_drawing::ShapeDescription::SetObject(
        *session_->document.GetDrawingGroupContainer().FindShape(ungrouped),
        std::make_shared<qro_common::OleData>());
    Save();
    const std::string saved = GetSaved("document", "<w:pict>", "</w:pict>");
    // The members get the ids 1 to 3 in their order, so "s" is 2 and "t" is 3, and each object has
    // to name the new id of its own shape.
    for (const char* part : {R"(<v:rect id="1")", R"(<v:rect id="2")", R"(<v:rect id="3")",
                             R"(ProgID="B" ShapeID="2")", R"(ProgID="A" ShapeID="3")"})
        EXPECT_NE(saved.find(part), saved.npos) << part << "\n" << saved;
    // The shape outside the group is written as an object of its own.
    EXPECT_NE(GetSaved("document", "<w:object>", "</w:object>").find("<o:OLEObject"),
              std::string::npos);
    for (const char* name : {"word/embeddings/oleObject1.bin", "word/embeddings/oleObject2.bin"})
        EXPECT_TRUE(saved_->GetEntry(name)) << name;
}

// Their pictures may have captions, and some files have a text in place of the picture.
TEST_F(DocxStoryExport, KeepsTheTextOfEmbeddedObjects) {
    // The session has no file; the document is built by hand, as the field has to end in a later
    // paragraph.
    session_ = std::make_unique<TestFilterSession>("", folder_.GetPath());
    test_support::DocumentBuilder builder(session_->document);
    // The first round has text in place of the picture, the second has both. The same markup is
    // expected from both rounds.
    for (const bool hasPicture : {false, true}) {
        builder.BeginParagraph();
        auto* object = new qro_common::OleData;
        object->SetData({1, 2});
        builder.BeginField().SetData(qro_write::Field::EMBED, object);
        builder.AddText(u" EMBED Package ");
        builder.SeparateField();
        // The object is changed after it was given to the field, so the field has to hold this
        // very object and not a copy.
        if (hasPicture)
            object->SetShapeId(builder.AddShape(200, 100).GetShapeId());
        builder.AddText(u"in\t");
        // A field inside of the result has to keep its own marks while those around it are left
        // out.
        builder.BeginField();
        builder.AddText(u"PAGE");
        builder.SeparateField();
        builder.AddText(u"1");
        builder.EndField();
        builder.EndParagraph();
        builder.AddParagraph(u"below");
        // The outer field ends here, two paragraphs behind its start. "behind" is already outside
        // of it.
        builder.BeginParagraph();
        builder.EndField();
        builder.AddText(u"behind");
        builder.EndParagraph();
    }
    Save();
    std::string body = GetSaved("document", "<w:body>", "<w:sectPr");
    const std::string end = "</w:object>";
    // Each object shrinks to a short sign, because only its place among the texts matters here.
    // The inserted sign doesn't contain the text searched for, so the loop moves on.
    for (size_t start = 0; (start = body.find("<w:object>", start)) != body.npos; ++start)
        body.replace(start, body.find(end, start) + end.size() - start, "<object/>");
    // Nodes that were built here bring empty property elements, which these helpers put in.
    const auto run = [](const std::string& content) {
        return "<w:r><w:rPr/>" + content + "</w:r>";
    };
    const auto mark = [&](const std::string& type) {
        return run("<w:fldChar w:fldCharType=\"" + type + "\"/>");
    };
    const auto paragraph = [](const std::string& content) {
        return "<w:p><w:pPr><w:rPr/></w:pPr>" + content + "</w:p>";
    };
    // The marks and the instruction of the outer field are gone, and the object stands where its
    // result began. The rest of the result follows as ordinary text, over all three paragraphs.
    const std::string paragraphs =
        paragraph(run("<object/>") + run("<w:t>in</w:t>") + run("<w:tab/>") + mark("begin") +
                  run("<w:instrText>PAGE</w:instrText>") + mark("separate") + run("<w:t>1</w:t>") +
                  mark("end")) +
        paragraph(run("<w:t>below</w:t>")) + paragraph(run("<w:t>behind</w:t>"));
    EXPECT_EQ(body, paragraphs + paragraphs);
    for (const char* name : {"word/embeddings/oleObject1.bin", "word/embeddings/oleObject2.bin"})
        EXPECT_TRUE(saved_->GetEntry(name)) << name;
}

// Bookmarks and comments on a part of an equation, and inside of a text.
TEST_F(DocxStoryExport, GivesMarksInEquationsBack) {
    const auto text = [](const std::string& letters) {
        return "<m:r><m:t>" + letters + "</m:t></m:r>";
    };
    // "f" goes around the fraction as a whole, and "n" lies between two texts of its numerator.
    // The ids count in the order of the starts, and the inner bookmark ends before the outer one.
    const std::string body =
        "<w:p><m:oMath>" + text("a") + R"(<w:bookmarkStart w:id="1" w:name="f"/><m:f><m:fPr/>)" +
        "<m:num>" + text("b") + R"(<w:bookmarkStart w:id="2" w:name="n"/>)" + text("c") +
        R"(<w:bookmarkEnd w:id="2"/></m:num><m:den>)" + text("d") +
        R"(</m:den></m:f><w:bookmarkEnd w:id="1"/>)" + text("e") + "</m:oMath></w:p>";
    EXPECT_EQ(SaveBody(body), body);
}

TEST_F(DocxStoryExport, AlignsCellsWithoutWidths) {
    const std::string cell = "<w:tc><w:p/></w:tc>";
    // The columns have no widths, and only the first cell of the first row says 3000. The other
    // cells say nothing and still have to fall into the same two columns.
    const std::string table =
        R"(<w:tbl><w:tblPr/><w:tblGrid><w:gridCol/><w:gridCol/></w:tblGrid><w:tr><w:tc><w:tcPr>)"
        R"(<w:tcW w:w="3000" w:type="dxa"/></w:tcPr><w:p/></w:tc>)" +
        cell + "</w:tr><w:tr>" + cell + cell + "</w:tr></w:tbl><w:p/>";
    const std::string saved = SaveBody(table);
    const std::string grid = saved.substr(0, saved.find("</w:tblGrid>"));
    EXPECT_NE(grid.find(R"(<w:gridCol w:w="3000"/>)"), grid.npos) << grid;
    // This looks for a third column after the first two, so there must be exactly two. With only
    // one, the second search gives npos, npos + 1 is 0, and the last search finds the first column
    // again, which fails as well.
    EXPECT_EQ(grid.find("gridCol", grid.find("gridCol", grid.find("gridCol") + 1) + 1), grid.npos);
    // If the rows had been split at different places, some cell would have to span columns.
    EXPECT_EQ(saved.find("gridSpan"), saved.npos);
}

// Whatever a new document has.
TEST_F(DocxStoryExport, TextWithoutDefaultsHasTheUsualSize) {
    // The styles part is there but says nothing about defaults, while the program's own styles are
    // installed. The size has to be the 12 points of a file without defaults.
    Open({{"w:document", "<w:body><w:p/></w:body>"}, {"w:styles", ""}}, true);
    const qro_write::Document& document = session_->document;
    EXPECT_EQ(document.GetFormatManager()
                  .GetRunFormats()
                  .Get(document.GetDefaultRunFormatIndex())
                  ->GetSize(),
              12);
}

// Where pictures lead, and where those lie that aren't in the document.
TEST_F(DocxStoryExport, GivesAddressesOfPicturesBack) {
    // The first argument becomes the link of the drawing, the second that of the picture inside of
    // it. The picture itself is only linked, not embedded.
    const auto draw = [](const std::string& names, const std::string& pictureNames) {
        return R"(<w:r><w:drawing><wp:inline><wp:docPr id="1" name="a">)" + names +
               R"(</wp:docPr><a:graphic><a:graphicData><pic:pic><pic:nvPicPr><pic:cNvPr id="0")"
               R"( name="a">)" +
               pictureNames +
               R"(</pic:cNvPr></pic:nvPicPr><pic:blipFill><a:blip r:link="p"/></pic:blipFill>)"
               R"(</pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>)";
    };
    const std::string web = R"(<a:hlinkClick r:id="web"/>)";
    const std::string chapter = R"(<a:hlinkClick r:id="chapter"/>)";
    // Each is the end of a link, beginning in its type. They serve both to build the package and
    // to search in what was saved, so the front part of the type may change.
    const std::string targets[] = {
        R"(/hyperlink" Target="http://a/?b&amp;c" TargetMode="External"/>)",
        R"(/hyperlink" Target="#chapter"/>)",
        R"(/image" Target="file:///cat.png" TargetMode="External"/>)",
    };
    // The first drawing has different links in its two places; the second has one only on the
    // picture, which must not be lost or move to the drawing.
    OpenPackage({{"word/document.xml",
                  StoryPart::Wrap("w:document", "<w:body><w:p>" + draw(web, chapter) +
                                                    draw("", chapter) + "</w:p></w:body>")}},
                R"(<Relationship Id="web" Type="http://x)" + targets[0] +
                    R"(<Relationship Id="chapter" Type="http://x)" + targets[1] +
                    R"(<Relationship Id="p" Type="http://x)" + targets[2]);
    Save();
    const std::vector<uint8_t> bytes = qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(
        *saved_, "word/_rels/document.xml.rels");
    const std::string links(bytes.begin(), bytes.end());
    const std::string body = GetSaved("document");
    for (const std::string& target : targets) {
        // Goes from the target back to the id in front of it, which works as long as the writer
        // puts the id first in each link. The 4 steps over the name of the attribute, its sign and
        // its quote.
        const size_t found = links.find(target);
        ASSERT_NE(found, links.npos) << links;
        const size_t id = links.rfind("Id=\"", found) + 4;
        const std::string name = links.substr(id, links.find('"', id) - id);
        // It isn't enough that a link exists: the body must use its id, as a linked picture or as
        // a place to go to.
        const std::string use = target.starts_with("/image") ? "<a:blip r:link=\"" : " r:id=\"";
        EXPECT_NE(body.find(use + name + "\""), body.npos) << target << body;
    }
}

// Shapes of the older markup look the same as presets of the newer one.
TEST_F(DocxStoryExport, TurnsOlderShapesIntoPresets) {
    // The numbers are the older markup's types. The older trapezoid and the preset stand the other
    // way up, so the preset is flipped to look the same; the others need no flip.
    const struct {
        std::string type;
        std::string preset;
        bool isFlipped;
    } cases[] = {
        {"8", "trapezoid", true},
        {"5", "triangle", false},
        {"178", "callout1", false},
        {"181", "accentBorderCallout1", false},
    };
    for (const auto& [type, preset, isFlipped] : cases) {
        const std::string saved =
            SaveBody(R"(<w:p><w:r><w:pict><v:shape style="width:40pt;height:30pt" o:spt=")" + type +
                     R"("/></w:pict></w:r></w:p>)");
        EXPECT_NE(saved.find("prst=\"" + preset + "\""), saved.npos) << saved;
        EXPECT_EQ(saved.find("flipV") != saved.npos, isFlipped) << saved;
    }
}

// Some presets differ, and some can't be adjusted alike: these bring their outline.
TEST_F(DocxStoryExport, KeepsOutlinesThatNoPresetHas) {
    // The same type can go either way. 23 is a preset as it stands, but not with another
    // adjustment, while 8 can be adjusted alike. The angles of 19 count in 65536ths of a degree,
    // so they are -90 and 180. 91 brings its outline even without adjustments.
    const struct {
        const char* shape;
        bool isPreset;
    } cases[] = {
        {R"(o:spt="23")", true},           {R"(o:spt="23" adj="2700")", false},
        {R"(o:spt="8" adj="2700")", true}, {R"(o:spt="19" adj="-5898240,11796480")", false},
        {R"(o:spt="91")", false},
    };
    for (const auto& [shape, isPreset] : cases) {
        const std::string saved =
            SaveBody(R"(<w:p><w:r><w:pict><v:shape style="width:40pt;height:30pt" )" +
                     std::string(shape) + "/></w:pict></w:r></w:p>");
        EXPECT_EQ(saved.find("<a:prstGeom") != saved.npos, isPreset) << saved;
        // Cuts out the path alone, since other parts of the markup may change between the two
        // saves.
        const auto getOutline = [](const std::string& text) {
            const size_t begin = text.find("<a:pathLst>");
            return text.substr(begin, text.find("</a:pathLst>") - begin);
        };
        // An outline that was written must have curves and be the same after it is read and saved
        // again; otherwise it would drift with each save.
        if (!isPreset) {
            EXPECT_NE(saved.find("<a:quadBezTo>"), saved.npos) << saved;
            EXPECT_EQ(getOutline(SaveBody(saved)), getOutline(saved));
        }
    }
}

// Only the older markup has outlines that begin elsewhere than at 0.
TEST_F(DocxStoryExport, LeavesOutlinesWhereTheyAre) {
    // The origin is taken off each point: (5, 6) becomes (0, 0) and (25, 16) becomes (20, 10).
    const std::string saved =
        SaveBody(R"(<w:p><w:r><w:pict><v:shape style="width:40pt;height:30pt" coordorigin="5,6")"
                 R"( coordsize="20,10" path="m5,6l25,16e"/></w:pict></w:r></w:p>)");
    for (const char* point : {R"(<a:pt x="0" y="0"/>)", R"(<a:pt x="20" y="10"/>)"})
        EXPECT_NE(saved.find(point), saved.npos) << point << "\n" << saved;
}

// A rule is as wide as its column, which only the older markup can say of a shape in a line.
TEST_F(DocxStoryExport, GivesRelativeSizesBack) {
    // The rule gives no share of the width, and its width of 0 isn't meant as a size.
    const std::string rule =
        SaveBody(R"(<w:p><w:r><w:pict><v:rect style="width:0;height:1.5pt" o:hralign="center")"
                 R"( o:hrstd="t" o:hr="t" fillcolor="gray" stroked="f"/></w:pict></w:r></w:p>)");
    // The missing share is written as 1000 tenths of a percent, the full width. Saved again,
    // nothing may change.
    EXPECT_NE(rule.find(R"(o:hrpct="1000" o:hrstd="t" o:hr="t")"), rule.npos) << rule;
    EXPECT_EQ(SaveBody(rule), rule);

    // 40000 is 40 percent in thousandths. The height below has a share of 0, which means that its
    // fixed size counts, so that element is expected to vanish.
    const std::string size = R"(<wp14:sizeRelH relativeFrom="page"><wp14:pctWidth>40000)"
                             R"(</wp14:pctWidth></wp14:sizeRelH>)";
    const std::string box = SaveBody(
        R"(<w:p><w:r><w:drawing><wp:anchor behindDoc="0">)"
        R"(<wp:extent cx="635000" cy="635000"/><wp:wrapNone/><a:graphic><a:graphicData><wps:wsp/></a:graphicData>)"
        R"(</a:graphic>)" +
        size +
        R"(<wp14:sizeRelV relativeFrom="page"><wp14:pctHeight>0</wp14:pctHeight>)"
        R"(</wp14:sizeRelV></wp:anchor></w:drawing></w:r></w:p>)");
    EXPECT_NE(box.find(R"(<wp:extent cx="635000" cy="635000"/>)"), box.npos) << box;
    // The closing tag right behind the width shows that no relative height was written. The fixed
    // extent stays beside it for programs that don't know the share.
    EXPECT_NE(box.find("</a:graphic>" + size + "</wp:anchor>"), box.npos) << box;
}

// Text that follows an outline exists in the older markup only.
TEST_F(DocxStoryExport, GivesWordArtBack) {
    // A watermark in the way programs write it, with a turn, a flip and a place behind the text.
    const std::string word =
        R"(<v:shape id="PowerPlusWaterMarkObject1" o:spt="136" fillcolor="silver" stroked="f")"
        R"( style="position:absolute;width:400pt;height:120pt;rotation:315;flip:x;z-index:-5;)"
        R"(mso-position-horizontal:center;mso-position-vertical-relative:margin">)"
        R"(<v:fill opacity=".5"/><v:textpath style="font-weight:bold;font-size:2pt;font-style:)"
        R"(italic" trim="t" string="A &amp; B"/></v:shape>)";
    // A group of unusual members: coordinates with their own origin and scale, a path with a
    // formula, a rounded box with text, and a line given by its ends.
    const std::string group =
        R"(<v:group style="width:100pt;height:50pt" coordorigin="1,2" coordsize="5,1000">)"
        R"(<v:shape o:spt="136" style="left:1;top:10;width:2;height:500"/>)"
        R"(<v:shape path="m0,0qx10,20l@0,5xe" coordsize="30,40"><v:formulas><v:f eqn="val 7"/>)"
        R"(</v:formulas><v:shadow on="t" offset="2pt,2pt"/></v:shape><v:roundrect arcsize=".5">)"
        R"(<v:fill type="gradientRadial" color2="blue" focusposition="1,1"/><v:stroke)"
        R"( dashstyle="dashDot" endarrow="block"/><v:textbox inset="1pt,2pt,3pt,4pt" style=)"
        R"("layout-flow:vertical"><w:txbxContent><w:p><w:r><w:t>x</w:t></w:r></w:p>)"
        R"(</w:txbxContent></v:textbox></v:roundrect><v:line from="3,4" to="1,9"/></v:group>)";
    for (const std::string& shape : {word, group}) {
        const std::string saved = SaveBody("<w:p><w:r><w:pict>" + shape + "</w:pict></w:r></w:p>");
        // The first save may bring the markup into another form, but from then on it has to stay
        // the same.
        EXPECT_EQ(SaveBody(saved), saved);
        // Expected for the word art and not for the group, which the comparison with "word"
        // decides. The missing margins are written as 0, and an opacity of .5 as 32768f, half of
        // 65536.
        for (const std::string kept :
             {R"(style="position:absolute;margin-left:0.0pt;margin-top:0.0pt;width:400.0pt;)"
              R"(height:120.0pt;mso-position-horizontal:center;mso-position-horizontal-relative:)"
              R"(column;mso-position-vertical-relative:margin;)"
              R"(rotation:315.0;flip:x;z-index:-5")",
              R"(;font-weight:bold;font-style:italic" trim="t" string="A &amp; B")",
              R"(<v:fill opacity="32768f"/>)"}) {
            EXPECT_EQ(saved.find(kept) != saved.npos, shape == word) << kept << "\n" << saved;
        }
    }
}

// The text of a box is a story inside of another one.
TEST_F(DocxStoryExport, GivesTextBoxesBack) {
    // The size and the columns of the text are looked for at the end; the text may hold a box
    // again.
    const auto makeBox = [](const std::string& text) {
        return R"(<w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="1270000"/>)"
               R"(<wp:docPr id="9" name="x"/><a:graphic><a:graphicData><wps:wsp><wps:txbx>)"
               R"(<w:txbxContent>)" +
               text +
               R"(</w:txbxContent></wps:txbx><wps:bodyPr numCol="2" spcCol="360045"/></wps:wsp>)"
               R"(</a:graphicData></a:graphic></wp:inline>)"
               R"(</w:drawing></w:r>)";
    };
    const std::string inner = makeBox("<w:p><w:r><w:t>inner</w:t></w:r></w:p>");
    // The outer box stands in the instruction of a field that never ends, and holds the inner one
    // in its first paragraph. A writer that keeps the state of a field while it writes a box would
    // turn the box's text into an instruction.
    const std::string saved =
        SaveBody("<w:p><w:r><w:fldChar w:fldCharType=\"begin\"/></w:r>" +
                 makeBox("<w:p><w:r><w:t>box</w:t></w:r>" + inner + "</w:p><w:p/>") +
                 "<w:r><w:instrText>X</w:instrText></w:r></w:p>");
    std::string texts;
    // Lists the texts and the starts of boxes in the order in which they stand in the markup.
    // Behind the start of a box another tag follows at once, so nothing but the tag itself is
    // added.
    for (size_t at = 0; (at = saved.find("<w:", at)) != saved.npos; ++at) {
        for (const std::string tag : {"<w:t>", "<w:instrText>", "<w:txbxContent>"}) {
            if (saved.compare(at, tag.size(), tag) == 0) {
                const size_t begin = at + tag.size();
                texts += tag + saved.substr(begin, saved.find('<', begin) - begin);
            }
        }
    }
    // Once for newer programs and once for older ones. What a box holds isn't doubled again.
    const std::string box = "<w:txbxContent><w:t>box<w:txbxContent><w:t>inner";
    // The instruction follows behind both copies, once and still as an instruction.
    EXPECT_EQ(texts, box + box + "<w:instrText>X");
    EXPECT_NE(saved.find(R"(<wp:extent cx="635000" cy="1270000"/>)"), std::string::npos);
    EXPECT_NE(saved.find(R"(numCol="2" spcCol="360045")"), std::string::npos);
}

// Each of these moves text in other programs when it changes.
TEST_F(DocxStoryExport, KeepsHowOtherProgramsLayOut) {
    // The second setting is one whose value is 0, which has to be told from a setting that isn't
    // there.
    const std::string settings =
        R"(<w:compatSetting w:name="compatibilityMode" w:uri="u" w:val="15"/>)"
        R"(<w:compatSetting w:name="overrideTableStyleFontSizeAndJustification" w:uri="u" w:val="0"/>)";
    // Once with the settings and once without: what the file has is kept, and nothing is made up
    // for one that has none.
    for (const std::string& kept : {settings, std::string()}) {
        Open({{"w:document", "<w:body><w:p/></w:body>"},
              {"w:settings", "<w:compat>" + kept + "</w:compat>"}});
        Save();
        const std::string saved = GetSaved("settings");
        EXPECT_EQ(saved.find("<w:compat>" + kept + "</w:compat>") != saved.npos, !kept.empty())
            << saved;
        EXPECT_EQ(saved.find("w:compatSetting") != saved.npos, !kept.empty()) << saved;
    }

    // The header's distance is much larger than the top margin, which has to be kept too.
    const std::string margins = R"(<w:pgMar w:top="900" w:right="800" w:bottom="900" w:left="700")"
                                R"( w:header="4536" w:footer="20" w:gutter="0"/>)";
    // No section, an empty one and one with margins, but none with a page size, so that may never
    // appear. The ending with a closed element inside of the section is true for the last one
    // only: "<w:sectPr/>" ends differently.
    for (const std::string& section :
         {std::string(), std::string("<w:sectPr/>"), "<w:sectPr>" + margins + "</w:sectPr>"}) {
        Open({{"w:document", "<w:body><w:p/>" + section + "</w:body>"}});
        Save();
        const std::string saved = GetSaved("document");
        EXPECT_EQ(saved.find("<w:pgSz"), saved.npos) << saved;
        EXPECT_EQ(saved.find(margins) != saved.npos, section.ends_with("/></w:sectPr>")) << saved;
        EXPECT_EQ(saved.find("<w:pgMar") != saved.npos, section.ends_with("/></w:sectPr>"));
    }
}

// Programs that don't know percentages take the offset beside them.
TEST_F(DocxStoryExport, WritesOffsetsBesidePercentages) {
    // The text is 8000 - 1000 - 2000 = 5000 twips wide. Half of it is 2500 twips, or 125 points,
    // or 1587500 units at 635 to a twip. Down the page, a tenth of 10000 is 1000 twips, which
    // makes 50 points or 635000 units.
    const std::string box =
        R"(<w:p><w:r><w:drawing><wp:anchor behindDoc="0"><wp:positionH relativeFrom="margin">)"
        R"(<wp14:pctPosHOffset>50000</wp14:pctPosHOffset></wp:positionH><wp:positionV)"
        R"( relativeFrom="page"><wp14:pctPosVOffset>10000</wp14:pctPosVOffset></wp:positionV>)"
        R"(<wp:extent cx="635000" cy="635000"/><wp:wrapNone/><a:graphic><a:graphicData><wps:wsp/>)"
        R"(</a:graphicData></a:graphic></wp:anchor></w:drawing></w:r></w:p>)"
        R"(<w:sectPr><w:pgSz w:w="8000" w:h="10000"/><w:pgMar w:left="1000" w:right="2000"/>)"
        R"(</w:sectPr>)";
    const std::string saved = SaveBody(box);
    // The share and the offset are expected side by side in the newer markup, and the points in
    // the older one.
    for (const char* kept :
         {"<wp14:pctPosHOffset>50000<", "<wp:posOffset>1587500<", "<wp14:pctPosVOffset>10000<",
          "<wp:posOffset>635000<", "margin-left:125.0pt;margin-top:50.0pt"})
        EXPECT_NE(saved.find(kept), saved.npos) << kept << "\n" << saved;
}

// What a turned picture needs beyond its size. One that lies down is narrower than its extent, and
// other programs would put it over the words or pictures beside it.
TEST_F(DocxStoryExport, WritesTheRoomOfEffects) {
    // Stands in for the part that draws shapes. Only the extent for the layout is of use here;
    // there are no bitmaps, and the bounds are empty.
    class Extents : public qro_filter::IBitmapBuilder {
    public:
        explicit Extents(const qro_graphics::Insets& extent) : extent_(extent) {}

    private:
        using Session = qro_filter::DocumentSession;
        using Shape = qro_drawing::Shape;
        qro_graphics::Bitmap* CreateBitmap(Session&, Shape*, bool) override { return nullptr; }
        qro_graphics::Bitmap* CreateBitmap(Session&, Shape*, int, bool) override { return nullptr; }
        qro_graphics::Rect GetExtentBounds(Session&, Shape*, qro_write::ShapePosition*,
                                           int) override {
            return {};
        }
        qro_graphics::Insets GetLayoutExtent(Session&, Shape*, int) override { return extent_; }

        qro_graphics::Insets extent_;
    };
    // The insets are given as top, left, bottom and right, in twips of 635 units: 20 at the left
    // is 12700 and 10 at the top 6350. Negative ones, where the turned picture is narrower than
    // its extent, are written as 0.
    const struct {
        qro_graphics::Insets extent;
        const char* saved;
    } cases[] = {
        {{10, 20, 30, 40}, R"(<wp:effectExtent l="12700" t="6350" r="25400" b="19050"/>)"},
        {{10, -20, 10, -20}, R"(<wp:effectExtent l="0" t="6350" r="0" b="6350"/>)"},
    };
    for (const auto& test : cases) {
        Open({{"w:document",
               R"(<w:body><w:p><w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="635000"/>)"
               R"(<a:graphic><a:graphicData><wps:wsp/></a:graphicData></a:graphic></wp:inline>)"
               R"(</w:drawing></w:r></w:p></w:body>)"}});
        // The filter deletes the builder, so each save needs a new one.
        Save(new Extents(test.extent));
        // The two marks are neighbours of the element, which checks its place and that there is
        // only one.
        EXPECT_EQ(GetSaved("document", R"(<wp:extent cx="635000" cy="635000"/>)", "<wp:docPr"),
                  test.saved);
    }
}

// Effects that this program doesn't draw, and the proportions.
TEST_F(DocxStoryExport, GivesPicturesBack) {
    // The order is that of the writer. Making a colour transparent takes the colour and the same
    // one with an alpha of 0.
    const std::string effects =
        R"(<a:alphaModFix amt="40000"/><a:clrChange><a:clrFrom><a:srgbClr val="FFFFFF"/></a:clrFrom>)"
        R"(<a:clrTo><a:srgbClr val="FFFFFF"><a:alpha val="0"/></a:srgbClr></a:clrTo></a:clrChange>)"
        R"(<a:grayscl/><a:lum bright="70000" contrast="-70000"/>)";
    // Brightness and contrast of a layer are kept apart from those of the list above, which have
    // other values here.
    const std::string layer =
        R"(<a14:brightnessContrast bright="20000" contrast="0"/></a14:imgEffect></a14:imgLayer>)"
        R"(</a14:imgProps></a:ext></a:extLst>)";
    const std::string locks = R"( noChangeAspect="1"/>)";
    const std::string drawing =
        R"(<w:body><w:p><w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="635000"/>)"
        R"(<wp:cNvGraphicFramePr><a:graphicFrameLocks)" +
        locks +
        R"(</wp:cNvGraphicFramePr><a:graphic><a:graphicData><pic:pic><pic:blipFill>)"
        R"(<a:blip r:embed="p">)" +
        effects + R"(<a:extLst><a:ext><a14:imgProps><a14:imgLayer r:embed="p"><a14:imgEffect>)" +
        layer +
        R"(</a:blip></pic:blipFill></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing>)"
        R"(</w:r></w:p></w:body>)";
    // The signature of a PNG is all that the picture has; the test needs its type, not its
    // content.
    OpenPackage({{"word/document.xml", StoryPart::Wrap("w:document", drawing)},
                 {"word/media/p.png", "\x89PNG\r\n\x1A\n"}},
                R"(<Relationship Id="p" Type="/image" Target="media/p.png"/>)");
    Save();
    const std::string saved = GetSaved("document");
    // The third piece takes the id from the picture itself and asks for the same one at the layer,
    // whatever number the writer has given.
    for (const std::string& kept :
         {effects, layer,
          "<a14:imgLayer r:embed=\"" + GetSaved("document", "<a:blip r:embed=\"", ">"),
          "<a:picLocks" + locks})
        EXPECT_NE(saved.find(kept), saved.npos) << kept << "\n" << saved;
    // The element has to begin with a declaration of its namespace, and with no lock in front.
    EXPECT_EQ(GetSaved("document", "<a:graphicFrameLocks", "</wp:").substr(0, 6), " xmlns")
        << saved;
}

// Other programs believe that the picture of a layer has its effects already.
TEST_F(DocxStoryExport, TellsOtherProgramsHowPicturesAreAdjusted) {
    using qro_drawing::ImageFormat;
    // The values are the same as in the layer, because this is what other programs write beside it
    // as a copy.
    const std::string copy = R"(<a:lum bright="20000" contrast="-10000"/>)";
    const std::string layer =
        R"(<a:extLst><a:ext><a14:imgProps><a14:imgLayer r:embed="p"><a14:imgEffect>)"
        R"(<a14:brightnessContrast bright="20000" contrast="-10000"/>)"
        R"(</a14:imgEffect></a14:imgLayer></a14:imgProps></a:ext></a:extLst>)";
    // A file may have the layer alone or the copy with it. Both must give the same picture and be
    // saved in the same form.
    for (const std::string& adjustment : {layer, copy + layer}) {
        const std::string body =
            R"(<w:body><w:p><w:r><w:drawing><wp:inline><wp:extent cx="6350" cy="6350"/>)"
            R"(<a:graphic><a:graphicData><pic:pic><pic:blipFill><a:blip r:embed="p">)" +
            adjustment +
            R"(</a:blip></pic:blipFill></pic:pic></a:graphicData></a:graphic></wp:inline>)"
            R"(</w:drawing></w:r></w:p></w:body>)";
        OpenPackage({{"word/document.xml", StoryPart::Wrap("w:document", body)},
                     {"word/media/p.png", "\x89PNG\r\n\x1A\n"}},
                    R"(<Relationship Id="p" Type="/image" Target="media/p.png"/>)");
        const auto& drawings = session_->document.GetDrawingGroupContainer();
        const int shape = session_->document.GetMainStory()->GetShapeNodeList().at(0)->GetShapeId();
        const ImageFormat& picture = *drawings.GetFormatManager().GetImageFormats().Get(
            drawings.FindShape(shape)->GetImageFormatIndex());
        // 20000 of 100000 is 0.2. It may count once, as brightness; the copy has to be recognised
        // and not be added as luminance.
        EXPECT_EQ(picture.GetBrightness(), 0.2f);
        EXPECT_EQ(picture.GetLuminanceBrightness(), 0) << "it would be twice as light";
        EXPECT_EQ(picture.GetEffectKind(), ImageFormat::NONE);
        Save();
        const std::string saved = GetSaved("document");
        // Both forms are written, with the copy in front, so that programs that pass over the
        // layer still adjust the picture.
        EXPECT_NE(saved.find(copy + "<a:extLst>"), saved.npos) << saved;
    }
}

// Of the words that mean the same here, others understand one.
TEST_F(DocxStoryExport, WritesTheUsualWordsOfOlderMarkup) {
    // Both places have to keep their own names instead of being joined into one.
    for (const std::string place : {"top-margin-area", "bottom-margin-area"}) {
        const std::string saved = SaveBody(
            R"(<w:p><w:r><w:pict><v:shape o:spt="136" style="position:absolute;width:400pt;)"
            R"(height:120pt;mso-position-vertical-relative:)" +
            place +
            R"("><v:stroke dashstyle="dot"/><v:textpath string="A"/></v:shape></w:pict></w:r></w:p>)");
        EXPECT_NE(saved.find("vertical-relative:" + place), saved.npos) << saved;
        EXPECT_NE(saved.find(R"(dashstyle="dot")"), saved.npos) << saved;
    }
}

// Other programs would take fonts of their own.
TEST_F(DocxStoryExport, NamesTheFontsOfTexts) {
    // A plain text has no styles and no fonts. The program's styles are installed before the
    // import, and the fonts that they give have to be named in the defaults, unlike for a DOCX
    // file that names none.
    session_ =
        std::make_unique<TestFilterSession>(folder_.Write("a.txt", "text"), folder_.GetPath());
    qro_write_ctrl::InitializeDocument(session_->document);
    qro_write_filter::TextImportFilter import;
    ASSERT_EQ(session_->Import(import), IFilterListener::SUCCESS);
    Save();
    const std::string fonts = GetSaved("styles", "<w:rPrDefault><w:rPr><w:rFonts", "/>");
    EXPECT_NE(fonts.find(R"( w:ascii="Times New Roman")"), fonts.npos) << fonts;
}

TEST_F(DocxStoryExport, FillsMembersLikeTheirGroup) {
    // The member says that it is filled like its group. On saving, the group's fill is written out
    // on the member itself, right behind its form.
    const std::string fill = R"(<a:solidFill><a:srgbClr val="FF0000"/></a:solidFill>)";
    const std::string saved = SaveBody(
        R"(<w:p><w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="635000"/><a:graphic>)"
        R"(<a:graphicData><wpg:wgp><wpg:grpSpPr>)" +
        fill +
        R"(</wpg:grpSpPr><wps:wsp><wps:spPr><a:grpFill/></wps:spPr></wps:wsp></wpg:wgp>)"
        R"(</a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>)");
    EXPECT_NE(saved.find("</a:prstGeom>" + fill), saved.npos) << saved;
}

// Measures of the shape don't count in the units that a path has for itself.
TEST_F(DocxStoryExport, WritesPathsInTheirUnits) {
    // The first path has 400 by 200 units of its own, so "r" and "b" have to become 400 and 200
    // there. The second path has none and uses the measures of the shape, where the names may
    // stay.
    const std::string saved = SaveBody(
        R"(<w:p><w:r><w:drawing><wp:inline><wp:extent cx="635000" cy="1270000"/><a:graphic>)"
        R"(<a:graphicData><wps:wsp><wps:spPr><a:xfrm><a:off x="0" y="0"/><a:ext cx="635000")"
        R"( cy="1270000"/></a:xfrm><a:custGeom><a:pathLst><a:path w="400" h="200"><a:moveTo>)"
        R"(<a:pt x="1" y="2"/></a:moveTo><a:lnTo><a:pt x="r" y="b"/></a:lnTo></a:path><a:path>)"
        R"(<a:moveTo><a:pt x="r" y="t"/></a:moveTo></a:path></a:pathLst></a:custGeom></wps:spPr>)"
        R"(</wps:wsp></a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>)");
    // Only the paths are compared, since the shape brings more around them. The check before it
    // keeps npos out of substr.
    const size_t begin = saved.find("<a:pathLst>");
    ASSERT_NE(begin, saved.npos) << saved;
    EXPECT_EQ(
        saved.substr(begin, saved.find("</a:pathLst>") - begin),
        R"(<a:pathLst><a:path w="400" h="200"><a:moveTo><a:pt x="1" y="2"/></a:moveTo><a:lnTo>)"
        R"(<a:pt x="400" y="200"/></a:lnTo></a:path><a:path><a:moveTo><a:pt x="r" y="t"/>)"
        R"(</a:moveTo></a:path>)");
}

// Some programs show the texts of other notes when a comment has the id of a note.
TEST_F(DocxStoryExport, KeepsCommentsOnNotesAndTheirIdsApart) {
    // The three elements of a comment end alike, so the id is put together with the end of the
    // tag.
    const auto makeNote = [](const std::string& commentId) {
        const std::string id = " w:id=\"" + commentId + "\"/>";
        return R"(<w:footnote w:id="1"><w:p><w:commentRangeStart)" + id +
               "<w:r><w:t>a</w:t></w:r><w:commentRangeEnd" + id + "<w:r><w:commentReference" + id +
               "</w:r></w:p></w:footnote>";
    };
    // The note and the comment both have the id 1, as files may well have.
    Open({{"w:document",
           R"(<w:body><w:p><w:r><w:footnoteReference w:id="1"/></w:r></w:p></w:body>)"},
          {"w:footnotes", makeNote("1")},
          {"w:comments",
           R"(<w:comment w:id="1"><w:p><w:r><w:t>why?</w:t></w:r></w:p></w:comment>)"}});
    Save();
    const std::string saved = GetSaved("footnotes");
    // The note keeps its 1 and the comment gets 2, in all three places of the note and in the
    // comments part, so the two still belong together.
    EXPECT_NE(saved.find(makeNote("2")), saved.npos) << saved;
    EXPECT_EQ(GetSaved("comments", "<w:comment w:id=", " w:author"), "\"2\"");
    EXPECT_EQ(GetSaved("comments", "<w:t>", "</w:t>"), "why?");
}

// Other programs work out the text of references, but not that of links.
TEST_F(DocxStoryExport, CommentsOnReferencesStandBehindThem) {
    using qro_write::FieldType;
    // Makes the three marks of a field: its begin, the separator and the end.
    const auto mark = [](const std::string& type) {
        return R"(<w:r><w:fldChar w:fldCharType=")" + type + R"("/></w:r>)";
    };
    const std::string comment = R"(<w:r><w:commentReference w:id="1"/></w:r>)";
    for (const int type : {FieldType::REF, FieldType::HYPERLINK}) {
        // The text stops before the comment's own run, whose place is what differs between the two
        // kinds.
        const std::string text = mark("begin") + "<w:r><w:instrText>x</w:instrText></w:r>" +
                                 mark("separate") +
                                 R"(<w:commentRangeStart w:id="1"/><w:r><w:t>shown</w:t></w:r>)"
                                 R"(<w:commentRangeEnd w:id="1"/>)";
        Open({{"w:document", "<w:body><w:p>" + text + comment + mark("end") + "</w:p></w:body>"},
              {"w:comments", R"(<w:comment w:id="1"><w:p/></w:comment>)"}});
        // The instruction "x" says nothing about the kind, so the type is set here.
        session_->document.GetMainStory()->GetFieldManager().GetAllFields()[0]->SetType(
            static_cast<uint16_t>(type));
        Save();
        // A program that works out a reference anew replaces its result, and a comment's mark
        // inside would be lost with it, so the mark goes behind the end. A link's result stays,
        // and so does the mark inside of it.
        EXPECT_EQ(GetSaved("document", "<w:p>", "</w:p>"),
                  text + (type == FieldType::REF ? mark("end") + comment : comment + mark("end")));
    }
}

// An answered comment, its answer, and one whose question the user has deleted.
TEST_F(DocxStoryExport, KeepsDiscussions) {
    // The paragraph has an id of eight digits. The part with the discussions knows comments only
    // by that id, not by the comment's own.
    const auto makeComment = [](const std::string& id) {
        return "<w:comment w:id=\"" + id + "\"><w:p w14:paraId=\"0000000" + id +
               "\"><w:r><w:t>a</w:t></w:r></w:p></w:comment>";
    };
    // The first comment is done, and the second answers it.
    const std::string threads =
        R"(<w15:commentEx w15:paraId="00000001" w15:done="1"/>)"
        R"(<w15:commentEx w15:paraId="00000002" w15:paraIdParent="00000001")"
        R"( w15:done="0"/>)";
    // No comment has the paragraph 00000009 that this one names as its question.
    const std::string lost =
        R"(<w15:commentEx w15:paraId="00000003" w15:paraIdParent="00000009" w15:done="0"/>)";
    // Each comment has to be referred to in the text.
    std::string marks;
    for (const char* id : {"1", "2", "3"})
        marks += R"(<w:r><w:commentReference w:id=")" + std::string(id) + R"("/></w:r>)";
    OpenPackage(
        {{"word/document.xml",
          StoryPart::Wrap("w:document", "<w:body><w:p>" + marks + "</w:p></w:body>")},
         {"word/comments.xml",
          StoryPart::Wrap("w:comments", makeComment("1") + makeComment("2") + makeComment("3"))},
         {"word/commentsExtended.xml", "<w15:commentsEx>" + threads + lost + "</w15:commentsEx>"}},
        R"(<Relationship Id="c" Type="/comments" Target="comments.xml"/>)"
        R"(<Relationship Id="t" Type="/commentsExtended" Target="commentsExtended.xml"/>)");
    Save();
    // The third comment stays but loses its question, so that nothing refers to a paragraph that
    // isn't there.
    EXPECT_EQ(GetSaved("commentsExtended", "/wordml\">", "</w15:commentsEx>"),
              threads + R"(<w15:commentEx w15:paraId="00000003" w15:done="0"/>)");
    EXPECT_NE(GetSaved("comments").find(R"(<w:p w14:paraId="00000002">)"), std::string::npos);
}

// Scripts write such styles: one is known by its name, others say themselves on which level of
// their list they are.
TEST_F(DocxStoryExport, KeepsStylesOfScripts) {
    // The id, the name and the level come from the same digit, so a style that gets the wrong
    // level is easy to see.
    const auto makeStyle = [](const std::string& level) {
        return R"(<w:style w:type="paragraph" w:customStyle="1" w:styleId="h)" + level +
               R"("><w:name w:val="h)" + level + R"("/><w:pPr><w:numPr><w:ilvl w:val=")" + level +
               R"("/><w:numId w:val="1"/></w:numPr></w:pPr></w:style>)";
    };
    // The style "Empty" below has no id, and this paragraph refers to it by its name. The
    // reference has to survive the round trip.
    const std::string text = R"(<w:p><w:pPr><w:pStyle w:val="Empty"/></w:pPr></w:p>)";
    // The levels of the list name no styles; only the styles themselves say where they belong. Two
    // of them are needed, since a single one could have the right level by chance.
    Open({{"w:document", "<w:body>" + text + "</w:body>"},
          {"w:styles", R"(<w:style w:type="paragraph" w:customStyle="1"><w:name w:val="Empty"/>)"
                       R"(</w:style>)" +
                           makeStyle("1") + makeStyle("2")},
          {"w:numbering",
           R"(<w:abstractNum w:abstractNumId="0"><w:lvl w:ilvl="1"/><w:lvl w:ilvl="2"/>)"
           R"(</w:abstractNum><w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>)"}});
    Save();
    EXPECT_EQ(GetSaved("document", "<w:body>", "<w:sectPr>"), text);
    const std::string styles = GetSaved("styles");
    for (const std::string& style : {makeStyle("1"), makeStyle("2")})
        EXPECT_NE(styles.find(style), styles.npos) << style << "\n" << styles;
}

// Documents made here name this program's company. Others say what they said before.
TEST_F(DocxStoryExport, KeepsWhatDocumentsSayAboutThemselves) {
    Open({{"w:document", "<w:body><w:p/></w:body>"}});
    // Set by hand, as the opened package has no properties.
    session_->document.GetSummaryProperties().SetRevision(9);
    // The same document is saved both ways. The company appears only if the document wasn't given
    // by a file, while the revision is written either way.
    for (const bool givenByFile : {true, false}) {
        session_->document.GetSummaryProperties().SetGivenByFile(givenByFile);
        Save();
        EXPECT_EQ(GetSaved("docProps/app").find("<Company>") == std::string::npos, givenByFile);
        EXPECT_EQ(GetSaved("docProps/core", "<cp:revision>", "<"), "9");
    }
    // So do those from other kinds of files.
    session_->document.GetSummaryProperties().SetCompanyGiven(true);
    // The document still counts as made here from the last round, so it is this mark alone that
    // keeps the company out.
    Save();
    EXPECT_EQ(GetSaved("docProps/app").find("<Company>"), std::string::npos);
}

}  // namespace
