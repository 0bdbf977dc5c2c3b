#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

class EditScope;

// Evens out the selected rows or columns of a table; at a caret, all of them. The host hears when
// the selection doesn't allow it: a single cell, or one that cuts through a merged cell.
class TableDistribution : public DocumentAction<> {
public:
    using Change = bool (*)(EditScope& scope);

    TableDistribution(unsigned int id, Change distribute)
        : DocumentAction(id), distribute_(distribute) {}

    bool Run(const ActionRequest& request) override;

private:
    const Change distribute_;
};

// Gives the columns their mean width.
class DistributeTableColumns : public TableDistribution {
public:
    explicit DistributeTableColumns(unsigned int id);
};

// Gives the rows their mean height, or the least one that fits the contents of all.
class DistributeTableRows : public TableDistribution {
public:
    explicit DistributeTableRows(unsigned int id);
};

}  // namespace qro_write_ctrl
