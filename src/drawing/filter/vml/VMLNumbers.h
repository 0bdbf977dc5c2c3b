#pragma once

#include <string>
#include <string_view>

namespace qro_drawing_filter {

// Numbers of VML attributes and styles. They are read as far as they go, 0 without digits, and stay
// within the range of integers.
int ReadInteger(std::u16string_view text);
float ReadFloat(std::u16string_view text);
// A fraction; the suffix "f" stands behind a number of 65536ths.
float ReadFixed(std::u16string_view text);

// The length of an attribute, which is EMU without a unit, and a fraction with the suffix "f".
float ConvertLengthToTwips(std::u16string_view text);
// The length of a style. Without a unit it is taken as it stands, as groups have units of their
// own.
float GetTwipValue(std::u16string_view text);
// The width of a line. Without a unit, small numbers are points and large ones EMU.
float ReadLineWidth(std::u16string_view text);

// Plain decimals, as all readers understand them.
std::string FormatNumber(float number);
std::string FormatPoints(float twips);
std::string FormatFixed(float fraction);

}  // namespace qro_drawing_filter
