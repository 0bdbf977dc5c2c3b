/*
 * Checks how text in Thai, Arabic, Hebrew, Khmer, Hindi, Tibetan, Korean and accented Latin
 * letters is broken into lines, measured, drawn and written to PDF. A test fills the document
 * through the builder of layout_, calls Layout() once the content and section properties are in
 * place, and then reads the result. The result is read as layout objects, as caret positions, as
 * pixels of a drawn page or as text that pdftotext finds in a PDF file. Tests that compare several
 * documents replace layout_ for each, so that nothing of the last one remains.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <regex>
#include <utility>

#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "platform/graphics/SkiaPdfCanvas.h"
#include "platform/standin/skia/SkPDFDocument.h"
#include "platform/standin/skia/SkStream.h"
#include "support/CommandOutput.h"
#include "support/DrawnPage.h"
#include "support/SmallPage.h"
#include "support/TemporaryFolder.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"

// Text as a reader of its language expects it, from the document to the page.

namespace {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write_ctrl::ParagraphLayout;
using test_support::GetCommandOutput;

class ScriptsTest : public testing::Test {
protected:
    ScriptsTest() {
        // Start-up comes before the first layout, which is why layout_ is an optional and not
        // built with the fixture's other members.
        qro_ni::StartUp();
        layout_.emplace();
    }

    // Adds one paragraph whose direction is set on both the paragraph and its run. Both sizes and
    // all four font slots get the same value, so that the script of a character doesn't change the
    // size or font it asks for.
    void Add(std::u16string_view text, bool rightToLeft, const char* fontName = "Times New Roman") {
        ParagraphFormat paragraph;
        paragraph.SetBidi(rightToLeft);
        RunFormat run;
        run.SetRtl(rightToLeft);
        run.SetSize(10);
        run.SetSizeCs(10);
        const int font = qro_common::FontManager::instance->GetFontIndex(fontName);
        run.SetRunFontsIndex(
            layout_->session.GetDocument()->GetFormatManager().GetRunFonts().Register(
                {font, font, font, font, 4, 0}));
        layout_->builder.AddParagraph(text, layout_->builder.Add(paragraph),
                                      layout_->builder.Add(run));
    }
    // The index counts children of the column, not paragraphs of the document. The cast is
    // unchecked: the child must be a paragraph, so a table in the column can't be read this way.
    const ParagraphLayout& Get(int index) const {
        return static_cast<const ParagraphLayout&>(*layout_->GetColumn().GetChild(index));
    }

    // The text of a PDF file of the first page, without marks of its direction.
    std::string GetPdfText() const {
        qro_write_ctrl::WriteRenderContext context;
        // This has to come before the device is made, since the view size in the context becomes
        // the size of the PDF page.
        test_support::ShowPage(*layout_, 0, 1, context);
        const SkISize size{static_cast<int>(context.viewWidth),
                           static_cast<int>(context.viewHeight)};
        const auto page = SkRefPtr<SkPDFDevice>::Adopt(new SkPDFDevice(size, size, SkMatrix()));
        SkCanvas skCanvas(page.get());
        qro_ni::SkiaPdfCanvas canvas(*qro_common::FontManager::instance, &skCanvas, true);
        test_support::DrawPage(*layout_, context, canvas);
        // The stream is declared before the document that writes to it, and so outlives it. Its
        // bytes are complete only after finish().
        SkDynamicMemoryWStream bytes;
        SkPDFDocument document(&bytes);
        document.appendPage(page.get());
        EXPECT_TRUE(document.finish());
        // The folder has to live until pdftotext has read the file, which happens within the
        // return statement.
        const test_support::TemporaryFolder folder;
        const std::string path = folder.Write(
            "page.pdf", {reinterpret_cast<const char*>(bytes.getData()), bytes.getSize()});
        // The pattern works on UTF-8 bytes: it removes U+200E, U+200F and U+202A to U+202E. Left
        // in, they would stand between the letters and break comparisons with the original text.
        return std::regex_replace(GetCommandOutput("pdftotext " + path + " -"),
                                  std::regex("\xE2\x80[\x8E\x8F\xAA-\xAE]"), "");
    }

    std::optional<test_support::TestLayout> layout_;
};

// Repeats each text 30 times on a small page, then maps the start of each line back into a single
// copy of the text. For the Thai text of 9 characters, a line that starts at 24 gives 24 % 9 = 6,
// the start of its second word, while 25 would give 7 and fail.
TEST_F(ScriptsTest, LinesEndBetweenWords) {
    struct Case {
        std::u16string words;     // over and over
        std::vector<int> starts;  // of lines, in the words
        bool rightToLeft;
    };
    const Case cases[] = {
        {u"ประเทศไทย", {0, 6}, false},
        {u"(שלום). ", {0}, true},
        {u"\u0643\u0644\u0645\u0629! ", {0}, true},
        {u"\"हिन्दी\", ", {0}, false},
        {u"ខ្មែរ\u200B", {0}, false},
        {u"किता", {0, 2}, false},  // one long word: letters keep their vowels
    };
    layout_->builder.SetSectionProperties(test_support::MakeSmallPage());
    for (const Case& c : cases) {
        std::u16string text;
        for (int i = 0; i < 30; ++i)
            text += c.words;
        Add(text, c.rightToLeft);
    }
    layout_->Layout();
    int lineCount = 0;
    for (int page = 0; page < layout_->GetPageCount(); ++page) {
        const auto& column = layout_->GetColumn(page);
        for (int i = 0; i < column.GetChildCount(); ++i) {
            const auto& paragraph = static_cast<const ParagraphLayout&>(*column.GetChild(i));
            const qro_text::ParagraphNode& node = paragraph.GetParagraphNode();
            // A paragraph can go on over several pages, so its place in the column says nothing
            // about its case. Its place in the document does, as one paragraph was added per case.
            const int index = node.GetParent()->GetIndexOfChild(&node);
            const Case& c = cases[index];
            lineCount += paragraph.GetChildCount();
            for (int line = 0; line < paragraph.GetChildCount(); ++line) {
                // Line positions count from the start of the document, so the start of the
                // paragraph is taken off.
                const int start =
                    paragraph.GetLine(line)->GetPos() - qro_text::NodeUtils::GetAbsStart(node);
                const int inWords = start % static_cast<int>(c.words.size());
                EXPECT_NE(std::ranges::find(c.starts, inWords), c.starts.end())
                    << "paragraph " << index << ", line at " << start;
            }
        }
    }
    // The first line of a paragraph starts at 0, which is allowed in all the cases. More than 12
    // lines for six paragraphs shows that text did wrap and that the check above had real breaks
    // to test.
    EXPECT_GT(lineCount, 12);
}

// The first two columns ask for 300, too little for their text, and have to grow. The second cell
// holds the first cell's text three times, so its longest word is the same. Were the text taken as
// one word, the second column would come out wider.
TEST_F(ScriptsTest, ColumnsAreAsWideAsTheirLongestWord) {
    layout_->builder.BeginTable(-1, {300, 300, 6000});
    layout_->builder.BeginRow();
    for (const std::u16string_view text : {u"ประเทศไทย", u"ประเทศไทยประเทศไทยประเทศไทย", u"x"})
        layout_->builder.AddCell(text);
    layout_->builder.EndRow();
    layout_->builder.EndTable();
    Add(u"x", false);
    layout_->Layout();
    const auto& reference =
        static_cast<const qro_write_ctrl::TableLayoutRef&>(*layout_->GetColumn().GetChild(0));
    const auto& widths = reference.GetTableLayout().GetGrid().GetWidths();
    EXPECT_GT(widths[0], 600);
    EXPECT_FLOAT_EQ(widths[1], widths[0]);
}

// Fonts of other scripts are often much higher than the one that the document names.
TEST_F(ScriptsTest, LinesAreAsHighAsInLatinText) {
    Add(u"Latin", false);
    Add(u"\u0643\u0644\u0645\u0629", true);
    Add(u"ไทย", false);
    layout_->Layout();
    // The Latin paragraph is the measure. All three ask for the same font and size, so a
    // difference could come only from the fonts used for the other scripts.
    EXPECT_FLOAT_EQ(Get(1).GetHeight(), Get(0).GetHeight());
    EXPECT_FLOAT_EQ(Get(2).GetHeight(), Get(0).GetHeight());
}

// Steps through each text one character at a time and checks whether the caret moves. In the Hindi
// case the vowel sign at index 1 belongs to the letter before it: offset 1 already shows the caret
// behind both, and going on to offset 2 leaves it there. The Arabic case lists just the vowel
// mark, so the two letters that share a glyph must still give the caret a place between them.
TEST_F(ScriptsTest, TheCaretStandsBetweenLetters) {
    struct Case {
        std::u16string text;
        bool rightToLeft;
        std::vector<int> inside;  // letters: shown behind them
    };
    const Case cases[] = {
        {u"\u0628\u064E\u062A\u0644\u0627\u0645", true, {1}},  // with two letters in one glyph
        {u"\u0915\u093F\u0924\u093E\u092C", false, {1, 3}},
    };
    for (const Case& c : cases)
        Add(c.text, c.rightToLeft);
    layout_->Layout();
    int start = 0;
    for (const Case& c : cases) {
        const auto getX = [&](int offset) {
            qro_write_ctrl::M2VParam query(layout_->session, -1, start + offset, true);
            layout_->session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
            EXPECT_TRUE(query.IsSuccess());
            return query.caretRect.x;
        };
        // The caret moves to the left in right-to-left text, so the sign is turned and a step
        // forward is positive in both directions.
        const float direction = c.rightToLeft ? -1 : 1;
        for (int offset = 1; offset <= static_cast<int>(c.text.size()); ++offset) {
            const float step = (getX(offset) - getX(offset - 1)) * direction;
            // The step from offset - 1 to offset passes the character at offset - 1, hence that
            // index is looked up.
            const bool moves = std::ranges::find(c.inside, offset - 1) == c.inside.end();
            EXPECT_EQ(step > 1, moves) << "offset " << offset << ", step " << step;
        }
        // The end of a paragraph takes up one position, so the next text starts one further on.
        start += static_cast<int>(c.text.size()) + 1;
    }
}

// Some write accents and the parts of syllables as characters of their own. Marks of direction show
// nothing.
TEST_F(ScriptsTest, TextLooksTheSameHoweverItIsWritten) {
    // Each text gets a new document, so both are drawn at the same place and their pixels can be
    // compared.
    const auto draw = [this](std::u16string_view text) {
        layout_.emplace();
        Add(text, false);
        layout_->Layout();
        return test_support::DrawPage(*layout_, 0);
    };
    // The second text of a pair spells the first with combining accents or with the separate parts
    // of Korean syllables: U+1112 U+1161 U+11AB make the first syllable.
    const std::pair<std::u16string_view, std::u16string_view> cases[] = {
        {u"Caf\u00E9 f\u00EAte", u"\u200FCafe\u0301\u200E fe\u0302\u2060te"},
        {u"한국어", u"\u1112\u1161\u11AB\u1100\u116E\u11A8\u110B\u1165"},
    };
    for (const auto& [text, written] : cases) {
        const test_support::TestPage expected = draw(text);
        const test_support::TestPage page = draw(written);
        // Without this, two blank pages would count as equal.
        EXPECT_GT(expected.CountInk(), 0);
        EXPECT_EQ(page.CountInk(), expected.CountInk());
        EXPECT_EQ(page.GetInk(), expected.GetInk());
    }
}

// Few fonts have these letters with their accents in one.
TEST_F(ScriptsTest, AccentsStandOverTheirLetter) {
    // The columns with ink, and how much there is, within the frame of the page.
    struct Ink {
        int left = 0;
        int right = 0;
        int count = 0;
    };
    const auto getInk = [this](std::u16string_view text) {
        constexpr int FRAME = 2;
        constexpr int SIZE = 200;
        layout_.emplace();
        layout_->builder.SetSectionProperties(test_support::MakeSmallPage());
        Add(text, false);
        layout_->Layout();
        const test_support::TestPage page = test_support::DrawPage(*layout_, 0);
        // The left edge starts beyond the last column, so that the first ink found lowers it. A
        // page without ink gives a count of 0.
        Ink ink{.left = SIZE};
        for (int x = FRAME; x < SIZE; ++x) {
            for (int y = FRAME; y < SIZE; ++y) {
                // Only the lowest byte of the colour is looked at: a pixel counts as ink when that
                // byte is below 0xFF, so the grey edges of letters count too.
                if ((page.GetColor(x, y) & 0xFF) == 0xFF)
                    continue;
                ink.left = std::min(ink.left, x);
                ink.right = std::max(ink.right, x);
                ++ink.count;
            }
        }
        return ink;
    };
    for (const std::u16string letter : {u"m\u0254", u"m\u0186"}) {
        const Ink plain = getInk(letter);
        const Ink accented = getInk(letter + u"\u0301");
        EXPECT_GT(plain.count, 0);
        // The accent has to add ink without widening the word. If it stood beside its letter and
        // not over it, the right edge would move out.
        EXPECT_GT(accented.count, plain.count);
        EXPECT_EQ(accented.left, plain.left);
        EXPECT_LE(accented.right, plain.right);
        // However many, each takes the same time. Some may stand on one another.
        EXPECT_GE(getInk(letter + std::u16string(20000, u'\u0301')).count, accented.count);
    }
}

// Yoruba and Ewe. The font that stands in for Calibri lacks the accents.
TEST_F(ScriptsTest, WordsKeepTheirAccentsInPdfFiles) {
    const std::u16string text = u"\u1ECD\u0300n\u00E0 d\u0254\u0301w\u0254\u0301";
    for (const char* font : {"Calibri", "Times New Roman", "Unknown"}) {
        layout_.emplace();
        Add(text, false, font);
        layout_->Layout();
        // The whole output is compared, so a lost accent, a split letter or an added space fails.
        // After the text come the line's end, an empty line and the form feed with which pdftotext
        // ends a page.
        EXPECT_EQ(GetPdfText(), qro_base::ToUtf8(text) + "\n\n\f") << font;
    }
}

// In a paragraph that runs the other way, the space would part the words of the line.
TEST_F(ScriptsTest, SpacesAtTheEndOfALineTakeNoRoom) {
    std::u16string text;
    for (int i = 0; i < 40; ++i)
        text += u"\u0643\u0644\u0645\u0629 ";
    layout_->builder.SetSectionProperties(test_support::MakeSmallPage());
    RunFormat run;
    run.SetRtl(true);
    // With -1 no paragraph format is given, so only the run is right-to-left, not the paragraph.
    layout_->builder.AddParagraph(text, -1, layout_->builder.Add(run));
    layout_->Layout();
    // A second line shows that the first one ended at a break, after a space, and not at the end
    // of the text.
    ASSERT_GT(Get(0).GetChildCount(), 1);
    const auto& words = *Get(0).GetLine(0)->GetBlock(0);
    const int count = words.GetChildCount();
    // Stops the test before the indexes below could fall outside the block.
    ASSERT_GT(count, 2);
    // The text repeats one word, so neighbours can be compared directly. The last child must be
    // narrower by more than 20, as the space at the break adds no width.
    EXPECT_LT(words.GetChild(count - 1)->GetWidth(), words.GetChild(count - 2)->GetWidth() - 20);
}

TEST_F(ScriptsTest, VowelSignsStayWithTheirWordAmongLatinText) {
    const std::string text = "كَتَبَ الدَّرْسَ";
    // Five Latin paragraphs outweigh the Arabic one, so pdftotext meets the right-to-left words on
    // a page that mostly runs left to right.
    for (int i = 0; i < 5; ++i)
        Add(u"The page is mostly Latin text.", false);
    Add(qro_base::ToUtf16(text), true);
    layout_->Layout();
    const std::string page = GetPdfText();
    EXPECT_NE(page.find(text), std::string::npos) << page;
}

TEST_F(ScriptsTest, PdfFilesGiveTheTextBack) {
    struct Case {
        std::string text;
        bool rightToLeft;
    };
    const Case cases[] = {
        {"किताब क्षत्रिय श्री", false}, {"ភាសាខ្មែរ", false},       {"น้ำผู้ใหญ่", false},
        {"འགྲོ་བ་མིའི་རིགས་", false},     {"يُولَدُ (النَّاسِ) لا", true}, {"בְּרֵאשִׁית בָּרָא", true},
    };
    // The texts share one document, and GetPdfText reads just its first page, so they must all fit
    // there. Each must also fit on one line, because a line break in the output would part it and
    // the search would miss it.
    for (const Case& c : cases)
        Add(qro_base::ToUtf16(c.text), c.rightToLeft);
    layout_->Layout();
    const std::string text = GetPdfText();
    for (const Case& c : cases)
        EXPECT_NE(text.find(c.text), std::string::npos) << c.text << "\nin\n" << text;
}

}  // namespace
