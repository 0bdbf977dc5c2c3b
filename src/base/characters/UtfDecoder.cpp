/*
 * Decodes bytes one at a time, so input may be cut at any place between two calls. What is
 * unfinished stays in pending_, and missing_ counts the bytes it still needs; both forms of
 * decoding share these two. The name given at construction selects the form, and marked UTF-16
 * settles its byte order on the first unit. That choice then stays, so one decoder serves one
 * text.
 */
#include "base/characters/UtfDecoder.h"

#include <string>

namespace qro_base {

namespace {

constexpr char16_t REPLACEMENT = 0xFFFD;
constexpr char16_t BYTE_ORDER_MARK = 0xFEFF;
constexpr char16_t SWAPPED_BYTE_ORDER_MARK = 0xFFFE;

} // namespace

UtfDecoder::UtfDecoder(std::string_view encoding) {
    // Case, hyphens and underscores don't count: "UTF_16LE" becomes "utf16le".
    std::string name;
    for (char c : encoding) {
        if (c != '-' && c != '_') {
            name += static_cast<char>(c >= 'A' && c <= 'Z' ? c + 32 : c);
        }
    }
    form_ = name == "utf16"     ? Form::Utf16Marked
            : name == "utf16le" ? Form::Utf16LittleEndian
            : name == "utf16be" ? Form::Utf16BigEndian
                                : Form::Utf8;
}

void UtfDecoder::Decode(const char*& source, const char* sourceEnd, char16_t*& target, bool flush) {
    if (form_ == Form::Utf8) {
        for (; source < sourceEnd; source++) {
            DecodeUtf8(static_cast<unsigned char>(*source), target);
        }
    } else {
        for (; source < sourceEnd; source++) {
            DecodeUtf16(static_cast<unsigned char>(*source), target);
        }
    }
    // However many bytes of the last character have come, it gives a single U+FFFD and counts as
    // one fault.
    if (flush && missing_ > 0) {
        missing_ = 0;
        Replace(target);
    }
}

void UtfDecoder::DecodeUtf8(unsigned char byte, char16_t*& target) {
    if (missing_ > 0) {
        if (byte >= lowest_ && byte <= highest_) {
            // Only the first trail byte can have a narrower range; those after it may be anything
            // from 80 to BF.
            lowest_ = 0x80;
            highest_ = 0xBF;
            pending_ = pending_ << 6 | (byte & 0x3F);
            if (--missing_ == 0) {
                // Above U+FFFF a surrogate pair is needed. 0xD7C0 is 0xD800 less 0x10000 >> 10, so
                // U+1F600 gives 0xD7C0 + 0x7D = 0xD83D and 0xDC00 + 0x200 = 0xDE00.
                if (pending_ < 0x10000) {
                    *target++ = static_cast<char16_t>(pending_);
                } else {
                    *target++ = static_cast<char16_t>(0xD7C0 + (pending_ >> 10));
                    *target++ = static_cast<char16_t>(0xDC00 + (pending_ & 0x3FF));
                }
            }
            return;
        }
        // The sequence broke off; this byte begins anew.
        missing_ = 0;
        // One byte can thus produce two units: E2 41 gives U+FFFD and then "A".
        Replace(target);
    }
    lowest_ = 0x80;
    highest_ = 0xBF;
    if (byte < 0x80) {
        *target++ = byte;
    } else if (byte >= 0xC2 && byte <= 0xDF) {
        missing_ = 1;
        pending_ = byte & 0x1F;
    } else if (byte >= 0xE0 && byte <= 0xEF) {
        missing_ = 2;
        pending_ = byte & 0x0F;
        lowest_ = byte == 0xE0 ? 0xA0 : 0x80;  // no overlong forms
        highest_ = byte == 0xED ? 0x9F : 0xBF; // no surrogates
    } else if (byte >= 0xF0 && byte <= 0xF4) {
        missing_ = 3;
        pending_ = byte & 0x07;
        lowest_ = byte == 0xF0 ? 0x90 : 0x80;  // no overlong forms
        highest_ = byte == 0xF4 ? 0x8F : 0xBF; // nothing above U+10FFFF
    } else {
        // 80 to C1 and F5 to FF can't begin a character.
        Replace(target);
    }
}

void UtfDecoder::Replace(char16_t*& target) {
    ++faultCount_;
    *target++ = REPLACEMENT;
}

void UtfDecoder::DecodeUtf16(unsigned char byte, char16_t*& target) {
    if (missing_ == 0) {
        missing_ = 1;
        pending_ = byte;
        return;
    }
    // Both bytes of the unit are there. For 41 00, pending_ is 0x41 and byte is 0: little-endian
    // gives U+0041, big-endian U+4100.
    missing_ = 0;
    const bool littleEndian = form_ == Form::Utf16LittleEndian;
    const auto unit = static_cast<char16_t>(littleEndian ? byte << 8 | pending_
                                                         : pending_ << 8 | byte);
    if (form_ == Form::Utf16Marked) {
        // Only the first unit comes here. Unmarked text is big-endian by the standard.
        form_ = unit == SWAPPED_BYTE_ORDER_MARK ? Form::Utf16LittleEndian : Form::Utf16BigEndian;
        // The mark only tells the byte order and is no part of the text.
        if (unit == BYTE_ORDER_MARK || unit == SWAPPED_BYTE_ORDER_MARK) {
            return;
        }
    }
    *target++ = unit;
}

} // namespace qro_base
