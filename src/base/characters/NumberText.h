#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace qro_base {

// Read a number at the start of a text, after spaces and tabs and one sign, and ignore what
// follows it. Without digits they give 0; integers wrap around. The counted forms read nothing
// at or beyond `count`.
int32_t atoi_utf16(const char16_t* text);
int32_t atoi_utf16_2(const char16_t* text, size_t count);
double atof_utf16(const char16_t* text);
double atof_utf16_2(const char16_t* text, size_t count);

// The hexadecimal digits at the start of the text, after blanks, a sign and "0x"; 0 without any.
// The caller cuts the number to the width of its field.
int64_t ReadHexadecimal(std::u16string_view text);

// Write a terminated decimal number and return the buffer, which needs 12 units for 32 bits and
// 21 for 64.
char* IntegerToArray(int32_t value, char* buffer);
char16_t* IntegerToArray16(int32_t value, char16_t* buffer);
char* Int64ToArray(int64_t value, char* buffer);
char16_t* Int64ToArray16(int64_t value, char16_t* buffer);

// Write a value of magnitude below 2^31 with up to `fractionDigits` digits after the point, into
// 21 units. Without any, ".0" follows unless `fractionDigits` is 0 and `point` false.
char* FloatToArray(double value, int fractionDigits, char* buffer, bool point);
char16_t* FloatToArray(double value, int fractionDigits, char16_t* buffer, bool point);

// Writes at the end of the buffer and returns the first digit.
char* uint32ToString(uint32_t value, char* buffer, int size);

// The length of the UTF-8 sequence that a byte starts; 7 when it can't start one.
int getUtf8CharByteCount(unsigned char lead);

// Removes spaces, tabs, line feeds and vertical tabs at both ends, in place.
std::string& trim(std::string& text);

// A hook for debugging; does nothing.
void printStr16(const std::u16string& text);

}  // namespace qro_base
