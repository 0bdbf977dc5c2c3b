/*
 * Writes a number by an ICU decimal pattern with the signs of the system's locale, and appends it
 * to the given text. If ICU fails at any step, the pattern is appended instead, so the reader sees
 * something in its place.
 */
#include "platform/icu/ICUNumberFormatter.h"

#include "base/environment/Environment.h"

#include <unicode/unum.h>

namespace qro_ni {

void ICUNumberFormatter::Format(std::u16string& out, double value, const std::u16string& pattern) {
    const qro_base::Locale& locale = qro_base::Environment::GetInstance()->GetSystemLocale();
    const std::string localeId = locale.GetLanguage() + "_" + locale.GetCountry();
    UErrorCode status = U_ZERO_ERROR;
    UNumberFormat* formatter =
        unum_open(UNUM_PATTERN_DECIMAL, pattern.data(), static_cast<int32_t>(pattern.size()),
                  localeId.c_str(), nullptr, &status);
    if (U_FAILURE(status)) {
        out += pattern;
        return;
    }
    // ICU's own choice, half to even, would show 2.5 as 2.
    unum_setAttribute(formatter, UNUM_ROUNDING_MODE, UNUM_ROUND_HALFUP);

    std::u16string text(256, u'\0');
    int32_t length = unum_formatDouble(formatter, value, text.data(),
                                       static_cast<int32_t>(text.size()), nullptr, &status);
    // ICU has returned the length it needs. The error must be cleared before the second try, which
    // would otherwise do nothing.
    if (status == U_BUFFER_OVERFLOW_ERROR) {
        text.resize(static_cast<size_t>(length));
        status = U_ZERO_ERROR;
        length = unum_formatDouble(formatter, value, text.data(), length, nullptr, &status);
    }
    // Closed before the result is judged, so that a failed formatting releases it too.
    unum_close(formatter);
    if (U_SUCCESS(status) && length > 0)
        out.append(text, 0, static_cast<size_t>(length));
    else
        out += pattern;
}

}  // namespace qro_ni
