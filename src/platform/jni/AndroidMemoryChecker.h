#pragma once

#include <jni.h>

#include "platform/NativeMemoryChecker.h"
#include "platform/jni/HostReferences.h"

namespace qro_ni {

// Asks the phone how much native memory is in use, on threads of the host. Other threads ask the
// heap itself, which spares them being attached.
class AndroidMemoryChecker : public NativeMemoryChecker {
public:
    explicit AndroidMemoryChecker(JNIEnv* env);

    bool CanAlloc(size_t bytes) override;

private:
    const GlobalRef<jclass> debug_;
    const jmethodID getAllocatedSize_;
};

}  // namespace qro_ni
