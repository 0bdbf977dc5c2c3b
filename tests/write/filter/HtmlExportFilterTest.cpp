/*
 * Saves documents as HTML pages and checks them chiefly by opening the page again with the HTML
 * import filter, so that text, looks, links and tables are compared as content and not as markup.
 * The fixture holds a folder, a session with a document and a builder that fills it; Save writes
 * that document, and Reopen saves it and reads the page into a new session. The page is searched
 * as text where the markup itself matters, as with the addresses of links and pictures. The
 * picture tests also watch the files beside the page, which have to outlast a failed save and are
 * tidied up after a good one.
 */
#include "write/filter/html/write/HtmlExportFilter.h"

#include <fcntl.h>
#include <unistd.h>

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <memory>
#include <set>
#include <sstream>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageFile.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeFormats.h"
#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/FieldTexts.h"
#include "support/SmallBitmaps.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/html/read/HtmlImportFilter.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace {

using qro_filter::IFilterListener;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::Style;
using test_support::TestFilterSession;

class HtmlExportFilter : public testing::Test {
protected:
    // Fonts and platform are shared by the whole process, so they are started once for all tests,
    // before the first fixture makes a document.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Returns how the filter says it ended. The ends of earlier saves are dropped first, as a test
    // may save several times. The filter has to report exactly one end, and this must be SUCCESS
    // just when DoFilter returns true.
    int Save(const std::string& name = "a.html") {
        session_.ends.clear();
        qro_write_filter::HtmlExportFilter filter;
        filter.Init(&session_, new test_support::SmallBitmaps, folder_.GetPath(name), &session_);
        const bool saved = filter.DoFilter();
        EXPECT_EQ(session_.ends.size(), 1u);
        EXPECT_EQ(saved, session_.ends[0] == IFilterListener::SUCCESS);
        return session_.ends[0];
    }
    // Saves as a.html, in place of any earlier page of that name, and reads it into a session of
    // its own, so the document in session_ stays as it was built. The caller must hold the result
    // for as long as it uses the document in it.
    std::unique_ptr<TestFilterSession> Reopen() {
        EXPECT_EQ(Save(), IFilterListener::SUCCESS);
        auto opened = std::make_unique<TestFilterSession>(folder_.GetPath("a.html"));
        qro_write_filter::HtmlImportFilter filter;
        EXPECT_EQ(opened->Import(filter), IFilterListener::SUCCESS);
        return opened;
    }

    // Each run with the name of its styles and what it looks like.
    static std::string DescribeLooks(qro_write::Document& document) {
        std::ostringstream looks;
        qro_write_filter::WriteFormatResolveHandler formats(document);
        const auto getName = [&](int style) {
            const Style* found = document.GetStyleManager().GetStyle(style);
            return found ? qro_base::ToUtf8(found->GetName()) : std::string("-");
        };
        // A lambda can't name itself, so it is handed to itself as an argument. The return type
        // has to be written out, because the call inside comes before it could be deduced.
        const auto visit = [&](auto& self, const qro_text::Node& node) -> void {
            // The resolver works on a stack of nodes. When a text node is reached, its paragraph
            // and all other ancestors have been pushed, and their formats count. Each push needs
            // its PopNode after the children, or the formats of one paragraph would reach into the
            // next.
            formats.PushNode(&node);
            if (node.GetNodeType() == qro_text::NODE_TEXT) {
                const auto& paragraph =
                    static_cast<const qro_text::ParagraphNode&>(*node.GetParent());
                std::u16string text;
                uint64_t remaining = node.GetSize();
                paragraph.FillContents(text, node.GetStart(), remaining);
                const auto& run = formats.GetRunResolver();
                const auto& block = formats.GetParagraphResolver();
                // An index alone doesn't mean a line: a run may refer to an underline of type NONE
                // to switch off the one of its style.
                const int underline = run.GetUnderlineIndex();
                const bool isLined =
                    underline >= 0 &&
                    document.GetFormatManager().GetUnderlines().Get(underline)->GetType() !=
                        qro_text::Underline::NONE;
                const auto color = run.GetColor().GetRGB(nullptr, nullptr);
                // After the text come the styles of paragraph and run, the size, the marks that
                // apply and the colour. The numbers behind it are left indent, first line indent,
                // space after, line spacing with its rule, and alignment.
                looks << qro_base::ToUtf8(text) << ": " << getName(block.GetStyleIndex()) << '/'
                      << getName(run.GetStyleIndex()) << ' ' << run.GetSize()
                      << (run.IsBold() ? " bold" : "") << (run.IsItalic() ? " italic" : "")
                      << (run.GetVertAlign() == RunFormat::SUPERSCRIPT ? " raised" : "")
                      << (run.IsStrike() ? " struck" : "") << (isLined ? " lined" : "") << " #"
                      << std::hex << color.Pack() << std::dec << ' ' << block.GetLeftIndent(false)
                      << ' ' << block.GetFirstLineIndent() << ' ' << block.GetSpacingAfterValue()
                      << ' ' << block.GetSpacingLine() << '/' << block.GetSpacingRule() << ' '
                      << block.GetAlign(false) << '\n';
            }
            // Text and other leaves are no composite nodes, so the cast gives null and the descent
            // ends there.
            if (const auto* parent = dynamic_cast<const qro_text::CompositeNode*>(&node)) {
                for (int index = 0; index < parent->GetChildCount(); ++index)
                    self(self, *parent->GetChildNode(index));
            }
            formats.PopNode();
        };
        visit(visit, *document.GetMainStory()->GetRootNode());
        return looks.str();
    }

