#include "write/filter/docx/read/story/TableReader.h"

#include <algorithm>
#include <optional>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/formats/DocxFormatReader.h"
#include "write/filter/story/StoryText.h"
#include "write/filter/story/TableGridRepair.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_text::CnfStyle;
using qro_text::CompositeNode;
using qro_write::CellNode;
using qro_write::RowNode;
using qro_write::TableLook;
using qro_write::TableNode;
using qro_write::TablePosition;
using qro_write::TableWidth;

namespace {

// Room for children while they are read, and what is left of it afterwards.
constexpr size_t TABLE_CAPACITY = 1000;
constexpr size_t ROW_CAPACITY = 100;
constexpr size_t CELL_CAPACITY = 1000;
constexpr int TABLE_SPARE = 100;
constexpr int ROW_SPARE = 10;
constexpr int CELL_SPARE = 100;

// Text between the margins of a usual page, in twips.
constexpr float DEFAULT_TEXT_WIDTH = 8504;

// The margins of the cells around a deeper one leave no room for its text.
constexpr int MAX_NESTING = 30;
static_assert(MAX_NESTING <= CompositeNode::MAX_TABLE_NESTING);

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

// A row that is lower than any letter hides its text, unless it may grow.
void LetTextShow(const qro_write::FormatManager& formats, RowNode& row) {
    constexpr int LOWEST_TEXT = 40;
    if (row.GetFormatIndex() < 0)
        return;
    qro_write::RowFormat format = *formats.GetRowFormats().Get(row.GetFormatIndex());
    const qro_write::RowHeight* found = format.GetHeight();
    if (!found || found->GetRule() != qro_write::RowHeight::EXACT ||
        found->GetValue() >= LOWEST_TEXT) {
        return;
    }
    const int height = found->GetValue();
    for (int index = 0; index < row.GetChildCount(); ++index) {
        const auto& cell = static_cast<const CompositeNode&>(*row.GetChildNode(index));
        // An empty paragraph is one character long.
        if (static_cast<int>(cell.GetSize()) <= cell.GetChildCount())
            continue;
        format.SetHeight({qro_write::RowHeight::AT_LEAST, height});
        row.SetFormatIndex(formats.GetRowFormats().Register(format));
        return;
    }
}

// A cell of the first row can't go on with one above it, which would hide its text.
void BeginMerges(const qro_write::FormatManager& formats, const RowNode& row) {
    for (int index = 0; index < row.GetChildCount(); ++index) {
        qro_text::Node& cell = *row.GetChildNode(index);
        if (cell.GetNodeType() != qro_text::NODE_CELL || cell.GetFormatIndex() < 0)
            continue;
        qro_write::CellFormat format = *formats.GetCellFormats().Get(cell.GetFormatIndex());
        if (format.GetVMerge() != qro_write::CellFormat::MERGE_CONTINUE)
            continue;
        format.SetVMerge(qro_write::CellFormat::MERGE_RESTART);
        cell.SetFormatIndex(formats.GetCellFormats().Register(format));
    }
}

// The width of what a table stands in: a cell, or the text of a page. None where it isn't known.
std::optional<float> FindTextWidth(const qro_write::FormatManager& formats,
                                   const TableNode& table) {
    constexpr float CELL_MARGINS = 216;
    const CompositeNode* parent = table.GetParent();
    if (parent && parent->GetNodeType() == qro_text::NODE_CELL) {
        const int index = parent->GetFormatIndex();
        const TableWidth width =
            index < 0 ? TableWidth() : formats.GetCellFormats().Get(index)->GetWidth();
        if (width.GetType() == TableWidth::TWIPS && width.GetValue() > CELL_MARGINS)
            return TableGridRepair::LimitWidth(width.GetValue() - CELL_MARGINS);
        return std::nullopt;
    }
    const CompositeNode* section =
        qro_text::NodeUtils::GetParentMatchedType(qro_text::NODE_SECTION, &table);
    const qro_write::SectionProperties* properties =
        section ? static_cast<const qro_write::SectionNode*>(section)->GetSectionProperties()
                : nullptr;
    if (!properties)
        return std::nullopt;
    const float width = static_cast<float>(properties->GetPageWidth()) -
                        static_cast<float>(properties->GetLeftMargin()) -
                        static_cast<float>(properties->GetRightMargin());
    return width > 0 ? std::optional(width) : std::nullopt;
}

}  // namespace

TableReader::TableReader(StoryText& text, DocxFormatReader& properties,
                         const qro_write::Document& document, const DocxFilterContext& context)
    : text_(text),
      properties_(properties),
      formats_(properties.GetOpenFormats()),
      context_(context),
      formatManager_(document.GetFormatManager()) {}

TableReader::~TableReader() = default;

