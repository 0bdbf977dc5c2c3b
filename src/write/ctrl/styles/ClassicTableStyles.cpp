/*
 * Creates the table styles that are described by fixed lines, shading and run properties, and adds
 * them to a document's style manager. Each row of a constant table passes through
 * CreateClassicStyle, which registers the formats that it needs and stores their indexes in the
 * style. An index of -1 means that the style has no such format of its own. The default table
 * style is added before the rows, and two further styles, Table Grid and No Grid, are put together
 * separately because they also need a paragraph format.
 */
#include "write/ctrl/styles/TableStyles.h"

#include <algorithm>

#include "fonts/FontManager.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/ctrl/styles/TableStyleBuilder.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

namespace {

using qro_text::BORDER_STYLE;
using qro_write::Shade;
using qro_write::Style;

// The rows of the table fill these fields by position and leave out those at the end, so the order
// matters and a new field belongs last.
struct ClassicStyle {
    std::u16string_view name;
    TableLines lines = {};
    std::optional<TableShade> shade = {};
    TableRun run = {};
    uint8_t rowBandSize = 0;  // 0 is unset, as for the spacing
    uint8_t cellSpacing = 0;
};

constexpr TableLine Single(uint8_t width, uint32_t rgb = 0) {
    return {BORDER_STYLE::SINGLE, width, TableColor::Rgb(rgb)};
}

// Black in any style; Single is the one that takes a colour.
constexpr TableLine Line(BORDER_STYLE::Enum style, uint8_t width) {
    return {style, width, TableColor::Rgb(0)};
}

// Box(S12, S6) gives four outer lines of S12 and S6 between the rows, and leaves the line between
// the columns at its default.
constexpr TableLines Box(TableLine line, TableLine horizontal = {}, TableLine vertical = {}) {
    return {line, line, line, line, horizontal, vertical};
}

constexpr TableLines Grid(TableLine line) {
    return Box(line, line, line);
}

// The second colour is always white; only the first one varies.
constexpr TableShade Pattern(int pattern, uint32_t rgb) {
    return {pattern, TableColor::Rgb(rgb), TableColor::Rgb(0xFFFFFF)};
}

constexpr TableLine NONE = {};
constexpr TableLine S6 = Single(6);
constexpr TableLine S12 = Single(12);
// A shade that is set, though both its colours are automatic. It differs from an empty optional,
// with which a row gives no shade at all.
constexpr TableShade CLEAR = {Shade::CLEAR, {TableColor::AUTOMATIC}, {TableColor::AUTOMATIC}};
constexpr TableShade RAISED = Pattern(Shade::SOLID, 0xEBB6A0);
constexpr TableRun BOLD = {.bold = true};
// Fills the place of the run where a row has to reach the band size or the cell spacing behind it.
constexpr TableRun PLAIN = {};

// The lines are top, left, bottom, right, inside horizontal and inside vertical.
constexpr ClassicStyle STYLES[] = {
    {u"Table 3D effects 1", {}, RAISED},
    {u"Table 3D effects 2", {}, RAISED},
    {u"Table 3D effects 3"},
    {u"Table Classic 1", {S12}, CLEAR},
    {u"Table Classic 2", {S12}, CLEAR},
    {u"Table Classic 3", Box(S12), RAISED, {.color = TableColor::Rgb(0x888F78)}},
    {u"Table Classic 4", {S12, S6, S12, S6}, CLEAR},
    {u"Table Colorful 1",
     {S12, S12, S12, S6},
     Pattern(Shade::SOLID, 0x8BBCE0),
     {.color = TableColor::Rgb(0xFFFFFF)}},
    {u"Table Colorful 2", {}, Pattern(20, 0xFFFDAA)},
    {u"Table Colorful 3", Box(Single(18), Single(6, 0xC0C0C0)), Pattern(25, 0x8BBCE0)},
    {u"Table Columns 1", Box(S12), {}, BOLD},
    {u"Table Columns 2", {}, {}, BOLD},
    {u"Table Columns 3", Box(Single(6, 0x000080)), {}, BOLD},
    {u"Table Columns 4"},
    {u"Table Columns 5", Box(Single(12, 0x808080))},
    {u"Table Contemporary"},
    {u"Table Elegant", Box(Line(BORDER_STYLE::DOUBLE, 6), S6, S6), CLEAR},
    {u"Table Grid 1", Grid(S6), CLEAR},
    {u"Table Grid 2", {}, CLEAR},
    {u"Table Grid 3", {S6, S12, S6, S12}, CLEAR},
    {u"Table Grid 4", {NONE, S12, NONE, S12}, CLEAR},
    {u"Table Grid 5", Box(S12, S6, S6), CLEAR},
    {u"Table Grid 6", Box(S12), CLEAR},
    {u"Table Grid 7", Box(S12, S6, S6), CLEAR, BOLD},
    {u"Table Grid 8", Grid(S6), CLEAR},
    {u"Table List 1",
     {Single(12, 0x008080), Single(6, 0x008080), Single(12, 0x008080), Single(6, 0x008080)}},
    {u"Table List 2", {}, {}, PLAIN, 2},
    {u"Table List 3", {S12, NONE, S12}, CLEAR},
    {u"Table List 4", Box(S12, S6), CLEAR},
    {u"Table List 5", Box(S6, S6)},
    {u"Table List 6", Box(S6), Pattern(50, 0x888DEA)},
    {u"Table List 7",
     {Single(12, 0x008000), Single(6, 0x008000), Single(12, 0x008000), Single(6, 0x008000), S6}},
    {u"Table List 8", Box(S6)},
    {u"Table Professional", Grid(S6), CLEAR},
    {u"Table Simple 1", {Single(12, 0x008000)}, CLEAR},
    {u"Table Simple 2", {}, CLEAR},
    {u"Table Simple 3", Box(S12), CLEAR},
    {u"Table Subtle 1", {}, CLEAR},
    {u"Table Subtle 2", {NONE, S6}, CLEAR},
    {u"Table Theme", Grid(Single(4)), CLEAR},
    {u"Table Web 1", Grid(Line(BORDER_STYLE::OUTSET, 6)), CLEAR, PLAIN, 0, 20},
    {u"Table Web 2", Grid(Line(BORDER_STYLE::INSET, 6)), CLEAR, PLAIN, 0, 20},
    {u"Table Web 3",
     Box(Line(BORDER_STYLE::OUTSET, 24), Line(BORDER_STYLE::OUTSET, 6),
         Line(BORDER_STYLE::OUTSET, 6)),
     CLEAR, PLAIN, 0, 20},
};

// Registers the lines, the band size and the cell spacing as one format and answers its index. The
// manager is const, but the storages that it hands out still accept new formats.
int AddTableFormat(const ClassicStyle& source, const TableStyleBuilder& builder,
                   const qro_write::FormatManager& formats) {
    qro_write::TableFormat format;
    format.SetBorderIndex(builder.AddBorder(source.lines));
    if (source.rowBandSize != 0)
        format.SetRowBandSize(source.rowBandSize);
    if (source.cellSpacing != 0)
        format.SetCellSpacing(source.cellSpacing);
    // A source that changes nothing gets no format, so that the style doesn't refer to an empty
    // one.
    if (format == qro_write::TableFormat())
        return -1;
    return formats.GetTableFormats().Register(format);
}

// The cell spacing is stored a second time here, for the rows, next to the one in the table
// format. Of the rows in the table, only the three Table Web styles have any.
int AddRowFormat(const ClassicStyle& source, const qro_write::FormatManager& formats) {
    if (source.cellSpacing == 0)
        return -1;
    qro_write::RowFormat format;
    format.SetCellSpacing(source.cellSpacing);
    return formats.GetRowFormats().Register(format);
}

Style CreateClassicStyle(const ClassicStyle& source, const TableStyleBuilder& builder,
                         const qro_write::FormatManager& formats) {
    std::u16string styleId(source.name);
    // The id is the name without its spaces: "Table 3D effects 1" becomes "Table3Deffects1". Two
    // names that differ only in spaces would therefore share an id.
    std::erase(styleId, u' ');
    Style style = builder.CreateStyle(std::u16string(source.name), std::move(styleId));
    style.SetUIName(style.GetName());
    style.SetTableFormatIndex(AddTableFormat(source, builder, formats));
    style.SetCellFormatIndex(builder.AddCellFormat({}, source.shade));
    style.SetRunFormatIndex(builder.AddRunFormat(source.run));
    style.SetRowFormatIndex(AddRowFormat(source, formats));
    return style;
}

// The default table style. Its empty table format gives cells their default margins.
void MakeTableNormal(const qro_write::Document& document) {
    const qro_write::FormatManager& formats = document.GetFormatManager();
    const int times = qro_common::FontManager::instance->Register("Times New Roman");
    qro_text::RunFormat run;
    run.SetRunFontsIndex(formats.GetRunFonts().Register({-1, times, -1, -1, 0, 0}));

    Style style(Style::TABLE);
    style.SetName(u"Normal Table");
    style.SetStyleId(u"TableNormal");
    style.SetUIName(u"Table Normal");
    // MakeNoGridStyle asks the style manager for the default table style, which this flag marks.
    style.SetDefault(true);
    style.SetBuiltIn(true);
    style.SetInstalled(true);
    style.SetRunFormatIndex(formats.GetRunFormats().Register(run));
    // Registered although it is empty, unlike in AddTableFormat, where an empty format becomes -1.
    style.SetTableFormatIndex(formats.GetTableFormats().Register({}));
    document.GetStyleManager().AddStyle(style);
}

}  // namespace

