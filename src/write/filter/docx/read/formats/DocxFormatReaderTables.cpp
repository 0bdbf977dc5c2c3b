/*
 * Maps the WordprocessingML elements for tables, rows and cells to handlers and turns their
 * attributes into the table, row and cell formats in formats_. GetTableElements hands out the
 * mapping, and the handlers it names write straight into those formats, with ReadTableWidth and
 * small helpers reading the numbers. Borders and margins take two steps: the start handler empties
 * border_ or margins_ and sets sideMode_, and the end handler stores what was gathered and clears
 * the mode. Table and cell handlers share these three fields, so one group has to end before the
 * next one starts.
 */
#include "write/filter/docx/read/formats/DocxFormatReader.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/DocxImportUtils.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_base::atoi_utf16;
using qro_write::RowHeight;
using qro_write::TableWidth;

namespace {

// Widths count fiftieths of a percent, unless the value has a percent sign.
constexpr float FIFTIETHS = 50;

uint8_t ReadByte(const std::u16string& value) {
    return Narrow<uint8_t>(atoi_utf16(value.c_str()));
}

// The length that many elements have in "w", 0 without one.
int ReadLength(const XMLAttributes& attributes) {
    const std::u16string* value = FindValue(attributes, u"w");
    return value ? ReadIntegerTwips(*value) : 0;
}

// Without a value, the cell goes on with the one before or above it.
uint8_t GetMerge(const XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // Only a missing value leads straight to MERGE_CONTINUE. One that is there goes through
    // IsRestart, whose answer is stored as a byte.
    return value ? Narrow<uint8_t>(DocxImportUtils::IsRestart(*value))
                 : uint8_t{qro_write::CellFormat::MERGE_CONTINUE};
}

}  // namespace

std::span<const DocxFormatReader::Element> DocxFormatReader::GetTableElements() {
    using Reader = DocxFormatReader;
    // The array is static because the returned span only points to it and has to stay valid after
    // the call. The four entries with a second handler gather sides between their start and end;
    // the others are done once their attributes are read.
    static constexpr Element ELEMENTS[] = {
        // Tables.
        {u"bidiVisual", &Reader::StartBidiVisual},
        {u"tblBorders", &Reader::StartTblBorders, &Reader::EndTblBorders},
        {u"tblCaption", &Reader::StartTblCaption},
        {u"tblDescription", &Reader::StartTblDescription},
        {u"tblCellMar", &Reader::StartTblCellMar, &Reader::EndTblCellMar},
        {u"tblInd", &Reader::StartTblInd},
        {u"tblLayout", &Reader::StartTblLayout},
        {u"tblOverlap", &Reader::StartTblOverlap},
        {u"tblStyle", &Reader::StartTblStyle},
        {u"tblStyleColBandSize", &Reader::StartTblStyleColBandSize},
        {u"tblStyleRowBandSize", &Reader::StartTblStyleRowBandSize},
        {u"tblW", &Reader::StartTblW},
        // Rows.
        {u"cantSplit", &Reader::StartCantSplit},
        {u"gridAfter", &Reader::StartGridAfter},
        {u"gridBefore", &Reader::StartGridBefore},
        {u"tblHeader", &Reader::StartTblHeader},
        {u"trHeight", &Reader::StartTrHeight},
        {u"wAfter", &Reader::StartWAfter},
        {u"wBefore", &Reader::StartWBefore},
        // Of tables too.
        {u"tblCellSpacing", &Reader::StartTblCellSpacing},
        // Cells.
        {u"gridSpan", &Reader::StartGridSpan},
        {u"hMerge", &Reader::StartHMerge},
        {u"vMerge", &Reader::StartVMerge},
        {u"noWrap", &Reader::StartNoWrap},
        {u"tcFitText", &Reader::StartTcFitText},
        {u"tcBorders", &Reader::StartTcBorders, &Reader::EndTcBorders},
        {u"tcMar", &Reader::StartTcMar, &Reader::EndTcMar},
        {u"tcW", &Reader::StartTcW},
        {u"vAlign", &Reader::StartVAlign},
    };
    return ELEMENTS;
}

