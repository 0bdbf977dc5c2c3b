#pragma once

#include "base/environment/ICalendar.h"

namespace qro_base {

class ICalendarFactory {
public:
    virtual ~ICalendarFactory() = default;

    // The caller deletes the calendar.
    virtual ICalendar* Create() = 0;
};

}  // namespace qro_base
