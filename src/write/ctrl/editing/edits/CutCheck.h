#pragma once

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

// Whether a story still has all that it needs without the text from `start` to `end`: rows keep
// their ends and at least one cell, cells and the story itself end with a paragraph, and a
// paragraph that loses its mark finds another one to go on with.
bool CanCut(const qro_text::CompositeNode& root, int start, int end);

}  // namespace qro_write_ctrl