// Reads the "type" and "w" attributes that tblW, tcW, wBefore and wAfter have in common. Without
// "w" the result carries at most a type, and without both it is a default TableWidth.
TableWidth DocxFormatReader::ReadTableWidth(const XMLAttributes& attributes) const {
    TableWidth width;
    const std::u16string* type = FindValue(attributes, u"type");
    if (type)
        width.SetType(context_.valueImporter.GetTblWidthType(*type));
    if (const std::u16string* value = FindValue(attributes, u"w")) {
        // A bare number counts as twips. This must not replace a type that was given, so it
        // applies only when "type" is absent.
        if (!type)
            width.SetType(TableWidth::TWIPS);
        const auto number = static_cast<float>(ReadTwips(*value));
        // The sign in the value outranks the "type" attribute: the whole width is replaced,
        // including a type set above. Where ReadTwips yields 50 for "50%", the stored number is 50
        // * 50 = 2500 fiftieths of a percent.
        if (value->ends_with(u'%'))
            width = TableWidth(TableWidth::PERCENT, number * FIFTIETHS);
        else
            width.SetValue(number);
    }
    return width;
}

// Keeps a margin between 0 and 5760 twips, which is four inches: 6000 becomes 5760 and -20 becomes
// 0. A margin without "w" is 0.
float DocxFormatReader::GetMargin(const XMLAttributes& attributes) const {
    // Above and below its text, a cell has to fit on a page.
    constexpr double GREATEST = 5760;
    const std::u16string* value = FindValue(attributes, u"w");
    return value ? static_cast<float>(std::clamp(ReadTwips(*value), 0.0, GREATEST)) : 0;
}

// Tables.

void DocxFormatReader::StartBidiVisual(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    formats_.table.SetLogicalBidi(GetOnOff(attributes));
}

void DocxFormatReader::StartTblCaption(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.table.SetCaption(*value);
}

void DocxFormatReader::StartTblDescription(std::u16string&, std::u16string&,
                                           XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.table.SetDescription(*value);
}

void DocxFormatReader::StartTblBorders(std::u16string&, std::u16string&, XMLAttributes&) {
    // border_ also serves the cells, so sides left from an earlier group would show up in this one
    // without the reset.
    border_.Reset();
    sideMode_ = BORDER_SIDES;
}

void DocxFormatReader::EndTblBorders(std::u16string&, std::u16string&) {
    // Without the mode that StartTblBorders sets, border_ doesn't belong to this element and must
    // not be registered.
    if (sideMode_ != BORDER_SIDES)
        return;
    // The table keeps only the index of the registered border, so border_ is free for the next
    // group afterwards.
    formats_.table.SetBorderIndex(formatManager_.GetBorders().Register(border_));
    sideMode_ = NO_SIDES;
}

void DocxFormatReader::StartTblCellMar(std::u16string&, std::u16string&, XMLAttributes&) {
    margins_ = {};
    sideMode_ = MARGIN_SIDES;
}

void DocxFormatReader::EndTblCellMar(std::u16string&, std::u16string&) {
    if (sideMode_ != MARGIN_SIDES)
        return;
    // Margins are stored by value in the format, unlike borders, which go through the format
    // manager. Sides that were not given keep the value that the start handler's empty margins_
    // has.
    formats_.table.SetMargins(margins_);
    sideMode_ = NO_SIDES;
}

void DocxFormatReader::StartTblCellSpacing(std::u16string&, std::u16string&,
                                           XMLAttributes& attributes) {
    // More would leave the cells without room.
    constexpr int GREATEST = 360;
    // The clamp has to come before the cast, since a negative length would wrap in 16 bits: -1
    // would turn into 65535, but is now 0. At the other end, 400 becomes 360.
    const auto spacing = static_cast<uint16_t>(std::clamp(ReadLength(attributes), 0, GREATEST));
    // The same element occurs in table and row properties, and only the scope tells which format
    // it belongs to. In other scopes it changes nothing.
    switch (GetScope()) {
        case TABLE_SCOPE:
        case TABLE_EXCEPTION_SCOPE:
            formats_.table.SetCellSpacing(spacing);
            break;
        case ROW_SCOPE:
            formats_.row.SetCellSpacing(spacing);
            break;
        default:
            break;
    }
}

void DocxFormatReader::StartTblInd(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Outside the two table scopes the indent is passed over. The check for "w" matters because
    // ReadLength gives 0 without it, which would overwrite an indent that was already set.
    const bool insideTable = GetScope() == TABLE_SCOPE || GetScope() == TABLE_EXCEPTION_SCOPE;
    if (insideTable && FindValue(attributes, u"w"))
        formats_.table.SetIndent(ReadLength(attributes));
}

void DocxFormatReader::StartTblLayout(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    using qro_write::TableFormat;
    // Any value that IsFixed turns down means automatic layout, while a missing "type" leaves the
    // layout as it was.
    if (const std::u16string* value = GetValue(attributes, u"type"))
        formats_.table.SetLayout(DocxImportUtils::IsFixed(*value) ? TableFormat::LAYOUT_FIXED
                                                                  : TableFormat::LAYOUT_AUTOMATIC);
}

