#pragma once

#include <functional>

enum android_LogPriority : int {
    ANDROID_LOG_VERBOSE = 2,
    ANDROID_LOG_DEBUG = 3,
    ANDROID_LOG_INFO = 4,
    ANDROID_LOG_WARN = 5,
    ANDROID_LOG_ERROR = 6,
    ANDROID_LOG_FATAL = 7,
};

/// Writes a line to standard error; returns the number of bytes of the message.
extern "C" int __android_log_print(int priority, const char* tag, const char* format, ...)
    __attribute__((format(printf, 3, 4)));

namespace standin {

using LogHook = std::function<void(int priority, const char* tag, const char* message)>;

/// Takes the lines in place of standard error; an empty hook gives them back. For tests.
void SetLogHook(LogHook hook);

}  // namespace standin
