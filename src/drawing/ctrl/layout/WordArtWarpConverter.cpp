/*
 * Bends text into a form point by point: the outline is flattened to lines, the end point of each
 * goes through a function picked from a table by shape type, and the results build a new path. A
 * Warp is made for each point and holds it beside the measures of the text's bounds. One form runs
 * on it and changes x and y, while dx, dy and the measures keep what they were at the start. The
 * forms mix x and y, which are absolute, with dx and dy, which count from the left and top of the
 * bounds.
 */
#include "drawing/ctrl/layout/WordArtWarpConverter.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <memory>

#include "base/Saturate.h"
#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/PathFactory.h"

namespace qro_drawing_ctrl {

using qro_graphics::PathSegment;
using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

// The forms are those of text drawn in whole units, so lengths are rounded wherever they were.
int64_t Whole(float value) {
    // The 64-bit result leaves room for the products of two lengths, which the forms build before
    // they divide.
    return qro_base::SaturateToInt(value);
}

int64_t Divide(int64_t value, int64_t by) {
    // Text without width or height, such as a single straight stroke, has a zero extent; the
    // quotient is then 0 instead of a trap. Fractions are cut towards zero: -7 by 2 gives -3.
    return by == 0 ? 0 : value / by;
}

float Radians(float degrees) {
    // Callers divide by the width or its half in floats, so an empty width makes the angle
    // infinite or not a number. It becomes 0 here, which keeps sine and cosine finite.
    return std::isfinite(degrees) ? degrees * 3.14f / 180 : 0;
}

// A point of a text, and what all forms count with.
class Warp {
public:
    // Members are initialised in the order of their declaration below, so left and top must stay
    // ahead of dx and dy, and width and height ahead of their halves.
    Warp(const Point& point, const Rect& bounds)
        : x(point.x),
          y(point.y),
          left(bounds.x),
          top(bounds.y),
          dx(x - left),
          dy(y - top),
          width(Whole(bounds.width)),
          height(Whole(bounds.height)),
          halfWidth(width / 2),
          halfHeight(height / 2),
          reach(static_cast<float>(Whole(bounds.width / 2))),
          fullWidth(bounds.width),
          fullHeight(bounds.height) {}

    Point GetPoint() const { return {x, y}; }

    // The height grows from one half at the sides to the whole in the middle.
    void Octagon() {
        // With 400 by 100 and left at 0, part is 50 at x = 0, 75 at x = 50, and 100 from x = 100
        // to 300; then it falls again.
        const auto w = static_cast<float>(width);
        const auto h = static_cast<float>(height);
        int64_t part = height;
        if (x < static_cast<float>(Whole(w / 4 + left)))
            part = Whole(2 * dx * h / w + h / 2);
        else if (x > static_cast<float>(Whole(left + 3 * w / 4)))
            part = Whole(2 * (w - dx) * h / w + h / 2);
        // Scaling about the middle line moves the upper and lower edges alike: at the left side,
        // dy = 0 gives 50 * -50 / 100 + 50 = 25.
        const int64_t fromMiddle = Whole(dy - static_cast<float>(halfHeight));
        SetY(Whole(top + static_cast<float>(Divide(part * fromMiddle, height) + halfHeight)));
    }
    void Triangle() {
        // The bottom edge stays, as lift and the scaled height add up to the whole: at a side of
        // text 100 high, lift is 60, so dy = 0 goes to 60 and dy = 100 to 60 + 40.
        const int64_t lift = GetRoof();
        SetY(Whole(top) + lift + Divide(Whole(dy) * (height - lift), height));
    }
    // Here the top edge stays and the bottom one rises at the sides, to 40 of 100.
    void TriangleDown() { SetY(Whole(top) + Divide(Whole(dy) * (height - GetRoof()), height)); }

    // The middle moves up or down, and the sides with it.
    void PushTopCenter() { MoveY(GetBend()); }
    void PushBottomCenter() { MoveY(-GetBend()); }

