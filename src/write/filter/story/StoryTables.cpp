/*
 * Builds tables on the stack of content frames: a table, row or cell is pushed when it begins, and
 * popped and appended to the frame below when it ends. The end of a row joins merged cells and
 * mends vertical merges, and the end of a table checks its columns. Tables whose columns can't be
 * settled then are listed by story until CompleteColumns, which needs the finished tree. Tables
 * that can't be opened are only counted, so that their ends find a partner.
 */
#include "write/filter/story/StoryTables.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "common/Storage.h"
#include "text/formats/Border.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/story/AnchorExtents.h"
#include "write/filter/story/TableGridRepair.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_write::CellNode;
using qro_write::RowNode;
using qro_write::TableNode;
using qro_write::TableWidth;

namespace {

// Room for children while they are read, and what is left of it afterwards.
constexpr size_t TABLE_CAPACITY = 1000;
constexpr size_t ROW_CAPACITY = 100;
constexpr size_t CELL_CAPACITY = 3;
constexpr int TABLE_SPARE = 100;
constexpr int ROW_SPARE = 10;
constexpr int CELL_SPARE = 3;

// Text between the margins of a usual page, in twips.
constexpr float DEFAULT_TEXT_WIDTH = 8504;

static_assert(StoryTables::MAX_NESTING <= CompositeNode::MAX_TABLE_NESTING);

// Two empty paragraphs have a size of 2 and a count of 2; one letter more makes the size 3, and
// the cell counts as filled.
bool IsEmpty(const CompositeNode& cell) {
    // An empty paragraph is one character long.
    return static_cast<int>(cell.GetSize()) <= cell.GetChildCount();
}

bool HoldsText(const CompositeNode& row) {
    for (int index = 0; index < row.GetChildCount(); ++index) {
        if (!IsEmpty(static_cast<const CompositeNode&>(*row.GetChildNode(index))))
            return true;
    }
    return false;
}

void MoveChildren(CompositeNode& from, CompositeNode& to) {
    for (int index = 0; index < from.GetChildCount(); ++index)
        to.AppendChildNode(from.GetChildNode(index));
    // The children belong to the other node now, so this one must let go of them. That waits until
    // after the loop, which goes by their count.
    from.EmptyChildren();
}

qro_write::CellFormat GetFormat(const qro_write::FormatManager& formats,
                                const qro_text::Node& cell) {
    const int index = cell.GetFormatIndex();
    return index < 0 ? qro_write::CellFormat() : *formats.GetCellFormats().Get(index);
}

// The cell reaches to the end of the next one, and has the line there.
void Widen(const qro_write::FormatManager& formats, qro_text::Node& cell,
           const qro_write::CellFormat& next) {
    constexpr int MOST_COLUMNS = 255;
    using qro_text::BORDER_TYPE;
    // This is a copy: the format in the pool may serve other cells, so the changed one is
    // registered as a new entry below.
    qro_write::CellFormat format = GetFormat(formats, cell);
    format.SetHMerge(qro_write::CellFormat::MERGE_NONE);
    format.SetGridSpan(
        static_cast<uint8_t>(std::min(format.GetGridSpan() + next.GetGridSpan(), MOST_COLUMNS)));
    const TableWidth width = format.GetWidth();
    // Widths add up only in the same unit, 1000 and 500 twips to 1500. Otherwise the first cell
    // keeps its own.
    if (format.HasWidth() && width.GetType() == next.GetWidth().GetType())
        format.SetWidth({width.GetType(), width.GetValue() + next.GetWidth().GetValue()});
    const auto& borders = formats.GetBorders();
    const auto* own = qro_common::Find(borders, format.GetBorderIndex());
    const auto* other = qro_common::Find(borders, next.GetBorderIndex());
    if (own || other) {
        qro_text::Border border = own ? *own : qro_text::Border();
        // The cell's former right line would now run through its middle, so it goes even when the
        // next cell has none to put there.
        border.SetBorderIndex(BORDER_TYPE::RIGHT,
                              other ? other->GetBorderIndex(BORDER_TYPE::RIGHT) : -1);
        format.SetBorderIndex(border.IsEmpty() ? -1 : formats.GetBorders().Register(border));
    }
    cell.SetFormatIndex(formats.GetCellFormats().Register(format));
}

// A row that is lower than any letter hides its text, unless it may grow.
void LetTextShow(const qro_write::FormatManager& formats, RowNode& row) {
    constexpr int LOWEST_TEXT = 40;
    if (row.GetFormatIndex() < 0)
        return;
    qro_write::RowFormat format = *formats.GetRowFormats().Get(row.GetFormatIndex());
    const qro_write::RowHeight* found = format.GetHeight();
    // An exact height of 20 becomes at least 20 when the row has text. A height of 40 or more
    // stays, and so does a row without text.
    if (!found || found->GetRule() != qro_write::RowHeight::EXACT ||
        found->GetValue() >= LOWEST_TEXT || !HoldsText(row)) {
        return;
    }
    format.SetHeight({qro_write::RowHeight::AT_LEAST, found->GetValue()});
    row.SetFormatIndex(formats.GetRowFormats().Register(format));
}

// Calls back with each cell, its first column and its format.
template <typename Visitor>
void VisitCells(const qro_write::FormatManager& formats, const CompositeNode& row,
                Visitor&& visit) {
    const int rowFormat = row.GetFormatIndex();
    // Columns count those that the row leaves free in front: with one of them and cells that span
    // 2 and 1, the cells begin at columns 1 and 3.
    int column = rowFormat < 0 ? 0 : formats.GetRowFormats().Get(rowFormat)->GetGridBefore();
    for (int index = 0; index < row.GetChildCount(); ++index) {
        qro_text::Node& cell = *row.GetChildNode(index);
        // The format is read before the visit, so a visitor may give the cell another one without
        // shifting the columns behind it.
        const qro_write::CellFormat cellFormat = GetFormat(formats, cell);
        visit(cell, column, cellFormat);
        column += cellFormat.GetGridSpan();
    }
}

// A cell can't go on with one that isn't there, which would hide its text.
void BeginMerge(const qro_write::FormatManager& formats, qro_text::Node& cell,
                qro_write::CellFormat format) {
    if (format.GetVMerge() != qro_write::CellFormat::MERGE_CONTINUE)
        return;
    format.SetVMerge(qro_write::CellFormat::MERGE_RESTART);
    cell.SetFormatIndex(formats.GetCellFormats().Register(format));
}

// The width of what a table stands in: a cell, or a column of text. None where it isn't known.
std::optional<float> FindTextWidth(const qro_write::FormatManager& formats,
                                   const TableNode& table) {
    constexpr float CELL_MARGINS = 216;
    const CompositeNode* parent = table.GetParent();
    if (parent && parent->GetNodeType() == qro_text::NODE_CELL) {
        const int index = parent->GetFormatIndex();
        const TableWidth width =
            index < 0 ? TableWidth() : formats.GetCellFormats().Get(index)->GetWidth();
        // A cell of 2000 twips leaves 1784 for the table, before the limit is applied. A cell
        // without a width in twips, or with no room beside the margins, gives none; the section
        // isn't asked in its place, since the cell is narrower than that.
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
    const float width = GetColumnWidth(*properties);
    return width > 0 ? std::optional(width) : std::nullopt;
}

}  // namespace

void StoryTables::BeginTable() {
    const ContentFrames::KIND kind = frames_.GetKind();
    const bool holdsTables = kind == ContentFrames::STORY || kind == ContentFrames::SECTION ||
                             kind == ContentFrames::CELL;
    // Within a table that is only counted, further ones are counted too, even where they would
    // fit. Two of them make the count 2, and the next two calls of EndTable bring it back to 0
    // before a real table is closed. A table can't stand directly in a table or row either.
    if (flattenedTables_ > 0 || !holdsTables ||
        frames_.Count(ContentFrames::TABLE) >= MAX_NESTING) {
        ++flattenedTables_;
        return;
    }
    frames_.Push(ContentFrames::TABLE,
                 std::make_unique<TableNode>(TABLE_CAPACITY, -1, nullptr, nullptr));
}

void StoryTables::EndTable() {
    if (flattenedTables_ > 0) {
        --flattenedTables_;
        return;
    }
    const CompositeNode* table = GetPart(ContentFrames::TABLE);
    // The key is the table's address, which a later table might get, so the entry must not outlive
    // this one.
    cutMerges_.erase(table);
    // No table stays without rows: EndRow gives the new row a cell, and EndCell gives that a
    // paragraph. A deleted table is dropped instead.
    if (table && table->GetChildCount() == 0) {
        if (frames_.IsDeleted()) {
            frames_.Pop(ContentFrames::TABLE);
            return;
        }
        BeginRow();
        EndRow();
    }
    // The table must stand in its parent before its columns are looked at. If the parent doesn't
    // take it, there is nothing to repair.
    if (CompositeNode* closed = ClosePart(ContentFrames::TABLE, TABLE_SPARE))
        RepairColumns(static_cast<TableNode&>(*closed));
}

void StoryTables::DissolveTable() {
    if (flattenedTables_ > 0) {
        --flattenedTables_;
        return;
    }
    // The unfinished cell and row are held here, so that EndTable closes the table with its
    // finished rows alone.
    const std::unique_ptr<CompositeNode> cell = frames_.Pop(ContentFrames::CELL);
    const std::unique_ptr<CompositeNode> row = frames_.Pop(ContentFrames::ROW);
    const CompositeNode* table = GetPart(ContentFrames::TABLE);
    if (!table)
        return;
    // EndTable would make a row for an empty table, so a table without finished rows is popped
    // instead.
    if (table->GetChildCount() > 0)
        EndTable();
    else
        frames_.Pop(ContentFrames::TABLE);

    // The innermost frame is now what the table stood in. The finished cells of the row go there
    // first and the open cell last, which keeps the text in order.
    for (int index = 0; row && index < row->GetChildCount(); ++index)
        MoveChildren(static_cast<CompositeNode&>(*row->GetChildNode(index)), *frames_.GetNode());
    if (cell)
        MoveChildren(*cell, *frames_.GetNode());
}

void StoryTables::SplitTable() {
    const CompositeNode* table = IsFlattening() ? nullptr : frames_.Find(ContentFrames::TABLE);
    if (!table || table->GetChildCount() == 0)
        return;
    // The cell lies on top of the row, so it is popped first and pushed back last. In the new
    // table this row is the first one, and EndRow lets its vertical merges begin anew.
    std::unique_ptr<CompositeNode> cell = frames_.Pop(ContentFrames::CELL);
    std::unique_ptr<CompositeNode> row = frames_.Pop(ContentFrames::ROW);
    EndTable();
    BeginTable();
    if (row)
        frames_.Push(ContentFrames::ROW, std::move(row));
    if (cell)
        frames_.Push(ContentFrames::CELL, std::move(cell));
}

void StoryTables::BeginRow() {
    if (GetPart(ContentFrames::TABLE))
        frames_.Push(ContentFrames::ROW, std::make_unique<RowNode>(ROW_CAPACITY, -1, -1));
}

void StoryTables::EndRow() {
    CompositeNode* row = GetPart(ContentFrames::ROW);
    if (!row)
        return;
    if (row->GetChildCount() == 0) {
        BeginCell();
        EndCell();
    }
    const CompositeNode& table = *frames_.Find(ContentFrames::TABLE);
    // A deleted row goes only when its cells are empty; one that holds text stays in the table.
    if (frames_.IsDeleted() && !HoldsText(*row)) {
        DropRow(table);
        return;
    }
    JoinCells(*row);
    LetTextShow(formats_, static_cast<RowNode&>(*row));
    // Taking the entry out makes the cut merges count for this row only, the first one kept after
    // the dropped ones.
    const auto cut = cutMerges_.extract(&table);
    const bool isFirst = table.GetChildCount() == 0;
    if (isFirst || cut) {
        VisitCells(formats_, *row, [&](auto& cell, int column, const auto& format) {
            // In the first row no cell has one above it to go on with. In a later row that holds
            // just for the columns whose merge began in a dropped row.
            if (isFirst || cut.mapped().contains(column))
                BeginMerge(formats_, cell, format);
        });
    }
    qro_write::NodeUtils::AppendRowBreakNode(static_cast<RowNode&>(*row), -1);
    ClosePart(ContentFrames::ROW, ROW_SPARE);
}

void StoryTables::DeleteRow() {
    // This only sets the mark. EndRow decides whether the row goes, when all its text is there.
    if (GetPart(ContentFrames::ROW))
        frames_.SetDeleted();
}

void StoryTables::DropRow(const CompositeNode& table) {
    std::set<int>& cut = cutMerges_[&table];
    const std::unique_ptr<CompositeNode> row = frames_.Pop(ContentFrames::ROW);
    // The set lasts over several dropped rows. When one begins a merge at column 2, the column is
    // noted; a second one that continues there leaves it noted, while a cell without a merge there
    // takes it out. If column 2 is still noted, the next kept row begins the merge itself.
    VisitCells(formats_, *row, [&](const auto&, int column, const auto& format) {
        if (format.GetVMerge() == qro_write::CellFormat::MERGE_RESTART)
            cut.insert(column);
        else if (format.GetVMerge() != qro_write::CellFormat::MERGE_CONTINUE)
            cut.erase(column);
    });
    // With the row popped, the mark is for the table: should no row remain, EndTable drops it
    // instead of making one.
    frames_.SetDeleted();
}

void StoryTables::JoinCells(CompositeNode& row) const {
    std::vector<std::unique_ptr<CompositeNode>> cells;
    // The cells are owned here while the row is filled again, so those that are joined to another
    // one are deleted at the end.
    for (int index = 0; index < row.GetChildCount(); ++index)
        cells.emplace_back(static_cast<CompositeNode*>(row.GetChildNode(index)));
    row.EmptyChildren();
    for (std::unique_ptr<CompositeNode>& cell : cells) {
        const qro_write::CellFormat format = GetFormat(formats_, *cell);
        // The first cell stays even if it claims to continue, as there is none in front of it.
        // When two cells behind it continue, it takes in both, one after the other, with their
        // spans and text.
        if (row.GetChildCount() == 0 ||
            format.GetHMerge() != qro_write::CellFormat::MERGE_CONTINUE) {
            row.AppendChildNode(cell.release());
            continue;
        }
        auto& first = static_cast<CompositeNode&>(*row.GetChildNode(row.GetChildCount() - 1));
        Widen(formats_, first, format);
        // The paragraph of an empty cell would only add a blank line, so it goes with its cell.
        // When places have been noted it is kept, since one of them may point to it.
        if (!IsEmpty(*cell) || frames_.IsReferred())
            MoveChildren(*cell, first);
    }
}

void StoryTables::BeginCell() {
    if (GetPart(ContentFrames::ROW))
        frames_.Push(ContentFrames::CELL, std::make_unique<CellNode>(CELL_CAPACITY, -1));
}

void StoryTables::EndCell() {
    if (!GetPart(ContentFrames::CELL))
        return;
    // The paragraph goes into the innermost frame, so this has to happen while the cell is still
    // on the stack.
    frames_.EnsureParagraph();
    ClosePart(ContentFrames::CELL, CELL_SPARE);
}

CompositeNode* StoryTables::ClosePart(ContentFrames::KIND kind, int spare) {
    if (!GetPart(kind))
        return nullptr;
    // After the pop, the innermost frame is the parent that the part goes into. If it refuses the
    // part, this pointer still owns it and deletes it, and callers get null.
    std::unique_ptr<CompositeNode> part = frames_.Pop(kind);
    part->Pack(spare);
    return frames_.GetNode()->Append(part.get(), nullptr) ? part.release() : nullptr;
}

// Where cells have no widths in twips, the columns must wait: the section knows its page at its end
// only.
void StoryTables::RepairColumns(TableNode& table) {
    TableGridRepair repair(formats_, table);
    const bool fits = repair.Fits();
    if (!fits)
        repair.BuildFromTwips();
    // A grid that fits but is uniform waits, as does one that still can't hold the rows after
    // building from twips. The second case needs a new TableGridRepair, to see the table as it is
    // now. The list has plain pointers, so the tables in it must live until CompleteColumns.
    if (fits ? repair.IsUniform() : !TableGridRepair(formats_, table).HoldsRows())
        unfinishedTables_[frames_.GetStory()->GetId()].push_back(&table);
}

void StoryTables::CompleteColumns(const qro_write::Story& story) {
    const auto tables = unfinishedTables_.find(story.GetId());
    if (tables == unfinishedTables_.end())
        return;
    // Tables in cells end first, but the cells have to get their widths before them.
    for (auto table = tables->second.rbegin(); table != tables->second.rend(); ++table) {
        TableGridRepair repair(formats_, **table);
        const std::optional<float> textWidth = FindTextWidth(formats_, **table);
        // A grid that can't hold the rows is built in any case, for 8504 twips if the width around
        // it isn't known. One that can is changed only when that width is known or the grid is too
        // narrow; otherwise the file's columns stay.
        if (!repair.HoldsRows())
            repair.BuildForTextWidth(textWidth.value_or(DEFAULT_TEXT_WIDTH));
        else if (textWidth || repair.IsTooNarrow())
            repair.FollowWidths(textWidth.value_or(DEFAULT_TEXT_WIDTH));
    }
    // With the list gone, another call for the same story does nothing.
    unfinishedTables_.erase(tables);
}

}  // namespace qro_write_filter
