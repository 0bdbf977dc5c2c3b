/*
 * Holds the host objects and the started flag that other sources share, and gives the virtual
 * machine its two entry points. Loading stores the VM pointer, logs the graphics version,
 * registers the write module's action context and native interface with g_ani under one module
 * number, then prepares the record converters. Unloading goes through g_ani.Exit().
 */
#include "platform/jni/Library.h"

#include "base/Log.h"
#include "platform/jni/AndroidNativeInterface.h"
#include "platform/jni/records/JniConvertUtil.h"
#include "platform/jni/records/JniFontUtil.h"
#include "platform/standin/skia/SkGraphics.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/session/WriteNativeInterface.h"

using namespace qro_ni;

HostObject* nativeInterfaceGlue = nullptr;
HostObject* nativeInterfaceFontGlue = nullptr;
HostObject* nativeInterfaceChartManagerGlue = nullptr;
HostObject* numberFormatGlue = nullptr;
bool g_loaded = false;

namespace {

template <typename... Values>
void log(const char* format, Values... values) {
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG, format, values...);
}

void logGraphics() {
    int32_t major = 0;
    int32_t minor = 0;
    int32_t patch = 0;
    SkGraphics::GetVersion(&major, &minor, &patch);
    // Only majors 1 and 2 have a name here: 1 logs "4.3" and 2 logs "4.4", while 3 logs its three
    // numbers instead.
    if (major == 1 || major == 2) {
        log("SkiaGraphics Version = %s", major == 1 ? "4.3" : "4.4");
    } else {
        log("SkiaGraphics major = %d", major);
        log("SkiaGraphics minor = %d", minor);
        log("SkiaGraphics patch = %d", patch);
    }
    log("HaveFlate =%d", SkFlate::HaveFlate());
    log("OS = %d", 32);
}

}  // namespace

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    JniThread::jvm = vm;
    logGraphics();
    constexpr int WORD = qro_write_ctrl::WriteActionContext::DOCUMENT_TYPE;
    g_ani.RegisterActionContext(WORD, new qro_write_ctrl::WriteActionContext(g_ani));
    g_ani.RegisterModuleNativeInterface(WORD, new qro_write_ctrl::WriteNativeInterface(g_ani));
    // Without an environment the converters stay unprepared, yet loading still succeeds with JNI
    // 1.6.
    if (JNIEnv* env = AttachedThread::FindEnvironment()) {
        g_jniConvertUtil.Init(env);
        g_jniFontUtil.Init(env);
    }
    return JNI_VERSION_1_6;
}

extern "C" JNIEXPORT void JNICALL JNI_OnUnload(JavaVM*, void*) {
    g_ani.Exit();
}
