/*
 * Passes a folder's path to one of two host methods and answers whether the call went through.
 */
#include "platform/jni/JavaFontExtracter.h"

#include "platform/jni/HostCall.h"
#include "platform/jni/HostObject.h"
#include "platform/jni/HostStrings.h"

namespace qro_ni {

JavaFontExtracter::JavaFontExtracter(JNIEnv* env, const HostObject& host)
    : host_(host),
      extract_(host.FindMethod(env, "extract", "(Ljava/lang/String;)V")),
      copyFontInfo_(host.FindMethod(env, "copyFontInfo", "(Ljava/lang/String;)V")) {}

bool JavaFontExtracter::Extract(const std::string& fontFolder) {
    return Call(extract_, fontFolder);
}

bool JavaFontExtracter::CopyFontInfo(const std::string& storageFolder) {
    return Call(copyFontInfo_, storageFolder);
}

bool JavaFontExtracter::Call(jmethodID method, const std::string& folder) const {
    // Declared first so that it is destroyed last: the local references below still need the
    // environment when they are deleted.
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    if (!env || !method)
        return false;
    const LocalRef<jstring> path = newText(env, folder);
    const LocalRef<> object = host_.Get(env);
    // True means that the method returned without an exception; it has no result of its own to
    // report.
    return object && path && callHost(env, object.Get(), method, path.Get());
}

}  // namespace qro_ni
