#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions that make and change tables.
void registerTableActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
