/*
 * Decides whether an allocation fits into the budget, by the native heap size that Android
 * reports. If it doesn't fit, spare memory is taken back in two steps, with a new measurement
 * after each.
 */
#include "platform/jni/AndroidMemoryChecker.h"

#include "base/environment/SpareMemory.h"
#include "platform/jni/HostCall.h"

namespace qro_ni {

using qro_base::SpareMemory;

AndroidMemoryChecker::AndroidMemoryChecker(JNIEnv* env)
    : debug_(env, findClass(env, "android/os/Debug").Get()),
      getAllocatedSize_(findStaticMethod(env, debug_.Get(), "getNativeHeapAllocatedSize", "()J")) {}

bool AndroidMemoryChecker::CanAlloc(size_t bytes) {
    JNIEnv* env = AttachedThread::FindEnvironment();
    if (!env || !getAllocatedSize_)
        return NativeMemoryChecker::CanAlloc(bytes);
    const auto hasRoom = [&] {
        const auto used =
            static_cast<size_t>(callHostClass<jlong>(env, debug_.Get(), getAllocatedSize_));
        // The first comparison keeps the subtraction from wrapping below zero.
        return used < DEFAULT_BUDGET && bytes < DEFAULT_BUDGET - used;
    };
    // Unused memory goes first; the rest is taken only if that was not enough.
    return hasRoom() || (SpareMemory::TakeBack(SpareMemory::UNUSED) && hasRoom()) ||
           (SpareMemory::TakeBack(SpareMemory::ALL) && hasRoom());
}

}  // namespace qro_ni
