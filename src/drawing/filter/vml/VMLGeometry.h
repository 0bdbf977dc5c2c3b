#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"
#include "drawing/model/geometry/AdjustValue.h"
#include "drawing/model/geometry/Formula.h"
#include "drawing/model/geometry/TextBoxRect.h"

namespace qro_drawing_filter {

// Readers of the attributes that make up the geometry of a VML shape, without its paths.

// The pieces between the separators; there is always one.
std::vector<std::u16string_view> Split(std::u16string_view text, char16_t separator);

// "width,height", where a single number is the height, and "x,y", where it is x.
void ParseCoordsize(std::u16string_view text, qro_graphics::Rect& space);
void ParseCoordorigin(std::u16string_view text, qro_graphics::Rect& space);

// What stands in a list of adjust values where the text leaves one out.
constexpr int DEFAULT_ADJUST_VALUE = 0x7FFFFFFF;
std::vector<int> ParseAdjustValue(std::u16string_view text);

// Null for an unknown operator.
std::unique_ptr<qro_drawing::Formula> ParseFmla(std::u16string_view text);
// Null for less than four edges.
std::unique_ptr<qro_drawing::TextBoxRect> ParseTextBoxRect(std::u16string_view text);
// In twips. A coordinate that is left over is the y of a last point.
std::vector<qro_graphics::Point> ParsePoints(std::u16string_view text);

}  // namespace qro_drawing_filter
