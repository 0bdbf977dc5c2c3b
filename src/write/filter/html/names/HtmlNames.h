/*
 * Maps the tags, attributes and alignment words of HTML to enumerators and format codes. The
 * tables are arrays of Keyword, searched from the top in both directions, so words match in any
 * case and the first row with a value supplies its name. Only tags and attributes with a row here
 * can be told apart; findKeyword gives null for others.
 */
#pragma once

#include "write/filter/html/names/Keyword.h"

namespace qro_write_filter {

// The text of all others is read as if their tags weren't there.
enum class HtmlTag {
    // Most words of HTML_TAGS lead here, from "div" to "thead", so code that gets this value can't
    // tell headings, lists and sections apart.
    BLOCK,  // only ends the paragraph in front of it
    A,
    B,
    BODY,  // and "html"
    BR,
    COL,
    I,
    IMG,
    LI,
    P,
    PRE,
    S,
    SPAN,
    STYLE,
    SUB,
    SUP,
    TABLE,
    TD,
    TH,
    TR,
    U,
    // Not a tag: its value is the number of tags above, 21, as long as it stays last. No word
    // leads to it.
    COUNT
};

// Some tags are read as another: "strike" as "s", "textarea" as "pre" and "html" as "body". The
// plain tag must stay above its double, because findKeywordName returns the first match; with
// "html" above "body", BODY would be named "html".
inline constexpr Keyword<HtmlTag> HTML_TAGS[] = {
    {"p", HtmlTag::P},
    {"span", HtmlTag::SPAN},
    {"a", HtmlTag::A},
    {"td", HtmlTag::TD},
    {"tr", HtmlTag::TR},
    {"br", HtmlTag::BR},
    {"b", HtmlTag::B},
    {"i", HtmlTag::I},
    {"u", HtmlTag::U},
    {"s", HtmlTag::S},
    {"strike", HtmlTag::S},
    {"sub", HtmlTag::SUB},
    {"sup", HtmlTag::SUP},
    {"li", HtmlTag::LI},
    {"img", HtmlTag::IMG},
    {"table", HtmlTag::TABLE},
    {"th", HtmlTag::TH},
    {"col", HtmlTag::COL},
    {"pre", HtmlTag::PRE},
    {"textarea", HtmlTag::PRE},
    {"style", HtmlTag::STYLE},
    {"body", HtmlTag::BODY},

    {"div", HtmlTag::BLOCK},
    {"ul", HtmlTag::BLOCK},
    {"ol", HtmlTag::BLOCK},
    {"h1", HtmlTag::BLOCK},
    {"h2", HtmlTag::BLOCK},
    {"h3", HtmlTag::BLOCK},
    {"h4", HtmlTag::BLOCK},
    {"h5", HtmlTag::BLOCK},
    {"h6", HtmlTag::BLOCK},
    {"dl", HtmlTag::BLOCK},
    {"dt", HtmlTag::BLOCK},
    {"dd", HtmlTag::BLOCK},
    {"hr", HtmlTag::BLOCK},
    {"blockquote", HtmlTag::BLOCK},
    {"center", HtmlTag::BLOCK},
    {"address", HtmlTag::BLOCK},
    {"article", HtmlTag::BLOCK},
    {"aside", HtmlTag::BLOCK},
    {"caption", HtmlTag::BLOCK},
    {"colgroup", HtmlTag::BLOCK},
    {"details", HtmlTag::BLOCK},
    {"dialog", HtmlTag::BLOCK},
    {"dir", HtmlTag::BLOCK},
    {"fieldset", HtmlTag::BLOCK},
    {"figcaption", HtmlTag::BLOCK},
    {"figure", HtmlTag::BLOCK},
    {"footer", HtmlTag::BLOCK},
    {"form", HtmlTag::BLOCK},
    {"head", HtmlTag::BLOCK},
    {"header", HtmlTag::BLOCK},
    {"hgroup", HtmlTag::BLOCK},
    {"html", HtmlTag::BODY},
    {"legend", HtmlTag::BLOCK},
    {"main", HtmlTag::BLOCK},
    {"menu", HtmlTag::BLOCK},
    {"nav", HtmlTag::BLOCK},
    {"optgroup", HtmlTag::BLOCK},
    {"option", HtmlTag::BLOCK},
    {"search", HtmlTag::BLOCK},
    {"section", HtmlTag::BLOCK},
    {"summary", HtmlTag::BLOCK},
    {"tbody", HtmlTag::BLOCK},
    {"tfoot", HtmlTag::BLOCK},
    {"thead", HtmlTag::BLOCK},
};

// Some names, such as HEIGHT and WIDTH, also exist in CssProperty, but the two enumerations are
// separate and their numbers don't agree.
enum class HtmlAttributeName {
    ALIGN,
    CELLPADDING,
    CELLSPACING,
    CLASS,
    COLSPAN,
    HEIGHT,
    HREF,
    LANG,
    ROWSPAN,
    SPAN,
    SRC,
    STYLE,
    VALIGN,
    WIDTH,
};

// Each attribute has exactly one word, so here the order of rows changes no result.
inline constexpr Keyword<HtmlAttributeName> HTML_ATTRIBUTES[] = {
    {"align", HtmlAttributeName::ALIGN},
    {"cellpadding", HtmlAttributeName::CELLPADDING},
    {"cellspacing", HtmlAttributeName::CELLSPACING},
    {"class", HtmlAttributeName::CLASS},
    {"colspan", HtmlAttributeName::COLSPAN},
    {"height", HtmlAttributeName::HEIGHT},
    {"href", HtmlAttributeName::HREF},
    {"lang", HtmlAttributeName::LANG},
    {"rowspan", HtmlAttributeName::ROWSPAN},
    {"span", HtmlAttributeName::SPAN},
    {"src", HtmlAttributeName::SRC},
    {"style", HtmlAttributeName::STYLE},
    {"valign", HtmlAttributeName::VALIGN},
    {"width", HtmlAttributeName::WIDTH},
};

// The codes of paragraphs and of tables are the same here.
inline constexpr Keyword<int> HTML_ALIGNMENTS[] = {
    {"left", 0},
    {"center", 1},
    {"right", 2},
    {"justify", 3},
};

// Pages name the sides; documents count them from where the lines, or the cells, begin.
constexpr int mirrorAlignment(int alignment) {
    // Only the two sides change places: 0 becomes 2 and 2 becomes 0. Centred (1), justified (3)
    // and any other code come back as they were, and mirroring twice gives the first value again.
    constexpr int LEFT = 0;
    constexpr int RIGHT = 2;
    return alignment == LEFT ? RIGHT : alignment == RIGHT ? LEFT : alignment;
}

// CellFormat::VERTICAL_ALIGN.
inline constexpr Keyword<int> HTML_VERTICAL_ALIGNMENTS[] = {
    {"top", 0},
    {"middle", 1},
    {"bottom", 2},
    {"baseline", 4},
};

}  // namespace qro_write_filter
