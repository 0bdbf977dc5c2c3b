#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Shows a picture behind all pages, in place of all watermarks, or gives the one that is there
// another look. Arguments: its size in percent, 0 for one as wide as the text; whether it is washed
// out; whether the picture stays; else its path.
class InsertPictureWaterMark : public EditAction<int, bool, bool, std::optional<std::string>> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int scale, bool washout, bool keepPicture,
                 std::optional<std::string> path) override;
    bool Edit(EditScope& scope, int scale, bool washout, bool keepPicture,
              std::optional<std::string> path) override;
};

}  // namespace qro_write_ctrl