    void CircleUpperBound() {
        const float across = dx - reach;
        // The angle runs from -80 degrees at the left side to 80 at the right. Across and its sine
        // have the same sign, so both sides sink: with 400 wide and dy = 0, by about 197.
        const float angle = Radians(across * 80 / reach);
        const float turnedX = across * std::cos(angle) - dy * std::sin(angle);
        const float turnedY = across * std::sin(angle) + dy * std::cos(angle);
        x += static_cast<float>(Whole(left + turnedX));
        SetY(Whole(top + turnedY));
    }
    void CircleLowerBound() {
        const float across = dx - reach;
        // Now the angle runs from 260 degrees at the left to 100 at the right, and y is counted
        // back from the height. With 400 by 100 and top at 0, the upper edge lands at 100 in the
        // middle and about -97 at the sides.
        const float angle = Radians(180 - across * 80 / reach);
        const float turnedX = across * std::cos(angle) - dy * std::sin(angle);
        const float turnedY = across * std::sin(angle) + dy * std::cos(angle);
        x -= static_cast<float>(Whole(left + turnedX));
        y = top + fullHeight - static_cast<float>(Whole(top + turnedY));
    }
    void CircleBorder() {
        // The height above the bottom edge, scaled to the width: 0 at the bottom and the whole
        // width at the top.
        const int64_t fromBottom =
            Divide(width * Whole(fullHeight + top), height) - Divide(width * Whole(y), height);
        const float across = x - static_cast<float>(Whole(left + reach));
        // Height turns into radius: with 400 wide and top at 0, the bottom edge gets 600 and the
        // top edge 1000.
        const auto radius =
            static_cast<float>(fromBottom + Whole(reach + static_cast<float>(width) - top));
        // From 80 degrees at the left side over 270 in the middle to 460 at the right, which is a
        // little more than a full turn.
        const float angle = Radians(across * 190 / reach + 270);
        x = static_cast<float>(Whole(left + across * std::cos(angle) - radius * std::sin(angle)));
        SetY(Whole(top + across * std::sin(angle) + radius * std::cos(angle)));
    }

    void AnisoSwashLeft() {
        // With left at 0, the height grows from one half at the left to one and a half at the
        // right, while the lift goes from about -42 to 57 for text 100 high.
        const int64_t lift = GetSwash(5, 30);
        SetY(Divide(Whole(y - static_cast<float>(lift)) * Whole(x + static_cast<float>(halfWidth)),
                    width));
    }
    void AnisoSwashRight() {
        // The height shrinks from one and a half to one half here, and the lift goes from about 64
        // down to -34 for text 100 high.
        const int64_t lift = GetSwash(10, -30);
        SetY(Divide(
            Whole(y - static_cast<float>(lift)) * Whole(static_cast<float>(halfWidth + width) - x),
            width));
    }

    void RightBottomUp() {
        // The lift is 0 at the left, which stays, and minus half the height at the right. There y
        // = 100 of 100 becomes 100 * 50 / 100 - 50 = 0.
        const int64_t lift = GetSlope() - halfHeight;
        SetY(Divide(Whole(y) * (height + lift), height) + lift);
    }
    void LeftBottomUp() {
        // The right end stays, as its slope is 0; the left one is halved and raised by half the
        // height.
        const int64_t lift = GetSlope();
        SetY(Divide(Whole(y) * (height - lift), height) - lift);
    }

    void WaveSine() {
        MoveY(GetWave([](float angle) { return std::cos(angle) / 2; }, 90));
    }
    void WaveCosine() {
        MoveY(-GetWave([](float angle) { return std::cos(angle); }, 90));
    }
    void WaveHalfSine() {
        MoveY(GetWave([](float angle) { return std::sin(angle); }, 30));
    }
    void WaveHalfSineInv() {
        MoveY(-GetWave([](float angle) { return std::sin(angle); }, 30));
    }
    void WaveDoubleCosine() { MoveY(-GetDoubleWave(std::cos(GetDoubleWaveAngle()))); }
    void WaveDoubleSine() { MoveY(GetDoubleWave(std::sin(GetDoubleWaveAngle()))); }

