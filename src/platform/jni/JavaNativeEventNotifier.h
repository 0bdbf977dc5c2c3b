#pragma once

#include <jni.h>

#include "ctrl/INativeEventNotifier.h"

namespace qro_ni {

class HostObject;

// Hands events to the host's `onNativeEvent`, on whichever thread they happen.
class JavaNativeEventNotifier : public qro_ctrl::INativeEventNotifier {
public:
    // The host's NativeInterface, which must outlive the notifier.
    JavaNativeEventNotifier(JNIEnv* env, const HostObject& host);

    void NotifyEvent(int code, int docId, int a, int b) override;
    void NotifyEvent(int code, int docId, float a, float b) override;
    bool IsValid() const override { return onIntegers_; }

private:
    template <typename Value>
    void Notify(jmethodID method, int code, int docId, Value a, Value b) const;

    const HostObject& host_;
    const jmethodID onIntegers_;
    const jmethodID onFloats_;
};

}  // namespace qro_ni
