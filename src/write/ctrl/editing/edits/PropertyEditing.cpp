/*
 * Changes properties of sections, tables, lists and the document by building an undo unit around
 * the new value and redoing it once. The exchange leaves the old value in the unit, which is then
 * ready to be undone. The functions differ only in the unit they build and in how it finds its
 * target: by offset, by range or by index.
 */
#include "write/ctrl/editing/edits/PropertyEditing.h"

#include <utility>

#include "ctrl/actions/CompoundEdit.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/DocPropertiesEdit.h"
#include "write/ctrl/editing/edits/NumberingDefEdit.h"
#include "write/ctrl/editing/edits/NumberingInsEdit.h"
#include "write/ctrl/editing/edits/SectionPropertiesEdit.h"
#include "write/ctrl/editing/edits/TableValueEdit.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_ctrl::CompoundEdit;
using qro_text::NodeUtils;

namespace {

// These units exchange a value: given the new one, redoing them changes the document.
void applyUnit(std::unique_ptr<qro_ctrl::UndoableEdit> unit, CompoundEdit* edit) {
    // The compound edit takes over the unit. Without one, the unit is deleted on return, and the
    // old value with it.
    unit->Redo();
    if (edit)
        edit->AddEdit(unit.release());
}

// A table of size 30 at offset 12 gives the range from 12 to 42. The story is found by the root of
// the table's tree, and its id is -1 if the document has none for that root.
Range findRange(WriteDocumentSession& session, const qro_write::TableNode& table) {
    const auto* story = session.GetDocument()->GetStory(*NodeUtils::GetRootNode(table));
    const int start = NodeUtils::GetAbsStart(table);
    const int end = start + static_cast<int>(table.GetSize());
    return {story ? story->GetId() : -1, start, end, Range::FORWARD, Range::FORWARD, -1, -1};
}

}  // namespace

// The unit gets the offset of the section, not the node, so it doesn't depend on a pointer that
// later edits could make stale.
void ApplyNewSectionProperties(WriteDocumentSession& session, const qro_write::SectionNode& section,
                               const qro_write::SectionProperties& properties, CompoundEdit* edit) {
    applyUnit(std::make_unique<SectionPropertiesEdit>(session, NodeUtils::GetAbsStart(section),
                                                      properties),
              edit);
}

void ApplyNewDocProperties(WriteDocumentSession& session,
                           const qro_write::DocProperties& properties, CompoundEdit* edit) {
    applyUnit(std::make_unique<DocPropertiesEdit>(session, properties), edit);
}

// The grid passes to the unit, and the range is worked out while the table is still unchanged.
void ApplyNewTableGrid(WriteDocumentSession& session, const qro_write::TableNode& table,
                       std::unique_ptr<qro_write::TableGrid> grid, CompoundEdit* edit) {
    applyUnit(std::make_unique<TableGridEdit>(session, findRange(session, table), std::move(grid)),
              edit);
}

void ApplyNewTablePosition(WriteDocumentSession& session, const qro_write::TableNode& table,
                           std::unique_ptr<qro_write::TablePosition> position, CompoundEdit* edit) {
    applyUnit(std::make_unique<TablePositionEdit>(session, findRange(session, table),
                                                  std::move(position)),
              edit);
}

// The unit leaves the document alone when the index is outside its lists.
void ApplyNewNumberingIns(WriteDocumentSession& session, int index,
                          const qro_write::NumberingIns& list, CompoundEdit* edit) {
    applyUnit(std::make_unique<NumberingInsEdit>(session, index, list), edit);
}

void ApplyNewNumberingDef(WriteDocumentSession& session, int index,
                          const qro_write::NumberingDef& definition, CompoundEdit* edit) {
    applyUnit(std::make_unique<NumberingDefEdit>(session, index, definition), edit);
}

}  // namespace qro_write_ctrl
