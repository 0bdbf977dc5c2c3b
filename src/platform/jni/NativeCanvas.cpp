/*
 * Finds the native canvas by reading the mNativeCanvas number from the Java object.
 */
#include "platform/jni/NativeCanvas.h"

#include "platform/jni/HostCall.h"
#ifndef __ANDROID__
#include "platform/standin/android/HostRegistry.h"
#endif

namespace qro_ni {

SkCanvas* findNativeCanvas(JNIEnv* env, jobject canvas) {
    if (!canvas)
        return nullptr;
    const LocalRef<jclass> type(env, env->GetObjectClass(canvas));
    const jfieldID field = env->GetFieldID(type.Get(), "mNativeCanvas", "I");
    // A class without an int field of that name makes GetFieldID raise NoSuchFieldError, which
    // must be cleared before further JNI calls.
    if (clearException(env) || !field)
        return nullptr;
    const jint number = env->GetIntField(canvas, field);
#ifdef __ANDROID__
    return reinterpret_cast<SkCanvas*>(number);
#else
    return standin::HostRegistry::GetInstance().FindCanvas(number);
#endif
}

}  // namespace qro_ni
