#include <gtest/gtest.h>

#include <memory>

#include "common/JCValue.h"
#include "ctrl/filter/ExportFilter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageFile.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeFormats.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/DocumentContent.h"
#include "support/DocumentState.h"
#include "support/SmallBitmaps.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/annotations/Comment.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using qro_filter::IFilterListener;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::CellFormat;
using qro_write_filter::WriteExportFilterFactory;
using qro_write_filter::WriteImportFilterFactory;
using test_support::DocumentBuilder;
using test_support::TestFilterSession;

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
    lined.SetUnderlineIndex(document.GetFormatManager().GetUnderlines().Register(
        qro_text::Underline(qro_text::Underline::SINGLE, true, {})));
    ParagraphFormat centred;
    centred.SetLogicalAlign(qro_common::JCValue::CENTER);
    centred.SetSpacingBefore(120);
    centred.SetSpacingAfter(240);
    ParagraphFormat indented;
    indented.SetLeft(720);
    indented.SetHanging(360);
    builder.BeginParagraph(builder.Add(centred));
    builder.AddText(u"Plain ");
    builder.AddText(u"bold", builder.Add(bold));
    builder.AddText(u" red", builder.Add(coloured));
    builder.AddText(u" & <lined>", builder.Add(lined));
    builder.EndParagraph();
    builder.AddParagraph(u"");
    builder.AddParagraph(u"Gr\u00FC\u00DFe \u4E2D\u6587 \U0001F600", builder.Add(indented));
}

void BuildList(qro_write::Document&, DocumentBuilder& builder) {
    ParagraphFormat first;
    first.SetLeft(720);
    first.SetHanging(360);
    ParagraphFormat second;
    second.SetLeft(1440);
    second.SetHanging(360);
    const int list = builder.AddList({{.paragraph = first}, {.paragraph = second}});
    for (const auto& [text, level] :
         {std::pair(u"one", 0), std::pair(u"inner", 1), std::pair(u"two", 0)}) {
        ParagraphFormat item;
        item.SetNumberingRefIndex(builder.AddNumberingRef(list, level));
        builder.AddParagraph(text, builder.Add(item));
    }
    builder.AddParagraph(u"end");
}

void BuildTable(qro_write::Document&, DocumentBuilder& builder) {
    CellFormat wide;
    wide.SetGridSpan(2);
    CellFormat start;
    start.SetVMerge(CellFormat::MERGE_RESTART);
    CellFormat merged;
    merged.SetVMerge(CellFormat::MERGE_CONTINUE);
    builder.BeginTable(-1, {2000, 1500, 3000});
    builder.BeginRow();
    builder.AddCell(u"a", builder.Add(start));
    builder.AddCell(u"b", builder.Add(wide));
    builder.EndRow();
    builder.BeginRow();
    builder.AddCell(u"", builder.Add(merged));
    builder.AddCell(u"c");
    builder.AddCell(u"d");
    builder.EndRow();
    builder.EndTable();
    builder.AddParagraph(u"end");
}

void BuildNotes(qro_write::Document&, DocumentBuilder& builder) {
    builder.BeginParagraph();
    builder.AddText(u"Text");
    builder.AddFootnote(u"below");
    builder.AddText(u" and more");
    builder.AddComment(u"remark", 4).SetAuthor(u"Ann");
    builder.EndParagraph();
    builder.AddParagraph(u"end");
}

void BuildLinks(qro_write::Document&, DocumentBuilder& builder) {
    builder.BeginParagraph();
    builder.AddText(u"See ");
    builder.BeginField();
    builder.AddText(u" HYPERLINK \"http://example.org/?a=1&b=2\" ");
    builder.SeparateField();
    builder.AddText(u"there");
    builder.EndField();
    builder.AddText(u" or ");
    builder.BeginField();
    builder.AddText(u" HYPERLINK \\l \"place\" ");
    builder.SeparateField();
    builder.AddText(u"here");
    builder.EndField();
    builder.EndParagraph();
    const int start = static_cast<int>(builder.AddParagraph(u"The place").GetStart());
    builder.AddBookmark(u"place", start + 4, start + 9);
}

void BuildBox(qro_write::Document& document, DocumentBuilder& builder) {
    builder.BeginParagraph();
    builder.AddText(u"A box ");
    qro_write::Story& box = builder.AddTextBox(builder.AddShape(4000, 2000), u"inside");
    builder.EndParagraph();
    builder.BeginStory(box);
    builder.BeginParagraph();
    auto& drawings = document.GetDrawingGroupContainer();
    const test_support::TemporaryFolder folder;
    qro_drawing::ImageFormat format;
    format.SetImageIndex(drawings.GetImageManager().AddImage(qro_drawing::readImageFile(
        folder.Write("source.gif", {"GIF89a\x01\x00\x01\x00\x00\x00\x00", 13}))));
    qro_drawing::ShapeFormats(builder.AddShape(1440, 720), drawings.GetFormatManager()).Set(format);
    builder.EndParagraph();
    builder.EndStory();
    builder.AddParagraph(u"end");
}

