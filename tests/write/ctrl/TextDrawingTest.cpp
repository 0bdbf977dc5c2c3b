/*
 * Checks how document text is drawn by laying out small documents and reading back what a canvas
 * was asked to do. A test adds formats and paragraphs through the fixture's builder, then Draw()
 * lays them out and draws the first page on a recording canvas, and GetTexts() or Find() turn the
 * recorded strings into places, colors and sizes. Layout counts in twips and the canvas in pixels;
 * at the fixture's resolution 20 twips make one pixel, which is where the divisions by 20 come
 * from. Content has to be added before Draw(), and a test that changes the layout or the context
 * later draws again on a new canvas.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <sstream>

#include "ctrl/layout/TextLayout.h"
#include "fonts/FontManager.h"
#include "support/DrawnPage.h"
#include "support/DrawnPages.h"
#include "support/RecordingCanvas.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/layout/lines/CharacterWidth.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/readers/ParagraphTabsCacheManager.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/Tabs.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::JCValue;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::TabValue;
using qro_write_ctrl::WriteBaseRenderer;

// The same as 1701 twips, as 1701 / 20 = 85.05. Text that starts a line without an indent is
// expected at this x.
constexpr float MARGIN = 85.05f;  // of the page, in pixels

class TextDrawingTest : public testing::Test {
protected:
    // A pixel is a point.
    void SetUp() override { qro_base::Environment::GetInstance()->SetScreenResolution(72); }
    // The resolution belongs to the shared environment and not to the fixture, so without this it
    // would stay at 72 for tests that run later.
    void TearDown() override {
        qro_base::Environment::GetInstance()->SetScreenResolution(savedResolution_);
    }

    // A call with its place on the page.
    struct Text {
        std::string text;
        // Both coordinates have the origin of the canvas at the time of the call added, so texts
        // drawn under different origins can be compared.
        float x;
        float y;
        unsigned int color;
        float size;
    };

    // Lays the document out and draws its first page.
    void Draw() {
        layout_.Layout();
        test_support::ShowPage(layout_, 0, 1, context_);
        // A new canvas for each drawing, so that a test that calls Draw() twice doesn't find the
        // texts of the first time again.
        canvas_ = std::make_unique<RecordingCanvas>();
        test_support::DrawPage(layout_, context_, *canvas_);
    }

    // The texts as they were drawn, in that order.
    std::vector<Text> GetTexts() const {
        std::vector<Text> texts;
        for (const RecordingCanvas::Call& call : canvas_->GetCalls()) {
            const std::string& all = call.text;
            if (!all.starts_with("DrawString ") && !all.starts_with("DrawChar "))
                continue;
            // Taken apart from the back, because the text itself may hold spaces. In "DrawString
            // two words 85 100" the last space leads to y, the one before it to x, and all between
            // the first space and that one is the text. A space at the end of the text survives,
            // which is why tests can look for "words " with its space. The conversion to a number
            // skips the leading space and stops at the next one.
            const size_t y = all.rfind(' ');
            const size_t x = all.rfind(' ', y - 1);
            const size_t text = all.find(' ') + 1;
            texts.push_back({all.substr(text, x - text), call.originX + std::stof(all.substr(x)),
                             call.originY + std::stof(all.substr(y)), call.color, call.fontSize});
        }
        return texts;
    }
    // Gives the first piece whose text is exactly the same, spaces included. A miss fails the test
    // but doesn't stop it, and the zeros returned then usually make later comparisons fail too.
    // Some tests call it only for this check and drop the result.
    Text Find(const std::string& text) const {
        for (const Text& drawn : GetTexts()) {
            if (drawn.text == text)
                return drawn;
        }
        ADD_FAILURE() << "not drawn in one piece: " << text;
        return {};
    }
    // Puts a bar behind each piece, the last one too, so the result shows how the text was split:
    // "a b|c|" means two calls.
    std::string GetAllText() const {
        std::string all;
        for (const Text& text : GetTexts())
            all += text.text + '|';
        return all;
    }

    RunFormat MakeUnderlined(int type) const {
        RunFormat format;
        // Formats refer to underlines, tabs, fonts and shades by index, so the value has to be
        // registered first and the index stored in the format.
        format.SetUnderlineIndex(formats_.GetUnderlines().Register(
            {static_cast<signed char>(type), true, ColorValue::Rgb()}));
        return format;
    }
    // Stops are given in twips. The result is the index of the paragraph format, ready to be
    // passed to AddParagraph; other settings in the given format are kept.
    int AddTabs(std::initializer_list<qro_write::Tab> stops, ParagraphFormat format = {}) {
        qro_write::Tabs tabs;
        for (const qro_write::Tab& stop : stops)
            tabs.AddTab(stop);
        format.SetTabsIndex(formats_.GetTabs().Register(tabs));
        return builder_.Add(format);
    }

    // Read while the fixture is constructed, which happens before SetUp() changes the resolution.
    const uint16_t savedResolution_ = qro_base::Environment::GetInstance()->GetScreenResolution();
    // Has to stay in front of the two references below, which are bound to parts of it when the
    // fixture is constructed.
    test_support::TestLayout layout_;
    test_support::DocumentBuilder& builder_ = layout_.builder;
    const qro_write::FormatManager& formats_ = layout_.session.GetDocument()->GetFormatManager();
    qro_write_ctrl::WriteRenderContext context_;
    std::unique_ptr<RecordingCanvas> canvas_;
};

// Templates ask for text by buttons, and old documents have ticks as fields.
TEST_F(TextDrawingTest, ShowsWhatFieldsWithoutAResultSay) {
    using qro_write::FieldType;
    // A macro button shows what follows the name of its macro. The symbol codes come out as in
    // Windows-1252, where 151 is a long dash, while Unicode has a control character there. A
    // symbol without a number, the date and the jump button show nothing.
    const struct {
        int type;
        const char16_t* instruction;
        bool hasEmptyResult = false;
    } fields[] = {
        {FieldType::MACROBUTTON, u" MACROBUTTON NoMacro [Click here]"},
        {FieldType::MACROBUTTON, u"MACROBUTTON  None Your name", true},
        {FieldType::SYMBOL, u" SYMBOL 223 \\s 10 "},
        {FieldType::SYMBOL, u" SYMBOL 151"},
        {FieldType::SYMBOL, u" SYMBOL none "},
        {FieldType::DATE, u" DATE "},
        {FieldType::GOTOBUTTON, u"GOTOBUTTON here "},
    };
    builder_.BeginParagraph();
    for (const auto& field : fields) {
        // The brackets around each field keep its place visible in the joined text, so a field
        // that shows nothing appears as "<>".
        builder_.AddText(u"<");
        builder_.BeginField().SetType(static_cast<uint16_t>(field.type));
        builder_.AddText(field.instruction);
        // Adds the separator but no text behind it, so the field has a result that is empty. It is
        // expected to show its instruction's text all the same.
        if (field.hasEmptyResult)
            builder_.SeparateField();
        builder_.EndField();
        builder_.AddText(u">");
    }
    builder_.EndParagraph();
    Draw();
    std::string text = GetAllText();
    // Only the characters count here, not the number of calls that drew them.
    std::erase(text, '|');
    EXPECT_EQ(text, "<[Click here]><Your name><ß><—><><><>");
    layout_.ExpectCovered();
}

// The ink of a line ends where line building said that its text does.
TEST_F(TextDrawingTest, PlacesTextWhereItWasMeasured) {
    constexpr float ZOOM = 4;
    RunFormat spaced, wide, capitals, superscript, big;
    // In twips, so 3 points behind each character. The last character has this room behind it as
    // well, which the comparison at the end makes up for.
    spaced.SetSpacing(60);
    wide.SetWidth(150);
    capitals.SetSmallCaps(RunFormat::TOGGLE_ON);
    superscript.SetVertAlign(RunFormat::SUPERSCRIPT);
    big.SetSize(22.5f);
    ParagraphFormat justified, distributed;
    justified.SetLogicalAlign(JCValue::BOTH);
    distributed.SetLogicalAlign(JCValue::DISTRIBUTE);
    // Meant to need more than one line, since the last line of a justified paragraph isn't
    // stretched and only the first line is measured. The many H at the end let that line break
    // behind a letter with straight sides.
    const std::u16string longText =
        u"The quick brown fox jumps over the lazy dog while the lazy dog sleeps on in the sun HHHH "
        u"HHH HHHH HHHH HHHH HHHH HHHH";
    builder_.AddParagraph(u"Plain text with an H");
    for (const RunFormat& format : {spaced, wide, capitals, superscript, big})
        builder_.AddParagraph(u"Some mixed Text with an H", -1, builder_.Add(format));
    builder_.AddParagraph(longText, builder_.Add(justified));
    builder_.AddParagraph(u"Distributed", builder_.Add(distributed));
    builder_.AddParagraph(u"a\tright H", AddTabs({{TabValue::RIGHT, 6000, TabValue::DOT}}));
    builder_.AddParagraph(u"漢字H", -1, builder_.Add(big));
    layout_.Layout();
    const test_support::TestPage picture = test_support::DrawPage(layout_, 0, ZOOM);

    const qro_write_ctrl::PageLayout& page = layout_.GetPage(0);
    const qro_write_ctrl::SectionLayout& section = *page.GetLastSectionLayout();
    const qro_write_ctrl::ColumnLayout& column = *section.GetColumn(0);
    // One plain paragraph, five with a run format of their own, and four more for justified,
    // distributed, tabbed and East Asian text. The index below relies on this order: 1 is the
    // paragraph with spacing.
    ASSERT_EQ(column.GetChildCount(), 10);
    for (int index = 0; index < column.GetChildCount(); ++index) {
        const auto& paragraph =
            static_cast<const qro_write_ctrl::ParagraphLayout&>(*column.GetChild(index));
        const qro_write_ctrl::LineLayout& line = *paragraph.GetLine(0);
        const qro_write_ctrl::WriteLineBlockLayout& block = *line.GetBlock(0);
        // Each layout lies relative to its parent, so the sum leads from the page down to the
        // block, in twips. The excluded width counts towards the block's width but is not expected
        // to hold ink, so it is taken off again.
        const float x = section.GetX() + column.GetX() + paragraph.GetX() + line.GetX() +
                        block.GetX() + block.GetWidth() - block.GetExcludedWidth();
        const float y = section.GetY() + column.GetY() + paragraph.GetY() + line.GetY();
        constexpr float SCALE = ZOOM / 20;  // pixels of a twip
        int inkEnd = 0;
        for (int row = static_cast<int>(y * SCALE);
             row < static_cast<int>((y + line.GetHeight()) * SCALE); ++row) {
            // Searches from the right edge of the page and only as far as the ink found in earlier
            // rows. The first dark pixel becomes the new end, which also ends the loop for this
            // row. Pixels with a low byte of 0x80 or more count as paper, so faint edges of
            // letters are passed over.
            for (int pixel = static_cast<int>(page.GetWidth() * SCALE) - 1; pixel > inkEnd; --pixel)
                if ((picture.GetColor(pixel, row) & 0xFF) < 0x80)
                    inkEnd = pixel;
        }
        // An H has some room beside it, and here spacing behind it.
        const float gap = index == 1 ? 60 * SCALE : 0;
        // For the spaced paragraph the gap is 60 * 0.2 = 12 pixels. The tolerance is also 12
        // pixels, which is 3 points at this zoom.
        EXPECT_NEAR(static_cast<float>(inkEnd) + gap, x * SCALE, ZOOM * 3) << index;
    }
}

TEST_F(TextDrawingTest, CapitalsFollowTheLanguage) {
    // The same word is set in capitals under three languages. The last two have a dotted capital
    // for the small i, so a conversion that ignores the run's language would give the plain I.
    const struct {
        uint16_t language;
        const char* expected;
    } cases[] = {{0x0409, "ISTANBUL,"}, {0x041F, "İSTANBUL,"}, {0x042C, "İSTANBUL,"}};
    for (const auto& [language, expected] : cases) {
        RunFormat capitals;
        capitals.SetCaps(RunFormat::TOGGLE_ON);
        capitals.SetRunLanguageIndex(formats_.GetRunLanguages().Register({language, 0, 0}));
        builder_.AddParagraph(u"istanbul,", -1, builder_.Add(capitals));
    }
    Draw();
    for (const auto& [language, expected] : cases)
        Find(expected);
}

// Whatever view the file was saved in.
TEST_F(TextDrawingTest, LeavesOutHiddenText) {
    using qro_write::DocProperties;
    RunFormat hidden;
    hidden.SetVanish(RunFormat::TOGGLE_ON);
    builder_.BeginParagraph();
    builder_.AddText(u"seen");
    builder_.AddText(u"HIDDEN", builder_.Add(hidden));
    builder_.EndParagraph();
    for (const int view : {DocProperties::VIEW_PRINT, DocProperties::VIEW_NORMAL}) {
        layout_.session.GetDocument()->GetDocProperties().SetView(static_cast<uint8_t>(view));
        // The pages of the round before were laid out under the other view. They are removed so
        // that Draw() builds pages for the view just set.
        test_support::RemovePages(layout_.session);
        Draw();
        EXPECT_EQ(GetAllText(), "seen|") << "view " << view;
    }
}

// Few calls draw a page.
TEST_F(TextDrawingTest, DrawsTextInWholePieces) {
    ParagraphFormat justified;
    justified.SetLogicalAlign(JCValue::BOTH);
    RunFormat red;
    red.SetColor(Color(ColorValue::Rgb(255, 0, 0)));
    builder_.BeginParagraph();
    builder_.AddText(u"One line of text, ");
    builder_.AddText(u"partly red.", builder_.Add(red));
    builder_.EndParagraph();
    // Another font stands in for all of it.
    const int missing = qro_common::FontManager::instance->Register("Calibri");
    RunFormat calibri;
    // The four font entries all name the missing font, so it doesn't matter which of them is used
    // for a character.
    calibri.SetRunFontsIndex(
        formats_.GetRunFonts().Register({missing, missing, missing, missing, 0, 0}));
    builder_.AddParagraph(u"In a font that is not installed.", -1, builder_.Add(calibri));
    builder_.AddParagraph(
        u"Justified words stand apart, each of them drawn for itself, but the line "
        u"that ends the paragraph stays whole.",
        builder_.Add(justified));
    Draw();
    EXPECT_EQ(Find("One line of text, ").color, 0xFF000000);
    EXPECT_NEAR(Find("One line of text, ").x, MARGIN, 0.1f);
    EXPECT_EQ(Find("partly red.").color, 0xFFFF0000);
    Find("In a font that is not installed.");
    // A stretched line is drawn word by word, and a word's space belongs to its piece.
    Find("words ");
    // The last line isn't stretched, so its words need no places of their own and come in a single
    // call.
    EXPECT_TRUE(GetTexts().back().text.ends_with("stays whole.")) << GetAllText();
}

// Beside East Asian text a space has half of a character's width, whatever its font gives it.
TEST_F(TextDrawingTest, DrawsBalancedSpacesAsTheyWereMeasured) {
    qro_write::CompatibilityProperties options;
    options.SetBalanceSingleByteDoubleByteWidth(true);
    layout_.session.GetDocument()->GetDocProperties().SetCompatibilityProperties(options);
    builder_.AddParagraph(u"    Word");
    Draw();
    const Text word = Find("Word");
    // Four spaces stand in front of the word, so a quarter of its distance from the margin is the
    // width of one. For text of 12 pixels that should be 6, give or take 1.2.
    EXPECT_NEAR((word.x - MARGIN) / 4, word.size / 2, word.size / 10);
}

TEST_F(TextDrawingTest, JoinsDecorationsOfRunsThatLookAlike) {
    RunFormat yellow, boldYellow, green;
    yellow.SetHightlightColor(7);
    // Differs from the first format in weight only. The text therefore needs two calls, while the
    // color behind it should still be one rectangle.
    boldYellow.SetHightlightColor(7);
    boldYellow.SetBold(RunFormat::TOGGLE_ON);
    green.SetHightlightColor(4);
    RunFormat struck = MakeUnderlined(qro_text::Underline::SINGLE);
    struck.SetDoubleStrike(true);
    builder_.BeginParagraph();
    builder_.AddText(u"yellow ", builder_.Add(yellow));
    builder_.AddText(u"bold", builder_.Add(boldYellow));
    builder_.AddText(u"green", builder_.Add(green));
    builder_.AddText(u"line", builder_.Add(MakeUnderlined(qro_text::Underline::SINGLE)));
    builder_.AddText(u"struck ", builder_.Add(struck));
    builder_.EndParagraph();
    Draw();

    std::map<unsigned int, std::vector<qro_graphics::Rect>> fills;
    std::vector<float> lineStarts, lineEnds;
    for (const RecordingCanvas::Call& call : canvas_->GetCalls()) {
        qro_graphics::Rect r;
        // The scan yields 4 only if the call has this name and all its numbers, so other calls
        // fall through. Only x gets the origin added, because the checks below compare nothing but
        // horizontal places.
        if (std::sscanf(call.text.c_str(), "FillRect %f %f %f %f", &r.x, &r.y, &r.width,
                        &r.height) == 4)
            fills[call.color].push_back({r.x + call.originX, r.y, r.width, r.height});
        float x1, y1, x2, y2;
        if (std::sscanf(call.text.c_str(), "DrawLine %f %f %f %f", &x1, &y1, &x2, &y2) == 4) {
            lineStarts.push_back(call.originX + x1);
            lineEnds.push_back(call.originX + x2);
        }
    }
    // Looking up a color that was never filled adds an empty list, so a missing rectangle fails
    // here before its first element is read.
    ASSERT_EQ(fills[0xFFFFFF00].size(), 1u);
    ASSERT_EQ(fills[0xFF00FF00].size(), 1u);
    const qro_graphics::Rect& joined = fills[0xFFFFFF00][0];
    EXPECT_NEAR(joined.x, Find("yellow ").x, 0.1f);
    EXPECT_NEAR(joined.x + joined.width, Find("green").x, 0.1f);
    EXPECT_NEAR(fills[0xFF00FF00][0].x, Find("green").x, 0.1f);
    // Two strikes, and one underline under both runs. They leave out the space at the end.
    ASSERT_EQ(lineStarts.size(), 3u);
    // The strikes are recorded first and the underline last. Strikes begin at the struck run,
    // while the underline begins at the run before it and goes on through both.
    EXPECT_NEAR(lineStarts[0], Find("struck ").x, 0.1f);
    EXPECT_NEAR(lineStarts[2], Find("line").x, 0.1f);
    EXPECT_EQ(lineEnds[0], lineEnds[2]);
    // This is the width of the whole piece "yellow ", space included. The strike through "struck"
    // has to stay shorter than that.
    const float spaceWidth = Find("bold").x - Find("yellow ").x;
    EXPECT_LT(lineEnds[2] - lineStarts[0], spaceWidth);
}

// From either side.
TEST_F(TextDrawingTest, UnderlinesBlanksUpToTheEndOfTheLine) {
    qro_write::CompatibilityProperties options;
    options.SetUlTrailSpace(true);
    layout_.session.GetDocument()->GetDocProperties().SetCompatibilityProperties(options);
    RunFormat underlined = MakeUnderlined(qro_text::Underline::SINGLE);
    ParagraphFormat fromRight;
    fromRight.SetBidi(true);
    // Far more blanks than one line holds, so the underline would run past the margin if it
    // followed their full width.
    const std::u16string blanks(300, u' ');
    builder_.AddParagraph(u"Name:" + blanks, -1, builder_.Add(underlined));
    underlined.SetRtl(true);
    builder_.AddParagraph(u"\u05D0\u05D1" + blanks, builder_.Add(fromRight),
                          builder_.Add(underlined));
    Draw();

    std::vector<std::pair<float, float>> lines;
    for (const RecordingCanvas::Call& call : canvas_->GetCalls()) {
        float x1, y1, x2, y2;
        if (std::sscanf(call.text.c_str(), "DrawLine %f %f %f %f", &x1, &y1, &x2, &y2) == 4)
            lines.emplace_back(call.originX + x1, call.originX + x2);
    }
    const float right = MARGIN + layout_.GetPage(0).GetContentWidth() / 20;
    ASSERT_GE(lines.size(), 2u);
    // The first line drawn belongs to the paragraph that runs from the left and has to reach the
    // right margin. The last one belongs to the paragraph that runs from the right and has to
    // reach the left margin.
    EXPECT_NEAR(lines.front().second, right, 0.1f);
    EXPECT_NEAR(lines.back().first, MARGIN, 0.1f);
    for (const auto& [start, end] : lines) {
        EXPECT_GE(start, MARGIN - 0.1f);
        EXPECT_LE(end, right + 0.1f);
    }
}

TEST_F(TextDrawingTest, UnderlinesWordsAlone) {
    builder_.AddParagraph(u"two words", -1,
                          builder_.Add(MakeUnderlined(qro_text::Underline::WORDS)));
    Draw();
    const auto isLine = [](const RecordingCanvas::Call& call) {
        return call.text.starts_with("DrawLine ");
    };
    // One line for each word. A line under the space as well would either join the two or add a
    // third.
    EXPECT_EQ(std::ranges::count_if(canvas_->GetCalls(), isLine), 2);
}

TEST_F(TextDrawingTest, SettlesTabs) {
    // The stops lie at 2000 / 20 = 100, 4000 / 20 = 200 and 8000 / 20 = 400 pixels from the
    // margin, the distances expected below.
    const int format = AddTabs({{TabValue::DECIMAL, 2000, TabValue::NONE},
                                {TabValue::CENTER, 4000, TabValue::HYPHEN},
                                {TabValue::RIGHT, 8000, TabValue::DOT}});
    builder_.AddParagraph(u"a\t1.25\tmiddle\tend", format);
    builder_.AddParagraph(u"b\t100.5\tin the middle\tat the end", format);
    Draw();
    // Adds up the widths of single characters in the default run format and turns twips into
    // pixels. It fits the drawn text only because these paragraphs are added without a run format.
    const auto getWidth = [&](const char16_t* text) {
        qro_write_ctrl::LayoutContext context(layout_.session,
                                              qro_write_ctrl::LayoutContext::ORDINARY);
        const qro_write_filter::RunFormatResolver resolver(*layout_.session.GetDocument());
        float width = 0;
        for (; *text; ++text)
            width += GetCharWidthWithRunFormat(context, resolver, *text) / 20;
        return width;
    };
    // At a decimal stop the point is what lines up. The digits in front of it, "1" and "100", both
    // have to end at the stop, though the two numbers begin at different places.
    EXPECT_NEAR(Find("1.25").x + getWidth(u"1"), MARGIN + 100, 0.1f);
    EXPECT_NEAR(Find("100.5").x + getWidth(u"100"), MARGIN + 100, 0.1f);
    EXPECT_NEAR(Find("middle").x + getWidth(u"middle") / 2, MARGIN + 200, 0.1f);
    EXPECT_NEAR(Find("in the middle").x + getWidth(u"in the middle") / 2, MARGIN + 200, 0.1f);
    EXPECT_NEAR(Find("end").x + getWidth(u"end"), MARGIN + 400, 0.1f);
    EXPECT_NEAR(Find("at the end").x + getWidth(u"at the end"), MARGIN + 400, 0.1f);

    // The dots fill the room before the last tab's text.
    const float start = Find("middle").x + getWidth(u"middle");
    // As many dots as fit whole between the two texts; a gap of 100 pixels and dots of 3 would
    // give 33. Find() then wants exactly that many in one piece, so a leader that is one dot short
    // or long fails.
    const int count = static_cast<int>((Find("end").x - start) / getWidth(u"."));
    EXPECT_GT(Find(std::string(count, '.')).x, start);
}

TEST_F(TextDrawingTest, DrawsListNumbersInFrontOfTheirText) {
    ParagraphFormat level;
    // The text is indented by 720 / 20 = 36 pixels, and the number hangs 360 / 20 = 18 in front of
    // it, at 36 - 18 = 18.
    level.SetLeft(720);
    level.SetHanging(360);
    const int list = builder_.AddList({{.paragraph = level}});
    ParagraphFormat item;
    item.SetNumberingRefIndex(builder_.AddNumberingRef(list, 0));
    builder_.AddParagraph(u"first", builder_.Add(item));
    builder_.AddParagraph(u"second", builder_.Add(item));
    // Done before Draw(), so that the numbers are known when the paragraphs are laid out. The
    // level is given no start of its own, and counting begins at 0.
    qro_write_ctrl::ParagraphNumberingHandler(layout_.session).Register(0, 0, 1000);
    Draw();
    EXPECT_NEAR(Find("0.").x, MARGIN + 18, 0.1f);
    EXPECT_NEAR(Find("first").x, MARGIN + 36, 0.1f);
    EXPECT_NEAR(Find("1.").x, MARGIN + 18, 0.1f);
    EXPECT_EQ(Find("1.").y, Find("second").y);
}

TEST_F(TextDrawingTest, DrawsNoteNumbersAndNotes) {
    RunFormat raised;
    raised.SetVertAlign(RunFormat::SUPERSCRIPT);
    builder_.BeginParagraph();
    builder_.AddText(u"Text");
    builder_.AddFootnote(u"The note", builder_.Add(raised));
    builder_.AddText(u" goes on");
    builder_.EndParagraph();
    Draw();
    const Text number = Find("1");
    // The raised number is drawn at half the size of the text around it. Smaller y is higher up,
    // so the next check wants it above the baseline of the text, and the last one wants the note
    // itself far below.
    EXPECT_EQ(number.size, Find("Text").size / 2);
    EXPECT_LT(number.y, Find("Text").y - 1);
    EXPECT_GT(Find(" goes on").x, number.x + 1);
    EXPECT_GT(Find("The note").y, Find("Text").y + 100);
}

// Whatever the editor shows, the text stays where it is.
TEST_F(TextDrawingTest, ShowsMarksOnRequest) {
    builder_.AddParagraph(u"a b\tc");
    Draw();
    EXPECT_EQ(GetAllText(), "a b|c|");
    const float x = Find("c").x;

    context_.showAllMarks = true;
    // Draws the same layout a second time with only the context changed, so a shift of the text
    // could come from nothing but the marks.
    canvas_ = std::make_unique<RecordingCanvas>();
    test_support::DrawPage(layout_, context_, *canvas_);
    // The marks for the space and the tab are pieces of their own and split the text, while the
    // paragraph mark joins the last letter.
    EXPECT_EQ(GetAllText(), "a|·|b|→|c¶|");
    EXPECT_EQ(Find("c¶").x, x);
}

TEST_F(TextDrawingTest, ChoosesAutomaticColors) {
    const auto gray = [](unsigned char value, unsigned char alpha = 255) {
        return Color(ColorValue::ARgb(alpha, value, value, value));
    };
    struct Case {
        Color background;
        uint32_t text;
    };
    // Gray 58 is the lightest background that still gets white text. The two translucent blacks
    // hit the same border: over white, alpha 197 leaves 255 - 197 = 58 and alpha 196 leaves 59.
    for (const Case& c : {Case{gray(58), 0xFFFFFFFF}, Case{gray(59), 0xFF000000},
                          Case{gray(0, 197), 0xFFFFFFFF}, Case{gray(0, 196), 0xFF000000}})
        EXPECT_EQ(WriteBaseRenderer::GetRunColor(Color(), &c.background, nullptr), c.text);

    // A dark shade behind the run turns its text white.
    qro_write::Shade black;
    black.SetPattern(qro_write::Shade::SOLID);
    RunFormat shaded;
    shaded.SetShadeIndex(formats_.GetShades().Register(black));
    builder_.BeginParagraph();
    builder_.AddText(u"on black", builder_.Add(shaded));
    builder_.AddText(u"on the page");
    builder_.EndParagraph();
    Draw();
    EXPECT_EQ(Find("on black").color, 0xFFFFFFFF);
    EXPECT_EQ(Find("on the page").color, 0xFF000000);
    // A background still on the stack after drawing would also decide the color of text drawn
    // later with this context.
    EXPECT_TRUE(context_.backgroundColorStack.empty());
}

// Full-width characters fill the cells of a grid. Other text stands in the middle of its cells.
TEST_F(TextDrawingTest, KeepsToTheCharacterGrid) {
    constexpr float CELL = 20;  // pixels
    qro_write::SectionProperties properties;
    properties.SetGridType(qro_write::SectionProperties::GRID_SNAP_TO_CHARACTERS);
    // In twips: 400 / 20 = 20 pixels, the size of a cell.
    properties.SetGridCharacterPitch(400);
    builder_.SetSectionProperties(properties);
    builder_.AddParagraph(u"字ab字");
    Draw();
    const std::vector<Text> texts = GetTexts();
    ASSERT_EQ(GetAllText(), "字|ab|字|");
    // A character 10 pixels wide in a cell of 20 has (20 - 10) / 2 = 5 on either side.
    EXPECT_NEAR(texts[0].x - MARGIN, 5, 0.1f);
    // The two Latin letters share a single cell, so the second full-width character stands two
    // cells after the first.
    EXPECT_NEAR(texts[2].x - texts[0].x, 2 * CELL, 0.1f);
    // The letters are about 11.1 pixels wide together, which puts them at 20 + (20 - 11.1) / 2 =
    // 24.45.
    EXPECT_NEAR(texts[1].x - MARGIN, CELL + (CELL - 11.1f) / 2, 0.2f);
}

// Shapes in the text are drawn after it, in the room that the line has for them.
TEST_F(TextDrawingTest, PutsShapesOff) {
    // Makes the base renderer usable by itself: it supplies the paragraph reader, which is set
    // from a derived class here, so that a single paragraph can be drawn without a page around it.
    class Renderer : public WriteBaseRenderer {
    public:
        Renderer(qro_write::Document& document, qro_write_ctrl::WriteRenderContext& context)
            : WriteBaseRenderer(document, context) {
            paragraphReader_.reset(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(
                *formatResolver_, true));
        }
    };
    builder_.BeginParagraph();
    builder_.AddText(u"before");
    builder_.AddShape(1000, 600);
    builder_.AddText(u"behind");
    builder_.EndParagraph();
    Draw();
    qro_write::Document& document = *layout_.session.GetDocument();
    Renderer renderer(document, context_);
    renderer.SetCanvas(canvas_.get());
    qro_text::CompositeNode& body = *document.GetMainStory()->GetRootNode();
    const auto root = renderer.PushRoot(body);
    const auto top = renderer.PushTop(body);
    const auto& paragraph = static_cast<const qro_write_ctrl::ParagraphLayout&>(
        *layout_.GetPage(0).GetLastSectionLayout()->GetColumn(0)->GetChild(0));
    // Starts at the margin like the paragraph on the page, so x values from this drawing and from
    // Draw() can be compared. The height of 100 is arbitrary, and the shape is checked against the
    // resulting rectangle.
    const qro_graphics::Rect rect = renderer.GetRegion(paragraph, {MARGIN, 100, 0, 0});
    renderer.DrawParagraph(paragraph, rect, rect, nullptr, paragraph.GetDirection(), 0);
    // Drawing the paragraph only collects the shape and its bounds. Its size of 1000 by 600 twips
    // has to arrive as 50 by 30 pixels.
    ASSERT_EQ(renderer.GetInlineShapeLayouts().shapes.size(), 1u);
    const qro_graphics::Rect& shape = renderer.GetInlineShapeLayouts().shapes[0].bounds;
    EXPECT_EQ(shape.width, 50);
    EXPECT_EQ(shape.height, 30);
    // Find() returns the first match, which is the text from the earlier Draw(). The shape has to
    // fill the room right up to it.
    EXPECT_NEAR(shape.x + shape.width, Find("behind").x, 0.1f);
    EXPECT_NEAR(shape.y, rect.y, 0.1f);
}

// Text that runs from right to left begins at the end of its layout.
// Brackets and the sign of long vowels turn with the line; the rest stands in its square.
TEST_F(TextDrawingTest, EastAsianCharactersStandInLinesThatRunDown) {
    qro_write::SectionProperties section;
    section.SetTextDirection(qro_text::TextDirectionValue::TB_RL_V);
    builder_.SetSectionProperties(section);
    builder_.AddParagraph(u"コー「は」。");
    Draw();
    std::string upright;
    float size = 0;
    std::map<std::string, std::pair<float, float>> places;
    for (const RecordingCanvas::Call& call : canvas_->GetCalls()) {
        // Characters that stand upright come as single DrawChar calls. The brackets and the long
        // vowel sign turn with the line and must not be among them, so they are missing from the
        // expected string.
        if (!call.text.starts_with("DrawChar "))
            continue;
        // Skips the nine characters of "DrawChar ". The places stay relative to the origin of the
        // call, because the checks below are about where a character lies in its own square.
        std::istringstream words(call.text.substr(9));
        std::string character;
        auto place = std::pair(0.f, 0.f);
        words >> character >> place.first >> place.second;
        places[character] = place;
        upright += character;
        size = call.fontSize;
    }
    EXPECT_EQ(upright, "コは。");
    EXPECT_NEAR(places["コ"].second, 0.88 * size, 0.05 * size);  // with room below
    // In the corner where the next line is farthest away.
    EXPECT_GT(places["。"].first, 0.3 * size);
    EXPECT_LT(places["。"].second, 0.5 * size);
}

TEST_F(TextDrawingTest, MirrorsReversedText) {
    builder_.AddParagraph(u"abc d");
    layout_.Layout();
    const auto& paragraph = static_cast<const qro_write_ctrl::ParagraphLayout&>(
        *layout_.GetPage(0).GetLastSectionLayout()->GetColumn(0)->GetChild(0));
    const qro_text_ctrl::LineBlockLayout& block = *paragraph.GetLine(0)->GetBlock(0);
    // Set on the finished layout, between Layout() and the drawing. Draw() isn't used here because
    // it would lay the document out again first.
    static_cast<qro_text_ctrl::TextLayout&>(*block.GetChild(0))
        .SetFlag(qro_text_ctrl::TextLayout::REVERSED);
    test_support::ShowPage(layout_, 0, 1, context_);
    canvas_ = std::make_unique<RecordingCanvas>();
    test_support::DrawPage(layout_, context_, *canvas_);
    ASSERT_EQ(GetAllText(), "d cba|");
    // In front of it stands the mark of the paragraph.
    EXPECT_GT(GetTexts()[0].x, MARGIN + 3);
}

}  // namespace
