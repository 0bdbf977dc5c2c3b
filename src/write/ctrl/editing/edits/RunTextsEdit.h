#pragma once

#include <string>
#include <vector>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Runs that read something else now, as the numbers of pages in a table of contents do. They stay
// where they are, with what is anchored beside them, so that thousands change at once.
class RunTextsEdit : public StoryEdit {
public:
    using StoryEdit::StoryEdit;

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::RUN_TEXTS; }

    // Gives the text run that begins at an offset another text, which isn't empty, and another
    // format.
    void Change(int start, std::u16string text, int format);

private:
    struct RunText {
        int start;  // when its turn comes
        std::u16string text;
        int format;
    };

    void Exchange(RunText& other);

    std::vector<RunText> others_;  // what the runs were before, or will be again
};

}  // namespace qro_write_ctrl