void BuildSections(qro_write::Document&, DocumentBuilder& builder) {
    qro_write::SectionProperties first;
    first.SetPageWidth(12240);
    first.SetPageHeight(15840);
    first.SetDefaultHeader(builder.AddStory(qro_text::NODE_HEADER, u"head").GetId());
    qro_write::SectionProperties second;
    second.SetSectionType(qro_write::SectionProperties::CONTINUOUS);
    second.GetCols().SetCount(2);
    second.SetDefaultFooter(builder.AddStory(qro_text::NODE_FOOTER, u"foot").GetId());
    builder.SetSectionProperties(first);
    builder.AddParagraph(u"one");
    builder.BeginSection(second);
    builder.AddParagraph(u"two");
}

struct Case {
    const char* name;
    void (*build)(qro_write::Document&, DocumentBuilder&);
    std::string_view rtf;
};
constexpr Case CASES[] = {
    {"text", BuildText,
     "{\\colortbl;\\red255\\green0\\blue0;}\\pard\\qc\\sb120\\sa240 Plain {\\b\\fs40 "
     "bold}{\\i\\cf1 "
     " red}{\\ul\\strike\\super  & <lined>}\\par\\pard\\par\\li720\\fi-360 "
     "Gr\\'fc\\'dfe \\u20013?\\u25991? \\u-10179?\\u-8704?\\par"},
    {"list", BuildList,
     "{\\*\\listtable{\\list{\\listlevel\\levelnfc0\\levelstartat1{\\leveltext\\'02\\'00.;}"
     "{\\levelnumbers\\'01;}\\li720\\fi-360}{\\listlevel\\levelnfc0\\levelstartat1"
     "{\\leveltext\\'04\\'00.\\'01.;}{\\levelnumbers\\'01\\'03;}\\li1440\\fi-360}\\listid7}}"
     "{\\*\\listoverridetable{\\listoverride\\listid7\\listoverridecount0\\ls1}}"
     "\\pard\\ls1\\ilvl0 one\\par\\ilvl1 inner\\par\\ilvl0 two\\par\\pard end\\par"},
    {"table", BuildTable,
     "\\trowd\\clvmgf\\cellx2000\\cellx6500\\pard\\intbl a\\cell b\\cell\\row"
     "\\trowd\\clvmrg\\cellx2000\\cellx3500\\cellx6500\\pard\\intbl\\cell c\\cell d\\cell\\row"
     "\\pard end\\par"},
    {"notes", BuildNotes,
     "{\\*\\atrfstart 1}Text{\\super\\chftn{\\footnote below}} and more\\par end\\par"},
    {"links", BuildLinks,
     "See {\\field{\\*\\fldinst HYPERLINK \"http://example.org/?a=1&b=2\" }{\\fldrslt there}} or "
     "{\\field{\\*\\fldinst HYPERLINK \\\\l \"place\" }{\\fldrslt here}}\\par "
     "The {\\*\\bkmkstart place}place{\\*\\bkmkend place}\\par"},
    {"box", BuildBox, ""},
    {"sections", BuildSections,
     "\\paperw12240\\paperh15840\\sectd\\pgwsxn12240\\pghsxn15840{\\header head\\par}one\\par\\sect"
     "\\sectd\\sbknone\\cols2{\\footer foot\\par}two\\par"},
};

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
        EXPECT_EQ(opened.Import(*filter), IFilterListener::SUCCESS) << name;
        return test_support::DescribeContent(opened.document);
    };
    for (const Case& item : CASES) {
        TestFilterSession session(folder.GetPath("new"), folder.GetPath());
        qro_write_filter::DocxImportFilter::ConfirmDefaultFormats(session.document);
        DocumentBuilder builder(session.document);
        item.build(session.document, builder);
        const std::string content = test_support::DescribeContent(session.document);
        std::cout << "=== " << item.name << "\n" << content;
        for (const auto& [ending, format] : {std::pair(".docx", WriteExportFilterFactory::DOCX),
                                             std::pair(".doc", WriteExportFilterFactory::DOC),
                                             std::pair(".html", WriteExportFilterFactory::HTML)}) {
            const std::string name = std::string(item.name) + ending;
            session.ends.clear();
            const std::unique_ptr<qro_filter::ExportFilter> filter(
                WriteExportFilterFactory().Create(format));
            filter->Init(&session, new test_support::SmallBitmaps, folder.GetPath(name), &session);
            ASSERT_TRUE(filter->DoFilter()) << name;
            EXPECT_EQ(test_support::FindDifference(content, open(name)), "") << name;
        }
        const std::string rtf = std::string(item.name) + ".rtf";
        folder.Write(rtf, "{\\rtf1\\ansi\\ansicpg1252\\fs24 " + std::string(item.rtf) + "}");
        EXPECT_EQ(test_support::FindDifference(content, open(rtf)), "") << rtf;
    }
}

}  // namespace
