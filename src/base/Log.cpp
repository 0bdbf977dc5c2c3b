#include "base/Log.h"

#include <atomic>
#include <cstdarg>

#ifdef __ANDROID__
#include <android/log.h>
#else
#include <cstdio>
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
    // One call, so that lines of several threads don't mix. It takes no memory, as it is often
    // called where that has run out.
    std::fprintf(stderr, "%c/%s: %s\n", letterOf(priority), tag, text);
}

#endif

}  // namespace qro_base
