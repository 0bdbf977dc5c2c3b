#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Puts an object of another program into the text, with a picture that shows it, and selects it.
// Both come as files, which are gone afterwards. Arguments: the FieldType, whether new results keep
// their look, the object's file, its kind or 0 for that of the file's extension, the picture's
// file, and the size in twips.
class InsertFieldEmbed final
    : public EditAction<int, bool, const std::string&, int, const std::string&, int, int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int type, bool mergeFormat,
                 const std::string& objectPath, int kind, const std::string& picturePath, int width,
                 int height) override;
    bool Edit(EditScope& scope, int type, bool mergeFormat, const std::string& objectPath, int kind,
              const std::string& picturePath, int width, int height) override;
};

}  // namespace qro_write_ctrl
