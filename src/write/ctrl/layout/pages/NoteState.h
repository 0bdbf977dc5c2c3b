#pragma once

#include "write/ctrl/layout/pages/PassCarry.h"

namespace qro_write_ctrl {

class LayoutContext;

// The notes that wait for their place, as they were before a stretch of text that may have to be
// laid out again.
class NoteState {
public:
    explicit NoteState(const LayoutContext& context);

    // Also deletes the areas that the stretch has begun.
    void Restore(LayoutContext& context) const;

private:
    NoteCarry footNotes_;
    NoteCarry endNotes_;
};

}  // namespace qro_write_ctrl
