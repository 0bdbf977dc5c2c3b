#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// Registers the actions on bookmarks, links, fields, notes and comments.
void registerReferenceActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
