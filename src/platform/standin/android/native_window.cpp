#include "platform/standin/android/native_window.h"

#include "platform/standin/android/HostRegistry.h"
#include "platform/standin/android/HostWindow.h"

extern "C" ANativeWindow* ANativeWindow_fromSurface(_JNIEnv*, _jobject* surface) {
    return standin::HostRegistry::GetInstance().AcquireWindow(surface);
}

extern "C" void ANativeWindow_release(ANativeWindow* window) {
    if (window && --window->references == 0) {
        delete window;
    }
}

extern "C" int32_t ANativeWindow_lock(ANativeWindow* window, ANativeWindow_Buffer* buffer, ARect*) {
    if (!window || !buffer || window->isLocked.exchange(true)) {
        return -1;
    }
    *buffer = {window->width, window->height, window->width, WINDOW_FORMAT_RGB_565,
               window->pixels.data()};
    return 0;
}

extern "C" int32_t ANativeWindow_unlockAndPost(ANativeWindow* window) {
    if (!window || !window->isLocked.exchange(false)) {
        return -1;
    }
    ++window->posts;
    return 0;
}
