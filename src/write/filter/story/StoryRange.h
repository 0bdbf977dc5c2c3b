#pragma once

#include <optional>
#include <utility>

namespace qro_text {
class Node;
class NodeRange;
}  // namespace qro_text

namespace qro_write_filter {

class StoryText;

// A place in a story that is being read: an offset from the start of a node, which may not stand in
// the tree yet.
struct StoryPlace {
    qro_text::Node* node = nullptr;  // null for no place
    int offset = 0;
};

// The range of a comment or bookmark while its story is read.
struct StoryRange {
    StoryPlace start;
    StoryPlace end;  // nowhere until the end is met

    // Start and end it where the text has come to.
    void Start(StoryText& text);
    void End(StoryText& text);
    // The offsets in the story, once that is complete. Nothing when the range has no end there, or
    // ends before it starts.
    std::optional<std::pair<int, int>> Locate() const;
    // Lets a range of the document cover the same text; false when there is none.
    bool Anchor(qro_text::NodeRange& range) const;
};

}  // namespace qro_write_filter
