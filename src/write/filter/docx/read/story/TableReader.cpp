/*
 * Builds the tables of a story from the tags of a DOCX part. Tags of tables, rows and cells go to
 * tables_, which keeps track of the open parts. Each property element opens a scope in the format
 * reader and resets one of the formats that both readers share; the elements inside fill it, and
 * the end tag registers it and puts the index on the open node. Grid and position go straight to
 * the table node instead. A property's end tag must therefore arrive while its table, row or cell
 * is still open.
 */
#include "write/filter/docx/read/story/TableReader.h"

#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/formats/DocxFormatReader.h"
#include "write/filter/story/StoryText.h"
#include "write/filter/story/TableGridRepair.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_text::CnfStyle;
using qro_text::CompositeNode;
using qro_write::RowNode;
using qro_write::TableLook;
using qro_write::TableNode;
using qro_write::TablePosition;

namespace {

// Ties an attribute of the table look to its flag in the model and to its bit in the older number.
struct LookFlag {
    const char16_t* name;
    TableLook::FLAG flag;
    int bit;  // in "val"
};

constexpr LookFlag LOOK_FLAGS[] = {
    {u"firstRow", TableLook::FIRST_ROW, 0x0020},
    {u"lastRow", TableLook::LAST_ROW, 0x0040},
    {u"firstColumn", TableLook::FIRST_COLUMN, 0x0080},
    {u"lastColumn", TableLook::LAST_COLUMN, 0x0100},
    {u"noHBand", TableLook::NO_HORIZONTAL_BANDING, 0x0200},
    {u"noVBand", TableLook::NO_VERTICAL_BANDING, 0x0400},
};

// Pairs an attribute with the setter that takes its length, so that StartTblPpr can treat all six
// lengths in one loop.
struct PositionLength {
    const char16_t* name;
    void (TablePosition::*set)(float);
};

constexpr PositionLength POSITION_LENGTHS[] = {
    {u"tblpX", &TablePosition::SetX},
    {u"tblpY", &TablePosition::SetY},
    {u"leftFromText", &TablePosition::SetLeftFromText},
    {u"topFromText", &TablePosition::SetTopFromText},
    {u"rightFromText", &TablePosition::SetRightFromText},
    {u"bottomFromText", &TablePosition::SetBottomFromText},
};

// In the order of CnfStyle::CONDITION, which is also that of the digits of "val".
constexpr const char16_t* CONDITIONS[] = {
    u"firstRow",           u"lastRow",
    u"firstColumn",        u"lastColumn",
    u"oddVBand",           u"evenVBand",
    u"oddHBand",           u"evenHBand",
    u"firstRowLastColumn", u"firstRowFirstColumn",
    u"lastRowLastColumn",  u"lastRowFirstColumn",
};

}  // namespace

// formats_ refers to the open formats inside the format reader, not to a copy. What its handlers
// read and what is set here therefore end up in the same objects.
TableReader::TableReader(StoryText& text, DocxFormatReader& properties,
                         const qro_write::Document& document, const DocxFilterContext& context)
    : tables_(text.frames, document.GetFormatManager()),
      properties_(properties),
      formats_(properties.GetOpenFormats()),
      context_(context),
      formatManager_(document.GetFormatManager()) {}

// Stands here because the header only declares TableGrid, and deleting grid_ needs the whole type.
TableReader::~TableReader() = default;

void TableReader::StartTbl(std::u16string&, std::u16string&, XMLAttributes&) {
    tables_.BeginTable();
}

void TableReader::EndTbl(std::u16string&, std::u16string&) {
    tables_.EndTable();
}

void TableReader::StartTr(std::u16string&, std::u16string&, XMLAttributes&) {
    tables_.BeginRow();
}

void TableReader::EndTr(std::u16string&, std::u16string&) {
    tables_.EndRow();
}

void TableReader::StartTc(std::u16string&, std::u16string&, XMLAttributes&) {
    tables_.BeginCell();
}

void TableReader::EndTc(std::u16string&, std::u16string&) {
    tables_.EndCell();
}

