/*
 * Copies text between Java strings and the engine's; UTF-8 goes by way of UTF-16 in both
 * directions.
 */
#include "platform/jni/HostStrings.h"

#include "base/characters/Utf8.h"

namespace qro_ni {

std::optional<std::u16string> readText(JNIEnv* env, jstring text) {
    if (!text)
        return std::nullopt;
    // The length counts UTF-16 units, not characters: U+1F600 takes two.
    std::u16string units(static_cast<size_t>(env->GetStringLength(text)), u'\0');
    env->GetStringRegion(text, 0, static_cast<jsize>(units.size()),
                         reinterpret_cast<jchar*>(units.data()));
    return units;
}

std::optional<std::string> readUtf8(JNIEnv* env, jstring text) {
    const auto units = readText(env, text);
    return units ? std::optional(qro_base::ToUtf8(*units)) : std::nullopt;
}

LocalRef<jstring> newText(JNIEnv* env, std::u16string_view text) {
    LocalRef created(env, env->NewString(reinterpret_cast<const jchar*>(text.data()),
                                         static_cast<jsize>(text.size())));
    // A failed NewString leaves an exception pending. It is cleared so that the caller just gets
    // null and can go on using JNI.
    clearException(env);
    return created;
}

LocalRef<jstring> newText(JNIEnv* env, std::string_view utf8) {
    return newText(env, qro_base::ToUtf16(utf8));
}

}  // namespace qro_ni
