#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

namespace qro_text {
class Node;
}
namespace qro_write {
class Story;
}

namespace qro_write_filter {

// Where the text of the stories went in the file. Positions count characters from the start of the
// file's text, through all of its parts.
class TextPositions {
public:
    // Told by whoever writes the text: from here on, a story follows. A story that stands in the
    // file several times is found where it came first. Answers whether that is here.
    bool AddStory(const qro_write::Story& story, uint32_t position);
    // The offset in that story and where it went. Offsets ascend. Not needed where as many
    // characters were written as the story has.
    void AddOffset(int offset, uint32_t position);

    // In the order in which the file has them.
    const std::vector<const qro_write::Story*>& GetStories() const { return stories_; }

    // The place of an offset in the story with this root; empty for a story that isn't in the file.
    std::optional<uint32_t> Find(const qro_text::Node& root, int offset) const;
    // The place where a node begins.
    std::optional<uint32_t> Find(const qro_text::Node& node) const;

private:
    struct Place {
        int offset;
        uint32_t position;
    };

    std::vector<const qro_write::Story*> stories_;
    std::map<const qro_text::Node*, std::vector<Place>> places_;  // by root
    std::vector<Place>* current_ = nullptr;  // null for a story that came before
};

}  // namespace qro_write_filter
