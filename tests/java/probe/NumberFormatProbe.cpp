/*
 * Lets Java tests call JavaNumberFormat on a native thread that the JVM didn't start. Both native
 * methods read their string on the calling thread, pass the work to askOnThread and make the Java
 * result once that thread has ended.
 */
#include <thread>

#include "NumberFormatTest.h"
#include "platform/jni/HostObject.h"
#include "platform/jni/HostStrings.h"
#include "platform/jni/JavaNumberFormat.h"

// Nothing in the engine has the host format numbers yet. This does, on a thread of its own.

using namespace qro_ni;

namespace {

template <typename Use>
void askOnThread(JNIEnv* env, const Use& use) {
    const HostObject host(env, "com/qz/velmoro/write/ni/util/NumberFormat");
    JavaNumberFormat format(env, host);
    // The join is needed because the thread works on references to format and to the caller's
    // variables, which end with their scope.
    std::thread([&] { use(format); }).join();
}

}  // namespace

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    JniThread::jvm = vm;
    return JNI_VERSION_1_6;
}

jstring Java_NumberFormatTest_format(JNIEnv* env, jclass, jstring pattern, jdouble value) {
    const std::string data = readUtf8(env, pattern).value();
    std::unique_ptr<const std::u16string> text;
    askOnThread(env, [&](JavaNumberFormat& format) {
        text.reset(format.Format(data.data(), static_cast<int>(data.size()), value));
    });
    // No result becomes null in Java.
    return text ? newText(env, *text).Release() : nullptr;
}

jstring Java_NumberFormatTest_parse(JNIEnv* env, jclass, jstring text) {
    const std::u16string units = readText(env, text).value();
    std::unique_ptr<const char[]> data;
    int length = 0;
    askOnThread(env, [&](JavaNumberFormat& format) { data.reset(format.Parse(units, length)); });
    return data ? newText(env, std::string_view(data.get(), static_cast<size_t>(length))).Release()
                : nullptr;
}
