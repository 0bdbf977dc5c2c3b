#pragma once

#include <cstdint>
#include <string>

namespace qro_base {

// A Gregorian calendar in GMT. Times are milliseconds since 1970-01-01 UTC.
class ICalendar {
public:
    enum CalendarDateFields : int {
        ERA = 0,
        YEAR = 1,
        MONTH = 2,  // 1 to 12
        WEEK_OF_YEAR = 3,
        WEEK_OF_MONTH = 4,
        DATE = 5,
        DAY_OF_YEAR = 6,
        DAY_OF_WEEK = 7,  // 0 Sunday to 6 Saturday
        DAY_OF_WEEK_IN_MONTH = 8,
        AM_PM = 9,  // 0 AM, 1 PM
        HOUR = 10,  // 0 to 11
        HOUR_OF_DAY = 11,
        MINUTE = 12,
        SECOND = 13,
        MILLISECOND = 14,
        ZONE_OFFSET = 15,
        DST_OFFSET = 16,
        YEAR_WOY = 17,
        DOW_LOCAL = 18,
        EXTENDED_YEAR = 19,
        JULIAN_DAY = 20,
        MILLISECONDS_IN_DAY = 21,
        IS_LEAP_MONTH = 22,
        FIELD_COUNT = 23,  // not a field
        DAY_OF_MONTH = 24  // the same as DATE
    };

    virtual ~ICalendar() = default;

    // Appends "GMT".
    virtual void GetTimeZone(std::u16string& out) = 0;
    virtual int64_t GetCurrentTime() = 0;
    // Unlike the MONTH field, this month counts from 0. Milliseconds keep their value.
    virtual void SetDateTime(int year, int month, int day, int hour, int minute, int second) = 0;
    virtual void SetMillis(int64_t millis) = 0;
    virtual int64_t GetMillis() = 0;
    virtual void ClearAllField() = 0;
    virtual void SetDateField(CalendarDateFields field, int value) = 0;
    virtual int GetDateField(CalendarDateFields field) = 0;
};

}  // namespace qro_base
