/*
 * Writes a time by an ICU pattern and appends it to the given text. Local times use the device's
 * time zone and the locale of the language tag; the others use GMT and the default locale with
 * ASCII digits. Before ICU sees the pattern, a Korean era in it is replaced by finished text and
 * digits. When ICU fails, nothing is appended.
 */
#include "platform/icu/ICUDateFormatter.h"

#include "base/environment/Environment.h"
#include "platform/icu/ICUCalendar.h"

#include <unicode/ucal.h>
#include <unicode/udat.h>
#include <unicode/uloc.h>

#include <algorithm>
#include <string_view>

namespace qro_ni {

namespace {

constexpr std::u16string_view GMT = u"GMT";
// Added to the Gregorian year: 2024 becomes 4357.
constexpr int DANGI_YEAR_OFFSET = 2333;

// The calendar of documents in every language.
constexpr char CALENDAR[] = "@calendar=gregorian";

// The ICU locale of a language tag, or of the system when the tag is empty.
std::string localeIdOf(const std::u16string& languageTag) {
    // Without a tag, the language and country of the system are joined, as in
    // "de_DE@calendar=gregorian".
    if (languageTag.empty()) {
        const qro_base::Locale& locale = qro_base::Environment::GetInstance()->GetSystemLocale();
        return locale.GetLanguage() + "_" + locale.GetCountry() + CALENDAR;
    }
    std::string id;
    // Letters beyond ASCII can't be part of a locale ID, and a question mark keeps their place.
    for (const char16_t c : languageTag)
        id += c < 0x80 ? static_cast<char>(c) : '?';
    // Only the first hyphen changes: "ko-KR" becomes "ko_KR".
    if (const size_t hyphen = id.find('-'); hyphen != id.npos)
        id[hyphen] = '_';
    return id + CALENDAR;
}

// Times in GMT are read by machines, which need ASCII digits, whatever the device's language.
std::string machineLocaleId() {
    return std::string(uloc_getDefault()) + CALENDAR + ";numbers=latn";
}

// In milliseconds, with summer time: one hour of each gives 7200000. The moment matters, as the
// offset changes within a year. A failure gives 0, and the day is then that of GMT.
int64_t localOffsetAt(int64_t millis) {
    UErrorCode status = U_ZERO_ERROR;
    UCalendar* calendar = ucal_open(nullptr, 0, nullptr, UCAL_GREGORIAN, &status);
    // ICU's functions do nothing once the status holds an error, so one check at the end is
    // enough.
    ucal_setMillis(calendar, static_cast<double>(millis), &status);
    const int32_t zone = ucal_get(calendar, UCAL_ZONE_OFFSET, &status);
    const int32_t daylight = ucal_get(calendar, UCAL_DST_OFFSET, &status);
    ucal_close(calendar);
    return U_SUCCESS(status) ? int64_t{zone} + daylight : 0;
}

void replaceAll(std::u16string& text, std::u16string_view from, std::u16string_view to) {
    // The search goes on behind the inserted text, which is therefore not searched again.
    for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
}

}  // namespace

void ICUDateFormatter::Format(std::u16string& out, int64_t millis, const std::u16string& pattern,
                              const std::u16string& languageTag, bool localTime) {
    // Zero stands for the present moment.
    const int64_t time = millis ? millis : ICUCalendar().GetCurrentTime();
    std::u16string finalPattern = pattern;
    // The year must be that of the day which is shown.
    UpdatePatternForDangiCal(localTime ? time + localOffsetAt(time) : time, languageTag,
                             finalPattern);

    const std::string localeId = localTime ? localeIdOf(languageTag) : machineLocaleId();
    UErrorCode status = U_ZERO_ERROR;
    // Without a zone, ICU takes the device's own and applies its offset itself. The time is
    // therefore passed unshifted, and the offset above serves the year alone.
    UDateFormat* formatter =
        udat_open(UDAT_PATTERN, UDAT_PATTERN, localeId.c_str(), localTime ? nullptr : GMT.data(),
                  localTime ? 0 : static_cast<int32_t>(GMT.size()), finalPattern.data(),
                  static_cast<int32_t>(finalPattern.size()), &status);
    if (U_FAILURE(status))
        return;

    std::u16string text(256, u'\0');
    int32_t length = udat_format(formatter, static_cast<double>(time), text.data(),
                                 static_cast<int32_t>(text.size()), nullptr, &status);
    // The length is now the one needed. The status must be cleared, or the second call would do
    // nothing. That call leaves no room for a final zero, which is only a warning to ICU.
    if (status == U_BUFFER_OVERFLOW_ERROR) {
        text.resize(static_cast<size_t>(length));
        status = U_ZERO_ERROR;
        length = udat_format(formatter, static_cast<double>(time), text.data(), length, nullptr,
                             &status);
    }
    udat_close(formatter);
    if (U_SUCCESS(status) && length > 0)
        out.append(text, 0, static_cast<size_t>(length));
}

void ICUDateFormatter::UpdatePatternForDangiCal(int64_t millis, const std::u16string& languageTag,
                                                std::u16string& pattern) {
    if (languageTag != u"ko-KR" || pattern.find(u"GG") == pattern.npos)
        return;
    // The longest comes first, as "GG" would match twice in "GGGG" and write the era twice. ICU
    // copies the Korean letters unchanged, since only ASCII letters have a meaning in patterns.
    for (const std::u16string_view era : {u"GGGGG", u"GGGG", u"GGG", u"GG"})
        replaceAll(pattern, era, u"단기");

    ICUCalendar calendar;
    calendar.SetMillis(millis);
    const std::string digits =
        std::to_string(calendar.GetDateField(ICUCalendar::YEAR) + DANGI_YEAR_OFFSET);
    const std::u16string year(digits.begin(), digits.end());
    // The minimum keeps substr from throwing for a year of one digit.
    const std::u16string shortYear = year.substr(std::min<size_t>(2, year.size()));
    // Again the longest first. In 2024, "GG yyyy" ends with 4357 and "GG yy" with 57.
    replaceAll(pattern, u"yyyy", year);
    replaceAll(pattern, u"yyy", year);
    replaceAll(pattern, u"yy", shortYear);
    replaceAll(pattern, u"y", shortYear);
}

}  // namespace qro_ni
