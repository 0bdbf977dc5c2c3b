#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Gives the text of a document the looks of its styles as direct formats, and the target its lists,
// for pasting into the target, which has other styles and the same format pools. What only the
// document's defaults say is left open. Afterwards the document has no default styles.
void convertStyleToFormat(qro_write::Document& document, const qro_write::Document& target);

}  // namespace qro_write_ctrl
