#pragma once

namespace qro_write_ctrl {

class PagedSession;

// How wide the lines of the paragraph at a position are, whatever the indent of its first one. 0
// for upright text, and when no page shows the position.
float findLineWidth(PagedSession& session, int storyId, int position);

}  // namespace qro_write_ctrl
