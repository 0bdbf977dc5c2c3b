/*
 * Gives the guides g0 to g51 and the adjust values a0 to a7 short compile-time names for use in
 * preset token lists. A name stands only for an index: what g3 holds depends on the fourth formula
 * of the list that uses it. Being inline, the constants can sit in a header that several source
 * files include.
 */
#pragma once

#include "drawing/presets/PresetNotation.h"

// VML numbers its guides and adjust values: what it calls @12 is g12 here, and #0 is a0.
namespace qro_drawing::notation {

// clang-format off
inline constexpr PresetToken g0 = guide(0), g1 = guide(1), g2 = guide(2), g3 = guide(3);
inline constexpr PresetToken g4 = guide(4), g5 = guide(5), g6 = guide(6), g7 = guide(7);
inline constexpr PresetToken g8 = guide(8), g9 = guide(9), g10 = guide(10), g11 = guide(11);
inline constexpr PresetToken g12 = guide(12), g13 = guide(13), g14 = guide(14), g15 = guide(15);
inline constexpr PresetToken g16 = guide(16), g17 = guide(17), g18 = guide(18), g19 = guide(19);
inline constexpr PresetToken g20 = guide(20), g21 = guide(21), g22 = guide(22), g23 = guide(23);
inline constexpr PresetToken g24 = guide(24), g25 = guide(25), g26 = guide(26), g27 = guide(27);
inline constexpr PresetToken g28 = guide(28), g29 = guide(29), g30 = guide(30), g31 = guide(31);
inline constexpr PresetToken g32 = guide(32), g33 = guide(33), g34 = guide(34), g35 = guide(35);
inline constexpr PresetToken g36 = guide(36), g37 = guide(37), g38 = guide(38), g39 = guide(39);
inline constexpr PresetToken g40 = guide(40), g41 = guide(41), g42 = guide(42), g43 = guide(43);
inline constexpr PresetToken g44 = guide(44), g45 = guide(45), g46 = guide(46), g47 = guide(47);
inline constexpr PresetToken g48 = guide(48), g49 = guide(49), g50 = guide(50), g51 = guide(51);
// Adjust values are numbered apart from guides: a0 and g0 are linked only where a list says so,
// for instance with VAL, a0 as its first formula.
inline constexpr PresetToken a0 = adjust(0), a1 = adjust(1), a2 = adjust(2), a3 = adjust(3);
inline constexpr PresetToken a4 = adjust(4), a5 = adjust(5), a6 = adjust(6), a7 = adjust(7);
// clang-format on

}  // namespace qro_drawing::notation
