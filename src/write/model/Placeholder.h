#pragma once

namespace qro_write {

class Story;

// Whether a story only fills the place of a header or footer that the document doesn't have. The
// user may have written into it: then it is one.
bool isPlaceholder(const Story& story);

}  // namespace qro_write
