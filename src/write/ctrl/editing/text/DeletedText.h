#pragma once

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_text {
class CompositeNode;
class Node;
}  // namespace qro_text
namespace qro_write {
class Document;
}

namespace qro_write_ctrl {

class EditScope;
class Range;
class WriteDocumentSession;

// What the user may delete with a key or by typing over it, so that no table, field or character is
// left in parts.

// Whether the Delete key (`forward`) or the Backspace key may remove the character at a position.
// The range that it removes may have to be another one: next to a floating shape, the text there.
bool TestForwardDeleteOrDelete(const qro_text::CompositeNode& root, int caret, int position,
                               bool forward, const qro_write::Document& document, Range& range);

// Moves the edges of a selection that cuts a table, a field or a character. What remains may be
// empty.
void fitDeletedRange(Range& range, qro_write::Document& document);
// Takes in the whole of the characters and equations at the edges.
void keepCharactersWhole(Range& range, const qro_write::Document& document);
// Moves a range of one character that is the mark of a comment to the next one that isn't, in the
// direction of the key. In front of all text there is none: the range starts at -1.
void skipCommentRefRange(Range& range, bool forward, const qro_write::Document& document);

// Whether a leaf takes no place in the line: the mark of a comment, or the anchor of a shape that
// floats beside the text.
bool hangsOnText(const qro_text::Node& leaf);
// The first offset from one on where something else stands.
int passHangingMarks(const qro_text::CompositeNode& root, int position);
// Whether a range has text of a single paragraph, and not its mark.
bool isTextOfOneParagraph(const qro_text::CompositeNode& root, const Range& range);
// Removes the text of a stretch. What hangs on it stays.
bool removeLetters(WriteDocumentSession& session, int storyId, int start, int end,
                   qro_ctrl::CompoundEdit* edit);

// Comments that begin before a range stay on the text that is left, though their marks stand in the
// range: these go before it. The range begins behind them then.
bool keepCommentsBefore(WriteDocumentSession& session, Range& range, qro_ctrl::CompoundEdit* edit);
// Removes a range. What stands between two tables keeps its last mark. Text that moves up to shapes
// without a line of their own keeps its look.
bool removeText(WriteDocumentSession& session, const Range& range, qro_ctrl::CompoundEdit* edit);
// The same for text that other text takes the place of: what stood in two paragraphs goes on in
// one. The range begins behind the comments that are kept.
bool removeReplacedText(WriteDocumentSession& session, Range& range, qro_ctrl::CompoundEdit* edit);
// Empties the selected cells; false when there was nothing in them.
bool emptySelectedCells(EditScope& scope);

}  // namespace qro_write_ctrl
