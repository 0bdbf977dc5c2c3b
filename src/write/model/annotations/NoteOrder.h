#pragma once

#include <cstddef>

#include "write/model/Forward.h"

namespace qro_text {
class CompositeNode;
}

namespace qro_write {

// Numbers the notes of one kind while they and the text stay as they are. Whoever asks in the order
// of the text gets each answer at once, however many notes there are.
class NoteOrder {
public:
    // How many numbered notes stand before a note in the document.
    int GetDocumentOrder(const NoteManager& notes, const Note& note);
    // How many of them stand before it in its section.
    int GetSectionOrder(const NoteManager& notes, const Note& note);

private:
    void MoveTo(const NoteManager& notes, const Note& note);

    // The place of the last note in its list, and how many numbered ones stand before it.
    size_t index_ = 0;
    int numberedBefore_ = 0;

    const qro_text::CompositeNode* section_ = nullptr;
    int numberedBeforeSection_ = 0;
};

}  // namespace qro_write
