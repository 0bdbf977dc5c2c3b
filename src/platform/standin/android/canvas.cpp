/*
 * Ties a canvas to a Java bitmap for as long as its handle lives. Creating locks the bitmap and
 * leaves it locked, because the canvas draws straight into its memory; releasing undoes both.
 */
#include "com_qz_standin_BitmapCanvas.h"
#include "platform/standin/android/HostRegistry.h"
#include "platform/standin/android/bitmap.h"
#include "platform/standin/skia/SkCanvas.h"

// The canvases that a host on Linux makes for its bitmaps.

jint Java_com_qz_standin_BitmapCanvas_create(JNIEnv* env, jclass, jobject bitmap) {
    AndroidBitmapInfo info{};
    void* memory = nullptr;
    // The info comes first, so a failure there returns 0 without having taken a lock.
    if (AndroidBitmap_getInfo(env, bitmap, &info) != ANDROID_BITMAP_RESULT_SUCCESS ||
        AndroidBitmap_lockPixels(env, bitmap, &memory) != ANDROID_BITMAP_RESULT_SUCCESS)
        return 0;
    SkBitmap pixels;
    pixels.setConfig(SkBitmap::kARGB_8888_Config, static_cast<int>(info.width),
                     static_cast<int>(info.height), static_cast<int>(info.stride));
    pixels.setPixels(memory);
    return standin::HostRegistry::GetInstance().AddCanvas(new SkCanvas(pixels));
}

void Java_com_qz_standin_BitmapCanvas_release(JNIEnv* env, jclass, jint handle, jobject bitmap) {
    // The canvas goes before the unlock, as it points into the locked memory. An unknown handle
    // gives null, which delete ignores.
    delete standin::HostRegistry::GetInstance().RemoveCanvas(handle);
    AndroidBitmap_unlockPixels(env, bitmap);
}
