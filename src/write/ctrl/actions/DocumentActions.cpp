#include "write/ctrl/actions/DocumentActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/Close.h"
#include "write/ctrl/actions/Draw.h"
#include "write/ctrl/actions/DrawPage.h"
#include "write/ctrl/actions/Layout.h"
#include "write/ctrl/actions/Open.h"
#include "write/ctrl/actions/Save.h"
#include "write/ctrl/actions/UndoRedo.h"
#include "write/ctrl/actions/WriteActionHandler.h"

namespace qro_write_ctrl {

void registerDocumentActions(WriteActionHandler& handler) {
    handler.Register<Open>(ActionId::OPEN);
    handler.Register<Save>(ActionId::SAVE);
    handler.Register<Layout>(ActionId::LAYOUT);
    handler.Register<Close>(ActionId::CLOSE);
    handler.Register<Draw>(ActionId::DRAW);
    handler.Register<DrawPage>(ActionId::DRAW_PAGE);
    handler.Register<UndoRedo>(ActionId::UNDO);
    handler.Register<UndoRedo>(ActionId::REDO);
}

}  // namespace qro_write_ctrl
