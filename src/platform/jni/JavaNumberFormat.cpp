/*
 * Leaves work on number formats to the host: one method turns a text into bytes, the other turns
 * bytes and a double into text. Both copy the Java array into memory that the caller then owns,
 * and answer null when the host gives nothing back.
 */
#include "platform/jni/JavaNumberFormat.h"

#include <memory>

#include "platform/jni/HostCall.h"
#include "platform/jni/HostObject.h"
#include "platform/jni/HostStrings.h"

namespace qro_ni {

JavaNumberFormat::JavaNumberFormat(JNIEnv* env, const HostObject& host)
    : host_(host),
      format_(host.FindMethod(env, "format", "([BD)[C")),
      parse_(host.FindMethod(env, "parse", "(Ljava/lang/String;)[B")) {}

// The caller frees the result with delete[]. The length is set only when there is an answer, and
// it is needed, since no terminating zero is added.
char* JavaNumberFormat::Parse(const std::u16string& text, int& length) {
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    if (!env || text.empty())
        return nullptr;
    const LocalRef<> object = host_.Get(env);
    const LocalRef<jstring> argument = newText(env, text);
    if (!object || !argument)
        return nullptr;
    const auto answer = callHost<jbyteArray>(env, object.Get(), parse_, argument.Get());
    if (!answer)
        return nullptr;
    length = env->GetArrayLength(answer.Get());
    auto data = std::make_unique<char[]>(static_cast<size_t>(length));
    env->GetByteArrayRegion(answer.Get(), 0, length, reinterpret_cast<jbyte*>(data.get()));
    return data.release();
}

// The caller deletes the string. An empty array from the host gives an empty string, not null.
std::u16string* JavaNumberFormat::Format(const char* data, int length, double value) {
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    if (!env || !data || length < 0)
        return nullptr;
    const LocalRef<> object = host_.Get(env);
    const LocalRef<jbyteArray> pattern(env, env->NewByteArray(length));
    // The exception is cleared before the other tests, as a short circuit on a null object would
    // leave a failed NewByteArray's exception pending.
    if (clearException(env) || !object || !pattern)
        return nullptr;
    env->SetByteArrayRegion(pattern.Get(), 0, length, reinterpret_cast<const jbyte*>(data));
    const auto answer = callHost<jcharArray>(env, object.Get(), format_, pattern.Get(), value);
    if (!answer)
        return nullptr;
    const jsize size = env->GetArrayLength(answer.Get());
    auto text = std::make_unique<std::u16string>(static_cast<size_t>(size), u'\0');
    env->GetCharArrayRegion(answer.Get(), 0, size, reinterpret_cast<jchar*>(text->data()));
    return text.release();
}

}  // namespace qro_ni
