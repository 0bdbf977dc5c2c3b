/*
 * Gives the geometry of a shape one interface for numbers that are fixed, looked up or measured. A
 * formula owns such arguments and asks each for its result with the context of the shape and the
 * wanted axis, so the same objects serve shapes of different sizes. Value, FormulaIndex and
 * AdjustIndex carry a number of their own. The template Measure carries none and has its type as
 * parameter, so one class covers all the other types; it passes that type to GetMeasure, where the
 * arithmetic is.
 */
#pragma once

#include "base/Clonable.h"
#include "common/graphics/Rect.h"

namespace qro_drawing {

struct GeometryContext;

// A number of a shape's geometry: a constant, a measure of the shape, or the result of a guide
// formula. Its value depends on the shape that is drawn.
class Argument : public qro_base::Clonable {
public:
    // The numbers from WIDTH to CIRCLE_MUL7_DIV8 must stay without gaps: the table of makers
    // behind CreateMeasure is indexed by the distance from WIDTH, and the range check uses both
    // ends. A new measure after the last one needs that bound moved too.
    enum Type : int {
        // This type and the next two need a number besides the type, so CreateMeasure gives null
        // for them.
        VALUE = 1,
        FORMULA_INDEX = 2,
        ADJUST_INDEX = 3,
        WIDTH = 4,
        HEIGHT = 5,
        // From here on come parts of the rectangle's width: WIDTH_DIV8 of 21600 is 2700.
        WIDTH_DIV2 = 6,
        WIDTH_DIV3 = 7,
        WIDTH_DIV4 = 8,
        WIDTH_DIV5 = 9,
        WIDTH_DIV6 = 10,
        WIDTH_DIV8 = 11,
        WIDTH_DIV10 = 12,
        WIDTH_DIV12 = 13,
        WIDTH_DIV32 = 14,
        HEIGHT_DIV2 = 15,
        HEIGHT_DIV3 = 16,
        HEIGHT_DIV4 = 17,
        HEIGHT_DIV5 = 18,
        HEIGHT_DIV6 = 19,
        HEIGHT_DIV8 = 20,
        HEIGHT_DIV10 = 21,
        LONGEST_SIDE = 22,
        SHORTEST_SIDE = 23,
        SHORTEST_SIDE_DIV2 = 24,
        SHORTEST_SIDE_DIV4 = 25,
        SHORTEST_SIDE_DIV6 = 26,
        SHORTEST_SIDE_DIV8 = 27,
        SHORTEST_SIDE_DIV16 = 28,
        SHORTEST_SIDE_DIV32 = 29,
        // The start and the end of the rectangle along the wanted axis: with x 100 and width 200,
        // BOTTOM_RIGHT is 300 along x.
        TOP_LEFT = 30,
        BOTTOM_RIGHT = 31,
        // This and the next three leave out the rectangle's position: LEFT and TOP are 0, RIGHT
        // and BOTTOM the bare width and height.
        LEFT = 32,
        TOP = 33,
        RIGHT = 34,
        BOTTOM = 35,
        CENTER = 36,
        X_CENTER = 37,
        Y_CENTER = 38,
        // This and Y_LIMO are -1 whatever the shape, even without a rectangle.
        X_LIMO = 39,
        Y_LIMO = 40,
        // Gives the same as LINE_DRAWN: 1 when there is a line format and its fill is on, else 0.
        HAS_STROKE = 41,
        HAS_FILL = 42,
        PIXEL_LINE_WIDTH = 43,
        PIXEL_WIDTH = 44,
        PIXEL_HEIGHT = 45,
        EMU_WIDTH = 46,
        EMU_HEIGHT = 47,
        EMU_WIDTH_DIV2 = 48,
        EMU_HEIGHT_DIV2 = 49,
        LINE_DRAWN = 50,
        // The circle types are shares of 360 degrees in 60000ths of a degree: CIRCLE_MUL5_DIV8 is
        // 360 * 5 / 8 = 225 degrees, or 13500000.
        CIRCLE_DIV2 = 51,
        CIRCLE_DIV4 = 52,
        CIRCLE_DIV8 = 53,
        CIRCLE_MUL3_DIV4 = 54,
        CIRCLE_MUL3_DIV8 = 55,
        CIRCLE_MUL5_DIV8 = 56,
        CIRCLE_MUL7_DIV8 = 57,
    };

    // Declared again to narrow the return type, so that whoever clones an argument needs no cast.
    // The classes below return a new object, which the caller must delete.
    Argument* Clone() const override = 0;
    virtual Type GetType() const = 0;
    // `horizontal` tells whether the number is wanted along the x axis.
    virtual float GetResult(const GeometryContext* context, bool horizontal) const = 0;

    // The rectangle that the geometry is measured in; null when the context has none.
    static const qro_graphics::Rect* GetRect(const GeometryContext* context);

    // The argument is the caller's. Null for a type that has no name in files.
    static Argument* Create(int type);
    // Any type but the first three, which hold a number of their own.
    static Argument* CreateMeasure(Type type);

protected:
    // Takes the type as a plain parameter, so that the measures share one body in the .cpp instead
    // of having one for each template instance.
    static float GetMeasure(Type type, const GeometryContext* context, bool horizontal);
};

class Value final : public Argument {
public:
    Value() = default;
    explicit Value(int value) : value_(value) {}

    Value* Clone() const override { return new Value(*this); }
    Type GetType() const override { return VALUE; }
    float GetResult(const GeometryContext* context, bool horizontal) const override;

    int GetValue() const { return value_; }
    void SetValue(int value) { value_ = value; }

private:
    int value_ = 0;
};

// The result of a guide formula of the geometry.
class FormulaIndex final : public Argument {
public:
    FormulaIndex() = default;
    explicit FormulaIndex(int index) : index_(index) {}

