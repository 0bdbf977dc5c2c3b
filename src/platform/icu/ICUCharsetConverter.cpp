/*
 * Converts between one encoding and UTF-16 with a single ICU converter, which lives as long as the
 * object. The overloads that allocate end in the one that fills a given buffer, and repeat it with
 * more room until the text fits. The overload with moving pointers is for streams and leaves its
 * state in the ICU converter between calls. Each conversion holds the mutex while it uses that
 * converter. In UTF-8, malformed bytes go to a callback that reads them as Western characters.
 */
#include "platform/icu/ICUCharsetConverter.h"

#include <unicode/ucnv.h>
#include <unicode/ucnv_cb.h>

#include <algorithm>
#include <iterator>
#include <limits>
#include <memory>

namespace qro_ni {

namespace {

// ICU counts in 32 bits.
int32_t icuLength(size_t length) {
    // Larger lengths are cut off at 2147483647, as a plain cast could give a negative number, and
    // ICU takes -1 for a text that ends with a zero.
    return static_cast<int32_t>(
        std::min<size_t>(length, std::numeric_limits<int32_t>::max()));
}

// Bytes that are no UTF-8 come from programs that wrote the usual Western encoding into a text.
void ReadStrayBytes(const void*, UConverterToUnicodeArgs* arguments, const char* bytes,
                    int32_t length, UConverterCallbackReason reason, UErrorCode* status) {
    constexpr unsigned char FIRST = 0x80;
    // Of Windows, up to 0x9F; the others are the same in Unicode.
    constexpr char16_t SIGNS[] = {
        0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
        0x2039, 0x0152, 0x008D, 0x017D, 0x008F, 0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
        0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178};
    // The later reasons tell of a reset, closing or cloning and bring no bytes to read.
    if (reason > UCNV_IRREGULAR)
        return;
    *status = U_ZERO_ERROR;
    // The status came in with the error of these bytes, and clearing it lets ICU go on behind
    // them. Byte 0x93 has index 19 and becomes 0x201C; 0xE9 lies beyond the table and stays
    // 0x00E9.
    for (int32_t i = 0; i < length && U_SUCCESS(*status); ++i) {
        const auto byte = static_cast<unsigned char>(bytes[i]);
        const bool isSign = byte >= FIRST && byte < FIRST + std::size(SIGNS);
        const char16_t unit = isSign ? SIGNS[byte - FIRST] : byte;
        ucnv_cbToUWriteUChars(arguments, &unit, 1, 0, status);
    }
}

}  // namespace

ICUCharsetConverter::ICUCharsetConverter(const char* name) {
    // ICU would open its default converter for a null name.
    if (!name)
        return;
    UErrorCode status = U_ZERO_ERROR;
    converter_ = ucnv_open(name, &status);
    // Other warnings count as failure too, such as the one for a fallback to the default
    // converter.
    if (status != U_ZERO_ERROR && status != U_AMBIGUOUS_ALIAS_WARNING) {
        ucnv_close(converter_);
        converter_ = nullptr;
    } else if (ucnv_getType(converter_) == UCNV_UTF8) {
        ucnv_setToUCallBack(converter_, ReadStrayBytes, nullptr, nullptr, nullptr, &status);
    }
}

ICUCharsetConverter::~ICUCharsetConverter() {
    ucnv_close(converter_);
}

char16_t* ICUCharsetConverter::ToUTF16(const char* source, size_t length) {
    size_t ignored = 0;
    return ToUTF16(source, length, ignored);
}

// The caller owns the result and frees it with delete[]. An invalid converter or an empty source
// gives an empty text, but a null source gives null.
char16_t* ICUCharsetConverter::ToUTF16(const char* source, size_t length, size_t& outLength) {
    if (!source)
        return nullptr;
    // Some encodings give more than one unit for a byte, and ICU says how many it needed.
    size_t capacity = length + 1;
    while (true) {
        auto buffer = std::make_unique<char16_t[]>(capacity);
        const size_t needed = static_cast<size_t>(ToUTF16(source, length, buffer.get(), capacity));
        // Strictly less, so that a zero always follows the text. If 3 bytes need 6 units, the
        // first buffer of 4 is dropped and the second has 7.
        if (needed < capacity) {
            outLength = needed;
            return buffer.release();
        }
        capacity = needed + 1;
    }
}

// Returns the units that the whole text needs, which may be more than the capacity.
int64_t ICUCharsetConverter::ToUTF16(const char* source, size_t length, char16_t* dest,
                                     size_t capacity) {
    if (!converter_ || !source || !dest || length == 0 || capacity == 0)
        return 0;
    const std::lock_guard lock(mutex_);
    UErrorCode status = U_ZERO_ERROR;
    // ICU resets the converter first, which would lose the state of a stream in progress.
    return ucnv_toUChars(converter_, dest, icuLength(capacity), source, icuLength(length), &status);
}

bool ICUCharsetConverter::ToUTF16(const char** source, const char* sourceLimit, char16_t** dest,
                                  const char16_t* destLimit, bool flush) {
    if (!converter_)
        return false;
    const std::lock_guard lock(mutex_);
    UErrorCode status = U_ZERO_ERROR;
    // ICU moves both pointers past what it read and wrote. Without a flush, it keeps an unfinished
    // character for the next call.
    ucnv_toUnicode(converter_, dest, destLimit, source, sourceLimit, nullptr, flush, &status);
    // A full destination gives false as well, so the pointers must show how far it came.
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
