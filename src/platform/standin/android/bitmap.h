/*
 * Declares the bitmap calls with their formats and result codes. The caller supplies the
 * AndroidBitmapInfo and the pointer that the calls fill in.
 */
#pragma once

#include <jni.h>

#include <cstdint>

enum AndroidBitmapFormat : int {
    ANDROID_BITMAP_FORMAT_NONE = 0,
    ANDROID_BITMAP_FORMAT_RGBA_8888 = 1,
    ANDROID_BITMAP_FORMAT_RGB_565 = 4,
    ANDROID_BITMAP_FORMAT_RGBA_4444 = 7,
    ANDROID_BITMAP_FORMAT_A_8 = 8,
};

enum AndroidBitmapResult : int {
    ANDROID_BITMAP_RESULT_SUCCESS = 0,
    ANDROID_BITMAP_RESULT_BAD_PARAMETER = -1,
};

struct AndroidBitmapInfo {
    uint32_t width;
    uint32_t height;
    // Bytes from one row to the next, which may exceed the width times the pixel size.
    uint32_t stride;
    // Holds an AndroidBitmapFormat value as a plain integer.
    int32_t format;
    uint32_t flags;
};

/// The bitmap is the host's `android.graphics.Bitmap`. All answer 0 for success.
extern "C" {
int AndroidBitmap_getInfo(JNIEnv* env, jobject bitmap, AndroidBitmapInfo* info);
int AndroidBitmap_lockPixels(JNIEnv* env, jobject bitmap, void** pixels);
int AndroidBitmap_unlockPixels(JNIEnv* env, jobject bitmap);
}
