/*
 * Feeds small pages to the HTML import and compares the resulting document with short strings and
 * numbers. A test typically hands its page to Read, which writes it as a.html into a temporary
 * folder, imports it into a fresh session and checks the node tree. The test then looks at the
 * body as an outline, as runs with their formats or as format objects found by index. Nodes and
 * formats belong to the latest session, so each check must come before the next Read. Lengths of
 * paragraphs, tables and pictures are in twips, 1440 to the inch. The screen resolution is global
 * and is put back after each test.
 */
#include "write/filter/html/read/HtmlImportFilter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <sstream>

#include "base/characters/BufferedReader.h"
#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "base/io/MemoryInputStream.h"
#include "common/JCValue.h"
#include "drawing/model/Shape.h"
#include "fonts/FontManager.h"
#include "openxml/Crypto.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/FieldTexts.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/html/read/HtmlStoryBuilder.h"
#include "write/filter/html/read/HtmlTokenizer.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace {

using qro_filter::IFilterListener;
using qro_text::CompositeNode;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::CellFormat;
using qro_write::Style;
using qro_write::TableNode;
using test_support::TestFilterSession;

// Paragraphs end with a bar, line breaks are strokes and tabs arrows. Cells stand in brackets.
std::u16string Outline(const qro_text::Node& node) {
    // A paragraph is read as one string instead of child by child. Control units other than line
    // ends, line breaks and tabs are dropped, which is why the code of a field shows up in an
    // outline without the marks around it.
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
        std::u16string units;
        // No paragraph reaches this limit, so the whole text is taken.
        uint64_t remaining = UINT64_MAX;
        static_cast<const CompositeNode&>(node).FillContents(units, 0, remaining);
        std::u16string text;
        for (const char16_t unit : units) {
            // A bar, stroke or arrow that the text itself holds looks the same as these marks.
            if (unit >= u' ' || unit == u'\n' || unit == u'\t' || unit == u'\v')
                text += unit == u'\n' ? u'|' : unit == u'\v' ? u'/' : unit == u'\t' ? u'>' : unit;
        }
        return text;
    }
    const auto* parent = dynamic_cast<const CompositeNode*>(&node);
    std::u16string text;
    // The cast gives null for a node without children, so the loop doesn't run and such a node
    // adds nothing.
    for (int index = 0; parent && index < parent->GetChildCount(); ++index)
        text += Outline(*parent->GetChildNode(index));
    // A table of one row with the cells a and b reads {[a|][b|];}. Nodes of other types add no
    // signs of their own, only what their children gave.
    switch (node.GetNodeType()) {
        case qro_text::NODE_TABLE:
            return u'{' + text + u'}';
        case qro_text::NODE_ROW:
            return text + u';';
        case qro_text::NODE_CELL:
            return u'[' + text + u']';
        default:
            return text;
    }
}

// Visits a node before its children and the children in their order. The visit thus follows the
// text, and an outer table comes before the tables in its cells. It recurses once for each level
// of the tree.
template <typename Visit>
void VisitNodes(const qro_text::Node& node, const Visit& visit) {
    visit(node);
    const auto* parent = dynamic_cast<const CompositeNode*>(&node);
    for (int index = 0; parent && index < parent->GetChildCount(); ++index)
        VisitNodes(*parent->GetChildNode(index), visit);
}

class HtmlImportFilter : public testing::Test {
protected:
    // Runs once, before the first fixture is constructed, because the fixture already asks for the
    // environment while its members are initialised.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // That of a phone. A pixel of the web has 15 twips all the same.
    HtmlImportFilter() { GetEnvironment().SetScreenResolution(420); }
    ~HtmlImportFilter() override { GetEnvironment().SetScreenResolution(resolution_); }

    static qro_base::Environment& GetEnvironment() { return *qro_base::Environment::GetInstance(); }

    int Read(std::string_view html) {
        // Each call replaces the session and with it the document, so references taken from an
        // earlier page are dead from here on. The other files in the folder stay, and pictures can
        // be written beside the page beforehand.
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.html", html));
        qro_write_filter::HtmlImportFilter filter;
        const int status = session_->Import(filter);
        // The tree is checked even if the import failed. The hint is cut because some pages run to
        // more than a million characters.
        CheckBody(std::string(html.substr(0, 200)));
        return status;
    }
    // Checks what must hold for any page: no broken node in the body and no fault in a table,
    // nested ones included. An empty string is the answer for a sound tree. Failures are only
    // recorded, so the calling test goes on.
    void CheckBody(const std::string& hint) {
        EXPECT_EQ(test_support::FindBrokenNode(GetBody()), "") << hint;
        VisitNodes(*GetBody().GetRootNode(), [&](const qro_text::Node& node) {
            if (node.GetNodeType() == qro_text::NODE_TABLE) {
                const auto& table = static_cast<const TableNode&>(node);
                EXPECT_EQ(test_support::FindTableFault(session_->document, table), "") << hint;
            }
        });
    }
    std::string ReadOutline(std::string_view html) {
        // For pages that must import well. The status of a bare Read is left to its caller.
        EXPECT_EQ(Read(html), IFilterListener::SUCCESS) << html.substr(0, 200);
        return GetOutline();
    }

    qro_write::Story& GetBody() { return *session_->document.GetMainStory(); }
    std::string GetOutline() { return qro_base::ToUtf8(Outline(*GetBody().GetRootNode())); }
    const qro_write::FormatManager& GetFormats() { return session_->document.GetFormatManager(); }

