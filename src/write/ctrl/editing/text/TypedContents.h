#pragma once

#include <memory>
#include <string_view>

#include "write/model/Forward.h"
#include "write/model/nodes/DirectedText.h"

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_text {
class CompositeNode;
class Node;
}  // namespace qro_text

namespace qro_write_ctrl {

class WriteDocumentSession;

// What a typed line feed becomes.
struct TypedBreak {
    enum Enum : int { PARAGRAPH = 0, LINE = 1, PAGE = 2, SECTION = 3 };
};

// For text that comes to the caret, or takes the place of a selection.
qro_write::TextSurroundings findTextSurroundings(WriteDocumentSession& session,
                                                 const qro_write::Story& story, int position,
                                                 int end = -1);

// Blanks and punctuation at the end of a paragraph run as that does. When letters or numbers come
// to a position, those in front of it may turn round, and so may a bracket when it is closed. The
// typed text takes the place of that up to `end`.
void settleDirectionBefore(WriteDocumentSession& session, const qro_write::Story& story,
                           int position, std::u16string_view typed, int end,
                           qro_ctrl::CompoundEdit* edit);

// Numbers, blanks and punctuation behind typed words, which went with other words until now.
void settleDirectionBehind(WriteDocumentSession& session, const qro_write::Story& story,
                           int position, std::u16string_view typed, int end,
                           qro_ctrl::CompoundEdit* edit);

// The same for what stands on both sides of a place where text has gone or come.
void settleDirectionAt(WriteDocumentSession& session, const qro_write::Story& story, int position,
                       qro_ctrl::CompoundEdit* edit);

// Content for a position of a story, in the format of its caret: a single tab or line feed, or text
// that is cut into runs by its direction. The paragraphs look like that of the reference. Pages and
// sections are broken in the body only. The text isn't empty. Text up to `end` is about to go.
std::unique_ptr<qro_text::CompositeNode> createTextPasteContents(
    WriteDocumentSession& session, std::u16string_view text, const qro_text::Node& reference,
    const qro_write::Story& story, int position, int breakKind, int end = -1);

}  // namespace qro_write_ctrl
