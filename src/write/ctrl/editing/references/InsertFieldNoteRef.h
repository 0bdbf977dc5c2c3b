#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts the number of the note whose mark lies in a bookmark. Arguments: the FieldType, whether
// new results keep their look, whether the number looks like a note's mark, whether the field is a
// link, whether it tells the direction, and the bookmark's name.
class InsertFieldNoteRef final
    : public EditAction<int, bool, bool, bool, bool, std::optional<std::u16string>> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int type, bool mergeFormat, bool noteFormat, bool hyperlink,
              bool relativePosition, std::optional<std::u16string> name) override;
};

}  // namespace qro_write_ctrl
