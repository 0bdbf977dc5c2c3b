#include "platform/icu/ICUCharsetConverter.h"

#include <unicode/ucnv.h>

#include <algorithm>
#include <limits>
#include <memory>

namespace qro_ni {

namespace {

// ICU counts in 32 bits.
int32_t icuLength(size_t length) {
    return static_cast<int32_t>(
        std::min<size_t>(length, std::numeric_limits<int32_t>::max()));
}

}  // namespace

ICUCharsetConverter::ICUCharsetConverter(const char* name) {
    if (!name)
        return;
    UErrorCode status = U_ZERO_ERROR;
    converter_ = ucnv_open(name, &status);
    if (status != U_ZERO_ERROR && status != U_AMBIGUOUS_ALIAS_WARNING) {
        ucnv_close(converter_);
        converter_ = nullptr;
    }
}

ICUCharsetConverter::~ICUCharsetConverter() {
    ucnv_close(converter_);
}

char16_t* ICUCharsetConverter::ToUTF16(const char* source, size_t length) {
    size_t ignored = 0;
    return ToUTF16(source, length, ignored);
}

char16_t* ICUCharsetConverter::ToUTF16(const char* source, size_t length, size_t& outLength) {
    if (!source)
        return nullptr;
    // Some encodings give more than one unit for a byte, and ICU says how many it needed.
    size_t capacity = length + 1;
    while (true) {
        auto buffer = std::make_unique<char16_t[]>(capacity);
        const size_t needed = static_cast<size_t>(ToUTF16(source, length, buffer.get(), capacity));
        if (needed < capacity) {
            outLength = needed;
            return buffer.release();
        }
        capacity = needed + 1;
    }
}

int64_t ICUCharsetConverter::ToUTF16(const char* source, size_t length, char16_t* dest,
                                     size_t capacity) {
    if (!converter_ || !source || !dest || length == 0 || capacity == 0)
        return 0;
    const std::lock_guard lock(mutex_);
    UErrorCode status = U_ZERO_ERROR;
    return ucnv_toUChars(converter_, dest, icuLength(capacity), source, icuLength(length), &status);
}

bool ICUCharsetConverter::ToUTF16(const char** source, const char* sourceLimit, char16_t** dest,
                                  const char16_t* destLimit, bool flush) {
    if (!converter_)
        return false;
    const std::lock_guard lock(mutex_);
    UErrorCode status = U_ZERO_ERROR;
    ucnv_toUnicode(converter_, dest, destLimit, source, sourceLimit, nullptr, flush, &status);
    return status == U_ZERO_ERROR;
}

int64_t ICUCharsetConverter::FromUTF16(const char16_t* source, size_t length, char* dest,
                                       size_t capacity) {
    if (!converter_ || !source || !dest || length == 0 || capacity == 0)
        return 0;
    const std::lock_guard lock(mutex_);
    UErrorCode status = U_ZERO_ERROR;
    return ucnv_fromUChars(converter_, dest, icuLength(capacity), source, icuLength(length),
                           &status);
}

}  // namespace qro_ni