    // The order of these members matters: the session needs the path of the folder, and the
    // builder needs the document of the session.
    test_support::TemporaryFolder folder_;
    TestFilterSession session_{folder_.GetPath("a.docx"), folder_.GetPath()};
    test_support::DocumentBuilder builder_{session_.document};
};

TEST_F(HtmlExportFilter, keepsEveryCharacterOfTheText) {
    RunFormat bold;
    bold.SetBold(true);
    const int boldIndex = builder_.Add(bold);
    // HTML folds blanks that follow each other and drops those at the edges of a block, so the
    // filter has to write them in a way that keeps them.
    builder_.AddParagraph(u" two  blanks   and more ");
    builder_.AddParagraph(u"<b>&amp; \"\u00A0\u00E9\U0001F600\u4E2D</b> -->");
    builder_.AddParagraph(u"");
    builder_.BeginParagraph();
    // Here the blanks meet where one run ends and the next begins, so looking at a single run is
    // not enough to see that they are neighbours.
    builder_.AddText(u"blanks ");
    builder_.AddText(u" at", boldIndex);
    builder_.AddText(u" edges ");
    builder_.EndParagraph();
    qro_text::ParagraphNode& lines = builder_.BeginParagraph();
    using qro_text::NodeUtils;
    const auto addBreak = [&] {
        NodeUtils::AppendLineBreakNode(lines, nullptr, qro_text::NodeValue::CLEAR_NONE, -1);
    };
    // The paragraph begins with a break and ends with two. HTML gives a break at the very end of a
    // block no line of its own, so the last one is easily lost.
    addBreak();
    builder_.AddText(u"a");
    qro_write::NodeUtils::AppendSoftHyphenNode(lines, nullptr, boldIndex);
    builder_.AddText(u"b ");
    addBreak();
    addBreak();
    builder_.EndParagraph();
    const std::u16string text = session_.GetBodyText();
    EXPECT_EQ(Reopen()->GetBodyText(), text);
}

TEST_F(HtmlExportFilter, showsSymbolsWithoutTheirFont) {
    auto& formats = session_.document.GetFormatManager();
    const auto addFont = [&](const char* name) {
        const int font = qro_common::FontManager::instance->Register(name);
        return formats.GetRunFonts().Register({font, font, font, font, 0, 0});
    };
    const int wingdings = addFont("Wingdings");
    RunFormat arrows;
    arrows.SetRunFontsIndex(wingdings);
    qro_text::ParagraphNode* paragraph = &builder_.BeginParagraph();
    const auto addSymbol = [&](int fonts, char16_t character) {
        qro_write::NodeUtils::AppendSymbolNode(*paragraph, fonts, character, builder_.Add(arrows),
                                               nullptr);
    };
    // Codes come with 0xF000 added or without it, and both kinds have to be found: 0xF0FC becomes
    // a check mark and 0x31 a folder.
    addSymbol(wingdings, 0xF0FC);
    addSymbol(wingdings, 0x31);
    addSymbol(addFont("Symbol"), 0xF0D3);
    // This is ordinary text in a private code and not a symbol node. Only the font of its run
    // tells that it is an arrow.
    builder_.AddText(u"\uF0E0", builder_.Add(arrows));
    builder_.EndParagraph();
    EXPECT_EQ(Reopen()->GetBodyText(), u"\u2713\U0001F5C1\u00A9\u2192\n");
    // The characters are ordinary Unicode now. With the old font still named, a browser that has
    // it could draw other signs for them.
    EXPECT_EQ(folder_.Read("a.html").find("Wingdings"), std::string::npos);

    paragraph = &builder_.BeginParagraph();
    // Nothing is known about the signs of this font, so the code has to stay as it is, and the
    // page must name the font or nobody could show it.
    addSymbol(addFont("Own Symbols"), 0xF041);
    builder_.EndParagraph();
    EXPECT_TRUE(Reopen()->GetBodyText().ends_with(u"\uF041\n"));
    EXPECT_NE(folder_.Read("a.html").find("font-family:'Own Symbols'"), std::string::npos);
}

