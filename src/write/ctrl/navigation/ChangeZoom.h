#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Zooms the document. FIT_PAGE makes the first visible page as wide as the view; no zoom gets so
// small that it would only leave room beside the pages.
class ChangeZoom : public DocumentAction<float> {
public:
    static constexpr float FIT_PAGE = -1;

    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float zoom) override;
    bool CheckMemory() override { return false; }
};

}  // namespace qro_write_ctrl
