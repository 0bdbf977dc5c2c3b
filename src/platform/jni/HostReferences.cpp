/*
 * Gives a thread its JNIEnv, attaching it to the Java machine if need be, and clears exceptions
 * that Java calls leave pending.
 */
#include "platform/jni/HostReferences.h"

JavaVM* JniThread::jvm = nullptr;

namespace qro_ni {

AttachedThread::AttachedThread() : env_(FindEnvironment()) {
    if (env_ || !JniThread::jvm)
        return;
        // The phone declares the parameter as a JNIEnv**.
#ifdef __ANDROID__
    JNIEnv** attached = &env_;
#else
    void** attached = reinterpret_cast<void**>(&env_);
#endif
    isOurs_ = JniThread::jvm->AttachCurrentThread(attached, nullptr) == JNI_OK;
    if (!isOurs_)
        env_ = nullptr;
}

AttachedThread::~AttachedThread() {
    // Only a thread that was attached here is detached. One that already had an environment, from
    // Java or from an outer AttachedThread, goes on using it.
    if (!isOurs_)
        return;
    clearException(env_);
    JniThread::jvm->DetachCurrentThread();
}

JNIEnv* AttachedThread::FindEnvironment() {
    void* env = nullptr;
    if (!JniThread::jvm || JniThread::jvm->GetEnv(&env, JNI_VERSION_1_6) != JNI_OK)
        return nullptr;
    return static_cast<JNIEnv*>(env);
}

bool clearException(JNIEnv* env) {
    if (!env->ExceptionCheck())
        return false;
    env->ExceptionDescribe();
    env->ExceptionClear();
    return true;
}

}  // namespace qro_ni
