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

// The length of an attribute. Its last letter tells the unit; without one it is EMU.
float ConvertLengthToTwips(std::u16string_view text);
// The length of a style: points, inches, or a number that is taken as it stands.
float GetTwipValue(std::u16string_view text);

// Plain decimals, as all readers understand them.
std::string FormatNumber(float number);
std::string FormatPoints(float twips);
std::string FormatFixed(float fraction);

}  // namespace qro_drawing_filter