TEST_F(HtmlExportFilter, keepsStylesAndLooks) {
    RunFormat small;
    small.SetSize(9);
    RunFormat blue;
    blue.SetColor(qro_common::ColorValue::Rgb(0, 0, 255));
    RunFormat large;
    large.SetSize(20);
    large.SetBold(true);
    ParagraphFormat spaced;
    spaced.SetSpacingAfter(200);
    spaced.SetSpacingLine(300);
    ParagraphFormat indented;
    indented.SetLeft(720);
    indented.SetHanging(360);
    const int normal =
        builder_.AddStyle(Style::PARAGRAPH, u"normal", -1, {.run = small, .paragraph = spaced});
    // Paragraphs without a style take their looks from this one. In the description they still
    // have "-" as their style, as the last paragraph shows.
    builder_.SetDefaultStyle(normal);
    // The name begins with a digit and holds braces and a closing tag, which would end a rule or
    // the whole style sheet if written as they are. It must still come back unchanged. The style
    // takes its spacing from its parent and replaces the size of 9 with 20.
    const int title = builder_.AddStyle(Style::PARAGRAPH, u"1. title {x} </style>", normal,
                                        {.run = large, .paragraph = indented});
    const qro_write::FormatManager& formats = session_.document.GetFormatManager();
    using qro_text::Underline;
    blue.SetUnderlineIndex(
        formats.GetUnderlines().Register(Underline(Underline::SINGLE, true, {})));
    const int strong = builder_.AddStyle(Style::CHARACTER, u"blue text", -1, {.run = blue});

    ParagraphFormat heading;
    heading.SetStyleIndex(title);
    ParagraphFormat exact;
    exact.SetSpacingLine(480);
    exact.SetSpacingRule(ParagraphFormat::RULE_EXACT);
    exact.SetSpacingAfter(0);
    exact.SetLogicalAlign(qro_common::JCValue::CENTER);
    RunFormat plain;
    plain.SetBold(false);
    plain.SetStyleIndex(strong);
    RunFormat linked;
    linked.SetStyleIndex(strong);
    // The registered underline is an empty one. It differs from having no index, since it takes
    // away the line that the character style brings.
    plain.SetUnderlineIndex(formats.GetUnderlines().Register(Underline()));
    RunFormat raised;
    raised.SetVertAlign(RunFormat::SUPERSCRIPT);
    raised.SetItalic(true);
    raised.SetStrike(true);
    builder_.BeginParagraph(builder_.Add(heading));
    builder_.AddText(u"title");
    builder_.AddText(u"light", builder_.Add(plain));
    builder_.AddText(u"line", builder_.Add(linked));
    builder_.EndParagraph();
    builder_.AddParagraph(u"raised", builder_.Add(exact), builder_.Add(raised));
    builder_.AddParagraph(u"normal");

    // The description is compared with fixed text before the page is written. Otherwise a setting
    // that is lost in both documents would go unnoticed.
    const std::string looks = DescribeLooks(session_.document);
    // "light" shows how the layers add up: size 20 comes from the title style and the colour from
    // the character style, while its own format removes both bold and the line, which "line"
    // keeps. Packed colours have blue in the highest byte, so #ff0000 is blue.
    EXPECT_EQ(looks,
              "title: 1. title {x} </style>/- 20 bold #0 720 -360 200 300/0 0\n"
              "light: 1. title {x} </style>/blue text 20 #ff0000 720 -360 200 300/0 0\n"
              "line: 1. title {x} </style>/blue text 20 bold lined #ff0000 720 -360 200 300/0 0\n"
              "raised: -/- 9 italic raised struck #0 0 0 0 480/2 1\n"
              "normal: -/- 9 #0 0 0 200 300/0 0\n");
    EXPECT_EQ(DescribeLooks(Reopen()->document), looks);
}

