/*
 * Formats a log message and passes it to the hook, or to standard error when none is set. The hook
 * is shared by all threads and guarded by its own mutex.
 */
#include "platform/standin/android/log.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>
#include <string>
#include <utility>

namespace {

struct Hook {
    std::mutex mutex;
    standin::LogHook function;
};

Hook& hook() {
    // Never destroyed, so destructors of static objects can still log while the process ends.
    static auto* instance = new Hook;
    return *instance;
}

std::string formatText(const char* format, va_list arguments) {
    va_list again;
    // The measuring call below uses up its argument list, so the writing call needs a copy.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    std::string text(length > 0 ? static_cast<size_t>(length) : 0, '\0');
    if (length > 0) {
        std::vsnprintf(text.data(), text.size() + 1, format, again);
    }
    va_end(again);
    return text;
}

}  // namespace

extern "C" int __android_log_print(int priority, const char* tag, const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const std::string message = formatText(format, arguments);
    va_end(arguments);

    standin::LogHook function;
    {
        const std::lock_guard lock(hook().mutex);
        // Copied out so that the hook runs without the lock: it may log or call SetLogHook itself
        // without a deadlock.
        function = hook().function;
    }
    if (function) {
        function(priority, tag ? tag : "", message.c_str());
    } else {
        // Indexed by priority: 4 gives I. The values 0 and 1 have no letter of their own.
        constexpr char kLetters[] = "??VDIWEF";
        const char letter =
            priority >= 0 && priority <= ANDROID_LOG_FATAL ? kLetters[priority] : '?';
        std::fprintf(stderr, "%c/%s: %s\n", letter, tag ? tag : "", message.c_str());
    }
    return static_cast<int>(message.size());
}

void standin::SetLogHook(LogHook function) {
    const std::lock_guard lock(hook().mutex);
    hook().function = std::move(function);
}
