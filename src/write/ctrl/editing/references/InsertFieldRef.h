#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a reference to a bookmark. Arguments: the FieldType, whether new results keep their look,
// a FormattingSwitch for capital letters, and for each switch of the field whether it is set. A
// separator comes first of the texts, if its switch is set, then the bookmark's name.
class InsertFieldRef final
    : public EditAction<int, bool, int, bool, bool, bool, bool, bool, bool, bool, bool,
                        std::optional<std::u16string>, std::optional<std::u16string>> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int type, bool mergeFormat, int capitals, bool separator,
              bool noteNumber, bool hyperlink, bool paragraphNumber, bool relativePosition,
              bool relativeNumber, bool numbersOnly, bool fullNumber,
              std::optional<std::u16string> first, std::optional<std::u16string> second) override;
};

}  // namespace qro_write_ctrl
