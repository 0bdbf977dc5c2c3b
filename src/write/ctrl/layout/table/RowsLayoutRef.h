#pragma once

#include <memory>

#include "ctrl/layout/AbstractLayout.h"

namespace qro_write_ctrl {

class RowLayout;
class TableLayout;

// Places whole rows of a table in the part of it that stands on one page.
class RowsLayoutRef final : public qro_ctrl::AbstractLayout {
public:
    // Takes over the extent of the rows, first to last.
    RowsLayoutRef(TableLayout& table, int firstRow, int lastRow, bool repeatedHeader);

    RowsLayoutRef* Clone() const override { return nullptr; }
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::ROWS_REF; }
    const char* GetName() const override { return "RowsLayoutRef"; }
    qro_text::Node* GetNode() const override;
    void Scan(qro_ctrl::LayoutScanner& scanner) override;
    using AbstractLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;

    TableLayout& GetTableLayout() const { return *table_; }
    int GetFirstRow() const { return firstRow_; }
    int GetLastRow() const { return lastRow_; }
    // Takes away rows at the end.
    void SetLastRow(int row);
    // Whether the rows are the table's header, which stands on every page.
    bool GetRepeatedHeader() const { return repeatedHeader_; }

private:
    // The row that shows a position here; null when there is none.
    RowLayout* FindRow(qro_ctrl::M2VParam& param) const;
    void UpdateBounds();

    std::shared_ptr<TableLayout> table_;
    int firstRow_;
    int lastRow_;
    bool repeatedHeader_;
};

}  // namespace qro_write_ctrl
