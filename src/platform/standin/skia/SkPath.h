#pragma once

#include <cstdint>
#include <initializer_list>
#include <vector>

#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkPoint.h"
#include "platform/standin/skia/SkRect.h"

/// Lines and curves, in the order in which they were added.
class SkPath {
public:
    enum FillType : int {
        kWinding_FillType = 0,
        kEvenOdd_FillType = 1,
        kInverseWinding_FillType = 2,
        kInverseEvenOdd_FillType = 3,
    };
    enum Direction : int { kCW_Direction = 0, kCCW_Direction = 1 };
    /// Each verb adds one, one, two, three or no points.
    enum Verb : uint8_t { kMove_Verb, kLine_Verb, kQuad_Verb, kCubic_Verb, kClose_Verb };

    void reset();
    bool isEmpty() const { return verbs_.empty(); }
    FillType getFillType() const { return fillType_; }
    void setFillType(FillType type) { fillType_ = type; }
    bool isInverseFillType() const { return (fillType_ & 2) != 0; }

    void moveTo(float x, float y);
    void lineTo(float x, float y);
    void quadTo(float x1, float y1, float x2, float y2);
    void cubicTo(float x1, float y1, float x2, float y2, float x3, float y3);
    void close();
    /// Part of the ellipse inside the rectangle; degrees, clockwise from the right. Joined by a
    /// line to what is there, unless a new contour is forced.
    void arcTo(const SkRect& oval, float startAngle, float sweepAngle, bool forceMoveTo);

    void addRect(const SkRect& rect, Direction direction = kCW_Direction);
    void addRect(float left, float top, float right, float bottom,
                 Direction direction = kCW_Direction);
    void addRoundRect(const SkRect& rect, float rx, float ry, Direction direction = kCW_Direction);
    void addOval(const SkRect& oval, Direction direction = kCW_Direction);
    void addCircle(float x, float y, float radius, Direction direction = kCW_Direction);
    void addPath(const SkPath& path);
    void addPath(const SkPath& path, const SkMatrix& matrix);

    /// The last point that was added, the origin when there is none.
    void getLastPt(SkPoint* point) const;
    int countPoints() const { return static_cast<int>(points_.size()); }
    /// Copies at most `max` points; returns how many there are.
    int getPoints(SkPoint points[], int max) const;
    /// Control points count too. Keeps nothing, so that several threads may draw one path.
    SkRect getBounds() const;

    /// Writes the mapped path to the destination, or back into this path when there is none.
    void transform(const SkMatrix& matrix, SkPath* dst) const;
    void transform(const SkMatrix& matrix, SkPath* dst = nullptr);

    const std::vector<Verb>& verbs() const { return verbs_; }
    const std::vector<SkPoint>& points() const { return points_; }

private:
    void beginContourIfNeeded();
    void add(Verb verb, std::initializer_list<SkPoint> points);

    std::vector<Verb> verbs_;
    std::vector<SkPoint> points_;
    SkPoint contourStart_;
    FillType fillType_ = kWinding_FillType;
};
