/*
 * Wraps one Gregorian ICU calendar in GMT and translates between the engine's field values and
 * those of ICU. Setters change the calendar that the getters read. Without a calendar, setters do
 * nothing, times read as 0 and fields as -1.
 */
#include "platform/icu/ICUCalendar.h"

#include <string_view>

namespace qro_ni {

namespace {

constexpr std::u16string_view TIME_ZONE = u"GMT";
constexpr int NO_FIELD = -1;

// Apart from the day of the month, fields go to ICU under their own number, so the engine's
// enumeration has to keep the order of ICU's.
int icuFieldOf(qro_base::ICalendar::CalendarDateFields field) {
    if (field == qro_base::ICalendar::DAY_OF_MONTH)
        return UCAL_DATE;
    return field >= 0 && field < qro_base::ICalendar::FIELD_COUNT ? int{field} : NO_FIELD;
}

}  // namespace

ICUCalendar::ICUCalendar() {
    UErrorCode status = U_ZERO_ERROR;
    calendar_ = ucal_open(TIME_ZONE.data(), static_cast<int32_t>(TIME_ZONE.size()), nullptr,
                          UCAL_GREGORIAN, &status);
}

ICUCalendar::~ICUCalendar() {
    if (calendar_)
        ucal_close(calendar_);
}

// Appends, so what out already holds stays.
void ICUCalendar::GetTimeZone(std::u16string& out) {
    out += TIME_ZONE;
}

// Reads the clock, not the time that the calendar is set to.
int64_t ICUCalendar::GetCurrentTime() {
    return calendar_ ? static_cast<int64_t>(ucal_getNow()) : 0;
}

void ICUCalendar::SetDateTime(int year, int month, int day, int hour, int minute, int second) {
    UErrorCode status = U_ZERO_ERROR;
    if (calendar_)
        ucal_setDateTime(calendar_, year, month, day, hour, minute, second, &status);
}

void ICUCalendar::SetMillis(int64_t millis) {
    UErrorCode status = U_ZERO_ERROR;
    if (calendar_)
        ucal_setMillis(calendar_, static_cast<double>(millis), &status);
}

int64_t ICUCalendar::GetMillis() {
    UErrorCode status = U_ZERO_ERROR;
    return calendar_ ? static_cast<int64_t>(ucal_getMillis(calendar_, &status)) : 0;
}

void ICUCalendar::ClearAllField() {
    if (calendar_)
        ucal_clear(calendar_);
}

void ICUCalendar::SetDateField(CalendarDateFields field, int value) {
    const int icuField = icuFieldOf(field);
    if (!calendar_ || icuField == NO_FIELD)
        return;
    switch (icuField) {
    case UCAL_MONTH:
        // Months count from 1 here and from 0 in ICU: 3 becomes 2. Both 0 and 13 become
        // UCAL_UNDECIMBER.
        value = value >= 1 && value <= 12 ? value - 1 : int{UCAL_UNDECIMBER};
        break;
    case UCAL_DAY_OF_WEEK:
        // Sunday is 0 here and 1 in ICU, so Saturday goes from 6 to 7.
        value = value >= 0 && value <= 6 ? value + 1 : -1;
        break;
    case UCAL_AM_PM:
        value = value == 0 || value == 1 ? value : -1;
        break;
    default:
        break;
    }
    // ICU works out the date only when it is next read, so several fields can be set one after
    // another.
    ucal_set(calendar_, static_cast<UCalendarDateFields>(icuField), value);
}

int ICUCalendar::GetDateField(CalendarDateFields field) {
    const int icuField = icuFieldOf(field);
    if (!calendar_ || icuField == NO_FIELD)
        return -1;
    UErrorCode status = U_ZERO_ERROR;
    const int value = ucal_get(calendar_, static_cast<UCalendarDateFields>(icuField), &status);
    switch (icuField) {
    case UCAL_MONTH:
        // The way back from SetDateField: 2 is March and gives 3. A month outside the twelve gives
        // 13, not -1.
        return value >= 0 && value <= 11 ? value + 1 : 13;
    case UCAL_DAY_OF_WEEK:
        return value >= 1 && value <= 7 ? value - 1 : -1;
    case UCAL_AM_PM:
        return value == 0 || value == 1 ? value : -1;
    default:
        return value;
    }
}

}  // namespace qro_ni
