#include "platform/jni/JavaFontExtracter.h"

#include "platform/jni/HostCall.h"
#include "platform/jni/HostObject.h"
#include "platform/jni/HostStrings.h"

namespace qro_ni {

JavaFontExtracter::JavaFontExtracter(JNIEnv* env, const HostObject& host)
    : host_(host),
      extract_(host.FindMethod(env, "extract", "(Ljava/lang/String;)V")),
      copyFontInfo_(host.FindMethod(env, "copyFontInfo", "(Ljava/lang/String;)V")) {}

void JavaFontExtracter::Extract(const std::string& fontFolder) {
    Call(extract_, fontFolder);
}

void JavaFontExtracter::CopyFontInfo(const std::string& storageFolder) {
    Call(copyFontInfo_, storageFolder);
}

void JavaFontExtracter::Call(jmethodID method, const std::string& folder) const {
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    if (!env || !method)
        return;
    const LocalRef<jstring> path = newText(env, folder);
    if (const LocalRef<> object = host_.Get(env); object && path)
        callHost(env, object.Get(), method, path.Get());
}

}  // namespace qro_ni
