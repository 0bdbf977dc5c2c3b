#pragma once

namespace qro_text {
class CompositeNode;
class Node;
}  // namespace qro_text
namespace qro_write {
class Document;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class Range;
class WriteDocumentSession;

// Whether the caret stands in the text of a shape that was entered.
bool isFocusedTextBox(const WriteDocumentSession& session);

// The whole character behind a position, or before it; false when there is none in the paragraphs
// of its cell.
bool GetCharOnCaret(qro_write::Document& document, qro_text::CompositeNode& root, int position,
                    bool forward, unsigned int& c);

// Whether the selection starts in the first line of its story or cell, or ends in the last one.
bool isTopFirstLine(WriteDocumentSession& session);
bool isTopLastLine(WriteDocumentSession& session);

// The position of the first character that is shown at or behind a position, -1 when there is none
// before the next table or the end. Readers are asked where they stand; a story, in the cell that
// holds the position.
int getVisiblePosition(IWriteParagraphReader& reader, int position);
int confirmVisiblePosition(qro_write::Document& document, int storyId, int position);

// Whether the caret may rest on a leaf.
bool IsValidRun(const qro_text::Node* node);
// Whether the leaf's text is hidden, by its own format or by a style.
bool isHidden(const qro_text::Node& leaf, qro_write::Document& document);

// The first visible position for the caret at or behind the range's start (`fromStart`) or end; the
// size of the story when there is none.
int GetValidOffset(const Range& range, bool fromStart, qro_write::Document& document);

}  // namespace qro_write_ctrl
