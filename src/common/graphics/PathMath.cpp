/*
 * Supplies the mathematics of hit tests: crossings of a line with lines and curves, and the
 * distance of a point from them. Quadratic curves are raised to cubic ones, and a cubic curve
 * becomes a polynomial in t. For crossings, its signed distance from the line is a cubic equation,
 * solved by CubicEquation and polished by RefineRoot. For distances, the nearest places are roots
 * of a polynomial of degree five, which BairstowMethod splits into quadratic factors. Root lists
 * may hold complex roots, so callers skip those with an imaginary part. The functions share no
 * state.
 */
#include "common/graphics/PathUtil.h"

#include "common/graphics/PathSegment.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <numbers>

namespace qro_graphics {

namespace {

using Root = PathUtil::Root;

float Dot(Point a, Point b) {
    return a.x * b.x + a.y * b.y;
}

// A cubic curve as a t^3 + b t^2 + c t + d.
struct CubicPolynomial {
    Point a;
    Point b;
    Point c;
    Point d;

    explicit CubicPolynomial(const Point* p)
        : a(p[0] * -1 + p[1] * 3 - p[2] * 3 + p[3]),
          b(p[0] * 3 - p[1] * 6 + p[2] * 3),
          c(p[1] * 3 - p[0] * 3),
          d(p[0]) {
        // A quadratic curve or a line in disguise leaves nothing but rounding errors in the higher
        // terms, which would upset the root finders.
        a.x = DropNoise(a.x, {p[0].x, p[1].x, p[2].x, p[3].x});
        // Each coordinate is judged by itself, as a curve may be straight in y and bent in x.
        a.y = DropNoise(a.y, {p[0].y, p[1].y, p[2].y, p[3].y});
        b.x = DropNoise(b.x, {p[0].x, p[1].x, p[2].x});
        b.y = DropNoise(b.y, {p[0].y, p[1].y, p[2].y});
    }

