/*
 * Computes guide formulas. Create picks the class for a type number, and GetResult of either class
 * template ends in Calculate, which checks the number of arguments, gets their values and applies
 * the one operation. An argument may be the result of another formula, so a calculation can run
 * through a chain of them. The unit of angles reaches Calculate as the number of units in a degree
 * and matters only to the angle formulas.
 */
#include "drawing/model/geometry/Formula.h"

#include <array>
#include <cmath>
#include <numbers>

namespace qro_drawing {

namespace {

// With 60000 units to the degree, 5400000 is 90 degrees, about 1.571 radians.
float ToRadians(float angle, float degree) {
    return static_cast<float>(static_cast<double>(angle / degree) * std::numbers::pi / 180);
}

float FromRadians(float radians, float degree) {
    return static_cast<float>(static_cast<double>(radians * 180) / std::numbers::pi) * degree;
}

}  // namespace

int Formula::CountArguments(Type type) {
    switch (type) {
        case VAL:
        case ABS:
        case SQRT:
            return 1;
        case MID:
        case MIN:
        case MAX:
        case SIN:
        case COS:
        case TAN:
        case ATAN2:
            return 2;
        // The types with three arguments, but also numbers that name no type.
        default:
            return 3;
    }
}

Formula* Formula::Create(int type, bool vml) {
    switch (type) {
        case VAL:
            return new Val;
        case ADD_SUB:
            return new AddSub;
        case ADD_DIV:
            return new AddDiv;
        case MUL_DIV:
            return new MulDiv;
        case MID:
            return new Mid;
        case ABS:
            return new Abs;
        case MIN:
            return new Min;
        case MAX:
            return new Max;
        case IF:
            return new If;
        case SQRT:
            return new Sqrt;
        case MOD:
            return new Mod;
        case SIN:
            return new Sin(vml);
        case COS:
            return new Cos(vml);
        case TAN:
            return new Tan(vml);
        case ATAN2:
            return new Atan2(vml);
        case SINATAN2:
            // Needs no unit of angles, since its angle is made and used up in radians within one
            // expression.
            return new Sinatan2;
        case COSATAN2:
            return new Cosatan2;
        case SUMANGLE:
            return new Sumangle(vml);
        case ELLIPSE:
            return new Ellipse;
        case PIN:
            return new Pin;
        default:
            return nullptr;
    }
}

// A division by zero or the root of a negative number gives infinity or no number at all; the
// commands that can't do with them look for themselves.
float Formula::Calculate(Type type, float degree, const GeometryContext* context,
                         bool horizontal) const {
    // This also keeps the loop below within the three values, however many arguments were added.
    if (GetArgumentCount() != CountArguments(type))
        return 0;
    std::array<float, 3> values{};
    for (size_t i = 0; i < arguments_.size(); ++i)
        values[i] = arguments_[i] ? arguments_[i]->GetResult(context, horizontal) : 0;
    const auto [a, b, c] = values;

    switch (type) {
        case VAL:
            return a;
        case ADD_SUB:
            return a + b - c;
        case ADD_DIV:
            return (a + b) / c;
        case MUL_DIV:
            return a * b / c;
        case MID:
            // Cuts toward zero: 3 and 4 give 3, -3 and -4 give -3.
            return std::trunc((a + b) * 0.5f);
        case ABS:
            return std::fabs(a);
        case MIN:
            return a > b ? b : a;
        case MAX:
            return a < b ? b : a;
        case IF:
            return a > 0 ? b : c;
        case SQRT:
            return std::sqrt(a);
        case MOD:
            return std::sqrt(a * a + b * b + c * c);
        case SIN:
            return a * std::sin(ToRadians(b, degree));
        case COS:
            return a * std::cos(ToRadians(b, degree));
        case TAN:
            return a * std::tan(ToRadians(b, degree));
        case ATAN2:
            // Here a is the x and b the y: 0 and 1 give 90 degrees.
            return FromRadians(std::atan2(b, a), degree);
        case SINATAN2:
            return a * std::sin(std::atan2(c, b));
        case COSATAN2:
            return a * std::cos(std::atan2(c, b));
        case SUMANGLE:
            // Only a is in the unit of angles, b and c are whole degrees: at 60000, the arguments
            // 5400000, 30 and 10 give 5400000 + 1800000 - 600000 = 6600000.
            return a + b * degree - c * degree;
        case ELLIPSE:
            // The height at a of an ellipse with the half axes b and c: 3, 5 and 10 give 10 *
            // sqrt(1 - 0.36) = 8.
            return c * std::sqrt(1 - (a / b) * (a / b));
        case PIN:
            // Holds b between a and c: 0, 150 and 100 give 100. The lower bound is tested first,
            // so it wins if the bounds cross.
            return a > b ? a : b > c ? c : b;
    }
    return 0;
}

}  // namespace qro_drawing