    // The first node of a type.
    const qro_text::Node& Find(int type) {
        // The page must hold a node of the wanted type, since the result is dereferenced without a
        // check. The visit goes on to the end, but only the first hit is kept. For tables that is
        // the outermost of the first nest.
        const qro_text::Node* found = nullptr;
        VisitNodes(*GetBody().GetRootNode(), [&](const qro_text::Node& node) {
            if (!found && node.GetNodeType() == type)
                found = &node;
        });
        return *found;
    }
    // What a format sets.
    std::string Describe(const RunFormat& format) {
        // Properties come in the order of this method, not in that of the CSS, so expected strings
        // must follow it. Only what the format sets is named: " bold" is bold turned on, " bold=0"
        // is bold turned off explicitly, and no word at all means that the format leaves it open.
        std::ostringstream text;
        const auto add = [&](bool isSet, std::string_view name, int value) {
            if (isSet)
                text << ' ' << name << (value == 1 ? "" : "=" + std::to_string(value));
        };
        add(format.HasBold(), "bold", format.GetBold());
        add(format.HasItalic(), "italic", format.GetItalic());
        // Any underline counts as 1, since the format only refers to it by an index.
        add(format.HasUnderlineIndex(), "underline", 1);
        add(format.HasStrike(), "strike", format.GetStrike());
        add(format.HasVertAlign(), "align", format.GetVertAlign());
        add(format.HasCaps(), "caps", format.GetCaps());
        add(format.HasVanish(), "hidden", format.GetVanish());
        add(format.HasHightlightColor(), "highlight", format.GetHightlightColor());
        if (format.HasSize())
            text << ' ' << format.GetSize() << "pt";
        if (format.HasColor()) {
            const auto color = format.GetColor().GetRGB(nullptr, nullptr);
            // Colours are written in decimal parts, so red becomes " rgb.255.0.0".
            text << " rgb";
            for (const int part : {color.red, color.green, color.blue})
                text << '.' << part;
        }
        if (format.HasRunFontsIndex()) {
            // The run format holds an index into the shared fonts, whose entry holds the number of
            // a font, and only the font manager knows the name for it.
            const int font = GetFormats().GetRunFonts().Get(format.GetRunFontsIndex())->GetAscii();
            text << ' ' << *qro_common::FontManager::instance->GetFontName(font);
        }
        return text.str();
    }
    // The runs of the text, each with what its format sets.
    std::string ReadRuns(std::string_view html) {
        EXPECT_EQ(Read(html), IFilterListener::SUCCESS) << html;
        // Paragraph ends aren't shown, so the runs of two paragraphs stand side by side: "(a
        // bold)(b bold)" may be one paragraph or two.
        std::string text;
        VisitNodes(*GetBody().GetRootNode(), [&](const qro_text::Node& node) {
            if (node.GetNodeType() != qro_text::NODE_PARAGRAPH)
                return;
            const auto& paragraph = static_cast<const qro_text::ParagraphNode&>(node);
            for (int index = 0; index < paragraph.GetChildCount(); ++index) {
                const qro_text::Node& run = *paragraph.GetChildNode(index);
                if (run.GetNodeType() != qro_text::NODE_TEXT)
                    continue;
                std::u16string units;
                // Start and size of the run cut its part out of the text of the paragraph.
                uint64_t remaining = run.GetSize();
                paragraph.FillContents(units, run.GetStart(), remaining);
                text += '(' + qro_base::ToUtf8(units);
                // A negative index means that the run has no format, so its text stands alone in
                // the brackets.
                if (run.GetFormatIndex() >= 0)
                    text += Describe(*GetFormats().GetRunFormats().Get(run.GetFormatIndex()));
                text += ')';
            }
        });
        return text;
    }

    // Initialised before the body of the constructor runs, so it holds the resolution from before
    // the change, which the destructor needs.
    const uint16_t resolution_ = GetEnvironment().GetScreenResolution();
    test_support::TemporaryFolder folder_;
    // Declared after the folder and so destroyed before it, while the files of the page still
    // exist.
    std::unique_ptr<TestFilterSession> session_;
};

TEST_F(HtmlImportFilter, keepsAllWordsInTheirOrder) {
    struct Case {
        std::string_view html;
        std::string_view outline;
    };
    // An empty page still gives one paragraph. Blanks collapse except in pre and textarea, and
    // text after the end of the page is kept. A paragraph tag right before a block adds no empty
    // paragraph, and a line break at the end of a paragraph is dropped: "c<br></p>" gives "c|" and
    // "<p><br></p>" gives "|". A textarea closed in its own tag must not swallow the text that
    // follows.
    constexpr Case CASES[] = {
        {"", "|"},
        {"one\r\n two\t<b> three</b><i> </i>four ", "one two three four|"},
        {"<html><head><title>no</title></head><body><h1>a</h1>b<div>c<div>d</div>e</div>f</body>"
         "</html>g",
         "a|b|c|d|e|f|g|"},
        {"<p>a<p>b</p>c<p></p><p><div>d</div>", "a|b|c||d|"},
        {"<ul><li>a<li><p>b</p><ul><li>c</ul><li></li></ul>", "a|b|c||"},
        {"a<br>b<br/><br> c<br></p>d<p><br></p>e", "a/b//c|d||e|"},
        {"a&nbsp; b &nbsp;<p>&nbsp;</p>", "a  b  | |"},
        {"<pre>\n a\tb\n\n  c\n</pre>d", " a>b//  c|d|"},
        {"a<script>b</script>c<!-- d --><iframe>e</iframe>f<style>g</style>h", "acfh|"},
        {"a<textarea>b\n c &amp; d</textarea>e<textarea></textarea>f", "a|b/ c & d|e|f|"},
        {"a<textarea rows=2 />b\n c", "ab c|"},
        {"<select><option>a<option>b</select>", "a|b|"},
        {"a\x01\x13 b\x15", "a b|"},
        {"a&shy;b", "a¬b|"},
    };
    for (const Case& c : CASES)
        EXPECT_EQ(ReadOutline(c.html), c.outline) << c.html;
    // The two bytes are Cyrillic letters only in the code page that the page names. The next page
    // names none, and as its bytes aren't valid UTF-8, they must be read as Western letters.
    EXPECT_EQ(ReadOutline("<meta charset=windows-1251>\xCF\xF0"), "Пр|");
    EXPECT_EQ(ReadOutline("M\xFCller caf\xE9"), "Müller café|");
}

