/*
 * Writes the properties of tables, rows and cells. ExportTableFormat and ExportTableFormatEx share
 * ExportTableProperties, which holds what both w:tblPr and the exceptions of a row, w:tblPrEx, may
 * contain; rows and cells have methods of their own. Formats are looked up by index in the pools
 * of formats_, and each method decides for itself what is still written when an index finds
 * nothing. The small writers at the end serve widths, margins and conditions. For tables and cells
 * the order of the calls is the order of elements the file format prescribes.
 */
#include "write/filter/docx/write/formats/FormatFileExporter.h"

#include <algorithm>

#include "base/Saturate.h"
#include "base/xml/XMLWriter.h"
#include "text/formats/CnfStyle.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/styles/StyleIds.h"
#include "write/model/Document.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TablePosition.h"

namespace qro_write_filter {

using qro_text::BORDER_TYPE;
using qro_text::CnfStyle;
using qro_text::TextDirectionValue;
using qro_write::AnchorValue;
using qro_write::CellFormat;
using qro_write::RowFormat;
using qro_write::TableFormat;
using qro_write::TableLook;
using qro_write::TablePosition;
using qro_write::TableWidth;
using value_names::GetWord;

namespace {

// The same flag is written twice, as a bit of w:val and as an attribute of its own, and this entry
// feeds both.
struct LookFlag {
    std::string_view name;
    TableLook::FLAG flag;
    uint32_t bit;  // in "val"
};

constexpr LookFlag LOOK_FLAGS[] = {
    {"w:firstRow", TableLook::FIRST_ROW, 0x0020},
    {"w:lastRow", TableLook::LAST_ROW, 0x0040},
    {"w:firstColumn", TableLook::FIRST_COLUMN, 0x0080},
    {"w:lastColumn", TableLook::LAST_COLUMN, 0x0100},
    {"w:noHBand", TableLook::NO_HORIZONTAL_BANDING, 0x0200},
    {"w:noVBand", TableLook::NO_VERTICAL_BANDING, 0x0400},
};

// In the order of CnfStyle::CONDITION.
constexpr std::string_view CONDITIONS[] = {
    "w:firstRow",           "w:lastRow",
    "w:firstColumn",        "w:lastColumn",
    "w:oddVBand",           "w:evenVBand",
    "w:oddHBand",           "w:evenHBand",
    "w:firstRowLastColumn", "w:firstRowFirstColumn",
    "w:lastRowLastColumn",  "w:lastRowFirstColumn",
};

std::string_view GetMerge(int merge) {
    return merge == CellFormat::MERGE_RESTART ? "restart" : "continue";
}

// Tables and rows stand at one side or in the middle.
std::u16string_view GetTableJustification(int code) {
    // A code other than these two falls back to the left, so that w:jc doesn't get a word that
    // tables don't know.
    switch (code) {
        case qro_common::JCValue::CENTER:
            return u"center";
        case qro_common::JCValue::RIGHT:
            return u"right";
        default:
            return u"left";
    }
}

}  // namespace

void FormatFileExporter::ExportTableFormat(int tableFormatIndex, const TablePosition* position) {
    // A table keeps its w:tblPr even without a format, because the file format demands the
    // element; an empty format then stands in. The position comes from the caller and is null for
    // a table that has none.
    const TableFormat none;
    const TableFormat* found = Find(formats_.GetTableFormats(), tableFormatIndex);
    const TableFormat& format = found ? *found : none;
    const qro_xml::XMLElement element(xml_, "w:tblPr");
    ExportWord("w:tblStyle", true, styleIds_.Get(format.GetStyleIndex()));
    if (position)
        ExportTablePosition(*position);
    ExportWord("w:tblOverlap", format.HasOverlap(), format.GetOverlap() ? u"overlap" : u"never");
    ExportFlag("w:bidiVisual", format.HasLogicalBidi(), format.GetLogicalBidi());
    if (format.HasRowBandSize())
        xml_.Empty("w:tblStyleRowBandSize", "w:val", format.GetRowBandSize());
    if (format.HasColBandSize())
        xml_.Empty("w:tblStyleColBandSize", "w:val", format.GetColBandSize());
    ExportTableProperties(format);
    // These two follow w:tblLook, the last element of the shared part, and aren't allowed for a
    // row.
    ExportWord("w:tblCaption", format.HasCaption(), format.GetCaption());
    ExportWord("w:tblDescription", format.HasDescription(), format.GetDescription());
}

// A row can do without this element, so here an unknown index writes nothing. Style, position and
// band sizes are left to the table.
void FormatFileExporter::ExportTableFormatEx(int tableFormatIndex) {
    const TableFormat* format = Find(formats_.GetTableFormats(), tableFormatIndex);
    if (!format)
        return;
    const qro_xml::XMLElement element(xml_, "w:tblPrEx");
    ExportTableProperties(*format);
}

// What a row may have in place of its table's.
void FormatFileExporter::ExportTableProperties(const TableFormat& format) {
    constexpr Side SIDES[] = {
        {"w:top", BORDER_TYPE::TOP},
        {"w:left", BORDER_TYPE::LEFT},
        {"w:bottom", BORDER_TYPE::BOTTOM},
        {"w:right", BORDER_TYPE::RIGHT},
        {"w:insideH", BORDER_TYPE::INSIDE_HORIZONTAL},
        {"w:insideV", BORDER_TYPE::INSIDE_VERTICAL},
    };
    // NIL says there is no width, so the element is left out instead of being written with the
    // number 0, as ExportWidth would do.
    if (format.HasWidth() && format.GetWidth().GetType() != TableWidth::NIL)
        ExportWidth("w:tblW", format.GetWidth());
    // Old documents only have the side of the page, which is the same in all but right-to-left
    // tables.
    ExportWord("w:jc", format.HasLogicalAlign() || format.HasPhysicalAlign(),
               GetTableJustification(format.HasLogicalAlign() ? format.GetLogicalAlign()
                                                              : format.GetPhysicalAlign()));
    if (format.HasCellSpacing())
        ExportTwips("w:tblCellSpacing", format.GetCellSpacing());
    if (format.HasIndent())
        ExportTwips("w:tblInd", format.GetIndent());
    ExportBorders("w:tblBorders", format.GetBorderIndex(), SIDES);
    ExportShade(format.GetShadeIndex());
    if (format.HasLayout()) {
        xml_.Empty("w:tblLayout", "w:type",
                   format.GetLayout() == TableFormat::LAYOUT_AUTOMATIC ? "autofit" : "fixed");
    }
    if (format.HasMargins())
        ExportMargins("w:tblCellMar", format.GetMargins());
    if (format.HasLook())
        ExportLook(format.GetLook());
}

void FormatFileExporter::ExportTablePosition(const TablePosition& position) {
    struct Length {
        std::string_view name;
        float value;
    };
    // Distances to the surrounding text can't be negative in the file and are raised to 0. X and Y
    // may be negative, as a table can reach into the margin.
    const Length lengths[] = {
        {"w:leftFromText", std::max(position.GetLeftFromText(), 0.0f)},
        {"w:rightFromText", std::max(position.GetRightFromText(), 0.0f)},
        {"w:topFromText", std::max(position.GetTopFromText(), 0.0f)},
        {"w:bottomFromText", std::max(position.GetBottomFromText(), 0.0f)},
        {"w:tblpX", position.GetX()},
        {"w:tblpY", position.GetY()},
    };
    const qro_xml::XMLElement element(xml_, "w:tblpPr");
    for (const Length& length : lengths) {
        // Missing lengths count as 0, so zeros are dropped: -5.0 for the left distance leaves no
        // attribute, while -720.0 for X is written as -720.
        if (const int twips = qro_base::SaturateToInt(length.value); twips != 0)
            xml_.Attribute(length.name, twips);
    }
    const std::u16string_view down = GetWord(value_names::V_ANCHOR, position.GetVerticalAnchor());
    // An anchor without a word falls back to the text, so that the attribute is never empty.
    xml_.Attribute("w:vertAnchor", down.empty() ? u"text" : down);
    const std::u16string_view across =
        GetWord(value_names::H_ANCHOR, position.GetHorizontalAnchor());
    xml_.Attribute("w:horzAnchor", across.empty() ? u"text" : across);
    // An alignment takes precedence over the coordinate written above, so it is given only when
    // there is one.
    if (position.GetXAlignment() != AnchorValue::X_NONE)
        xml_.Attribute("w:tblpXSpec", GetWord(value_names::X_ALIGN, position.GetXAlignment()));
    if (position.GetYAlignment() != AnchorValue::Y_NONE)
        xml_.Attribute("w:tblpYSpec", GetWord(value_names::Y_ALIGN, position.GetYAlignment()));
}

void FormatFileExporter::ExportLook(const TableLook& look) {
    uint32_t bits = 0;
    // First row, first column and no vertical bands give 0x0020 + 0x0080 + 0x0400 = 0x04A0,
    // written as four digits. The sum has to be ready before the element is opened, as w:val goes
    // out with it.
    for (const LookFlag& entry : LOOK_FLAGS)
        bits |= look.HasFlag(entry.flag) ? entry.bit : 0;
    const qro_xml::XMLElement element(xml_, "w:tblLook", "w:val", qro_xml::XMLHex{bits, 4});
    for (const LookFlag& entry : LOOK_FLAGS)
        xml_.Attribute(entry.name, look.HasFlag(entry.flag));
}

void FormatFileExporter::ExportRowFormat(int rowFormatIndex, bool canBeHidden) {
    using qro_text::RunFormat;
    const RowFormat* format = Find(formats_.GetRowFormats(), rowFormatIndex);
    if (!format)
        return;
    const qro_xml::XMLElement element(xml_, "w:trPr");
    if (format->HasCnfStyle())
        ExportCnfStyle(format->GetCnfStyle());
    if (format->HasGridBefore())
        xml_.Empty("w:gridBefore", "w:val", format->GetGridBefore());
    if (format->HasGridAfter())
        xml_.Empty("w:gridAfter", "w:val", format->GetGridAfter());
    if (format->HasWidthBefore())
        ExportWidth("w:wBefore", format->GetWidthBefore());
    if (format->HasWidthAfter())
        ExportWidth("w:wAfter", format->GetWidthAfter());
    // The model says whether a row may split, the file whether it may not, hence the negation: a
    // split that is set to true is written as an explicit off.
    ExportFlag("w:cantSplit", format->HasSplit(), !format->GetSplit());
    if (const qro_write::RowHeight* height = format->GetHeight()) {
        xml_.Empty("w:trHeight", "w:val", height->GetValue(), "w:hRule",
                   GetWord(value_names::ROW_HEIGHT_RULE, height->GetRule()));
    }
    ExportFlag("w:tblHeader", format->HasHeader(), format->GetHeader());
    if (format->HasCellSpacing())
        ExportTwips("w:tblCellSpacing", format->GetCellSpacing());
    ExportWord("w:jc", format->HasAlign(), GetTableJustification(format->GetAlign()));
    // A row marked as hidden that can't be hidden is written as not hidden, instead of leaving the
    // flag out. Toggle values beyond TOGGLE_ON count as off too, since no style is resolved here.
    ExportFlag("w:hidden", format->HasHidden(),
               canBeHidden && format->GetHidden() == RunFormat::TOGGLE_ON);
}

// The direction passed in only fills a gap: it is used when it differs from LR_TB and the cell
// sets no text flow itself. It can then call for a w:tcPr even if the cell has no format.
void FormatFileExporter::ExportCellFormat(int cellFormatIndex,
                                          TextDirectionValue::DIRECTION direction) {
    constexpr Side SIDES[] = {
        {"w:top", BORDER_TYPE::TOP},
        {"w:left", BORDER_TYPE::LEFT},
        {"w:bottom", BORDER_TYPE::BOTTOM},
        {"w:right", BORDER_TYPE::RIGHT},
        {"w:insideH", BORDER_TYPE::INSIDE_HORIZONTAL},
        {"w:insideV", BORDER_TYPE::INSIDE_VERTICAL},
        {"w:tl2br", BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT},
        {"w:tr2bl", BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT},
    };
    const CellFormat* own = Find(formats_.GetCellFormats(), cellFormatIndex);
    const bool takesDirection =
        direction != TextDirectionValue::LR_TB && !(own && own->HasTextFlow());
    if (!own && !takesDirection)
        return;
    // The copy takes the direction, as the format in the pool may belong to other cells as well.
    CellFormat format = own ? *own : CellFormat();
    if (takesDirection)
        format.SetTextFlow(direction);
    const qro_xml::XMLElement element(xml_, "w:tcPr");
    if (format.HasCnfStyle())
        ExportCnfStyle(format.GetCnfStyle());
    if (format.HasWidth())
        ExportWidth("w:tcW", format.GetWidth());
    if (format.GetGridSpan() > 1)
        xml_.Empty("w:gridSpan", "w:val", format.GetGridSpan());
    if (format.GetHMerge() != CellFormat::MERGE_NONE)
        xml_.Empty("w:hMerge", "w:val", GetMerge(format.GetHMerge()));
    if (format.GetVMerge() != CellFormat::MERGE_NONE)
        xml_.Empty("w:vMerge", "w:val", GetMerge(format.GetVMerge()));
    ExportBorders("w:tcBorders", format.GetBorderIndex(), SIDES);
    ExportShade(format.GetShadeIndex());
    ExportFlag("w:noWrap", format.HasNoWrap(), format.GetNoWrap());
    if (format.HasMargins())
        ExportMargins("w:tcMar", format.GetMargins());
    ExportWord("w:textDirection", format.HasTextFlow(),
               GetWord(value_names::TEXT_FLOW, format.GetTextFlow()));
    ExportFlag("w:tcFitText", format.HasFitText(), format.GetFitText());
    ExportWord("w:vAlign", format.HasAlign(), GetWord(value_names::VERTICAL_JC, format.GetAlign()));
    ExportFlag("w:hideMark", format.HasHideCellMarker(), format.GetHideCellMarker());
}

void FormatFileExporter::ExportWidth(std::string_view name, const TableWidth& width) {
    // Only lengths and percentages carry a number. For the other types, such as automatic, a value
    // left in the format is ignored and 0 is written.
    const bool isLength =
        width.GetType() == TableWidth::TWIPS || width.GetType() == TableWidth::PERCENT;
    xml_.Empty(name, "w:w", isLength ? qro_base::SaturateToInt(width.GetValue()) : 0, "w:type",
               GetWord(value_names::TABLE_WIDTH_TYPE, width.GetType()));
}

void FormatFileExporter::ExportTwips(std::string_view name, int length) {
    // dxa is the file's word for twips, twentieths of a point: 108 means 5.4 points.
    xml_.Empty(name, "w:w", length, "w:type", "dxa");
}

void FormatFileExporter::ExportMargins(std::string_view name, const qro_write::Margins& margins) {
    const qro_xml::XMLOptionalElement element(xml_, name);
    // A margin set to 0 is written, since it overrules that of the table or style; only an unset
    // side is left out.
    if (margins.HasTop())
        ExportTwips("w:top", qro_base::SaturateToInt(margins.GetTop()));
    if (margins.HasLeft())
        ExportTwips("w:left", qro_base::SaturateToInt(margins.GetLeft()));
    if (margins.HasBottom())
        ExportTwips("w:bottom", qro_base::SaturateToInt(margins.GetBottom()));
    if (margins.HasRight())
        ExportTwips("w:right", qro_base::SaturateToInt(margins.GetRight()));
}

// Older programs read the digits, newer ones the attributes.
void FormatFileExporter::ExportCnfStyle(const CnfStyle& style) {
    std::string digits;
    // One digit per condition, first row first: the first row together with an odd horizontal band
    // gives 100000100000.
    for (size_t index = 0; index < std::size(CONDITIONS); ++index)
        digits += style.HasCondition(static_cast<CnfStyle::CONDITION>(index)) ? '1' : '0';
    const qro_xml::XMLElement element(xml_, "w:cnfStyle", "w:val", digits);
    for (size_t index = 0; index < std::size(CONDITIONS); ++index)
        xml_.Attribute(CONDITIONS[index], digits[index] == '1');
}

}  // namespace qro_write_filter
