#pragma once

#include <vector>

#include "write/ctrl/story/FindContext.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Whether a shape with text is selected, or the caret stands in one.
bool IsTextBoxSelected(WriteDocumentSession& session, bool inHeaderFooter);

// Where a search goes from the focus range.
FindContext::Scope getFindScope(WriteDocumentSession& session);
// The stories of a scope in the order of the search, each once. Only notes and comments depend on
// the story with the caret.
std::vector<qro_write::Story*> getFindStories(qro_write::Document& document,
                                              FindContext::Scope scope, qro_write::Story& focus);

}  // namespace qro_write_ctrl