TEST_F(HtmlImportFilter, givesFormatsToWhatTheirTagsEnclose) {
    struct Case {
        std::string_view html;
        std::string_view runs;
    };
    // Neighbours with equal formats share a run, and end tags without a start are ignored. An end
    // tag also closes what was opened inside it, so in "<b>a<i>b</b>c" the c is plain. An unclosed
    // span ends with its paragraph, but an unclosed b goes on into the next one. A cell is a
    // border both ways: its open tags end with it, and its end tags can't close what was opened
    // outside the table.
    constexpr Case CASES[] = {
        {"a <b>b <i>c</i> d</b> e", "(a )(b  bold)(c bold italic)( d bold)( e)"},
        {"<b>a<b>b</b>c</b>d</b>e", "(abc bold)(de)"},
        {"<b>a<i>b</b>c</i>d", "(a bold)(b bold italic)(cd)"},
        {"<u>a</u><s>b</s><strike>c</strike>x<sub>2</sub><sup>3</sup>",
         "(a underline)(bc strike)(x)(2 align=2)(3 align)"},
        {"<b>a<span style='color:red'>b</span>c</b>", "(a bold)(b bold rgb.255.0.0)(c bold)"},
        // Editors on the web wrap copied text like this, and office programs bold words.
        {"<b style='font-weight:normal'><p>a<p><span style='font-weight:700'>b</span></b>c",
         "(a bold=0)(b bold)(c)"},
        {"<b style='mso-bidi-font-weight:normal'>a</b>", "(a bold)"},
        // What nobody closes.
        {"<p><span style='color:red'>a<p>b", "(a rgb.255.0.0)(b)"},
        {"<p><b>a<p>b", "(a bold)(b bold)"},
        {"<table><td><b>a<td><p><span style='color:red'>b<p>c", "(a bold)(b rgb.255.0.0)(c)"},
        {"<i>a<table><tr><td><b>b</i><td>c</table>d",
         "(a italic)(b bold italic)(c italic)(d italic)"},
    };
    for (const Case& c : CASES)
        EXPECT_EQ(ReadRuns(c.html), c.runs) << c.html;
}

TEST_F(HtmlImportFilter, readsTheLooksOfText) {
    struct Case {
        std::string_view css;
        std::string_view format;
    };
    // A declaration that can't be read leaves an earlier one in force, so "color:#12" doesn't undo
    // blue. Short colours double their digits: #F80 is FF, 88, 00, thus 255, 136, 0. Sixteen
    // pixels are 16 * 15 = 240 twips or 12pt. Semicolons in comments and quotes don't end a
    // declaration, and of a list of fonts the first is taken.
    constexpr Case CASES[] = {
        {"color: #F80", " rgb.255.136.0"},
        {"COLOR:RGB(10, 20,100%) !important;", " rgb.10.20.255"},
        {"color:blue;color:#12", " rgb.0.0.255"},
        {"/* ; */ font-weight : bold ; nonsense; font-style:italic", " bold italic"},
        {"font-weight:900;font-style:inherit", " italic=2"},
        {"font-size:10.5pt", " 10.5pt"},
        {"font-size:16px", " 12pt"},
        {"font-size:12pt;font-size:larger", " 13pt"},
        {"font-size:120%;font-size:-3pt;font-size:0pt", ""},
        {"font-family:'Times; New', serif;text-transform:uppercase", " caps Times; New"},
        {"text-decoration:underline  line-through", " underline strike"},
        {"background:yellow;vertical-align:super", " align highlight=7"},
        {"display:none", " hidden"},
    };
    for (const Case& c : CASES) {
        // The style stands in double quotes because some cases hold single ones.
        EXPECT_EQ(ReadRuns("<span style=\"" + std::string(c.css) + "\">a</span>"),
                  "(a" + std::string(c.format) + ")")
            << c.css;
    }
}

