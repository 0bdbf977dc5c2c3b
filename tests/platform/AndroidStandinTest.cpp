#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "platform/standin/android/HostRegistry.h"
#include "platform/standin/android/log.h"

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

}  // namespace