CompositeNode* TableReader::GetPart(ContentFrames::KIND kind) const {
    return flattenedTables_ == 0 && text_.frames.GetKind() == kind ? text_.frames.GetNode()
                                                                   : nullptr;
}

CompositeNode* TableReader::ClosePart(ContentFrames::KIND kind, int spare) {
    if (!GetPart(kind))
        return nullptr;
    std::unique_ptr<CompositeNode> part = text_.frames.Pop(kind);
    part->Pack(spare);
    return text_.frames.GetNode()->Append(part.get(), nullptr) ? part.release() : nullptr;
}

void TableReader::StartTbl(std::u16string&, std::u16string&, XMLAttributes&) {
    const ContentFrames::KIND kind = text_.frames.GetKind();
    const bool holdsTables = kind == ContentFrames::STORY || kind == ContentFrames::SECTION ||
                             kind == ContentFrames::CELL;
    if (flattenedTables_ > 0 || !holdsTables ||
        text_.frames.Count(ContentFrames::TABLE) >= MAX_NESTING) {
        ++flattenedTables_;
        return;
    }
    text_.frames.Push(ContentFrames::TABLE,
                      std::make_unique<TableNode>(TABLE_CAPACITY, -1, nullptr, nullptr));
}

// No table is without rows, no row without cells and no cell without a paragraph at its end: the
// text would have places that no caret reaches.
void TableReader::EndTbl(std::u16string& prefix, std::u16string& localName) {
    if (flattenedTables_ > 0) {
        --flattenedTables_;
        return;
    }
    const CompositeNode* table = GetPart(ContentFrames::TABLE);
    if (table && table->GetChildCount() == 0) {
        text_.frames.Push(ContentFrames::ROW, std::make_unique<RowNode>(ROW_CAPACITY, -1, -1));
        EndTr(prefix, localName);
    }
    if (CompositeNode* closed = ClosePart(ContentFrames::TABLE, TABLE_SPARE))
        CorrectTableGridInfo(static_cast<TableNode&>(*closed));
}

void TableReader::StartTr(std::u16string&, std::u16string&, XMLAttributes&) {
    if (GetPart(ContentFrames::TABLE))
        text_.frames.Push(ContentFrames::ROW, std::make_unique<RowNode>(ROW_CAPACITY, -1, -1));
}

void TableReader::EndTr(std::u16string& prefix, std::u16string& localName) {
    CompositeNode* row = GetPart(ContentFrames::ROW);
    if (!row)
        return;
    if (row->GetChildCount() == 0) {
        text_.frames.Push(ContentFrames::CELL, std::make_unique<CellNode>(CELL_CAPACITY, -1));
        EndTc(prefix, localName);
    }
    LetTextShow(formatManager_, static_cast<RowNode&>(*row));
    const CompositeNode* table = text_.frames.Find(ContentFrames::TABLE);
    if (table && table->GetChildCount() == 0)
        BeginMerges(formatManager_, static_cast<RowNode&>(*row));
    qro_write::NodeUtils::AppendRowBreakNode(static_cast<RowNode&>(*row), -1);
    ClosePart(ContentFrames::ROW, ROW_SPARE);
}

void TableReader::StartTc(std::u16string&, std::u16string&, XMLAttributes&) {
    if (GetPart(ContentFrames::ROW))
        text_.frames.Push(ContentFrames::CELL, std::make_unique<CellNode>(CELL_CAPACITY, -1));
}

void TableReader::EndTc(std::u16string&, std::u16string&) {
    CompositeNode* cell = GetPart(ContentFrames::CELL);
    if (!cell)
        return;
    const qro_text::Node* last = cell->GetChildNode(cell->GetChildCount() - 1);
    if (!last || last->GetNodeType() != qro_text::NODE_PARAGRAPH)
        cell->AppendChildNode(qro_text::NodeUtils::CreateParagraphNode(true, -1, -1));
    ClosePart(ContentFrames::CELL, CELL_SPARE);
}

void TableReader::StartTblGrid(std::u16string&, std::u16string&, XMLAttributes&) {
    grid_ = std::make_unique<qro_write::TableGrid>();
}

void TableReader::StartGridCol(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes, u"w");
    if (grid_ && value)
        grid_->AddWidth(TableGridRepair::LimitWidth(ReadTwips(*value)));
}

void TableReader::EndTblGrid(std::u16string&, std::u16string&) {
    if (CompositeNode* table = GetPart(ContentFrames::TABLE); table && grid_)
        static_cast<TableNode*>(table)->SetTableGrid(grid_.release());
    grid_.reset();
}

void TableReader::StartTblPr(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::TABLE_SCOPE);
    formats_.table.Reset();
}

