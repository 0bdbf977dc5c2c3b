/*
 * Converts between the packed date word and milliseconds, using a calendar from the platform's
 * environment. Each conversion creates its own calendar, and without a calendar service it gives
 * the empty result.
 */
#include "write/filter/doc/records/DTTM.h"

#include <memory>

#include "base/environment/Environment.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

using qro_base::ICalendar;

namespace {

// The caller owns the calendar. It is null when there is no factory, so it has to be checked
// before use.
std::unique_ptr<ICalendar> MakeCalendar() {
    qro_base::ICalendarFactory* factory =
        qro_base::Environment::GetInstance()->GetCalendarFactory();
    return std::unique_ptr<ICalendar>(factory ? factory->Create() : nullptr);
}

}  // namespace

int64_t DTTM::GetUTCTime() const {
    const std::unique_ptr<ICalendar> calendar = MakeCalendar();
    if (!calendar)
        return 0;
    // A new calendar stands at the present moment, whose seconds are none of the record's.
    calendar->ClearAllField();
    // The year is stored as an offset: 124 stands for 2024. The other fields are passed on as they
    // are, and the weekday isn't needed.
    calendar->SetDateField(ICalendar::YEAR, static_cast<int>(YR.Get(value)) + 1900);
    calendar->SetDateField(ICalendar::MONTH, static_cast<int>(MON.Get(value)));
    calendar->SetDateField(ICalendar::DAY_OF_MONTH, static_cast<int>(DOM.Get(value)));
    calendar->SetDateField(ICalendar::HOUR_OF_DAY, static_cast<int>(HR.Get(value)));
    calendar->SetDateField(ICalendar::MINUTE, static_cast<int>(MINT.Get(value)));
    return calendar->GetMillis();
}

DTTM DTTM::FromUTCTime(int64_t millis) {
    const std::unique_ptr<ICalendar> calendar = MakeCalendar();
    if (!calendar)
        return {};
    calendar->SetMillis(millis);
    // An offset of 511 is the year 2411; 2412 would lose its top bit and come back as 1900.
    const int year = calendar->GetDateField(ICalendar::YEAR) - 1900;
    // The year has 9 bits; a date outside of them is better left out than moved.
    if (year < 0 || year > 511)
        return {};

    DTTM dttm;
    // Seconds and milliseconds have no field, so a time that goes through the record comes back as
    // the start of its minute.
    const auto set = [&](BitField field, ICalendar::CalendarDateFields from) {
        field.Set(dttm.value, static_cast<uint32_t>(calendar->GetDateField(from)));
    };
    // Set apart from the others because the offset has already been taken off, while the helper
    // copies a calendar field unchanged.
    YR.Set(dttm.value, static_cast<uint32_t>(year));
    set(MON, ICalendar::MONTH);
    set(DOM, ICalendar::DAY_OF_MONTH);
    set(HR, ICalendar::HOUR_OF_DAY);
    set(MINT, ICalendar::MINUTE);
    set(WDY, ICalendar::DAY_OF_WEEK);
    return dttm;
}

void DTTM::Read(qro_base::ByteReader& in) {
    in.Read(value);
}

void DTTM::Write(qro_base::ByteWriter& out) const {
    out.Write(value);
}

}  // namespace qro_write_filter