TEST_F(HtmlImportFilter, keepsTextReadableOnPaper) {
    const std::string white = "<span style='color:#fff'>a</span>";
    const struct {
        std::string html;
        std::string_view runs;
        // Left out where the text must have no shade.
        std::optional<qro_common::ColorValue::Rgb> background = {};  // of the text
    } cases[] = {
        // Dark pages give both colours.
        {"<span style='color: rgb(232, 234, 237); background-color: rgb(32, 33, 36)'>a</span>",
         "(a rgb.232.234.237)",
         {{32, 33, 36}}},
        {"<span style='background-color:rgba(0,0,0,0.2)'>a</span>", "(a)", {{204, 204, 204}}},
        // What ordinary text has says nothing.
        {"<span style='color:#000;background-color:rgb(255,255,255)'>a</span>", "(a rgb.0.0.0)"},
        {"<span style='background-color:rgba(0, 0, 0, 0)'>a</span>", "(a)"},
        {"<span style='background-color:transparent'>a</span>", "(a)"},
        {"<span style='background-color:yellow'>a</span>", "(a highlight=7)"},
        // White is a colour on another one.
        {"<span style='background-color:#036'>b<span style='background-color:#fff'>a</span></span>",
         "(b)(a)",
         {{255, 255, 255}}},
        {"<p style='background-color:#036'>" + white, "(a rgb.255.255.255)"},
        {"<table><td style='background-color:#036'>" + white, "(a rgb.255.255.255)"},
        {"<table style='background:#036'><td><table><td>" + white, "(a rgb.255.255.255)"},
        // Nobody knows what is behind it.
        {white, "(a)"},
        {"<table><td bgcolor=#003366>" + white, "(a)"},
        {"<table><td style='background-color:#036'>b<td>" + white, "(b)(a)"},
        {"<span style='color:red'><span style='color:#eee'>a</span></span>", "(a rgb.255.0.0)"},
    };
    // White text is kept only on a background known from a style, be it of a paragraph, a cell or
    // a table further out. Otherwise it falls back to the colour around it, as red does for #eee,
    // or to none. The colour of one cell says nothing about the next. Transparent colours are
    // mixed with white: black at 0.2 gives 255 * 0.8 = 204.
    for (const auto& [html, runs, background] : cases) {
        EXPECT_EQ(ReadRuns(html), runs) << html;
        // Each text node overwrites this, so the format of the last one is tested. In the case of
        // b and a, that is the a on white.
        int format = -1;
        VisitNodes(*GetBody().GetRootNode(), [&](const qro_text::Node& node) {
            if (node.GetNodeType() == qro_text::NODE_TEXT)
                format = node.GetFormatIndex();
        });
        // Shades aren't part of what Describe prints, so they are looked up here. -1 stands both
        // for no format and for a format without a shade.
        const int shade =
            format >= 0 ? GetFormats().GetRunFormats().Get(format)->GetShadeIndex() : -1;
        // Must stop the test on a mismatch, because the next check uses the shade as an index and
        // needs a real one.
        ASSERT_EQ(shade >= 0, background.has_value()) << html;
        if (background)
            EXPECT_EQ(GetFormats().GetShades().Get(shade)->GetFill(), *background) << html;
    }
}

TEST_F(HtmlImportFilter, readsTheLooksOfParagraphs) {
    struct Case {
        std::string_view css;
        // Alignment, indents (left, right, first line, hanging), space before, after, line and
        // rule.
        std::array<int, 9> values;
    };
    // One inch and 2.54cm are both 1440 twips, a pica is 12pt or 240. A negative text indent
    // becomes a hanging one, so -10pt gives 0 and 200. Negative space becomes 0, and 99in, which
    // would be 142560, is capped at 32767. Line spacing with rule 0 counts 240 for a single line,
    // so 1.5 and 150% give 360. With rule 1 it is a length, 12pt * 20 = 240.
    constexpr Case CASES[] = {
        {"text-align:Justify", {3, 0, 0, 0, 0, 0, 0, 0, 0}},
        {"margin-left:1in;margin-right:2.54cm;text-indent:-10pt",
         {0, 1440, 1440, 0, 200, 0, 0, 0, 0}},
        {"text-indent:1pc;margin-top:-5pt;margin-bottom:99in", {0, 0, 0, 240, 0, 0, 32767, 0, 0}},
        {"line-height:1.5", {0, 0, 0, 0, 0, 0, 0, 360, 0}},
        {"line-height:150%;line-height:normal;line-height:0", {0, 0, 0, 0, 0, 0, 0, 360, 0}},
        {"line-height:12pt", {0, 0, 0, 0, 0, 0, 0, 240, 1}},
    };
    for (const Case& c : CASES) {
        Read("<p style='" + std::string(c.css) + "'>a");
        const ParagraphFormat& format = *GetFormats().GetParagraphFormats().Get(
            Find(qro_text::NODE_PARAGRAPH).GetFormatIndex());
        // The order must match that of the numbers in the cases.
        const std::array<int, 9> values = {
            format.GetLogicalAlign(), format.GetLeft(),        format.GetRight(),
            format.GetFirstLine(),    format.GetHanging(),     format.GetSpacingBefore(),
            format.GetSpacingAfter(), format.GetSpacingLine(), format.GetSpacingRule()};
        EXPECT_EQ(values, c.values) << c.css;
    }
}

TEST_F(HtmlImportFilter, readsTheDirectionOfParagraphs) {
    using qro_common::JCValue;
    const struct {
        std::string_view page;
        bool rightToLeft;
        int align = JCValue::LEFT;  // as seen from where the lines begin
    } cases[] = {
        {"<p>a", false},
        {"<p dir=rtl>a", true},
        {"<p dir=RTL style='text-align:right'>a", true, JCValue::LEFT},
        {"<p dir=rtl style='text-align:left'>a", true, JCValue::RIGHT},
        {"<html dir=rtl><body>a", true},
        {"<body dir=rtl><p dir=ltr style='text-align:right'>a", false, JCValue::RIGHT},
        {"<div dir=rtl><p>a", true},
        {"<div dir=rtl></div><p>a", false},
        {"<p align=Center>a", false, JCValue::CENTER},
        {"<p align=right style='text-align:center'>a", false, JCValue::CENTER},
        {"<p style='text-align:center' align=right>a", false, JCValue::CENTER},
        {"<p dir=rtl align=right>a", true, JCValue::LEFT},
    };
    // In a paragraph from right to left, text-align:right means the side where lines begin and so
    // becomes LEFT, while left becomes RIGHT. The direction is inherited from the page or a div,
    // but ends with that div. The align attribute gives way to the style, whichever is written
    // first.
    for (const auto& [page, rightToLeft, align] : cases) {
        Read(std::string(page));
        const ParagraphFormat& format = *GetFormats().GetParagraphFormats().Get(
            Find(qro_text::NODE_PARAGRAPH).GetFormatIndex());
        EXPECT_EQ(format.GetBidi(), rightToLeft) << page;
        EXPECT_EQ(format.GetLogicalAlign(), align) << page;
    }
}

