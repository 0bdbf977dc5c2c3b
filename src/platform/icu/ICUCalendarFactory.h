/*
 * Lets the engine create calendars without knowing about ICU.
 */
#pragma once

#include "base/environment/ICalendarFactory.h"

namespace qro_ni {

class ICUCalendarFactory : public qro_base::ICalendarFactory {
public:
    qro_base::ICalendar* Create() override;
};

}  // namespace qro_ni
