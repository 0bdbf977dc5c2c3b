/*
 * Starts the engine for the Java host and takes over its settings: locales, folders, the
 * application name and display values. The setup in load runs once per process, guarded by
 * g_loaded; a repeated load only calls FindAgain on the host objects, the counterpart of the
 * Release calls in unload. The settings go into the Environment singleton, where a folder or name
 * is kept from the first call that brings one, while locales are set again by each call with a
 * usable tag. Apart from unload, the entry points do their work inside perform.
 */
#include <algorithm>

#include "base/environment/Environment.h"
#include "base/io/File.h"
#include "com_qz_ni_NativeInterface.h"
#include "drawing/filter/drawingml/ChartExporter.h"
#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "platform/host/HostCharts.h"
#include "platform/jni/AndroidChartManager.h"
#include "platform/jni/AndroidMemoryChecker.h"
#include "platform/jni/AndroidNativeInterface.h"
#include "platform/jni/HostCall.h"
#include "platform/jni/HostStrings.h"
#include "platform/jni/JavaNativeEventNotifier.h"
#include "platform/jni/JavaNumberFormat.h"
#include "platform/jni/Library.h"

// What the host says before it opens documents.

using namespace qro_ni;
using qro_base::Environment;

namespace {

// The null test matters on the first load, which comes through here before connectHost has created
// its host objects.
template <typename Function>
void forEachHostObject(const Function& function) {
    for (HostObject* object : {nativeInterfaceGlue, nativeInterfaceFontGlue,
                               nativeInterfaceChartManagerGlue, numberFormatGlue}) {
        if (object)
            function(*object);
    }
}

// Makes what calls the host, and gives it away for good when the host has what it needs.
template <typename Service, typename Install>
void connect(JNIEnv* env, HostObject*& host, const char* className, const Install& install) {
    // The parameter is a reference to the global pointer, so the object stays registered there
    // even if the checks below fail, and later FindAgain and Release calls still reach it.
    host = new HostObject(env, className);
    auto service = std::make_unique<Service>(env, *host);
    // If either check fails, install isn't called, the engine's pointer keeps its earlier value
    // and the unique_ptr deletes the service. On success release() gives up ownership, so whatever
    // install stores is no longer deleted here.
    if (host->IsValid() && service->IsValid())
        install(service.release());
}

// The connections don't depend on each other: when one turns out invalid, the next is still tried.
void connectHost(JNIEnv* env) {
    connect<JavaNativeEventNotifier>(env, nativeInterfaceGlue, "com/qz/ni/NativeInterface",
                                     [](auto* notifier) { g_ani.SetEventNotifier(notifier); });
    connect<JavaNumberFormat>(env, numberFormatGlue, "com/qz/velmoro/write/ni/util/NumberFormat",
                              [](auto* format) { qro_common::NumberFormat::instance = format; });
    connect<AndroidChartManager>(
        env, nativeInterfaceChartManagerGlue,
        "com/qz/velmoro/calcchart/filter/xlsx/NativeWriteChartImporter",
        [](auto* charts) { qro_drawing_ctrl::ChartManager::instance = charts; });
}

using LocaleSetter = void (Environment::*)(const qro_base::Locale&);

// Without a tag the locale stays as it is.
void setLocale(JNIEnv* env, jstring tag, LocaleSetter set) {
    // A tag that can't be read and an empty tag both end up as "" and leave through the same
    // return.
    const std::string text = readUtf8(env, tag).value_or("");
    if (text.empty())
        return;
    // Create may answer null for a tag, and then the current locale stays too. The object is
    // deleted when this function returns, so a setter must not keep its address.
    const std::unique_ptr<qro_base::Locale> locale(qro_base::Locale::Create(text.c_str()));
    if (locale)
        (Environment::GetInstance()->*set)(*locale);
}

// Each tag counts by itself: with "en-US" for the system and null for the other two, only the
// system locale is set.
void setLocales(JNIEnv* env, jstring system, jstring application, jstring ui) {
    setLocale(env, system, &Environment::SetSystemLocale);
    setLocale(env, application, &Environment::SetApplicationLocale);
    setLocale(env, ui, &Environment::SetUILocale);
}

// The first folder that the host names stays for good. Answers it when that's this one.
const std::string* setFolder(JNIEnv* env, jstring path,
                             const std::string* (Environment::*get)() const,
                             void (Environment::*set)(std::string*)) {
    Environment& environment = *Environment::GetInstance();
    std::string folder = readUtf8(env, path).value_or("");
    // Null tells the caller that nothing was stored, either for lack of a path or because a folder
    // is already set. After "/a", a call with "/b" ends here and "/a/" remains.
    if (folder.empty() || (environment.*get)())
        return nullptr;
    // Stored folders end in a slash, so a file name can be appended directly: "/data/files"
    // becomes "/data/files/", and "/" stays as it is.
    if (!folder.ends_with('/'))
        folder += '/';
    (environment.*set)(new std::string(std::move(folder)));
    return (environment.*get)();
}

}  // namespace

