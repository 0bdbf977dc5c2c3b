/*
 * Turns each relative drawing call into the absolute one by adding the path's last point, so a
 * test finds absolute segments in it. TestPathFactory hands out such paths.
 */
#pragma once

#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"

// A path that is nothing but its segments.
class TestPath : public qro_graphics::Path {
public:
    // The caller owns the copy.
    TestPath* Clone() const override { return new TestPath(*this); }
    Path* Outline() override { return nullptr; }

    void RelativeMoveTo(float dx, float dy) override {
        const qro_graphics::Point last = LastPoint();
        MoveTo(last.x + dx, last.y + dy);
    }
    void RelativeLineTo(float dx, float dy) override {
        const qro_graphics::Point last = LastPoint();
        LineTo(last.x + dx, last.y + dy);
    }
    // The control point and the end both count from the same last point, read before QuadTo moves
    // it: from (10, 5), the values 1, 2, 3, 4 become QuadTo(11, 7, 13, 9).
    void RelativeQuadTo(float dcx, float dcy, float dx, float dy) override {
        const qro_graphics::Point last = LastPoint();
        QuadTo(last.x + dcx, last.y + dcy, last.x + dx, last.y + dy);
    }
    void RelativeCubicTo(float dc1x, float dc1y, float dc2x, float dc2y, float dx,
                         float dy) override {
        const qro_graphics::Point last = LastPoint();
        CubicTo(last.x + dc1x, last.y + dc1y, last.x + dc2x, last.y + dc2y, last.x + dx,
                last.y + dy);
    }

private:
    qro_graphics::Point LastPoint() const {
        qro_graphics::Point point;
        GetLastPoint(point);
        return point;
    }
};

class TestPathFactory : public qro_graphics::PathFactory {
public:
    qro_graphics::Path* Create() override { return new TestPath; }
};
