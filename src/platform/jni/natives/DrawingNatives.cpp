/*
 * Draws a document onto one of three targets of the host, a bitmap, a canvas or a surface, and
 * writes its pages to PDF. Each drawing call wraps its target in a canvas the engine understands,
 * then ends in g_ani.Draw with a rectangle and the size of the view. The targets are held by local
 * objects, so their order of declaration settles the order of clean-up. Both exports of a page
 * list share savePages, and requests turned down here return one common code.
 */
#include "com_qz_ni_NativeInterface.h"
#include "com_qz_velmoro_ni_AndroidInterface.h"
#include "fonts/FontManager.h"
#include "platform/graphics/SkiaCanvas.h"
#include "platform/graphics/WritePDFExport.h"
#include "platform/jni/AndroidCancelSignal.h"
#include "platform/jni/HostBitmapCanvas.h"
#include "platform/jni/NativeCanvas.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "platform/standin/android/native_window.h"
#include "platform/standin/skia/SkCanvas.h"

// Draws the view of a document on what the phone shows, and exports pages.

using namespace qro_ni;
using qro_common::FontManager;

void Java_com_qz_velmoro_ni_AndroidInterface_drawWithBitmap(JNIEnv* env, jobject, jint moduleType,
                                                            jint docId, jobject bitmap, jfloat x,
                                                            jfloat y, jfloat width, jfloat height,
                                                            jfloat viewWidth, jfloat viewHeight) {
    perform(env, [&] {
        const HostBitmapCanvas canvas(env, bitmap);
        if (!canvas)
            return;
        // Has to be a named local: it lasts until Draw has returned and goes away before the
        // canvas it was made with.
        const DefaultPaint paint(*canvas);
        g_ani.Draw(moduleType, docId, *canvas, x, y, width, height, viewWidth, viewHeight);
    });
}

void Java_com_qz_velmoro_ni_AndroidInterface_drawWithCanvas(JNIEnv* env, jobject, jint moduleType,
                                                            jint docId, jobject canvas, jint x,
                                                            jint y, jint width, jint height,
                                                            jint viewWidth, jint viewHeight) {
    perform(env, [&] {
        SkCanvas* native = findNativeCanvas(env, canvas);
        if (!native || !FontManager::instance)
            return;
        // The wrapper draws straight on the canvas that the host passed, and no DefaultPaint is
        // made for it, unlike for the other two targets.
        SkiaCanvas wrapper(*FontManager::instance, native, true, 1);
        g_ani.Draw(moduleType, docId, wrapper, static_cast<float>(x), static_cast<float>(y),
                   static_cast<float>(width), static_cast<float>(height),
                   static_cast<float>(viewWidth), static_cast<float>(viewHeight));
    });
}

void Java_com_qz_velmoro_ni_AndroidInterface_drawWithSurface(JNIEnv* env, jobject, jint moduleType,
                                                             jint docId, jobject surface, jint x,
                                                             jint y, jint width, jint height) {
    perform(env, [&] {
        if (!surface || !FontManager::instance)
            return;
        // ANativeWindow_fromSurface takes a reference, which the deleter gives back on every way
        // out. Declared before shown, window is destroyed after it, so the buffer is posted while
        // the window is still held.
        const std::unique_ptr<ANativeWindow, decltype(&ANativeWindow_release)> window(
            ANativeWindow_fromSurface(env, surface), &ANativeWindow_release);
        ANativeWindow_Buffer buffer{};
        // A failed lock must not be followed by an unlock, so shown is made only after this check.
        if (!window || ANativeWindow_lock(window.get(), &buffer, nullptr) != 0)
            return;
        const std::unique_ptr<ANativeWindow, decltype(&ANativeWindow_unlockAndPost)> shown(
            window.get(), &ANativeWindow_unlockAndPost);
        constexpr int BYTES_PER_PIXEL = 2;
        SkBitmap bitmap;
        // The stride counts pixels, and Skia wants bytes: a buffer 720 wide with a stride of 736
        // gives rows of 1472 bytes, not 1440.
        bitmap.setConfig(SkBitmap::kRGB_565_Config, buffer.width, buffer.height,
                         buffer.stride * BYTES_PER_PIXEL);
        // Nothing is copied: Skia paints in the window's own memory, which is valid only until
        // shown unlocks it. The bitmap and both canvases are declared later than shown and so are
        // gone by then.
        bitmap.setPixels(buffer.bits);
        SkCanvas native(bitmap);
        SkiaCanvas canvas(*FontManager::instance, &native, true, 1);
        const DefaultPaint paint(canvas);
        // The view takes the size of the locked buffer, as the host passes none here.
        g_ani.Draw(moduleType, docId, canvas, static_cast<float>(x), static_cast<float>(y),
                   static_cast<float>(width), static_cast<float>(height),
                   static_cast<float>(buffer.width), static_cast<float>(buffer.height));
    });
}

jboolean Java_com_qz_velmoro_ni_AndroidInterface_isFontUpdated(JNIEnv* env, jobject) {
    return answer(env, jboolean(), &FontManager::IsModified);
}

void Java_com_qz_velmoro_ni_AndroidInterface_updateFont(JNIEnv* env, jobject) {
    perform(env, &FontManager::Initialize, true);
}

namespace {

// Goes through the same conversion as the exporter's own results, so the host reads one set of
// codes.
const jint NOT_EXPORTED = changeFilterValue(STATUS::NO_PAGES);

jint savePages(JNIEnv* env, jint moduleType, jint docId, jstring path, jintArray numbers,
               jboolean async, std::unique_ptr<qro_ctrl::ICancelSignal> cancel) {
    const auto file = readUtf8(env, path);
    if (!file || !numbers)
        return NOT_EXPORTED;
    std::vector<int> pages(static_cast<size_t>(env->GetArrayLength(numbers)));
    env->GetIntArrayRegion(numbers, 0, static_cast<jsize>(pages.size()), pages.data());
    // One negative number rejects the whole list: {0, 4, -1} exports nothing, not two pages. An
    // empty list passes this check.
    if (std::ranges::any_of(pages, [](int page) { return page < 0; }))
        return NOT_EXPORTED;
    // release gives up ownership, so writeSaveAsPDF receives the signal as a bare pointer. On the
    // early returns above, the unique_ptr deletes it instead.
    return changeFilterValue(
        writeSaveAsPDF(g_ani, moduleType, docId, file->c_str(), pages, async, cancel.release()));
}

}  // namespace

jint Java_com_qz_velmoro_ni_AndroidInterface_savePDFPages(JNIEnv* env, jobject, jint moduleType,
                                                          jint docId, jstring path, jintArray pages,
                                                          jboolean async, jobject cancellation) {
    return answer(env, NOT_EXPORTED, [&] {
        return savePages(env, moduleType, docId, path, pages, async,
                         std::make_unique<AndroidCancelSignal>(env, cancellation));
    });
}

jint Java_com_qz_ni_NativeInterface_saveAsPDFPage(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jstring path, jintArray pages, jboolean async) {
    return answer(env, NOT_EXPORTED,
                  [&] { return savePages(env, moduleType, docId, path, pages, async, nullptr); });
}

jint Java_com_qz_ni_NativeInterface_saveAsPDF(JNIEnv* env, jobject, jint moduleType, jint docId,
                                              jstring path, jint from, jint to, jboolean async) {
    return answer(env, NOT_EXPORTED, [&]() -> jint {
        const auto file = readUtf8(env, path);
        // A null path, a bound below zero and a document that is not open all give the same code,
        // before the exporter is called.
        if (!file || from < 0 || to < 0 || !OpenDocument(docId))
            return NOT_EXPORTED;
        return changeFilterValue(
            writeSaveAsPDF(g_ani, moduleType, docId, file->c_str(), from, to, async, nullptr));
    });
}
