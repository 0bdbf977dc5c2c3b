#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// The actions that move the caret, the selection and the view, and that search.
void registerNavigationActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