    void ArcCenterPopTopBottom2() {
        // The bow is 1 in the middle and about 0.71 at the sides, so the sides shrink towards the
        // middle line.
        const float part = static_cast<float>(height) * GetBow();
        const int64_t moved =
            Divide(Whole(part) * Whole(dy - static_cast<float>(halfHeight)), height);
        SetY(Whole(static_cast<float>(halfHeight) + top + static_cast<float>(moved)));
    }
    void ArcCenterPushTopBottom2() {
        const auto half = static_cast<float>(halfHeight);
        // Divided by half the height below, this leaves about six tenths of the height in the
        // middle and nine tenths at the sides.
        const int64_t part =
            Whole(static_cast<float>(height) - half * GetBow() - half * 0.38249952f);
        const int64_t moved = Divide(part * Whole(dy - half), halfHeight);
        SetY(Whole(half + top + static_cast<float>(moved)));
    }
    void ArcCenterPopBottom2() { StretchDown(height + Divide(height * GetPop(), Whole(reach))); }
    void ArcCenterPushBottom2() { StretchDown(height + Divide(height * GetPush(), Whole(reach))); }
    void ArcCenterPopTop2() { StretchUp(height + Divide(height * GetPop(), Whole(reach))); }
    void ArcCenterPushTop2() { StretchUp(Divide(height * GetPush(), Whole(reach)) + halfHeight); }

    // One side is half as long as the other.
    void SmallLeftCenter() { ShrinkHeight(Whole(static_cast<float>(width) - x)); }
    void SmallRightCenter() { ShrinkHeight(Whole(x)); }
    void SmallTopCenter() { ShrinkWidth(Whole(y)); }
    void SmallBottomCenter() { ShrinkWidth(Whole(static_cast<float>(height) - y)); }

    void LeftDown() { MoveY(GetSlant()); }
    void RightDown() { MoveY(-GetSlant()); }

private:
    void SetY(int64_t value) { y = static_cast<float>(value); }
    void MoveY(int64_t distance) { y += static_cast<float>(distance); }

