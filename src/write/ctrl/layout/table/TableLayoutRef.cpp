/*
 * Stands in for a shared table wherever it is placed: position, size in the text and node are
 * asked of the table, while width and height are copied once.
 */
#include "write/ctrl/layout/table/TableLayoutRef.h"

#include "ctrl/layout/LayoutScanner.h"
#include "write/ctrl/layout/table/TableLayout.h"

namespace qro_write_ctrl {

TableLayoutRef::TableLayoutRef(TableLayout& table) : table_(table.shared_from_this()) {
    SetWidth(table.GetWidth());
    SetHeight(table.GetHeight());
}

int TableLayoutRef::GetPos() const {
    return table_->GetPos();
}

int TableLayoutRef::GetSize() const {
    return table_->GetSize();
}

qro_text::Node* TableLayoutRef::GetNode() const {
    return table_->GetNode();
}

void TableLayoutRef::Scan(qro_ctrl::LayoutScanner& scanner) {
    // A scanner that declines the reference doesn't get to the table either.
    if (!scanner.Check(*this))
        return;
    scanner.ScanStarted(*this);
    table_->Scan(scanner);
    scanner.ScanEnded(*this);
}

}  // namespace qro_write_ctrl
