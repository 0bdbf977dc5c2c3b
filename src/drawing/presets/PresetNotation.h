#pragma once

#include <initializer_list>
#include <span>
#include <type_traits>

#include "drawing/model/geometry/Formula.h"
#include "drawing/model/geometry/Segment.h"

namespace qro_drawing {

class GeometryProperties;

// A geometry written down as a list of words: first the guide formulas, each with its arguments,
// then the text rectangle, then the paths with their commands. Thus the outline of a right triangle
// is
//
//     enum { it, ir, ib };
//     BuildPreset(geometry, {
//         it, MUL_DIV, h, 7, 12,
//         ir, MUL_DIV, w, 7, 12,
//         ib, MUL_DIV, h, 11, 12,
//         TEXT, wd12, it, ir, ib,
//         PATH,
//         MOVE_TO, l, b, LINE_TO, l, t, LINE_TO, r, b, CLOSE, END,
//     });
//
// The enum names the guides in the order of their formulas; without one, guide(0) and so on mean
// them. PATH takes the width and height of the coordinate space when the path has one of its own.
class PresetToken {
public:
    enum Kind : char {
        NUMBER,
        GUIDE,
        NAMED_GUIDE,
        ADJUST,
        MEASURE,
        FORMULA,
        COMMAND,
        TEXT_RECT,
        NEW_PATH
    };

    constexpr PresetToken(int number) : kind_(NUMBER), value_(number) {}
    // The name of a guide: before a formula it says whose it is, elsewhere it means its result.
    template <typename Name>
    requires std::is_enum_v<Name>
    constexpr PresetToken(Name name) : kind_(NAMED_GUIDE), value_(name) {}
    constexpr PresetToken(Argument::Type type) : kind_(MEASURE), value_(type) {}
    constexpr PresetToken(Formula::Type type) : kind_(FORMULA), value_(type) {}
    constexpr PresetToken(Segment::SegmentType type) : kind_(COMMAND), value_(type) {}
    constexpr PresetToken(Kind kind, int value = 0) : kind_(kind), value_(value) {}

    constexpr Kind GetKind() const { return kind_; }
    constexpr int GetValue() const { return value_; }
    constexpr bool IsArgument() const { return kind_ < FORMULA; }
    // The argument is the caller's; null for a word that is none.
    Argument* CreateArgument() const;

private:
    Kind kind_;
    int value_;
};

// The words of the notation: the formulas, the commands, and the built-in guides by the names that
// DrawingML gives them.
namespace notation {

using enum Formula::Type;
using enum Segment::SegmentType;

inline constexpr PresetToken TEXT = PresetToken::TEXT_RECT;
inline constexpr PresetToken PATH = PresetToken::NEW_PATH;

// The result of a guide formula, counted from 0.
constexpr PresetToken guide(int index) {
    return {PresetToken::GUIDE, index};
}
// An adjust value of the shape, counted from 0.
constexpr PresetToken adjust(int index) {
    return {PresetToken::ADJUST, index};
}

inline constexpr PresetToken adj1 = adjust(0);
inline constexpr PresetToken adj2 = adjust(1);
inline constexpr PresetToken adj3 = adjust(2);
inline constexpr PresetToken adj4 = adjust(3);
inline constexpr PresetToken adj5 = adjust(4);
inline constexpr PresetToken adj6 = adjust(5);
inline constexpr PresetToken adj7 = adjust(6);
inline constexpr PresetToken adj8 = adjust(7);

inline constexpr PresetToken w = Argument::WIDTH;
inline constexpr PresetToken wd2 = Argument::WIDTH_DIV2;
inline constexpr PresetToken wd3 = Argument::WIDTH_DIV3;
inline constexpr PresetToken wd4 = Argument::WIDTH_DIV4;
inline constexpr PresetToken wd5 = Argument::WIDTH_DIV5;
inline constexpr PresetToken wd6 = Argument::WIDTH_DIV6;
inline constexpr PresetToken wd8 = Argument::WIDTH_DIV8;
inline constexpr PresetToken wd10 = Argument::WIDTH_DIV10;
inline constexpr PresetToken wd12 = Argument::WIDTH_DIV12;
inline constexpr PresetToken wd32 = Argument::WIDTH_DIV32;
inline constexpr PresetToken h = Argument::HEIGHT;
inline constexpr PresetToken hd2 = Argument::HEIGHT_DIV2;
inline constexpr PresetToken hd3 = Argument::HEIGHT_DIV3;
inline constexpr PresetToken hd4 = Argument::HEIGHT_DIV4;
inline constexpr PresetToken hd5 = Argument::HEIGHT_DIV5;
inline constexpr PresetToken hd6 = Argument::HEIGHT_DIV6;
inline constexpr PresetToken hd8 = Argument::HEIGHT_DIV8;
inline constexpr PresetToken hd10 = Argument::HEIGHT_DIV10;
inline constexpr PresetToken ls = Argument::LONGEST_SIDE;
inline constexpr PresetToken ss = Argument::SHORTEST_SIDE;
inline constexpr PresetToken ssd2 = Argument::SHORTEST_SIDE_DIV2;
inline constexpr PresetToken ssd4 = Argument::SHORTEST_SIDE_DIV4;
inline constexpr PresetToken ssd6 = Argument::SHORTEST_SIDE_DIV6;
inline constexpr PresetToken ssd8 = Argument::SHORTEST_SIDE_DIV8;
inline constexpr PresetToken ssd16 = Argument::SHORTEST_SIDE_DIV16;
inline constexpr PresetToken ssd32 = Argument::SHORTEST_SIDE_DIV32;
inline constexpr PresetToken hc = Argument::X_CENTER;
inline constexpr PresetToken vc = Argument::Y_CENTER;
// The axis on which a word is used decides between left and top, and right and bottom.
inline constexpr PresetToken l = Argument::TOP_LEFT;
inline constexpr PresetToken t = Argument::TOP_LEFT;
inline constexpr PresetToken r = Argument::BOTTOM_RIGHT;
inline constexpr PresetToken b = Argument::BOTTOM_RIGHT;
// The same on either axis, and measured from the shape's own corner.
inline constexpr PresetToken left = Argument::LEFT;
inline constexpr PresetToken top = Argument::TOP;
inline constexpr PresetToken right = Argument::RIGHT;
inline constexpr PresetToken bottom = Argument::BOTTOM;
inline constexpr PresetToken cd2 = Argument::CIRCLE_DIV2;
inline constexpr PresetToken cd4 = Argument::CIRCLE_DIV4;
inline constexpr PresetToken cd8 = Argument::CIRCLE_DIV8;
inline constexpr PresetToken _3cd4 = Argument::CIRCLE_MUL3_DIV4;
inline constexpr PresetToken _3cd8 = Argument::CIRCLE_MUL3_DIV8;
inline constexpr PresetToken _5cd8 = Argument::CIRCLE_MUL5_DIV8;
inline constexpr PresetToken _7cd8 = Argument::CIRCLE_MUL7_DIV8;

}  // namespace notation

// Adds what is written to the geometry.
void BuildPreset(GeometryProperties* geometry, std::initializer_list<PresetToken> words);
// Counts angles in the units of VML, and gives every path the coordinate space of VML.
void BuildVmlPreset(GeometryProperties* geometry, std::initializer_list<PresetToken> words);
void BuildVmlPreset(GeometryProperties* geometry, std::span<const PresetToken> words);

}  // namespace qro_drawing