    int64_t GetRoof() const {
        // Zero in the middle, rising evenly to six tenths of the height at both sides.
        const int64_t roof = 6 * height / 10;
        const auto half = static_cast<float>(halfWidth);
        return dx < half ? Divide(roof * Whole(half - dx), halfWidth)
                         : roof - Divide(roof * Whole(static_cast<float>(width) - dx), halfWidth);
    }
    int64_t GetBend() const {
        const float middle = static_cast<float>(Whole(fullWidth / 2 + left));
        // Zero in the middle and a quarter of the height at the sides: with 400 by 100, 50 * 200 /
        // 400 = 25.
        return Divide(Whole(fullHeight / 2) * Whole(std::abs(middle - x)), width);
    }
    int64_t GetSwash(float turn, float start) const {
        const auto half = static_cast<float>(halfWidth);
        const float across = x - half;
        // Multiplied by across, which changes its sign in the middle, so the lift is zero there
        // whatever the start angle is.
        const float sine = std::sin(Radians(across * turn / half + start));
        return Divide(Whole(fullHeight) * Whole(across * sine), halfWidth);
    }
    int64_t GetSlope() const {
        const auto right = static_cast<float>(Whole(static_cast<float>(width) + left));
        return Divide(halfHeight * Whole(right - x), width);
    }
    int64_t GetSlant() const {
        const auto middle = static_cast<float>(Whole(static_cast<float>(halfWidth) + left));
        // The whole height at the left side, zero in the middle and minus the height at the right:
        // with 400 by 100, 200 * 200 / 400 = 100.
        return Divide(Whole(2 * fullHeight) * Whole(middle - x), width);
    }
    template <typename Curve>
    int64_t GetWave(Curve curve, float turn) const {
        const float across = dx - reach;
        // The weight of across keeps the middle in place. A cosine with a turn of 90 is zero at
        // the sides too; half of it moves a point 100 right of the middle of 400 by 100 down by
        // 100 * 35 / 200 = 17. A sine with a turn of 30 moves both sides the same way, by about
        // half the height.
        return Divide(Whole(fullHeight) * Whole(curve(Radians(across * turn / reach)) * across),
                      Whole(reach));
    }
    // Two full waves over the width, begun at 60 degrees.
    float GetDoubleWaveAngle() const { return Radians(dx * 720 / static_cast<float>(width) + 60); }
    int64_t GetDoubleWave(float part) const {
        // At most about a twelfth of the height either way: 8 for 100.
        return 2 * Whole(static_cast<float>(Whole(fullHeight / 4)) * part / 2) / 3;
    }
    float GetBow() const { return std::sin(Radians(dx * 90 / static_cast<float>(width) + 45)); }
    int64_t GetPop() const {
        const float across = reach - dx;
        // With top at 0 this is zero in the middle and about -0.34 of reach at the sides, so the
        // pop forms keep some 66 of 100 there.
        const float sine = std::sin(Radians(across * 20 / reach + 180));
        return Whole(top + static_cast<float>(Whole(sine * across)));
    }
    int64_t GetPush() const {
        const float across = dx - reach;
        // With top at 0 this grows from zero in the middle to half of reach at both sides.
        const float sine = std::sin(Radians(across * 30 / reach));
        return Whole(top + static_cast<float>(Whole(sine * across)));
    }
    // Scales from the top edge, which stays while the bottom one moves.
    void StretchDown(int64_t part) { SetY(Divide(Whole(dy) * part, height)); }
    void StretchUp(int64_t part) {
        // Scales from the bottom edge: dy = height gives a distance of 0 and stays.
        SetY(height + Divide(part * Whole(dy - static_cast<float>(height)), height));
    }
    void ShrinkHeight(int64_t place) {
        const int64_t middle = Whole(static_cast<float>(halfHeight) + top);
        // Place 0 leaves half the height, and a place as large as the width leaves all of it.
        // SmallLeftCenter counts from the right, so with left at 0 it is the right end that
        // shrinks.
        const int64_t part = halfHeight + Divide(halfHeight * place, width);
        SetY(middle + Divide(part * Whole(y - static_cast<float>(middle)), height));
    }
    void ShrinkWidth(int64_t place) {
        const int64_t middle = Whole(static_cast<float>(halfWidth) + left);
        // The same across: with top at 0, SmallTopCenter halves the width at the top and keeps it
        // at the bottom.
        const int64_t part = halfWidth + Divide(halfWidth * place, height);
        x = static_cast<float>(middle +
                               Divide(part * Whole(x - static_cast<float>(middle)), width));
    }

