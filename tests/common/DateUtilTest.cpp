/*
 * Checks the reading of W3C date texts into milliseconds since 1970 and the conversion of
 * Microsoft date pictures into ICU patterns. Date reading works through the calendar factory of
 * the Environment, so a fake calendar fixed to GMT is installed first, which makes the results
 * independent of the machine's time zone. The pictures need no calendar.
 */
#include "common/DateUtil.h"

#include <gtest/gtest.h>

#include <ctime>

#include "base/environment/Environment.h"

using namespace qro_common;

namespace {

class FakeCalendar : public qro_base::ICalendar {
public:
    void GetTimeZone(std::u16string& out) override { out += u"GMT"; }
    int64_t GetCurrentTime() override { return 0; }
    void SetDateTime(int year, int month, int day, int hour, int minute, int second) override {
        std::tm fields{};
        fields.tm_year = year - 1900;
        // Months count from 0 here, while the year is given in full and days count from 1.
        fields.tm_mon = month;
        fields.tm_mday = day;
        fields.tm_hour = hour;
        fields.tm_min = minute;
        fields.tm_sec = second;
        // Keeps the old milliseconds, as setting fields down to the second doesn't touch them. A
        // caller that doesn't clear them first ends up 123 ms off in this test.
        millis_ = timegm(&fields) * int64_t{1000} + millis_ % 1000;
    }
    void SetMillis(int64_t millis) override { millis_ = millis; }
    int64_t GetMillis() override { return millis_; }
    void ClearAllField() override {}
    void SetDateField(CalendarDateFields, int) override {}
    int GetDateField(CalendarDateFields) override { return 0; }

private:
    int64_t millis_ = 123;  // a new calendar shows the present
};

class FakeCalendarFactory : public qro_base::ICalendarFactory {
public:
    qro_base::ICalendar* Create() override { return new FakeCalendar; }
};

std::u16string Convert(const std::u16string& picture) {
    std::u16string pattern;
    convertMSToICUDatePattern(pattern, picture);
    return pattern;
}

}  // namespace

TEST(DateUtil, ReadsDateTexts) {
    qro_base::Environment::GetInstance()->SetCalendarFactory(new FakeCalendarFactory);
    // 946684800000 is the start of 2000 in UTC. An offset is subtracted: 19:30 with -04:30 is
    // midnight of the next day. Fractions of a second are dropped. A text without a complete zone
    // gives 0, the same as any other unreadable one.
    const struct {
        const char16_t* text;
        int64_t time;
    } cases[] = {
        {u"2000-01-01T00:00:00Z", 946684800000},
        {u"2000-01-01T09:00:00+09:00", 946684800000},
        {u"1999-12-31T19:30:00-04:30", 946684800000},
        {u"2000-01-01", 0},
        {u"2000-01-01T00:00:00", 0},
        {u"2000-01-01T00:00:00.5Z", 946684800000},
        {u"2000-01-01T09:00:00.4950271+09:00", 946684800000},
        {u"2000-01-01T00:00:00.5", 0},
        {u"2000-01-01T00:00:00+09:0", 0},
        {u"2000/01/01T00:00:00Z", 0},
        {u"", 0},
    };
    for (const auto& [text, time] : cases)
        EXPECT_EQ(getUTCTimeFromW3CDTF(text), time) << testing::PrintToString(text);
}

TEST(DateUtil, ConvertsDatePictures) {
    // Letters match in either case, except that M stays a month and m a minute. A lone a or A
    // disappears, aa becomes a quoted letter, and three or four become the short weekday. Quoted
    // text is copied as it is, even when the closing quote is absent.
    const struct {
        const char16_t* picture;
        const char16_t* pattern;
    } cases[] = {
        {u"dddd, MMMM d, yyyy", u"EEEE, MMMM d, yyyy"},
        {u"M/d/yyyy h:mm:ss am/pm", u"M/d/yyyy h:mm:ss a"},
        {u"hAMPM A/P", u"ha a"},
        {u"yyyyy ggg dd", u"yyyyy GGG dd"},
        {u"a aa aaa aaaa", u" 'a' EEE EEE"},
        {u"A AA", u" AA"},
        {u"yyyy-MM-dd'T'HH:mm:ss'Z'", u"yyyy-MM-dd'T'HH:mm:ss'Z'"},
        {u"DD.MM.YYYY DDDD", u"dd.MM.yyyy EEEE"},
        {u"'am' d. 'Day' MMMM 'ad", u"'am' d. 'Day' MMMM 'ad"},
        {u"", u""},
    };
    for (const auto& [picture, pattern] : cases)
        EXPECT_EQ(Convert(picture), pattern);
}
