/*
 * Declares a shader for linear, radial and sweep gradients in one class, told apart by kind_. The
 * static factories are the way to make one, since the constructor is private, and each returns a
 * new object. After that the painting side calls createPattern, which changes nothing in the
 * shader.
 */
#pragma once

#include <vector>

#include "platform/standin/skia/SkPoint.h"
#include "platform/standin/skia/SkShader.h"

/// Colours that run into each other. Without positions the stops are evenly spaced. The factories
/// answer null for fewer than one colour.
class SkGradientShader : public SkShader {
public:
    static SkShader* CreateLinear(const SkPoint points[2], const SkColor colors[],
                                  const float positions[], int count, TileMode mode);
    static SkShader* CreateRadial(const SkPoint& center, float radius, const SkColor colors[],
                                  const float positions[], int count, TileMode mode);
    /// Starts at the right and turns clockwise.
    static SkShader* CreateSweep(float cx, float cy, const SkColor colors[],
                                 const float positions[], int count);

    _cairo_pattern* createPattern(const PatternRequest& request) const override;
    Kind kind() const override { return kind_; }
    void write(SkPictureWriter& writer) const override;
    static SkShader* Read(Kind kind, SkPictureReader& reader);

private:
    // Passed whole to writeList and readList, so its fields matter to stored pictures too.
    struct Stop {
        float position;
        SkColor color;
    };

    SkGradientShader(Kind kind, const SkColor colors[], const float positions[], int count,
                     TileMode mode);
    static SkGradientShader* Create(Kind kind, const SkColor colors[], const float positions[],
                                    int count, TileMode mode);
    _cairo_pattern* createSweepPattern(const PatternRequest& request) const;

    Kind kind_;
    // The start of a linear gradient, or the centre of the other two kinds.
    SkPoint start_;
    // Used by linear gradients only.
    SkPoint end_;
    float radius_ = 0;
    void thinOutStops();

    // Not empty, with positions rising from 0 to 1 at most, and no more than 256 of them.
    std::vector<Stop> stops_;
    TileMode mode_;
};
