/*
 * Looks up the host's method once, when the signal is made, and calls it anew for each question.
 * No answer is remembered.
 */
#include "platform/jni/AndroidCancelSignal.h"

#include "platform/jni/HostCall.h"

namespace qro_ni {

namespace {

jmethodID findQuestion(JNIEnv* env, jobject object) {
    if (!object)
        return nullptr;
    const LocalRef<jclass> type(env, env->GetObjectClass(object));
    return findMethod(env, type.Get(), "isCanceled", "()Z");
}

}  // namespace

AndroidCancelSignal::AndroidCancelSignal(JNIEnv* env, jobject object)
    : object_(env, object), isCanceled_(findQuestion(env, object)) {}

bool AndroidCancelSignal::IsCanceled() const {
    if (!object_)
        return false;
    // The asking thread may be one of the engine's, unknown to Java until now.
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    // Without an environment or the method, work stops rather than running on with no way to
    // cancel it.
    return !env || !isCanceled_ || callHost<bool>(env, object_.Get(), isCanceled_);
}

}  // namespace qro_ni
