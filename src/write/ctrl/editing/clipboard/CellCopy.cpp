#include "write/ctrl/editing/clipboard/CellCopy.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "text/nodes/ContentNode.h"
#include "write/ctrl/editing/clipboard/AnchorCopy.h"
#include "write/ctrl/session/WriteSelection.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::CellNode;
using qro_write::NodeUtils;
using qro_write::RowNode;
using qro_write::TableNode;

namespace {

std::unique_ptr<TableNode> makeTable(const TableNode& source, int firstColumn, int endColumn) {
    constexpr float UNKNOWN_WIDTH = -1;
    const qro_write::TablePosition* position = source.GetTablePosition();
    auto grid = std::make_unique<qro_write::TableGrid>();
    const qro_write::TableGrid* widths = source.GetTableGrid();
    for (int column = firstColumn; column < endColumn; ++column)
        grid->AddWidth(widths && column < widths->GetWidthCount() ? widths->GetWidth(column)
                                                                  : UNKNOWN_WIDTH);
    return std::make_unique<TableNode>(4, source.GetFormatIndex(),
                                       position ? new qro_write::TablePosition(*position) : nullptr,
                                       grid.release());
}

}  // namespace

std::unique_ptr<ClipContents> copyCells(const qro_write::Document& document,
                                        const WriteSelection& selection) {
    const int storyId = selection.GetFocusRange()->storyId;
    const qro_write::Story* story = document.GetStory(storyId);
    const WriteSelection::Ranges* ranges = selection.GetRanges(storyId);
    if (!story || !ranges || ranges->empty())
        return nullptr;
    const auto* first =
        static_cast<CellNode*>(GetNode(qro_text::NODE_CELL, **ranges->begin(), *story));
    const auto* last =
        static_cast<CellNode*>(GetNode(qro_text::NODE_CELL, **ranges->rbegin(), *story));
    if (!first || !last || first->GetParent()->GetParent() != last->GetParent()->GetParent())
        return nullptr;

    const auto& source = *static_cast<const TableNode*>(last->GetParent()->GetParent());
    const auto firstSpan = GetGridIndexRangeOfCell(*first, document);
    const auto lastSpan = GetGridIndexRangeOfCell(*last, document);
    const int firstColumn = std::min(firstSpan.first, lastSpan.first);
    const int endColumn = std::max(firstSpan.second, lastSpan.second);
    std::unique_ptr<TableNode> table = makeTable(source, firstColumn, endColumn);
    std::vector<std::pair<const CellNode*, const CellNode*>> copies;
    const int endRow = NodeUtils::GetIndexInParent(*last->GetParent());
    for (int index = NodeUtils::GetIndexInParent(*first->GetParent()); index <= endRow; ++index) {
        const auto& row = *static_cast<const RowNode*>(source.GetChildNode(index));
        const auto cells = GetCellsBetweenRange(row, firstColumn, endColumn, document);
        if (cells.empty())
            continue;
        auto* copy = new RowNode(4, row.GetFormatIndex(), -1);
        for (const CellNode* cell : cells) {
            auto* cellCopy = static_cast<CellNode*>(cell->Clone());
            copy->AppendChildNode(cellCopy);
            copies.emplace_back(cell, cellCopy);
        }
        NodeUtils::AppendRowBreakNode(*copy,
                                      row.GetChildNode(row.GetChildCount() - 1)->GetFormatIndex());
        table->AppendChildNode(copy);
    }
    auto content = std::make_unique<qro_text::ContentNode>(2, 0);
    content->AppendChildNode(table.release());
    auto clip = std::make_unique<ClipContents>(ClipContents::CELLS, false);
    clip->SetContent(std::move(content));
    AnchorCopy anchors(document, *story, *clip);
    for (const auto& [cell, copy] : copies)
        anchors.Copy(NodeUtils::GetAbsStart(*cell), static_cast<int>(cell->GetSize()),
                     NodeUtils::GetAbsStart(*copy));
    return clip;
}

}  // namespace qro_write_ctrl
