/*
 * Maps the words of CSS to the values that text and table formats use, and back. Each table is an
 * array of Keyword: findKeyword goes from a word to its value, and findKeywordName from a value to
 * the first word that has it. The order of rows therefore matters wherever two words share a
 * value, while a word without a row yields null, and the caller decides what that means.
 */
#pragma once

#include "common/colors/ColorValue.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFormat.h"
#include "write/filter/html/names/Keyword.h"

namespace qro_write_filter {

// A pixel of the web is 1/96 inch, whatever the screen.
constexpr float TWIPS_PER_PIXEL = 15;

// A new property needs a row in CSS_PROPERTIES, or no word will ever lead to it, and a decision in
// isInherited. Two words lead to FONT_EMPHASIZE; "font-emphasize-style" stands first there and so
// is the name found for it.
enum class CssProperty {
    BACKGROUND,
    BACKGROUND_COLOR,  // see ReadableColors
    BORDER,
    BORDER_BOTTOM,
    BORDER_COLLAPSE,
    BORDER_LEFT,
    BORDER_RIGHT,
    BORDER_TOP,
    COLOR,
    DISPLAY,
    FONT_EMPHASIZE,
    FONT_FAMILY,
    FONT_SIZE,
    FONT_STYLE,
    FONT_WEIGHT,
    HEIGHT,
    LINE_HEIGHT,
    LINE_HEIGHT_RULE,
    MARGIN_BOTTOM,
    MARGIN_LEFT,
    MARGIN_RIGHT,
    MARGIN_TOP,
    PADDING,
    PAGE_BREAK_INSIDE,
    TEXT_ALIGN,
    TEXT_DECORATION,
    TEXT_FIT,
    TEXT_INDENT,
    TEXT_SHADOW,
    TEXT_TRANSFORM,
    VERTICAL_ALIGN,
    WIDTH,
};

// All others mean nothing here.
inline constexpr Keyword<CssProperty> CSS_PROPERTIES[] = {
    {"background", CssProperty::BACKGROUND},
    {"background-color", CssProperty::BACKGROUND_COLOR},
    {"border", CssProperty::BORDER},
    {"border-bottom", CssProperty::BORDER_BOTTOM},
    {"border-collapse", CssProperty::BORDER_COLLAPSE},
    {"border-left", CssProperty::BORDER_LEFT},
    {"border-right", CssProperty::BORDER_RIGHT},
    {"border-top", CssProperty::BORDER_TOP},
    {"color", CssProperty::COLOR},
    {"display", CssProperty::DISPLAY},
    {"font-emphasize-style", CssProperty::FONT_EMPHASIZE},
    {"font-emphasize", CssProperty::FONT_EMPHASIZE},
    {"font-family", CssProperty::FONT_FAMILY},
    {"font-size", CssProperty::FONT_SIZE},
    {"font-style", CssProperty::FONT_STYLE},
    {"font-weight", CssProperty::FONT_WEIGHT},
    {"height", CssProperty::HEIGHT},
    {"line-height", CssProperty::LINE_HEIGHT},
    {"mso-css-line-height-rule", CssProperty::LINE_HEIGHT_RULE},
    {"margin-bottom", CssProperty::MARGIN_BOTTOM},
    {"margin-left", CssProperty::MARGIN_LEFT},
    {"margin-right", CssProperty::MARGIN_RIGHT},
    {"margin-top", CssProperty::MARGIN_TOP},
    {"padding", CssProperty::PADDING},
    {"page-break-inside", CssProperty::PAGE_BREAK_INSIDE},
    {"text-align", CssProperty::TEXT_ALIGN},
    {"text-decoration", CssProperty::TEXT_DECORATION},
    {"text-fit", CssProperty::TEXT_FIT},
    {"text-indent", CssProperty::TEXT_INDENT},
    {"text-shadow", CssProperty::TEXT_SHADOW},
    {"text-transform", CssProperty::TEXT_TRANSFORM},
    {"vertical-align", CssProperty::VERTICAL_ALIGN},
    {"width", CssProperty::WIDTH},
};

// Whether what stands inside an element looks like this, too, unless it says otherwise.
constexpr bool isInherited(CssProperty property) {
    // Properties of text and lines pass to the elements inside; those of the box, such as borders,
    // padding, margins and width, belong to the element alone. A property that isn't listed counts
    // as not inherited. The text decoration is listed although CSS itself draws it across the
    // content instead of inheriting it.
    switch (property) {
        case CssProperty::COLOR:
        case CssProperty::FONT_EMPHASIZE:
        case CssProperty::FONT_FAMILY:
        case CssProperty::FONT_SIZE:
        case CssProperty::FONT_STYLE:
        case CssProperty::FONT_WEIGHT:
        case CssProperty::LINE_HEIGHT:
        case CssProperty::LINE_HEIGHT_RULE:
        case CssProperty::TEXT_ALIGN:
        case CssProperty::TEXT_DECORATION:
        case CssProperty::TEXT_INDENT:
        case CssProperty::TEXT_SHADOW:
        case CssProperty::TEXT_TRANSFORM:
            return true;
        default:
            return false;
    }
}

// The colours that have names, and the number of the highlight colour that is the same.
struct CssColor {
    // Red, green and blue from 0 to 255, in this order.
    qro_common::ColorValue::Rgb rgb;
    uint8_t highlight;

