#pragma once

#include <cstddef>
#include <cstdint>

namespace qro_base {

// Converts between one byte encoding and UTF-16. Lengths count bytes on the narrow side and
// units on the wide side, without the terminator.
class ICharsetConverter {
public:
    virtual ~ICharsetConverter() = default;

    // A new zero-terminated buffer, which the caller releases with delete[]; null for no source.
    virtual char16_t* ToUTF16(const char* source, size_t length) = 0;
    virtual char16_t* ToUTF16(const char* source, size_t length, size_t& outLength) = 0;

    // Fills the caller's buffer, never past its capacity, and terminates it if there is room.
    // Returns the length of the whole result, which is above the capacity when it didn't fit:
    // clamp it before using it as the length of the buffer.
    virtual int64_t ToUTF16(const char* source, size_t length, char16_t* dest, size_t capacity) = 0;

    // Converts a piece of a stream and advances both positions. A character cut off at the end of
    // the piece waits for the next call, unless `flush` says that this is the last piece. False
    // when the destination is full or the platform reported an error.
    virtual bool ToUTF16(const char** source, const char* sourceLimit, char16_t** dest,
                         const char16_t* destLimit, bool flush) = 0;

    virtual bool IsValid() = 0;

    // The counterpart of the third form of ToUTF16, with the same result.
    virtual int64_t FromUTF16(const char16_t* source, size_t length, char* dest,
                              size_t capacity) = 0;
};

}  // namespace qro_base
