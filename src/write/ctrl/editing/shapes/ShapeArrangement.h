#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions that change where shapes stand, to the text and to each other.
void registerShapeArrangement(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
