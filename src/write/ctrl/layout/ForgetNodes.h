#pragma once

#include <limits>

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class PagedSession;

// What a session and its view keep for nodes by their addresses goes before the nodes do: others
// may get the same address.

// The layouts and tab stops of the tables in a tree, and of the root itself, that touch a range.
// Where that is text in a cell, the layout only loses the rows that show it. Pages that show a
// table keep it until they go. Offsets count from the root's start.
void ForgetTables(PagedSession& session, const qro_text::CompositeNode& root, int start = 0,
                  int end = std::numeric_limits<int>::max());

// All that is known of a story that leaves its document.
void ForgetStory(PagedSession& session, int storyId);

}  // namespace qro_write_ctrl
