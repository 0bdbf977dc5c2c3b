#pragma once

#include <cstdint>

struct _JNIEnv;
class _jobject;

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
    uint32_t stride;
    int32_t format;
    uint32_t flags;
};

/// The bitmap is an object that `standin::HostRegistry` knows. All answer 0 for success.
extern "C" {
int AndroidBitmap_getInfo(_JNIEnv* env, _jobject* bitmap, AndroidBitmapInfo* info);
int AndroidBitmap_lockPixels(_JNIEnv* env, _jobject* bitmap, void** pixels);
int AndroidBitmap_unlockPixels(_JNIEnv* env, _jobject* bitmap);
}
