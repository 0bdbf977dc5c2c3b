/*
 * Lays out a paragraph of long words on a small page, draws the page on a recording canvas and
 * looks for the hyphens among the recorded calls. The same layout then goes through a check of its
 * carets. The cases vary script, alignment, table cell and formatting marks.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "common/JCValue.h"
#include "support/CaretCheck.h"
#include "support/DrawnPage.h"
#include "support/RecordingCanvas.h"
#include "support/SmallPage.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/nodes/DirectedText.h"

// Words that lines divide at optional hyphens, as readers see them.

namespace {

using qro_common::JCValue;
using test_support::TestLayout;

// Repeats the words in one paragraph to fill several lines. They end with a space, which keeps the
// copies apart, and the right indent narrows the lines until they break inside words.
void addWords(TestLayout& layout, std::u16string_view words, JCValue::TYPE alignment,
              int rightIndent) {
    constexpr int REPEATED = 8;
    qro_text::ParagraphFormat format;
    format.SetLogicalAlign(alignment);
    format.SetRight(rightIndent);
    qro_text::ParagraphNode& paragraph = layout.builder.BeginParagraph(layout.builder.Add(format));
    for (int count = 0; count < REPEATED; ++count)
        qro_write::appendDirectedText(paragraph, words, -1,
                                      layout.session.GetDocument()->GetFormatManager());
    layout.builder.EndParagraph();
}

// Where hyphens show on the first page. Whoever copies them gets optional ones.
std::vector<float> findHyphens(const TestLayout& layout) {
    qro_write_ctrl::WriteRenderContext context;
    // Prepares the context that DrawPage needs, so it comes first.
    test_support::ShowPage(layout, 0, 1, context);
    RecordingCanvas canvas;
    test_support::DrawPage(layout, context, canvas);
    // A hyphen is recorded with the optional hyphen as its text and 45, the code of '-', as its
    // glyph. The number behind that is its offset, which stof reads up to the next character that
    // doesn't belong to it. An origin of 100 and an offset of 12.5 give 112.5.
    const std::string name = "DrawGlyphs \u00AD " + std::to_string(int{'-'}) + " ";
    std::vector<float> places;
    for (const RecordingCanvas::Call& call : canvas.GetCalls()) {
        if (call.text.starts_with(name))
            places.push_back(call.originX + std::stof(call.text.substr(name.size())));
    }
    return places;
}

TEST(SoftHyphenTest, ShowsAtTheEndOfALine) {
    const struct {
        const char* name;
        std::u16string_view words;
        JCValue::TYPE alignment;
        bool inCell;
        bool showsMarks;
        int rightIndent = 1500;
    } cases[] = {
        {"plain", u"die Donau\u00ADdampf\u00ADschiff\u00ADfahrt ", JCValue::LEFT, false, false},
        {"justified", u"die Donau\u00ADdampf\u00ADschiff\u00ADfahrt ", JCValue::BOTH, false, false},
        {"in a cell", u"die Donau\u00ADdampf\u00ADschiff\u00ADfahrt ", JCValue::BOTH, true, false},
        {"with marks", u"die Donau\u00ADdampf\u00ADschiff\u00ADfahrt ", JCValue::BOTH, false, true},
        {"shaped", u"अंतर\u00ADराष्ट्रीय\u00ADकरण के ", JCValue::LEFT, false, false, 3500},
        {"Hebrew", u"בינ\u00ADלאומי\u00ADים של ", JCValue::LEFT, false, false, 3500},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        TestLayout layout;
        layout.builder.SetSectionProperties(test_support::MakeSmallPage());
        layout.session.GetFormattingMarks().showSoftHyphenMarks = test.showsMarks;
        if (test.inCell) {
            layout.builder.BeginTable(-1, {4000, 2000});
            layout.builder.BeginRow();
            layout.builder.BeginCell();
        }
        addWords(layout, test.words, test.alignment, test.rightIndent);
        if (test.inCell) {
            layout.builder.EndCell();
            layout.builder.AddCell(u"");
            layout.builder.EndRow();
            layout.builder.EndTable();
            layout.builder.AddParagraph(u"");
        }
        layout.Layout();

        const std::vector<float> hyphens = findHyphens(layout);
        EXPECT_FALSE(hyphens.empty());
        // Justified lines end at the same edge, and so do their hyphens. This also holds with
        // marks shown: an optional hyphen inside a line must not be drawn like one that divides a
        // word. The list is tested again because EXPECT_FALSE doesn't stop the test, and an empty
        // range has no minimum.
        if (test.alignment == JCValue::BOTH && !hyphens.empty())
            EXPECT_NEAR(std::ranges::min(hyphens), std::ranges::max(hyphens), 0.1f);
        const test_support::CaretReport carets = test_support::CheckCarets(layout.session);
        // Makes sure that the check went through the text: even the short Hebrew words have 16
        // characters, 128 in eight copies.
        EXPECT_GT(carets.characterCount, 80);
        EXPECT_TRUE(carets.faults.empty()) << carets.faults.front();
    }
}

}  // namespace
