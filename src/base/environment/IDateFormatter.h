#pragma once

#include <cstdint>
#include <string>

namespace qro_base {

class IDateFormatter {
public:
    virtual ~IDateFormatter() = default;

    // Appends a time, formatted with a pattern such as "yyyy-MM-dd". The time is in milliseconds
    // since 1970-01-01 UTC; 0 means now. With `localTime` it is shown in the device's time zone
    // and in the given language ("ko-KR"; empty for the system locale), else in GMT.
    virtual void Format(std::u16string& out, int64_t millis, const std::u16string& pattern,
                        const std::u16string& languageTag, bool localTime) = 0;
};

}  // namespace qro_base
