#include "base/Log.h"

#include <atomic>
#include <cstdarg>

#ifdef __ANDROID__
#include <android/log.h>
#else
#include <cstdio>
#include <string>
#endif

namespace qro_base {

static std::atomic<bool> isLogging = true;

void SetLogging(bool on) {
    isLogging = on;
}

#ifdef __ANDROID__

void Log(LogPriority priority, const char* tag, const char* format, ...) {
    if (!isLogging)
        return;
    va_list arguments;
    va_start(arguments, format);
    __android_log_vprint(static_cast<int>(priority), tag, format, arguments);
    va_end(arguments);
}

#else

namespace {

char letterOf(LogPriority priority) {
    switch (priority) {
    case LogPriority::Debug:
        return 'D';
    case LogPriority::Info:
        return 'I';
    case LogPriority::Warning:
        return 'W';
    case LogPriority::Error:
        return 'E';
    }
    return '?';
}

}  // namespace

void Log(LogPriority priority, const char* tag, const char* format, ...) {
    if (!isLogging)
        return;
    char text[1024];  // longer lines are cut off
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof(text), format, arguments);
    va_end(arguments);

    std::string line{letterOf(priority), '/'};
    line.append(tag).append(": ").append(text).append("\n");
    // One call, so that lines of several threads don't mix.
    std::fwrite(line.data(), 1, line.size(), stderr);
}

#endif

}  // namespace qro_base
