#pragma once

#include <cstdint>
#include <map>
#include <mutex>

class SkCanvas;

namespace standin {

/// Knows the canvases behind the host's. A host names its canvas by an `int`, which can't hold an
/// address here.
class HostRegistry {
public:
    static HostRegistry& GetInstance();

    /// The handle, never 0, stands for the canvas until it is removed.
    int32_t AddCanvas(SkCanvas* canvas);
    /// Answers what was removed.
    SkCanvas* RemoveCanvas(int32_t handle);
    SkCanvas* FindCanvas(int32_t handle) const;

private:
    mutable std::mutex mutex_;
    std::map<int32_t, SkCanvas*> canvases_;
    int32_t lastHandle_ = 0;
};

}  // namespace standin