TEST_F(HtmlExportFilter, keepsLinks) {
    // Only the first four come back as fields. The tip of the first is dropped, and the part after
    // \l in the third is joined to the address with a "#". The last two leave only the words they
    // show.
    const std::u16string_view instructions[] = {
        u" HYPERLINK \"http://a.b/c?d='e'&f=g\" \\o \"a tip\" ",
        u" HYPERLINK \"mailto:a@b.c\" ",
        u" HYPERLINK \"http://a.b/\" \\l \"part\" ",
        u" HYPERLINK \"c.docx\" ",
        // It would run when somebody clicks.
        u" HYPERLINK \" Java\tScript:alert(1)\" ",
        u" PAGE ",
    };
    for (const std::u16string_view instruction : instructions) {
        builder_.BeginParagraph();
        builder_.AddText(u"see ");
        builder_.BeginField();
        builder_.AddText(instruction);
        builder_.SeparateField();
        builder_.AddText(u"this");
        builder_.EndField();
        builder_.AddText(u" or that");
        builder_.EndParagraph();
    }
    const auto opened = Reopen();
    EXPECT_EQ(
        test_support::DescribeFields(*opened->document.GetMainStory()),
        (std::vector<std::string>{
            " HYPERLINK \"http://a.b/c?d='e'&f=g\" |this", " HYPERLINK \"mailto:a@b.c\" |this",
            " HYPERLINK \"http://a.b/#part\" |this", " HYPERLINK \"c.docx\" |this"}));
    // The last paragraph had the PAGE field. The field is gone, but its result "this" still stands
    // in its place in the sentence.
    EXPECT_TRUE(opened->GetBodyText().ends_with(u"\nsee this or that\n"));
    const std::string page = folder_.Read("a.html");
    EXPECT_NE(page.find("href=\"c.docx\""), page.npos);
    // Browsers skip a blank before the scheme and a tab inside it, and they don't mind its case,
    // so the search is for what the script calls and not for the scheme.
    EXPECT_EQ(page.find("alert"), page.npos);
}

TEST_F(HtmlExportFilter, keepsLinksToPlacesInThePageAndToItsNeighbours) {
    // The page mixes cases: a target written with percent signs whose name is plain text, a link
    // to a place that doesn't exist, an id that is used twice, an id on the table that no link
    // names, and an anchor after the last paragraph.
    const std::string path = folder_.Write(
        "a.html",
        R"(<a href="#one">1</a> <a href="#caf%C3%A9">2</a> <a href="#end">3</a>)"
        R"(<a href="#none">4</a> <a href="b/c.html?d#e">5</a><h1 id="one">One</h1>)"
        R"(<table id="x"><tr><td>a<td><a name="café"></a><strong id="one">b</strong></table>)"
        R"(<p>last</p><a name="end"></a>)");
    // The second round reads the page that the first has written over the original, so whatever
    // the export loses or doubles shows up there.
    for (int journey = 0; journey < 2; ++journey) {
        TestFilterSession opened(path);
        qro_write_filter::HtmlImportFilter import;
        ASSERT_EQ(opened.Import(import), IFilterListener::SUCCESS);
        const qro_write::Story& body = *opened.document.GetMainStory();
        EXPECT_EQ(
            test_support::DescribeFields(body),
            (std::vector<std::string>{" HYPERLINK \\l \"one\" |1", " HYPERLINK \\l \"café\" |2",
                                      " HYPERLINK \\l \"end\" |3", " HYPERLINK \\l \"none\" |4",
                                      " HYPERLINK \"b/c.html?d#e\" |5"}));
        std::string places;
        const std::u16string text = opened.GetBodyText();
        for (const qro_write::Bookmark* bookmark : body.GetBookmarkManager()->GetBookmarks()) {
            // Finds the start of the line that holds the bookmark. If no line break comes before
            // it, rfind gives npos, and adding 1 makes that 0, the start of the text.
            const size_t line = text.rfind(u'\n', bookmark->GetRange().GetStart() - 1) + 1;
            places += qro_base::ToUtf8(bookmark->GetName() + u':' + text.substr(line, 2) + u' ');
        }
        // Of the two places called "one" the first counts. The id of the table is left out, as no
        // link leads there. The anchor behind the last paragraph moves into that paragraph, so
        // "end" shows the "la" of "last".
        EXPECT_EQ(places, "one:On café:b\n end:la ");
        qro_write_filter::HtmlExportFilter filter;
        filter.Init(&opened, new test_support::SmallBitmaps, path, nullptr);
        ASSERT_TRUE(filter.DoFilter());
    }
}