TEST_F(HtmlImportFilter, readsTheDirectionOfTables) {
    using qro_common::JCValue;
    const struct {
        std::string_view page;
        bool rightToLeft;
        int align = JCValue::LEFT;  // as seen from the first column
        bool hasSameText = true;
    } cases[] = {
        {"<table align=right><td>a", false, JCValue::RIGHT},
        {"<table dir=rtl align=right><td>a", true, JCValue::LEFT},
        {"<html dir=rtl><table align=left><td>a", true, JCValue::RIGHT},
        {"<html dir=rtl><table dir=ltr><td>a", false},
        {"<table dir=rtl><td><p dir=ltr>a", true, JCValue::LEFT, false},
    };
    // Tables turn their alignment round like paragraphs do: align=right in a table from right to
    // left is LEFT. Text in a cell takes the direction of the table unless its own paragraph says
    // otherwise, which is what the last value of a case tells.
    for (const auto& [page, rightToLeft, align, hasSameText] : cases) {
        Read(std::string(page));
        const auto& table =
            *GetFormats().GetTableFormats().Get(Find(qro_text::NODE_TABLE).GetFormatIndex());
        EXPECT_EQ(table.GetLogicalBidi(), rightToLeft) << page;
        EXPECT_EQ(table.GetLogicalAlign(), align) << page;
        const ParagraphFormat& text = *GetFormats().GetParagraphFormats().Get(
            Find(qro_text::NODE_PARAGRAPH).GetFormatIndex());
        EXPECT_EQ(text.GetBidi() == rightToLeft, hasSameText) << page;
    }

    // Digits stay as they are written where no letters tell their language.
    const struct {
        std::string_view page;
        bool rightToLeft;
    } texts[] = {
        {"<table dir=rtl><td>1,234.50", false},
        {"<p dir=rtl>03-123 &#x20AA;</p>", false},
        {"<p dir=rtl><b>1.</b>&#x5D0;", true},
        {"<p dir=rtl><b>1</b>&#x5D0;", true},
    };
    // The whole paragraph decides, not the run: a bold "1." is marked as right to left because a
    // Hebrew letter follows in the next run. With digits and a currency sign alone, no mark is
    // set, although the paragraph runs from right to left.
    for (const auto& [page, rightToLeft] : texts) {
        Read(page);
        // The first run is the one with the digits. It may have no format at all, which counts as
        // not marked.
        const int format = Find(qro_text::NODE_TEXT).GetFormatIndex();
        EXPECT_EQ(format >= 0 && GetFormats().GetRunFormats().Get(format)->GetRtl(), rightToLeft)
            << page;
    }
}

TEST_F(HtmlImportFilter, makesStylesOfClasses) {
    // The style sheet is full of traps: a brace in a comment, a brace in a quoted name, and a
    // block for print whose rules must be skipped as a whole. Were one of them misread, class c
    // would get a style or the rules behind it would be lost.
    Read(
        "<style><!-- /* p.c{ */ @import 'x{'; @media print { p.c{color:red} }"
        "p.a, li, .b, span.b, p.big\\ note > b {color:red}"
        "p.big\\ note{font-size:20pt} p.a{font-weight:bold} p{font-size:9pt;margin-top:1pt}"
        "table.t{width:50%} --></style>"
        "<p class='a'>x<p class='big&nbsp;note'>y<p class=b>z<p class=c>z");
    qro_write::Document& document = session_->document;
    // Gives "none" both for a name without a style and for a style of another type, so each check
    // also proves the kind of style that a class became.
    const auto describe = [&](int type, std::u16string_view name) {
        const int index = document.GetStyleManager().FindStyleByName(name, false);
        const Style* style = document.GetStyleManager().GetStyle(index);
        if (!style || style->GetType() != type)
            return std::string("none");
        return Describe(*GetFormats().GetRunFormats().Get(style->GetRunFormatIndex()));
    };
    EXPECT_EQ(describe(Style::PARAGRAPH, u"a"), " bold rgb.255.0.0");
    EXPECT_EQ(describe(Style::CHARACTER, u"b"), " rgb.255.0.0");
    EXPECT_EQ(describe(Style::PARAGRAPH, u"big note"), " 20pt");
    EXPECT_EQ(describe(Style::TABLE, u"t"), "");
    EXPECT_EQ(describe(Style::PARAGRAPH, u"c"), "none");
    EXPECT_EQ(Describe(*GetFormats().GetRunFormats().Get(document.GetDefaultRunFormatIndex())),
              " 9pt");

    std::vector<std::u16string> names;
    VisitNodes(*GetBody().GetRootNode(), [&](const qro_text::Node& node) {
        if (node.GetNodeType() != qro_text::NODE_PARAGRAPH)
            return;
        // Paragraphs of this page must all have a format, as the index is used without a check.
        const int style =
            GetFormats().GetParagraphFormats().Get(node.GetFormatIndex())->GetStyleIndex();
        names.push_back(style < 0 ? u"-" : document.GetStyleManager().GetStyle(style)->GetName());
    });
    // Class b became a character style, so a paragraph with that class gets no style, just like
    // one whose class has no rule.
    EXPECT_EQ(names, (std::vector<std::u16string>{u"a", u"big note", u"-", u"-"}));
}

