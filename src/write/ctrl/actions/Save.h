#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Writes a document to a file on a thread of its own, once an earlier save has ended. Arguments:
// path, format code. The result says whether writing could begin; how it ended comes as an event.
class Save : public DocumentAction<const std::string&, int> {
public:
    using DocumentAction::DocumentAction;
    bool Run(const ActionRequest& request, const std::string& path, int format) override;
};

}  // namespace qro_write_ctrl