void DocxFormatReader::StartTblOverlap(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.table.SetOverlap(DocxImportUtils::IsOverlap(*value));
}

void DocxFormatReader::StartTblStyle(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // When FindStyle finds no style, the table keeps the style index it has.
    if (const auto style = FindStyle(attributes))
        formats_.table.SetStyleIndex(*style);
}

void DocxFormatReader::StartTblStyleColBandSize(std::u16string&, std::u16string&,
                                                XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.table.SetColBandSize(ReadByte(*value));
}

void DocxFormatReader::StartTblStyleRowBandSize(std::u16string&, std::u16string&,
                                                XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.table.SetRowBandSize(ReadByte(*value));
}

void DocxFormatReader::StartTblW(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.table.SetWidth(ReadTableWidth(attributes));
}

// Rows.

void DocxFormatReader::StartCantSplit(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The element forbids a split and the format stores whether one is allowed, hence the
    // negation.
    formats_.row.SetSplit(!GetOnOff(attributes));
}

void DocxFormatReader::StartGridAfter(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.row.SetGridAfter(ReadByte(*value));
}

void DocxFormatReader::StartGridBefore(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.row.SetGridBefore(ReadByte(*value));
}

void DocxFormatReader::StartTblHeader(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.row.SetHeader(GetOnOff(attributes));
}

void DocxFormatReader::StartTrHeight(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // These are the defaults for missing attributes: with "val" alone the height is a minimum, and
    // with "hRule" alone the rule applies to a height of 0. The row's height is replaced in each
    // case, even if both are absent.
    RowHeight height(RowHeight::AT_LEAST, 0);
    if (const std::u16string* value = FindValue(attributes, u"val"))
        height.SetValue(ReadExtent(*value));
    if (const std::u16string* rule = FindValue(attributes, u"hRule"))
        height.SetRule(context_.valueImporter.GetTrHeightRule(*rule));
    formats_.row.SetHeight(height);
}

void DocxFormatReader::StartWAfter(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.row.SetWidthAfter(ReadTableWidth(attributes));
}

void DocxFormatReader::StartWBefore(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.row.SetWidthBefore(ReadTableWidth(attributes));
}

// Cells.

// Every cell covers a column.
void DocxFormatReader::StartGridSpan(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes)) {
        // The value is bounded before and after it is narrowed, so that the span can't be 0
        // whatever Narrow returns for a number that doesn't fit a byte. "3" gives 3, while "0" and
        // "-2" give 1.
        const int span = std::max(atoi_utf16(value->c_str()), 1);
        formats_.cell.SetGridSpan(std::max<uint8_t>(Narrow<uint8_t>(span), 1));
    }
}

void DocxFormatReader::StartHMerge(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.cell.SetHMerge(GetMerge(attributes));
}

void DocxFormatReader::StartVMerge(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.cell.SetVMerge(GetMerge(attributes));
}

void DocxFormatReader::StartNoWrap(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.cell.SetNoWrap(GetOnOff(attributes));
}

void DocxFormatReader::StartTcFitText(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.cell.SetFitText(GetOnOff(attributes));
}

void DocxFormatReader::StartTcBorders(std::u16string&, std::u16string&, XMLAttributes&) {
    // Same steps as for the table's borders, on the same border_. The two differ only in the
    // format that gets the index.
    border_.Reset();
    sideMode_ = BORDER_SIDES;
}

void DocxFormatReader::EndTcBorders(std::u16string&, std::u16string&) {
    if (sideMode_ != BORDER_SIDES)
        return;
    formats_.cell.SetBorderIndex(formatManager_.GetBorders().Register(border_));
    sideMode_ = NO_SIDES;
}

void DocxFormatReader::StartTcMar(std::u16string&, std::u16string&, XMLAttributes&) {
    margins_ = {};
    sideMode_ = MARGIN_SIDES;
}

void DocxFormatReader::EndTcMar(std::u16string&, std::u16string&) {
    // The mode is cleared at the end of a margin group, so an end handler that finds another mode
    // here has no margins of its own to store.
    if (sideMode_ != MARGIN_SIDES)
        return;
    formats_.cell.SetMargins(margins_);
    sideMode_ = NO_SIDES;
}

void DocxFormatReader::StartTcW(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.cell.SetWidth(ReadTableWidth(attributes));
}

void DocxFormatReader::StartVAlign(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.cell.SetAlign(Narrow<uint8_t>(context_.valueImporter.GetVerticalJc(*value)));
}

}  // namespace qro_write_filter
