/*
 * Builds the themed table styles from constant tables: a family holds the formats of the whole
 * table and a list of formats for its regions, and MakeStyle turns both into pool indices on one
 * Style. MakeFamily runs that once per colour slot, so the same tables serve the black style and
 * its accent variants; the colour C stands for the slot held by the builder. CreateStyle bases the
 * styles on the default table style, so the classic styles have to be made first. In all, 37
 * styles are added: Box Title alone, and six families of six.
 */
#include "write/ctrl/styles/TableStyles.h"

#include <span>

#include "write/ctrl/styles/TableStyleBuilder.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Margins.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

namespace {

using qro_common::ColorValue;
using qro_text::BORDER_STYLE;
using qro_write::Style;
using Override = qro_write::TableStyleOverride;

// NO_PARAGRAPH has to stay first: the tables below write {} for the paragraph, which yields the
// enumerator of value 0, and AddParagraphFormat turns that into -1.
enum ParagraphKind { NO_PARAGRAPH, DENSE, DENSE_ALL_ROUND };

// What a style says about the whole table or one region of it.
struct Formats {
    // MakeStyle reads this for the entries of Family::regions but not for Family::table, which can
    // therefore leave it at its default.
    int region = Override::WHOLE_TABLE;
    TableRun run = {};
    ParagraphKind paragraph = NO_PARAGRAPH;
    TableLines lines = {};  // of the whole table, or of each cell in a region
    // While this is UNSET, AddCellFormat passes no shade at all, so the region leaves the
    // background to whatever lies beneath.
    TableColor fill = {};
};

// The name and the regions are views, so they must refer to data that outlives the family, as the
// literals and constexpr arrays below do.
struct Family {
    std::u16string_view name;
    Formats table;
    std::span<const Formats> regions;
};

// The colour by which the variants of a family differ.
constexpr TableColor C = {TableColor::VARIANT};
// Fixed slots of the scheme: unlike C, they are the same in the black style and in the accent
// variants.
constexpr TableColor BG1 = {TableColor::SCHEME, ColorValue::BG1};
constexpr TableColor TX1 = {TableColor::SCHEME, ColorValue::TX1};

constexpr TableLine Single(uint8_t width, TableColor color) {
    return {BORDER_STYLE::SINGLE, width, color};
}

constexpr TableLine Double(TableColor color) {
    return {BORDER_STYLE::DOUBLE, 8, color};
}

// The inner lines are unset by default. Box(C8, NONE, C8) passes NONE as a filler, to reach the
// vertical line without saying anything about the horizontal one.
constexpr TableLines Box(TableLine line, TableLine horizontal = {}, TableLine vertical = {}) {
    return {line, line, line, line, horizontal, vertical};
}

// Leaves a line unset, so that the table's own border can still apply. It isn't interchangeable
// with NIL, which is a setting and overrides that border.
constexpr TableLine NONE = {};
// No line, whatever the table's own borders say.
constexpr TableLine NIL = {BORDER_STYLE::NIL};
constexpr TableLine C6 = Single(6, C);
constexpr TableLine C8 = Single(8, C);
constexpr TableLine BG6 = Single(6, BG1);
constexpr TableLine BG8 = Single(8, BG1);
constexpr TableLine BG24 = Single(24, BG1);

constexpr TableRun BOLD = {.bold = true};
constexpr TableRun BOLD_BG1 = {.bold = true, .color = BG1};
constexpr TableRun BOLD_TX1 = {.bold = true, .color = TX1};
constexpr TableRun BOLD_MAJOR = {.bold = true, .majorFonts = true};
constexpr TableRun UPRIGHT_BG1 = {.bold = true, .upright = true, .color = BG1};

// The lines are top, left, bottom, right, inside horizontal and inside vertical.

constexpr Formats LIGHT_SHADING[] = {
    {Override::FIRST_ROW, BOLD, DENSE_ALL_ROUND, {C8, NIL, C8, NIL, NIL, NIL}},
    {Override::LAST_ROW, BOLD, DENSE_ALL_ROUND, {C8, NIL, C8, NIL, NIL, NIL}},
    {Override::FIRST_COLUMN, BOLD},
    {Override::LAST_COLUMN, BOLD},
    {Override::ODD_VERTICAL_BAND, {}, {}, {NONE, NIL, NONE, NIL, NIL, NIL}, C.Tint(63)},
    {Override::ODD_HORIZONTAL_BAND, {}, {}, {NONE, NIL, NONE, NIL, NIL, NIL}, C.Tint(63)},
};

// Light shading without shaded bands.
constexpr Formats BOX_TITLE[] = {
    LIGHT_SHADING[0],
    LIGHT_SHADING[1],
    LIGHT_SHADING[2],
    LIGHT_SHADING[3],
    {Override::ODD_VERTICAL_BAND, {}, {}, {NONE, NIL, NONE, NIL, NIL, NIL}},
    {Override::ODD_HORIZONTAL_BAND, {}, {}, {NONE, NIL, NONE, NIL, NIL, NIL}},
};

// Row bands are one row high, so their top and bottom lines already separate the rows and the
// inside horizontal line can stay unset. Even bands repeat the lines of the odd ones without the
// fill, which is a tint of 63 of 255, about a quarter.
constexpr Formats LIGHT_GRID[] = {
    {Override::FIRST_ROW, BOLD_MAJOR, DENSE_ALL_ROUND, {C8, C8, Single(16, C), C8, NIL, C8}},
    {Override::LAST_ROW, BOLD_MAJOR, DENSE_ALL_ROUND, {Double(C), C8, C8, C8, NIL, C8}},
    {Override::FIRST_COLUMN, BOLD_MAJOR},
    {Override::LAST_COLUMN, BOLD_MAJOR, {}, Box(C8)},
    {Override::ODD_VERTICAL_BAND, {}, {}, Box(C8), C.Tint(63)},
    {Override::ODD_HORIZONTAL_BAND, {}, {}, Box(C8, NONE, C8), C.Tint(63)},
    {Override::EVEN_HORIZONTAL_BAND, {}, {}, Box(C8, NONE, C8)},
};

constexpr Formats LIGHT_LIST[] = {
    {Override::FIRST_ROW, BOLD_BG1, DENSE_ALL_ROUND, {}, C},
    {Override::LAST_ROW,
     BOLD_BG1,
     DENSE_ALL_ROUND,
     {Double({TableColor::AUTOMATIC}), C8, C8, C8},
     C},
    {Override::FIRST_COLUMN, BOLD},
    {Override::LAST_COLUMN, BOLD},
    {Override::ODD_VERTICAL_BAND, {}, {}, Box(C8)},
    {Override::ODD_HORIZONTAL_BAND, {}, {}, Box(C8)},
};

// 191 of 255 is about three quarters. SHADED_TABLE uses this colour for its text too, so changing
// it also affects Light Shading and Box Title.
constexpr TableColor SOFT_C = C.Tint(191);
constexpr TableLine SOFT_C8 = Single(8, SOFT_C);
constexpr Formats MEDIUM_SHADING_1[] = {
    {Override::FIRST_ROW, BOLD_BG1, DENSE_ALL_ROUND, Box(SOFT_C8, NIL, NIL), C},
    {Override::LAST_ROW,
     BOLD,
     DENSE_ALL_ROUND,
     {Double(SOFT_C), SOFT_C8, SOFT_C8, SOFT_C8, NIL, NIL}},
    {Override::FIRST_COLUMN, BOLD},
    {Override::LAST_COLUMN, BOLD},
    {Override::ODD_VERTICAL_BAND, {}, {}, {}, C.Tint(63)},
    {Override::ODD_HORIZONTAL_BAND, {}, {}, Box(NONE, NIL, NIL), C.Tint(63)},
    {Override::EVEN_HORIZONTAL_BAND, {}, {}, Box(NONE, NIL, NIL)},
};

// The last column sets bold to false instead of leaving it out: an empty optional would say
// nothing, and bold from another format could remain. The top left cell has its own entry because
// the first row and the first column, which meet there, have different fills.
constexpr Formats MEDIUM_GRID_2[] = {
    {Override::FIRST_ROW, BOLD_TX1, {}, {}, C.Tint(25)},
    {Override::LAST_ROW, BOLD_TX1, {}, {Single(12, TX1), NIL, NIL, NIL, NIL, NIL}, BG1},
    {Override::FIRST_COLUMN, BOLD_TX1, {}, Box(NIL, NIL, NIL), BG1},
    {Override::LAST_COLUMN, {.bold = false, .color = TX1}, {}, Box(NIL, NIL, NIL), C.Tint(51)},
    {Override::ODD_VERTICAL_BAND, {}, {}, {}, C.Tint(127)},
    {Override::ODD_HORIZONTAL_BAND, {}, {}, Box(NONE, C6, C6), C.Tint(127)},
    {Override::TOP_LEFT_CELL, {}, {}, {}, BG1.Tint(127)},
};

// The 24 wide lines face the body of the table: below the first row, above the last, right of the
// first column and left of the last.
constexpr Formats MEDIUM_GRID_3[] = {
    {Override::FIRST_ROW, UPRIGHT_BG1, {}, {BG8, BG8, BG24, BG8, NIL, BG8}, C},
    {Override::LAST_ROW, UPRIGHT_BG1, {}, {BG24, BG8, BG8, BG8, NIL, BG8}, C},
    {Override::FIRST_COLUMN, UPRIGHT_BG1, {}, {NONE, BG8, NONE, BG24, NIL, NIL}, C},
    {Override::LAST_COLUMN, UPRIGHT_BG1, {}, {NIL, BG24, NIL, NIL, NIL, NIL}, C},
    {Override::ODD_VERTICAL_BAND, {}, {}, Box(BG8, NIL, NIL), C.Tint(127)},
    {Override::ODD_HORIZONTAL_BAND, {}, {}, Box(BG8, BG8, BG8), C.Tint(127)},
};

constexpr Formats SHADED_TABLE = {
    .run = {.color = SOFT_C}, .paragraph = DENSE, .lines = {C8, NONE, C8}};
// Kept out of FAMILIES because MakeFamily would give it accent variants as well.
constexpr Family BOX_TITLE_FAMILY = {u"Box Title", SHADED_TABLE, BOX_TITLE};

// Styles are added in this order. A table entry names just the members it sets; the others keep
// the defaults of Formats, such as no fill.
constexpr Family FAMILIES[] = {
    {u"Light Shading", SHADED_TABLE, LIGHT_SHADING},
    {u"Light Grid", {.paragraph = DENSE, .lines = Box(C8, C8, C8)}, LIGHT_GRID},
    {u"Light List", {.paragraph = DENSE, .lines = Box(C8)}, LIGHT_LIST},
    {u"Medium Shading 1", {.paragraph = DENSE, .lines = Box(SOFT_C8, SOFT_C8)}, MEDIUM_SHADING_1},
    {u"Medium Grid 2",
     {.run = {.color = TX1, .majorFonts = true},
      .paragraph = DENSE,
      .lines = Box(C8, C8, C8),
      .fill = C.Tint(63)},
     MEDIUM_GRID_2},
    {u"Medium Grid 3",
     {.paragraph = DENSE, .lines = Box(BG8, BG6, BG6), .fill = C.Tint(63)},
     MEDIUM_GRID_3},
};

int AddTableFormat(const TableLines& lines, const TableStyleBuilder& builder,
                   const qro_write::FormatManager& formats) {
    // Bands of one row and one column make odd and even alternate with each row or column, which
    // the band entries of the regions count on.
    qro_write::TableFormat format;
    format.SetRowBandSize(1);
    format.SetColBandSize(1);
    format.SetIndent(0);
    format.SetMargins({108, 0, 108, 0});
    format.SetBorderIndex(builder.AddBorder(lines));
    return formats.GetTableFormats().Register(format);
}

int AddParagraphFormat(ParagraphKind kind, const TableStyleBuilder& builder) {
    return kind == NO_PARAGRAPH ? -1 : builder.AddDenseParagraphFormat(kind == DENSE_ALL_ROUND);
}

int AddCellFormat(const TableLines& lines, TableColor fill, const TableStyleBuilder& builder) {
    // With no lines either, as for the whole table in Light Grid, the builder has nothing to set
    // and answers -1.
    if (fill.source == TableColor::UNSET)
        return builder.AddCellFormat(lines, {});
    return builder.AddCellFormat(
        lines, TableShade{qro_write::Shade::CLEAR, {TableColor::AUTOMATIC}, fill});
}

void MakeStyle(const Family& family, std::u16string name, std::u16string styleId,
               ColorValue::SchemeColor slot, qro_write::Document& document) {
    const TableStyleBuilder builder(document, slot);
    const Formats& table = family.table;
    Style style = builder.CreateStyle(std::move(name), std::move(styleId));
    style.SetRunFormatIndex(builder.AddRunFormat(table.run));
    style.SetParagraphFormatIndex(AddParagraphFormat(table.paragraph, builder));
    style.SetTableFormatIndex(AddTableFormat(table.lines, builder, document.GetFormatManager()));
    // The lines of the whole table went into the table format above, so that the cell format
    // carries the fill alone. In a region it carries both.
    style.SetCellFormatIndex(AddCellFormat({}, table.fill, builder));

    qro_write::StyleManager& styles = document.GetStyleManager();
    qro_write::TableStyleOverrides overrides;
    for (const Formats& formats : family.regions) {
        Override region;
        region.SetRunFormatIndex(builder.AddRunFormat(formats.run));
        region.SetParagraphFormatIndex(AddParagraphFormat(formats.paragraph, builder));
        region.SetCellFormatIndex(AddCellFormat(formats.lines, formats.fill, builder));
        // Registration has two levels: the override goes into its own pool first, and the set
        // keeps its index under the region. Two entries for the same region would compete for one
        // place.
        overrides.SetTableStyleOverride(formats.region,
                                        styles.GetTableStyleOverrides().Register(region));
    }
    // The set is registered after the loop, when it holds all regions, and the style is added
    // last, with its indices complete.
    style.SetTableStyleOverridesIndex(styles.GetTableStyleOverrideSets().Register(overrides));
    styles.AddStyle(style);
}

// The style in black, and its variants in the first five accent colours.
void MakeFamily(const Family& family, qro_write::Document& document) {
    const std::u16string name(family.name);
    std::u16string styleId = name;
    // Names keep their spaces and ids lose them: the second accent of "Medium Shading 1" is named
    // "Medium Shading 1 Accent 2" and has the id "MediumShading1-Accent2".
    std::erase(styleId, u' ');
    MakeStyle(family, name, styleId, ColorValue::TX1, document);
    for (int accent = 1; accent <= 5; ++accent) {
        const auto digit = static_cast<char16_t>(u'0' + accent);
        // Relies on the accent slots following each other in SchemeColor: accent 3 gives ACCENT1 +
        // 2. The digit above works for single-digit accents.
        const auto slot = static_cast<ColorValue::SchemeColor>(ColorValue::ACCENT1 + accent - 1);
        MakeStyle(family, name + u" Accent " + digit, styleId + u"-Accent" + digit, slot, document);
    }
}

}  // namespace

void MakeThemedTableStyles(qro_write::Document& document) {
    MakeStyle(BOX_TITLE_FAMILY, u"Box Title", u"BoxTitle", ColorValue::TX1, document);
    for (const Family& family : FAMILIES)
        MakeFamily(family, document);
}

}  // namespace qro_write_ctrl
