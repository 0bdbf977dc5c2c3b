#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// References and links of a copied document to bookmarks that weren't copied become text: in the
// target they would lead nowhere, or to what has the same name there.
void settleReferences(WriteDocumentSession& copied, const qro_write::Document& target);

}  // namespace qro_write_ctrl
