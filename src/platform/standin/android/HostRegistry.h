#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <optional>

#include "platform/standin/android/bitmap.h"

class SkCanvas;
struct ANativeWindow;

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

    /// Makes a window for a surface object; the registry keeps it until it is removed.
    ANativeWindow* AddWindow(const _jobject* surface, int32_t width, int32_t height);
    void RemoveWindow(const _jobject* surface);
    /// Adds a reference for the caller.
    ANativeWindow* AcquireWindow(const _jobject* surface) const;

    /// Host objects name their canvas by an `int`, which can't hold an address here. The handle,
    /// never 0, stands for the canvas until it is removed.
    int32_t AddCanvas(SkCanvas* canvas);
    void RemoveCanvas(int32_t handle);
    SkCanvas* FindCanvas(int32_t handle) const;

private:
    mutable std::mutex mutex_;
    std::map<const _jobject*, HostBitmap> bitmaps_;
    std::map<const _jobject*, ANativeWindow*> windows_;
    std::map<int32_t, SkCanvas*> canvases_;
    int32_t lastHandle_ = 0;
};

}  // namespace standin
