#pragma once

namespace qro_text {
class Node;
}
namespace qro_write {
class Document;
}

namespace qro_write_ctrl {

class Range;

// Whether the caret may rest on a leaf.
bool IsValidRun(const qro_text::Node* node);

// The first visible position for the caret at or behind the range's start (`fromStart`) or end; the
// size of the story when there is none.
int GetValidOffset(const Range& range, bool fromStart, qro_write::Document& document);

}  // namespace qro_write_ctrl
