#include "platform/standin/android/HostRegistry.h"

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

}  // namespace standin