// People write into the prompts of templates, which are buttons.
TEST_F(HtmlExportFilter, keepsWordsTypedOverPrompts) {
    builder_.BeginParagraph();
    builder_.AddText(u"Dear ");
    // This field has no SeparateField, because a MACROBUTTON has no result: what it shows is the
    // part of its instruction after the macro's name. So "Ms", the result "Holm" of the inner
    // field and " MSc" have to stay, while "NoMacro" and "AUTHOR" must not appear in the text.
    builder_.BeginField().SetType(qro_write::FieldType::MACROBUTTON);
    builder_.AddText(u" MACROBUTTON NoMacro Ms ");
    builder_.BeginField();
    builder_.AddText(u" AUTHOR ");
    builder_.SeparateField();
    builder_.AddText(u"Holm");
    builder_.EndField();
    builder_.AddText(u" MSc");
    builder_.EndField();
    builder_.AddText(u",");
    builder_.EndParagraph();
    EXPECT_TRUE(Reopen()->GetBodyText().ends_with(u"Dear Ms Holm MSc,\n"));
}

TEST_F(HtmlExportFilter, keepsTables) {
    using qro_text::BORDER_TYPE;
    const qro_write::FormatManager& formats = session_.document.GetFormatManager();
    const qro_text::BorderLine line(qro_text::BORDER_STYLE::DASHED, 40, 0, false, {255, 0, 0},
                                    false, false, false);
    qro_text::Border border;
    const int lineIndex = formats.GetBorderLines().Register(line);
    border.SetBorderIndex(BORDER_TYPE::TOP, lineIndex);
    // Only the top edge and the lines between columns are set. HTML has no such setting for lines
    // between cells, so the reopened table must carry them at the cells, which the end of the test
    // checks.
    border.SetBorderIndex(BORDER_TYPE::INSIDE_VERTICAL, lineIndex);
    qro_write::TableFormat table;
    table.SetBorderIndex(formats.GetBorders().Register(border));
    table.SetLogicalAlign(qro_common::JCValue::RIGHT);
    table.SetCellSpacing(30);
    // All four margins differ, so a mix-up of sides would show.
    table.SetMargins({100, 20, 60, 40});
    qro_write::Shade grey;
    grey.SetFill(qro_common::ColorValue::Rgb(200, 200, 200));
    qro_write::CellFormat wide;
    wide.SetGridSpan(2);
    wide.SetShadeIndex(formats.GetShades().Register(grey));
    wide.SetAlign(qro_write::CellFormat::ALIGN_BOTTOM);
    qro_write::RowFormat high;
    // 567 twips are one centimetre.
    high.SetHeight({qro_write::RowHeight::AT_LEAST, 567});
    high.SetSplit(false);
    builder_.BeginTable(builder_.Add(table), {1000, 2000});
    builder_.BeginRow(builder_.Add(high));
    builder_.AddCell(u"a");
    builder_.AddCell(u"b");
    builder_.EndRow();
    builder_.BeginRow();
    builder_.AddCell(u"c", builder_.Add(wide));
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"end");

    // Describes both documents in the same words, so that they can be compared although their
    // formats lie in different pools under different indexes.
    const auto describe = [](qro_write::Document& document) {
        std::ostringstream text;
        const qro_write::FormatManager& pools = document.GetFormatManager();
        qro_write_filter::WriteFormatResolveHandler looks(document);
        const auto visit = [&](auto& self, const qro_text::Node& node) -> void {
            looks.PushNode(&node);
            if (node.GetNodeType() == qro_text::NODE_TABLE) {
                const auto& resolver = looks.GetTableResolver();
                text << "align " << resolver.GetAlign(false) << " spacing "
                     << resolver.GetCellSpacing() << " columns";
                // Widths are fractions and pass through another unit on the page, so they are
                // rounded before they are compared.
                for (const float width :
                     static_cast<const qro_write::TableNode&>(node).GetTableGrid()->GetWidths())
                    text << ' ' << std::round(width);
            } else if (node.GetNodeType() == qro_text::NODE_ROW) {
                const qro_write::RowHeight* height = looks.GetRowResolver().GetHeight();
                text << "\nrow " << (height ? height->GetValue() : 0)
                     << (looks.GetRowResolver().IsSplit() ? "" : " whole");
            } else if (node.GetNodeType() == qro_text::NODE_CELL) {
                const auto& resolver = looks.GetCellResolver();
                // Margins may stand at the cell or at the table. Filling the gaps of the cell from
                // the table gives the margins that apply, wherever they are set.
                qro_write::Margins margins = resolver.GetMargins();
                margins.Inherit(looks.GetTableResolver().GetMargins());
                text << "\n cell " << resolver.GetGridSpan() << " align " << resolver.GetAlign()
                     << " margins " << margins.GetLeft() << ' ' << margins.GetTop() << ' '
                     << margins.GetRight() << ' ' << margins.GetBottom();
                if (resolver.GetShadeIndex() >= 0) {
                    text << " fill " << std::hex
                         << pools.GetShades()
                                .Get(resolver.GetShadeIndex())
                                ->GetFill()
                                .GetRGB(nullptr, nullptr)
                                .Pack()
                         << std::dec;
                }
            }
            if (const auto* parent = dynamic_cast<const qro_text::CompositeNode*>(&node)) {
                for (int index = 0; index < parent->GetChildCount(); ++index)
                    self(self, *parent->GetChildNode(index));
            }
            looks.PopNode();
        };
        visit(visit, *document.GetMainStory()->GetRootNode());
        return text.str();
    };
    const std::string looks = describe(session_.document);
    const auto opened = Reopen();
    EXPECT_EQ(describe(opened->document), looks);

    // The lines that the table has between its cells are now theirs.
    const auto& pools = opened->document.GetFormatManager();
    std::string styles;
    qro_text::NodeTracer nodes(*opened->document.GetMainStory()->GetRootNode());
    while (nodes.MoveNext()) {
        if (nodes.GetNode()->GetNodeType() != qro_text::NODE_CELL)
            continue;
        const auto& cell = *pools.GetCellFormats().Get(nodes.GetNode()->GetFormatIndex());
        // Cells without lines of their own add nothing to the result, not even a blank.
        if (cell.GetBorderIndex() < 0)
            continue;
        const qro_text::Border& lines = *pools.GetBorders().Get(cell.GetBorderIndex());
        for (const auto side :
             {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT}) {
            styles +=
                std::to_string(pools.GetBorderLines().Get(lines.GetBorderIndex(side))->GetStyle());
        }
        styles += ' ';
    }
    // Each digit is the style of one side in the order top, left, bottom, right, where 5 is dashed
    // and 0 is none. "a" has the table's line above and the inner line at its right, and "b" has
    // them above and at its left. "c" touches neither and is skipped.
    EXPECT_EQ(styles, "5005 5500 ");
}

