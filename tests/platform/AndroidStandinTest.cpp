/*
 * Checks that the Android log used off the phone formats long lines whole and hands them to a
 * hook, or to standard error once the hook is empty.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "platform/standin/android/log.h"

namespace {

TEST(AndroidLog, FormatsLinesOfAnyLength) {
    std::vector<std::string> lines;
    standin::SetLogHook([&](int priority, const char* tag, const char* message) {
        lines.push_back(std::to_string(priority) + tag + message);
    });
    const std::string text(5000, 'x');
    // 5000 letters, a blank and one digit make 5002.
    EXPECT_EQ(__android_log_print(ANDROID_LOG_ERROR, "Tag", "%s %d", text.c_str(), 7), 5002);
    standin::SetLogHook({});
    EXPECT_EQ(lines, std::vector{"6Tag" + text + " 7"});

    testing::internal::CaptureStderr();
    __android_log_print(ANDROID_LOG_ERROR, "Tag", "back to %s", "normal");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "E/Tag: back to normal\n");
}

}  // namespace
