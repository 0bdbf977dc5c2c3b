/*
 * Declares a placeable reference to a whole table, which keeps the table alive through shared
 * ownership and has a size and an invalid state of its own.
 */
#pragma once

#include <memory>

#include "ctrl/layout/AbstractLayout.h"

namespace qro_write_ctrl {

class TableLayout;

// Places a whole table on a page, in a cell or in a note.
class TableLayoutRef final : public qro_ctrl::AbstractLayout {
public:
    // Takes over the table's size.
    explicit TableLayoutRef(TableLayout& table);
    // A copy shares the table and doesn't duplicate its rows.
    TableLayoutRef(const TableLayoutRef&) = default;

    TableLayoutRef* Clone() const override { return new TableLayoutRef(*this); }
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::TABLE_REF; }
    const char* GetName() const override { return "TableLayoutRef"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    void Scan(qro_ctrl::LayoutScanner& scanner) override;
    using AbstractLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    TableLayout& GetTableLayout() const { return *table_; }

private:
    // Never null. The table has to be owned by a shared_ptr before the constructor runs, as
    // shared_from_this throws otherwise.
    std::shared_ptr<TableLayout> table_;
    // Separate from the table's own flag: validating the reference doesn't validate the table.
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
