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

class Range;
struct TextStretch;
class WriteDocumentSession;

// The functions through which text comes, goes and changes its format. They record their own units;
// without an edit the change isn't recorded. A negative story id is the main story.

// Takes the span literally, whatever is selected. Text that begins inside a paragraph and ends in
// another one leaves both: the first keeps its mark. A mark that is removed alone joins two
// paragraphs in the format of the first. False when nothing was removed: the story would be broken
// without the span (see CanCut), or without its last character. When sections go, those behind them
// keep the headers and footers that they showed (see ShownHeaders).
bool RemoveNodes(WriteDocumentSession& session, int storyId, int start, int length,
                 qro_ctrl::CompoundEdit* edit);

// What happens to bookmarks that begin where text is inserted.
enum class BookmarksAtStart {
    COVER,   // they grow over the text
    FOLLOW,  // they stay with the text behind it
    JOIN     // as COVER, unless one ends there, or a comment: the text goes on with that
};

// The content holds paragraphs and tables, or sections for the body. A last paragraph without a
// mark goes on in the text behind it; a section break also parts what follows. Fields, notes,
// comments, bookmarks and shapes in the content are the caller's to register; undoing the insertion
// takes them out with it. False when the place doesn't take the content, as a table in the middle
// of a paragraph; nothing has changed then. Behind new sections, pages keep their headers and
// footers.
bool insertContentsTo(WriteDocumentSession& session, int storyId, int start,
                      std::unique_ptr<qro_text::CompositeNode> content,
                      qro_ctrl::CompoundEdit* edit,
                      BookmarksAtStart bookmarks = BookmarksAtStart::COVER);

// Puts new text among that which it takes the place of, before the part that is removed next.
// Comments and bookmarks on the old text cover the new one, too.
bool insertReplacement(WriteDocumentSession& session, int storyId, const TextStretch& removed,
                       std::unique_ptr<qro_text::CompositeNode> content,
                       const TextStretch& replaced, qro_ctrl::CompoundEdit* edit);

// Puts the children of `content` among those of a node, in front of the child at the index: rows
// into a table, cells into a row, or a paragraph in front of a table.
bool InsertChildrenTo(WriteDocumentSession& session, qro_text::CompositeNode& parent,
                      int childIndex, std::unique_ptr<qro_text::CompositeNode> content,
                      qro_ctrl::CompoundEdit* edit);

// Moves text with all that is anchored in it. The target counts without the moved span. False when
// the one place doesn't let it go, or the other one doesn't take it.
bool MoveNodes(WriteDocumentSession& session, const Range& from, int toStoryId, int to,
               qro_ctrl::CompoundEdit* edit);

// Gives a node the format with this index in its pool.
void ApplyNewFormat(WriteDocumentSession& session, qro_text::Node& node, int format,
                    qro_ctrl::CompoundEdit* edit);

// The same for the characters of a span: runs are cut at both ends.
void ApplyNewRunFormat(WriteDocumentSession& session, int storyId, int start, int length,
                       int format, qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl
