/*
 * Reaches the one object of a host class through its static getInstance, asked anew at each call,
 * so that no reference to the object is kept.
 */
#include "platform/jni/HostObject.h"

#include "platform/jni/HostCall.h"

namespace qro_ni {

HostObject::HostObject(JNIEnv* env, const std::string& className)
    : class_(env, className.c_str()),
      getInstance_(class_.FindStaticMethod(env, "getInstance", ("()L" + className + ";").c_str())) {
}

jmethodID HostObject::FindMethod(JNIEnv* env, const char* name, const char* signature) const {
    return class_.FindMethod(env, name, signature);
}

LocalRef<> HostObject::Get(JNIEnv* env) const {
    const LocalRef<jclass> type = class_.Get(env);
    // After a Release the id is still set but the class is null.
    return type && getInstance_ ? callHostClass<jobject>(env, type.Get(), getInstance_)
                                : LocalRef<>();
}

}  // namespace qro_ni
