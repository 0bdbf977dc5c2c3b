/*
 * Sends an event to one of two Java overloads, one for integers and one for floats, and returns
 * when the host's method has.
 */
#include "platform/jni/JavaNativeEventNotifier.h"

#include "platform/jni/HostCall.h"
#include "platform/jni/HostObject.h"

namespace qro_ni {

JavaNativeEventNotifier::JavaNativeEventNotifier(JNIEnv* env, const HostObject& host)
    : host_(host),
      onIntegers_(host.FindMethod(env, "onNativeEvent", "(IIII)V")),
      onFloats_(host.FindMethod(env, "onNativeEvent", "(IIFF)V")) {}

void JavaNativeEventNotifier::NotifyEvent(int code, int docId, int a, int b) {
    Notify<jint>(onIntegers_, code, docId, a, b);
}

void JavaNativeEventNotifier::NotifyEvent(int code, int docId, float a, float b) {
    Notify<jfloat>(onFloats_, code, docId, a, b);
}

template <typename Value>
void JavaNativeEventNotifier::Notify(jmethodID method, int code, int docId, Value a,
                                     Value b) const {
    // A thread of the engine's own is attached and detached again for each event, unless something
    // further out keeps it attached.
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    if (!env || !method)
        return;
    // The C++ types pick the jvalue member: a jfloat fills f, which is what "(IIFF)V" reads.
    if (const LocalRef<> object = host_.Get(env))
        callHost(env, object.Get(), method, jint(code), jint(docId), a, b);
}

}  // namespace qro_ni
