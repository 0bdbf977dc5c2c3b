#pragma once

#include <memory>

#include "text/nodes/CompositeNode.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Put nodes into a story without recording it. Lists are counted again, and the layout hears of it.
// What the nodes anchor is the caller's to register. False when the place doesn't take them;
// nothing has changed then, and the nodes are still the caller's.

// Where text stands: among the paragraphs around the offset, or into the one that it lies in. The
// content holds paragraphs, tables or sections, or is a paragraph or table itself.
bool InsertContent(WriteDocumentSession& session, const qro_write::Story& story, int start,
                   std::unique_ptr<qro_text::CompositeNode>& content);

// Among the children of a node of the story, such as rows of a table. The content's own type
// doesn't matter, only what it holds.
bool InsertChildren(WriteDocumentSession& session, const qro_write::Story& story,
                    qro_text::CompositeNode& parent, int childIndex,
                    qro_text::CompositeNode& content);

}  // namespace qro_write_ctrl
