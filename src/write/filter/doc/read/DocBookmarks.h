#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace qro_write_filter {

class DocReader;
class DocStoryReader;

class DocBookmarks {
public:
    void Read(const DocReader& reader);

    // Gives a story, whose text between two positions has been read, the bookmarks that begin and
    // end there. The story ends right afterwards. A text that is read again has none.
    void AddTo(DocStoryReader& story, int start, int end);

    // The positions in the text from which on and before which a bookmark reaches; nothing when the
    // file has none of this name.
    std::optional<std::pair<int, int>> FindRange(std::u16string_view name) const;

private:
    struct Bookmark {
        std::u16string name;
        // Positions in the text.
        int start = 0;
        int end = 0;
        // Of a table, -1 for none.
        int firstColumn = -1;
        int lastColumn = -1;
        bool isAdded = false;
    };

    std::vector<Bookmark> bookmarks_;  // sorted by their starts
};

}  // namespace qro_write_filter
