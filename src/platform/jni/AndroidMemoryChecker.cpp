#include "platform/jni/AndroidMemoryChecker.h"

#include "platform/jni/HostCall.h"

namespace qro_ni {

AndroidMemoryChecker::AndroidMemoryChecker(JNIEnv* env)
    : debug_(env, findClass(env, "android/os/Debug").Get()),
      getAllocatedSize_(findStaticMethod(env, debug_.Get(), "getNativeHeapAllocatedSize", "()J")) {}

bool AndroidMemoryChecker::CanAlloc(size_t bytes) {
    JNIEnv* env = AttachedThread::FindEnvironment();
    if (!env || !getAllocatedSize_)
        return NativeMemoryChecker::CanAlloc(bytes);
    const auto used =
        static_cast<size_t>(callHostClass<jlong>(env, debug_.Get(), getAllocatedSize_));
    return used < DEFAULT_BUDGET && bytes < DEFAULT_BUDGET - used;
}

}  // namespace qro_ni
