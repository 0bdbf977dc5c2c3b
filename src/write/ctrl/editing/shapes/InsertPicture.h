#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a picture from a file in line with the text. Arguments: its path, and the size of the
// picture in twips.
class InsertPicture : public EditAction<const std::string&, int, int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, const std::string& path, int width,
                 int height) override;
    size_t GetNeededMemory(const std::string& path, int width, int height) override;
    bool Edit(EditScope& scope, const std::string& path, int width, int height) override;
};

}  // namespace qro_write_ctrl
