#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

// The commands that change characters, paragraphs and the columns of sections.
void registerFormatActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
