#pragma once

#include <optional>
#include <utility>

namespace qro_text {
class Node;
}

namespace qro_write_filter {

class StoryText;

// The range of a comment or bookmark while its story is read: offsets from the starts of nodes that
// may not stand in the tree yet.
struct StoryRange {
    qro_text::Node* startNode = nullptr;
    int startOffset = 0;
    qro_text::Node* endNode = nullptr;  // null until the end is met
    int endOffset = 0;

    // Start and end it where the text has come to.
    void Start(StoryText& text);
    void End(StoryText& text);
    // The offsets in the story, once that is complete. Nothing when the range has no end there, or
    // ends before it starts.
    std::optional<std::pair<int, int>> Locate() const;
};

}  // namespace qro_write_filter
