#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Gives the body of a document the looks of its styles as direct formats, for a document that has
// other styles and the same format pools. Tables take on its plain grid. What only the document's
// defaults say is left open. Afterwards the document has no default styles.
void convertStyleToFormat(qro_write::Document& document, const qro_write::Document& target);

}  // namespace qro_write_ctrl
