#include "write/ctrl/layout/table/TableLayoutRef.h"

#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossRowLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_filter::PushedNode;

// Tables and their parts. What is entered is pushed on the format resolver: the table's style holds
// for the text in it.

namespace {

void askCell(FloatingContainerLayout& cell, M2VParam& query) {
    LayoutParamContext& context = query.context;
    const PushedNode node(context.GetFormatResolver(), cell.GetNode());
    query.RecordContainer(cell);
    const auto origin = context.PushOrigin(cell);
    context.pageOrigin = context.columnOrigin = context.origin;
    cell.FloatingContainerLayout::ModelToView(query);
    AbstractLayout* child = query.IsSuccess() ? nullptr : query.FindChild(cell);
    if (child)
        query.EnterContent(*child);
    query.ClipDot(cell);
}

}  // namespace

bool TableLayoutRef::Contains(qro_ctrl::M2VParam& param) {
    return table_->Contains(param);
}

void TableLayoutRef::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const PushedNode node(query.context.GetFormatResolver(), table_->GetNode());
    const auto origin = query.context.PushOrigin(*this);
    if (AbstractLayout* row = query.FindChild(*table_))
        query.Enter(*row);
}

RowLayout* RowsLayoutRef::FindRow(qro_ctrl::M2VParam& param) const {
    for (int index = firstRow_; index <= lastRow_; ++index) {
        RowLayout* row = table_->GetRow(index);
        for (int column = 0; CellLayout* cell = row ? row->GetCell(column) : nullptr; ++column) {
            // The piece of a row beside these rows shows the merged cells that reach into it.
            if (cell->lastRowIndex <= lastRow_ && cell->Contains(param))
                return row;
        }
    }
    return nullptr;
}

bool RowsLayoutRef::Contains(qro_ctrl::M2VParam& param) {
    return FindRow(param);
}

void RowsLayoutRef::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    RowLayout* row = FindRow(param);
    if (!row)
        return;
    qro_graphics::Point& place = query.context.origin;
    // Rows are placed in the whole table.
    const qro_base::ScopedValue origin(
        place, place + qro_graphics::Point(GetX(), GetY() - table_->GetRow(firstRow_)->GetY()));
    query.Enter(*row);
}

void CrossTableLayoutRef::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const PushedNode node(query.context.GetFormatResolver(), table_->GetNode());
    const auto origin = query.context.PushOrigin(*this);
    if (AbstractLayout* rows = query.FindChild(*this))
        query.Enter(*rows);
}

void RowLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const PushedNode node(query.context.GetFormatResolver(), &node_);
    const auto origin = query.context.PushOrigin(*this);
    if (AbstractLayout* cell = query.FindChild(*this))
        query.Enter(*cell);
}

void CrossRowLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const auto origin = query.context.PushOrigin(*this);
    if (AbstractLayout* cell = query.FindChild(*this)) {
        // Merged cells belong to a row above.
        const auto& cellNode = static_cast<const qro_write::CellNode&>(*cell->GetNode());
        const PushedNode node(query.context.GetFormatResolver(), cellNode.GetParent());
        query.Enter(*cell);
    }
}

void CellLayout::ModelToView(qro_ctrl::M2VParam& param) {
    askCell(*this, static_cast<M2VParam&>(param));
}

void CrossCellLayout::ModelToView(qro_ctrl::M2VParam& param) {
    askCell(*this, static_cast<M2VParam&>(param));
}

}  // namespace qro_write_ctrl
