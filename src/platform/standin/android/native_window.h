#pragma once

#include <jni.h>

#include <cstdint>

struct ARect;

enum ANativeWindowFormat : int32_t { WINDOW_FORMAT_RGB_565 = 4 };

struct ANativeWindow_Buffer {
    int32_t width;
    int32_t height;
    /// The length of a row in pixels.
    int32_t stride;
    int32_t format;
    void* bits;
};

/// A way to the pixels of the host's `android.view.Surface`, which has 16 bits a pixel.
struct ANativeWindow;

extern "C" {
/// To be released by the caller, on a thread of the host; null for a null surface.
ANativeWindow* ANativeWindow_fromSurface(JNIEnv* env, jobject surface);
void ANativeWindow_release(ANativeWindow* window);
/// The two answer 0 for success. A surface can be locked once at a time; it is always drawn whole.
int32_t ANativeWindow_lock(ANativeWindow* window, ANativeWindow_Buffer* buffer, ARect* changed);
int32_t ANativeWindow_unlockAndPost(ANativeWindow* window);
}
