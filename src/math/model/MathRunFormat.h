#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"

namespace qro_math {

// What makes a run of mathematical text different from other text. Its ordinary format stands
// beside it.
class MathRunFormat : public qro_base::Clonable, public qro_common::Existent64 {
public:
    // The mask bits.
    enum PROPERTY : int {
        ALIGNMENT_POINT = 0,
        BREAK = 1,
        LITERAL = 2,
        NORMAL_TEXT = 3,
        SCRIPT = 4,
        STYLE = 5,
        BREAK_ALIGNMENT = 6,
    };
    static constexpr int PROPERTY_COUNT = 7;

    MathRunFormat() = default;
    MathRunFormat(const MathRunFormat&) = default;
    MathRunFormat& operator=(const MathRunFormat&) = default;

    MathRunFormat* Clone() const override { return new MathRunFormat(*this); }
    // A property that is set to 0 differs from one that isn't set: 0 is the code of bold and of
    // double-struck letters.
    virtual bool operator<(const MathRunFormat& other) const;
    virtual bool operator==(const MathRunFormat& other) const;
    virtual void Reset() { *this = MathRunFormat(); }
    // Takes over what the source sets; with `overwrite` also where this format sets it itself.
    virtual void Update(const MathRunFormat& source, bool overwrite);

    // 0 for a property that isn't set.
    int GetProperty(PROPERTY property) const;
    void SetProperty(PROPERTY property, int value);
    void ClearProperty(PROPERTY property);

// Script and style are codes from 0 to 15, the others flags. A break is aligned with an operator of
// the first line, counted from 1 to 255.
// clang-format off
#define QRO_MATH_PROPERTY(Type, Name, property) \
    Type Get##Name() const { return static_cast<Type>(GetProperty(property)); } \
    void Set##Name(Type value) { SetProperty(property, value); } \
    bool Has##Name() const { return IsMarked(property); } \
    void Clear##Name() { ClearProperty(property); }

    QRO_MATH_PROPERTY(bool, AlignmentPoint, ALIGNMENT_POINT)
    QRO_MATH_PROPERTY(bool, Break, BREAK)
    QRO_MATH_PROPERTY(bool, Literal, LITERAL)
    QRO_MATH_PROPERTY(bool, NormalText, NORMAL_TEXT)
    QRO_MATH_PROPERTY(int, Script, SCRIPT)
    QRO_MATH_PROPERTY(int, Style, STYLE)
    QRO_MATH_PROPERTY(int, BreakAlignment, BREAK_ALIGNMENT)
#undef QRO_MATH_PROPERTY
    // clang-format on

private:
    // Four flags, four bits for the script and four for the style, eight for the break's alignment.
    uint32_t values_ = 0;
};

}  // namespace qro_math
