/*
 * Looks up the host's class for a visible character once.
 */
#include "platform/jni/records/JniFontUtil.h"

[[clang::no_destroy]] qro_ni::JniFontUtil g_jniFontUtil;

namespace qro_ni {

void JniFontUtil::Init(JNIEnv* env) {
    visibleCharacter.Find(env);
}

}  // namespace qro_ni
