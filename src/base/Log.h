#pragma once

namespace qro_base {

// The numbers are those of the device's log.
enum class LogPriority : int { Debug = 3, Info = 4, Warning = 5, Error = 6 };

// The tag of timings and milestones.
inline constexpr char PROFILE_TAG[] = "QRO-NATIVE-PROFILE";

// Writes one line, formatted as by printf.
void Log(LogPriority priority, const char* tag, const char* format, ...)
    __attribute__((format(printf, 3, 4)));

// Programs that talk to people on standard error turn the log off.
void SetLogging(bool on);

} // namespace qro_base
