#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions that copy, cut and paste.
void registerClipboardActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
