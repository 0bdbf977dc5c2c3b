/*
 * Turns compact descriptions of table styles into formats registered with the document. The Add
 * methods return the index of what they registered; those for borders, runs and cells return -1,
 * and register nothing, if the description sets nothing. Colours pass through GetColor, which puts
 * slot_ in place of a variant colour, so one description can serve for several colour variants.
 */
#include "write/ctrl/styles/TableStyleBuilder.h"

#include <algorithm>

#include "text/formats/Border.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/model/Document.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_common::Color;
using qro_common::ColorValue;

// An unset source leaves the default colour, so callers for whom that matters must test the source
// first, as AddRunFormat does.
Color TableStyleBuilder::GetColor(const TableColor& color) const {
    Color result;
    // The value is 0xRRGGBB: 0x4F81BD gives 0x4F, 0x81 and 0xBD.
    if (color.source == TableColor::RGB)
        result.SetRGB(color.value >> 16 & 0xFF, color.value >> 8 & 0xFF, color.value & 0xFF);
    else if (color.source == TableColor::SCHEME)
        result = static_cast<ColorValue::SchemeColor>(color.value);
    else if (color.source == TableColor::VARIANT)
        result = slot_;
    // The tint is in 255ths: 51 becomes 0.2 and 255 becomes 1. Zero means no tint effect at all.
    if (color.tint != 0)
        result.SetEffect(ColorValue::Effect::TINT, color.tint / 255.0f);
    return result;
}

int TableStyleBuilder::AddBorder(const TableLines& lines) const {
    const auto isUnset = [](const TableLine& line) {
        return line.style == qro_text::BORDER_STYLE::NONE;
    };
    if (std::all_of(lines.begin(), lines.end(), isUnset))
        return -1;
    const qro_write::FormatManager& formats = document_.GetFormatManager();
    qro_text::Border border;
    // A line's position in the array is its BORDER_TYPE, so the two orders must agree.
    for (int side = 0; side < static_cast<int>(lines.size()); ++side) {
        if (isUnset(lines[side]))
            continue;
        qro_text::BorderLine line;
        line.SetStyle(lines[side].style);
        line.SetWidth(lines[side].width);
        line.SetColor(GetColor(lines[side].color));
        border.SetBorderIndex(static_cast<qro_text::BORDER_TYPE::Enum>(side),
                              formats.GetBorderLines().Register(line));
    }
    return formats.GetBorders().Register(border);
}

int TableStyleBuilder::AddRunFormat(const TableRun& run) const {
    const qro_write::FormatManager& formats = document_.GetFormatManager();
    qro_text::RunFormat format;
    // Bold has three states: on, off, which overrides bold from elsewhere, and absent. Italic can
    // only be switched off here.
    if (run.bold) {
        format.SetBold(*run.bold);
        format.SetBoldCs(*run.bold);
    }
    if (run.upright) {
        format.SetItalic(false);
        format.SetItalicCs(false);
    }
    if (run.color.source != TableColor::UNSET)
        format.SetColor(GetColor(run.color));
    if (run.majorFonts) {
        constexpr unsigned char ALL_MAJOR = 0xFF;
        constexpr int LATIN = qro_text::RunFonts::THEME_LATIN;
        format.SetRunFontsIndex(
            formats.GetRunFonts().Register({LATIN, LATIN, LATIN, LATIN, 0, ALL_MAJOR}));
    }
    // Comparing with a fresh format covers every field at once, so a property added above needs no
    // further test here.
    if (format == qro_text::RunFormat())
        return -1;
    return formats.GetRunFormats().Register(format);
}

int TableStyleBuilder::AddCellFormat(const TableLines& lines,
                                     const std::optional<TableShade>& shade) const {
    const qro_write::FormatManager& formats = document_.GetFormatManager();
    const int border = AddBorder(lines);
    // A shade counts even if its colours are unset; only its absence, together with no border,
    // makes the cell format needless.
    if (border < 0 && !shade)
        return -1;
    qro_write::CellFormat format;
    if (border >= 0)
        format.SetBorderIndex(border);
    if (shade) {
        qro_write::Shade record(static_cast<unsigned char>(shade->pattern));
        record.SetPatternColor(GetColor(shade->patternColor));
        record.SetFill(GetColor(shade->fill));
        format.SetShadeIndex(formats.GetShades().Register(record));
    }
    return formats.GetCellFormats().Register(format);
}

// Makes table text tighter than the default paragraph format of EnStyleInitializer, with 0 after
// in place of 200 and 240 per line in place of 276. Without noSpaceBefore, the space before stays
// unset and can be inherited.
int TableStyleBuilder::AddDenseParagraphFormat(bool noSpaceBefore) const {
    qro_text::ParagraphFormat format;
    if (noSpaceBefore)
        format.SetSpacingBefore(0);
    format.SetSpacingAfter(0);
    format.SetSpacingLine(240);
    format.SetSpacingRule(qro_text::ParagraphFormat::RULE_AUTO);
    return document_.GetFormatManager().GetParagraphFormats().Register(format);
}

// Only builds the style; the caller must still add it to the style manager. The base is looked up
// now, so the default table style has to be added before the styles that build on it.
qro_write::Style TableStyleBuilder::CreateStyle(std::u16string name, std::u16string styleId) const {
    using qro_write::Style;
    Style style(Style::TABLE);
    style.SetName(std::move(name));
    style.SetStyleId(std::move(styleId));
    style.SetBuiltIn(true);
    style.SetInstalled(true);
    style.SetBasedOnStyleIndex(document_.GetStyleManager().GetDefaultStyleIndex(Style::TABLE));
    return style;
}

}  // namespace qro_write_ctrl