    // findKeywordName compares values with this, so a search for a colour's name must give both
    // the right rgb and the right highlight number.
    constexpr bool operator==(const CssColor&) const = default;
};

// The numbers run from 1 to 16 without a gap or a repetition, so each colour here has one
// highlight and each highlight one colour. Zero isn't among them.
inline constexpr Keyword<CssColor> CSS_COLORS[] = {
    {"black", {{0, 0, 0}, 1}},       {"blue", {{0, 0, 255}, 2}},
    {"aqua", {{0, 255, 255}, 3}},    {"lime", {{0, 255, 0}, 4}},
    {"fuchsia", {{255, 0, 255}, 5}}, {"red", {{255, 0, 0}, 6}},
    {"yellow", {{255, 255, 0}, 7}},  {"white", {{255, 255, 255}, 8}},
    {"navy", {{0, 0, 128}, 9}},      {"teal", {{0, 128, 128}, 10}},
    {"green", {{0, 128, 0}, 11}},    {"purple", {{128, 0, 128}, 12}},
    {"maroon", {{128, 0, 0}, 13}},   {"olive", {{128, 128, 0}, 14}},
    {"gray", {{128, 128, 128}, 15}}, {"silver", {{192, 192, 192}, 16}},
};

// Several words fall together: "groove" and "ridge" become a single line just as "solid" does, and
// "hidden" becomes no line. Going back, SINGLE gives "solid" and NONE gives "none", because these
// stand first.
inline constexpr Keyword<qro_text::BORDER_STYLE::Enum> CSS_BORDER_STYLES[] = {
    {"none", qro_text::BORDER_STYLE::NONE},     {"hidden", qro_text::BORDER_STYLE::NONE},
    {"solid", qro_text::BORDER_STYLE::SINGLE},  {"groove", qro_text::BORDER_STYLE::SINGLE},
    {"ridge", qro_text::BORDER_STYLE::SINGLE},  {"double", qro_text::BORDER_STYLE::DOUBLE},
    {"dotted", qro_text::BORDER_STYLE::DOTTED}, {"dashed", qro_text::BORDER_STYLE::DASHED},
    {"outset", qro_text::BORDER_STYLE::OUTSET}, {"inset", qro_text::BORDER_STYLE::INSET},
};

// The emphasis marks of RunFormat.
inline constexpr Keyword<uint8_t> CSS_EMPHASIS_MARKS[] = {
    {"none", 0}, {"dot", 1}, {"disc", 1}, {"accent", 2}, {"circle", 3},
};

// Only these spellings count. Weights such as "600" or "bolder" aren't found, and the reader then
// leaves the weight as it was. "bold" and "normal" stand before their numbers, so they are the
// names found for the toggles.
inline constexpr Keyword<int> CSS_FONT_WEIGHTS[] = {
    {"bold", qro_text::RunFormat::TOGGLE_ON},           {"700", qro_text::RunFormat::TOGGLE_ON},
    {"normal", qro_text::RunFormat::TOGGLE_OFF},        {"400", qro_text::RunFormat::TOGGLE_OFF},
    {"inherit", qro_text::RunFormat::TOGGLE_INHERITED},
};

// Slanted and italic letters are the same to a run, so "oblique" reads as TOGGLE_ON, for which
// "italic" is the name found.
inline constexpr Keyword<int> CSS_FONT_STYLES[] = {
    {"italic", qro_text::RunFormat::TOGGLE_ON},
    {"oblique", qro_text::RunFormat::TOGGLE_ON},
    {"normal", qro_text::RunFormat::TOGGLE_OFF},
    {"inherit", qro_text::RunFormat::TOGGLE_INHERITED},
};

// In points.
inline constexpr Keyword<float> CSS_FONT_SIZES[] = {
    {"xx-small", 8}, {"x-small", 10}, {"small", 12},    {"medium", 14},
    {"large", 16},   {"x-large", 18}, {"xx-large", 20},
};

// Covers only the positions that a run can have. Words that place boxes, such as "top" or
// "middle", aren't found here; HTML_VERTICAL_ALIGNMENTS has those for cells.
inline constexpr Keyword<int> CSS_VERTICAL_ALIGNMENTS[] = {
    {"baseline", qro_text::RunFormat::BASELINE},
    {"super", qro_text::RunFormat::SUPERSCRIPT},
    {"sub", qro_text::RunFormat::SUBSCRIPT},
};

// Widths of tables and cells count their percentages in fiftieths.
inline constexpr float TABLE_WIDTH_PER_PERCENT = 50;

}  // namespace qro_write_filter
