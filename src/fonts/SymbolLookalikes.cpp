/*
 * Translates a character code of a symbol font through a table for that font, found by name. A
 * code is first brought into the range 0x20 to 0xFF, and its distance from 0x20 is the index into
 * the table. A code outside that range, or one whose place holds NONE, comes back as it was passed
 * in.
 */
#include "fonts/SymbolLookalikes.h"

#include <algorithm>
#include <iterator>

namespace qro_common {

namespace {

// What each font has from 0x20 to 0xFF, sixteen in a row. Everyday characters stand for those that
// hardly any font has.
constexpr char32_t NONE = U'�';

// In this and the other tables each character must be one element, which char32_t ensures even
// above U+FFFF; in UTF-16 such a character would take two and shift all that follow. For example,
// 0x41 is at index 33, the second place of the third row, a Greek capital alpha.
constexpr std::u32string_view SYMBOL =
    U" !∀#∃%&∋()∗+,−./"
    U"0123456789:;<=>?"
    U"≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟ"
    U"ΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_"
    U"‾αβχδεφγηιϕκλμνο"
    U"πθρστυϖωξψζ{|}∼�"
    U"����������������"
    U"����������������"
    U"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓"
    U"°±″≥×∝∂•÷≠≡≈…⏐⎯↵"
    U"ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉"
    U"∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓"
    U"◊〈®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪"
    U"\uF8FF〉∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭�";

// The letter J, 0x4A, is at index 42 and gives the smiling face.
constexpr std::u32string_view WINGDINGS =
    U" ✏✂✁👓🕭🕮🕯☎✆✉🖃📪📫📬📭"
    U"🗀🗁🗎🗏🗐🗄⌛🖮🖰🖲🖳🖴🖫🖬✇✍"
    U"🖎✌🖏👍👎☜☞☝☟🖐☺😐☹💣🕱🏳"
    U"🏱✈☼🌢❄🕆✞🕈✠✡☪☯🕉☸♈♉"
    U"♊♋♌♍♎♏♐♑♒♓🙰🙵●❍■□"
    U"🞐❑❒🞟⧫◆❖⬩⌧⮹⌘🏵🏶🙶🙷▯"
    U"🄋➀➁➂➃➄➅➆➇➈➉🄌➊➋➌➍"
    U"➎➏➐➑➒➓🙢🙠🙡🙣🙞🙜🙝🙟·•"
    U"⬝○🞆🞈🞊🞋🔿▪◻🟁🟅★🟋🟏🟓🟑"
    U"⯐⌖⯎⯏⯑✪✰🕐🕑🕒🕓🕔🕕🕖🕗🕘"
    U"🕙🕚🕛⮰⮱⮲⮳⮴⮵⮶⮷🙪🙫🙕🙔🙗"
    U"🙖🙐🙑🙒🙓⌫⌦⮘➢⮙⮛⮈⮊⮉⮋←"
    U"→↑↓🡬🡭🡯🡮🡸➔🡹🡻🡼🡽🡿🡾⇦"
    U"⇨⇧⇩⬄⇳⬁⬀⬃⬂🢬🢭✗✓☒☑�";

// The letter P, 0x50, is at index 48 and gives the check mark.
constexpr std::u32string_view WINGDINGS_2 =
    U" 🖊🖋🖌🖍✄✀🕾🕽🗅🗆🗇🗈🗉🗊🗋"
    U"🗌🗍📋🗑🗔🖵🖶🖷🖸🖭🖯🖱🖒🖓🖘🖙"
    U"🖚🖛👈👉🖜🖝🖞🖟🖠🖡👆👇🖢🖣🖑✗"
    U"✓🗵☑⮽☒⮾⮿🛇⦸🙱🙴🙲🙳‽🙹🙺"
    U"🙻🙦🙤🙥🙧🙚🙘🙙🙛⓪①②③④⑤⑥"
    U"⑦⑧⑨⑩⓿❶❷❸❹❺❻❼❽❾❿�"
    U"☉🌕☽☾⸿✝🕇🕜🕝🕞🕟🕠🕡🕢🕣🕤"
    U"🕥🕦🕧🙨🙩⋅🞄⦁●○🞅🞇🞉⊙⦿🞌"
    U"🞍◾■□🞑🞒🞓🞔▣🞕🞖🞗🞘⬩⬥◇"
    U"🞚◈🞛🞜🞝🞞⬪⬧◊🞠◖◗⯊⯋⯀⯁"
    U"⬟⯂⬣⬢⯃⯄🞡🞢🞣🞤🞥🞦🞧🞨🞩🞪"
    U"🞫🞬🞭🞮🞯🞰🞱🞲🞳🞴🞵🞶🞷🞸🞹🞺"
    U"🞻🞼🞽🞾🞿🟀🟂🟄🟆🟉🟊✶🟌🟎🟐🟒"
    U"✹🟃🟇✯🟍🟔⯌⯍※⁂������";

constexpr std::u32string_view WINGDINGS_3 =
    U" ⭠⭢⭡⭣⭦⭧⭩⭨⭰⭲⭱⭳⭶⭸⭻"
    U"⭽⭤⭥⭪⭬⭫⭭⭍⮠⮡⮢⮣⮤⮥⮦⮧"
    U"⮐⮑⮒⮓⮀⮃⭾⭿⮄⮆⮅⮇⮏⮍⮎⮌"
    U"⭮⭯⎋⌤⌃⌥␣⍽⇪⮸🢠🢡🢢🢣🢤🢥"
    U"🢦🢧🢨🢩🢪🢫🡐🡒🡑🡓🡔🡕🡗🡖🡘🡙"
    U"▲▼△▽◀▶◁▷◣◢◤◥🞀🞂🞁�"
    U"🞃⯅⯆⯇⯈⮜⮞⮝⮟🠐🠒🠑🠓🠔🠖🠕"
    U"🠗🠘🠚🠙🠛🠜🠞🠝🠟🠀🠂🠁🠃🠄🠆🠅"
    U"🠇🠈🠊🠉🠋🠠🠢🠤🠦🠨🠪🠬🢜🢝🢞🢟"
    U"🠮🠰🠲🠴🠶🠸🠺🠹🠻🢘🢚🢙🢛🠼🠾🠽"
    U"🠿🡀🡂🡁🡃🡄🡆🡅🡇⮨⮩⮪⮫⮬⮭⮮"
    U"⮯🡠🡢🡡🡣🡤🡥🡧🡦🡰🡲🡱🡳🡴🡵🡷"
    U"🡶🢀🢂🢁🢃🢄🢅🢇🢆🢐🢒🢑🢓🢔🢖🢕"
    U"🢗���������������";

constexpr std::u32string_view WEBDINGS =
    U" 🕷🕸🕲🕶🏆🎖🖇🗨🗩🗰🗱🌶🎗🙾🙼"
    U"🗕🗖🗗⏴⏵⏶⏷⏪⏩⏮⏭⏸⏹⏺🗚🗳"
    U"🛠🏗🏘🏙🏚🏜🏭🏛🏠🏖🏝🛣🔍🏔👁👂"
    U"🏞🏕🛤🏟🛳🕬🕫🕨🔈🎔🎕🗬🙽🗭🗪🗫"
    U"⮔✔🚲⬜🛡📦🛱⬛🚑🛈🛩🛰🟈🕴⬤🛥"
    U"🚔🗘🗙❓🛲🚇🚍⛳⦸⊖🚭🗮⏐🗯🗲�"
    U"🚹🚺🛉🛊🚼👽🏋⛷🏂🏌🏊🏄🏍🏎🚘🗠"
    U"🛢💰🏷💳👪🗡🗢🗣✯🖄🖅🖃🖆🖹🖺🖻"
    U"🕵🕰🖽🖾📋🗒🗓🕮📚🗞🗟🗃🗂🖼🎭🎜"
    U"🎘🎙🎧💿🎞📷🎟🎬📽📹📾📻🎚🎛📺💻"
    U"🖥🖦🖧🕹🎮🕻🕼📟🖁🖀🖨🖩🖿🖪🗜🔒"
    U"🔓🗝📥📤🕳🌣🌤🌥🌦☁🌨🌧🌩🌪🌬🌫"
    U"🌜🌡🛋🛏🍽🍸🛎🛍Ⓟ♿🛆🖈🎓🗤🗥🗦"
    U"🗧🛪🐿🐦🐟🐕🐈🙬🙮🙭🙯🗺🌍🌏🌎🕊";

constexpr std::u32string_view DINGBATS =
    U" ✁✂✃✄☎✆✇✈✉☛☞✌✍✎✏"
    U"✐✑✒✓✔✕✖✗✘✙✚✛✜✝✞✟"
    U"✠✡✢✣✤✥✦✧★✩✪✫✬✭✮✯"
    U"✰✱✲✳✴✵✶✷✸✹✺✻✼✽✾✿"
    U"❀❁❂❃❄❅❆❇❈❉❊❋●❍■❏"
    U"❐❑❒▲▼◆❖◗❘❙❚❛❜❝❞�"
    U"����������������"
    U"����������������"
    U"�❡❢❣❤❥❦❧♣♦♥♠①②③④"
    U"⑤⑥⑦⑧⑨⑩❶❷❸❹❺❻❼❽❾❿"
    U"➀➁➂➃➄➅➆➇➈➉➊➋➌➍➎➏"
    U"➐➑➒➓➔→↔↕➘➙➚➛➜➝➞➟"
    U"➠➡➢➣➤➥➦➧➨➩➪➫➬➭➮➯"
    U"�➱➲➳➴➵➶➷➸➹➺➻➼➽➾�";

struct SymbolFont {
    std::string_view name;
    std::u32string_view characters;
};
// Names must match exactly, including case and spaces. Three names share the DINGBATS table.
constexpr SymbolFont FONTS[] = {
    {"Symbol", SYMBOL},           {"Wingdings", WINGDINGS},        {"Wingdings 2", WINGDINGS_2},
    {"Wingdings 3", WINGDINGS_3}, {"Webdings", WEBDINGS},          {"Monotype Sorts", DINGBATS},
    {"ZapfDingbats", DINGBATS},   {"ITC Zapf Dingbats", DINGBATS},
};
// Each table needs all 224 places, as the lookup indexes it without a further check. A character
// dropped from a row stops the build here, but two swapped ones go unnoticed.
static_assert(std::ranges::all_of(FONTS, [](const SymbolFont& font) {
    return font.characters.size() == 0x100 - 0x20;
}));

}  // namespace

unsigned int GetSymbolLookalike(std::string_view fontName, unsigned int codePoint) {
    constexpr unsigned int BLANK = 0xF020;
    // Both 0x41 and 0xF041 give 0x41. 0xF100 gives 0x100, which is past the tables and is returned
    // unchanged.
    const unsigned int code = codePoint >= 0xF000 ? codePoint - 0xF000 : codePoint;
    if (code < 0x20 || code > 0xFF)
        return codePoint;
    const auto font = std::ranges::find(FONTS, fontName, &SymbolFont::name);
    // For other fonts just the blank at 0xF020 is translated, since a private-use code may
    // otherwise be drawn as a missing glyph.
    if (font == std::end(FONTS))
        return codePoint == BLANK ? U' ' : codePoint;
    const char32_t character = font->characters[code - 0x20];
    return character != NONE ? character : codePoint;
}

}  // namespace qro_common
