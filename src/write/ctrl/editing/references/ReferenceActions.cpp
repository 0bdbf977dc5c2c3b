/*
 * Ties the ids of the actions on bookmarks, links, comments, fields and notes to the classes that
 * carry them out. A new action of this kind needs its header above and a line in
 * registerReferenceActions. The id given here is the one for which the handler registers a class;
 * it can differ from the id that the action itself reports.
 */
#include "write/ctrl/editing/references/ReferenceActions.h"

#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/references/ChangeNotes.h"
#include "write/ctrl/editing/references/DeleteBookmark.h"
#include "write/ctrl/editing/references/DeleteComment.h"
#include "write/ctrl/editing/references/DeleteHyperlink.h"
#include "write/ctrl/editing/references/InsertBookmark.h"
#include "write/ctrl/editing/references/InsertBookmarkHyperlink.h"
#include "write/ctrl/editing/references/InsertComment.h"
#include "write/ctrl/editing/references/InsertFieldCharacter.h"
#include "write/ctrl/editing/references/InsertFieldDateTime.h"
#include "write/ctrl/editing/references/InsertFieldDocProperty.h"
#include "write/ctrl/editing/references/InsertFieldEmbed.h"
#include "write/ctrl/editing/references/InsertFieldInfo.h"
#include "write/ctrl/editing/references/InsertFieldNoteRef.h"
#include "write/ctrl/editing/references/InsertFieldNumber.h"
#include "write/ctrl/editing/references/InsertFieldPageRef.h"
#include "write/ctrl/editing/references/InsertFieldRef.h"
#include "write/ctrl/editing/references/InsertFieldTOC.h"
#include "write/ctrl/editing/references/InsertHyperlink.h"
#include "write/ctrl/editing/references/InsertNote.h"
#include "write/ctrl/editing/references/InsertTitleHyperlink.h"
#include "write/ctrl/editing/references/ModifyComment.h"
#include "write/ctrl/editing/references/RemoveFieldTOC.h"
#include "write/ctrl/editing/references/ToggleField.h"
#include "write/ctrl/editing/references/UpdateField.h"
#include "write/ctrl/editing/references/UpdateHyperlink.h"

namespace qro_write_ctrl {

void registerReferenceActions(WriteActionHandler& handler) {
    handler.Register<InsertBookmark>(ActionId::INSERT_BOOKMARK);
    handler.Register<DeleteBookmark>(ActionId::DELETE_BOOKMARK);
    // One class serves two ids. Its constructor takes no id and sets INSERT_HYPERLINK for both of
    // its inner actions, so GetId gives that one under the second id as well.
    handler.Register<InsertHyperlink>(ActionId::INSERT_HYPERLINK);
    handler.Register<InsertHyperlink>(ActionId::INSERT_HYPERLINK_AGAIN);
    handler.Register<UpdateHyperlink>(ActionId::UPDATE_HYPERLINK);
    handler.Register<DeleteHyperlink>(ActionId::DELETE_HYPERLINK);
    handler.Register<InsertBookmarkHyperlink>(ActionId::INSERT_BOOKMARK_HYPERLINK);
    // This action, too, sets INSERT_HYPERLINK in its own constructor, although it is registered
    // under another id. Those that inherit the constructors of EditAction have no such fixed id.
    handler.Register<InsertTitleHyperlink>(ActionId::INSERT_TITLE_HYPERLINK);
    handler.Register<InsertFieldTOC>(ActionId::INSERT_FIELD_TOC);
    handler.Register<RemoveFieldTOC>(ActionId::REMOVE_FIELD_TOC);
    handler.Register<InsertComment>(ActionId::INSERT_COMMENT);
    handler.Register<ModifyComment>(ActionId::MODIFY_COMMENT);
    handler.Register<DeleteComment>(ActionId::DELETE_COMMENT);
    handler.Register<InsertFieldNumber>(ActionId::INSERT_FIELD_NUMBER);
    handler.Register<InsertFieldDateTime>(ActionId::INSERT_FIELD_DATE_TIME);
    handler.Register<InsertFieldCharacter>(ActionId::INSERT_FIELD_CHARACTER);
    handler.Register<InsertFieldDocProperty>(ActionId::INSERT_FIELD_DOC_PROPERTY);
    handler.Register<InsertFieldEmbed>(ActionId::INSERT_FIELD_EMBED);
    handler.Register<InsertFieldInfo>(ActionId::INSERT_FIELD_INFO);
    handler.Register<InsertFieldNoteRef>(ActionId::INSERT_FIELD_NOTE_REF);
    handler.Register<InsertFieldPageRef>(ActionId::INSERT_FIELD_PAGE_REF);
    handler.Register<InsertFieldRef>(ActionId::INSERT_FIELD_REF);
    handler.Register<UpdateField>(ActionId::UPDATE_FIELD);
    handler.Register<ToggleField>(ActionId::TOGGLE_FIELD);
    // Both names stand for the template InsertNote and differ just in the note type, which ends up
    // as the argument of insertNote. A change there affects footnotes and endnotes alike.
    handler.Register<InsertFootnote>(ActionId::INSERT_FOOTNOTE);
    handler.Register<InsertEndnote>(ActionId::INSERT_ENDNOTE);
    handler.Register<ChangeNotes>(ActionId::CHANGE_NOTES);
}

}  // namespace qro_write_ctrl
