/*
 * Builds Java arrays from containers of the engine, for calls to the host. Both functions return
 * an empty reference when the array can't be made, with the exception already cleared.
 */
#pragma once

#include <jni.h>

#include <vector>

#include "platform/jni/HostCall.h"
#include "platform/jni/HostStrings.h"

namespace qro_ni {

// The texts are UTF-16 or UTF-8. Null when the host has no memory for them.
template <typename Texts>
LocalRef<jobjectArray> newTexts(JNIEnv* env, const Texts& texts) {
    const LocalRef<jclass> type = findClass(env, "java/lang/String");
    LocalRef array(env,
                   env->NewObjectArray(static_cast<jsize>(std::size(texts)), type.Get(), nullptr));
    if (clearException(env) || !array)
        return {};
    jsize index = 0;
    for (const auto& text : texts) {
        // Each text's reference is released at once, so a long list doesn't fill the table of
        // local references.
        env->SetObjectArrayElement(array.Get(), index++, newText(env, text).Get());
        // Most JNI calls are forbidden while an exception is pending, so the next text needs this.
        clearException(env);
    }
    return array;
}

// Codes become plain numbers.
template <typename Numbers>
LocalRef<jintArray> newNumbers(JNIEnv* env, const Numbers& numbers) {
    // JNI copies from one continuous block of jint, whatever the container and its type.
    std::vector<jint> values;
    for (const auto number : numbers)
        values.push_back(static_cast<jint>(number));
    LocalRef array(env, env->NewIntArray(static_cast<jsize>(values.size())));
    if (clearException(env) || !array)
        return {};
    env->SetIntArrayRegion(array.Get(), 0, static_cast<jsize>(values.size()), values.data());
    return array;
}

}  // namespace qro_ni