TEST_F(HtmlImportFilter, buildsTables) {
    struct Case {
        std::string_view html;
        std::string_view outline;
    };
    // Text in a table but outside its cells moves in front of it, and a table without cells leaves
    // only its text. A rowspan is cut at the last row, and an empty row vanishes but uses up one
    // row of the span. Places that a span covers or that a short row lacks get empty cells, so
    // "<td>d" under three columns gives [d|][|][|]. A paragraph follows each table, which also
    // keeps two tables apart.
    constexpr Case CASES[] = {
        {"a<table><tr><td>b</td><td><p>c</p></td></tr></table>d", "a|{[b|][c|];}d|"},
        {"<table><tr><th>a<td><tr><td>b", "{[a|][|];[b|];}|"},
        {"<table><td>a</table>", "{[a|];}|"},
        {"<table>a<tr>b<td>c</td>d</tr></table>", "a|b|d|{[c|];}|"},
        {"<table><caption>a</caption></table><td>b</td><tr>c</table>", "a|b|c|"},
        {"<table><tr><td rowspan=3>a<td>b<tr><td>c</table>", "{[a|][b|];[|][c|];}|"},
        {"<table><tr><td>a<td rowspan=2>b<tr></tr><tr><td>c<td>d</table>", "{[a|][b|];[c|][d|];}|"},
        {"<table><tr><td>a<td>b<td rowspan=9>c<tr><td>d</table>", "{[a|][b|][c|];[d|][|][|];}|"},
        {"<table><tr><td>a<table><tr><td>b</table>c</table>", "{[a|{[b|];}c|];}|"},
        {"<table><tr><td>a</td><table><tr><td>b</table>", "{[a|];}|{[b|];}|"},
    };
    for (const Case& c : CASES)
        EXPECT_EQ(ReadOutline(c.html), c.outline) << c.html;
}

TEST_F(HtmlImportFilter, givesColumnsWidthsThatFit) {
    struct Case {
        std::string_view html;
        std::vector<int> columns;
    };
    // The page has 8720 twips for text, which two columns without widths share as 4360 each. A
    // table of 50% has 4360, of which a cell of 25% takes 1090 and the other the remaining 3270. A
    // table that is too wide shrinks to the page. A colspan of 50 adds no columns beyond the two
    // that cells really begin, and the row with the most cells sets their number.
    const Case CASES[] = {
        {"<table><tr><td>a<td>b", {4360, 4360}},
        {"<table><col width=96><col style='width:2in'><tr><td>a<td>b", {1440, 2880}},
        {"<table width=96><tr><td>a<td>b", {720, 720}},
        {"<table width='50%'><tr><td width='25%'>a<td>b", {1090, 3270}},
        {"<table><tr><td width=96>a<td>b<tr><td colspan=50>c", {1440, 7280}},
        {"<table width=9999><tr><td width=5000>a<td width=5000>b", {4360, 4360}},
        {"<table><tr><td>a<tr><td>b<td>c<td>d<td>e", {2180, 2180, 2180, 2180}},
    };
    for (const Case& c : CASES) {
        Read(c.html);
        const auto& table = static_cast<const TableNode&>(Find(qro_text::NODE_TABLE));
        std::vector<int> columns;
        // Widths are fractions, so they are rounded before they are compared.
        for (const float width : table.GetTableGrid()->GetWidths())
            columns.push_back(static_cast<int>(std::lround(width)));
        EXPECT_EQ(columns, c.columns) << c.html;
    }
    Read("<table><tr><td>a<td><table><tr><td>b<td>c</table></table>");
    // The inner table must fit its cell and not the page: the cell has 4360 twips, so its two
    // columns get 2180 each.
    VisitNodes(*GetBody().GetRootNode(), [](const qro_text::Node& node) {
        if (node.GetNodeType() != qro_text::NODE_TABLE ||
            node.GetParent()->GetNodeType() != qro_text::NODE_CELL)
            return;
        const auto& widths = static_cast<const TableNode&>(node).GetTableGrid()->GetWidths();
        EXPECT_EQ(widths, (std::vector<float>{2180, 2180}));
    });
}

TEST_F(HtmlImportFilter, readsTheLooksOfTables) {
    Read(
        "<table class=x align=center cellspacing=2 cellpadding=96 style='border:1pt solid #F00;"
        "margin-left:1pt'><tr height=96 style='page-break-inside:avoid'><td valign=middle "
        "style='background: #0f0 url(x); border-top:2pt dashed; padding:1pt 2pt' "
        "rowspan=2>a<tr><td>b");
    const auto& table =
        *GetFormats().GetTableFormats().Get(Find(qro_text::NODE_TABLE).GetFormatIndex());
    // Attributes without a unit are pixels: the spacing of 2 gives 30 and the padding of 96 gives
    // 1440. The margin of 1pt gives an indent of 20.
    EXPECT_EQ(table.GetLogicalAlign(), 1);
    EXPECT_EQ(table.GetCellSpacing(), 30);
    EXPECT_EQ(table.GetMargins(), qro_write::Margins(1440, 1440, 1440, 1440));
    EXPECT_EQ(table.GetIndent(), 20);
    // The border set on the table also serves as the line between its columns, which is what is
    // looked up here.
    const auto& border = *GetFormats().GetBorders().Get(table.GetBorderIndex());
    const auto& line = *GetFormats().GetBorderLines().Get(
        border.GetBorderIndex(qro_text::BORDER_TYPE::INSIDE_VERTICAL));
    EXPECT_EQ(line.GetStyle(), qro_text::BORDER_STYLE::SINGLE);
    EXPECT_EQ(line.GetWidth(), 20);

    const auto& row = *GetFormats().GetRowFormats().Get(Find(qro_text::NODE_ROW).GetFormatIndex());
    // The height is a minimum, so rows can still grow with their text.
    EXPECT_EQ(*row.GetHeight(), qro_write::RowHeight(qro_write::RowHeight::AT_LEAST, 1440));
    EXPECT_FALSE(row.GetSplit());

    const auto& cell =
        *GetFormats().GetCellFormats().Get(Find(qro_text::NODE_CELL).GetFormatIndex());
    EXPECT_EQ(cell.GetAlign(), CellFormat::ALIGN_CENTER);
    // The first cell of a rowspan starts the merge.
    EXPECT_EQ(cell.GetVMerge(), CellFormat::MERGE_RESTART);
    // CSS names the vertical padding first, 1pt or 20, while these margins begin with a horizontal
    // one, 2pt or 40.
    EXPECT_EQ(cell.GetMargins(), qro_write::Margins(40, 20, 40, 20));
    const auto& shade = *GetFormats().GetShades().Get(cell.GetShadeIndex());
    // The colour must be found in the shorthand although a picture stands beside it.
    EXPECT_EQ(shade.GetFill(), qro_common::Color(qro_common::ColorValue::Rgb(0, 255, 0)));
}

