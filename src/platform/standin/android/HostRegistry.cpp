/*
 * Maps int handles to canvas pointers under a mutex. It never deletes a canvas: RemoveCanvas hands
 * the pointer back for the caller to dispose of.
 */
#include "platform/standin/android/HostRegistry.h"

namespace standin {

HostRegistry& HostRegistry::GetInstance() {
    static HostRegistry instance;
    return instance;
}

int32_t HostRegistry::AddCanvas(SkCanvas* canvas) {
    const std::lock_guard lock(mutex_);
    // Counting up before use makes the first handle 1, which leaves 0 free to mean failure.
    canvases_[++lastHandle_] = canvas;
    return lastHandle_;
}

SkCanvas* HostRegistry::RemoveCanvas(int32_t handle) {
    const std::lock_guard lock(mutex_);
    const auto removed = canvases_.extract(handle);
    return removed ? removed.mapped() : nullptr;
}

SkCanvas* HostRegistry::FindCanvas(int32_t handle) const {
    const std::lock_guard lock(mutex_);
    const auto found = canvases_.find(handle);
    return found == canvases_.end() ? nullptr : found->second;
}

}  // namespace standin
