#include "ctrl/actions/ModeManager.h"

namespace qro_ctrl {

ModeManager& ModeManager::GetInstance() {
    static ModeManager instance;
    return instance;
}

}  // namespace qro_ctrl
