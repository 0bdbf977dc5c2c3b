/*
 * Turns resolved formats into CSS values and puts them in a CssLook that the caller passes. The
 * Add methods ask a resolver for the effective values and set one property after another, while
 * the Make methods build the text of a value from twips, a colour or an index into the format
 * pools, where a negative index gives "none" or an empty string. With the scope OWN, which text
 * and paragraphs know, a property is set only if the first group of formats on the resolver has
 * it, but its value still comes from the whole resolver. The writer keeps no state between calls.
 */
#include "write/filter/html/write/CssWriter.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <initializer_list>

#include "fonts/FontManager.h"
#include "text/formats/Border.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "write/filter/html/names/HtmlNames.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/CellFormatResolver.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/resolvers/RowFormatResolver.h"
#include "write/model/resolvers/ShownFont.h"
#include "write/model/resolvers/TableFormatResolver.h"

namespace qro_write_filter {

using qro_common::ColorValue;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_write::Margins;
using qro_write::Shade;
using qro_write::TableWidth;

namespace {

constexpr ColorValue::Rgb BLACK(0, 0, 0);
constexpr ColorValue::Rgb WHITE(255, 255, 255);
constexpr char NOTHING[] = "none";

// AddBorder writes the sides in this order. AddTable and AddCell go through the same list to see
// whether the four lines are equal.
constexpr struct {
    BORDER_TYPE::Enum side;
    CssProperty property;
} SIDES[] = {
    {BORDER_TYPE::TOP, CssProperty::BORDER_TOP},
    {BORDER_TYPE::LEFT, CssProperty::BORDER_LEFT},
    {BORDER_TYPE::BOTTOM, CssProperty::BORDER_BOTTOM},
    {BORDER_TYPE::RIGHT, CssProperty::BORDER_RIGHT},
};

// The four lengths in the order of CSS.
std::string MakeLengths(float top, float right, float bottom, float left) {
    return CssWriter::MakeLength(top) + ' ' + CssWriter::MakeLength(right) + ' ' +
           CssWriter::MakeLength(bottom) + ' ' + CssWriter::MakeLength(left);
}

std::string MakeMargins(const Margins& margins) {
    return MakeLengths(margins.GetTop(), margins.GetRight(), margins.GetBottom(),
                       margins.GetLeft());
}

// How much of the pattern's colour covers the fill, in percent.
int GetPatternShare(int pattern) {
    constexpr int DENSEST_DOTS = 95;
    // Stripes and crosses have codes of their own and get a fixed share, the thin ones a smaller
    // one than their thick counterparts.
    switch (pattern) {
        case Shade::HORIZONTAL_CROSS:
            return 65;
        case Shade::HORIZONTAL_STRIPE:
        case Shade::VERTICAL_STRIPE:
        case Shade::REVERSE_DIAGONAL_STRIPE:
        case Shade::DIAGONAL_STRIPE:
        case Shade::DIAGONAL_CROSS:
            return 50;
        case Shade::THIN_HORIZONTAL_CROSS:
            return 35;
        case Shade::THIN_DIAGONAL_CROSS:
            return 30;
        case Shade::THIN_HORIZONTAL_STRIPE:
        case Shade::THIN_VERTICAL_STRIPE:
        case Shade::THIN_REVERSE_DIAGONAL_STRIPE:
        case Shade::THIN_DIAGONAL_STRIPE:
            return 20;
        default:
            // The other codes up to 95 are the percentage themselves: 25 gives 25. Higher ones
            // that no case names give 0, and MakeBackground then shows the fill alone.
            return pattern <= DENSEST_DOTS ? pattern : 0;
    }
}

// The closest of the styles that CSS has.
std::string_view GetStyleName(qro_text::BORDER_STYLE::Enum style) {
    using qro_text::BORDER_STYLE;
    // These become dashed before the lookup. A style for which the table has no keyword is then
    // shown as a single line.
    switch (style) {
        case BORDER_STYLE::DOT_DASH:
        case BORDER_STYLE::DOT_DOT_DASH:
        case BORDER_STYLE::DASH_SMALL_GAP:
        case BORDER_STYLE::DASH_DOT_STROKED:
            style = BORDER_STYLE::DASHED;
            break;
        default:
            break;
    }
    const std::string_view name = findKeywordName(CSS_BORDER_STYLES, style);
    return name.empty() ? findKeywordName(CSS_BORDER_STYLES, BORDER_STYLE::SINGLE) : name;
}

// Names may hold what would end the value, or the sheet around it.
std::string QuoteFont(std::string_view name) {
    std::string quoted = "'";
    for (const char c : name) {
        // The cast keeps bytes above 0x7F, which are negative where char is signed and would be
        // dropped as control characters. Quotes, backslashes and angle brackets are left out, so
        // A'B becomes 'AB' with its new quotes.
        if (static_cast<unsigned char>(c) >= ' ' &&
            std::string_view("'\"\\<>").find(c) == std::string_view::npos) {
            quoted += c;
        }
    }
    return quoted += '\'';
}

// Whether one of the formats that a style brings sets one of the properties.
template <typename Resolver>
bool IsOwn(const Resolver& resolver, std::initializer_list<int> properties) {
    // Group 0 is the uppermost one. With no groups at all nothing is set, and a null among the
    // formats is passed over.
    if (resolver.GetGroupCount() == 0)
        return false;
    for (const auto* format : resolver.GetGroup(0)) {
        for (const int property : properties) {
            if (format && format->IsMarked(property))
                return true;
        }
    }
    return false;
}

// For properties that are kept as an index into a pool, where a negative index, not a missing
// mark, says that nothing is set.
template <typename Resolver, typename Format>
bool IsOwn(const Resolver& resolver, int (Format::*getIndex)() const) {
    if (resolver.GetGroupCount() == 0)
        return false;
    const auto group = resolver.GetGroup(0);
    return std::any_of(group.begin(), group.end(),
                       [&](const Format* format) { return format && (format->*getIndex)() >= 0; });
}

}  // namespace

// Keeps a reference into the document and a pointer to its colour scheme, so the document has to
// outlive the writer.
CssWriter::CssWriter(const qro_write::Document& document)
    : formats_(document.GetFormatManager()),
      colorScheme_(document.GetThemeManager().GetColorScheme()) {}

std::string CssWriter::MakeNumber(float number) {
    constexpr int PRECISION = 6;
    char text[32];
    // Minus zero, too.
    if (number == 0)
        return "0";
    // to_chars doesn't depend on the locale, so the decimal sign is a point, as CSS needs it. Six
    // significant digits are kept without trailing zeros: 12.5 gives "12.5" and a third gives
    // "0.333333". It writes no final null, hence the end pointer.
    const auto end =
        std::to_chars(text, std::end(text), number, std::chars_format::general, PRECISION);
    return {text, end.ptr};
}

// 240 twips give "12pt" and 0 gives "0pt", the very text that MakeInitial holds. Looks are
// compared as text, so the two have to stay alike.
std::string CssWriter::MakeLength(float twips) {
    constexpr float TWIPS_PER_POINT = 20;
    return MakeNumber(twips / TWIPS_PER_POINT) + "pt";
}

// 567 twips give "10mm".
std::string CssWriter::MakeMillimetres(float twips) {
    constexpr float TWIPS_PER_MILLIMETRE = 56.7f;
    return MakeNumber(twips / TWIPS_PER_MILLIMETRE) + "mm";
}

std::string CssWriter::MakePixels(float twips) {
    return MakeNumber(twips / TWIPS_PER_PIXEL);
}

// `automatic` is used for a colour that leaves the choice to the program: callers pass black for
// text and lines and white for backgrounds. The alpha value is dropped.
std::string CssWriter::MakeColor(const qro_common::Color& color, ColorValue::Rgb automatic) const {
    ColorValue::Rgb rgb = automatic;
    if (!color.IsAutomatic()) {
        const ColorValue::ARgb full = color.GetARGB(colorScheme_, nullptr);
        rgb = {full.red, full.green, full.blue};
    }
    // A hash sign, six digits and the final null fill the eight bytes; 255, 128 and 0 give
    // "#FF8000".
    char text[8];
    std::snprintf(text, sizeof text, "#%02X%02X%02X", rgb.red, rgb.green, rgb.blue);
    return text;
}

std::string CssWriter::MakeBackground(int shadeIndex) const {
    // "none" is a value like any other here, so it can also undo a background that a rule brings.
    if (shadeIndex < 0)
        return NOTHING;
    const Shade& shade = *formats_.GetShades().Get(shadeIndex);
    // Text in the automatic colour has to stay readable.
    if (shade.GetPattern() == Shade::SOLID)
        return MakeColor(shade.GetPatternColor(), WHITE);
    // A share of 0 leaves just the fill, and an automatic fill then paints nothing, unlike in the
    // mix below, where it counts as white.
    const int share = GetPatternShare(shade.GetPattern());
    if (share == 0)
        return shade.GetFill().IsAutomatic() ? NOTHING : MakeColor(shade.GetFill(), WHITE);

    // An automatic pattern colour is black in the mix, while the solid pattern above takes white
    // for it.
    const auto resolve = [&](const qro_common::Color& color, ColorValue::Rgb automatic) {
        const ColorValue::ARgb full = color.GetARGB(colorScheme_, nullptr);
        return color.IsAutomatic() ? automatic : ColorValue::Rgb(full.red, full.green, full.blue);
    };
    const ColorValue::Rgb fill = resolve(shade.GetFill(), WHITE);
    const ColorValue::Rgb pattern = resolve(shade.GetPatternColor(), BLACK);
    // Each channel is a weighted mean, rounded down. With a share of 25 and both colours
    // automatic, black over white gives (255 * 75 + 0 * 25) / 100 = 191, so the background is
    // "#BFBFBF".
    const auto mix = [&](int above, int below) {
        return static_cast<unsigned char>((below * (100 - share) + above * share) / 100);
    };
    return MakeColor(ColorValue::Rgb(mix(pattern.red, fill.red), mix(pattern.green, fill.green),
                                     mix(pattern.blue, fill.blue)),
                     WHITE);
}

std::string CssWriter::MakeLine(int lineIndex) const {
    // Lines under 20 twips, which is 1pt, are widened to it: a width of 10 gives "1pt", one of 30
    // gives "1.5pt".
    constexpr float THINNEST = 20;
    if (lineIndex < 0)
        return NOTHING;
    const qro_text::BorderLine& line = *formats_.GetBorderLines().Get(lineIndex);
    // A line may have a valid index and still show nothing.
    if (line.GetStyle() == qro_text::BORDER_STYLE::NONE ||
        line.GetStyle() == qro_text::BORDER_STYLE::NIL) {
        return NOTHING;
    }
    return std::string(GetStyleName(line.GetStyle())) + ' ' + MakeColor(line.GetColor(), BLACK) +
           ' ' + MakeLength(std::max(line.GetWidth(), THINNEST));
}

// The character chooses the slot, so one index may give different names for different kinds of
// writing. The result is empty for a negative index, a slot without a font and a font without a
// name; AddText then leaves the property out.
std::string CssWriter::MakeFont(int runFontsIndex, char16_t character) const {
    if (runFontsIndex < 0)
        return {};
    const int font =
        formats_.GetRunFonts().Get(runFontsIndex)->GetFont(RunFonts::GetSlot(character));
    const std::string* name =
        font >= 0 ? qro_common::FontManager::instance->GetFontName(font) : nullptr;
    return name && !name->empty() ? QuoteFont(*name) : std::string();
}

void CssWriter::AddText(const RunFormatResolver& formats, char16_t character, SCOPE scope,
                        CssLook& look) const {
    // Takes several properties where they end in a single CSS one; a mark on any of them is
    // enough.
    const auto isWanted = [&](std::initializer_list<int> properties) {
        return scope == ALL || IsOwn(formats, properties);
    };
    // The family is the only property here that may stay unmentioned under ALL, when there is no
    // name for it. WriteText relies on finding the others.
    if (scope == ALL || IsOwn(formats, &RunFormat::GetRunFontsIndex)) {
        std::string font = MakeFont(formats.GetFontIndex(formats_.GetRunFonts()), character);
        if (!font.empty())
            look.Set(CssProperty::FONT_FAMILY, std::move(font));
    }
    // Tells whether the complex script settings count for this run. The marks to test for size,
    // bold and italic follow from that, as the values do; testing the other set would miss what a
    // style brings.
    const ShownFont font(formats);
    if (isWanted({font.isComplex ? RunFormat::SIZE_CS : RunFormat::SIZE}))
        look.Set(CssProperty::FONT_SIZE, MakeNumber(font.size) + "pt");
    // CSS has a single property for both kinds of line, so a style that sets one of them has to
    // state both. If it only turns on strike over an inherited underline, the result is "underline
    // line-through"; "line-through" alone would clear the underline. WriteText looks at the start
    // and the end of this text, so the order of the words counts.
    if (isWanted({RunFormat::STRIKE, RunFormat::DOUBLE_STRIKE}) ||
        IsOwn(formats, &RunFormat::GetUnderlineIndex)) {
        const int underline = formats.GetUnderlineIndex();
        const bool isUnderlined =
            underline >= 0 &&
            formats_.GetUnderlines().Get(underline)->GetType() != qro_text::Underline::NONE;
        const bool isStruck = formats.IsStrike() || formats.IsDoubleStrike();
        look.Set(CssProperty::TEXT_DECORATION, isUnderlined && isStruck ? "underline line-through"
                                               : isUnderlined           ? "underline"
                                               : isStruck               ? "line-through"
                                                                        : NOTHING);
    }
    if (isWanted({RunFormat::VERT_ALIGN})) {
        look.Set(CssProperty::VERTICAL_ALIGN,
                 std::string(findKeywordName(CSS_VERTICAL_ALIGNMENTS, formats.GetVertAlign())));
    }
    // A value without a keyword in the table becomes "none", which also undoes a mark from a rule.
    if (isWanted({RunFormat::EM})) {
        const std::string_view mark =
            findKeywordName(CSS_EMPHASIS_MARKS, static_cast<uint8_t>(formats.GetEm()));
        look.Set(CssProperty::FONT_EMPHASIZE, mark.empty() ? NOTHING : std::string(mark));
    }
    if (isWanted({font.isComplex ? RunFormat::BOLD_CS : RunFormat::BOLD}))
        look.Set(CssProperty::FONT_WEIGHT, font.bold ? "bold" : "normal");
    if (isWanted({font.isComplex ? RunFormat::ITALIC_CS : RunFormat::ITALIC}))
        look.Set(CssProperty::FONT_STYLE, font.italic ? "italic" : "normal");
    if (isWanted({RunFormat::CAPS}))
        look.Set(CssProperty::TEXT_TRANSFORM, formats.IsCaps() ? "uppercase" : NOTHING);
    if (isWanted({RunFormat::COLOR}))
        look.Set(CssProperty::COLOR, MakeColor(formats.GetColor(), BLACK));
    if (isWanted({RunFormat::SHADOW}))
        look.Set(CssProperty::TEXT_SHADOW, formats.IsShadow() ? "2px 2px #808080" : NOTHING);
    // Highlight and shading share the CSS background. A highlight whose keyword is found wins;
    // otherwise the shading decides, and gives "none" when there isn't any.
    if (isWanted({RunFormat::HIGHLIGHT_COLOR}) || IsOwn(formats, &RunFormat::GetShadeIndex)) {
        std::string_view highlight;
        // The loop goes on after a hit, so of several names for one highlight the last in the
        // table is taken.
        for (const Keyword<CssColor>& color : CSS_COLORS) {
            if (color.value.highlight == formats.GetHightlightColor())
                highlight = color.name;
        }
        look.Set(CssProperty::BACKGROUND, highlight.empty()
                                              ? MakeBackground(formats.GetShadeIndex())
                                              : std::string(highlight));
    }
}

void CssWriter::AddParagraph(const ParagraphFormatResolver& formats, SCOPE scope,
                             CssLook& look) const {
    using Format = ParagraphFormat;
    const auto isWanted = [&](std::initializer_list<int> properties) {
        return scope == ALL || IsOwn(formats, properties);
    };
    // The indents and the alignment below are asked for with the direction, since the side that
    // they mean may depend on it.
    const bool isRightToLeft = formats.IsBidi();
    if (isWanted({Format::SPACING_LINE, Format::SPACING_RULE}))
        look.Set(CssProperty::LINE_HEIGHT, MakeLineHeight(formats));
    const auto add = [&](CssProperty property, int twips) {
        look.Set(property, MakeLength(static_cast<float>(twips)));
    };
    // The space may be set in several ways that all end in one length, so a mark on any of them
    // makes the resolved value due. The same holds for the space after and the indents.
    if (isWanted(
            {Format::SPACING_BEFORE, Format::SPACING_BEFORE_LINES, Format::SPACING_BEFORE_AUTO})) {
        add(CssProperty::MARGIN_TOP, formats.GetSpacingBeforeValue());
    }
    if (isWanted(
            {Format::SPACING_AFTER, Format::SPACING_AFTER_LINES, Format::SPACING_AFTER_AUTO})) {
        add(CssProperty::MARGIN_BOTTOM, formats.GetSpacingAfterValue());
    }
    if (isWanted({Format::LEFT, Format::PHYSICAL_LEFT, Format::LEFT_CHARS, Format::START,
                  Format::START_CHARS})) {
        add(CssProperty::MARGIN_LEFT, formats.GetLeftIndent(isRightToLeft));
    }
    if (isWanted({Format::RIGHT, Format::PHYSICAL_RIGHT, Format::RIGHT_CHARS, Format::END,
                  Format::END_CHARS})) {
        add(CssProperty::MARGIN_RIGHT, formats.GetRightIndent(isRightToLeft));
    }
    // First line and hanging indent share one CSS property, so a mark on either writes it.
    if (isWanted({Format::FIRST_LINE, Format::FIRST_LINE_CHARS, Format::HANGING,
                  Format::HANGING_CHARS})) {
        add(CssProperty::TEXT_INDENT, formats.GetFirstLineIndent());
    }
    if (isWanted({Format::LOGICAL_ALIGN, Format::PHYSICAL_ALIGN})) {
        using qro_common::JCValue;
        int align = formats.GetAlign(isRightToLeft);
        // Both distributed kinds are shown as justified text.
        if (align == JCValue::DISTRIBUTE || align == JCValue::THAI_DISTRIBUTE)
            align = JCValue::BOTH;
        // In right-to-left text the code is turned around before the lookup, because CSS names the
        // sides of the page. A code without a keyword ends as "left".
        if (isRightToLeft)
            align = mirrorAlignment(align);
        const std::string_view name = findKeywordName(HTML_ALIGNMENTS, align);
        look.Set(CssProperty::TEXT_ALIGN, name.empty() ? "left" : std::string(name));
    }
    if (scope == ALL || IsOwn(formats, &Format::GetBorderIndex)) {
        // Without borders an empty Border is used, so that ALL still states a value for each side.
        // That is needed to undo lines that a style's rule draws.
        const int index = formats.ResolveBorder(formats_.GetBorders());
        const qro_text::Border border =
            index >= 0 ? *formats_.GetBorders().Get(index) : qro_text::Border();
        // The sides are written one by one even if they are equal. MakeInitial holds them so, and
        // Without compares property by property, so a single "border" would find no counterpart
        // there.
        AddBorder(border, false, look);
        // The space counts only beside a line; a side without one gets 0. MakeLengths takes the
        // sides clockwise from the top, which isn't the order of SIDES.
        if (!border.IsEmpty()) {
            const auto getSpace = [&](BORDER_TYPE::Enum side) -> float {
                const int line = border.GetBorderIndex(side);
                return line >= 0 ? formats_.GetBorderLines().Get(line)->GetSpace() : 0;
            };
            look.Set(CssProperty::PADDING,
                     MakeLengths(getSpace(BORDER_TYPE::TOP), getSpace(BORDER_TYPE::RIGHT),
                                 getSpace(BORDER_TYPE::BOTTOM), getSpace(BORDER_TYPE::LEFT)));
        }
    }
    if (scope == ALL || IsOwn(formats, &Format::GetShadeIndex))
        look.Set(CssProperty::BACKGROUND, MakeBackground(formats.GetShadeIndex()));
}

// GetText puts the property's name in front and a semicolon behind, so a second declaration can
// ride along in the value: 240 under RULE_AUTO ends up as "line-height:1;line-height:normal;".
std::string CssWriter::MakeLineHeight(const ParagraphFormatResolver& formats) {
    constexpr int SINGLE_LINE = 240;
    const int line = formats.GetSpacingLine();
    // The rule decides the unit of the number: 240ths of a single line for RULE_AUTO, twips
    // otherwise. Thus 360 becomes "1.5" under RULE_AUTO, while 300 under another rule starts with
    // "15pt".
    switch (formats.GetSpacingRule()) {
        case ParagraphFormat::RULE_AUTO:
            break;
        case ParagraphFormat::RULE_EXACT:
            return MakeLength(static_cast<float>(line)) + ";mso-css-line-height-rule:exactly";
        default:
            return MakeLength(static_cast<float>(line));
    }
    // The number counts the font's size, which is less than its lines need. Who counts lines passes
    // over the second value.
    if (line == SINGLE_LINE)
        return "1;line-height:normal";
    // Unlike a percentage, it grows with the text in the paragraph.
    return MakeNumber(static_cast<float>(line) / SINGLE_LINE);
}

void CssWriter::AddBorder(const qro_text::Border& border, bool isSameAround, CssLook& look) const {
    // The top line stands for all four here, so the caller has to compare them first.
    if (isSameAround) {
        look.Set(CssProperty::BORDER, MakeLine(border.GetBorderIndex(BORDER_TYPE::TOP)));
        return;
    }
    for (const auto& [side, property] : SIDES)
        look.Set(property, MakeLine(border.GetBorderIndex(side)));
}

// Serves both the margins in AddTable and the attribute in WriteTable, so that the two name the
// same side.
int CssWriter::GetAlignment(const TableFormatResolver& formats) {
    const auto align = static_cast<int>(formats.GetAlign(false));
    return formats.IsBidi(false) ? mirrorAlignment(align) : align;
}

void CssWriter::AddTable(const TableFormatResolver& formats, const qro_write::TableNode* table,
                         CssLook& look) const {
    const TableWidth* width = formats.GetWidth();
    // A percentage wins over the grid. Any other width on the format is passed over in favour of
    // the sum of the columns. A style has no node, so without a percentage it gets no width.
    if (width && width->GetType() == TableWidth::PERCENT) {
        look.Set(CssProperty::WIDTH, MakeNumber(width->GetValue() / TABLE_WIDTH_PER_PERCENT) + '%');
    } else if (table && table->GetTableGrid()) {
        float total = 0;
        for (const float column : table->GetTableGrid()->GetWidths())
            total += column;
        look.Set(CssProperty::WIDTH, MakeMillimetres(total));
    }
    // Automatic margins push the table: on both sides they centre it, on the left alone they move
    // it to the right. The indent counts only where neither applies.
    const int align = GetAlignment(formats);
    if (align == qro_common::JCValue::CENTER || align == qro_common::JCValue::RIGHT)
        look.Set(CssProperty::MARGIN_LEFT, "auto");
    else if (formats.GetIndent() != 0)
        look.Set(CssProperty::MARGIN_LEFT, MakeLength(static_cast<float>(formats.GetIndent())));
    if (align == qro_common::JCValue::CENTER)
        look.Set(CssProperty::MARGIN_RIGHT, "auto");
    if (formats.GetShadeIndex() >= 0)
        look.Set(CssProperty::BACKGROUND, MakeBackground(formats.GetShadeIndex()));
    // The collapsed model has no space between cells, so spacing needs the separate one.
    look.Set(CssProperty::BORDER_COLLAPSE, formats.GetCellSpacing() > 0 ? "separate" : "collapse");
    look.Set(CssProperty::PADDING, MakeMargins(formats.GetMargins()));

    const qro_text::Border& border =
        *formats_.GetBorders().Get(formats.ResolveBorder(formats_.GetBorders()));
    if (!border.IsEmpty()) {
        // One declaration is used only if the two inside lines equal the outer ones as well. With
        // index 3 everywhere it is; with 3 around and -1 inside, the four sides are written
        // separately.
        const int first = border.GetBorderIndex(BORDER_TYPE::TOP);
        const bool isSame = std::all_of(std::begin(SIDES), std::end(SIDES), [&](const auto& side) {
            return border.GetBorderIndex(side.side) == first;
        });
        AddBorder(border,
                  isSame && border.GetBorderIndex(BORDER_TYPE::INSIDE_HORIZONTAL) == first &&
                      border.GetBorderIndex(BORDER_TYPE::INSIDE_VERTICAL) == first,
                  look);
    }
    // Has to come last: the distances of a positioned table from the text replace the margins that
    // alignment or indent set above.
    if (const qro_write::TablePosition* position = table ? table->GetTablePosition() : nullptr) {
        look.Set(CssProperty::MARGIN_TOP, MakeLength(position->GetTopFromText()));
        look.Set(CssProperty::MARGIN_LEFT, MakeLength(position->GetLeftFromText()));
        look.Set(CssProperty::MARGIN_BOTTOM, MakeLength(position->GetBottomFromText()));
        look.Set(CssProperty::MARGIN_RIGHT, MakeLength(position->GetRightFromText()));
    }
}

void CssWriter::AddRow(const RowFormatResolver& formats, CssLook& look) const {
    // A row without a height says nothing about it, so that it fits its contents.
    if (const qro_write::RowHeight* height = formats.GetHeight())
        look.Set(CssProperty::HEIGHT, MakeMillimetres(static_cast<float>(height->GetValue())));
    // CSS allows a break inside by default, so only the ban has to be written.
    if (!formats.IsSplit())
        look.Set(CssProperty::PAGE_BREAK_INSIDE, "avoid");
}

void CssWriter::AddCell(const CellFormatResolver& formats, const qro_text::Border& border,
                        const Margins& margins, CssLook& look) const {
    // Unlike AddTable, this takes a width in twips from the format itself. A width of another type
    // than these two is left out.
    if (const TableWidth* width = formats.GetWidth()) {
        if (width->GetType() == TableWidth::TWIPS)
            look.Set(CssProperty::WIDTH, MakeMillimetres(width->GetValue()));
        else if (width->GetType() == TableWidth::PERCENT)
            look.Set(CssProperty::WIDTH,
                     MakeNumber(width->GetValue() / TABLE_WIDTH_PER_PERCENT) + '%');
    }
    look.Set(CssProperty::VERTICAL_ALIGN,
             std::string(findKeywordName(HTML_VERTICAL_ALIGNMENTS, formats.GetAlign())));
    if (formats.IsFitText())
        look.Set(CssProperty::TEXT_FIT, "100%");
    if (formats.GetShadeIndex() >= 0)
        look.Set(CssProperty::BACKGROUND, MakeBackground(formats.GetShadeIndex()));
    if (!border.IsEmpty()) {
        // The four sides alone decide here, as WriteRow has already turned the table's inside
        // lines into sides of the cell.
        const int first = border.GetBorderIndex(BORDER_TYPE::TOP);
        AddBorder(border,
                  std::all_of(
                      std::begin(SIDES), std::end(SIDES),
                      [&](const auto& side) { return border.GetBorderIndex(side.side) == first; }),
                  look);
    }
    // Written even if all four are 0, because browsers have a padding of their own for cells.
    look.Set(CssProperty::PADDING, MakeMargins(margins));
}

}  // namespace qro_write_filter
