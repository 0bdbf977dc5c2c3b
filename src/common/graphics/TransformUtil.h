#pragma once

#include "common/graphics/AffineTransform.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

namespace qro_graphics {

// Transforms of point arrays and rectangles. Destination and source may be the same.
struct TransformUtil {
    static void Calculate(const AffineTransform& matrix, Point* dst, const Point* src,
                          unsigned int count);
    static void Transform(const AffineTransform& matrix, Point* dst, const Point* src,
                          unsigned int count);
    static void Transform(const AffineTransform& matrix, Point& dst, Point src);
    // Spans from the mapped first corner to the mapped opposite one, so that the size may come out
    // negative. It is not a bounding box.
    static void Transform(const AffineTransform& matrix, Rect& dst, Rect src);

    static void MakeDeterminantMtx(const AffineTransform& src, AffineTransform& dst);
    static void Inverse(const AffineTransform& matrix, Point* dst, const Point* src,
                        unsigned int count);
    static void Inverse(const AffineTransform& matrix, Point& dst, Point src);

    // Adds a rotation about `centre` that acts before `matrix` does.
    static void Rotate(AffineTransform& matrix, const Point& centre, float degrees);
    static void Rotate(Point* dst, const Point* src, float degrees, unsigned int count, float px,
                       float py);
    static void Rotate(Point* dst, const Point* src, float degrees, unsigned int count,
                       const Point& centre);
    static void Scale(Point* dst, const Point* src, float sx, float sy, unsigned int count,
                      float px, float py);
    static void Translate(Point* dst, const Point* src, float dx, float dy, unsigned int count);

    // The bounds of the mapped corners. Without a centre, the rectangle turns about its own.
    static void Rotate(Rect& dst, const Rect& src, float degrees);
    static void Rotate(Rect& rect, float degrees);
    static void Rotate(Rect& rect, const Point& centre, float degrees);
    static void Scale(Rect& dst, const Rect& src, float sx, float sy, float px, float py);
    static void Scale(Rect& rect, float sx, float sy, float px, float py);
    static void Translate(Rect& dst, const Rect& src, float dx, float dy);
    static void Translate(Rect& rect, float dx, float dy);

    // Spans between two turned opposite corners, as Transform of a rectangle does.
    static void RotateRect(Rect& rect, const Point& centre, float degrees);
};

}  // namespace qro_graphics
