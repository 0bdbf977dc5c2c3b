#pragma once

#include <optional>
#include <string_view>

#include "write/model/Forward.h"
#include "write/model/nodes/DirectedText.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Keeps the marks of direction right while text comes and goes beside text of the other direction.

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

// Whether text is marked to run from right to left; none where there is no text.
std::optional<bool> findMark(WriteDocumentSession& session, const qro_write::Story& story,
                             int position);

}  // namespace qro_write_ctrl
