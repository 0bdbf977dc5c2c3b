#pragma once

#include "write/model/Forward.h"

namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Set formats without recording it. Lists are counted again, and the layout hears of it.

void SetNodeFormat(WriteDocumentSession& session, const qro_write::Story& story,
                   qro_text::Node& node, int format);

// Of the runs of a type, NODE_NONE for all of them, that cover the text from `start` to `end`. Runs
// are cut at both ends first, and merge with equal neighbours in the end.
void SetRunFormat(WriteDocumentSession& session, const qro_write::Story& story, int start, int end,
                  int nodeType, int format);

}  // namespace qro_write_ctrl
