/*
 * Fills the handler with the commands for documents as a whole, pairing each action class with the
 * id that calls it. The navigation actions join through a function of their own. Password isn't
 * among them, because WriteActionContext registers it itself.
 */
#include "write/ctrl/actions/DocumentActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/Close.h"
#include "write/ctrl/actions/Draw.h"
#include "write/ctrl/actions/DrawFrame.h"
#include "write/ctrl/actions/DrawPage.h"
#include "write/ctrl/actions/DrawPreviewList.h"
#include "write/ctrl/actions/DrawPreviewTable.h"
#include "write/ctrl/actions/DrawShape.h"
#include "write/ctrl/actions/Layout.h"
#include "write/ctrl/actions/Open.h"
#include "write/ctrl/actions/OwnerDraw.h"
#include "write/ctrl/actions/Save.h"
#include "write/ctrl/actions/UndoRedo.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/navigation/NavigationActions.h"

namespace qro_write_ctrl {

void registerDocumentActions(WriteActionHandler& handler) {
    handler.Register<Open>(ActionId::OPEN);
    handler.Register<Save>(ActionId::SAVE);
    handler.Register<Layout>(ActionId::LAYOUT);
    handler.Register<Close>(ActionId::CLOSE);
    handler.Register<Draw>(ActionId::DRAW);
    handler.Register<DrawFrame>(ActionId::DRAW_FRAME);
    handler.Register<DrawPage>(ActionId::DRAW_PAGE);
    handler.Register<DrawShape>(ActionId::DRAW_SHAPE);
    handler.Register<DrawPreviewTable>(ActionId::DRAW_PREVIEW_TABLE);
    handler.Register<DrawPreviewList>(ActionId::DRAW_PREVIEW_LIST);
    // One class serves both directions, so it is registered once for each id.
    handler.Register<UndoRedo>(ActionId::UNDO);
    handler.Register<UndoRedo>(ActionId::REDO);
    // Here a single call names both tile image ids, unlike the two calls for UndoRedo.
    handler.Register<OwnerDraw>(ActionId::GET_CHART_QUICK_LAYOUT_TILE_IMAGE,
                                ActionId::GET_CHART_STYLE_TILE_IMAGE);
    registerNavigationActions(handler);
}

}  // namespace qro_write_ctrl
