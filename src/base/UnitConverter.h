#pragma once

namespace qro_base {

// Lengths in the units of files and screens.
struct UnitConverter {
    enum Unit : int {
        PIXEL = 0,  // at the screen resolution of the environment
        TWIP = 1,
        EMU = 2,
        POINT = 3,
        INCH = 4,
        CENTIMETRE = 5,
        MILLIMETRE = 6
    };

    static float ToTwips(float value, Unit unit);
    static float FromTwips(float twips, Unit unit);
};

}  // namespace qro_base
