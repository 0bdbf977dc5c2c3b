#pragma once

namespace qro_write_filter {

class DocExportContext;
class TextPositions;

// Writes the bookmarks of all stories, once the text is written.
class BookmarkTables {
public:
    static void Write(DocExportContext& context, const TextPositions& positions);
};

}  // namespace qro_write_filter
