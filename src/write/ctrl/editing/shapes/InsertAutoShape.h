#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a preset shape, a line, a text box or a chart. Arguments: the type of the shape, with
// flags for arrow heads in its two highest bits, and what a text box or a chart needs besides: the
// direction of its text, or the number by which the host knows the chart.
class InsertAutoShape : public EditAction<int, int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int type, int extra) override;
    size_t GetNeededMemory(int type, int extra) override;
    bool Edit(EditScope& scope, int type, int extra) override;
};

}  // namespace qro_write_ctrl