    double XAt(double t) const { return ((a.x * t + b.x) * t + c.x) * t + d.x; }
    double YAt(double t) const { return ((a.y * t + b.y) * t + c.y) * t + d.y; }

private:
    static float DropNoise(float value, std::initializer_list<float> terms) {
        float magnitude = 0;
        for (const float term : terms)
            magnitude = std::max(magnitude, std::fabs(term));
        // The limit follows the largest coordinate that went into the term: for 100 it is about
        // 0.00019.
        return std::fabs(value) <= 16 * FLT_EPSILON * magnitude ? 0 : value;
    }
};

// Newton's method; the closed formula loses digits where the leading coefficient is small.
double RefineRoot(double a, double b, double c, double d, double t) {
    for (int step = 0; step < 3; ++step) {
        const double slope = (3 * a * t + 2 * b) * t + c;
        // A flat spot offers no direction to go, and the division would fail; the estimate is kept
        // as it is.
        if (slope == 0)
            break;
        t -= (((a * t + b) * t + c) * t + d) / slope;
    }
    return t;
}

double CubeRoot(double value) {
    // pow gives NaN for a negative base with a fractional exponent, so the sign is put back
    // afterwards: -8 gives -2.
    const double root = std::pow(std::fabs(value), 0.3333333333333333);
    return value < 0 ? -root : root;
}

// Looks for a factor x^2 + r x + s of the polynomial x^n + a[1] x^(n-1) + ... + a[n] and leaves the
// quotient in `a`. False when no factor is found.
bool ExtractQuadraticFactor(std::vector<double>& a, double& r, double& s) {
    constexpr int MAX_ATTEMPTS = 60;
    constexpr int MAX_STEPS = 100;
    constexpr double GOLDEN_ANGLE = 2.399963229728653;
    constexpr double ABSOLUTE_ERROR = 1e-6;
    constexpr double RELATIVE_ERROR = 1e-9;
    const auto isSmall = [=](double change, double value) {
        // The absolute limit holds for values up to 1000, the relative one above.
        return std::fabs(change) <= std::max(ABSOLUTE_ERROR, RELATIVE_ERROR * std::fabs(value));
    };

    // The degree must be at least 3, because c[n - 3] is read below, and a[0] must be 1.
    // BairstowMethod ensures both.
    const size_t n = a.size() - 1;
    double bound = 0;  // no root is further from zero
    for (size_t k = 1; k <= n; ++k)
        bound = std::max(bound, 2 * std::pow(std::fabs(a[k]), 1.0 / k));
    std::vector<double> b(n + 1, 1);
    std::vector<double> c(n + 1, 1);
    for (int attempt = 0; attempt < MAX_ATTEMPTS; ++attempt) {
        // Some starting points lead to a division by zero, or nowhere. Then another pair of roots
        // is assumed, in a new direction and nearer to zero.
        r = s = 0;
        if (attempt > 0) {
            const double distance = bound * std::pow(0.8, attempt);
            // x^2 - 2 d cos(angle) x + d^2 has a pair of conjugate roots at the distance d. With a
            // bound of 12 the second attempt assumes 9.6.
            r = -2 * distance * std::cos(GOLDEN_ANGLE * attempt);
            s = distance * distance;
        }
        for (int step = 0; step < MAX_STEPS; ++step) {
            // Divides by the trial factor: b holds the quotient and, in its last two places, what
            // is left over. Dividing b once more gives c, from which the slopes for the next step
            // come. For x^3 - 6x^2 + 11x - 6 with r = -3 and s = 2, b is 1, -3, 0, 0: nothing is
            // left over, and the quotient is x - 3.
            for (size_t k = 1; k <= n; ++k) {
                b[k] = a[k] - r * b[k - 1] - (k > 1 ? s * b[k - 2] : 0);
                c[k] = b[k] - r * c[k - 1] - (k > 1 ? s * c[k - 2] : 0);
            }
            const double rest = c[n - 1] - b[n - 1];
            // Solves two linear equations for the changes of r and s that should bring both
            // remainders to zero. A zero divisor yields infinity or NaN, which ends the attempt.
            const double divisor = c[n - 2] * c[n - 2] - c[n - 3] * rest;
            const double dr = (c[n - 2] * b[n - 1] - c[n - 3] * b[n]) / divisor;
            const double ds = (c[n - 2] * b[n] - b[n - 1] * rest) / divisor;
            if (!std::isfinite(dr) || !std::isfinite(ds))
                break;
            if (isSmall(dr, r) && isSmall(ds, s)) {
                // r and s stay without the last tiny change, so that they match the quotient in b.
                a.assign(b.begin(), b.end() - 2);
                return true;
            }
            r += dr;
            s += ds;
        }
    }
    return false;
}

void Append(std::vector<Root>& roots, const std::vector<Root>& more) {
    roots.insert(roots.end(), more.begin(), more.end());
}

}  // namespace

std::vector<Root> PathUtil::QuadraticEquation(double a, double b, double c) {
    // A linear equation is not solved here; callers have to handle it themselves.
    if (a == 0)
        return {};
    const double discriminant = b * b - 4 * a * c;
    if (discriminant < 0) {
        const double imaginary = std::sqrt(-discriminant) / (2 * a);
        return {{-b / (2 * a), imaginary}, {-b / (2 * a), -imaginary}};
    }
    const double root = std::sqrt(discriminant);
    // A double root is listed twice, so a line that touches a curve there adds two crossings and
    // leaves the parity alone.
    return {{(root - b) / (2 * a), 0}, {(-b - root) / (2 * a), 0}};
}

std::vector<Root> PathUtil::CubicEquation(double a, double b, double c, double d) {
    if (a == 0)
        return QuadraticEquation(b, c, d);
    // With t = y - k the square term vanishes and y^3 + 3py + 2q = 0 remains. The sign of the
    // discriminant tells how many real roots there are.
    const double k = b / (3 * a);
    const double p = c / (3 * a) - k * k;
    const double q = k * k * k - b * c / (6 * a * a) + d / (2 * a);
    const double discriminant = p * p * p + q * q;
    const double half = b / (2 * a);
    if (discriminant > 0) {
        constexpr double SQUARE_ROOT_OF_3 = 1.7320507764816284;
        const double root = std::sqrt(discriminant);
        const double u = CubeRoot(root - q);
        const double v = CubeRoot(-q - root);
        const double real = (u + v) - k;
        const double imaginary = (u - v) * SQUARE_ROOT_OF_3 * 0.5;
        // The three roots add up to -b / a, which gives the real part of the other two.
        return {{real, 0}, {-real / 2 - half, imaginary}, {-real / 2 - half, -imaginary}};
    }
    // The discriminant is not positive here, so p is not either, and the square root is real.
    const double radius = 2 * std::sqrt(-p);
    if (discriminant == 0) {
        // For t^3 - 3t + 2, p is -1 and q is 1: the single root is -2, and the double root 1 is
        // listed once.
        const double real = (q < 0 ? radius : -radius) - k;
        return {{real, 0}, {-real / 2 - half, 0}};
    }
    constexpr double THIRD_TURN = 2 * std::numbers::pi / 3;
    // Three real roots lie a third of a turn apart on a circle. For t^3 - t the angles are 30, 150
    // and 270 degrees, and the roots 1, -1 and 0.
    const double angle = std::acos(-q / std::sqrt(-(p * p * p))) / 3;
    return {{radius * std::cos(angle) - k, 0},
            {radius * std::cos(angle + THIRD_TURN) - k, 0},
            {radius * std::cos(angle + 2 * THIRD_TURN) - k, 0}};
}

std::vector<Root> PathUtil::BairstowMethod(std::vector<double>& coefficients) {
    // Straight or quadratic curves have zeros in front, by which the rest could not be divided.
    // The caller's vector is shortened in the process.
    while (!coefficients.empty() && coefficients[0] == 0) {
        coefficients.erase(coefficients.begin());
        if (coefficients.size() == 1)
            return {{coefficients[0], 0}};
    }
    if (coefficients.empty())
        return {};

    std::vector<double> a = coefficients;
    for (double& value : a) {
        value /= coefficients[0];
        if (!std::isfinite(value))
            return {};
    }
    std::vector<Root> roots;
    // Each pass lowers the degree by two, from five to three to one. If a factor can't be found,
    // the roots so far are still returned.
    while (a.size() > 3) {
        double r = 0;
        double s = 0;
        if (!ExtractQuadraticFactor(a, r, s))
            return roots;
        Append(roots, QuadraticEquation(1, r, s));
    }
    if (a.size() == 3)
        Append(roots, QuadraticEquation(1, a[1], a[2]));
    else if (a.size() == 2)
        roots.push_back({-a[1], 0});
    return roots;
}

int PathUtil::GetIntersectCount(const Point& a, const Point& b, const Point& c, const Point& d) {
    const float divisor = (d.y - c.y) * (b.x - a.x) - (d.x - c.x) * (b.y - a.y);
    // Parallel lines never count, even when they lie on top of each other.
    if (divisor == 0)
        return 0;
    const double along =
        static_cast<double>((d.x - c.x) * (a.y - c.y) - (d.y - c.y) * (a.x - c.x)) / divisor;
    const double across =
        static_cast<double>((b.x - a.x) * (a.y - c.y) - (b.y - a.y) * (a.x - c.x)) / divisor;
    // Lines that begin at the same point do not count as crossing there.
    if (along == 0 && across == 0)
        return 0;
    // Both ends belong to each line. A ray through the joint of two edges therefore counts twice,
    // which ChooseRayStart tries to avoid.
    return along >= 0 && along <= 1 && across >= 0 && across <= 1 ? 1 : 0;
}

int PathUtil::GetIntersectCount(const Point& a, const Point& b, const Point* cubic) {
    const CubicPolynomial curve(cubic);
    const double dx = b.x - a.x;
    const double dy = b.y - a.y;
    // The distance of the curve from the line, as a polynomial.
    double k3 = curve.a.x * dy - curve.a.y * dx;
    double k2 = curve.b.x * dy - curve.b.y * dx;
    const double k1 = curve.c.x * dy - curve.c.y * dx;
    const double k0 = (curve.d.x - a.x) * dy - (curve.d.y - a.y) * dx;
    // Leading terms can be too small to matter between 0 and 1 and still spoil the formulas.
    const double negligible = 1e-7 * std::max({std::fabs(k2), std::fabs(k1), std::fabs(k0)});
    // The square term is dropped only after the cubic one; with a cubic term left, it is no
    // leading term.
    if (std::fabs(k3) <= negligible) {
        k3 = 0;
        if (std::fabs(k2) <= negligible)
            k2 = 0;
    }

    std::vector<Root> roots = CubicEquation(k3, k2, k1, k0);
    // CubicEquation returns nothing when both leading terms are zero, so the linear case is solved
    // here.
    if (k3 == 0 && k2 == 0 && k1 != 0)
        roots = {{-k0 / k1, 0}};
    int count = 0;
    for (const Root& root : roots) {
        if (root.imaginary != 0)
            continue;
        const double t = RefineRoot(k3, k2, k1, k0, root.real);
        // The place on the line is measured by x alone, so the line must not be vertical. The rays
        // of IsVisible start left of the bounds and meet this.
        const double along = (curve.XAt(t) - a.x) * (1 / dx);
        if (t >= 0 && t <= 1 && along >= 0 && along <= 1)
            ++count;
    }
    return count;
}

int PathUtil::GetIntersectCount(const Point& a, const Point& b, const PathSegment& segment) {
    return segment.points.size() == 4 ? GetIntersectCount(a, b, segment.points.data()) : 0;
}

float PathUtil::GetDistance(const Point& a, const Point& b) {
    return std::hypot(b.x - a.x, b.y - a.y);
}

float PathUtil::GetDistance(const Point& p, const Point& a, const Point& b) {
    const Point line = b - a;
    // Both products have the same sign when p lies beyond one end. For a line from (0, 0) to (10,
    // 0), the point (13, 4) is nearest to the end, at distance 5, while (4, 3) takes the formula
    // below and gives 3.
    if (Dot(p - a, line) * Dot(line, p - b) > 0)
        return std::min(GetDistance(p, a), GetDistance(p, b));
    return std::fabs((p.x - a.x) * line.y - (p.y - a.y) * line.x) / GetDistance(a, b);
}

float PathUtil::GetDistance(const Point& p, const Point& q0, const Point& q1, const Point& q2) {
    const Point quad[3] = {q0, q1, q2};
    Point cubic[4];
    ConvertQuadToCubic(cubic, quad);
    return GetDistance(p, cubic[0], cubic[1], cubic[2], cubic[3]);
}

float PathUtil::GetDistance(const Point& p, const Point& c0, const Point& c1, const Point& c2,
                            const Point& c3) {
    const Point points[4] = {c0, c1, c2, c3};
    const CubicPolynomial curve(points);
    // The polynomial below is half the derivative of the squared distance, with its sign turned;
    // the sign does not move the roots.
    const auto& [a, b, c, d] = curve;
    // Its roots are where the curve runs at a right angle to the line from p.
    std::vector<double> coefficients = {
        -3 * Dot(a, a),
        -5 * Dot(a, b),
        -4 * Dot(a, c) - 2 * Dot(b, b),
        3 * Dot(a, p) - 3 * Dot(b, c) - 3 * Dot(a, d),
        2 * Dot(b, p) - Dot(c, c) - 2 * Dot(b, d),
        Dot(c, p) - Dot(c, d),
    };
    // The nearest point may be an end, where no right angle is needed. The ends also serve when no
    // root is found.
    float nearest = std::min(GetDistance(p, c0), GetDistance(p, c3));
    for (const Root& root : BairstowMethod(coefficients)) {
        if (root.imaginary != 0)
            continue;
        // A root outside the curve falls on an end, which was measured already and changes
        // nothing. For the line from (0, 0) to (3, 0) with evenly spaced control points and p =
        // (1, 5), the root is 1/3 and the distance 5.
        const double t = std::clamp(root.real, 0.0, 1.0);
        const Point onCurve(static_cast<float>(curve.XAt(t)), static_cast<float>(curve.YAt(t)));
        nearest = std::min(nearest, GetDistance(p, onCurve));
    }
    return nearest;
}

void PathUtil::ConvertQuadToCubic(Point* cubic, const Point* quad) {
    constexpr float TWO_THIRDS = 0.6666667f;
    cubic[0] = quad[0];
    // The cubic has the same shape: each control point lies two thirds of the way from an end to
    // the old one. The values 0, 3, 0 become 0, 2, 2, 0.
    cubic[1] = quad[0] + (quad[1] - quad[0]) * TWO_THIRDS;
    cubic[2] = quad[2] + (quad[1] - quad[2]) * TWO_THIRDS;
    cubic[3] = quad[2];
}

void PathUtil::ConvertCubicToQuad(Point* quad, const Point* cubic) {
    quad[0] = cubic[0];
    // Undoes ConvertQuadToCubic: 0, 2, 2, 0 gives the control value 3 again. Other cubic curves
    // are only approximated, with their ends kept.
    quad[1] = cubic[0] * -0.25f + cubic[1] * 0.75f + cubic[2] * 0.75f - cubic[3] * 0.25f;
    quad[2] = cubic[3];
}

}  // namespace qro_graphics
