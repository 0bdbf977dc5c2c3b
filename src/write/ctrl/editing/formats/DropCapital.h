#pragma once

#include <optional>

#include "write/ctrl/story/TextStretch.h"
#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

// Where drop capitals stand and can stand, for the command and for the host that offers it.

// The Frame::DROP_CAP_TYPE of a paragraph.
int getDropCap(const qro_write::FormatManager& formats, const qro_text::ParagraphNode& paragraph);
// The paragraph with the capital of this one: itself, or the one before it. Null when it has none.
qro_text::ParagraphNode* findDropCapital(const qro_write::FormatManager& formats,
                                         qro_text::ParagraphNode& paragraph);
// The paragraph beside another one in the same cell or section, null for a table or none.
qro_text::ParagraphNode* getNeighbour(const qro_text::ParagraphNode& paragraph, int step);
// The letter that a paragraph can give to a drop capital. None when the text doesn't begin with
// one: what stands before it would stand inside the word once the letter is put back.
std::optional<TextStretch> findFirstLetter(qro_write::Document& document,
                                           const qro_write::Story& story,
                                           const qro_text::ParagraphNode& paragraph);

}  // namespace qro_write_ctrl
