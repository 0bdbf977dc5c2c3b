#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// The commands that change pages, their headers and footers, and columns.
void registerPageActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
