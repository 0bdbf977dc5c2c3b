/*
 * Connects the list commands to the action classes that run them.
 */
#include "write/ctrl/editing/lists/ListActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/lists/ApplyList.h"
#include "write/ctrl/editing/lists/IndentOutdent.h"

namespace qro_write_ctrl {

void registerListActions(WriteActionHandler& handler) {
    handler.Register<ApplyList>(ActionId::APPLY_LIST);
    // One class serves both ids and asks GetId() for the direction.
    handler.Register<IndentOutdent>(ActionId::INDENT, ActionId::OUTDENT);
}

}  // namespace qro_write_ctrl
