#pragma once

#include "common/colors/Color.h"
#include "common/graphics/Point3d.h"

// What the shape formats hold while the document says nothing. All of it is built at compile
// time, so it may be used before main.
namespace qro_common {

constinit inline const Color DEFAULT_FILL_COLOR(ColorValue::WHITE);
constinit inline const Color DEFAULT_FILL_SECOND_COLOR(ColorValue::WHITE);
constexpr int DEFAULT_LINE_WIDTH = 15;  // twips
constinit inline const Color DEFAULT_LINE_COLOR(ColorValue::BLACK);
constinit inline const Color DEFAULT_LINE_SECOND_COLOR(ColorValue::WHITE);
constinit inline const Color DEFAULT_INNER_SHADOW_COLOR(ColorValue::BLACK);
constinit inline const Color DEFAULT_OUTER_SHADOW_COLOR(ColorValue::BLACK);
constinit inline const Color DEFAULT_GLOW_COLOR(ColorValue::BLACK);
inline constexpr qro_graphics::Point3d DEFAULT_BACKDROP_ANCHOR;
inline constexpr qro_graphics::Point3d DEFAULT_BACKDROP_NORMAL;
inline constexpr qro_graphics::Point3d DEFAULT_BACKDROP_UP_VECTOR;
constinit inline const Color DEFAULT_EXTRUSION_COLOR(ColorValue::WHITE);
constinit inline const Color DEFAULT_CONTOUR_COLOR(ColorValue::BLACK);

inline constexpr const Color& DEFAULT_FILL_BACK_COLOR = DEFAULT_FILL_SECOND_COLOR;
inline constexpr const Color& DEFAULT_LINE_BACK_COLOR = DEFAULT_LINE_SECOND_COLOR;

}  // namespace qro_common
