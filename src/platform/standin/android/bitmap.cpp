/*
 * Answers the bitmap calls from the fields of the host's Java object. Pixels live in a direct
 * buffer, so locking copies nothing: it hands out the buffer's address and raises lockCount, which
 * unlocking lowers again. Null arguments are refused before any JNI call.
 */
#include "platform/standin/android/bitmap.h"

#include "platform/standin/android/HostFields.h"

extern "C" int AndroidBitmap_getInfo(JNIEnv* env, jobject bitmap, AndroidBitmapInfo* info) {
    if (!bitmap || !info)
        return ANDROID_BITMAP_RESULT_BAD_PARAMETER;
    const standin::HostFields fields(env, bitmap);
    *info = {static_cast<uint32_t>(fields.GetInt("width")),
             static_cast<uint32_t>(fields.GetInt("height")),
             static_cast<uint32_t>(fields.GetInt("stride")), fields.GetInt("format"), 0};
    return ANDROID_BITMAP_RESULT_SUCCESS;
}

extern "C" int AndroidBitmap_lockPixels(JNIEnv* env, jobject bitmap, void** pixels) {
    if (!bitmap || !pixels)
        return ANDROID_BITMAP_RESULT_BAD_PARAMETER;
    const standin::HostFields fields(env, bitmap);
    *pixels = fields.GetMemory("pixels");
    // The count lives in the Java object, so it outlasts this call and the host can see whether
    // locks and unlocks balance.
    fields.SetInt("lockCount", fields.GetInt("lockCount") + 1);
    return ANDROID_BITMAP_RESULT_SUCCESS;
}

extern "C" int AndroidBitmap_unlockPixels(JNIEnv* env, jobject bitmap) {
    if (!bitmap)
        return ANDROID_BITMAP_RESULT_BAD_PARAMETER;
    const standin::HostFields fields(env, bitmap);
    fields.SetInt("lockCount", fields.GetInt("lockCount") - 1);
    return ANDROID_BITMAP_RESULT_SUCCESS;
}