    FormulaIndex* Clone() const override { return new FormulaIndex(*this); }
    Type GetType() const override { return FORMULA_INDEX; }
    float GetResult(const GeometryContext* context, bool horizontal) const override;

    int GetIndex() const { return index_; }
    void SetIndex(int index) { index_ = index; }

private:
    // Position in the context's list of formulas, counted from 0; outside the list the result is
    // 0.
    int index_ = 0;
};

// An adjust value of the shape; 0 when it has too few.
class AdjustIndex final : public Argument {
public:
    AdjustIndex() = default;
    explicit AdjustIndex(int index) : index_(index) {}

    AdjustIndex* Clone() const override { return new AdjustIndex(*this); }
    Type GetType() const override { return ADJUST_INDEX; }
    float GetResult(const GeometryContext* context, bool horizontal) const override;

    int GetIndex() const { return index_; }
    void SetIndex(int index) { index_ = index; }

private:
    // Position among the adjust values, counted from 0. The value is read when the result is asked
    // for, not kept here.
    int index_ = 0;
};

// A number that is read off the shape, or the same everywhere.
template <Argument::Type TYPE>
class Measure final : public Argument {
public:
    // A measure has no state, so a new object is as good as a copy.
    Measure* Clone() const override { return new Measure; }
    Type GetType() const override { return TYPE; }
    float GetResult(const GeometryContext* context, bool horizontal) const override {
        // The type comes from the same parameter as in GetType, so the two can't disagree.
        return GetMeasure(TYPE, context, horizontal);
    }
};

using Width = Measure<Argument::WIDTH>;
using Height = Measure<Argument::HEIGHT>;
using WidthDiv2 = Measure<Argument::WIDTH_DIV2>;
using WidthDiv3 = Measure<Argument::WIDTH_DIV3>;
using WidthDiv4 = Measure<Argument::WIDTH_DIV4>;
using WidthDiv5 = Measure<Argument::WIDTH_DIV5>;
using WidthDiv6 = Measure<Argument::WIDTH_DIV6>;
using WidthDiv8 = Measure<Argument::WIDTH_DIV8>;
using WidthDiv10 = Measure<Argument::WIDTH_DIV10>;
using WidthDiv12 = Measure<Argument::WIDTH_DIV12>;
using WidthDiv32 = Measure<Argument::WIDTH_DIV32>;
using HeightDiv2 = Measure<Argument::HEIGHT_DIV2>;
using HeightDiv3 = Measure<Argument::HEIGHT_DIV3>;
using HeightDiv4 = Measure<Argument::HEIGHT_DIV4>;
using HeightDiv5 = Measure<Argument::HEIGHT_DIV5>;
using HeightDiv6 = Measure<Argument::HEIGHT_DIV6>;
using HeightDiv8 = Measure<Argument::HEIGHT_DIV8>;
using HeightDiv10 = Measure<Argument::HEIGHT_DIV10>;
using LongestSide = Measure<Argument::LONGEST_SIDE>;
using ShortestSide = Measure<Argument::SHORTEST_SIDE>;
using ShortestSideDiv2 = Measure<Argument::SHORTEST_SIDE_DIV2>;
using ShortestSideDiv4 = Measure<Argument::SHORTEST_SIDE_DIV4>;
using ShortestSideDiv6 = Measure<Argument::SHORTEST_SIDE_DIV6>;
using ShortestSideDiv8 = Measure<Argument::SHORTEST_SIDE_DIV8>;
using ShortestSideDiv16 = Measure<Argument::SHORTEST_SIDE_DIV16>;
using ShortestSideDiv32 = Measure<Argument::SHORTEST_SIDE_DIV32>;
using TopLeft = Measure<Argument::TOP_LEFT>;
using BottomRight = Measure<Argument::BOTTOM_RIGHT>;
using Left = Measure<Argument::LEFT>;
using Top = Measure<Argument::TOP>;
using Right = Measure<Argument::RIGHT>;
using Bottom = Measure<Argument::BOTTOM>;
using Center = Measure<Argument::CENTER>;
using XCenter = Measure<Argument::X_CENTER>;
using YCenter = Measure<Argument::Y_CENTER>;
using XLimo = Measure<Argument::X_LIMO>;
using YLimo = Measure<Argument::Y_LIMO>;
using HasStroke = Measure<Argument::HAS_STROKE>;
using HasFill = Measure<Argument::HAS_FILL>;
using PixelLineWidth = Measure<Argument::PIXEL_LINE_WIDTH>;
using PixelWidth = Measure<Argument::PIXEL_WIDTH>;
using PixelHeight = Measure<Argument::PIXEL_HEIGHT>;
using EmuWidth = Measure<Argument::EMU_WIDTH>;
using EmuHeight = Measure<Argument::EMU_HEIGHT>;
using EmuWidthDiv2 = Measure<Argument::EMU_WIDTH_DIV2>;
using EmuHeightDiv2 = Measure<Argument::EMU_HEIGHT_DIV2>;
using LineDrawn = Measure<Argument::LINE_DRAWN>;
using CircleDiv2 = Measure<Argument::CIRCLE_DIV2>;
using CircleDiv4 = Measure<Argument::CIRCLE_DIV4>;
using CircleDiv8 = Measure<Argument::CIRCLE_DIV8>;
using CircleMul3Div4 = Measure<Argument::CIRCLE_MUL3_DIV4>;
using CircleMul3Div8 = Measure<Argument::CIRCLE_MUL3_DIV8>;
using CircleMul5Div8 = Measure<Argument::CIRCLE_MUL5_DIV8>;
using CircleMul7Div8 = Measure<Argument::CIRCLE_MUL7_DIV8>;

}  // namespace qro_drawing
