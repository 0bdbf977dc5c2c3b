#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Selects the shape at a point of the view, or puts the caret into its text there. With the flag
// the shape joins the selected ones, or leaves them. False when no shape lies there.
class SelectShape final : public DocumentAction<float, float, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float x, float y, bool multiple) override;
};

// Selects the floating shapes of the story with the focus that touch a rectangle of the view:
// arguments are its corner and its size. When it meets none, the selected shapes give way to a
// caret. False when there are no shapes on its pages.
class SelectIntersectedShapes final : public DocumentAction<float, float, float, float> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float x, float y, float width, float height) override;
};

}  // namespace qro_write_ctrl
