/*
 * Turns CSS declarations into the formats of runs, paragraphs, tables, rows and cells. Each Apply
 * method walks the declarations in order and writes what it understands into the format it is
 * given, so later declarations build on or replace earlier ones, and most values that can't be
 * read leave the format alone. Shades, underlines, fonts and borders are registered with the
 * format manager, and the format keeps only their index. Borders are gathered during the walk and
 * stored once after it.
 */
#include "write/filter/html/read/CssFormats.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "text/formats/Border.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "write/filter/html/names/CssNames.h"
#include "write/filter/html/names/HtmlNames.h"
#include "write/filter/html/read/CssText.h"
#include "write/filter/html/read/CssValues.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"

namespace qro_write_filter {

using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;

namespace {

// Sizes are points.
constexpr float LARGEST_SIZE = 1638;

// Tries the named sizes, then the relative words, then a number with a unit. Only points and
// pixels are taken; for any other unit, such as "em" or "%", the result is empty and the caller
// keeps the size it had. The result may be zero or negative, which the caller has to sort out.
std::optional<float> ReadFontSize(std::u16string_view value, const RunFormat& format) {
    constexpr float USUAL = 10;
    if (const float* size = findKeyword(CSS_FONT_SIZES, value))
        return *size;
    // The relative words count from the size already in the format, so a size declared earlier in
    // the same list matters: 12 becomes 13 with "larger". Without a size they count from 10.
    const float current = format.HasSize() ? format.GetSize() : USUAL;
    if (isKeyword(value, "larger"))
        return current + 1;
    if (isKeyword(value, "smaller"))
        return current - 1;

    const CssLength length = CssValues::ParseLengthString(value);
    if (!length.hasNumber)
        return std::nullopt;
    if (isKeyword(length.unit, "pt"))
        return length.number;
    if (isKeyword(length.unit, "px")) {
        constexpr float TWIPS_PER_POINT = 20;
        // Pixels become whole points: 16 px are 16 * 15 / 20 = 12 points, and 15 px are 11.25,
        // rounded to 11.
        return std::round(length.number * TWIPS_PER_PIXEL / TWIPS_PER_POINT);
    }
    return std::nullopt;
}

// Reads a line height either as a multiple of a line or as a length. Zero, negative numbers, words
// such as "normal" and units that give no twips leave the paragraph's spacing untouched.
void ApplyLineHeight(std::u16string_view value, ParagraphFormat& format) {
    constexpr float SINGLE_LINE = 240;
    const CssLength length = CssValues::ParseLengthString(value);
    if (!length.hasNumber || length.number <= 0)
        return;
    // Set only for multiples, and later decides the rule. "1.5" and "1.5em" both give 1.5, and
    // "120%" gives 1.2.
    std::optional<float> lines;
    if (length.unit.empty() || isKeyword(length.unit, "em"))
        lines = length.number;
    else if (length.unit == u"%")
        lines = length.number / 100;
    // A single line counts as 240, so 1.5 lines are stored as 360. A length is stored in twips
    // instead.
    const std::optional<float> height = lines ? *lines * SINGLE_LINE : length.ToTwips();
    if (!height)
        return;
    // The rule tells how to read the number stored next: RULE_AUTO for multiples of a line,
    // RULE_AT_LEAST for twips. The two must be set together.
    format.SetSpacingRule(lines ? ParagraphFormat::RULE_AUTO : ParagraphFormat::RULE_AT_LEAST);
    format.SetSpacingLine(qro_base::SaturateCast<uint16_t>(*height));
}

// CSS has one signed indent, the paragraph two separate fields. Each branch clears the other
// field, so that an indent set earlier in the opposite direction doesn't remain beside the new
// one.
void ApplyTextIndent(int16_t twips, ParagraphFormat& format) {
    if (twips < 0) {
        format.ClearFirstLine();
        // A hanging indent is stored as a positive number: -300 becomes 300. The limit is for
        // -32768, whose positive counterpart doesn't fit into int16_t and becomes 32767.
        format.SetHanging(static_cast<int16_t>(std::min(-twips, INT16_MAX)));
    } else {
        format.ClearHanging();
        format.SetFirstLine(twips);
    }
}

}  // namespace

// The lines that declarations give to the sides of something.
class CssFormats::Borders {
public:
    explicit Borders(const qro_write::FormatManager& formats) : formats_(formats) {}

