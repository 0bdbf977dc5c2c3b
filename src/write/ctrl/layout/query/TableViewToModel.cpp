#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/query/ShownCells.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"

namespace qro_write_ctrl {

// Tables go straight to their cells: a merged one belongs to several rows.

namespace {

void askCells(const qro_ctrl::AbstractLayout& table, V2MParam& query) {
    const auto place = query.PushPlace(table);
    std::vector<ShownCell> cells = FindShownCells(table);
    SortByDistance(cells, query.point);
    for (const ShownCell& shown : cells) {
        FloatingContainerLayout& cell = *shown.layout;
        const auto row =
            query.PushPlace({shown.bounds.x - cell.GetX(), shown.bounds.y - cell.GetY()});
        if (query.strictHit && !cell.AbstractLayout::Contains(query))
            return;
        query.Enter(cell);
        // The text of a cell may have ended on the page before.
        if (query.IsSuccess() || query.strictHit)
            return;
    }
}

}  // namespace

void TableLayoutRef::ViewToModel(qro_ctrl::V2MParam& param) {
    askCells(*this, static_cast<V2MParam&>(param));
}

void CrossTableLayoutRef::ViewToModel(qro_ctrl::V2MParam& param) {
    askCells(*this, static_cast<V2MParam&>(param));
}

}  // namespace qro_write_ctrl
