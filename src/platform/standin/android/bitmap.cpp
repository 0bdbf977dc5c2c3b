#include "platform/standin/android/bitmap.h"

#include "platform/standin/android/HostRegistry.h"

using standin::HostRegistry;

extern "C" int AndroidBitmap_getInfo(_JNIEnv*, _jobject* bitmap, AndroidBitmapInfo* info) {
    const auto found = HostRegistry::GetInstance().FindBitmap(bitmap);
    if (!found || !info) {
        return ANDROID_BITMAP_RESULT_BAD_PARAMETER;
    }
    *info = found->info;
    return ANDROID_BITMAP_RESULT_SUCCESS;
}

extern "C" int AndroidBitmap_lockPixels(_JNIEnv*, _jobject* bitmap, void** pixels) {
    void* locked = HostRegistry::GetInstance().LockBitmap(bitmap);
    if (pixels) {
        *pixels = locked;
    }
    return locked ? ANDROID_BITMAP_RESULT_SUCCESS : ANDROID_BITMAP_RESULT_BAD_PARAMETER;
}

extern "C" int AndroidBitmap_unlockPixels(_JNIEnv*, _jobject* bitmap) {
    return HostRegistry::GetInstance().UnlockBitmap(bitmap) ? ANDROID_BITMAP_RESULT_SUCCESS
                                                            : ANDROID_BITMAP_RESULT_BAD_PARAMETER;
}
