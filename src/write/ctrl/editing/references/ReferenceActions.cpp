#include "write/ctrl/editing/references/ReferenceActions.h"

#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/references/DeleteBookmark.h"
#include "write/ctrl/editing/references/DeleteComment.h"
#include "write/ctrl/editing/references/InsertBookmark.h"
#include "write/ctrl/editing/references/InsertComment.h"
#include "write/ctrl/editing/references/ModifyComment.h"

namespace qro_write_ctrl {

void registerReferenceActions(WriteActionHandler& handler) {
    handler.Register<InsertBookmark>(ActionId::INSERT_BOOKMARK);
    handler.Register<DeleteBookmark>(ActionId::DELETE_BOOKMARK);
    handler.Register<InsertComment>(ActionId::INSERT_COMMENT);
    handler.Register<ModifyComment>(ActionId::MODIFY_COMMENT);
    handler.Register<DeleteComment>(ActionId::DELETE_COMMENT);
}

}  // namespace qro_write_ctrl