    // False when the property is no border. `all` are the sides that "border" stands for.
    bool Take(const CssDeclaration& declaration, std::initializer_list<BORDER_TYPE::Enum> all) {
        switch (declaration.property) {
            case CssProperty::BORDER:
                return Set(declaration, all);
            case CssProperty::BORDER_TOP:
                return Set(declaration, {BORDER_TYPE::TOP});
            case CssProperty::BORDER_LEFT:
                return Set(declaration, {BORDER_TYPE::LEFT});
            case CssProperty::BORDER_BOTTOM:
                return Set(declaration, {BORDER_TYPE::BOTTOM});
            case CssProperty::BORDER_RIGHT:
                return Set(declaration, {BORDER_TYPE::RIGHT});
            default:
                return false;
        }
    }

    // What a format had before stays on the sides that nobody has declared.
    template <typename Format>
    void Store(Format& format) {
        // Without a declared side the format keeps its border index, and nothing is registered.
        if (border_.IsEmpty())
            return;
        // A negative index means that the format has no border to merge with.
        if (format.GetBorderIndex() >= 0)
            border_.ApplyNewBorderLine(*formats_.GetBorders().Get(format.GetBorderIndex()));
        format.SetBorderIndex(formats_.GetBorders().Register(border_));
    }

private:
    // Registers one line and gives it to all the sides named. As declarations come in order,
    // "border" followed by "border-top" leaves the top with its own line and the other sides with
    // the common one.
    bool Set(const CssDeclaration& declaration, std::initializer_list<BORDER_TYPE::Enum> sides) {
        const int line = formats_.GetBorderLines().Register(
            CssValues::ConvertStringToBorderLine(declaration.value));
        for (const BORDER_TYPE::Enum side : sides)
            border_.SetBorderIndex(side, line);
        return true;
    }

