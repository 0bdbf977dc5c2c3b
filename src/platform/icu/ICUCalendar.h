#pragma once

#include "base/environment/ICalendar.h"

#include <unicode/ucal.h>

namespace qro_ni {

// Starts at the current time. Belongs to one user at a time.
class ICUCalendar : public qro_base::ICalendar {
public:
    ICUCalendar();
    ICUCalendar(const ICUCalendar&) = delete;
    ICUCalendar& operator=(const ICUCalendar&) = delete;
    ~ICUCalendar() override;

    void GetTimeZone(std::u16string& out) override;
    int64_t GetCurrentTime() override;
    void SetDateTime(int year, int month, int day, int hour, int minute, int second) override;
    void SetMillis(int64_t millis) override;
    int64_t GetMillis() override;
    void ClearAllField() override;
    void SetDateField(CalendarDateFields field, int value) override;
    int GetDateField(CalendarDateFields field) override;

private:
    UCalendar* calendar_;  // null when ICU could not open one
};

}  // namespace qro_ni
