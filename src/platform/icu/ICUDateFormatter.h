#pragma once

#include "base/environment/IDateFormatter.h"

namespace qro_ni {

class ICUDateFormatter : public qro_base::IDateFormatter {
public:
    void Format(std::u16string& out, int64_t millis, const std::u16string& pattern,
                const std::u16string& languageTag, bool localTime) override;

    // In Korean ("ko-KR"), a pattern with an era of two or more letters shows the Dangi era and
    // year; other patterns stay as they are.
    void UpdatePatternForDangiCal(int64_t millis, const std::u16string& languageTag,
                                  std::u16string& pattern);
};

}  // namespace qro_ni
