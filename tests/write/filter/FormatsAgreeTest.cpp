/*
 * Checks that one document says the same in DOCX, DOC, HTML and RTF. A build function makes the
 * document in memory, and its description becomes the expected text. The export filters write it
 * to three files, each of which is imported into a fresh session, described and compared. RTF is
 * not exported here: the case brings RTF written by hand, which must import to the same
 * description, so whoever changes a build function has to change that RTF too. HTML can't hold
 * everything, so both sides of its comparison first lose the same things.
 */
#include <gtest/gtest.h>

#include <memory>
#include <regex>

#include "common/JCValue.h"
#include "ctrl/filter/ExportFilter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageFile.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeFormats.h"
#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/DocumentContent.h"
#include "support/DocumentState.h"
#include "support/SmallBitmaps.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/annotations/Comment.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/Style.h"

namespace {

using qro_filter::IFilterListener;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::CellFormat;
using qro_write_filter::WriteExportFilterFactory;
using qro_write_filter::WriteImportFilterFactory;
using test_support::DocumentBuilder;
using test_support::TestFilterSession;

// Sizes are in points and distances in twips, as the RTF of the case shows: size 20 stands beside
// \fs40, which counts half points, and the left indent of 720 beside \li720.
void BuildText(qro_write::Document& document, DocumentBuilder& builder) {
    RunFormat bold;
    bold.SetBold(true);
    bold.SetSize(20);
    RunFormat coloured;
    coloured.SetItalic(true);
    coloured.SetColor(qro_common::ColorValue::Rgb(255, 0, 0));
    RunFormat lined;
    lined.SetStrike(true);
    lined.SetVertAlign(RunFormat::SUPERSCRIPT);
    // The run format holds only an index, so the underline has to be registered in the pool of the
    // very document that will use it.
    lined.SetUnderlineIndex(document.GetFormatManager().GetUnderlines().Register(
        qro_text::Underline(qro_text::Underline::SINGLE, true, {})));
    RunFormat small;
    small.SetSmallCaps(RunFormat::TOGGLE_ON);
    small.SetSpacing(40);
    // This is an index and not a colour. It has to agree with \highlight2 in the RTF, where entry
    // 0 of the colour table is empty, entry 1 is red and entry 2 is 255, 255, 0, which is yellow.
    small.SetHightlightColor(7);
    const int font = qro_common::FontManager::instance->GetFontIndex("Courier New");
    small.SetRunFontsIndex(document.GetFormatManager().GetRunFonts().Register(
        {font, font, font, font, qro_text::RunFonts::HINT_DEFAULT, 0}));
    ParagraphFormat centred;
    centred.SetLogicalAlign(qro_common::JCValue::CENTER);
    centred.SetSpacingBefore(120);
    centred.SetSpacingAfter(240);
    ParagraphFormat indented;
    indented.SetLeft(720);
    indented.SetHanging(360);
    indented.SetRight(500);
    // RTF tells an exact line height by a negative number, so 360 with RULE_EXACT is \sl-360
    // there.
    indented.SetSpacingLine(360);
    indented.SetSpacingRule(ParagraphFormat::RULE_EXACT);
    indented.SetKeepNext(true);
    indented.SetPageBreakBefore(true);
    builder.BeginParagraph(builder.Add(centred));
    builder.AddText(u"Plain ");
    builder.AddText(u"bold", builder.Add(bold));
    builder.AddText(u" red", builder.Add(coloured));
    // The ampersand and the angle brackets are markup in DOCX and HTML, so they come back only if
    // the writers escape them.
    builder.AddText(u" & <lined>", builder.Add(lined));
    builder.EndParagraph();
    builder.AddParagraph(u"");
    builder.AddParagraph(u"a\tb", -1, builder.Add(small));
    // Each group of characters takes another way through RTF: the umlaut and the sharp s are bytes
    // of code page 1252, the Chinese characters are signed 16-bit numbers, and the last one is a
    // surrogate pair. Its halves 0xD83D and 0xDE00 are 55357 and 56832, which less 65536 give the
    // -10179 and -8704 of the case.
    builder.AddParagraph(u"Gr\u00FC\u00DFe \u4E2D\u6587 \U0001F600", builder.Add(indented));
}

// A heading, as all of it is marked.
void BuildHebrew(qro_write::Document& document, DocumentBuilder& builder) {
    ParagraphFormat paragraph;
    paragraph.SetBidi(true);
    RunFormat run;
    run.SetRtl(true);
    // Right-to-left text takes its weight and size from the complex-script settings, so these are
    // set and the plain ones are not. The RTF says the same with \ab and \afs40.
    run.SetBoldCs(true);
    run.SetSizeCs(20);
    const int font = qro_common::FontManager::instance->GetFontIndex("Courier New");
    run.SetRunFontsIndex(document.GetFormatManager().GetRunFonts().Register(
        {font, font, font, font, qro_text::RunFonts::HINT_DEFAULT, 0}));
    // Brackets and digits have no right-to-left direction of their own, so the mark on the run has
    // to cover them too.
    builder.AddParagraph(u"\u05D0\u05D1 (2024) \u05D2\u05D3", builder.Add(paragraph),
                         builder.Add(run));
}

void BuildList(qro_write::Document&, DocumentBuilder& builder) {
    ParagraphFormat first;
    first.SetLeft(720);
    first.SetHanging(360);
    ParagraphFormat second;
    second.SetLeft(1440);
    second.SetHanging(360);
    // The two entries are levels 0 and 1. The indents belong to the levels, so the items below
    // hold nothing but a reference to list and level, while the RTF repeats the indents at the
    // paragraphs.
    const int list = builder.AddList({{.paragraph = first}, {.paragraph = second}});
    for (const auto& [text, level] :
         {std::pair(u"one", 0), std::pair(u"inner", 1), std::pair(u"two", 0)}) {
        ParagraphFormat item;
        item.SetNumberingRefIndex(builder.AddNumberingRef(list, level));
        builder.AddParagraph(text, builder.Add(item));
    }
    // A plain paragraph after the list shows that the numbering stops.
    builder.AddParagraph(u"end");
}

// The grid has three columns. In the first row "a" fills one and "b" spans the other two; in the
// second an empty cell continues the merge that "a" began, followed by "c" and "d". RTF gives
// right edges instead of widths: 2000, then 2000 + 1500 = 3500, then 3500 + 3000 = 6500, which is
// also where "b" ends.
void BuildTable(qro_write::Document& document, DocumentBuilder& builder) {
    CellFormat wide;
    wide.SetGridSpan(2);
    CellFormat start;
    start.SetVMerge(CellFormat::MERGE_RESTART);
    CellFormat merged;
    merged.SetVMerge(CellFormat::MERGE_CONTINUE);
    builder.BeginTable(-1, {2000, 1500, 3000});
    builder.BeginRow();
    builder.AddCell(u"a", builder.Add(start));
    wide.SetAlign(CellFormat::ALIGN_CENTER);
    qro_write::Shade shade;
    shade.SetFill(qro_common::ColorValue::Rgb(0, 255, 0));
    wide.SetShadeIndex(document.GetFormatManager().GetShades().Register(shade));
    builder.AddCell(u"b", builder.Add(wide));
    builder.EndRow();
    builder.BeginRow();
    // A merged cell still takes its place in the row. Without it "c" would slide into the first
    // column.
    builder.AddCell(u"", builder.Add(merged));
    builder.AddCell(u"c");
    builder.AddCell(u"d");
    builder.EndRow();
    builder.EndTable();
    builder.AddParagraph(u"end");
}

void BuildNotes(qro_write::Document& document, DocumentBuilder& builder) {
    builder.BeginParagraph();
    builder.AddText(u"Text");
    builder.AddFootnote(u"below");
    builder.AddText(u" and more");
    // The comment covers the 14 characters before it: 4 of "Text", 1 for the mark of the footnote
    // and 9 of " and more". In the RTF \atrfstart therefore stands before "Text".
    qro_write::Comment& comment = builder.AddComment(u"remark", 14);
    comment.SetAuthor(u"Ann");
    builder.EndParagraph();
    // A comment's text may repeat its mark.
    builder.BeginStory(*document.GetStory(comment.GetId()));
    qro_write::NodeUtils::AppendCommentRefNode(builder.BeginParagraph(), nullptr, 0, &comment);
    builder.AddText(u"marked");
    builder.EndParagraph();
    // Until here the builder writes into the comment's story. Only after this does "end" land in
    // the body again.
    builder.EndStory();
    builder.AddParagraph(u"end");
}

void BuildLinks(qro_write::Document&, DocumentBuilder& builder) {
    builder.BeginParagraph();
    builder.AddText(u"See ");
    builder.BeginField();
    // What stands before SeparateField is the instruction, and what follows is the text that
    // readers see. The address has an ampersand, which HTML and XML must escape and the importers
    // must turn back.
    builder.AddText(u" HYPERLINK \"http://example.org/?a=1&b=2\" ");
    builder.SeparateField();
    builder.AddText(u"there");
    builder.EndField();
    builder.AddText(u" or ");
    builder.BeginField();
    // This link leads to the bookmark that is added at the end of the function, so readers meet
    // the link before its target.
    builder.AddText(u" HYPERLINK \\l \"place\" ");
    builder.SeparateField();
    builder.AddText(u"here");
    builder.EndField();
    builder.EndParagraph();
    // "The " takes 4 characters and "place" 5, so the bookmark runs from start + 4 to start + 9.
    const int start = static_cast<int>(builder.AddParagraph(u"The place").GetStart());
    builder.AddBookmark(u"place", start + 4, start + 9);
}

void BuildBox(qro_write::Document& document, DocumentBuilder& builder) {
    // DOC files can't have text boxes in a line of text.
    qro_write::ShapePosition floating;
    floating.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    builder.BeginParagraph();
    builder.AddText(u"A box ");
    // This shape has a position and floats, while the picture below is added without one and so
    // stands in the line of text inside the box.
    qro_write::Story& box = builder.AddTextBox(builder.AddShape(4000, 2000, &floating), u"inside");
    builder.EndParagraph();
    builder.BeginStory(box);
    builder.BeginParagraph();
    auto& drawings = document.GetDrawingGroupContainer();
    const test_support::TemporaryFolder folder;
    qro_drawing::ImageFormat format;
    // The file has only the signature of a PNG and then some words. The RTF carries just the eight
    // bytes of the signature, so the descriptions can agree only because they don't depend on the
    // bytes of a picture.
    format.SetImageIndex(drawings.GetImageManager().AddImage(
        qro_drawing::readImageFile(folder.Write("picture.png", "\x89PNG\r\n\x1a\n and more"))));
    qro_drawing::AutoShape& picture = builder.AddShape(1440, 720);
    picture.SetShapeType(qro_drawing::ShapeValue::PICTURE_FRAME);
    qro_drawing::ShapeFormats(picture, drawings.GetFormatManager()).Set(format);
    builder.EndParagraph();
    builder.EndStory();
    builder.AddParagraph(u"end");
}

void BuildSections(qro_write::Document&, DocumentBuilder& builder) {
    qro_write::SectionProperties first;
    first.SetPageWidth(12240);
    first.SetPageHeight(15840);
    first.SetLeftMargin(1000);
    // A header is a story of its own, and the section refers to it by its id.
    first.SetDefaultHeader(builder.AddStory(qro_text::NODE_HEADER, u"head").GetId());
    qro_write::SectionProperties second;
    second.SetSectionType(qro_write::SectionProperties::CONTINUOUS);
    second.GetCols().SetCount(2);
    second.SetDefaultFooter(builder.AddStory(qro_text::NODE_FOOTER, u"foot").GetId());
    // This replaces the empty properties that the test has given to the first section.
    // BeginSection then starts the second one.
    builder.SetSectionProperties(first);
    builder.AddParagraph(u"one");
    builder.BeginSection(second);
    builder.AddParagraph(u"two");
}

// The name also becomes the name of the files, so it has to differ from case to case. The RTF is
// only the body: the test puts a header before it that sets code page 1252 and \fs24, which is 12
// points, and closes the group.
struct Case {
    const char* name;
    void (*build)(qro_write::Document&, DocumentBuilder&);
    std::string_view rtf;
};
// Some strings need care when they change. An escape such as \'df takes exactly two digits, so the
// "e" after it is text again. The text of the second list level has a length of four: number, dot,
// number, dot, as in "1.1.".
constexpr Case CASES[] = {
    {"text", BuildText,
     "{\\fonttbl{\\f1 Courier "
     "New;}}{\\colortbl;\\red255\\green0\\blue0;\\red255\\green255\\blue0;}"
     "\\pard\\qc\\sb120\\sa240 Plain {\\b\\fs40 "
     "bold}{\\i\\cf1 "
     " red}{\\ul\\strike\\super  & <lined>}\\par\\pard\\par{\\f1\\scaps\\expndtw40\\highlight2 "
     "a\\tab b\\par}\\li720\\fi-360\\ri500\\sl-360\\slmult0\\keepn\\pagebb "
     "Gr\\'fc\\'dfe \\u20013?\\u25991? \\u-10179?\\u-8704?\\par"},
    {"hebrew", BuildHebrew,
     "{\\fonttbl{\\f1 Courier New;}}\\pard\\rtlpar\\f1\\rtlch\\af1\\ab\\afs40 \\u1488?\\u1489? "
     "(2024) \\u1490?\\u1491?\\par"},
    {"list", BuildList,
     "{\\*\\listtable{\\list{\\listlevel\\levelnfc0\\levelstartat1{\\leveltext\\'02\\'00.;}"
     "{\\levelnumbers\\'01;}\\li720\\fi-360}{\\listlevel\\levelnfc0\\levelstartat1"
     "{\\leveltext\\'04\\'00.\\'01.;}{\\levelnumbers\\'01\\'03;}\\li1440\\fi-360}\\listid7}}"
     "{\\*\\listoverridetable{\\listoverride\\listid7\\listoverridecount0\\ls1}}"
     "\\pard\\ls1\\li720\\fi-360 one\\par\\ilvl1\\li1440 inner\\par\\ilvl0\\li720 two\\par\\pard "
     "end\\par"},
    {"table", BuildTable,
     "{\\colortbl;\\red0\\green255\\blue0;}"
     "\\trowd\\clvmgf\\cellx2000\\clvertalc\\clcbpat1\\cellx6500\\pard\\intbl a\\cell b\\cell\\row"
     "\\trowd\\clvmrg\\cellx2000\\cellx3500\\cellx6500\\pard\\intbl\\cell c\\cell d\\cell\\row"
     "\\pard end\\par"},
    {"notes", BuildNotes,
     "{\\*\\atrfstart 1}Text{\\super\\chftn{\\footnote below}} and more{\\*\\atrfend 1}"
     "{\\*\\atnauthor Ann}\\chatn{\\*\\annotation remark\\par{\\*\\atnref 1}marked}\\par end\\par"},
    {"links", BuildLinks,
     "See {\\field{\\*\\fldinst  HYPERLINK \"http://example.org/?a=1&b=2\" }{\\fldrslt there}} or "
     "{\\field{\\*\\fldinst  HYPERLINK \\\\l \"place\" }{\\fldrslt here}}\\par "
     "The {\\*\\bkmkstart place}place{\\*\\bkmkend place}\\par"},
    {"box", BuildBox,
     "A box {\\shp{\\*\\shpinst\\shpleft0\\shptop0\\shpright4000\\shpbottom2000\\shpwr2{\\sp{\\sn "
     "shapeType}{\\sv 1}}{\\shptxt inside\\par{\\pict\\pngblip\\picwgoal1440\\pichgoal720 "
     "89504e470d0a1a0a}\\par}}}\\par end\\par"},
    {"sections", BuildSections,
     "\\sectd\\pgwsxn12240\\pghsxn15840\\marglsxn1000{\\header head\\par}one\\par\\sect"
     "\\sectd\\sbknone\\cols2{\\footer foot\\par}two\\par"},
};

// What HTML files leave out, and with it what belongs to it in the lines below.
std::string LeaveOutForHtml(std::string content) {
    // The patterns run in this order, each on what the one before has left. The bracketed marks
    // must go first: the second pattern would find the word in "[comment]" and take the rest of
    // that line with it. That pattern also removes the lines below that are indented further than
    // the one it found. Links to places lose their braces but keep their text.
    static const std::pair<std::regex, const char*> UNSAID[] = {
        {std::regex("\\[(\\*|comment)\\]"), ""},
        {std::regex("( *)(pages|header|footer|note|comment|text box|bookmark) ?.*\n(\\1 +.*\n)*"),
         ""},
        {std::regex(" listed at .*\" [0-9]+"), ""},
        {std::regex(" begins a merge| is merged"), ""},
        {std::regex("\\{ HYPERLINK \\\\l [^|]*\\|([^}]*)\\}"), "$1"},
        {std::regex(" small capitals| spaced [0-9]+| kept with next| on a new page"), ""},
        {std::regex("\\\\t"), "        "},
        // All shapes are pictures in a line.
        {std::regex("shape .*"), "shape"},
    };
    for (const auto& [unsaid, instead] : UNSAID)
        content = std::regex_replace(content, unsaid, instead);
    return content;
}

TEST(FormatsAgree, onWhatADocumentSays) {
    qro_ni::StartUp();
    test_support::StartTestFonts();
    const test_support::TemporaryFolder folder;
    const auto open = [&](const std::string& name) {
        const std::string path = folder.GetPath(name);
        TestFilterSession opened(path, folder.GetPath());
        WriteImportFilterFactory factory;
        const std::unique_ptr<qro_filter::ImportFilter> filter(
            factory.Create(path, factory.FindFileType(path)));
        // The lambda returns a value, and ASSERT macros work only in functions that return
        // nothing. After a failed import the comparison goes on with whatever was read.
        EXPECT_EQ(opened.Import(*filter), IFilterListener::SUCCESS) << name;
        return test_support::DescribeContent(opened.document);
    };
    const auto expect = [&](const std::string& name, const std::string& content) {
        const bool isHtml = name.ends_with(".html");
        const std::string actual = open(name);
        // What was read goes through the same patterns as what was expected, since some of them
        // rewrite text instead of removing it: a tab becomes eight blanks, and a shape keeps only
        // its name.
        const std::string difference =
            isHtml ? test_support::FindDifference(LeaveOutForHtml(content), LeaveOutForHtml(actual))
                   : test_support::FindDifference(content, actual);
        // This doesn't end the test, so one run reports the differences of all formats and cases.
        if (!difference.empty())
            ADD_FAILURE() << name << '\n' << difference;
    };
    for (const Case& item : CASES) {
        TestFilterSession session(folder.GetPath("new"), folder.GetPath());
        qro_write_filter::DocxImportFilter::ConfirmDefaultFormats(session.document);
        DocumentBuilder builder(session.document);
        builder.SetSectionProperties({});
        builder.SetDefaultStyle(builder.AddStyle(qro_write::Style::PARAGRAPH, u"Normal"));
        item.build(session.document, builder);
        // The description is made before any export, so nothing that a filter might do to the
        // document can change what is expected.
        const std::string content = test_support::DescribeContent(session.document);
        for (const auto& [ending, format] : {std::pair(".docx", WriteExportFilterFactory::DOCX),
                                             std::pair(".doc", WriteExportFilterFactory::DOC),
                                             std::pair(".html", WriteExportFilterFactory::HTML)}) {
            const std::string name = std::string(item.name) + ending;
            // The session is the listener too and collects how each export ended, so it is emptied
            // for every format.
            session.ends.clear();
            const std::unique_ptr<qro_filter::ExportFilter> filter(
                WriteExportFilterFactory().Create(format));
            filter->Init(&session, new test_support::SmallBitmaps, folder.GetPath(name), &session);
            // Without a file there is nothing to compare, so a failed export ends the test.
            ASSERT_TRUE(filter->DoFilter()) << name;
            expect(name, content);
        }
        const std::string rtf = std::string(item.name) + ".rtf";
        folder.Write(rtf, "{\\rtf1\\ansi\\ansicpg1252\\fs24 " + std::string(item.rtf) + "}");
        expect(rtf, content);
    }
}

}  // namespace