TEST_F(HtmlExportFilter, keepsTheDirectionOfTables) {
    ParagraphFormat hebrew;
    hebrew.SetBidi(true);
    qro_write::TableFormat table;
    table.SetLogicalBidi(true);
    table.SetLogicalAlign(qro_common::JCValue::RIGHT);
    builder_.BeginTable(builder_.Add(table), {1000, 2000});
    builder_.BeginRow();
    builder_.AddCell(u"a");
    builder_.BeginCell();
    builder_.AddParagraph(u"\u05D0", builder_.Add(hebrew));
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"end");

    const auto opened = Reopen();
    // The formats are read from the nodes themselves and not resolved, so each direction has to be
    // stored where it belongs.
    const qro_write::FormatManager& formats = opened->document.GetFormatManager();
    std::string directions;
    qro_text::NodeTracer nodes(*opened->document.GetMainStory()->GetRootNode());
    while (nodes.MoveNext()) {
        const qro_text::Node& node = *nodes.GetNode();
        if (node.GetNodeType() == qro_text::NODE_TABLE) {
            const auto& format = *formats.GetTableFormats().Get(node.GetFormatIndex());
            directions += format.GetLogicalBidi() ? "table from the right, " : "table, ";
            EXPECT_EQ(format.GetLogicalAlign(), qro_common::JCValue::RIGHT);
        } else if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
            const auto& format = *formats.GetParagraphFormats().Get(node.GetFormatIndex());
            directions += format.GetBidi() ? "right " : "left ";
        }
    }
    // The elements of a page inherit the direction of those around them. The cell with "a" must
    // nevertheless stay left to right in a table that runs from the right, and so must the
    // paragraph after it.
    EXPECT_EQ(directions, "table from the right, left right left ");
}

