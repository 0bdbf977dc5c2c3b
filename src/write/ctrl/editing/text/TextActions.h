#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions that type, delete and replace text.
void registerTextActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
