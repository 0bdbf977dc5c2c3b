#include "write/ctrl/editing/clipboard/CutContents.h"

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/clipboard/SelectionCopy.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/text/RemoveText.h"

namespace qro_write_ctrl {

bool CutContents::Run(const ActionRequest& request) {
    if (!EditScope::CanBegin(request.session) || !copyToClipboard(request))
        return false;
    if (RemoveText(GetId()).Run(request))
        request.Notify(qro_ctrl::EventCode::COPY_ENDED,
                       request.session.GetClipContents()->GetType(), 0);
    return true;
}

}  // namespace qro_write_ctrl
