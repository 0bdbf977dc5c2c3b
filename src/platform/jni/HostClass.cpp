/*
 * Keeps a global reference to one host class, which can be dropped and looked up again while other
 * threads ask for it; callers get a local reference of their own, made under the lock.
 */
#include "platform/jni/HostClass.h"

#include <utility>

#include "platform/jni/HostCall.h"

namespace qro_ni {

HostClass::HostClass(JNIEnv* env, const char* name)
    : name_(name), class_(env, findClass(env, name).Get()) {}

LocalRef<jclass> HostClass::Get(JNIEnv* env) const {
    const std::lock_guard lock(mutex_);
    return {env, class_ ? static_cast<jclass>(env->NewLocalRef(class_.Get())) : nullptr};
}

void HostClass::Release() {
    // Declared before the lock and so destroyed after it: deleting the old reference may attach
    // the thread, which happens with the mutex free.
    GlobalRef<jclass> released;
    const std::lock_guard lock(mutex_);
    std::swap(released, class_);
}

void HostClass::FindAgain(JNIEnv* env) {
    GlobalRef<jclass> found(env, findClass(env, name_.c_str()).Get());
    const std::lock_guard lock(mutex_);
    std::swap(found, class_);
}

jmethodID HostClass::FindMethod(JNIEnv* env, const char* name, const char* signature) const {
    return findMethod(env, Get(env).Get(), name, signature);
}

jmethodID HostClass::FindStaticMethod(JNIEnv* env, const char* name, const char* signature) const {
    return findStaticMethod(env, Get(env).Get(), name, signature);
}

}  // namespace qro_ni
