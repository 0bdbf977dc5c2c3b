#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions that change how shapes and pictures look.
void registerShapeFormatActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
