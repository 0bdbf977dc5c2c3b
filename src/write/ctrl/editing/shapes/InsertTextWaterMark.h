#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Writes a text behind the pages of the selected sections, in place of all watermarks.
// Arguments: the text, the font and its size in points, -1 for one that fits; the colour as
// 0xRRGGBB; whether the text is semitransparent, and whether it rises diagonally.
class InsertTextWaterMark
    : public EditAction<const std::string&, const std::string&, int, int, bool, bool> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, const std::string& text,
                 const std::string& font, int fontSize, int color, bool semitransparent,
                 bool diagonal) override;
    bool Edit(EditScope& scope, const std::string& text, const std::string& font, int fontSize,
              int color, bool semitransparent, bool diagonal) override;
};

}  // namespace qro_write_ctrl
