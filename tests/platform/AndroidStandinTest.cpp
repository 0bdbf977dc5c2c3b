#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "platform/standin/android/HostRegistry.h"
#include "platform/standin/android/HostWindow.h"
#include "platform/standin/android/log.h"
#include "platform/standin/skia/SkCanvas.h"

namespace {

TEST(AndroidLog, FormatsLinesOfAnyLength) {
    std::vector<std::string> lines;
    standin::SetLogHook([&](int priority, const char* tag, const char* message) {
        lines.push_back(std::to_string(priority) + tag + message);
    });
    const std::string text(5000, 'x');
    EXPECT_EQ(__android_log_print(ANDROID_LOG_ERROR, "Tag", "%s %d", text.c_str(), 7), 5002);
    standin::SetLogHook({});
    EXPECT_EQ(lines, std::vector{"6Tag" + text + " 7"});

    testing::internal::CaptureStderr();
    __android_log_print(ANDROID_LOG_ERROR, "Tag", "back to %s", "normal");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "E/Tag: back to normal\n");
}

TEST(AndroidBitmap, IsFoundByItsObject) {
    int stand = 0;
    auto* object = reinterpret_cast<_jobject*>(&stand);
    uint32_t pixels[6] = {};
    AndroidBitmapInfo info{};
    void* locked = nullptr;
    EXPECT_NE(AndroidBitmap_getInfo(nullptr, object, &info), 0);
    EXPECT_NE(AndroidBitmap_lockPixels(nullptr, object, &locked), 0);

    standin::HostRegistry& registry = standin::HostRegistry::GetInstance();
    registry.AddBitmap(object, {3, 2, 12, ANDROID_BITMAP_FORMAT_RGBA_8888, 0}, pixels);
    EXPECT_EQ(AndroidBitmap_getInfo(nullptr, object, &info), 0);
    EXPECT_EQ(info.width, 3u);
    EXPECT_EQ(info.stride, 12u);
    EXPECT_EQ(AndroidBitmap_lockPixels(nullptr, object, &locked), 0);
    EXPECT_EQ(locked, pixels);
    EXPECT_EQ(registry.FindBitmap(object)->locks, 1);
    EXPECT_EQ(AndroidBitmap_unlockPixels(nullptr, object), 0);
    EXPECT_NE(AndroidBitmap_unlockPixels(nullptr, object), 0);
    registry.RemoveBitmap(object);
    EXPECT_NE(AndroidBitmap_getInfo(nullptr, object, &info), 0);
}

// A surface is drawn on as the engine does it: 16-bit pixels with tightly packed rows.
TEST(AndroidWindow, ShowsWhatIsDrawnAndPosted) {
    int stand = 0;
    auto* surface = reinterpret_cast<_jobject*>(&stand);
    EXPECT_EQ(ANativeWindow_fromSurface(nullptr, surface), nullptr);
    standin::HostRegistry& registry = standin::HostRegistry::GetInstance();
    const ANativeWindow* shown = registry.AddWindow(surface, 5, 3);

    ANativeWindow* window = ANativeWindow_fromSurface(nullptr, surface);
    ANativeWindow_Buffer buffer{};
    ASSERT_EQ(ANativeWindow_lock(window, &buffer, nullptr), 0);
    EXPECT_NE(ANativeWindow_lock(window, &buffer, nullptr), 0);
    SkBitmap bitmap;
    bitmap.setConfig(SkBitmap::kRGB_565_Config, buffer.width, buffer.height, buffer.width * 2);
    bitmap.setPixels(buffer.bits);
    SkCanvas canvas(bitmap);
    canvas.drawColor(0xFFFFFFFF);
    canvas.clipRect({4, 2, 5, 3});
    canvas.drawColor(0xFF0000FF);
    EXPECT_EQ(ANativeWindow_unlockAndPost(window), 0);
    ANativeWindow_release(window);

    EXPECT_EQ(shown->posts, 1);
    EXPECT_EQ(shown->pixels[13], 0xFFFF);
    EXPECT_EQ(shown->pixels[14], 0x001F);
    registry.RemoveWindow(surface);

    const int32_t handle = registry.AddCanvas(&canvas);
    EXPECT_EQ(registry.FindCanvas(handle), &canvas);
    registry.RemoveCanvas(handle);
    EXPECT_EQ(registry.FindCanvas(handle), nullptr);
}

}  // namespace
