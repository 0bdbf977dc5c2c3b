#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Does nothing: charts are inserted like any other shape, but hosts may still send this command.
class InsertChartShape final : public DocumentAction<> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& /*request*/) override { return true; }
};

}  // namespace qro_write_ctrl
