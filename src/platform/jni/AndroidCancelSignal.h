#pragma once

#include <jni.h>

#include "ctrl/filter/ICancelSignal.h"
#include "platform/jni/HostReferences.h"

namespace qro_ni {

// Asks an object of the host whether the user has cancelled, on any thread.
class AndroidCancelSignal : public qro_ctrl::ICancelSignal {
public:
    // Never cancels for a null object.
    AndroidCancelSignal(JNIEnv* env, jobject object);

    // Also when the host can't answer.
    bool IsCanceled() const override;

private:
    const GlobalRef<> object_;
    const jmethodID isCanceled_;
};

}  // namespace qro_ni
