#pragma once

#include <optional>
#include <string>
#include <utility>

namespace qro_write {
class Story;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the host reads of the text. Positions count from the start of the story with the focus
// range. Texts come without the characters that stand for shapes, comments and the marks of fields,
// and fields as their results. The caller holds the layout-tree mutex.

std::u16string getText(WriteDocumentSession& session, int start, int length);
std::u16string getTextInBody(WriteDocumentSession& session, int start, int length);
// One selected range after the other.
std::u16string getSelectedText(WriteDocumentSession& session);

// The character at a position, a line feed for breaks and where there is none.
char16_t getChar(WriteDocumentSession& session, int position);
// The character before or behind the selection; nothing when there is none.
std::optional<char32_t> getCharOnCaret(WriteDocumentSession& session, bool forward);
// The first blanks between two positions, as the positions of the first and the last of them, in
// the text that the host has asked about.
std::optional<std::pair<int, int>> getWhitespaceRange(WriteDocumentSession& session, int start,
                                                      int end);
// Whether all that is selected is text of one paragraph.
bool isModificableForSelectedText(WriteDocumentSession& session);
// What the host may delete at once of a range that begins or ends with the selection: no more than
// up to the next cell, or the paragraph's start. Nothing when the whole range may go.
std::optional<std::pair<int, int>> adjustDeleteRange(WriteDocumentSession& session, int start,
                                                     int end);

}  // namespace qro_write_ctrl
