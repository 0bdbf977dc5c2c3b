/*
 * Declares the call that adds the list commands to a handler.
 */
#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

void registerListActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
