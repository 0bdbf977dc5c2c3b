#include "write/ctrl/actions/Close.h"

#include "common/Params.h"
#include "ctrl/actions/ActionContext.h"

namespace qro_write_ctrl {

bool Close::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                     qro_ctrl::ActionListeners& /*listeners*/) {
    return context.CloseDocument(params->GetInt32(0));
}

}  // namespace qro_write_ctrl
