/*
 * Implements the window calls on top of a Java surface, whose fields hold its size, lock flag and
 * pixels. Lock hands out the address of the pixels, and unlockAndPost ends the lock and counts the
 * picture.
 */
#include "platform/standin/android/native_window.h"

#include "platform/standin/android/HostFields.h"

struct ANativeWindow {
    JNIEnv* env;
    jobject surface;  // a global reference
};

extern "C" ANativeWindow* ANativeWindow_fromSurface(JNIEnv* env, jobject surface) {
    // The global reference keeps the surface alive after the native call that passed it in has
    // returned.
    return surface ? new ANativeWindow{env, env->NewGlobalRef(surface)} : nullptr;
}

extern "C" void ANativeWindow_release(ANativeWindow* window) {
    // Uses the env stored at creation, and a JNIEnv is valid on its own thread only.
    window->env->DeleteGlobalRef(window->surface);
    delete window;
}

extern "C" int32_t ANativeWindow_lock(ANativeWindow* window, ANativeWindow_Buffer* buffer, ARect*) {
    const standin::HostFields fields(window->env, window->surface);
    // A second lock fails here and leaves the caller's buffer as it was.
    if (fields.GetBool("isLocked"))
        return -1;
    fields.SetBool("isLocked", true);
    *buffer = {fields.GetInt("width"), fields.GetInt("height"), fields.GetInt("stride"),
               WINDOW_FORMAT_RGB_565, fields.GetMemory("pixels")};
    return 0;
}

extern "C" int32_t ANativeWindow_unlockAndPost(ANativeWindow* window) {
    const standin::HostFields fields(window->env, window->surface);
    if (!fields.GetBool("isLocked"))
        return -1;
    fields.SetBool("isLocked", false);
    fields.SetInt("postCount", fields.GetInt("postCount") + 1);
    return 0;
}