// The grid is collected on its own and reaches the table only at the end tag. A second start tag
// discards what was collected before.
void TableReader::StartTblGrid(std::u16string&, std::u16string&, XMLAttributes&) {
    grid_ = std::make_unique<qro_write::TableGrid>();
}

// A column without a width, or outside a grid, adds nothing. Widths keep the order of the file,
// and each goes through LimitWidth before it is stored.
void TableReader::StartGridCol(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes, u"w");
    if (grid_ && value)
        grid_->AddWidth(TableGridRepair::LimitWidth(ReadTwips(*value)));
}

// With an open table, release hands the grid over to it; without one, the reset deletes the grid.
// Either way grid_ is null afterwards, so later stray columns are ignored.
void TableReader::EndTblGrid(std::u16string&, std::u16string&) {
    if (CompositeNode* table = tables_.GetPart(ContentFrames::TABLE); table && grid_)
        static_cast<TableNode*>(table)->SetTableGrid(grid_.release());
    grid_.reset();
}

// The format is reset because table properties and row exceptions share formats_.table; otherwise
// settings of the last table would leak into this one.
void TableReader::StartTblPr(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::TABLE_SCOPE);
    formats_.table.Reset();
}

void TableReader::EndTblPr(std::u16string&, std::u16string&) {
    // If the table scope can't be popped, nothing is registered, as formats_.table may not hold
    // the properties of this element.
    if (!properties_.PopScope(DocxFormatReader::TABLE_SCOPE))
        return;
    // The scope is closed by now even if no table is open; only the properties are dropped then.
    if (CompositeNode* table = tables_.GetPart(ContentFrames::TABLE))
        table->SetFormatIndex(formatManager_.GetTableFormats().Register(formats_.table));
}

// Exceptions are table properties that hold for one row. They fill the same format as those of the
// table, which has its index already if its own properties have ended.
void TableReader::StartTblPrEx(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::TABLE_EXCEPTION_SCOPE);
    formats_.table.Reset();
}

void TableReader::EndTblPrEx(std::u16string&, std::u16string&) {
    if (!properties_.PopScope(DocxFormatReader::TABLE_EXCEPTION_SCOPE))
        return;
    // The format is registered among the table formats, but its index goes to the row, in a field
    // apart from the row's own format index.
    if (CompositeNode* row = tables_.GetPart(ContentFrames::ROW)) {
        static_cast<RowNode*>(row)->SetExceptionIndex(
            formatManager_.GetTableFormats().Register(formats_.table));
    }
}

// The scope also tells StartCnfStyle that conditions read from now on belong to the row.
void TableReader::StartTrPr(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::ROW_SCOPE);
    formats_.row.Reset();
}

void TableReader::EndTrPr(std::u16string&, std::u16string&) {
    if (!properties_.PopScope(DocxFormatReader::ROW_SCOPE))
        return;
    if (CompositeNode* row = tables_.GetPart(ContentFrames::ROW))
        row->SetFormatIndex(formatManager_.GetRowFormats().Register(formats_.row));
}

// Works as for rows: the scope directs conditions to the cell, and the reset removes what the
// previous cell left.
void TableReader::StartTcPr(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::CELL_SCOPE);
    formats_.cell.Reset();
}

void TableReader::EndTcPr(std::u16string&, std::u16string&) {
    if (!properties_.PopScope(DocxFormatReader::CELL_SCOPE))
        return;
    if (CompositeNode* cell = tables_.GetPart(ContentFrames::CELL))
        cell->SetFormatIndex(formatManager_.GetCellFormats().Register(formats_.cell));
}

