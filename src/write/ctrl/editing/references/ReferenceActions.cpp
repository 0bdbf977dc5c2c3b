#include "write/ctrl/editing/references/ReferenceActions.h"

#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/references/ChangeNotes.h"
#include "write/ctrl/editing/references/DeleteBookmark.h"
#include "write/ctrl/editing/references/DeleteComment.h"
#include "write/ctrl/editing/references/InsertBookmark.h"
#include "write/ctrl/editing/references/InsertComment.h"
#include "write/ctrl/editing/references/InsertFieldCharacter.h"
#include "write/ctrl/editing/references/InsertFieldDateTime.h"
#include "write/ctrl/editing/references/InsertFieldNumber.h"
#include "write/ctrl/editing/references/InsertNote.h"
#include "write/ctrl/editing/references/ModifyComment.h"
#include "write/ctrl/editing/references/ToggleField.h"

namespace qro_write_ctrl {

void registerReferenceActions(WriteActionHandler& handler) {
    handler.Register<InsertBookmark>(ActionId::INSERT_BOOKMARK);
    handler.Register<DeleteBookmark>(ActionId::DELETE_BOOKMARK);
    handler.Register<InsertComment>(ActionId::INSERT_COMMENT);
    handler.Register<ModifyComment>(ActionId::MODIFY_COMMENT);
    handler.Register<DeleteComment>(ActionId::DELETE_COMMENT);
    handler.Register<InsertFieldNumber>(ActionId::INSERT_FIELD_NUMBER);
    handler.Register<InsertFieldDateTime>(ActionId::INSERT_FIELD_DATE_TIME);
    handler.Register<InsertFieldCharacter>(ActionId::INSERT_FIELD_CHARACTER);
    handler.Register<ToggleField>(ActionId::TOGGLE_FIELD);
    handler.Register<InsertFootnote>(ActionId::INSERT_FOOTNOTE);
    handler.Register<InsertEndnote>(ActionId::INSERT_ENDNOTE);
    handler.Register<ChangeNotes>(ActionId::CHANGE_NOTES);
}

}  // namespace qro_write_ctrl
