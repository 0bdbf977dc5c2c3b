#pragma once

#include <optional>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Has the host draw a tile that previews the selected chart: with a quick layout, other colours or
// another style, by the action's id. What the host gives is handed on as it is.
class OwnerDraw : public DocumentAction<void*, void*, int, int, int, std::optional<int>> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, void* environment, void* target, int first, int second,
             int third, std::optional<int> fourth) override;
};

}  // namespace qro_write_ctrl
