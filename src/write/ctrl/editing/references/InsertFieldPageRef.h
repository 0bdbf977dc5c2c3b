#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts the number of the page on which a bookmark stands. Arguments: the FieldType, whether new
// results keep their look, the number of a format's name or 0, whether the field is a link, whether
// it only tells the direction, and whether the first text is the bookmark's name. The other text is
// a numeric picture.
class InsertFieldPageRef final
    : public EditAction<int, bool, int, bool, bool, bool, std::optional<std::u16string>,
                        std::optional<std::u16string>> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int type, bool mergeFormat, int numberFormat, bool hyperlink,
              bool relativePosition, bool hasName, std::optional<std::u16string> first,
              std::optional<std::u16string> second) override;
};

}  // namespace qro_write_ctrl
