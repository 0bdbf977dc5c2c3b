/*
 * Creates one object for each ICU service and hands it to the environment, keeping no pointer
 * here. The formatters look up the system's locale when they format, so it needn't be known at
 * this point.
 */
#include "platform/icu/InstallICUServices.h"

#include "base/environment/Environment.h"
#include "platform/icu/ICUCalendarFactory.h"
#include "platform/icu/ICUCharacterAttributes.h"
#include "platform/icu/ICUCharsetConverterManager.h"
#include "platform/icu/ICUDateFormatter.h"
#include "platform/icu/ICUNumberFormatter.h"

namespace qro_ni {

void InstallICUServices(qro_base::Environment& environment) {
    environment.SetCharsetConverterManager(new ICUCharsetConverterManager);
    environment.SetCharacterAttributes(new ICUCharacterAttributes);
    environment.SetNumberFormatter(new ICUNumberFormatter);
    environment.SetDateFormatter(new ICUDateFormatter);
    environment.SetCalendarFactory(new ICUCalendarFactory);
}

}  // namespace qro_ni
