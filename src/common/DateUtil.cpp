/*
 * Converts between millisecond times, W3CDTF texts and date pictures. Clock, calendar and
 * formatter come from the platform's Environment, and where a factory or formatter is absent the
 * functions answer 0 or append nothing. Reading a text checks its fields at fixed positions and
 * then subtracts the zone's offset. Formatting first turns the picture into the platform's
 * pattern, run by run, and hands that to the formatter.
 */
#include "common/DateUtil.h"

#include <algorithm>
#include <memory>
#include <string_view>

#include "base/characters/NumberText.h"
#include "base/environment/Environment.h"

namespace qro_common {

namespace {

constexpr int64_t MILLIS_PER_MINUTE = 60000;

// The number in the text from `start` on, when `separator` follows it.
bool ReadField(const std::u16string& text, size_t start, size_t length, char16_t separator,
               int& value) {
    // The size is tested first, so neither the separator nor the digits are read behind the end.
    // For the month in "2024-05-17T", start 5 and length 2 need a '-' at 7.
    if (text.size() <= start + length || text[start + length] != separator)
        return false;
    value = qro_base::atoi_utf16_2(text.data() + start, length);
    return true;
}

// Where the time zone stands: after the seconds and an optional fraction of them.
size_t FindZone(const std::u16string& text) {
    // The length of "2024-05-17T08:30:15".
    constexpr size_t SECONDS_END = 19;
    if (text.size() <= SECONDS_END || text[SECONDS_END] != u'.')
        return SECONDS_END;
    // When digits run to the end, npos becomes the text's size, which the caller takes as a
    // missing zone.
    return std::min(text.find_first_not_of(u"0123456789", SECONDS_END + 1), text.size());
}

// In milliseconds east of Greenwich.
bool ReadZoneOffset(const std::u16string& text, int64_t& offset) {
    const size_t start = FindZone(text);
    if (text.size() <= start)
        return false;
    const char16_t sign = text[start];
    if (sign == u'Z') {
        offset = 0;
        return true;
    }
    // An offset such as "+09:00" takes six characters: the sign, two digits, the colon at start +
    // 3 and two digits from start + 4 on.
    int hours = 0;
    if ((sign != u'+' && sign != u'-') || !ReadField(text, start + 1, 2, u':', hours) ||
        text.size() < start + 6)
        return false;
    const int minutes = qro_base::atoi_utf16_2(text.data() + start + 4, 2);
    // "+09:00" gives 540 minutes, or 32400000 ms. The sign is applied to the sum, so that "-05:30"
    // is -330 minutes and not -270.
    offset = (hours * 60 + minutes) * MILLIS_PER_MINUTE;
    if (sign == u'-')
        offset = -offset;
    return true;
}

// The text has to be wholly in one of the two cases: "Am/Pm" doesn't match.
bool StartsWithAnyCase(std::u16string_view text, std::u16string_view upper,
                       std::u16string_view lower) {
    return text.starts_with(upper) || text.starts_with(lower);
}

// The length of the marker for morning and afternoon at the start of the picture, or 0.
size_t MatchHalfDayMarker(std::u16string_view picture) {
    if (StartsWithAnyCase(picture, u"AM/PM", u"am/pm"))
        return 5;
    if (StartsWithAnyCase(picture, u"AMPM", u"ampm"))
        return 4;
    if (StartsWithAnyCase(picture, u"A/P", u"a/p"))
        return 3;
    return 0;
}

// The length of the text between apostrophes at the start of the picture, with both of them, or 0.
size_t MatchQuotedText(std::u16string_view picture) {
    if (picture.front() != u'\'')
        return 0;
    // An apostrophe without a partner quotes the rest of the picture.
    const size_t end = picture.find(u'\'', 1);
    return end != picture.npos ? end + 1 : picture.size();
}

// How many equal characters at the start go into one run, at least 1. Longer rows are split:
// "ddddd" becomes a run of four and a run of one. The picture must not be empty.
size_t CountRun(std::u16string_view picture) {
    const size_t end = picture.find_first_not_of(picture.front());
    const size_t longest = picture.front() == u'a' ? 3 : 4;
    return std::min({end, picture.size(), longest});
}

void AppendRun(std::u16string& out, char16_t letter, size_t length) {
    switch (letter) {
        case u'd':
        case u'D':
            // One or two stand for the day of the month, more for the name of the weekday: "dddd"
            // becomes "EEEE".
            out.append(length, length > 2 ? u'E' : u'd');
            break;
        case u'Y':
            // In the platform's patterns a capital Y is the year of the week, which differs from
            // the calendar year around New Year.
            out.append(length, u'y');
            break;
        case u'g':
            out.append(length, u'G');
            break;
        case u'A':
            if (length > 1)
                out.append(length, letter);
            break;
        case u'a':
            // Three stand for the day of the week; two are a literal letter; one has no meaning.
            if (length == 3)
                out += u"EEE";
            else if (length == 2)
                out += u"'a'";
            break;
        default:
            // Letters such as M, H, m and s mean the same on both sides, and separators pass
            // through too.
            out.append(length, letter);
            break;
    }
}

}  // namespace

int64_t getCurrentTime() {
    qro_base::ICalendarFactory* factory =
        qro_base::Environment::GetInstance()->GetCalendarFactory();
    const std::unique_ptr<qro_base::ICalendar> calendar(factory ? factory->Create() : nullptr);
    return calendar ? calendar->GetCurrentTime() : 0;
}

int64_t getUTCTimeFromW3CDTF(const std::u16string& text) {
    int year, month, day, hour, minute;
    int64_t offset;
    if (!ReadField(text, 0, 4, u'-', year) || !ReadField(text, 5, 2, u'-', month) ||
        !ReadField(text, 8, 2, u'T', day) || !ReadField(text, 11, 2, u':', hour) ||
        !ReadField(text, 14, 2, u':', minute) || !ReadZoneOffset(text, offset))
        return 0;
    // A zone was found behind position 19, so both digits of the seconds exist.
    const int second = qro_base::atoi_utf16_2(text.data() + 17, 2);

    qro_base::ICalendarFactory* calendars =
        qro_base::Environment::GetInstance()->GetCalendarFactory();
    if (!calendars)
        return 0;
    const std::unique_ptr<qro_base::ICalendar> calendar(calendars->Create());
    // SetDateTime takes nothing finer than seconds, so the calendar is first put at a fixed time.
    calendar->SetMillis(0);
    // The calendar counts months from 0, so May goes in as 4.
    calendar->SetDateTime(year, month - 1, day, hour, minute, second);
    // The fields are local to the text's zone: 08:30 at +09:00 is 23:30 UTC on the day before.
    return calendar->GetMillis() - offset;
}

bool getW3CDTFFromUTCTime(std::u16string& out, int64_t time) {
    const size_t length = out.size();
    applyDateFormat(out, time, u"yyyy-MM-dd'T'HH:mm:ss'Z'", u"", false);
    // The formatter appends, so only growth tells success; text that was in `out` before doesn't
    // count.
    return out.size() > length;
}

void applyDateFormat(std::u16string& out, int64_t time, const std::u16string& picture,
                     const std::u16string& locale, bool localTime) {
    std::u16string pattern;
    convertMSToICUDatePattern(pattern, picture);
    if (auto* formatter = qro_base::Environment::GetInstance()->GetDateFormatter())
        formatter->Format(out, time, pattern, locale, localTime);
}

// Goes through the picture from left to right: "dddd h:mm am/pm" becomes "EEEE h:mm a".
void convertMSToICUDatePattern(std::u16string& out, const std::u16string& picture) {
    std::u16string_view rest = picture;
    while (!rest.empty()) {
        // Quoted text comes first so that its letters aren't translated, and markers come before
        // runs, which would take "am/pm" apart letter by letter.
        size_t length = MatchQuotedText(rest);
        if (length > 0) {
            out += rest.substr(0, length);
        } else if ((length = MatchHalfDayMarker(rest)) > 0) {
            out += u'a';
        } else {
            length = CountRun(rest);
            AppendRun(out, rest.front(), length);
        }
        rest.remove_prefix(length);
    }
}

}  // namespace qro_common
