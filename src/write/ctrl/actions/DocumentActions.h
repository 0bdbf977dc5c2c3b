#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions that open, save, lay out, draw and close documents.
void registerDocumentActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
