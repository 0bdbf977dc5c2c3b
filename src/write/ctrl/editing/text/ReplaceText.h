#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

class EditScope;
class Range;

// Types: puts a text in the place of a range of the focused story. Arguments: both ends of the
// range in any order, the text, its length, what a single line feed becomes (a TypedBreak), whether
// the text is still being composed, and whether the caret goes behind what replaces other text;
// otherwise that is selected. Without text it deletes; a negative length only ends the selection.
//
// Letters of one kind that follow each other are one step of the history. The result tells whether
// text was typed. When it wasn't, an event tells that the selection may have changed.
class ReplaceText : public DocumentAction<int, int, const std::u16string&, int, int, bool, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, int first, int second, const std::u16string& text,
             int length, int breakKind, bool composing, bool collapse) override;
};

}  // namespace qro_write_ctrl
