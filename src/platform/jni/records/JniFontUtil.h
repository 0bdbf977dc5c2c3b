#pragma once

#include "platform/jni/HostRecord.h"

namespace qro_ni {

// A font that can draw a character, and which character it draws then.
struct VisibleCharacter {
    int fontIndex = -1;
    unsigned int codePoint = 0;
};

inline constexpr std::tuple VISIBLE_CHARACTER_FIELDS = {
    field("fontIndex", &VisibleCharacter::fontIndex),
    field("codePoint", &VisibleCharacter::codePoint),
};

// The records that the host's fonts share with the engine's.
struct JniFontUtil {
    // While the library is loaded.
    void Init(JNIEnv* env);

    HostRecord<VisibleCharacter, VISIBLE_CHARACTER_FIELDS> visibleCharacter{
        "com/qz/common/font/VisibleCharInfo"};
};

}  // namespace qro_ni

extern qro_ni::JniFontUtil g_jniFontUtil;