void TableReader::EndTblPr(std::u16string&, std::u16string&) {
    if (!properties_.PopScope(DocxFormatReader::TABLE_SCOPE))
        return;
    if (CompositeNode* table = GetPart(ContentFrames::TABLE))
        table->SetFormatIndex(formatManager_.GetTableFormats().Register(formats_.table));
}

void TableReader::StartTblPrEx(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::TABLE_EXCEPTION_SCOPE);
    formats_.table.Reset();
}

void TableReader::EndTblPrEx(std::u16string&, std::u16string&) {
    if (!properties_.PopScope(DocxFormatReader::TABLE_EXCEPTION_SCOPE))
        return;
    if (CompositeNode* row = GetPart(ContentFrames::ROW)) {
        static_cast<RowNode*>(row)->SetExceptionIndex(
            formatManager_.GetTableFormats().Register(formats_.table));
    }
}

void TableReader::StartTrPr(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::ROW_SCOPE);
    formats_.row.Reset();
}

void TableReader::EndTrPr(std::u16string&, std::u16string&) {
    if (!properties_.PopScope(DocxFormatReader::ROW_SCOPE))
        return;
    if (CompositeNode* row = GetPart(ContentFrames::ROW))
        row->SetFormatIndex(formatManager_.GetRowFormats().Register(formats_.row));
}

void TableReader::StartTcPr(std::u16string&, std::u16string&, XMLAttributes&) {
    properties_.PushScope(DocxFormatReader::CELL_SCOPE);
    formats_.cell.Reset();
}

void TableReader::EndTcPr(std::u16string&, std::u16string&) {
    if (!properties_.PopScope(DocxFormatReader::CELL_SCOPE))
        return;
    if (CompositeNode* cell = GetPart(ContentFrames::CELL))
        cell->SetFormatIndex(formatManager_.GetCellFormats().Register(formats_.cell));
}

// Older files have one number, newer ones an attribute for each flag beside it.
void TableReader::StartTblLook(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    TableLook look = formats_.table.GetLook();
    const std::u16string* number = FindValue(attributes, u"val");
    const int64_t bits = number ? ReadHexadecimal(*number) : 0;
    for (const LookFlag& entry : LOOK_FLAGS) {
        if (const std::u16string* value = FindValue(attributes, entry.name))
            look.SetFlag(entry.flag, ParseOnOffValue(*value));
        else if (bits & entry.bit)
            look.SetFlag(entry.flag, true);
    }
    formats_.table.SetLook(look);
}

void TableReader::StartTblPpr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    CompositeNode* table = GetPart(ContentFrames::TABLE);
    if (!table)
        return;
    auto position = std::make_unique<TablePosition>();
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
    static_cast<TableNode*>(table)->SetTablePosition(position.release());
}

// The conditions are digits of one value, or attributes of their own.
void TableReader::StartCnfStyle(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* digits = FindValue(attributes, u"val");
    uint16_t conditions = 0;
    for (size_t index = 0; index < std::size(CONDITIONS); ++index) {
        const std::u16string* value = FindValue(attributes, CONDITIONS[index]);
        const bool holds = digits ? index < digits->size() && (*digits)[index] == u'1'
                                  : value && ParseOnOffValue(*value);
        if (holds)
            conditions |= static_cast<uint16_t>(1 << index);
    }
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

void TableReader::StartHidden(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.row.SetHidden(GetOnOff(attributes));
}

void TableReader::StartHideMark(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.cell.SetHideCellMarker(GetOnOff(attributes));
}

// Where cells have no widths in twips, the columns must wait: the section knows its page at its end
// only.
void TableReader::CorrectTableGridInfo(TableNode& table) {
    TableGridRepair repair(formatManager_, table);
    const bool fits = repair.Fits();
    if (!fits)
        repair.BuildFromTwips();
    if (fits ? repair.IsUniform() : !TableGridRepair(formatManager_, table).HoldsRows())
        invalidTables_[text_.frames.GetStory()->GetId()].push_back(&table);
}

void TableReader::UpdateInvalidTableGrid(const qro_write::Story& story) {
    const auto tables = invalidTables_.find(story.GetId());
    if (tables == invalidTables_.end())
        return;
    // Tables in cells end first, but the cells have to get their widths before them.
    for (auto table = tables->second.rbegin(); table != tables->second.rend(); ++table) {
        TableGridRepair repair(formatManager_, **table);
        const std::optional<float> textWidth = FindTextWidth(formatManager_, **table);
        if (!repair.HoldsRows())
            repair.BuildForTextWidth(textWidth.value_or(DEFAULT_TEXT_WIDTH));
        else if (textWidth || repair.IsTooNarrow())
            repair.FollowWidths(textWidth.value_or(DEFAULT_TEXT_WIDTH));
    }
    invalidTables_.erase(tables);
}

}  // namespace qro_write_filter
