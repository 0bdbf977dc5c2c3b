#pragma once

#include <jni.h>

#include <array>
#include <exception>
#include <type_traits>

#include "base/Log.h"
#include "platform/jni/HostReferences.h"

// What every call between the host and the engine goes through, so that no failure of one side gets
// into the other.
namespace qro_ni {

inline constexpr char HOST_TAG[] = "QRO-HOST";

// From the engine into the host.

// Classes can be found while the library or the engine is loaded, and not on threads of the
// engine's own. What is missing is null, and the log names it.
LocalRef<jclass> findClass(JNIEnv* env, const char* name);
jmethodID findMethod(JNIEnv* env, jclass type, const char* name, const char* signature);
jmethodID findStaticMethod(JNIEnv* env, jclass type, const char* name, const char* signature);

inline jvalue toArgument(jint value) {
    return {.i = value};
}
inline jvalue toArgument(jlong value) {
    return {.j = value};
}
inline jvalue toArgument(jfloat value) {
    return {.f = value};
}
inline jvalue toArgument(jdouble value) {
    return {.d = value};
}
inline jvalue toArgument(jobject value) {
    return {.l = value};
}
inline jvalue toArgument(bool value) {
    return {.z = value};
}

// Calls a method; objects are answered as a LocalRef. An exception answers 0, false or null, and a
// method without an answer whether it has returned.
template <typename Result = void, typename... Arguments>
auto callHost(JNIEnv* env, jobject object, jmethodID method, const Arguments&... arguments) {
    const std::array<jvalue, sizeof...(Arguments) + 1> values = {toArgument(arguments)...};
    if constexpr (std::is_void_v<Result>) {
        env->CallVoidMethodA(object, method, values.data());
        return !clearException(env);
    } else if constexpr (std::is_convertible_v<Result, jobject>) {
        LocalRef<Result> answer(
            env, static_cast<Result>(env->CallObjectMethodA(object, method, values.data())));
        clearException(env);
        return answer;
    } else {
        static_assert(std::is_same_v<Result, bool>, "no method of the host answers that yet");
        const bool answer = env->CallBooleanMethodA(object, method, values.data());
        return !clearException(env) && answer;
    }
}

// The same for static methods.
template <typename Result, typename... Arguments>
auto callHostClass(JNIEnv* env, jclass type, jmethodID method, const Arguments&... arguments) {
    const std::array<jvalue, sizeof...(Arguments) + 1> values = {toArgument(arguments)...};
    if constexpr (std::is_convertible_v<Result, jobject>) {
        LocalRef<Result> answer(
            env, static_cast<Result>(env->CallStaticObjectMethodA(type, method, values.data())));
        clearException(env);
        return answer;
    } else {
        static_assert(std::is_same_v<Result, jlong>, "no method of the host answers that yet");
        const jlong answer = env->CallStaticLongMethodA(type, method, values.data());
        return clearException(env) ? 0 : answer;
    }
}

// From the host into the engine.

// Runs what a native method does. Whatever is thrown in it ends here.
template <typename Function>
requires std::is_invocable_v<Function>
void perform(JNIEnv* env, const Function& function) noexcept {
    try {
        function();
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, HOST_TAG, "%s", error.what());
    } catch (...) {
        qro_base::Log(qro_base::LogPriority::Error, HOST_TAG, "unknown exception");
    }
    clearException(env);
}

// The same for a method with an answer; the fallback is that of a document that isn't open.
template <typename Answer, typename Function>
requires std::is_invocable_v<Function> Answer answer(JNIEnv* env, Answer fallback,
                                                     const Function& function)
noexcept {
    perform(env, [&] { fallback = function(); });
    return fallback;
}

}  // namespace qro_ni
