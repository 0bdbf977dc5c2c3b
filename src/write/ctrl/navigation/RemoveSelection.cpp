#include "write/ctrl/navigation/RemoveSelection.h"

#include <mutex>

#include "write/ctrl/navigation/SelectionChange.h"

namespace qro_write_ctrl {

bool RemoveSelection::Run(const ActionRequest& request) {
    {
        const std::lock_guard lock(request.session.GetLayoutTreeMutex());
        clearSelection(request.session.GetSelection());
    }
    finishSelecting(request);
    return true;
}

}  // namespace qro_write_ctrl
