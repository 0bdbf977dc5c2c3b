/*
 * Checks how text is cut into pieces that each run one way, and how such text becomes the nodes of
 * a paragraph. The first test gives cutByDirection a text with its neighbours and the paragraph's
 * direction, and compares the direction of each character; the second reads the types of the nodes
 * that appendDirectedText has added.
 */
#include "write/model/nodes/DirectedText.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "base/characters/Utf8.h"
#include "platform/StartUp.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"

namespace qro_write {
namespace {

TEST(DirectedText, WordsAndWhatStandsBetweenThemRunTheRightWay) {
    qro_ni::StartUp();
    constexpr bool RIGHT_TO_LEFT = true;
    const struct {
        std::u16string text;
        std::string expected;  // a letter for each character: to the left or to the right
        bool paragraph = !RIGHT_TO_LEFT;
        // The neighbours don't appear in the result but can decide it: in a left-to-right
        // paragraph a lone ")" runs either way, depending on the text before it that holds the
        // opening bracket.
        std::u16string before = {};
        std::u16string behind = {};
    } cases[] = {
        {u"", ""},
        {u"ab 12.", "rrrrrr"},
        {u"אב, גד.", "llllllr"},
        {u"אב, גד.", "lllllll", RIGHT_TO_LEFT},
        {u"משתמש ב-Word.", "llllllllrrrrl", RIGHT_TO_LEFT},
        {u"- Hello שלום?", "llrrrrrllllll", RIGHT_TO_LEFT},
        {u"iPhone 15, 50%", "rrrrrrrrrrrrrr", RIGHT_TO_LEFT},
        {u"ab אב cd", "rrrllrrr"},
        {u"ab אב cd", "rrllllrr", RIGHT_TO_LEFT},
        // Numbers.
        {u"אב 2024 (1) גד", "llllllllllllll"},
        {u"1", "l", !RIGHT_TO_LEFT, u"אב "},
        {u"1) אב", "lllll", RIGHT_TO_LEFT},
        {u"אב 12 ab", "lllllrrr"},
        {u"يوم ١٬٢٣٤٫٥ ۱۲٫۵", "llllllllllllllll", RIGHT_TO_LEFT},
        // Brackets belong together.
        {u"ab (אב) גד", "rrrrllrrll"},
        {u"(ab) אב", "lrrllll", RIGHT_TO_LEFT},
        {u"ab (cd אב)", "rrllrrllll", RIGHT_TO_LEFT},
        {u")", "r", RIGHT_TO_LEFT, u"ab (cd אב"},  // as the first half was marked
        {u")", "r", !RIGHT_TO_LEFT, u"ab (אב"},
        {u")", "l", !RIGHT_TO_LEFT, u"אב (גד"},
        // In the middle of other text.
        {u"ab ", "rrl", RIGHT_TO_LEFT, u"אב ", u"גד"},
        {u"אב ", "llr", !RIGHT_TO_LEFT, u"ab ", u"cd"},
        // Characters of two units, neutral and Phoenician.
        {u"א\U0001F600ב", "llll"},
        {u"ab \U00010900", "rrrll"},
    };
    for (const auto& c : cases) {
        std::string directions;
        // Growing the string to the piece's end adds letters for this piece alone: ends at 3, 5
        // and 8 give "rrrllrrr". Ends count UTF-16 units, so an emoji takes two letters.
        for (const DirectedPiece& piece : cutByDirection(c.text, {c.before, c.behind, c.paragraph}))
            directions.resize(piece.end, piece.rightToLeft ? 'l' : 'r');
        EXPECT_EQ(directions, c.expected)
            << qro_base::ToUtf8(c.before) << '|' << qro_base::ToUtf8(c.text) << '|'
            << qro_base::ToUtf8(c.behind);
    }
}

TEST(DirectedText, BreaksAndOptionalHyphensBecomeNodes) {
    qro_ni::StartUp();
    Document document;
    qro_text::ParagraphNode paragraph(0, 0, -1);
    appendDirectedText(paragraph, u"\u00ADa\u00ADb\t\nא\u00AD", -1, document.GetFormatManager());
    std::vector<int> types;
    for (int index = 0; index < paragraph.GetChildCount(); ++index)
        types.push_back(paragraph.GetChildNode(index)->GetNodeType());
    using namespace qro_text;
    EXPECT_EQ(types, (std::vector<int>{NODE_SOFT_HYPHEN, NODE_TEXT, NODE_SOFT_HYPHEN, NODE_TEXT,
                                       NODE_TAB, NODE_LINE_BREAK, NODE_TEXT, NODE_SOFT_HYPHEN}));
}

}  // namespace
}  // namespace qro_write
