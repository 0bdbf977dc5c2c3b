/*
 * Maps points and rectangles through affine matrices. The array forms build a matrix where needed
 * and end in Calculate. Rectangles take one of two ways: MapToBounds maps all four corners and
 * takes their bounds, while Transform of a rectangle maps two opposite corners and keeps the signs
 * of the differences. Choose between them with care, as the results differ once a matrix turns or
 * mirrors.
 */
#include "common/graphics/TransformUtil.h"

#include "common/graphics/GraphicsUtil.h"

namespace qro_graphics {

namespace {

// The corners of the source, mapped; dst may be the source.
void MapToBounds(const AffineTransform& matrix, Rect& dst, const Rect& src) {
    // The corners are worked out in a local array and dst is written last, which lets dst and src
    // be the same rectangle. All four are needed: (0, 0, 2, 2) turned by 45 degrees about its
    // centre has bounds about 2.83 wide and high.
    Point corners[4];
    GraphicsUtil::ConvertRectToPoints(corners, src);
    TransformUtil::Transform(matrix, corners, corners, 4);
    GraphicsUtil::ConvertPointsToBounds(dst, corners, 4);
}

AffineTransform RotationAbout(const Point& centre, float degrees) {
    AffineTransform rotation;
    rotation.SetToRotation(degrees, centre.x, centre.y);
    return rotation;
}

AffineTransform ScaleAbout(float sx, float sy, float px, float py) {
    AffineTransform scale;
    scale.SetToScale(sx, sy, px, py);
    return scale;
}

AffineTransform Translation(float dx, float dy) {
    AffineTransform translation;
    translation.SetToTranslation(dx, dy);
    return translation;
}

}  // namespace

void TransformUtil::Calculate(const AffineTransform& matrix, Point* dst, const Point* src,
                              unsigned int count) {
    // A null array makes the call do nothing, and dst keeps its contents.
    if (!dst || !src)
        return;
    // Each result needs only the point at its own index, so dst may equal src. With dst one
    // element after src, points would be overwritten before they are read.
    for (unsigned int i = 0; i < count; ++i)
        dst[i] = matrix.GetTransformPoint(src[i]);
}

void TransformUtil::Transform(const AffineTransform& matrix, Point* dst, const Point* src,
                              unsigned int count) {
    Calculate(matrix, dst, src, count);
}

void TransformUtil::Transform(const AffineTransform& matrix, Point& dst, Point src) {
    dst = matrix.GetTransformPoint(src);
}

// The source is taken by value, so a caller may pass one rectangle as both arguments, as
// RotateRect does. A matrix that negates x turns (10, 0, 20, 5) into (-10, 0, -20, 5).
void TransformUtil::Transform(const AffineTransform& matrix, Rect& dst, Rect src) {
    const Point first = matrix.GetTransformPoint({src.x, src.y});
    const Point opposite = matrix.GetTransformPoint({src.x + src.width, src.y + src.height});
    dst = Rect(first.x, first.y, opposite.x - first.x, opposite.y - first.y);
}

// Despite the name, this writes the inverse matrix to dst, not a determinant.
void TransformUtil::MakeDeterminantMtx(const AffineTransform& src, AffineTransform& dst) {
    dst.SetToInverse(src);
}

void TransformUtil::Inverse(const AffineTransform& matrix, Point* dst, const Point* src,
                            unsigned int count) {
    // The matrix is inverted once for the whole array, and the argument itself stays unchanged.
    AffineTransform inverse;
    inverse.SetToInverse(matrix);
    Calculate(inverse, dst, src, count);
}

void TransformUtil::Inverse(const AffineTransform& matrix, Point& dst, Point src) {
    Inverse(matrix, &dst, &src, 1);
}

void TransformUtil::Rotate(AffineTransform& matrix, const Point& centre, float degrees) {
    // The last step added acts first on a point: it moves the centre to the origin, then the turn
    // follows, then the move back, and finally the old matrix. Swapping the two translations would
    // turn about the wrong point.
    matrix.Translate(centre.x, centre.y);
    matrix.Rotate(degrees);
    matrix.Translate(-centre.x, -centre.y);
}

void TransformUtil::Rotate(Point* dst, const Point* src, float degrees, unsigned int count,
                           float px, float py) {
    Calculate(RotationAbout({px, py}, degrees), dst, src, count);
}

void TransformUtil::Rotate(Point* dst, const Point* src, float degrees, unsigned int count,
                           const Point& centre) {
    Calculate(RotationAbout(centre, degrees), dst, src, count);
}

void TransformUtil::Scale(Point* dst, const Point* src, float sx, float sy, unsigned int count,
                          float px, float py) {
    Calculate(ScaleAbout(sx, sy, px, py), dst, src, count);
}

void TransformUtil::Translate(Point* dst, const Point* src, float dx, float dy,
                              unsigned int count) {
    Calculate(Translation(dx, dy), dst, src, count);
}

void TransformUtil::Rotate(Rect& dst, const Rect& src, float degrees) {
    // The centre is taken from src before dst is written, so the in-place overload works. Turning
    // (0, 0, 10, 20) by 90 degrees gives about (-5, 5, 20, 10).
    const Point centre(src.x + src.width * 0.5f, src.y + src.height * 0.5f);
    MapToBounds(RotationAbout(centre, degrees), dst, src);
}

void TransformUtil::Rotate(Rect& rect, float degrees) {
    Rotate(rect, rect, degrees);
}

void TransformUtil::Rotate(Rect& rect, const Point& centre, float degrees) {
    MapToBounds(RotationAbout(centre, degrees), rect, rect);
}

void TransformUtil::Scale(Rect& dst, const Rect& src, float sx, float sy, float px, float py) {
    MapToBounds(ScaleAbout(sx, sy, px, py), dst, src);
}

void TransformUtil::Scale(Rect& rect, float sx, float sy, float px, float py) {
    Scale(rect, rect, sx, sy, px, py);
}

void TransformUtil::Translate(Rect& dst, const Rect& src, float dx, float dy) {
    MapToBounds(Translation(dx, dy), dst, src);
}

void TransformUtil::Translate(Rect& rect, float dx, float dy) {
    Translate(rect, rect, dx, dy);
}

void TransformUtil::RotateRect(Rect& rect, const Point& centre, float degrees) {
    // Maps only two corners, so a half turn of (0, 0, 10, 20) about the origin gives about (0, 0,
    // -10, -20), where Rotate would give bounds.
    Transform(RotationAbout(centre, degrees), rect, rect);
}

}  // namespace qro_graphics