TEST_F(HtmlExportFilter, putsPicturesBesideThePage) {
    // The view itself ends at the first zero, after 7 characters. The literal goes on behind it,
    // so the data with a length of 13 gives the whole picture.
    constexpr std::string_view BYTES = "GIF89a\x01\x00\x01\x00\x00\x00\x00";
    auto& drawings = session_.document.GetDrawingGroupContainer();
    qro_drawing::ImageFormat format;
    format.SetImageIndex(drawings.GetImageManager().AddImage(
        qro_drawing::readImageFile(folder_.Write("source.gif", {BYTES.data(), 13}))));
    builder_.BeginParagraph();
    // The same picture is used twice, once upright and once turned.
    for (const float rotation : {0.0f, 90.0f}) {
        qro_drawing::AutoShape& shape = builder_.AddShape(1440, 720);
        shape.SetRotation(rotation);
        qro_drawing::ShapeFormats(shape, drawings.GetFormatManager()).Set(format);
    }
    builder_.EndParagraph();
    // The folder has a dot in its name and the page has none, so a search for the ending must not
    // go beyond the name of the file.
    std::filesystem::create_directory(folder_.GetPath("v1.0"));
    {
        auto& environment = *qro_base::Environment::GetInstance();
        const uint16_t resolution = environment.GetScreenResolution();
        // The resolution of the screen must not reach the page: 1440 twips are one inch and so 96
        // pixels, and 720 twips are 48. The setting belongs to the whole process and is put back
        // below.
        environment.SetScreenResolution(420);
        ASSERT_EQ(Save("v1.0/my 100% page"), IFilterListener::SUCCESS);
        environment.SetScreenResolution(resolution);
    }
    // The upright picture is copied byte for byte, though its name ends in .png. The turned one
    // has to be drawn anew and really is a PNG.
    EXPECT_EQ(folder_.Read("v1.0/my 100% page_image1.png").substr(0, 6), "GIF89a");
    EXPECT_EQ(folder_.Read("v1.0/my 100% page_image2.png").substr(1, 3), "PNG");
    const std::string html = folder_.Read("v1.0/my 100% page");
    // In the address blanks become %20 and the percent sign %25, while the file on disk keeps the
    // plain name.
    EXPECT_NE(html.find("src=\"my%20100%25%20page_image1.png\" width=\"96px\" height=\"48px\""),
              std::string::npos)
        << html;

    EXPECT_EQ(Save("missing/a.html"), IFilterListener::BAD_CONTENT);
}

// The page may have come by mail, without its pictures.
TEST_F(HtmlExportFilter, keepsTheAddressesOfPicturesThatCannotBeRead) {
    // These must appear in this order. Blanks around an address are cut off and markup characters
    // escaped, but otherwise it stays as it was. A width is written only where the page had given
    // a size.
    const std::string kept[] = {
        R"(<img src="photo.png" width=")",
        R"(<img src="https://x.org/a b.svg?c=1&amp;d=%22" width=")",
        R"(<img src="../notes.txt">)",
        R"(<img src="data:image/svg+xml;utf8,&lt;svg/&gt;">)",
        R"(<img src="a_html_image1.png">)",
        R"(<img src="a_html_image2.png">)",
    };
    // The first picture can be read and gets a file of its own. The last two elements have no
    // address and nothing to show, so they disappear.
    const std::string path = folder_.Write(
        "a.html", R"(<p>a<img src="new.gif"></p><img src="photo.png" width=60 height=40>)"
                  R"(<img src=" https://x.org/a b.svg?c=1&d=%22" width=60><img src="../notes.txt">)"
                  R"(<img src="data:image/svg+xml;utf8,<svg/>"><img src="a_html_image1.png">)"
                  R"(<img src="a_html_image2.png"><img src=""><img>)");
    folder_.Write("new.gif", {"GIF89a\x01\x00\x01\x00\x00\x00\x00", 13});
    folder_.Write("a_html_image2.png", "of a kind that nobody knows here");
    // A second journey changes nothing more.
    for (int journey = 0; journey < 2; ++journey) {
        TestFilterSession opened(path);
        qro_write_filter::HtmlImportFilter import;
        ASSERT_EQ(opened.Import(import), IFilterListener::SUCCESS);
        qro_write_filter::HtmlExportFilter filter;
        filter.Init(&opened, new test_support::SmallBitmaps, path, nullptr);
        ASSERT_TRUE(filter.DoFilter());
        const std::string page = folder_.Read("a.html");
        size_t at = 0;
        for (const std::string& picture : kept) {
            // Searching on from the last find makes the order count as well.
            at = page.find(picture, at);
            ASSERT_NE(at, page.npos) << picture << " in " << page;
        }
        // After the last picture that is kept no other may follow, which shows that the elements
        // without an address are gone.
        EXPECT_EQ(page.find("<img", at + 1), page.npos) << page;
        // The missing picture may still come back to its name.
        EXPECT_FALSE(std::filesystem::exists(folder_.GetPath("a_html_image1.png")));
        EXPECT_EQ(folder_.Read("a_html_image2.png"), "of a kind that nobody knows here");
    }
}

