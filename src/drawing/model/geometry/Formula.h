#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/model/geometry/Argument.h"

namespace qro_drawing {

// A guide formula of a shape's geometry: one operation on a few arguments, which may be the
// results of other formulas. With another number of arguments than it takes it gives 0.
class Formula : public qro_base::NonCopyable {
public:
    enum Type : int {
        VAL = 1,
        ADD_SUB = 2,
        ADD_DIV = 3,
        MUL_DIV = 4,
        MID = 5,
        ABS = 6,
        MIN = 7,
        MAX = 8,
        IF = 9,
        SQRT = 10,
        MOD = 11,
        SIN = 12,
        COS = 13,
        TAN = 14,
        ATAN2 = 15,
        SINATAN2 = 16,
        COSATAN2 = 17,
        SUMANGLE = 18,
        ELLIPSE = 19,
        PIN = 20,
    };

    virtual Type GetType() const = 0;
    virtual float GetResult(const GeometryContext* context, bool horizontal) const = 0;

    // Adopts the arguments.
    template <typename... Arguments>
    void AddArgument(Arguments*... arguments) {
        (arguments_.emplace_back(arguments), ...);
    }
    int GetArgumentCount() const { return static_cast<int>(arguments_.size()); }
    const Argument* GetArgument(int index) const { return arguments_.at(index).get(); }

    static int CountArguments(Type type);
    // The formula is the caller's and has no arguments yet. `vml` tells the formulas that take or
    // give angles to count in the units of VML. Null for a type that doesn't exist.
    static Formula* Create(int type, bool vml);

protected:
    // `degree` is the unit of angles.
    float Calculate(Type type, float degree, const GeometryContext* context, bool horizontal) const;

private:
    std::vector<std::unique_ptr<Argument>> arguments_;
};

template <Formula::Type TYPE>
class PlainFormula final : public Formula {
public:
    Type GetType() const override { return TYPE; }
    float GetResult(const GeometryContext* context, bool horizontal) const override {
        return Calculate(TYPE, 1, context, horizontal);
    }
};

// A formula with angles: in 65536ths of a degree for VML, else in 60000ths.
template <Formula::Type TYPE>
class AngleFormula final : public Formula {
public:
    explicit AngleFormula(bool vml) : vml_(vml) {}

    Type GetType() const override { return TYPE; }
    float GetResult(const GeometryContext* context, bool horizontal) const override {
        return Calculate(TYPE, vml_ ? 65536.0f : 60000.0f, context, horizontal);
    }

private:
    bool vml_;
};

using Val = PlainFormula<Formula::VAL>;
using AddSub = PlainFormula<Formula::ADD_SUB>;
using AddDiv = PlainFormula<Formula::ADD_DIV>;
using MulDiv = PlainFormula<Formula::MUL_DIV>;
using Mid = PlainFormula<Formula::MID>;
using Abs = PlainFormula<Formula::ABS>;
using Min = PlainFormula<Formula::MIN>;
using Max = PlainFormula<Formula::MAX>;
using If = PlainFormula<Formula::IF>;
using Sqrt = PlainFormula<Formula::SQRT>;
using Mod = PlainFormula<Formula::MOD>;
using Sin = AngleFormula<Formula::SIN>;
using Cos = AngleFormula<Formula::COS>;
using Tan = AngleFormula<Formula::TAN>;
using Atan2 = AngleFormula<Formula::ATAN2>;
using Sinatan2 = PlainFormula<Formula::SINATAN2>;
using Cosatan2 = PlainFormula<Formula::COSATAN2>;
using Sumangle = AngleFormula<Formula::SUMANGLE>;
using Ellipse = PlainFormula<Formula::ELLIPSE>;
using Pin = PlainFormula<Formula::PIN>;

}  // namespace qro_drawing
