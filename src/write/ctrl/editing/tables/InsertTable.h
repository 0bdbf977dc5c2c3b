#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a table at the caret, as wide as its line. It parts the paragraph there.
class InsertTable : public EditAction<int, int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int rows, int columns) override;
    size_t GetNeededMemory(int rows, int columns) override;
    bool Edit(EditScope& scope, int rows, int columns) override;
};

}  // namespace qro_write_ctrl
