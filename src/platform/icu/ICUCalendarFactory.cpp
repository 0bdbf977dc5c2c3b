/*
 * Makes a new calendar at each call, for the caller to delete.
 */
#include "platform/icu/ICUCalendarFactory.h"

#include "platform/icu/ICUCalendar.h"

namespace qro_ni {

qro_base::ICalendar* ICUCalendarFactory::Create() {
    return new ICUCalendar;
}

}  // namespace qro_ni