// Whoever is interrupted still has the old page with its own pictures, so no new one may take the
// place of another.
TEST_F(HtmlExportFilter, oldPagesKeepTheirPicturesUntilTheNewOneIsThere) {
    auto& drawings = session_.document.GetDrawingGroupContainer();
    const auto addPicture = [&](const std::string& bytes) {
        qro_drawing::ImageFormat format;
        format.SetImageIndex(drawings.GetImageManager().AddImage(
            qro_drawing::readImageFile(folder_.Write("source.gif", bytes))));
        qro_drawing::ShapeFormats(builder_.AddShape(1440, 720), drawings.GetFormatManager())
            .Set(format);
    };
    // The two pictures differ in a single byte, so the file has to be compared by its content to
    // tell them apart.
    const std::string first("GIF89a\x01\x00\x01\x00\x00\x00\x00", 13);
    const std::string second("GIF89a\x02\x00\x01\x00\x00\x00\x00", 13);
    builder_.BeginParagraph();
    addPicture(first);
    addPicture(second);
    builder_.EndParagraph();
    const auto listPictures = [&] {
        std::set<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(folder_.GetPath())) {
            // Names that begin with a dot are listed too, so a temporary file that was left behind
            // would fail the comparison.
            const std::string name = entry.path().filename();
            if (name.starts_with(".") || name.ends_with(".png"))
                names.insert(name);
        }
        return names;
    };
    using Names = std::set<std::string>;

    folder_.Write("a.html",
                  R"(<img src="a_html_image1.png"><img src="a_html_image2.png">)"
                  R"(<img src="a_html_image3.png"><img src="a_html_image../../source.gif">)");
    // The first file already holds what will be saved and can be used again. The second and third
    // belong to the old page but hold something else. The page says nothing of the fifth, so it
    // has to stay untouched.
    folder_.Write("a_html_image1.png", first);
    folder_.Write("a_html_image2.png", "another picture");
    folder_.Write("a_html_image3.png", "a picture that was taken out");
    folder_.Write("a_html_image5.png", "not of this page");
    {
        // The page itself can't be written.
        std::filesystem::create_directories(folder_.GetPath("b.html/x"));
        // A folder already has the name of the page, so the page can't be put there. The four
        // pictures from before are still there, and no new one is left over.
        EXPECT_EQ(Save("b.html"), IFilterListener::BAD_CONTENT);
        EXPECT_EQ(listPictures().size(), 4u);
    }
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    // The first picture finds its own bytes in file 1. The second passes by 2 and 3, which the old
    // page still needs, and takes 4. Once the new page is there, 2 and 3 are removed.
    EXPECT_EQ(listPictures(),
              (Names{"a_html_image1.png", "a_html_image4.png", "a_html_image5.png"}));
    EXPECT_EQ(folder_.Read("a_html_image4.png"), second);
    EXPECT_NE(folder_.Read("a.html").find("src=\"a_html_image4.png\""), std::string::npos);
    // Nothing has changed but the name that has become free.
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    // Number 2 is free now and comes before 4, so the second picture moves there, and 4 is removed
    // after the save.
    EXPECT_EQ(listPictures(),
              (Names{"a_html_image1.png", "a_html_image2.png", "a_html_image5.png"}));
    // From here on each picture finds its own bytes under the first number it tries, so saving
    // again changes no names.
    EXPECT_EQ(Save(), IFilterListener::SUCCESS);
    EXPECT_EQ(listPictures(),
              (Names{"a_html_image1.png", "a_html_image2.png", "a_html_image5.png"}));

    // A file that was handed over by its descriptor has no folder for them.
    const int file = open(folder_.GetPath("a.html").c_str(), O_RDWR | O_CLOEXEC);
    // This path leads to the open file, but the folder in it is not the one where the page lies.
    // Pictures can't be put beside it and have to go into the page itself.
    const std::string path = "/proc/self/fd/" + std::to_string(file);
    qro_write_filter::HtmlExportFilter filter;
    filter.Init(&session_, new test_support::SmallBitmaps, path, nullptr);
    EXPECT_TRUE(filter.DoFilter());
    close(file);
    const std::string page = folder_.Read("a.html");
    // The address holds the 13 bytes of the first picture as they are. They make four groups of
    // three and one byte over, so the text has 20 characters and ends in "==".
    EXPECT_NE(page.find("src=\"data:image/png;base64,R0lGODlhAQABAAAAAA==\""), page.npos) << page;
}

}  // namespace
