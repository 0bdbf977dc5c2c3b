#pragma once

#include <memory>

#include "ctrl/layout/CompositeLayout.h"

namespace qro_write_ctrl {

class CrossRowLayout;
class IWriteParagraphReader;
class LayoutContext;
class RowLayout;
class TableLayout;

// The part of a table that stands on one page, or in one column. Its children are runs of whole
// rows and pieces of rows.
class CrossTableLayoutRef final : public qro_ctrl::CompositeLayout {
public:
    // The part before, null for the first one, is looked at only while this one is filled.
    CrossTableLayoutRef(TableLayout& table, CrossTableLayoutRef* previous);

    CrossTableLayoutRef* Clone() const override { return nullptr; }
    // Of the whole table.
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::CROSS_TABLE_REF; }
    const char* GetName() const override { return "CrossTableLayoutRef"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    // Fill the part with the rows that fit. Its height is 0 when none does. `force` takes a first
    // row that may not be split whatever its height.
    void Reference(LayoutContext& context, IWriteParagraphReader& reader, float available,
                   bool force = false);
    void ReferenceFirstRow(LayoutContext& context, float available);
    // In notes, only rows are split that no page has room for.
    void ReferenceByNote(LayoutContext& context, IWriteParagraphReader& reader, float available);

    // Also tells the context that the page isn't empty any more.
    void AddChild(LayoutContext& context, qro_ctrl::AbstractLayout* child);

    TableLayout& GetTableLayout() const { return *table_; }
    // Whether this isn't the table's first part.
    bool IsContinuation() const { return continuation_; }
    // Whether the table's last row has been placed.
    bool IsComplete() const { return complete_; }
    int GetReferencedRowCount() const;
    // Whole or in pieces; -1 when there is none.
    int GetLastRow() const;

private:
    class Filler;

    static bool IsInBody(const LayoutContext& context);

    std::shared_ptr<TableLayout> table_;
    CrossTableLayoutRef* previous_;
    bool continuation_;
    bool complete_ = false;
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