TEST_F(HtmlImportFilter, makesFieldsOfLinks) {
    // Blanks around an address are cut, and a quote in it gets a backslash, as the address stands
    // in quotes in the field. Anchors, tel links, addresses without a scheme and links without
    // text make no field, but their text stays. A link ends with its paragraph, so the h after the
    // inner p is plain text.
    EXPECT_EQ(ReadOutline("a <a href=' https://x.org/?a=1&amp;b=\"2 '>b <b>c</b></a> d"
                          "<a href='#'>e</a><a href='tel:1'>f</a> <a href='MAILTO:g'><p>g</p>h</a>"
                          "<a href='//www.i.org'>i</a><a href='http://i'></a>"),
              "a  HYPERLINK \"https://x.org/?a=1&b=\\\"2\" b c def| HYPERLINK \"MAILTO:g\" g|hi|");
    EXPECT_EQ(test_support::DescribeFields(GetBody()),
              (std::vector<std::string>{" HYPERLINK \"https://x.org/?a=1&b=\\\"2\" |b c",
                                        " HYPERLINK \"MAILTO:g\" |g"}));
}

TEST_F(HtmlImportFilter, showsPicturesOfFiles) {
    // 20 pixels wide and 10 high.
    constexpr std::string_view PICTURE(
        "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\x14\0\0\0\n\b\2\0\0\0;7\xe9\xb1\0\0\0\x15IDATx\xda"
        "c\xf8\xcf\xc0@6b\x18\xd5<\xaa\x99\x10\2\0001D\xc7\x39"
        "D\xc5jQ\0\0\0\0IEND\xae"
        "B`\x82",
        78);
    // Lies beside a.html, where sources relative to the page are looked up. The blank in its name
    // tests that %20 is decoded.
    folder_.Write("b c.png", PICTURE);
    // A second folder for a picture that exists but that the page must not reach.
    const test_support::TemporaryFolder elsewhere;
    const std::string photo = elsewhere.Write("photo.png", PICTURE);
    // Takes the last two parts of the path, the folder and the file, and puts "../" in front. This
    // leads from the page to the picture as long as both temporary folders share a parent.
    const std::string upwards = "../" + photo.substr(photo.rfind('/', photo.rfind('/') - 1) + 1);
    struct Case {
        std::string attributes;
        int width;
        int height;
        bool hasPicture;
    };
    const std::string path = folder_.GetPath("b%20c.png");
    const std::string data = qro_filter_import_openxml::EncodeBase64(
        {reinterpret_cast<const uint8_t*>(PICTURE.data()), PICTURE.size()});
    // Without sizes, 20 by 10 pixels give 300 by 150 twips. One given side sets the other in
    // proportion: width=96 is 1440, so the height is 720. Two given sides win over the proportion.
    // A picture that can't be loaded keeps the size from its attributes. For names like
    // a_html_image12.png, sizes in px count at the 420 dots per inch that the fixture sets, so
    // 420px is one inch.
    const Case CASES[] = {
        {"src='b c.png'", 300, 150, true},
        {"src='data:image/png;base64,\n" + data + "'", 300, 150, true},
        {"src=data:image/png;base64,AAAA width=96 height=96", 1440, 1440, false},
        {"src=b%20c.png?v=2#d width=96", 1440, 720, true},
        {"src=file://" + path + " height=96px", 2880, 1440, true},
        {"src='" + path + "' width=96 height=96", 1440, 1440, true},
        {"src=http://x.org/b%20c.png width=96 height=192", 1440, 2880, false},
        {"src=. width=999999", 32767, 0, false},
        // Saved pages without styles count the pixels of the screen.
        {"src=a_html_image12.png width=420px height=210px", 1440, 720, false},
        {"src=a_html_image12.png width=96 height=96", 1440, 1440, false},
        {"src=a_html_image12.png width=96px height=96px style=width:1in", 1440, 1440, false},
        {"src=a_html_image.png width=96px height=96px", 1440, 1440, false},
        // The user's own files aren't the page's.
        {"src=" + photo + " width=1 height=1", 15, 15, false},
        {"src=file://" + photo + " width=1 height=1", 15, 15, false},
        {"src=file://localhost" + photo + "?a width=1 height=1", 15, 15, false},
        {"src=" + upwards + " width=1 height=1", 15, 15, false},
        {"src=file:%2E%2e%2f" + upwards.substr(3) + "#a width=1 height=1", 15, 15, false},
    };
    for (const Case& c : CASES) {
        // Even a picture that can't be loaded must leave a shape, or the search for its node would
        // fail.
        Read("<p>a <img " + c.attributes + "> b");
        auto& drawings = session_->document.GetDrawingGroupContainer();
        const auto& node = static_cast<const qro_write::ShapeNode&>(Find(qro_text::NODE_SHAPE));
        const qro_drawing::Shape& shape =
            *drawings.GetDrawingContainer(0)->FindShape(node.GetShapeId());
        EXPECT_EQ(static_cast<int>(std::lround(shape.GetClientBounds()->GetWidth())), c.width)
            << c.attributes;
        EXPECT_EQ(static_cast<int>(std::lround(shape.GetClientBounds()->GetHeight())), c.height)
            << c.attributes;
        // A negative index means that the shape is only a frame of the right size.
        EXPECT_EQ(shape.GetImageFormatIndex() >= 0, c.hasPicture) << c.attributes;
    }
    // Images without a source must not split the paragraph around them.
    EXPECT_EQ(ReadOutline("a<img src=''>b<img>c"), "abc|");

    // A kind that only the device knows is kept as one that documents can hold: 8 pixels in a row.
    const std::string_view strange("\0\0\x08\x01\xAA", 5);
    folder_.Write("strange.webp", strange);
    // Both sources hold the same five bytes, once as a file and once as base64.
    for (const std::string source : {"strange.webp", "data:image/webp;base64,AAAIAao="}) {
        Read("<img src='" + source + "'>");
        auto& drawings = session_->document.GetDrawingGroupContainer();
        // The image is fetched by index next, so the test must stop if there is none.
        ASSERT_EQ(drawings.GetImageManager().GetImageCount(), 1) << source;
        EXPECT_EQ(drawings.GetImageManager().GetImage(0)->GetKind(),
                  qro_graphics::ImageFormat::PNG);
    }
}

