#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Puts a table of contents in the place of the selected text of the body. Arguments: the FieldType
// and a flag that is always false, whether there are page numbers, whether they are aligned, the
// deepest level from 0, whether outline levels count, too, and a TabValue::LEAD or -1.
class InsertFieldTOC final : public EditAction<int, bool, bool, bool, int, bool, int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int type, bool mergeFormat, bool showPages,
                 bool alignPages, int deepestLevel, bool useOutlineLevels, int tabLeader) override;
    bool Edit(EditScope& scope, int type, bool mergeFormat, bool showPages, bool alignPages,
              int deepestLevel, bool useOutlineLevels, int tabLeader) override;
};

}  // namespace qro_write_ctrl
