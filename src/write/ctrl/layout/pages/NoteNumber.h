#pragma once

#include <string>

#include "write/model/Forward.h"

namespace qro_write {
class NoteOrder;
}

namespace qro_write_ctrl {

// What the mark of a note shows, when its page has so many notes before it.
std::u16string MakeNoteNumber(const qro_write::NoteManager& notes, qro_write::NoteOrder& order,
                              const qro_write::NoteFormat& format, const qro_write::Note& note,
                              int countOnPage);

}  // namespace qro_write_ctrl
