/*
 * Looks up classes and methods of the host by name. A failure is logged and gives null, with no
 * exception left pending, so callers need only test the result.
 */
#include "platform/jni/HostCall.h"

namespace qro_ni {

namespace {

template <typename Found>
Found report(JNIEnv* env, Found found, const char* name, const char* signature) {
    env->ExceptionClear();  // it says no more than the log
    if (!found) {
        qro_base::Log(qro_base::LogPriority::Error, HOST_TAG, "the host has no %s%s", name,
                      signature);
    }
    return found;
}

}  // namespace

// The reference is local; to keep the class, a caller needs a global one.
LocalRef<jclass> findClass(JNIEnv* env, const char* name) {
    return {env, report(env, env->FindClass(name), name, "")};
}

jmethodID findMethod(JNIEnv* env, jclass type, const char* name, const char* signature) {
    // A null class gives null without a log entry, as findClass has already reported it.
    return type ? report(env, env->GetMethodID(type, name, signature), name, signature) : nullptr;
}

jmethodID findStaticMethod(JNIEnv* env, jclass type, const char* name, const char* signature) {
    return type ? report(env, env->GetStaticMethodID(type, name, signature), name, signature)
                : nullptr;
}

}  // namespace qro_ni
