#include "ctrl/actions/ActionHandler.h"

#include <exception>
#include <new>

#include "base/Log.h"
#include "base/environment/CleanUp.h"
#include "base/environment/Environment.h"
#include "common/Params.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/ActionIds.h"
#include "ctrl/actions/EventCodes.h"

namespace qro_ctrl {

namespace {

// The host hears otherwise how these end.
bool hasOwnAnswer(unsigned int id) {
    return id == ActionId::SAVE || id == ActionId::CLOSE ||
           id == ActionId::DRAW;
}

}  // namespace

ActionHandler::ActionHandler(ActionContext& context)
    : context_(context), memoryChecker_(qro_base::Environment::GetInstance()->GetMemoryChecker()) {}

ActionHandler::~ActionHandler() = default;

bool ActionHandler::handle(unsigned int id, qro_common::Params* params,
                           ActionListeners& listeners) {
    try {
        return Run(id, params, listeners);
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-ACTION", "Action %u failed: %s", id,
                      error.what());
        return false;
    }
}

bool ActionHandler::Run(unsigned int id, qro_common::Params* params, ActionListeners& listeners) {
    try {
        IAction* action = GetAction(id);
        return action && action->DoAction(context_, params, listeners);
    } catch (const std::bad_alloc&) {
        if (hasOwnAnswer(id))
            throw;
        qro_base::Log(qro_base::LogPriority::Error, "QRO-ACTION", "Memory is too short for %u", id);
        const qro_base::CleanUp cleanUp;
        // There is no document yet when opening throws; later it tells the end of the import.
        const int docId = id == ActionId::OPEN ? -1 : params->GetInt32(0);
        ActionEvent event(EventCode::MEMORY_SHORT, context_.GetDocumentType(), docId);
        notifyActionEnded(event, listeners);
        return false;
    }
}

bool ActionHandler::TakesTurn(unsigned int id) const {
    switch (id) {
        case ActionId::OPEN:
        case ActionId::SAVE:
        case ActionId::CLOSE:
        case ActionId::DRAW:
        case ActionId::MOVE_BY:
        case ActionId::MOVE_TO:
        case ActionId::CHANGE_ZOOM:
            return false;
        default:
            return true;
    }
}

IAction* ActionHandler::GetAction(unsigned int id) {
    const std::lock_guard lock(mutex_);
    const auto found = actions_.find(id);
    if (found != actions_.end())
        return found->second.get();
    std::unique_ptr<IAction> action(Create(id));
    if (!action)
        return nullptr;
    return actions_.emplace(id, std::move(action)).first->second.get();
}

}  // namespace qro_ctrl