TEST_F(HtmlImportFilter, leavesCopiedTextOpenAtItsEnd) {
    struct Case {
        std::string_view html;
        std::string_view outline;
    };
    // In copied text, only an end tag ends the last paragraph. A b that the page leaves open gets
    // no bar, so that text pasted in front of other text can run on in the same line.
    constexpr Case CASES[] = {
        {"<html><body><p>a</p><p>b</body></html>", "a|b"},
        {"<p>a</p><p>b</p>", "a|b|"},
    };
    for (const Case& c : CASES) {
        // Tokenizer and builder are driven by hand here, without the filter. The session is only
        // needed for its document.
        session_ = std::make_unique<TestFilterSession>("");
        qro_base::BufferedReader reader(
            new qro_base::MemoryInputStream(c.html.data(), c.html.size()), "UTF-8", 1024);
        qro_write_filter::HtmlTokenizer tokenizer(reader);
        // The last argument makes the builder treat the page as copied text.
        qro_write_filter::HtmlStoryBuilder builder(session_->document, "", true);
        for (qro_write_filter::HtmlToken token; tokenizer.Next(token);)
            builder.Take(token);
        // Must follow the last token and come before the body is read.
        builder.Finish();
        EXPECT_EQ(GetOutline(), c.outline) << c.html;
    }
}

TEST_F(HtmlImportFilter, saysHowItEnded) {
    TestFilterSession missing(folder_.GetPath("none.html"));
    qro_write_filter::HtmlImportFilter first;
    EXPECT_EQ(missing.Import(first), IFilterListener::BAD_CONTENT);

    TestFilterSession stopped(folder_.Write("long.html", std::string(200000, 'a')));
    // Must be set before the import starts. The text is long so that the import gets as far as
    // this step.
    stopped.stopAt = 2;
    qro_write_filter::HtmlImportFilter second;
    EXPECT_EQ(stopped.Import(second), IFilterListener::STOPPED);
    // No further step may be reported after the one that stopped the import.
    EXPECT_EQ(stopped.steps.back(), 2);
}

// Each of these is small, but would take long or fill the memory if every tag were believed.
TEST_F(HtmlImportFilter, endsWithCountlessTags) {
    constexpr int COUNT = 100000;
    const auto repeat = [](std::string_view text, int count) {
        std::string result;
        for (int i = 0; i < count; ++i)
            result += text;
        return result;
    };
    EXPECT_EQ(ReadOutline(repeat("<b>", COUNT) + "x" + repeat("</i>", COUNT)), "x|");
    // A table without cells leaves nothing behind, so only the text remains of the whole nest.
    EXPECT_EQ(ReadOutline(repeat("<div><table>", COUNT) + "x"), "x|");
    EXPECT_EQ(ReadOutline("<style>" + repeat("p.a{color:red}", COUNT) + "</style>x"), "x|");
    // Only the letters are counted, so the builder is free to limit how deep tables nest as long
    // as no text is lost.
    Read(repeat("<table><tr><td>a", 10000));
    const std::string deep = GetOutline();
    EXPECT_EQ(std::count(deep.begin(), deep.end(), 'a'), 10000);
    // If each span were filled to its end, 300 cells over 2000 rows would need 600000 more cells.
    // The counts show that the text of all real cells survives.
    Read("<table><tr>" + repeat("<td rowspan=9999>a", 300) + repeat("<tr><td>b", 2000));
    const std::string wide = GetOutline();
    EXPECT_EQ(std::count(wide.begin(), wide.end(), 'a'), 300);
    EXPECT_EQ(std::count(wide.begin(), wide.end(), 'b'), 2000);
}

}  // namespace
