#pragma once

#include <jni.h>

#include <utility>

// The machine that runs the host, from the library's loading on.
struct JniThread {
    static JavaVM* jvm;
};

namespace qro_ni {

// The calling thread's way into the host. A thread of the engine's own is attached for as long as
// this lives.
class AttachedThread {
public:
    AttachedThread();
    ~AttachedThread();
    AttachedThread(const AttachedThread&) = delete;
    AttachedThread& operator=(const AttachedThread&) = delete;

    // Null when the host can't be reached.
    JNIEnv* GetEnvironment() const { return env_; }

    // The same for a thread that is attached already, else null.
    static JNIEnv* FindEnvironment();

private:
    JNIEnv* env_;
    bool isOurs_ = false;
};

// Whether the host has thrown, which it then forgets. Nothing else may be asked of it before.
bool clearException(JNIEnv* env);

// An object of the host for the length of a call, on one thread.
template <typename T = jobject>
class LocalRef {
public:
    LocalRef() = default;
    LocalRef(JNIEnv* env, T object) : env_(env), object_(object) {}
    LocalRef(LocalRef&& other) noexcept
        : env_(other.env_), object_(std::exchange(other.object_, nullptr)) {}
    LocalRef& operator=(LocalRef other) noexcept {
        std::swap(env_, other.env_);
        std::swap(object_, other.object_);
        return *this;
    }
    ~LocalRef() {
        if (object_)
            env_->DeleteLocalRef(object_);
    }

    T Get() const { return object_; }
    explicit operator bool() const { return object_; }
    // For an object that a native method answers with.
    T Release() { return std::exchange(object_, nullptr); }

private:
    JNIEnv* env_ = nullptr;
    T object_ = nullptr;
};

// An object of the host that several calls and threads use.
template <typename T = jobject>
class GlobalRef {
public:
    GlobalRef() = default;
    GlobalRef(JNIEnv* env, T object)
        : object_(object ? static_cast<T>(env->NewGlobalRef(object)) : nullptr) {}
    GlobalRef(GlobalRef&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    GlobalRef& operator=(GlobalRef other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }
    ~GlobalRef() {
        if (!object_)
            return;
        const AttachedThread thread;
        if (JNIEnv* env = thread.GetEnvironment())
            env->DeleteGlobalRef(object_);
    }

    T Get() const { return object_; }
    explicit operator bool() const { return object_; }

private:
    T object_ = nullptr;
};

}  // namespace qro_ni
