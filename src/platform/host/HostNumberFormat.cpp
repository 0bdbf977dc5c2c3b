/*
 * Carries number patterns as UTF-8 bytes with a length and turns them back into UTF-16 for the
 * environment's formatter.
 */
#include "platform/host/HostNumberFormat.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"

namespace qro_host {

char* HostNumberFormat::Parse(const std::u16string& text, int& length) {
    // An empty pattern gives null and leaves length as it was.
    if (text.empty())
        return nullptr;
    const std::string pattern = qro_base::ToUtf8(text);
    length = static_cast<int>(pattern.size());
    // No null ends these bytes: "#,##0.00" takes exactly 8. They need delete[].
    char* data = new char[pattern.size()];
    std::copy(pattern.begin(), pattern.end(), data);
    return data;
}

std::u16string* HostNumberFormat::Format(const char* data, int length, double value) {
    qro_base::INumberFormatter* formatter =
        qro_base::Environment::GetInstance()->GetNumberFormatter();
    if (!formatter || !data || length < 0)
        return nullptr;
    // The caller gets this string to delete.
    auto* text = new std::u16string;
    formatter->Format(*text, value, qro_base::ToUtf16({data, static_cast<size_t>(length)}));
    return text;
}

}  // namespace qro_host
