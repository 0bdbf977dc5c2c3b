#pragma once

#include <jni.h>

#include <optional>
#include <string>
#include <string_view>

#include "platform/jni/HostReferences.h"

// Text crosses between the host and the engine as UTF-16 alone: what the machine calls UTF-8 splits
// characters like emoji in two.
namespace qro_ni {

// Nothing for a null string.
std::optional<std::u16string> readText(JNIEnv* env, jstring text);
std::optional<std::string> readUtf8(JNIEnv* env, jstring text);

// Null when the host has no memory for it.
LocalRef<jstring> newText(JNIEnv* env, std::u16string_view text);
LocalRef<jstring> newText(JNIEnv* env, std::string_view utf8);

}  // namespace qro_ni
