#pragma once

#include <map>
#include <mutex>
#include <optional>

#include "platform/standin/android/bitmap.h"

namespace standin {

/// A host picture: pixels that belong to whoever registers it.
struct HostBitmap {
    AndroidBitmapInfo info{};
    void* pixels = nullptr;
    int locks = 0;
};

/// Knows what stands behind the objects that a host hands to the engine.
class HostRegistry {
public:
    static HostRegistry& GetInstance();

    void AddBitmap(const _jobject* object, const AndroidBitmapInfo& info, void* pixels);
    void RemoveBitmap(const _jobject* object);
    std::optional<HostBitmap> FindBitmap(const _jobject* object) const;
    /// Null when the object is unknown or has no pixels.
    void* LockBitmap(const _jobject* object);
    bool UnlockBitmap(const _jobject* object);

private:
    mutable std::mutex mutex_;
    std::map<const _jobject*, HostBitmap> bitmaps_;
};

}  // namespace standin
