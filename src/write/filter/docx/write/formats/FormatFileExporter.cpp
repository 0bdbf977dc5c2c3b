/*
 * Writes the parts of formats that runs, paragraphs and tables share: on/off elements, words,
 * colours, borders and shading. Formats refer to each other by index into the pools of the format
 * manager, so the writers here look an index up and write nothing where it finds no entry. The
 * constructor also settles the document's default formats and puts the default run format at the
 * bottom of the resolver, and each open StyleGroup adds the formats of one style chain above it.
 * Colours go out as resolved values, with the theme's name beside them only where that name gives
 * nearly the same colour.
 */
#include "write/filter/docx/write/formats/FormatFileExporter.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <string>

#include "base/Saturate.h"
#include "base/xml/XMLWriter.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"
#include "write/model/styles/StyleChain.h"

namespace qro_write_filter {

using qro_common::Color;
using qro_text::BORDER_STYLE;

namespace {

// The default style of its kind says no more than no style does.
template <typename Format>
int WithoutStyle(qro_common::Storage<Format>& pool, int formatIndex, int defaultStyleIndex) {
    // An index without an entry comes back unchanged, as does a format with another style or none,
    // so only a reference to the default style costs a new entry.
    const Format* format = Find(pool, formatIndex);
    if (!format || !format->HasStyleIndex() || format->GetStyleIndex() != defaultStyleIndex)
        return formatIndex;
    // The change goes into a copy because other text may refer to the pooled format by the same
    // index.
    Format plain = *format;
    plain.ClearStyleIndex();
    return pool.Register(plain);
}

}  // namespace

// The two default indices are computed from formats_, so that member has to stay declared before
// them in the class.
FormatFileExporter::FormatFileExporter(const qro_write::Document& document,
                                       DocxExportContext& context, const StyleIds& styleIds,
                                       qro_xml::XMLWriter& xml)
    : document_(document),
      formats_(document.GetFormatManager()),
      context_(context),
      styleIds_(styleIds),
      xml_(xml),
      resolver_(document),
      defaultRunFormatIndex_(WithoutStyle(
          formats_.GetRunFormats(), document.GetDefaultRunFormatIndex(),
          document.GetStyleManager().GetDefaultStyleIndex(qro_write::Style::CHARACTER))),
      defaultParagraphFormatIndex_(WithoutStyle(
          formats_.GetParagraphFormats(), document.GetDefaultParagraphFormatIndex(),
          document.GetStyleManager().GetDefaultStyleIndex(qro_write::Style::PARAGRAPH))) {
    // This group is not popped here, so it lies beneath those that StyleGroup pushes later.
    if (const auto* format = Find(formats_.GetRunFormats(), defaultRunFormatIndex_))
        resolver_.PushGroup({format});
}

// Pushes one group for the whole style chain, even an empty one, because the destructor pops one
// in any case. Groups are popped from the top, so nested StyleGroups must end in the reverse order
// of their construction.
FormatFileExporter::StyleGroup::StyleGroup(FormatFileExporter& formats, int styleIndex,
                                           const qro_text::RunFormat* direct)
    : resolver_(formats.resolver_) {
    std::vector<const qro_text::RunFormat*> group;
    qro_write::ForEachInStyleChain(
        formats.document_.GetStyleManager(), styleIndex, [&](const qro_write::Style& style) {
            if (const auto* format =
                    Find(formats.formats_.GetRunFormats(), style.GetRunFormatIndex()))
                group.push_back(format);
        });
    // The chain runs from the style to those it is based on, while the resolver wants the
    // strongest format last. For C based on B based on A the group becomes A, B, C, and then the
    // direct format.
    std::ranges::reverse(group);
    if (direct)
        group.push_back(direct);
    resolver_.PushGroup(group);
}

// An element without a value means on. Off is written out, since leaving the element away would
// let an inherited on show through.
void FormatFileExporter::ExportFlag(std::string_view name, bool isSet, bool isOn) {
    if (isSet && isOn)
        xml_.Empty(name);
    else if (isSet)
        xml_.Empty(name, "w:val", false);
}

// An empty word stands for a code that the name tables don't know. Leaving the element out is
// better than writing a value that is not valid.
void FormatFileExporter::ExportWord(std::string_view name, bool isSet, std::u16string_view word) {
    if (isSet && !word.empty())
        xml_.Empty(name, "w:val", word);
}

void FormatFileExporter::ColorAttribute(std::string_view name, const Color& color,
                                        std::string_view themeName) {
    if (color.IsAutomatic()) {
        xml_.Attribute(name, "auto");
        return;
    }
    const qro_common::ColorValue::ARgb value =
        color.GetARGB(document_.GetThemeManager().GetColorScheme(), nullptr);
    // The mask drops the alpha byte, so 0xFF1F497D is written as 1F497D. The plain value comes
    // before the theme's name is even considered, so readers that ignore themes still have a
    // colour.
    xml_.Attribute(name, qro_xml::XMLHex{value.ToArgb32() & 0xFFFFFF, 6});
    if (!IsThemeColor(color))
        return;
    constexpr uint8_t UNCHANGED = 255;
    const qro_common::ThemeColorName& theme = color.GetThemeName();
    // Tint and shade are named after the stem: w:themeColor gives w:themeTint, but w:themeFill
    // gives w:themeFillTint.
    const std::string stem(themeName == "w:themeColor" ? "w:theme" : themeName);
    // Slot 0 means no theme colour, so names start at slot 1. IsThemeColor has turned slot 0 away
    // by now.
    xml_.Attribute(themeName, value_names::THEME_COLORS[theme.slot - 1].name);
    if (theme.tint != UNCHANGED)
        xml_.Attribute(stem + "Tint", qro_xml::XMLHex{theme.tint, 2});
    if (theme.shade != UNCHANGED)
        xml_.Attribute(stem + "Shade", qro_xml::XMLHex{theme.shade, 2});
}

// Text may have come from a document with another theme.
bool FormatFileExporter::IsThemeColor(const Color& color) const {
    using qro_common::ColorValue;
    constexpr int ROUNDING = 4;
    constexpr float WHOLE = 255;
    const qro_common::ThemeColorName& name = color.GetThemeName();
    const qro_common::ColorScheme* scheme = document_.GetThemeManager().GetColorScheme();
    if (name.slot == 0 || !scheme || !context_.hasTheme)
        return false;
    const uint8_t slot = value_names::THEME_COLORS[name.slot - 1].value;
    Color theme(static_cast<ColorValue::SchemeColor>(slot));
    // A tint mixes with white: 153 of 255 keeps 0.6 of the luminance and adds 0.4. A shade of 191
    // only scales it, by about 0.75.
    if (name.tint != WHOLE) {
        theme.SetEffect(ColorValue::Effect::LUM_MOD, name.tint / WHOLE);
        theme.SetEffect(ColorValue::Effect::LUM_OFF, 1 - name.tint / WHOLE);
    } else if (name.shade != WHOLE) {
        theme.SetEffect(ColorValue::Effect::LUM_MOD, name.shade / WHOLE);
    }
    const ColorValue::ARgb wanted = theme.GetARGB(scheme, nullptr);
    const ColorValue::ARgb own = color.GetARGB(scheme, nullptr);
    // Tint and shade are kept in single bytes, so the rebuilt colour may differ a little from the
    // real one. Up to 4 steps in each channel count as equal.
    return std::abs(wanted.red - own.red) <= ROUNDING &&
           std::abs(wanted.green - own.green) <= ROUNDING &&
           std::abs(wanted.blue - own.blue) <= ROUNDING;
}

// Borders and shading.

// Widths are eighths of a point, distances points.
void FormatFileExporter::ExportBorder(std::string_view name, const qro_text::BorderLine& line) {
    // A point has 20 twips, so an eighth of a point has 2.5. A width of 10 twips is written as 4,
    // half a point.
    constexpr float TWIPS_PER_WIDTH = 2.5f;
    constexpr float TWIPS_PER_POINT = 20;
    const qro_xml::XMLElement element(xml_, name);
    // A line without a width is a very thin one.
    const bool isLine =
        line.GetStyle() != BORDER_STYLE::NONE && line.GetStyle() != BORDER_STYLE::NIL;
    if (line.GetWidth() <= 0 && !isLine) {
        xml_.Attribute("w:val", "nil");
        return;
    }
    // Art borders have a table of their own, which starts at FIRST_ART_BORDER. NIL has to be kept
    // out of it by name, as its code may lie beyond that start.
    const int art = line.GetStyle() - value_names::FIRST_ART_BORDER;
    const bool isArt = art >= 0 && line.GetStyle() != BORDER_STYLE::NIL;
    const std::u16string_view style =
        isArt ? value_names::GetWord(value_names::ART_BORDERS, art)
              : value_names::GetWord(value_names::BORDERS, line.GetStyle());
    xml_.Attribute("w:val", style.empty() ? u"single" : style);
    xml_.Attribute("w:sz", std::lround(line.GetWidth() / TWIPS_PER_WIDTH));
    // A negative distance is raised to 0 before it is turned into points; 80 twips give 4.
    xml_.Attribute("w:space", std::lround(std::max<float>(line.GetSpace(), 0) / TWIPS_PER_POINT));
    ColorAttribute("w:color", line.GetColor());
    if (line.GetShadow())
        xml_.Attribute("w:shadow", true);
    if (line.GetFrame())
        xml_.Attribute("w:frame", true);
}

void FormatFileExporter::ExportBorders(std::string_view name, int borderIndex,
                                       std::span<const Side> sides) {
    if (const qro_text::Border* border = Find(formats_.GetBorders(), borderIndex)) {
        const qro_xml::XMLElement element(xml_, name);
        ExportSides(*border, sides);
    }
}

void FormatFileExporter::ExportSides(const qro_text::Border& border, std::span<const Side> sides) {
    for (const Side& side : sides) {
        // A side without a line of its own is left out rather than written as nil, so it can still
        // be inherited.
        if (const auto* line = Find(formats_.GetBorderLines(), border.GetBorderIndex(side.side)))
            ExportBorder(side.name, *line);
    }
}

void FormatFileExporter::ExportShade(int shadeIndex) {
    const qro_write::Shade* shade = Find(formats_.GetShades(), shadeIndex);
    if (!shade)
        return;
    const std::u16string_view pattern =
        value_names::GetWord(value_names::SHADING, shade->GetPattern());
    const qro_xml::XMLElement element(xml_, "w:shd", "w:val", pattern.empty() ? u"solid" : pattern);
    ColorAttribute("w:color", shade->GetPatternColor());
    ColorAttribute("w:fill", shade->GetFill(), "w:themeFill");
}

}  // namespace qro_write_filter
