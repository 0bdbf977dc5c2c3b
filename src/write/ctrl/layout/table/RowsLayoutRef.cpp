/*
 * Stands for a run of rows by keeping a share in the table and two row indices, looking the rows
 * up when asked for a position, a scan or an extent. The bounds are summed in the constructor and
 * again in SetLastRow, so a row that changes its height later leaves them as they were until then.
 */
#include "write/ctrl/layout/table/RowsLayoutRef.h"

#include <algorithm>

#include "ctrl/layout/LayoutScanner.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"

namespace qro_write_ctrl {

RowsLayoutRef::RowsLayoutRef(TableLayout& table, int firstRow, int lastRow, bool repeatedHeader)
    : table_(table.shared_from_this()),
      firstRow_(firstRow),
      lastRow_(lastRow),
      repeatedHeader_(repeatedHeader) {
    UpdateBounds();
}

int RowsLayoutRef::GetPos() const {
    return table_->GetRow(firstRow_)->GetPos();
}

int RowsLayoutRef::GetSize() const {
    const RowLayout& last = *table_->GetRow(lastRow_);
    // With the first row at 10 and the last at 40 with size 5, this gives 35.
    return last.GetPos() + last.GetSize() - GetPos();
}

qro_text::Node* RowsLayoutRef::GetNode() const {
    return table_->GetNode();
}

void RowsLayoutRef::Scan(qro_ctrl::LayoutScanner& scanner) {
    if (!scanner.Check(*this))
        return;
    scanner.ScanStarted(*this);
    for (int index = firstRow_; index <= lastRow_; ++index)
        table_->GetRow(index)->Scan(scanner);
    scanner.ScanEnded(*this);
}

void RowsLayoutRef::SetLastRow(int row) {
    lastRow_ = row;
    UpdateBounds();
}

void RowsLayoutRef::UpdateBounds() {
    float x = 0;
    float width = 0;
    float height = 0;
    for (int index = firstRow_; index <= lastRow_; ++index) {
        const RowLayout& row = *table_->GetRow(index);
        // Hidden rows have no height and don't count towards the extent.
        if (row.hidden)
            continue;
        x = std::min(x, row.GetX());
        width = std::max(width, row.GetWidth());
        height += row.GetHeight();
    }
    SetX(x);
    SetWidth(width);
    SetHeight(height);
}

}  // namespace qro_write_ctrl
