#include "write/ctrl/actions/WriteActionHandler.h"

#include "write/ctrl/actions/DocumentActions.h"

namespace qro_write_ctrl {

WriteActionHandler::WriteActionHandler(qro_ctrl::ActionContext& context) : ActionHandler(context) {
    registerDocumentActions(*this);
}

qro_ctrl::IAction* WriteActionHandler::Create(unsigned int id) {
    const auto maker = makers_.find(id);
    return maker != makers_.end() ? maker->second(id) : nullptr;
}

}  // namespace qro_write_ctrl
