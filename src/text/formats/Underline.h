/*
 * Describes an underline by its line type and its colour, as a value that can be cloned, compared
 * and sorted. Equality and order look at the same two members, so two records are equal exactly
 * when neither sorts before the other.
 */
#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/colors/Color.h"

namespace qro_text {

class Underline final : public qro_base::Clonable {
public:
    enum TYPE : int {
        NONE = 0,
        WORDS = 1,
        SINGLE = 2,
        DOUBLE = 3,
        THICK = 4,
        DOTTED = 5,
        DOTTED_HEAVY = 6,
        DASH = 7,
        DASHED_HEAVY = 8,
        DASH_LONG = 9,
        DASH_LONG_HEAVY = 10,
        DOT_DASH = 11,
        DASH_DOT_HEAVY = 12,
        DOT_DOT_DASH = 13,
        DASH_DOT_DOT_HEAVY = 14,
        WAVE = 15,
        WAVY_HEAVY = 16,
        WAVY_DOUBLE = 17,
    };

    Underline() = default;
    // The RGB value counts only when the colour isn't automatic.
    Underline(signed char type, bool automatic, qro_common::ColorValue::Rgb rgb)
        : type_(type), color_(automatic ? qro_common::Color() : qro_common::Color(rgb)) {}

    Underline* Clone() const override { return new Underline(*this); }

    // A TYPE, or -1 where a file gave a colour only.
    int GetType() const { return type_; }
    // Narrowed to eight bits: -1 to 17 fit, but 300 would come back as 44.
    void SetType(int type) { type_ = static_cast<int8_t>(type); }
    const qro_common::Color& GetColor() const { return color_; }
    void SetColor(const qro_common::Color& color) { color_ = color; }

    bool operator==(const Underline& other) const {
        return type_ == other.type_ && color_ == other.color_;
    }
    // The type decides first and the colour only breaks ties; a record with type -1 sorts before
    // NONE.
    bool operator<(const Underline& other) const {
        return type_ != other.type_ ? type_ < other.type_ : color_ < other.color_;
    }

private:
    int8_t type_ = NONE;
    qro_common::Color color_;
};

}  // namespace qro_text
