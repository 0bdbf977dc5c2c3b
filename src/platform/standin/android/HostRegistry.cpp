#include "platform/standin/android/HostRegistry.h"

#include "platform/standin/android/HostWindow.h"

namespace standin {

HostRegistry& HostRegistry::GetInstance() {
    static HostRegistry instance;
    return instance;
}

void HostRegistry::AddBitmap(const _jobject* object, const AndroidBitmapInfo& info, void* pixels) {
    const std::lock_guard lock(mutex_);
    bitmaps_[object] = {info, pixels, 0};
}

void HostRegistry::RemoveBitmap(const _jobject* object) {
    const std::lock_guard lock(mutex_);
    bitmaps_.erase(object);
}

std::optional<HostBitmap> HostRegistry::FindBitmap(const _jobject* object) const {
    const std::lock_guard lock(mutex_);
    const auto found = bitmaps_.find(object);
    return found == bitmaps_.end() ? std::nullopt : std::optional(found->second);
}

void* HostRegistry::LockBitmap(const _jobject* object) {
    const std::lock_guard lock(mutex_);
    const auto found = bitmaps_.find(object);
    if (found == bitmaps_.end() || !found->second.pixels) {
        return nullptr;
    }
    ++found->second.locks;
    return found->second.pixels;
}

bool HostRegistry::UnlockBitmap(const _jobject* object) {
    const std::lock_guard lock(mutex_);
    const auto found = bitmaps_.find(object);
    if (found == bitmaps_.end() || found->second.locks == 0) {
        return false;
    }
    --found->second.locks;
    return true;
}

ANativeWindow* HostRegistry::AddWindow(const _jobject* surface, int32_t width, int32_t height) {
    RemoveWindow(surface);
    const std::lock_guard lock(mutex_);
    return windows_[surface] = new ANativeWindow(width, height);
}

void HostRegistry::RemoveWindow(const _jobject* surface) {
    const std::lock_guard lock(mutex_);
    if (const auto found = windows_.find(surface); found != windows_.end()) {
        ANativeWindow_release(found->second);
        windows_.erase(found);
    }
}

ANativeWindow* HostRegistry::AcquireWindow(const _jobject* surface) const {
    const std::lock_guard lock(mutex_);
    const auto found = windows_.find(surface);
    if (found == windows_.end()) {
        return nullptr;
    }
    ++found->second->references;
    return found->second;
}

int32_t HostRegistry::AddCanvas(SkCanvas* canvas) {
    const std::lock_guard lock(mutex_);
    canvases_[++lastHandle_] = canvas;
    return lastHandle_;
}

void HostRegistry::RemoveCanvas(int32_t handle) {
    const std::lock_guard lock(mutex_);
    canvases_.erase(handle);
}

SkCanvas* HostRegistry::FindCanvas(int32_t handle) const {
    const std::lock_guard lock(mutex_);
    const auto found = canvases_.find(handle);
    return found == canvases_.end() ? nullptr : found->second;
}

}  // namespace standin
