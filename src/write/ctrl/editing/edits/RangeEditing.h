#pragma once

#include <memory>

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_text {
class CompositeNode;
class Node;
}  // namespace qro_text

namespace qro_write_ctrl {

class WriteDocumentSession;

// The functions through which text comes, goes and changes its format. They record their own units;
// without an edit the change isn't recorded. A negative story id is the main story.

// Takes the span literally, whatever is selected. A paragraph that loses its mark keeps the format
// of the one that it begins. False when nothing was removed.
bool RemoveNodes(WriteDocumentSession& session, int storyId, int start, int length,
                 qro_ctrl::CompoundEdit* edit);

// What happens to bookmarks that begin where text is inserted.
enum class BookmarksAtStart {
    COVER,  // they grow over the text
    FOLLOW  // they stay with the text behind it
};

// False when the place doesn't take the content; nothing has changed then.
bool insertContentsTo(WriteDocumentSession& session, int storyId, int start,
                      std::unique_ptr<qro_text::CompositeNode> content,
                      qro_ctrl::CompoundEdit* edit,
                      BookmarksAtStart bookmarks = BookmarksAtStart::COVER);

// Gives a node the format with this index in its pool.
void ApplyNewFormat(WriteDocumentSession& session, qro_text::Node& node, int format,
                    qro_ctrl::CompoundEdit* edit);

// The same for the characters of a span: runs are cut at both ends.
void ApplyNewRunFormat(WriteDocumentSession& session, int storyId, int start, int length,
                       int format, qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl
