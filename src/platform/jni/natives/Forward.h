#pragma once

#include <optional>
#include <string>
#include <type_traits>

#include "base/Saturate.h"
#include "platform/jni/AndroidNativeInterface.h"
#include "platform/jni/HostCall.h"
#include "platform/jni/HostStrings.h"
#include "write/ctrl/session/WriteNativeInterface.h"

// Native methods that pass their arguments on, in one line each:
//
//     perform(env, &NativeInterface::ChangeBold, moduleType, docId, on);
//     return answer(env, jboolean(), &ModuleNativeInterface::IsHyperlink, moduleType, docId);
//     return answer(env, jint(-1), &WriteNativeInterface::GetCommentIndex, docId);
//
// Numbers and texts become what the engine's function takes, and its answer what the host expects.
// Null texts, modules that don't exist and fonts that haven't been started give the fallback.
//
// A method that does more takes a lambda, over nothing or over a WriteNativeInterface&.
namespace qro_ni {

using qro_ctrl::ModuleNativeInterface;
using qro_ctrl::NativeInterface;
using qro_write_ctrl::WriteNativeInterface;

// Null for a module type that the host has made up.
inline ModuleNativeInterface* findModule(jint moduleType) {
    return g_ani.GetModuleNativeInterface(moduleType);
}

inline WriteNativeInterface* findWord() {
    return static_cast<WriteNativeInterface*>(findModule(0));
}

// What has no module type; null for what hasn't been started.
template <typename Engine>
Engine* findEngine() {
    if constexpr (std::is_same_v<Engine, NativeInterface>)
        return &g_ani;
    else if constexpr (std::is_same_v<Engine, WriteNativeInterface>)
        return findWord();
    else
        return Engine::instance;
}

// Nothing for a null text, which the engine's functions don't take.
template <typename Parameter, typename Argument>
std::optional<Parameter> toEngine(JNIEnv* env, Argument argument) {
    if constexpr (std::is_same_v<Parameter, std::u16string>) {
        return readText(env, argument);
    } else if constexpr (std::is_same_v<Parameter, std::string>) {
        return readUtf8(env, argument);
    } else {
        static_assert(std::is_arithmetic_v<Parameter>, "check the value, in a lambda");
        if constexpr (std::is_floating_point_v<Argument> && std::is_integral_v<Parameter>)
            return qro_base::SaturateCast<Parameter>(argument);
        else
            return static_cast<Parameter>(argument);
    }
}

template <typename Answer, typename Value>
Answer toHost(JNIEnv* env, const Value& value) {
    if constexpr (std::is_same_v<Answer, jstring>)
        return newText(env, value).Release();
    else
        return static_cast<Answer>(value);
}

template <typename Function>
struct EngineFunction;

template <typename Engine, typename Result, typename... Parameters>
struct EngineFunction<Result (Engine::*)(Parameters...)> {
    // Hands the call over to `use` when there is something to call, and with what.
    template <typename Function, typename Use, typename... Arguments>
    static void Call(JNIEnv* env, Function function, const Use& use, Arguments... arguments) {
        if constexpr (!std::is_same_v<Engine, ModuleNativeInterface>)
            CallOn(env, findEngine<Engine>(), function, use, arguments...);
        else
            CallOnModule(env, function, use, arguments...);
    }

private:
    template <typename Function, typename Use, typename... Arguments>
    static void CallOnModule(JNIEnv* env, Function function, const Use& use, jint moduleType,
                             Arguments... arguments) {
        CallOn(env, findModule(moduleType), function, use, arguments...);
    }

    template <typename Function, typename Use, typename... Arguments>
    static void CallOn(JNIEnv* env, Engine* engine, Function function, const Use& use,
                       Arguments... arguments) {
        static_assert(sizeof...(Parameters) == sizeof...(Arguments));
        const auto call = [&](const auto&... values) {
            if (engine && (values.has_value() && ...))
                use([&] { return (engine->*function)(*values...); });
        };
        call(toEngine<std::remove_cvref_t<Parameters>>(env, arguments)...);
    }
};

template <typename Engine, typename Result, typename... Parameters>
struct EngineFunction<Result (Engine::*)(Parameters...) const>
    : EngineFunction<Result (Engine::*)(Parameters...)> {};

template <typename Function, typename... Arguments>
requires std::is_member_function_pointer_v<Function>
void perform(JNIEnv* env, Function function, Arguments... arguments) noexcept {
    perform(env, [&] {
        EngineFunction<Function>::Call(
            env, function, [](const auto& call) { call(); }, arguments...);
    });
}

template <typename Answer, typename Function, typename... Arguments>
requires std::is_member_function_pointer_v<Function> Answer answer(JNIEnv* env, Answer fallback,
                                                                   Function function,
                                                                   Arguments... arguments)
noexcept {
    perform(env, [&] {
        const auto keep = [&](const auto& call) { fallback = toHost<Answer>(env, call()); };
        EngineFunction<Function>::Call(env, function, keep, arguments...);
    });
    return fallback;
}

template <typename Function>
requires std::is_invocable_v<Function, WriteNativeInterface&>
void perform(JNIEnv* env, const Function& function) noexcept {
    perform(env, [&] {
        if (WriteNativeInterface* word = findWord())
            function(*word);
    });
}

template <typename Answer, typename Function>
requires std::is_invocable_v<Function, WriteNativeInterface&> Answer
answer(JNIEnv* env, Answer fallback, const Function& function)
noexcept {
    perform(env, [&](WriteNativeInterface& word) { fallback = function(word); });
    return fallback;
}

}  // namespace qro_ni
