#include "write/model/nodes/DirectedText.h"

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "platform/StartUp.h"

namespace qro_write {
namespace {

TEST(DirectedText, WordsAndWhatStandsBetweenThemRunTheRightWay) {
    qro_ni::StartUp();
    constexpr bool RIGHT_TO_LEFT = true;
    const struct {
        std::u16string text;
        std::string expected;  // a letter for each character: to the left or to the right
        bool paragraph = !RIGHT_TO_LEFT;
        std::u16string before = {};
        std::u16string behind = {};
    } cases[] = {
        {u"", ""},
        {u"ab 12.", "rrrrrr"},
        {u"אב, גד.", "lllllll"},
        {u"ab אב cd", "rrrllrrr"},
        {u"ab אב cd", "rrllllrr", RIGHT_TO_LEFT},
        // Numbers.
        {u"אב 2024 (1) גד", "llllllllllllll"},
        {u"1", "l", !RIGHT_TO_LEFT, u"אב "},
        {u"1) אב", "lllll", RIGHT_TO_LEFT},
        {u"אב 12 ab", "lllllrrr"},
        // Brackets belong together.
        {u"ab (אב) גד", "rrrrllrrll"},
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
        for (const DirectedPiece& piece : cutByDirection(c.text, {c.before, c.behind, c.paragraph}))
            directions.resize(piece.end, piece.rightToLeft ? 'l' : 'r');
        EXPECT_EQ(directions, c.expected)
            << qro_base::ToUtf8(c.before) << '|' << qro_base::ToUtf8(c.text) << '|'
            << qro_base::ToUtf8(c.behind);
    }
}

}  // namespace
}  // namespace qro_write
