#pragma once

#include <cstdint>
#include <string>

// Times are milliseconds since 1970-01-01 UTC.
namespace qro_common {

// 0 without a platform that knows it.
int64_t getCurrentTime();

// Reads "yyyy-MM-ddTHH:mm:ss" followed by "Z" or an offset such as "+09:00"; 0 for anything else.
// A fraction of a second may stand between them and is left out.
int64_t getUTCTimeFromW3CDTF(const std::u16string& text);
// Appends such a text, in UTC. False without a platform that formats dates.
bool getW3CDTFFromUTCTime(std::u16string& out, int64_t time);

// Appends the time, formatted with a word processor's date picture ("M/d/yyyy h:mm am/pm"). The
// locale is a tag such as "ko-KR", empty for the system's; without `localTime` it is in UTC.
void applyDateFormat(std::u16string& out, int64_t time, const std::u16string& picture,
                     const std::u16string& locale, bool localTime);

// Appends the date picture as a pattern of the platform's date formatter.
void convertMSToICUDatePattern(std::u16string& out, const std::u16string& picture);

}  // namespace qro_common