// Adds the default table style first, then Table Grid, then the rows in the order of the table.
void MakeClassicTableStyles(qro_write::Document& document) {
    const qro_write::FormatManager& formats = document.GetFormatManager();
    const TableStyleBuilder builder(document, qro_common::ColorValue::TX1);
    MakeTableNormal(document);

    // Stays out of the table because a row has no place for a paragraph format. Its temporary
    // source leaves the shade empty, whereas Table Theme has the same lines with a clear shade.
    Style tableGrid = CreateClassicStyle({u"Table Grid", Grid(Single(4))}, builder, formats);
    tableGrid.SetParagraphFormatIndex(builder.AddDenseParagraphFormat(false));
    document.GetStyleManager().AddStyle(tableGrid);

    for (const ClassicStyle& style : STYLES)
        document.GetStyleManager().AddStyle(CreateClassicStyle(style, builder, formats));
}

// Needs only the two stores that it writes to, and not the whole document. The style gets no table
// format, so it brings no lines of its own.
void MakeNoGridStyle(qro_common::Storage<qro_text::ParagraphFormat>& paragraphFormats,
                     qro_write::StyleManager& styles) {
    qro_text::ParagraphFormat format;
    format.SetSpacingAfter(0);
    // With the automatic rule the value counts in 240ths of a line, so 240 is single spacing.
    format.SetSpacingLine(240);
    format.SetSpacingRule(qro_text::ParagraphFormat::RULE_AUTO);

    Style style(Style::TABLE);
    style.SetName(u"No Grid");
    style.SetStyleId(u"NoGrid");
    style.SetBuiltIn(true);
    style.SetInstalled(true);
    // The base is looked up at the time of the call, so the default table style has to be added
    // before.
    style.SetBasedOnStyleIndex(styles.GetDefaultStyleIndex(Style::TABLE));
    style.SetParagraphFormatIndex(paragraphFormats.Register(format));
    styles.AddStyle(style);
}

}  // namespace qro_write_ctrl
