/*
 * Models one command of a shape's path as a type with a list of arguments. Create makes a command
 * from the number of its type, AddArgument fills it and GetResult draws it. PathCommand only
 * supplies the type and passes it to Draw, which picks the matching private method, so the drawing
 * code exists once and not once per type. Drawing changes the path and the results kept in the
 * context, but not the command, so one command can be drawn for many shapes.
 */
#pragma once

#include <vector>

#include "base/Clonable.h"
#include "base/ClonedPointer.h"
#include "drawing/model/geometry/Argument.h"

namespace qro_graphics {
class Path;
}

namespace qro_drawing {

// A command of a shape's path. With a number of arguments that doesn't suit it, it draws nothing.
class Segment : public qro_base::Clonable {
public:
    // Create turns the values into indexes, so they have to run from MOVE_TO to ANGLE_ARC_TO
    // without a gap. A type added after 21 needs a new upper bound in Create and a case in Draw.
    enum SegmentType : int {
        MOVE_TO = 1,
        LINE_TO = 2,
        CURVE_TO = 3,
        CLOSE = 4,
        // Ends a group of figures that are filled and stroked alike.
        END = 5,
        // The arguments of the R_ commands are distances, so they are mapped without the origin of
        // the coordinate space.
        R_MOVE_TO = 6,
        R_LINE_TO = 7,
        R_CURVE_TO = 8,
        // Keep the group in which they stand from being filled, or stroked.
        NO_FILL = 9,
        NO_STROKE = 10,
        ANGLE_ELLIPSE_TO = 11,
        ANGLE_ELLIPSE = 12,
        ARC_TO = 13,
        ARC = 14,
        CLOCKWISE_ARC_TO = 15,
        CLOCKWISE_ARC = 16,
        ELLIPTICAL_QUADRANT_X = 17,
        ELLIPTICAL_QUADRANT_Y = 18,
        QUADRATIC_BEZIER_TO = 19,
        CUBIC_BEZIER_TO = 20,
        ANGLE_ARC_TO = 21,
    };

    Segment* Clone() const override = 0;
    virtual SegmentType GetType() const = 0;
    // Adds what the command draws to the path.
    virtual void GetResult(qro_graphics::Path* path, const GeometryContext* context) const = 0;

    // Adopts the arguments.
    template <typename... Arguments>
    void AddArgument(Arguments*... arguments) {
        (arguments_.emplace_back(arguments), ...);
    }
    int GetArgumentCount() const { return static_cast<int>(arguments_.size()); }
    // May be null, which counts as 0 when the command is drawn. An index out of range throws
    // std::out_of_range.
    Argument* GetArgument(int index) const { return arguments_.at(index).Get(); }

    // The command is the caller's and has no arguments yet. Null for a type that doesn't exist.
    static Segment* Create(int type);

protected:
    void Draw(SegmentType type, qro_graphics::Path& path, const GeometryContext& context) const;

private:
    // Nested so that it can read arguments_, and defined in the source file, where its users are.
    class Reader;

    void DoMove(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoLine(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoCurve(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoRMove(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoRLine(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoRCurve(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoAngleEllipse(qro_graphics::Path& path, const GeometryContext& context,
                        bool startsNewFigure) const;
    void DoArc(qro_graphics::Path& path, const GeometryContext& context, bool lineToStart,
               bool clockwise) const;
    void DoEllipticalQuadrant(qro_graphics::Path& path, const GeometryContext& context,
                              bool horizontalFirst) const;
    void DoQuadraticBezier(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoCubicBezier(qro_graphics::Path& path, const GeometryContext& context) const;
    void DoAngleArc(qro_graphics::Path& path, const GeometryContext& context) const;

    // The place of an argument gives its meaning, such as x before y, so the order in which they
    // are added matters.
    std::vector<qro_base::ClonedPointer<Argument>> arguments_;
};

// The type is part of the class and not a field, so it can't change once the command is made.
template <Segment::SegmentType TYPE>
class PathCommand final : public Segment {
public:
    PathCommand* Clone() const override { return new PathCommand(*this); }
    SegmentType GetType() const override { return TYPE; }
    // Both pointers are dereferenced, so neither may be null.
    void GetResult(qro_graphics::Path* path, const GeometryContext* context) const override {
        Draw(TYPE, *path, *context);
    }
};

using MoveTo = PathCommand<Segment::MOVE_TO>;
using LineTo = PathCommand<Segment::LINE_TO>;
using CurveTo = PathCommand<Segment::CURVE_TO>;
using Close = PathCommand<Segment::CLOSE>;
using End = PathCommand<Segment::END>;
using RMoveTo = PathCommand<Segment::R_MOVE_TO>;
using RLineTo = PathCommand<Segment::R_LINE_TO>;
using RCurveTo = PathCommand<Segment::R_CURVE_TO>;
using NoFill = PathCommand<Segment::NO_FILL>;
using NoStroke = PathCommand<Segment::NO_STROKE>;
using AngleEllipseTo = PathCommand<Segment::ANGLE_ELLIPSE_TO>;
using AngleEllipse = PathCommand<Segment::ANGLE_ELLIPSE>;
using ArcTo = PathCommand<Segment::ARC_TO>;
using Arc = PathCommand<Segment::ARC>;
using ClockwiseArcTo = PathCommand<Segment::CLOCKWISE_ARC_TO>;
using ClockwiseArc = PathCommand<Segment::CLOCKWISE_ARC>;
using EllipticalQuadrantX = PathCommand<Segment::ELLIPTICAL_QUADRANT_X>;
using EllipticalQuadrantY = PathCommand<Segment::ELLIPTICAL_QUADRANT_Y>;
using QuadraticBezierTo = PathCommand<Segment::QUADRATIC_BEZIER_TO>;
using CubicBezierTo = PathCommand<Segment::CUBIC_BEZIER_TO>;
using AngleArcTo = PathCommand<Segment::ANGLE_ARC_TO>;

}  // namespace qro_drawing
