#pragma once

#include <cstdint>

struct _JNIEnv;
class _jobject;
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

/// A window in memory, 16 bits a pixel. `standin::HostRegistry` makes one for a surface object.
struct ANativeWindow;

extern "C" {
/// Adds a reference; null for a surface that isn't registered.
ANativeWindow* ANativeWindow_fromSurface(_JNIEnv* env, _jobject* surface);
void ANativeWindow_release(ANativeWindow* window);
/// The two answer 0 for success. A window can be locked once at a time; it is always drawn whole.
int32_t ANativeWindow_lock(ANativeWindow* window, ANativeWindow_Buffer* buffer, ARect* changed);
int32_t ANativeWindow_unlockAndPost(ANativeWindow* window);
}
