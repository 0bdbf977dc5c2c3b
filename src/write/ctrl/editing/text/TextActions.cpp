#include "write/ctrl/editing/text/TextActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/text/InsertBreak.h"
#include "write/ctrl/editing/text/ProcessSpecialKey.h"
#include "write/ctrl/editing/text/RemoveText.h"
#include "write/ctrl/editing/text/Replace.h"
#include "write/ctrl/editing/text/ReplaceAll.h"
#include "write/ctrl/editing/text/ReplaceSelectedWord.h"
#include "write/ctrl/editing/text/ReplaceText.h"

namespace qro_write_ctrl {

void registerTextActions(WriteActionHandler& handler) {
    handler.Register<ReplaceText>(ActionId::REPLACE_TEXT);
    handler.Register<RemoveText>(ActionId::REMOVE_TEXT);
    handler.Register<ProcessSpecialKey>(ActionId::PROCESS_SPECIAL_KEY);
    handler.Register<InsertBreak>(ActionId::INSERT_BREAK);
    handler.Register<ReplaceSelectedWord>(ActionId::REPLACE_SELECTED_WORD);
    handler.Register<Replace>(ActionId::REPLACE);
    handler.Register<ReplaceAll>(ActionId::REPLACE_ALL);
}

}  // namespace qro_write_ctrl
