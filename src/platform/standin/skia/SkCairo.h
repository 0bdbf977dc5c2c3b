#pragma once

#include <cairo.h>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkRect.h"

class SkColorFilter;
class SkPath;

cairo_matrix_t SkToCairo(const SkMatrix& matrix);

/// A pattern of one colour. Surfaces over bitmaps hold red where cairo expects blue, hence the
/// swap.
cairo_pattern_t* SkCreateCairoColor(SkColor color, bool swapsRedBlue);

/// A new surface with part of a bitmap. It shows the bitmap's own pixels where their form allows
/// it, so it must not outlive them; otherwise a copy. Null when memory is short.
cairo_surface_t* SkCreateCairoSurface(const SkBitmap& bitmap, const SkIRect& part,
                                      bool swapsRedBlue, unsigned alpha,
                                      const SkColorFilter* filter);

/// The mapped path. Parts too far out for the numbers of cairo and PDF readers are cut off.
SkPath SkMapToReach(const SkPath& path, const SkMatrix& matrix, bool toBeFilled);
/// Appends the path, mapped, to the one that the context is building.
void SkAddToCairoPath(cairo_t* cairo, const SkPath& path, const SkMatrix& matrix, bool toBeFilled);
