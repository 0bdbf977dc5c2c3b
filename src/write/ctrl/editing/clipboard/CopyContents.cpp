/*
 * Copies the selection and reports it; when copying fails, typing isn't ended here and no event is
 * sent.
 */
#include "write/ctrl/editing/clipboard/CopyContents.h"

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/clipboard/SelectionCopy.h"

namespace qro_write_ctrl {

bool CopyContents::Run(const ActionRequest& request) {
    if (!copyToClipboard(request))
        return false;
    request.session.SetTyping(false);
    request.Notify(qro_ctrl::EventCode::COPY_ENDED, 0, 0);
    return true;
}

}  // namespace qro_write_ctrl