    const qro_write::FormatManager& formats_;
    // Holds only the sides declared so far, until Store merges it with what the format had.
    qro_text::Border border_;
};

void CssFormats::ApplyCSSToRunFormat(const CssDeclarations& declarations, RunFormat& format) const {
    for (const auto& [property, value] : declarations) {
        switch (property) {
            case CssProperty::COLOR:
                if (const auto color = CssValues::ConvertStringToColor(value))
                    format.SetColor(*color);
                break;
            case CssProperty::BACKGROUND:
                // The sixteen named colours become highlights, other readable colours a shade:
                // "yellow" gives highlight 7. A value without a colour changes neither.
                if (const CssColor* color = findKeyword(CSS_COLORS, value))
                    format.SetHightlightColor(color->highlight);
                else if (CssValues::FindColor(value))
                    format.SetShadeIndex(GetShadeIndex(value));
                break;
            case CssProperty::FONT_FAMILY:
                ApplyFont(value, format);
                break;
            case CssProperty::FONT_EMPHASIZE:
                if (const uint8_t* mark = findKeyword(CSS_EMPHASIS_MARKS, value))
                    format.SetEm(*mark);
                break;
            case CssProperty::FONT_WEIGHT:
                if (const int* toggle = findKeyword(CSS_FONT_WEIGHTS, value)) {
                    // The Cs field gets the same toggle, so that both kinds of text change
                    // together. Italics and sizes below are doubled in the same way.
                    format.SetBold(*toggle);
                    format.SetBoldCs(*toggle);
                }
                break;
            case CssProperty::FONT_STYLE:
                if (const int* toggle = findKeyword(CSS_FONT_STYLES, value)) {
                    format.SetItalic(*toggle);
                    format.SetItalicCs(*toggle);
                }
                break;
            case CssProperty::FONT_SIZE:
                // Refuses sizes that aren't positive, such as "0pt", or "smaller" applied to 1
                // point. Larger ones than LARGEST_SIZE are cut to it, and the second size is
                // copied from the first after the cut.
                if (const auto size = ReadFontSize(value, format); size && *size > 0) {
                    format.SetSize(std::min(*size, LARGEST_SIZE));
                    format.SetSizeCs(format.GetSize());
                }
                break;
            case CssProperty::TEXT_DECORATION:
                ApplyDecoration(value, format);
                break;
            case CssProperty::TEXT_SHADOW:
                // Offsets, blur and colour aren't read; the format only knows whether there is a
                // shadow.
                format.SetShadow(!isKeyword(value, "none"));
                break;
            case CssProperty::TEXT_TRANSFORM:
                // Only these two words decide about capitals. Others, such as "capitalize", leave
                // the setting alone.
                if (isKeyword(value, "uppercase") || isKeyword(value, "none"))
                    format.SetCaps(isKeyword(value, "uppercase"));
                break;
            case CssProperty::DISPLAY:
                // Browsers show it nowhere, so neither must pages.
                if (isKeyword(value, "none")) {
                    format.SetWebHidden(true);
                    format.SetVanish(true);
                }
                break;
            case CssProperty::VERTICAL_ALIGN:
                if (const int* align = findKeyword(CSS_VERTICAL_ALIGNMENTS, value))
                    format.SetVertAlign(static_cast<uint8_t>(*align));
                break;
            default:
                break;
        }
    }
}

int CssFormats::GetUnderlineIndex() const {
    using qro_text::Underline;
    return formats_.GetUnderlines().Register(Underline(Underline::SINGLE, true, {}));
}

void CssFormats::ApplyDecoration(std::u16string_view value, RunFormat& format) const {
    // The value may hold several words, and each acts in turn: "underline line-through" sets both
    // lines. Words that aren't known, such as "overline", are passed over.
    for (const std::u16string_view word : splitCss(value, u" \t\r\n\f")) {
        if (isKeyword(word, "line-through")) {
            format.SetStrike(true);
        } else if (isKeyword(word, "underline")) {
            format.SetUnderlineIndex(GetUnderlineIndex());
        } else if (isKeyword(word, "none")) {
            format.SetStrike(false);
            // "line-through" never sets a double line, but "none" must clear it as well, or the
            // text would stay struck.
            format.SetDoubleStrike(false);
            // The style may have a line.
            format.SetUnderlineIndex(formats_.GetUnderlines().Register(qro_text::Underline()));
        }
    }
}

// The first font of the list. Others would only take its place where it is missing.
void CssFormats::ApplyFont(std::u16string_view families, RunFormat& format) const {
    const auto names = splitCss(families, u",");
    if (names.empty())
        return;
    std::u16string_view name = names.front();
    // Relies on splitCss returning no empty pieces, since front() needs a character. The length
    // check below keeps a lone quotation mark from counting as its own partner.
    const char16_t quote = name.front();
    if ((quote == u'"' || quote == u'\'') && name.size() > 1 && name.back() == quote)
        name = trimCss(name.substr(1, name.size() - 2));
    // These words are CSS keywords and not fonts; registering them would create fonts of those
    // names. The run keeps the font it has.
    if (name.empty() || isKeyword(name, "inherit") || isKeyword(name, "initial"))
        return;
    constexpr int NO_HINT = 0;
    const int font = qro_common::FontManager::instance->Register(qro_base::ToUtf8(name));
    // One font fills all four places, so whatever fonts the run had before are replaced together.
    format.SetRunFontsIndex(formats_.GetRunFonts().Register({font, font, font, font, NO_HINT, 0}));
}

// Gives -1 for "none", and otherwise the index of a registered shade. A value in which no colour
// is found still registers one, with no fill set.
int CssFormats::GetShadeIndex(std::u16string_view background) const {
    if (isKeyword(background, "none"))
        return -1;
    qro_write::Shade shade;
    if (const auto color = CssValues::FindColor(background))
        shade.SetFill(*color);
    return formats_.GetShades().Register(shade);
}

// Values go straight into the paragraph, apart from borders, which are collected and stored at the
// end.
void CssFormats::ApplyCSSToParagraphFormat(const CssDeclarations& declarations,
                                           ParagraphFormat& format) const {
    Borders borders(formats_);
    for (const CssDeclaration& declaration : declarations) {
        const std::u16string& value = declaration.value;
        const auto getSpacing = [&value] {
            // Spacing is unsigned, so negative margins become 0; without the limit, -100 would
            // turn into 65436. The left and right margins below don't pass through here and may be
            // negative.
            return static_cast<uint16_t>(
                std::max<int>(CssValues::ConvertStringToTwipValue(value), 0));
        };
        switch (declaration.property) {
            case CssProperty::BACKGROUND:
                format.SetShadeIndex(GetShadeIndex(value));
                break;
            case CssProperty::TEXT_ALIGN:
                if (const int* align = findKeyword(HTML_ALIGNMENTS, value))
                    format.SetLogicalAlign(static_cast<uint8_t>(*align));
                break;
            case CssProperty::TEXT_INDENT:
                ApplyTextIndent(CssValues::ConvertStringToTwipValue(value), format);
                break;
            case CssProperty::LINE_HEIGHT:
                ApplyLineHeight(value, format);
                break;
            case CssProperty::LINE_HEIGHT_RULE:
                // Only sharpens a line height given as a length, so it has to come after
                // "line-height", which sets RULE_AT_LEAST. A multiple of lines has RULE_AUTO and
                // stays as it is.
                if (isKeyword(value, "exactly") &&
                    format.GetSpacingRule() == ParagraphFormat::RULE_AT_LEAST) {
                    format.SetSpacingRule(ParagraphFormat::RULE_EXACT);
                }
                break;
            case CssProperty::MARGIN_TOP:
                format.SetSpacingBefore(getSpacing());
                break;
            case CssProperty::MARGIN_BOTTOM:
                format.SetSpacingAfter(getSpacing());
                break;
            case CssProperty::MARGIN_LEFT:
                format.SetLeft(CssValues::ConvertStringToTwipValue(value));
                break;
            case CssProperty::MARGIN_RIGHT:
                format.SetRight(CssValues::ConvertStringToTwipValue(value));
                break;
            default:
                // With an empty list, "border" sets no side of a paragraph; only the properties
                // for single sides have an effect.
                borders.Take(declaration, {});
                break;
        }
    }
    // Has to follow the loop: until then the declared sides exist only in the local object, and
    // one merged border is registered instead of one for each declaration.
    borders.Store(format);
}

void CssFormats::ApplyCSSToTableFormat(const CssDeclarations& declarations,
                                       qro_write::TableFormat& format) const {
    Borders borders(formats_);
    for (const CssDeclaration& declaration : declarations) {
        const std::u16string& value = declaration.value;
        switch (declaration.property) {
            case CssProperty::BACKGROUND:
                format.SetShadeIndex(GetShadeIndex(value));
                break;
            case CssProperty::MARGIN_LEFT:
                // A table's left margin becomes its indent. The other margins have no case here
                // and are ignored.
                format.SetIndent(CssValues::ConvertStringToTwipValue(value));
                break;
            case CssProperty::PADDING:
                format.SetMargins(CssValues::ConvertStringToMargins(value));
                break;
            case CssProperty::WIDTH:
                // The last readable width wins here, whereas a cell keeps a width that it already
                // has.
                if (const auto width = CssValues::ConvertStringToWidth(value))
                    format.SetWidth(*width);
                break;
            default:
                // For a table, "border" also draws the lines between its cells, which no property
                // for a single side can reach.
                borders.Take(declaration, {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM,
                                           BORDER_TYPE::RIGHT, BORDER_TYPE::INSIDE_HORIZONTAL,
                                           BORDER_TYPE::INSIDE_VERTICAL});
                break;
        }
    }
    borders.Store(format);
}

void CssFormats::ApplyCSSToRowFormat(const CssDeclarations& declarations,
                                     qro_write::RowFormat& format) const {
    for (const auto& [property, value] : declarations) {
        if (property == CssProperty::HEIGHT) {
            // The height is a minimum, so the row can still grow with its content. Zero, negative
            // and unreadable heights leave the row as it was.
            if (const int height = CssValues::ConvertStringToTwipValue(value); height > 0)
                format.SetHeight({qro_write::RowHeight::AT_LEAST, height});
        } else if (property == CssProperty::PAGE_BREAK_INSIDE) {
            // "auto" lets the row split across pages and "avoid" forbids it; other words change
            // nothing.
            if (isKeyword(value, "avoid") || isKeyword(value, "auto"))
                format.SetSplit(isKeyword(value, "auto"));
        }
    }
}

void CssFormats::ApplyCSSToCellFormat(const CssDeclarations& declarations,
                                      qro_write::CellFormat& format) const {
    Borders borders(formats_);
    for (const CssDeclaration& declaration : declarations) {
        const std::u16string& value = declaration.value;
        switch (declaration.property) {
            case CssProperty::BACKGROUND:
                format.SetShadeIndex(GetShadeIndex(value));
                break;
            case CssProperty::PADDING:
                format.SetMargins(CssValues::ConvertStringToMargins(value));
                break;
            case CssProperty::WIDTH:
                // An attribute that came first counts more.
                if (const auto width = CssValues::ConvertStringToWidth(value);
                    width && !format.HasWidth()) {
                    format.SetWidth(*width);
                }
                break;
            default:
                // A cell has no inner lines to set, so "border" stands for its four outer sides
                // only.
                borders.Take(declaration, {BORDER_TYPE::TOP, BORDER_TYPE::RIGHT,
                                           BORDER_TYPE::BOTTOM, BORDER_TYPE::LEFT});
                break;
        }
    }
    borders.Store(format);
}

}  // namespace qro_write_filter
