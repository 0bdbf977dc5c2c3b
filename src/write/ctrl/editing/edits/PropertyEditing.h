#pragma once

#include <memory>

#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Change what belongs to a section, a table, a list or the whole document, like the functions of
// RangeEditing.h: they record their own units, and without an edit the change isn't recorded.

void ApplyNewSectionProperties(WriteDocumentSession& session, const qro_write::SectionNode& section,
                               const qro_write::SectionProperties& properties,
                               qro_ctrl::CompoundEdit* edit);
void ApplyNewDocProperties(WriteDocumentSession& session,
                           const qro_write::DocProperties& properties,
                           qro_ctrl::CompoundEdit* edit);

// Null takes the grid, or the place, away.
void ApplyNewTableGrid(WriteDocumentSession& session, const qro_write::TableNode& table,
                       std::unique_ptr<qro_write::TableGrid> grid, qro_ctrl::CompoundEdit* edit);
void ApplyNewTablePosition(WriteDocumentSession& session, const qro_write::TableNode& table,
                           std::unique_ptr<qro_write::TablePosition> position,
                           qro_ctrl::CompoundEdit* edit);

// All paragraphs of the list, or of the definition, follow.
void ApplyNewNumberingIns(WriteDocumentSession& session, int index,
                          const qro_write::NumberingIns& list, qro_ctrl::CompoundEdit* edit);
void ApplyNewNumberingDef(WriteDocumentSession& session, int index,
                          const qro_write::NumberingDef& definition, qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl
