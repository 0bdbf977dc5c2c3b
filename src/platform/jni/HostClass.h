#pragma once

#include <jni.h>

#include <mutex>
#include <string>

#include "platform/jni/HostReferences.h"

namespace qro_ni {

// A class of the host that the engine calls on its own account. Threads of the engine may go on
// asking for it after the host has said goodbye.
class HostClass {
public:
    // The name is like "com/qz/ni/NativeInterface".
    HostClass(JNIEnv* env, const char* name);

    // Null while the host won't be called, and when it has no such class.
    LocalRef<jclass> Get(JNIEnv* env) const;
    // The host says goodbye, and may come back. Methods that were found stay good.
    void Release();
    void FindAgain(JNIEnv* env);

    // Null when the host has none.
    jmethodID FindMethod(JNIEnv* env, const char* name, const char* signature) const;
    jmethodID FindStaticMethod(JNIEnv* env, const char* name, const char* signature) const;

private:
    const std::string name_;
    mutable std::mutex mutex_;  // not held while the host is called
    GlobalRef<jclass> class_;
};

}  // namespace qro_ni