// Older files have one number, newer ones an attribute for each flag beside it.
void TableReader::StartTblLook(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Begins with the look the format has already, so flags that the element doesn't mention keep
    // their value.
    TableLook look = formats_.table.GetLook();
    const std::u16string* number = FindValue(attributes, u"val");
    const int64_t bits = number ? ReadHexadecimal(*number) : 0;
    // An attribute of its own wins over the bit. With val "04A0", the bits 0x0400, 0x0080 and
    // 0x0020 set noVBand, firstColumn and firstRow; if firstRow="0" stands beside it, firstRow is
    // cleared all the same. A bit that is 0 clears nothing.
    for (const LookFlag& entry : LOOK_FLAGS) {
        if (const std::u16string* value = FindValue(attributes, entry.name))
            look.SetFlag(entry.flag, ParseOnOffValue(*value));
        else if (bits & entry.bit)
            look.SetFlag(entry.flag, true);
    }
    // Only the open format is changed here; the look reaches the table when EndTblPr registers
    // that format.
    formats_.table.SetLook(look);
}

void TableReader::StartTblPpr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The position belongs to the node, not to the format, so without an open table there is
    // nowhere to put it.
    CompositeNode* table = tables_.GetPart(ContentFrames::TABLE);
    if (!table)
        return;
    auto position = std::make_unique<TablePosition>();
    // An absent attribute leaves the value that a new TablePosition has.
    for (const PositionLength& length : POSITION_LENGTHS) {
        if (const std::u16string* value = FindValue(attributes, length.name))
            (position.get()->*length.set)(static_cast<float>(ReadTwips(*value)));
    }
    const DocxValueImporter& words = context_.valueImporter;
    if (const std::u16string* value = FindValue(attributes, u"vertAnchor"))
        position->SetVerticalAnchor(Narrow<uint8_t>(words.GetVAnchor(*value)));
    if (const std::u16string* value = FindValue(attributes, u"horzAnchor"))
        position->SetHorizontalAnchor(Narrow<uint8_t>(words.GetHAnchor(*value)));
    if (const std::u16string* value = FindValue(attributes, u"tblpXSpec"))
        position->SetXAlignment(Narrow<int8_t>(words.GetXAlign(*value)));
    if (const std::u16string* value = FindValue(attributes, u"tblpYSpec"))
        position->SetYAlignment(Narrow<int8_t>(words.GetYAlign(*value)));
    // From here on the table has charge of the position.
    static_cast<TableNode*>(table)->SetTablePosition(position.release());
}

// The conditions are digits of one value, or attributes of their own.
void TableReader::StartCnfStyle(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* digits = FindValue(attributes, u"val");
    uint16_t conditions = 0;
    // The leftmost digit is the lowest bit: "000000100000" has its 1 at index 6, oddHBand, and
    // gives 1 << 6 = 64. If there are digits, the single attributes are ignored, and digits
    // missing from a short value count as 0.
    for (size_t index = 0; index < std::size(CONDITIONS); ++index) {
        const std::u16string* value = FindValue(attributes, CONDITIONS[index]);
        const bool holds = digits ? index < digits->size() && (*digits)[index] == u'1'
                                  : value && ParseOnOffValue(*value);
        if (holds)
            conditions |= static_cast<uint16_t>(1 << index);
    }
    // The same element occurs in the properties of paragraphs, rows and cells, so the open scope
    // decides which format takes the conditions. In any other scope they are dropped.
    switch (properties_.GetScope()) {
        case DocxFormatReader::PARAGRAPH_SCOPE:
            formats_.paragraph.SetCnfStyle(CnfStyle(conditions));
            break;
        case DocxFormatReader::ROW_SCOPE:
            formats_.row.SetCnfStyle(CnfStyle(conditions));
            break;
        case DocxFormatReader::CELL_SCOPE:
            formats_.cell.SetCnfStyle(CnfStyle(conditions));
            break;
        default:
            break;
    }
}

// Writes into the shared row format, which EndTrPr registers. StartTrPr resets it, so the setting
// doesn't pass on to the next row.
void TableReader::StartHidden(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.row.SetHidden(GetOnOff(attributes));
}

// Goes into the shared cell format and reaches the cell through EndTcPr.
void TableReader::StartHideMark(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.cell.SetHideCellMarker(GetOnOff(attributes));
}

}  // namespace qro_write_filter
