/*
 * Keeps a table from action id to maker, filled in the constructor by the subsystems, and makes a
 * new action from it when Create is asked for one. TakesTurn answers for the layout and drawing
 * ids itself and leaves the rest to the base class.
 */
#include "write/ctrl/actions/WriteActionHandler.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/DocumentActions.h"
#include "write/ctrl/editing/clipboard/ClipboardActions.h"
#include "write/ctrl/editing/formats/FormatActions.h"
#include "write/ctrl/editing/lists/ListActions.h"
#include "write/ctrl/editing/pages/PageActions.h"
#include "write/ctrl/editing/references/ReferenceActions.h"
#include "write/ctrl/editing/shapes/ShapeActions.h"
#include "write/ctrl/editing/tables/TableActions.h"
#include "write/ctrl/editing/text/TextActions.h"

namespace qro_write_ctrl {

WriteActionHandler::WriteActionHandler(qro_ctrl::ActionContext& context) : ActionHandler(context) {
    // A later registration of the same id replaces the earlier one without a word, so the
    // subsystems' ids must not overlap.
    registerDocumentActions(*this);
    registerTextActions(*this);
    registerFormatActions(*this);
    registerListActions(*this);
    registerPageActions(*this);
    registerReferenceActions(*this);
    registerTableActions(*this);
    registerShapeActions(*this);
    registerClipboardActions(*this);
}

bool WriteActionHandler::TakesTurn(unsigned int id) const {
    switch (id) {
        case ActionId::LAYOUT:
        case ActionId::CHANGE_PAGE:
        case ActionId::DRAW_PAGE:
        case ActionId::DRAW_SHAPE:
        case ActionId::DRAW_FRAME:
        case ActionId::DRAW_PREVIEW_TABLE:
        case ActionId::DRAW_PREVIEW_LIST:
            return false;
        default:
            return ActionHandler::TakesTurn(id);
    }
}

qro_ctrl::IAction* WriteActionHandler::Create(unsigned int id) {
    // Looked up with find, since operator[] would add a null maker for an unknown id.
    const auto maker = makers_.find(id);
    return maker != makers_.end() ? maker->second(id) : nullptr;
}

}  // namespace qro_write_ctrl
