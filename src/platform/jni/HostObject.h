#pragma once

#include <jni.h>

#include <string>

#include "platform/jni/HostClass.h"

namespace qro_ni {

// The host's one object of a class, which the class answers itself: `getInstance`.
class HostObject {
public:
    HostObject(JNIEnv* env, const std::string& className);

    // Whether the host has such a class.
    bool IsValid() const { return getInstance_; }
    jmethodID FindMethod(JNIEnv* env, const char* name, const char* signature) const;
    // The object of the moment; null while the host can't or won't be called.
    LocalRef<> Get(JNIEnv* env) const;
    void Release() { class_.Release(); }
    void FindAgain(JNIEnv* env) { class_.FindAgain(env); }

private:
    HostClass class_;
    const jmethodID getInstance_;
};

}  // namespace qro_ni
