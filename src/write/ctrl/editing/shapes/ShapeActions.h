#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions that make and change shapes, pictures and charts.
void registerShapeActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