jboolean Java_com_qz_ni_NativeInterface_load(JNIEnv* env, jobject, jint resolution, jint firstValue,
                                             jint secondValue, jstring systemLocale,
                                             jstring applicationLocale, jstring uiLocale) {
    perform(env, [&] {
        // A phone keeps the process after the application's goodbye, and the engine in it.
        forEachHostObject([env](HostObject& object) { object.FindAgain(env); });
        // Past this point things are allocated and installed in globals, so a second run would
        // replace services that the engine already uses.
        if (g_loaded)
            return;
        StartUp();
        connectHost(env);
        setLocales(env, systemLocale, applicationLocale, uiLocale);
        Environment& environment = *Environment::GetInstance();
        // Zero or a negative number leaves the resolution untouched. The limit is applied before
        // the cast: 70000 becomes 65535, where the cast alone would wrap it to 4464.
        if (resolution > 0)
            environment.SetScreenResolution(
                static_cast<uint16_t>(std::min(resolution, UINT16_MAX)));
        environment.SetDisplayValues(static_cast<uint16_t>(firstValue),
                                     static_cast<uint16_t>(secondValue));
        environment.SetMemoryChecker(new AndroidMemoryChecker(env));
        // Without it, documents would be saved without their charts.
        qro_drawing_filter::ChartExporter::instance = new qro_host::HostCharts;
        // Set last, so a setup that an exception cuts short doesn't count as loaded.
        g_loaded = true;
    });
    return JNI_TRUE;
}

// Leaves g_loaded, the services and the host object pointers in place; a later load depends on
// them to go on without a new setup.
void Java_com_qz_ni_NativeInterface_unload(JNIEnv*, jobject) {
    forEachHostObject([](HostObject& object) { object.Release(); });
}

void Java_com_qz_ni_NativeInterface_setFileStoragePath(JNIEnv* env, jobject, jstring folder) {
    perform(env, [&] {
        // The path is non-null only if this call stored it, so a repeated call doesn't check the
        // folder again.
        if (const std::string* path = setFolder(env, folder, &Environment::GetFileStoragePath,
                                                &Environment::SetFileStoragePath))
            qro_base::confirmFilePathExists(path->c_str());
    });
}

void Java_com_qz_ni_NativeInterface_setConstantFileStoragePath(JNIEnv* env, jobject,
                                                               jstring folder) {
    perform(env, [&] {
        // The answer is dropped: unlike the file storage and clipboard folders, this one isn't
        // passed to confirmFilePathExists.
        setFolder(env, folder, &Environment::GetConstantFileStoragePath,
                  &Environment::SetConstantFileStoragePath);
    });
}

void Java_com_qz_ni_NativeInterface_setClipboardPath(JNIEnv* env, jobject, jstring folder) {
    perform(env, [&] {
        if (const std::string* path = setFolder(env, folder, &Environment::GetClipboardPath,
                                                &Environment::SetClipboardPath))
            qro_base::confirmFilePathExists(path->c_str());
    });
}

void Java_com_qz_ni_NativeInterface_setApplicationName(JNIEnv* env, jobject, jstring name) {
    perform(env, [&] {
        Environment& environment = *Environment::GetInstance();
        // The first name stays. Both tests ask whether a string exists, not whether it has
        // characters, so an empty name that was read counts as one.
        if (const auto text = readUtf8(env, name); text && !environment.GetApplicationName())
            environment.SetApplicationName(new std::string(*text));
    });
}

void Java_com_qz_ni_NativeInterface_setLocale(JNIEnv* env, jobject, jstring systemLocale,
                                              jstring applicationLocale, jstring uiLocale) {
    perform(env, [&] {
        setLocales(env, systemLocale, applicationLocale, uiLocale);
        // Comes after the locales so that the update follows the change. The font manager may be
        // null, and then only the locales are set.
        if (qro_common::FontManager* fonts = qro_common::FontManager::instance)
            fonts->UpdateUILangCode();
    });
}

void Java_com_qz_ni_NativeInterface_setSystemLocale(JNIEnv* env, jobject, jstring locale) {
    perform(env, [&] { setLocale(env, locale, &Environment::SetSystemLocale); });
}

void Java_com_qz_ni_NativeInterface_setApplicationLocale(JNIEnv* env, jobject, jstring locale) {
    perform(env, [&] { setLocale(env, locale, &Environment::SetApplicationLocale); });
}

void Java_com_qz_ni_NativeInterface_setUILocale(JNIEnv* env, jobject, jstring locale) {
    perform(env, [&] { setLocale(env, locale, &Environment::SetUILocale); });
}