    float x;
    float y;
    const float left;
    const float top;
    const float dx;
    const float dy;
    const int64_t width;
    const int64_t height;
    const int64_t halfWidth;
    const int64_t halfHeight;
    const float reach;  // half of the width
    const float fullWidth;
    const float fullHeight;
};

using Form = void (Warp::*)();

// The table is indexed by the distance from this type, so its rows must follow the order of the
// shape types; a row put in between would shift all those after it.
constexpr int FIRST_FORM = qro_drawing::ShapeValue::TEXT_PLAIN_TEXT;
// By shape type, from the plain text on.
constexpr Form FORMS[] = {
    nullptr,                         // textPlainText
    &Warp::Octagon,                  // textStop
    &Warp::Triangle,                 // textTriangle
    &Warp::TriangleDown,             // textTriangleInverted
    &Warp::PushTopCenter,            // textChevron
    &Warp::PushBottomCenter,         // textChevronInverted
    nullptr,                         // textRingInside
    nullptr,                         // textRingOutside
    &Warp::CircleUpperBound,         // textArchUpCurve
    &Warp::CircleLowerBound,         // textArchDownCurve
    &Warp::CircleBorder,             // textCircleCurve
    &Warp::CircleBorder,             // textButtonCurve
    &Warp::CircleUpperBound,         // textArchUpPour
    &Warp::CircleLowerBound,         // textArchDownPour
    &Warp::CircleBorder,             // textCirclePour
    &Warp::CircleBorder,             // textButtonPour
    &Warp::AnisoSwashLeft,           // textCurveUp
    &Warp::AnisoSwashRight,          // textCurveDown
    &Warp::RightBottomUp,            // textCascadeUp
    &Warp::LeftBottomUp,             // textCascadeDown
    &Warp::WaveSine,                 // textWave1
    &Warp::WaveCosine,               // textWave2
    &Warp::WaveDoubleCosine,         // textWave3
    &Warp::WaveDoubleSine,           // textWave4
    &Warp::ArcCenterPopTopBottom2,   // textInflate
    &Warp::ArcCenterPushTopBottom2,  // textDeflate
    &Warp::ArcCenterPopBottom2,      // textInflateBottom
    &Warp::ArcCenterPushBottom2,     // textDeflateBottom
    &Warp::ArcCenterPopTop2,         // textInflateTop
    &Warp::ArcCenterPushTop2,        // textDeflateTop
    &Warp::ArcCenterPushBottom2,     // textDeflateInflate
    &Warp::ArcCenterPushBottom2,     // textDeflateInflateDeflate
    &Warp::SmallLeftCenter,          // textFadeRight
    &Warp::SmallRightCenter,         // textFadeLeft
    &Warp::SmallTopCenter,           // textFadeUp
    &Warp::SmallBottomCenter,        // textFadeDown
    &Warp::LeftDown,                 // textSlantUp
    &Warp::RightDown,                // textSlantDown
    &Warp::WaveHalfSine,             // textCanUp
    &Warp::WaveHalfSineInv,          // textCanDown
};

}  // namespace

qro_graphics::Path* WordArtWarpConverter::CreateWarpPath(const qro_graphics::Path& text,
                                                         ShapeType type) {
    // The longer a text is, the smaller its letters are on the page, and the more they cost.
    constexpr float FEW_SEGMENTS = 2000;
    // Up to 2000 segments the factor is 1; 4000 give 2, and so a flatness of 8.
    const float excess = std::max(static_cast<float>(text.GetSegmentCount()) / FEW_SEGMENTS, 1.f);
    const std::unique_ptr<qro_graphics::Path> flat(
        qro_graphics::GraphicsUtil::CreateFlattenPath(&text, excess * excess * excess));
    // Taken once from the whole text, so that all letters bend within one frame.
    const Rect bounds = flat->GetBounds();
    qro_graphics::Path* const warped = qro_graphics::PathFactory::instance->Create();
    for (const PathSegment* segment : flat->GetSegments()) {
        if (segment->type == PathSegment::CLOSE) {
            warped->Close();
        } else if (segment->type == PathSegment::MOVE || segment->type == PathSegment::LINE) {
            // The end point is all that a move or a line needs; a close has no point to bend and
            // is passed on.
            Point point = segment->points.back();
            ChangeWordArtShape(point, bounds, type);
            if (segment->type == PathSegment::MOVE)
                warped->MoveTo(point.x, point.y);
            else
                warped->LineTo(point.x, point.y);
        }
    }
    return warped;
}

void WordArtWarpConverter::ChangeWordArtShape(Point& point, const Rect& bounds, ShapeType type) {
    const int index = type - FIRST_FORM;
    // Types before the first form give a negative index. These, types past the table and null rows
    // leave the point as it is.
    if (index < 0 || index >= static_cast<int>(std::size(FORMS)) || !FORMS[index])
        return;
    Warp warp(point, bounds);
    (warp.*FORMS[index])();
    point = warp.GetPoint();
}

}  // namespace qro_drawing_ctrl
