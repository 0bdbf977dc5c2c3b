/*
 * Lets an action ask for memory before it takes it: without a checker the answer is yes, and a
 * refusal notifies the listeners, so no lock may be held.
 */
#include "write/ctrl/actions/DocumentAction.h"

#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"

namespace qro_write_ctrl {

bool ActionRequest::HasMemory(size_t bytes) const {
    qro_base::IMemoryChecker* checker = qro_base::Environment::GetInstance()->GetMemoryChecker();
    if (!checker || checker->CanAlloc(bytes))
        return true;
    Notify(qro_ctrl::EventCode::MEMORY_SHORT);
    return false;
}

}  // namespace qro_write_ctrl
