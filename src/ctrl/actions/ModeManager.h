#pragma once

#include <atomic>

#include "base/NonCopyable.h"

namespace qro_ctrl {

// Whether typed text replaces the text behind the caret: one setting for the whole process.
class ModeManager : public qro_base::NonCopyable {
public:
    static ModeManager& GetInstance();

    void SetOverwriteMode(bool overwrite) { overwrite_ = overwrite; }
    void ToggleOverwriteMode() { overwrite_ = !overwrite_; }
    bool IsOverwriteMode() const { return overwrite_; }

private:
    std::atomic<bool> overwrite_ = false;
};

}  // namespace qro_ctrl
